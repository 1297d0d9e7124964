using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

/// <summary>What single units do while the movement of a skill runs, and when it ends.</summary>
internal static class SkillHabits
{
    /// <summary>They walk on meanwhile.</summary>
    private static readonly HeroSlots Walks = [(HeroJiansheng, 1), (HeroFengxingzhe, 1), (HeroHuanci, 4), (HeroFuwang, 3)];

    /// <summary>They may walk as soon as it has begun, which ends it.</summary>
    private static readonly HeroSlots MayLeave = [(HeroBingnv, 4)];
    private static readonly HeroSlots LooksAhead = [(HeroFengxingzhe, 1)], GoesOnToOthers = [(HeroJiansheng, 4)], EndsWithMovement = [(HeroHuonv, 4)], TurnsWithKeys = [(HeroHuonv, 4)];

    private const float Begun = 0.1f, ShinesFirst = 1, MeansToWalk = 0.6f, Arm = 1;
    private const int MostOthers = 5;
    private const float Height = 5;
    private const int Rises = 1, Crosses = 2, Lands = 3;

    public static bool MayWalk(CharacterState unit, SkillNode? row, float done) =>
        row is not null && (Walks.Has(unit, row) || done > Begun && (MayLeave.Has(unit, row) || TurnsWithKeys.Has(unit, row) && LeavesBeam(unit, row)));

    /// <summary>
    /// The keys turn the beam, whoever stands where they lead. They are steps on red ground, where a guest's game calls the player elsewhere, and once it has shone on, if one is held or nobody is
    /// around whom it could reach.
    /// </summary>
    private static bool LeavesBeam(CharacterState unit, SkillNode row)
    {
        if (unit != CharacterManager.Steered || TouchHandler.GetInstance().mOffset == Vector3.Zero)
            return false;
        var (here, pushedAt) = (unit.Object.Position, EasyTouchMove.instance.Alive()?.PushedAt);
        return EffectBossWarn.IsMarkedFor(unit, here)
            || SceneBaseManager.GuestCalls != null && pushedAt > unit.LastCast.At
            || HasShone(unit, row) && (Time.Seconds > pushedAt + MeansToWalk || !BattleUtil.FoesNear(here, row.aoe_long + Arm).Any());
    }

    /// <summary>The player turns it. A key that they have held since before it began is a step of theirs, off red ground say: that turns it away from nobody.</summary>
    public static bool IsTurned(CharacterState unit) => TouchHandler.GetInstance().mOffset != Vector3.Zero && EasyTouchMove.instance.Alive()?.PushedAt >= unit.BegunAt;

    /// <summary>While no key turns it the beam comes round to the guest whom it is for, wherever he goes.</summary>
    public static void Follow(CharacterState unit, SkillNode? row)
    {
        const float pace = 300;
        if (row is null || unit != CharacterManager.Steered || !TurnsWithKeys.Has(unit, row) || IsTurned(unit)
            || unit.attackTarget.Alive() is not { isDie: false, state: Modestatus.Boss } guest)
            return;
        var way = BattleUtil.Flat(guest.Object.Position - unit.Object.Position);
        unit.Object.Angles = new Vector3(0, Maths.TurnTowards(Maths.Bearing(unit.Object.Forward), Maths.Bearing(way), pace * Time.Delta), 0);
    }

    /// <summary>What goes on and on has done so for a while: it holds nobody who has pressed the next skill.</summary>
    public static bool HasShone(CharacterState unit, SkillNode row) => Shone(unit, row) >= ShinesFirst;

    /// <summary>Seconds since it went off; 0 before that.</summary>
    private static float Shone(CharacterState unit, SkillNode row) =>
        unit.LastCast is var (skill, at) && skill?.skill_id == row.skill_id && Time.Seconds - at is var shone && shone < row.efficiency_time ? shone : 0;

    /// <summary>What it does ends with its movement.</summary>
    public static bool LastsAsLong(CharacterState unit, SkillNode row) => EndsWithMovement.Has(unit, row);

    public static void Begin(CharacterState unit, SkillNode? row)
    {
        if (row is not null && LooksAhead.Has(unit, row))
            unit.IsCanRotate = false;
    }

    public static void End(CharacterState unit, SkillNode? row)
    {
        if (row is null || unit.pm is not { } motion)
            return;
        if (LooksAhead.Has(unit, row))
            unit.IsCanRotate = true;
        if (unit.mCurMobalId == HeroJiansheng)
            GoOn(unit, motion, row);
        if (EndsWithMovement.Has(unit, row) && unit.emission != null && unit.emission.et != null)
            EffectPool.Instance.Despawn(unit.emission.et.Object, true);
        if (!GameLibrary.CheckModelIsBoss006(unit) || unit.isDie)
            return;
        if (row.site == Crosses)
            motion.mCurSkillTime = motion.mCurSkillTime == 0 ? 1 : 0; // the next time from the other side
        Hang(unit, motion, row.site);
    }

    /// <summary>Fenno's fourth skill has further addresses.</summary>
    private static void GoOn(CharacterState unit, PlayerMotion motion, SkillNode row)
    {
        if (GoesOnToOthers.Has(unit, row) && !unit.isDie)
        {
            GameLibrary.SetCsAttackTargetByChoseTarget(row, unit);
            if (unit.attackTarget != null && unit.attackTarget.state != Modestatus.Tower && motion.mCurSkillTime < MostOthers)
            {
                motion.mCurSkillTime++;
                motion.SetSkillAnimator(row.site);
                return;
            }
        }

        motion.mCurSkillTime = 0;
    }

    /// <summary>Old Canvas hangs in the air after one skill, where nothing reaches him, and comes down with another.</summary>
    private static void Hang(CharacterState boss, PlayerMotion motion, int site)
    {
        var rises = site == Rises && !boss.mIsHangIn;
        if (!rises && !(site == Lands && boss.mIsHangIn))
            return;
        boss.mIsHangIn = boss.Invincible = rises;
        motion.nav.Enabled = !rises;
        motion.canMoveSwitch += rises ? 1 : -1;
        motion.canAttackSwitch += rises ? 1 : -1;
        boss.Object.Position += new Vector3(0, rises ? Height : -Height, 0);
    }
}
