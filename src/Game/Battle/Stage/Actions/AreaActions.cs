/*
 * Lets a stage's triggers make and remove surveyed areas. AddAreas ties each serial to its action;
 * creating looks the id up in the stage's map data, destroying looks it up among the live editor
 * objects.
 */
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

public partial class TriggerActionFactory
{
    partial void AddAreas()
    {
        Add<TC_CreateSurveyedArea>(TRIGGER_ACTION_SERIAL.T_A_S_CreateSurveyedArea);
        Add<TC_DestroySurveyedArea>(TRIGGER_ACTION_SERIAL.T_A_S_DestroySurveyedArea);
        Add<TC_PushEnterAreaMessage>(TRIGGER_ACTION_SERIAL.T_A_S_PushEnterAreaMessage);
    }
}

/// <summary>Makes one of the zones that the stage's data describes.</summary>
public sealed class TC_CreateSurveyedArea : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        var id = TargetOf(info, 0);
        // Needs a current stage. An id that the map data lacks makes nothing, and the graph goes
        // on.
        if (StageManager.Instance.CurStage!.GetMapData().surveyedAreaDatas.Find(a => a.id == id) is { } data)
            SurveyedArea.Create(data);
    }
}

public sealed class TC_DestroySurveyedArea : InstantAction
{
    /// <summary>
    /// The cast gives null for a missing object or one of another kind, so only a surveyed area is
    /// disposed.
    /// </summary>
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) as SurveyedArea)?.Dispose();
}

public sealed class TC_PushEnterAreaMessage : IdleAction;
