/*
 * Makes the buffs that stun, lock, throw or taunt a unit, and lists them by id for
 * BuffClasses.Gather. StunBuff takes control away through PlayerMotion, LockBuff shuts single
 * gates and counts them there, and ThrowBuff hands the unit to a BaseAction; hovering,
 * displacement and taunting have classes of their own. Several may lie on one unit at once, so
 * each has to give back only what it took itself. For that the stuns, locks and BF_Hover keep the
 * PlayerMotion they acted on in held, and Reverse works on that one.
 */
using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.LogicStateController;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Game;

// Buffs that keep a unit from doing what it wants.
internal static partial class BuffClasses
{
    /// <summary>
    /// Ids that share a class behave alike here: XukongSkill4 stuns just as Dizzy does, and four
    /// ids root through BF_Imprision.
    /// </summary>
    private static (Maker, SkillBuffType[])[] Controls =>
    [
        (static (v, id, t) => new BF_Dizzy(v, id, t), [Dizzy, XukongSkill4]),
        (static (v, id, t) => new BF_Frozen(v, id, t), [Frozen]),
        (static (v, id, t) => new BF_Petrified(v, id, t), [Petrified]),
        (static (v, id, t) => new BF_Imprision(v, id, t), [Imprison, Netted, YingMoImprison, FengxingzheSkill4]),
        (static (v, id, t) => new BF_Silence(v, id, t), [Silence]),
        (static (v, id, t) => new BF_Disarm(v, id, t), [Disarm]),
        (static (v, id, t) => new BF_BanAttack(v, id, t), [BanAttack]),
        (static (v, id, t) => new BF_KnockBack(v, id, t), [KnockBack]),
        (static (v, id, t) => new BF_BlowUp(v, id, t), [BlowUp]),
        (static (v, id, t) => new BF_RollUp(v, id, t), [RollUp]),
        (static (v, id, t) => new BF_Hover(v, id, t), [Hover]),
        (static (v, id, t) => new BF_ForceDisplacement(v, id, t), [ForceDisplacement]),
        (static (v, id, t) => new BF_Ridicule(v, id, t), [Ridicule]),
    ];
}

/// <summary>Takes the unit out of everybody's hands, and puts it into a state.</summary>
public abstract class StunBuff(float baseVal, long buffId, float existtime, EBattleState state)
    : SkillBuff(baseVal, buffId, existtime)
{
    /// <summary>
    /// Null for a unit without a PlayerMotion. Such a unit gets no battle state in Excute, so
    /// Reverse leaves before taking one away.
    /// </summary>
    private PlayerMotion? held;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        held = cs.pm;
        if (held == null)
            return;
        held.CanNotControl();
        cs.AddBuffState(state);
    }

    /// <summary>It goes on reeling for as long as another stun lasts.</summary>
    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        if (held == null)
            return;
        // Relies on this buff having left the manager's list already, or it would find itself. If
        // a dizziness of 1 s ends under 3 s of ice, it only takes back its own switch, and the ice
        // calls CanControl later. Petrified counts as well, being a BF_Dizzy.
        if (Manager.GetSkillBuffListByCs(cs).Exists(static other => other is StunBuff))
            held.SetControlSwitch(false);
        else
            held.CanControl();
        held = null;
        cs.RemoveBuffState(state);
    }
}

/// <summary>Sees stars.</summary>
public class BF_Dizzy(float v, long id, float t) : StunBuff(v, id, t, EBattleState.EDizzy);

/// <summary>Stands in ice.</summary>
public sealed class BF_Frozen(float v, long id, float t) : StunBuff(v, id, t, EBattleState.EFrozen);

/// <summary>Is stone.</summary>
public sealed class BF_Petrified(float v, long id, float t) : BF_Dizzy(v, id, t)
{
    private const int Elite = 4;

