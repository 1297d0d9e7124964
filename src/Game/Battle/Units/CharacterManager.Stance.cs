using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whatever moves the player's hero is what they asked for, and nobody is carried off marked ground but by the player.
public sealed partial class CharacterManager
{
    /// <summary>When the player last walked.</summary>
    internal static float WalkedAt => EasyTouchMove.instance.Alive()?.SteppedAt ?? float.MinValue;

    /// <summary>The same, or when they cast something that gets one off marked ground.</summary>
    internal static float SteppedAt => MathF.Max(WalkedAt, Steered?.LastCast is { Skill.IsWayOut: true } cast ? cast.At : float.MinValue);

    /// <summary>The player's hero would cross the rim of marked ground without their doing, off it or onto it: what else moves heroes ends there.</summary>
    internal static bool IsHeldAtRim(CharacterState hero, Vector3 step)
    {
        if (!StoryRules.IsPlayed || hero != Steered)
            return false;
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (mark.Threatens(hero) && mark.Covers(hero.Object.Position) is var isOnIt && mark.Covers(hero.Object.Position + step) != isOnIt && (isOnIt || mark.IsSeen))
                return true;
        }

        return false;
    }

    /// <summary>The same for who comes to somebody to strike them: no blow, held or tapped, leads anybody onto red ground, across it or about on it.</summary>
    private static bool IsHeldAtRimBefore(CharacterState hero, Vector3 place)
    {
        const float ahead = 0.2f;
        if (StoryRules.IsPlayed && hero == Steered && EffectBossWarn.Awaits(hero))
            return !DeedLine.LeadsOffRed;
        var way = BattleUtil.Flat(place - hero.Object.Position);
        return way.Length() > ahead && IsHeldAtRim(hero, Vector3.Normalize(way) * ahead);
    }

    /// <summary>The player's blow or skill at them had begun by then, and is still to land: it counts as if they lay there yet.</summary>
    internal static bool IsStrikingSince(CharacterState foe, float by)
    {
        const float longest = 1.5f, flies = 0.3f;
        return Steered is { mCurSkillStatus: >= SkillStatus.attack1 and <= SkillStatus.skill4 } hero && hero.attackTarget == foe && hero.BegunAt <= by && Time.Seconds < hero.BegunAt + longest
            && (hero.LastCast.At < hero.BegunAt || Time.Seconds < hero.LastCast.At + flies);
    }

    /// <summary>They lie open, have to dance, or are the player's alone to strike, and whoever means them gets there.</summary>
    private static bool IsReachedOpen(CharacterState foe) => (foe.IsOpen || foe.Heeds != null || HomeBell.Leads(foe)) && StoryRules.OpenOnesAreReached;

    /// <summary>From so much further than a blow reaches it begins at once, and takes its hero there: they needn't run first.</summary>
    private const float Lunges = 0.7f, Surely = 0.92f;

    /// <summary>Whom it is for has got away since it began: at those who are reached anyway it takes its hero so much further.</summary>
    private const float Follows = 1.6f;

    /// <summary>Who walks less than so much towards whom they strike isn't drawn there.</summary>
    private const float Aslant = 0.7f;

    private static bool IsLungeAway(CharacterState hero, float most = Lunges) => StoryRules.IsStory && hero == Steered && !hero.IsShooter && LeftTo(hero) is > 0 and var left && left < most
        && hero.pm!.nav is { IsOnSurface: true } legs && !legs.Ray(hero.Object.Position + WayTo(hero) * left, out _) && !IsHeldAtRim(hero, WayTo(hero) * left) && !IsLedAway(hero);

    /// <summary>There is something else to do, and a blow at them would take their hero from it.</summary>
    private static bool IsLedAway(CharacterState hero) =>
        !HomeBell.Leads(hero.attackTarget!) && SceneBaseManager.instance.Alive()?.LeadsAway(hero, hero.attackTarget!) == true;

    /// <summary>So much further they have to go until a plain blow is sure to meet whom it is for.</summary>
    private static float LeftTo(CharacterState hero) =>
        hero.attackTarget.Alive() is { isDie: false } foe ? BattleUtil.V3ToV2Dis(foe.Object.Position, hero.Object.Position) - (hero.AttackRange * Surely + GameLibrary.GetExtendDis(foe)) : 0;

    private static Vector3 WayTo(CharacterState hero) => Vector3.Normalize(BattleUtil.Flat(hero.attackTarget!.Object.Position - hero.Object.Position));

    /// <summary>They are there as the weapon is.</summary>
    private static bool Lunge(CharacterState hero)
    {
        const float soon = 0.02f;
        if (hero.animatorSystem.Alive() is not { MeetsIn: > 0 and var wait } || !IsLungeAway(hero, hero.attackTarget.Alive() is { } foe && IsReachedOpen(foe) ? Follows : Lunges)
            || EasyTouchMove.instance.Alive() is { isPress: true, Meant: var meant } && Vector3.Dot(meant, WayTo(hero)) < Aslant)
            return false;
        hero.pm!.nav.Move(WayTo(hero) * (LeftTo(hero) * Math.Min(1, Time.Delta / Math.Max(wait - soon, soon))));
        return true;
    }

    /// <summary>They have to dance, or lie about after what the player has done to them: nothing else is left to do, and a held key leads there from wherever one sees them, past whatever stands between.</summary>
    private static bool IsLedTo(CharacterState foe) => StoryRules.OpenOnesAreReached && (HomeBell.Leads(foe) || SceneBaseManager.instance.Alive()?.Sight?.LeavesLying(foe) == true);

    /// <summary>Where the hero stood as their blow began.</summary>
    private (float At, Vector3 Place) beganFrom;

    /// <summary>A blow or a skill at somebody who lies open carries its hero the last step to him, unless the player walks elsewhere. It is one step, however far he flies.</summary>
    private void TakeLastStep(CharacterState hero)
    {
        const float step = 2, pace = 7, arm = 0.1f, ahead = 0.3f;
        if (hero.IsShooter || hero.attackTarget.Alive() is not { isDie: false } foe || !IsReachedOpen(foe) || hero.mCurSkillStatus is < SkillStatus.attack1 or > SkillStatus.skill4
            || hero.mCurSkillNode is not { } skill || skill.site != 0 && !IsOnlyForFoes(skill) || hero.pm is not { nav: { } legs })
            return;
        if (beganFrom.At != hero.BegunAt)
            beganFrom = (hero.BegunAt, hero.Object.Position);
        var way = BattleUtil.Flat(foe.Object.Position - hero.Object.Position);
        var far = way.Length();
        var left = far - Bodies.RoomBetween(foe, hero) - arm;
        if (left is <= 0 or > step || !BattleUtil.ReachPos(beganFrom.Place, hero.Object.Position, step) || EasyTouchMove.instance.Alive() is { isPress: true, Meant: var meant } && Vector3.Dot(meant, way) < Aslant * far)
            return;
        way /= far;
        if (EffectBossWarn.IsMarkedFor(hero, hero.Object.Position + way * ahead) || IsHeldAtRim(hero, way * ahead))
            return;
        legs.Move(way * Math.Min(left, pace * Time.Delta));
    }
}
