/*
 * Runs the movement of one skill through Enter, Update, HandOver and Exit. Enter finds the skill's
 * row, holds the unit's steps and raises two counters on pm that block attacks and skills; Update
 * frees the steps where SkillHabits allows it and sets the animator's speed. HandOver can let go
 * early through Release, and Exit gives back what is still held. The flags isFight, holdsHands and
 * mIsStateStart tell the later calls what was taken and what has already been given back.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A skill: the unit does nothing else until it has gone far enough.</summary>
public sealed partial class PlayerSkillState : PlayerBaseState
{
    /// <summary>Hear of every unit's skills as they begin and end.</summary>
    public static Action<Animator, StateInfo>? onEnterAction, onExitAction;

    /// <summary>The parameter that lets a step or a blow follow before the movement has ended.</summary>
    internal const string HandedOver = "HandedOver";

    /// <summary>
    /// Kept from one Enter to the next; while it is null each fighting Enter looks again, and
    /// HandOver releases nothing early.
    /// </summary>
    private SkillNode? mCurSkillNode;
    private int skillIndex;
    private bool isFight, holdsHands;
    private float begunAt;

    protected override int OwnSkill => skillIndex;

    protected override void Count(bool isEnter)
    {
        if (isEnter)
            pm!.AddSkillCount();
        else
            pm!.SubSkillCount();
    }

    protected override void Enter(Animator animator, StateInfo state)
    {
        isFight = !GameLibrary.IsMajorOrLogin();
        if (!isFight)
        {
            // Nothing is held or announced on this path, so Update and Exit must return on isFight
            // too, or Exit would give back what was never taken.
            mIsStateStart = false;
            return;
        }

        begunAt = Time.Seconds;
        // Clears the 1 that an earlier Release may have left.
        animator.SetInt(HandedOver, 0);
        onEnterAction?.Invoke(animator, state);
        var name = state.State!.Name;
        // Reads a single digit: "Skill3" gives '3' - '0' = 3.
        skillIndex = name["Skill".Length] - '0';
        mCurSkillNode ??= EffectEmission.GetSkillNodeByKey(name.ToLowerInvariant(), cs) ?? GameLibrary.GetCurrentSkillNodeByCs(cs!, skillIndex);
        HoldSteps();
        // These are counters, not flags: each raise needs exactly one lowering, which holdsHands
        // ensures.
        pm!.canAttackSwitch++;
        pm.canSkillSwitch++;
        holdsHands = true;
        SkillHabits.Begin(cs!, mCurSkillNode);
        // Comes after HoldSteps, so that a unit that may walk from the start is freed at once.
        LetWalk(state);
        KeepPace(animator, state);
    }

    protected override void Update(Animator animator, StateInfo state)
    {
        if (!isFight)
            return;
        SkillHabits.Follow(cs!, mCurSkillNode);
        LetWalk(state);
        KeepPace(animator, state);
    }

    protected override void HandOver(Animator animator, StateInfo state, bool isHurried)
    {
        if (mCurSkillNode is null)
            return;
        var isDodging = IsSkillWaiting && FightTouch._instance!.IsDodging;
        if (isDodging || HasToLeave())
        {
            Release(animator, withSteps: !isDodging);
            if (isDodging)
                FightTouch._instance!.CastNext();
            return;
        }

        var keys = TouchHandler.GetInstance();
        // Run counts even if held from before, an attack only if pressed since the skill began:
        // begun at 10, a press at 9.8 doesn't count.
        var isNext = IsSkillWaiting || keys.IsTouched(TOUCH_KEY.Run) || keys.IsTouched(TOUCH_KEY.Attack) && FightTouch.PressedAt > begunAt;
        // With castBefore at 0.6 and the movement at 0.5, it goes on unless something else is
        // pressed after the skill has landed, or the unit was stopped since it began.
        if (state.NormalizedTime <= mCurSkillNode.castBefore && !(isNext && HasLanded(state)) && pm!.StoppedAt < begunAt)
            return;
        if (IsSkillWaiting)
        {
            Release(animator, withSteps: false);
            FightTouch._instance!.CastNext();
        }
        else if (!isHurried && keys.IsTouched(TOUCH_KEY.Attack))
        {
            Release(animator, withSteps: false);
        }
        else if (isHurried || keys.IsTouched(TOUCH_KEY.Run))
        {
            Release(animator, withSteps: true);
        }
    }

    /// <summary>The ground under them is red, and the player has pushed the stick since they pressed it: that goes before any skill.</summary>
    private bool HasToLeave() => !mCurSkillNode!.IsWayOut && CharacterManager.StepsOffMarks(cs!, MathF.Min(begunAt, FightTouch._instance.Alive()?.OrderedAt ?? begunAt));

    /// <summary>It has gone off, and all that was to come of it: the rest of the movement holds nobody who has pressed something else.</summary>
    private bool HasLanded(StateInfo state) => CharacterManager.Steered == cs && StoryRules.IsStory && !mCurSkillNode!.IsWayOut && cs!.LastCast.At >= begunAt
        && (SkillHabits.LastsAsLong(cs, mCurSkillNode) ? IsSkillWaiting && SkillHabits.HasShone(cs, mCurSkillNode) : cs.animatorSystem.Alive()?.HasLanded(state.State!.Name) == true);

    protected override void Exit(Animator animator, StateInfo state)
    {
        if (!isFight)
            return;
        onExitAction?.Invoke(animator, state);
        // Release has cleared mIsStateStart and called Prepare already, so Exit must not do so
        // again.
        var isHandedOver = !mIsStateStart;
        FreeHands();
        FreeSteps();
        pm!.mayWalkInSkill = false;
        SkillHabits.End(cs!, mCurSkillNode);
        if (GoesOn(animator))
            return;
        animator.Speed = cs!.animSpeed;
        if (isHandedOver)
            return;
        pm!.Prepare(true);
    }

    private void LetWalk(StateInfo state)
    {
        // The flag makes this happen once per skill; Exit resets it.
        if (pm!.mayWalkInSkill || !SkillHabits.MayWalk(cs!, mCurSkillNode, state.NormalizedTime))
            return;
        pm.mayWalkInSkill = true;
        FreeSteps();
    }

    private void KeepPace(Animator animator, StateInfo state)
    {
        // Speed stays as it is during a transition; without a haste value the factor is 1.
        if (mCurSkillNode is not null && !animator.IsInTransition())
            animator.Speed = LogicAnimatorSystem.RateOf(mCurSkillNode, cs!) * (cs!.animatorSystem.Alive()?.HasteOf(state.State!.Name, state.NormalizedTime * state.Length) ?? 1);
    }

    private void Release(Animator animator, bool withSteps)
    {
        mIsStateStart = false;
        animator.SetInt(HandedOver, 1);
        FreeHands();
        if (withSteps)
            FreeSteps();
        pm!.Prepare(true);
    }

    private void FreeHands()
    {
        // Exit calls this after Release too; the second call must not lower the counters again.
        if (holdsHands)
        {
            pm!.canAttackSwitch--;
            pm.canSkillSwitch--;
        }

        holdsHands = false;
    }
}