    /// <summary>The elites of the first lessons are stone for good: only their end frees them.</summary>
    public override void Init()
    {
        base.Init();
        // Without its countdown the buff no longer runs out, so something else has to remove it.
        // This touches only targets of type Elite on a first-night level; other stone wears off in
        // time.
        if (LevelNumbers.IsFirstNight(GameLibrary.dungeonId) && target.Alive()?.CharData?.attrNode?.types == Elite)
            CDTimer.GetInstance().RemoveCD(cd);
    }

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        SetSkinedPetrified(cs, true);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        SetSkinedPetrified(cs, false);
    }

    private static void SetSkinedPetrified(CharacterState cs, bool isPetrified)
    {
        foreach (var skin in cs.GetSkins())
        {
            if (skin != null)
                skin.Stone = isPetrified ? 1 : 0;
        }

        // Speed 0 stops the unit in its pose. Afterwards it gets its own animSpeed back and not a
        // plain 1, so a changed pace isn't lost.
        if (cs.pm?.ani is { } animator && animator != null)
            animator.Speed = isPetrified ? 0 : cs.animSpeed;
    }
}

/// <summary>Keeps the unit from some of its deeds; the player's buttons show it.</summary>
public abstract class LockBuff(float baseVal, long buffId, float existtime, UnitGates gates)
    : SkillBuff(baseVal, buffId, existtime)
{
    private PlayerMotion? held;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        Shut(cs, gates);
        held = cs.pm;
        Count(1);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        Open(cs);
        // Has to come before held is cleared, because Count does nothing without it and the locks
        // would stay counted.
        Count(-1);
        held = null;
    }

    /// <summary>
    /// Locks are counted, not switched, so that they can overlap: two roots raise canMoveSwitch by
    /// 2, and the end of one still leaves 1. Gates that this buff doesn't shut get 0. ShowLocks
    /// comes last, when the counts are right.
    /// </summary>
    private void Count(int by)
    {
        if (held == null)
            return;
        held.canMoveSwitch += gates.HasFlag(UnitGates.Moves) ? by : 0;
        held.canAttackSwitch += gates.HasFlag(UnitGates.Attacks) ? by : 0;
        held.canSkillSwitch += gates.HasFlag(UnitGates.Skills) ? by : 0;
        held.ShowLocks();
    }
}

/// <summary>Rooted or in a net.</summary>
public sealed class BF_Imprision(float v, long id, float t) : LockBuff(v, id, t, UnitGates.Moves);

/// <summary>Can't cast.</summary>
public sealed class BF_Silence(float v, long id, float t) : LockBuff(v, id, t, UnitGates.Skills);

/// <summary>Can't strike.</summary>
public sealed class BF_Disarm(float v, long id, float t) : LockBuff(v, id, t, UnitGates.Attacks);

/// <summary>Can neither strike nor cast.</summary>
public sealed class BF_BanAttack(float v, long id, float t) : LockBuff(v, id, t, UnitGates.Attacks | UnitGates.Skills);

/// <summary>Moves the unit by a hit's force, and holds it for as long as the buff lasts.</summary>
public abstract class ThrowBuff<T>(float baseVal, long buffId, float existtime, EBattleState state)
    : SkillBuff(baseVal, buffId, existtime)
    where T : BaseAction, new()
{
    private T? baseAction;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        // The action stays on the unit and is used again, so a later throw of the same kind starts
        // the same component anew.
        baseAction = cs.Object.GetOrAddComponent<T>();
        Throw(cs, baseAction);
        cs.AddBuffState(state);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        // Runs even if Throw did nothing, and lets the unit go again.
        if (baseAction != null)
            baseAction.SetTargetEnable(true);
        cs.RemoveBuffState(state);
        // Only units thrown into the air land. A knock back uses EDizzy and stays silent, and so
        // do the dead.
        if (state == EBattleState.EHitFly && !cs.isDie)
            FightSounds.Tell("lands", cs);
    }

    /// <summary>
    /// Upwards with force 0, for as long as the buff lasts. A throw that needs a direction or a
    /// force overrides this.
    /// </summary>
    protected virtual void Throw(CharacterState cs, T action) => action.Init(cs, existTime, Vector3.UnitY, 0);
}

