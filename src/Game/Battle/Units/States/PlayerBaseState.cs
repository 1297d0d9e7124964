using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Accompanies a movement of a unit: says what else it may do meanwhile, and lets the next command take over once the blow has gone
/// far enough, whether a player or a hero's own mind gives it.
/// </summary>
public abstract class PlayerBaseState : StateBehaviour
{
    protected CharacterState? cs;
    protected PlayerMotion? pm;

    /// <summary>The player's commands may take over.</summary>
    protected bool mIsStateStart;

    private bool isExited = true, holdsSteps;

    public sealed override void OnEnter(Animator animator, StateInfo state, int layer)
    {
        FindUnit(animator);
        if (cs == null || pm == null)
            return;
        if (!cs.IsThrownOff)
            animator.GetComponent<ModelRenderer>().Alive()?.StopActing(); // a wind-up is always seen whole
        if (IsMain)
            TouchHandler.GetInstance().Clear();
        Count(true);
        cs.BegunAt = Time.Seconds;
        if (!isExited)
            return;
        (isExited, mIsStateStart) = (false, true);
        Enter(animator, state);
    }

    public sealed override void OnUpdate(Animator animator, StateInfo state, int layer)
    {
        if (cs == null || pm == null || isExited)
            return;
        Update(animator, state);
        if (!mIsStateStart && CharacterManager.IsOnTheWay(cs)) // what follows is for somebody further off
            FreeSteps();
        var isHurried = pm.isHurried;
        pm.isHurried = false;
        if (!mIsStateStart || !IsMain && !isHurried)
            return;
        if (!animator.IsInTransition())
            HandOver(animator, state, isHurried);
    }

    public sealed override void OnExit(Animator animator, StateInfo state, int layer)
    {
        if (cs == null || pm == null)
            return;
        Count(false);
        if (isExited)
        {
            EndRepeated(animator);
            return;
        }

        isExited = true;
        Exit(animator, state);
    }

    protected bool IsMain => cs != null && cs.IsMainHero;

    /// <summary>The place of the skill that is played, which can't follow itself.</summary>
    protected virtual int OwnSkill => 0;

    /// <summary>The player has pressed a skill that waits for this movement.</summary>
    protected bool IsSkillWaiting => IsMain && FightTouch._instance.Alive()?.WantsAnother(OwnSkill) == true;

    /// <summary>The unit counts how many such movements it is in.</summary>
    protected abstract void Count(bool isEnter);

    protected abstract void Enter(Animator animator, StateInfo state);

    protected virtual void Update(Animator animator, StateInfo state) { }

    /// <summary>Lets a command that waits take over.</summary>
    /// <param name="isHurried">The unit's own mind waits.</param>
    protected abstract void HandOver(Animator animator, StateInfo state, bool isHurried);

    protected abstract void Exit(Animator animator, StateInfo state);

    protected void HoldSteps()
    {
        pm!.canMoveSwitch++;
        holdsSteps = true;
    }

    protected void FreeSteps()
    {
        if (holdsSteps)
            pm!.canMoveSwitch--;
        holdsSteps = false;
    }

    /// <summary>A blow or a skill follows at once, with a pace and stance of its own.</summary>
    protected static bool GoesOn(Animator animator) =>
        animator.Current().State?.Name is { } name
        && (name.StartsWith("Attack", StringComparison.Ordinal) || name.StartsWith("Skill", StringComparison.Ordinal));

    /// <summary>A skill that was ready again at once has followed itself, and the first one's end was taken for its own: without this the hero would be casting for ever.</summary>
    private void EndRepeated(Animator animator)
    {
        if (CharacterManager.Steered != cs || GoesOn(animator))
            return;
        animator.Speed = cs!.animSpeed;
        pm!.Prepare(true);
    }

    private void FindUnit(Animator animator)
    {
        if (cs == null)
            cs = animator.GetComponent<CharacterState>();
        if (pm == null)
            pm = animator.GetComponent<PlayerMotion>();
    }
}
