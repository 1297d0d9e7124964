using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever shoots stands where the player sees them and whom they strike. Nobody is carried off marked ground but by the player.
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

    /// <summary>Where the hero stood as their blow began.</summary>
    private (float At, Vector3 Place) beganFrom;

    /// <summary>A blow or a skill at somebody who lies open carries its hero the last step to him, unless the player walks elsewhere. It is one step, however far he flies.</summary>
    private bool TakeLastStep(CharacterState hero)
    {
        const float step = 2, pace = 7, arm = 0.1f, ahead = 0.3f;
        if (hero.IsShooter || hero.attackTarget.Alive() is not { isDie: false } foe || !IsReachedOpen(foe) || hero.mCurSkillStatus is < SkillStatus.attack1 or > SkillStatus.skill4
            || hero.mCurSkillNode is not { } skill || skill.site != 0 && !IsOnlyForFoes(skill) || hero.pm is not { nav: { } legs })
            return false;
        if (beganFrom.At != hero.BegunAt)
            beganFrom = (hero.BegunAt, hero.Object.Position);
        var way = BattleUtil.Flat(foe.Object.Position - hero.Object.Position);
        var far = way.Length();
        var left = far - Bodies.RoomBetween(foe, hero) - arm;
        if (left is <= 0 or > step || !BattleUtil.ReachPos(beganFrom.Place, hero.Object.Position, step) || EasyTouchMove.instance.Alive() is { isPress: true, Meant: var meant } && Vector3.Dot(meant, way) < 0)
            return false;
        way /= far;
        if (EffectBossWarn.IsMarkedFor(hero, hero.Object.Position + way * ahead) || IsHeldAtRim(hero, way * ahead))
            return false;
        legs.Move(way * Math.Min(left, pace * Time.Delta));
        return true;
    }

    /// <summary>Whoever shoots glides to a better place while they strike: out of a boss's body, and nearer to whom one would see under the buttons. It costs no blow, and takes nobody from where they are wanted.</summary>
    private void KeepBowsDistance(CharacterState hero)
    {
        const float arm = 0.4f, pace = 1.6f, justNow = 0.5f;
        if (Time.Seconds - struckAt > justNow || SceneBaseManager.WantsHeroThere || hero.attackTarget.Alive() is not { isDie: false } foe || !hero.IsShooter
            || hero.pm is not { canControlSwitch: 0, nav: { } legs } || SteeringKeys.Way != Vector2.Zero
            || StoryRules.IsPlayed && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
            return;
        var way = (hero.Object.Position - foe.Object.Position) with { Y = 0 };
        if (foe.state != Modestatus.Boss)
        {
            ComeIntoPicture(hero, legs, way);
            return;
        }

        var far = way.Length();
        var room = Bodies.RoomBetween(foe, hero) + arm;
        if (far >= room)
        {
            StepOutFromBehind(hero, foe, legs, way);
            return;
        }

        way = (far > 0.01f ? way / far : -hero.Object.Forward) * Math.Min(room - far, pace * Time.Delta);
        if (!IsHeldAtRim(hero, way))
            legs.Move(way);
    }

    /// <summary>A guest who stands between them and the player would hide them: they glide aside until both are seen.</summary>
    private static void StepOutFromBehind(CharacterState hero, CharacterState guest, NavigationAgent legs, Vector3 way)
    {
        const float pace = 1.4f, ahead = 0.5f, half = 0.45f, own = 0.3f, behind = 2.5f;
        if (!StoryRules.IsStory || ThirdCamera.instance.Alive()?.IntoPicture is not { } into)
            return;
        var (tall, right) = (ThirdCamera.HeightOf(guest.Object), Maths.RightOf(into));
        var aside = Vector3.Dot(way, right);
        var (deep, left) = (Vector3.Dot(way, into), tall * half + own - Math.Abs(aside));
        var side = right * (aside < 0 ? -1 : 1);
        if (deep > 0 && deep < tall * behind && left > 0 && !EffectBossWarn.IsMarkedFor(hero, hero.Object.Position + side * ahead))
            legs.Move(side * Math.Min(left, pace * Time.Delta));
    }

    /// <summary>Beyond whom they fight a hero is small, and the other stands at the lower edge: they come down towards the player.</summary>
    private static void ComeIntoPicture(CharacterState hero, NavigationAgent legs, Vector3 way)
    {
        const float most = 1.6f, pace = 1.4f, ahead = 0.5f;
        if (!StoryRules.IsStory || ThirdCamera.instance.Alive()?.IntoPicture is not { } into || Vector3.Dot(way, into) - most is not (> 0 and var tooFar)
            || EffectBossWarn.IsMarkedFor(hero, hero.Object.Position - into * ahead))
            return;
        legs.Move(-into * Math.Min(tooFar, pace * Time.Delta));
    }
}