/// <summary>Pushed away from whoever struck.</summary>
public sealed class BF_KnockBack(float v, long id, float t) : ThrowBuff<HitRepelAction>(v, id, t, EBattleState.EDizzy)
{
    /// <summary>
    /// The direction leads from the attacker to the unit: from x 1 to x 4 it pushes towards greater
    /// x. baseValue is the force. Without an attacker nobody is moved, though the state is still
    /// set for the buff's time.
    /// </summary>
    protected override void Throw(CharacterState cs, HitRepelAction action)
    {
        if (attacker != null)
            action.Init(cs, existTime, cs.Object.Position - attacker.Object.Position, baseValue, true);
    }
}

/// <summary>Thrown into the air.</summary>
public sealed class BF_BlowUp(float v, long id, float t) : ThrowBuff<HithangAction>(v, id, t, EBattleState.EHitFly);

/// <summary>Spun up by a storm.</summary>
public sealed class BF_RollUp(float v, long id, float t) : ThrowBuff<HitRollUpAction>(v, id, t, EBattleState.EHitFly);

/// <summary>Floats, and can do nothing.</summary>
public sealed class BF_Hover(float v, long id, float t) : SkillBuff(v, id, t)
{
    private PlayerMotion? held;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        if (cs.pm is not { } motion)
            return;
        motion.HitFly();
        // False means that the unit is no longer free. Without a PlayerMotion this isn't reached,
        // and Reverse then finds nothing to release.
        SetTargetEnable(false);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        SetTargetEnable(true);
    }

    public void SetTargetEnable(bool b)
    {
        // Lets go of what is held before taking hold again, so that two calls with false still
        // leave a single hold. SetControlSwitch(true) holds and false releases, the opposite sense
        // of b.
        if (held != null)
            held.SetControlSwitch(false);
        held = b ? null : target.Alive()?.pm;
        if (held != null)
            held.SetControlSwitch(true);
    }
}

/// <summary>When its time is up, the unit stands where its caster is. Who gets rid of it sooner stays.</summary>
public sealed class BF_ForceDisplacement(float v, long id, float t) : SkillBuff(v, id, t)
{
    /// <summary>
    /// Sits in TimeOut and not in Reverse, so an early end doesn't move the unit. If either of the
    /// two is gone, the buff simply runs out.
    /// </summary>
    protected override void TimeOut()
    {
        if (target != null && attacker != null)
            target.Object.Position = attacker.Object.Position;
        base.TimeOut();
    }
}

/// <summary>Taunted: fights whoever did it, and nobody steers it, until its time is up or the taunter is down.</summary>
public sealed class BF_Ridicule(float v, long id, float t) : SkillBuff(v, id, t)
{
    /// <summary>
    /// Kept for EndWithTaunter: the event hands over the taunter, but Remove needs the taunted
    /// unit.
    /// </summary>
    private CharacterState? mCs;
    /// <summary>
    /// True only if this buff itself switched the player's control off. Had something else done so
    /// before, Reverse leaves it off.
    /// </summary>
    private bool tookControl;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        mCs = cs;
        Shut(cs, UnitGates.Skills);
        if (attacker != null)
        {
            // Paired with the removal in Reverse; otherwise the taunter's death would still call
            // into an ended buff.
            attacker.OnDead += EndWithTaunter;
            cs.SetAttackTargetTo(attacker);
            // A unit with a mind of its own has to be told separately, because the mind keeps its
            // own target.
            if (cs.GetComponent<BasePlayerAI>() is { } mind)
                mind.targetCs = attacker;
        }

        cs.Rificule = true;
        // Control is taken only from the main hero; other taunted units leave the player's
        // steering alone.
        tookControl = cs.IsMainHero && CharacterManager.GetOrCreate().canControl;
        if (tookControl)
            CharacterManager.GetOrCreate().canControl = false;
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        Open(cs);
        cs.Rificule = false;
        if (attacker != null)
            attacker.OnDead -= EndWithTaunter;
        if (tookControl)
            CharacterManager.GetOrCreate().canControl = true;
        tookControl = false;
    }

    private void EndWithTaunter(CharacterState taunter)
    {
        if (mCs != null)
            Remove(mCs);
    }
}
