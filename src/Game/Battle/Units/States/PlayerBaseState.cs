using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Accompanies a movement of a unit: says what else it may do meanwhile, and lets the next command take over once the blow has gone
/// far enough, whether a player or a hero's own mind gives it.
/// </summary>
public abstract class PlayerBaseState : StateBehaviour
{
    private static readonly TOUCH_KEY[] Skills = [TOUCH_KEY.Skill1, TOUCH_KEY.Skill2, TOUCH_KEY.Skill3, TOUCH_KEY.Skill4];

    protected CharacterState? cs;
    protected PlayerMotion? pm;

    /// <summary>The skill that was pressed meanwhile, by place; 0 for none.</summary>
    protected int mSkillTouchIndex;

    /// <summary>The player's commands may take over.</summary>
    protected bool mIsStateStart;

    private bool isExited = true;

    public sealed override void OnEnter(Animator animator, StateInfo state, int layer)
    {
        FindUnit(animator);
        if (cs == null || pm == null)
            return;
        animator.GetComponent<ModelRenderer>().Alive()?.StopActing(); // a wind-up is always seen whole
        // Pressed as the last blow passed on to this one, and neither has noted it.
        var pressed = IsMain && pm.canSkillSwitch > 0 ? PressedSkill() : 0;
        if (IsMain)
            TouchHandler.GetInstance().Clear();
        Count(true);
        if (!isExited)
            return;
        (isExited, mIsStateStart, mSkillTouchIndex) = (false, true, pressed);
        Enter(animator, state);
    }

    public sealed override void OnUpdate(Animator animator, StateInfo state, int layer)
    {
        if (cs == null || pm == null || isExited)
            return;
        Update(animator, state);
        var isHurried = pm.isHurried;
        pm.isHurried = false;
        if (!mIsStateStart || !IsMain && !isHurried)
            return;
        if (IsMain)
            NoteSkill();
        if (!animator.IsInTransition())
            HandOver(animator, state, isHurried);
    }

    public sealed override void OnExit(Animator animator, StateInfo state, int layer)
    {
        if (cs == null || pm == null)
            return;
        Count(false);
        if (isExited)
            return;
        isExited = true;
        Exit(animator, state);
    }

    protected bool IsMain => cs != null && cs.IsMainHero;

    /// <summary>The place of the skill that is played, which can't follow itself.</summary>
    protected virtual int OwnSkill => 0;

    /// <summary>The unit counts how many such movements it is in.</summary>
    protected abstract void Count(bool isEnter);

    protected abstract void Enter(Animator animator, StateInfo state);

    protected virtual void Update(Animator animator, StateInfo state) { }

    /// <summary>Lets a command that waits take over.</summary>
    /// <param name="isHurried">The unit's own mind waits.</param>
    protected abstract void HandOver(Animator animator, StateInfo state, bool isHurried);

    protected abstract void Exit(Animator animator, StateInfo state);

    /// <summary>Casts the skill that was pressed meanwhile.</summary>
    protected void CastPressed()
    {
        if (FightTouch._instance.Alive() is { } controls)
            controls.OnSkill(mSkillTouchIndex);
    }

    /// <summary>Casts what was pressed as the movement was already fading out: nothing else would remember it.</summary>
    protected void CastLate()
    {
        if (IsMain && mSkillTouchIndex != 0)
            CastPressed();
    }

    private void FindUnit(Animator animator)
    {
        if (cs == null)
            cs = animator.GetComponent<CharacterState>();
        if (pm == null)
            pm = animator.GetComponent<PlayerMotion>();
    }

    /// <summary>Of several at once the last place counts.</summary>
    private void NoteSkill()
    {
        if (mSkillTouchIndex == OwnSkill)
            mSkillTouchIndex = 0;
        if (mSkillTouchIndex == 0)
            mSkillTouchIndex = PressedSkill();
    }

    private int PressedSkill()
    {
        for (var i = Skills.Length; i > 0; i--)
        {
            if (i != OwnSkill && TouchHandler.GetInstance().IsTouched(Skills[i - 1]))
                return i;
        }

        return 0;
    }
}
