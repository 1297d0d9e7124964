using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A plain blow: the unit stands and casts nothing until the blow has gone far enough. A skill that the player presses breaks it off.</summary>
public sealed partial class PlayerAttackState : PlayerBaseState
{
    private const int ChenmosBlows = 3;

    /// <summary>Hear of every unit's blows as they begin and end.</summary>
    public static Action<Animator, StateInfo>? onEnterAction, onExitAction;

    private SkillNode? mCurSkillNode;
    private bool holdsSkills, isBrokenOff;

    protected override void Count(bool isEnter)
    {
        if (!isEnter)
        {
            pm!.SubAttackCount();
            return;
        }

        pm!.AddAttackCount();
        pm.NoteBegun();
    }

    protected override void Enter(Animator animator, StateInfo state)
    {
        onEnterAction?.Invoke(animator, state);
        mCurSkillNode ??= cs!.animatorSystem.Alive()?.GetSkillNodeByState(state.State!.Name);
        HoldSteps();
        pm!.canSkillSwitch++;
        holdsSkills = true;
        isBrokenOff = false;
        KeepPace(animator, state);
    }

    protected override void Update(Animator animator, StateInfo state)
    {
        KeepPace(animator, state);
        if (mIsStateStart && mCurSkillNode is not null && IsLeft(state))
            Leave(animator, state);
        else if (!mIsStateStart && CharacterManager.Steered is { } hero && hero == cs && EffectBossWarn.Awaits(hero))
            FreeSteps(); // a skill was to follow, and hasn't: nobody stands on red ground for it
    }

    protected override void HandOver(Animator animator, StateInfo state, bool isHurried)
    {
        if (IsSkillWaiting)
        {
            isBrokenOff = !HasLanded(state);
            Release(withSteps: false);
            FightTouch._instance!.CastNext();
        }
        else if (mCurSkillNode is not null && state.NormalizedTime > mCurSkillNode.castBefore
            && (isHurried || TouchHandler.GetInstance().IsTouched(TOUCH_KEY.Run) || CharacterManager.IsOnTheWay(cs!)))
        {
            Release(withSteps: true);
        }
    }

    /// <summary>A blow that has landed holds nobody's feet who wants to walk, or whose foe it has thrown out of reach: only the next blow comes no sooner for it. One that hasn't is broken off by a new push of the stick, and on marked ground by any step.</summary>
    private bool IsLeft(StateInfo state)
    {
        var keys = TouchHandler.GetInstance();
        return CharacterManager.Steered == cs && !IsSkillWaiting
            && (keys.IsTouched(TOUCH_KEY.Run) && !keys.IsTouched(TOUCH_KEY.Attack) && HasLanded(state) || CharacterManager.IsOnTheWay(cs!) && HasLanded(state) || CharacterManager.instance!.WantsAway(mCurSkillNode!, pm!.BlowAt));
    }

    private void Leave(Animator animator, StateInfo state)
    {
        isBrokenOff = !HasLanded(state);
        if (!isBrokenOff)
            pm!.Owe((mCurSkillNode!.castBefore - state.NormalizedTime) * state.Length / PaceOf(state)); // whoever was turned to stone in its midst stands at 0
        Release(withSteps: true);
    }

    private bool HasLanded(StateInfo state) => cs!.animatorSystem.Alive()?.HasLanded(state.State!.Name) == true;

    protected override void Exit(Animator animator, StateInfo state)
    {
        onExitAction?.Invoke(animator, state);
        pm!.NoteBlow(state.State!.Name, isBrokenOff);
        var isHandedOver = !mIsStateStart;
        FreeSkills();
        FreeSteps();
        if (cs!.mCurMobalId == MobaObjectID.HeroChenmo)
            pm!.mCurAttackTime = pm.mCurAttackTime >= ChenmosBlows ? 0 : pm.mCurAttackTime + 1;
        // The next blow or skill has its own pace and stance.
        if (GoesOn(animator))
            return;
        animator.Speed = cs.animSpeed;
        pm!.curIndex = -1;
        if (isHandedOver)
            return;
        pm.Prepare(true);
    }

    private void KeepPace(Animator animator, StateInfo state)
    {
        if (mCurSkillNode is not null && !animator.IsInTransition())
            animator.Speed = PaceOf(state);
    }

    private float PaceOf(StateInfo state) => LogicAnimatorSystem.RateOf(mCurSkillNode, cs!) * (cs!.animatorSystem.Alive()?.HasteOf(state.State!.Name, state.NormalizedTime * state.Length) ?? 1);

    private void Release(bool withSteps)
    {
        mIsStateStart = false;
        FreeSkills();
        if (withSteps)
            FreeSteps();
        pm!.Prepare(true);
    }

    private void FreeSkills()
    {
        if (holdsSkills)
            pm!.canSkillSwitch--;
        holdsSkills = false;
    }
}
