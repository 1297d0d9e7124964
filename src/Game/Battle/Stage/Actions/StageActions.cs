/*
 * Lets triggers decide the battle and change the stage: its stars, its doors, its obstacles and
 * the unit whose damage is monitored. AddStageControl ties the serials to the actions, which pass
 * their parameters on to StageManager's current stage. Most of them need that stage to exist, as
 * they use it without a null check. Each finishes as soon as its call returns.
 */
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

public partial class TriggerActionFactory
{
    private void AddStageControl()
    {
        Add<TC_StageSucess>(TRIGGER_ACTION_SERIAL.T_A_S_StageSucess);
        Add<TC_StageFail>(TRIGGER_ACTION_SERIAL.T_A_S_StageFail);
        Add<TC_EnableStageStar>(TRIGGER_ACTION_SERIAL.T_A_S_EnableStageStar);
        Add<TC_DisableStageStar>(TRIGGER_ACTION_SERIAL.T_A_S_DisableStageStar);
        Add<TC_ErrorStageStar>(TRIGGER_ACTION_SERIAL.T_A_S_ErrorStageStar);
        Add<TC_MonitorTargetDamage>(TRIGGER_ACTION_SERIAL.T_A_S_MonitorTargetDamage);
        Add<TC_SetDoorStateAction>(TRIGGER_ACTION_SERIAL.T_A_S_SetDoorStateAction);
        Add<TC_CreateObstacle>(TRIGGER_ACTION_SERIAL.T_A_S_CreateObstacle);
        Add<TC_NotifyMonsterWave>(TRIGGER_ACTION_SERIAL.T_A_S_NotifyMonsterWave);
        Add<TC_SimulatorTickSwitch>(TRIGGER_ACTION_SERIAL.T_A_S_SimulatorTickSwitch);
    }
}

/// <summary>The battle is won.</summary>
public sealed class TC_StageSucess : InstantAction
{
    /// <summary>
    /// The result is set before Finish, so the stage already knows it when the graph goes on.
    /// </summary>
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        StageManager.Instance.CurStage!.SetIsAchieved(true, "");
}

/// <summary>The battle is lost, for the reason that the first parameter tells.</summary>
public sealed class TC_StageFail : InstantAction
{
    /// <summary>
    /// Without a first parameter the reason is an empty text, and the battle is lost all the same.
    /// </summary>
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        StageManager.Instance.CurStage!.SetIsAchieved(false, TextOf(info, 0));
}

/// <summary>
/// The three star actions differ only in the two flags: true and false here, both false for
/// TC_DisableStageStar, both true for TC_ErrorStageStar. The star's number is the first integer
/// parameter, 0 if it is missing.
/// </summary>
public sealed class TC_EnableStageStar : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        StageManager.Instance.CurStage!.SetStageStarState(IntOf(info, 0), true, false);
}

public sealed class TC_DisableStageStar : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        StageManager.Instance.CurStage!.SetStageStarState(IntOf(info, 0), false, false);
}

public sealed class TC_ErrorStageStar : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        StageManager.Instance.CurStage!.SetStageStarState(IntOf(info, 0), true, true);
}

/// <summary>Names the unit whose damage the stage keeps an eye on.</summary>
public sealed class TC_MonitorTargetDamage : InstantAction
{
    /// <summary>
    /// Editor ids are long but the stage takes an int here, so the id has to fit in one. If the
    /// parameter names no target, 0 is passed.
    /// </summary>
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        StageManager.Instance.CurStage!.SetMonitorTargetID((int)TargetOf(info, 0));
}

/// <summary>Opens or closes a door.</summary>
public sealed class TC_SetDoorStateAction : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        // An unknown door is skipped. The state is an integer handed on as it stands, and a
        // missing second parameter counts as 0.
        if (StageManager.Instance.CurStage!.GetDoor(TargetOf(info, 0)) is { } door)
            door.SetDoorState(IntOf(info, 1));
    }
}

/// <summary>Marks the place in a script where a wave comes. The script goes on even if it names nobody.</summary>
public sealed class TC_NotifyMonsterWave : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        var id = TargetOf(info, 0);
        // Only warns; no wave is placed here, so a script needs a placing action for the monsters
        // themselves.
        if (StageBase.GetEditorObject(id) is null)
            Debug.LogWarning($"A wave is announced of {id}, which isn't there");
    }
}

/// <summary>Puts one of the walls that the stage's data describes in the way.</summary>
public sealed class TC_CreateObstacle : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        var stage = StageManager.Instance.CurStage!;
        var id = TargetOf(info, 0);
        // The new obstacle is handed to the stage through Keep, as nothing here holds on to it. An
        // id without data builds nothing.
        if (stage.GetMapData().obstacles.Find(o => o.id == id) is { } data)
            stage.Keep(new Obstacle(data));
    }
}

/// <summary>
/// Switches nothing; the graph passes straight through.
/// </summary>
public sealed class TC_SimulatorTickSwitch : IdleAction;
