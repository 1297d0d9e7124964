/*
 * Lets a stage condition ask whether the unit behind a run is inside a surveyed area, and
 * registers that operator through the factory's partial hook.
 */
using BattleCore;

namespace Harbour.Game;

public partial class BoolOperatorFactory
{
    partial void AddAreas() => Add<SurveyedAreaTrapedStateOpt>(OperatorTargetType.OTT_SurveyedAreaTrapedStateOpt);
}

/// <summary>Does the unit that caused the run stand in the zone?</summary>
public sealed class SurveyedAreaTrapedStateOpt : IOperator
{
    /// <summary>
    /// A missing zone or unsuitable parameter is false even under Not.
    /// </summary>
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param) =>
        targetType == TriggerTargetType.TTT_RuntimeEntity
        && param is int zoneId
        && EditorObjectManager.Instance.GetEditerObject(zoneId) is SurveyedArea zone
        && IsOrNot(zone.ContainsEntity(targetId));
}
