/*
 * Answers conditions about the presence of stage objects and about whether timers and triggers are
 * enabled. Each operator looks its target up by editor id, compares it with the state code in the
 * parameter, and lets IsOrNot apply Is or Not.
 */
using BattleCore;

namespace Harbour.Game;

/// <summary>Is there such an object? A group of monsters is there while one of them lives.</summary>
public sealed class ExistStateOpt : IOperator
{
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param)
    {
        // Returned before IsOrNot, so Not doesn't turn it into true.
        if (targetType == TriggerTargetType.TTT_RuntimeEntity || param is not int state)
            return false;
        var found = EditorObjectManager.Instance.GetEditerObject(targetId);
        // Compares two answers: no living member and EXT_NotExist give false == false, hence true.
        // A missing group counts as one without living members.
        if (targetType == TriggerTargetType.TTT_MonsterGroup)
            return IsOrNot((found is MonsterGroup group && group.IsAnyMemberAlive()) == (state == (int)ExistInfoType.EXT_Exist));
        // For other objects being found is enough; unknown codes are false under Is and Not alike.
        return (ExistInfoType)state switch
        {
            ExistInfoType.EXT_Exist => IsOrNot(found is not null),
            ExistInfoType.EXT_NotExist => IsOrNot(found is null),
            _ => false,
        };
    }
}

/// <summary>Does the timer run? A timer that was never started and one that was stopped are alike.</summary>
public sealed class TimmerStateOpt : IOperator
{
    /// <summary>
    /// Only the enabled flag is read, so TRS_Paused falls to the default and is false under either
    /// operator.
    /// </summary>
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param) =>
        targetType != TriggerTargetType.TTT_RuntimeEntity
        && param is int state
        && EditorObjectManager.Instance.GetEditerObject(targetId) is StageTimerTrigger timer
        && (TimmerRunningStateInfoType)state switch
        {
            TimmerRunningStateInfoType.TRS_Running => IsOrNot(timer.GetEnabled()),
            TimmerRunningStateInfoType.TRS_NotStart or TimmerRunningStateInfoType.TRS_Stoped => IsOrNot(!timer.GetEnabled()),
            _ => false,
        };
}

/// <summary>Does the trigger react?</summary>
public sealed class TriggerStateOpt : IOperator
{
    /// <summary>
    /// A missing trigger is false for both codes; it doesn't count as disabled.
    /// </summary>
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param) =>
        targetType != TriggerTargetType.TTT_RuntimeEntity
        && param is int state
        && EditorObjectManager.Instance.GetEditerObject(targetId) is StageEventTrigger trigger
        && (TriggerRunningStateInfoType)state switch
        {
            TriggerRunningStateInfoType.Enabled => IsOrNot(trigger.GetEnabled()),
            TriggerRunningStateInfoType.Disabled => IsOrNot(!trigger.GetEnabled()),
            _ => false,
        };
}
