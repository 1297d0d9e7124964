/*
 * Picks the status that follows the present one from an ordered list of conditions. Init stores
 * the controller and helper that the skill conditions read, and its own conditions take precedence
 * over those added after it. GetNextStatus walks the list, and a match on a skill goes through
 * WayTo, which may turn it into a run or into NONE.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A status that is left by conditions: the first that holds says where to.</summary>
public abstract class BaseStatus : IStatus
{
    private static readonly TOUCH_KEY[] SkillKeys = [TOUCH_KEY.Skill1, TOUCH_KEY.Skill2, TOUCH_KEY.Skill3, TOUCH_KEY.Skill4];

    private readonly List<(Func<bool> Holds, STATUS Next)> mCommonConditions = [];

    protected IActorController? mController { get; private set; }

    protected StateHelper? mStateHelper { get; private set; }

    public virtual void Init(IActorController controller, StateHelper helper)
    {
        (mController, mStateHelper) = (controller, helper);
        // Order is priority: a unit that is both hit and out of control goes to HIT, because this
        // condition is asked first.
        AddCondition(() => controller.UnderAttack, STATUS.HIT);
        AddCondition(IsControlPassive, STATUS.IDLE);
        AddCondition(() => controller.GetEffectOfBuff() == STATUS.CANNOTCONTROL, STATUS.CANNOTCONTROL);
    }

    public void AddCondition(Func<bool> condition, STATUS next) => mCommonConditions.Add((condition, next));

    /// <summary>The player's skill buttons lead out of it, too.</summary>
    public void AddPlayerSkillConditions()
    {
        for (var i = 0; i < SkillKeys.Length; i++)
        {
            // Each pass needs its own copy, since lambdas would share the one i and all see it at
            // 4 after the loop.
            var place = i + 1;
            AddCondition(() => IsPlayerCastSkill(place), STATUS.SKILL01 + i);
        }
    }

    /// <summary>Who has to come nearer for a skill runs first; who has nobody to cast it at stays.</summary>
    public virtual STATUS GetNextStatus()
    {
        foreach (var (holds, next) in mCommonConditions)
        {
            // The first match ends the search even if WayTo answers NONE; later conditions aren't
            // asked.
            if (holds())
                return next is >= STATUS.SKILL01 and <= STATUS.SKILL04 ? WayTo(next) : next;
        }

        return STATUS.NONE;
    }

    public virtual void UpdateLogic() { }

    public virtual void OnLeave(STATUS next) { }

    public virtual bool OnEnter(STATUS last) => true;

    private bool IsControlPassive() => mController is CharacterState { pm: { canAttack: false, canSkill: false, canMove: false } };

    private bool IsPlayerCastSkill(int place) => TouchHandler.GetInstance().IsTouched(SkillKeys[place - 1])
        && mController!.GetEffectOfBuff() != STATUS.CANNOTSKILL
        && (!mStateHelper!.IsPlayer || FightTouch._instance.Alive()?.CanSkill(place) == true);

    private STATUS WayTo(STATUS skill)
    {
        if (mController is not CharacterState unit || GameLibrary.GetCurrentSkillNodeByCs(unit, skill - STATUS.SKILL01 + 1) is not { } row)
            return skill;
        if (unit.attackTarget == null)
            return row.target == TargetState.Need ? STATUS.NONE : skill;
        // Running counts as near: a row with dist 5 gives RUN from idle, and the skill itself when
        // asked again during RUN.
        var isNear = row.dist == 0 && row.target != TargetState.Need || mStateHelper!.CurStatus == STATUS.RUN;
        return isNear ? skill : STATUS.RUN;
    }
}
