/*
 * Removes units and other stage objects, stops a unit's movement and asks the stage for manual
 * control, each as an action that a trigger of a stage file can run. AddUnitControl ties every
 * action here to its serial while the factory is built, and GetAction later hands the instances
 * out from pools. The working actions find their target through EditorObjectManager, or by the id
 * of the entity that caused the run, and do nothing when it is missing. The IdleAction classes
 * have no behaviour of their own.
 */
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

public partial class TriggerActionFactory
{
    /// <summary>
    /// Init calls this from the factory's constructor. Each serial may be added once only, over all
    /// families, because Dictionary.Add throws on a duplicate.
    /// </summary>
    partial void AddUnitControl()
    {
        Add<TC_DestroyTarget>(TRIGGER_ACTION_SERIAL.T_A_S_DestroyTarget);
        Add<TC_StopMove>(TRIGGER_ACTION_SERIAL.T_A_S_StopMove);
        Add<TC_SwitchControlStateToManual>(TRIGGER_ACTION_SERIAL.T_A_S_SwitchControlStateToManual);
        Add<TC_DelayTeleportTo>(TRIGGER_ACTION_SERIAL.T_A_S_DelayTeleportTo);
        Add<TC_MoveToPoint>(TRIGGER_ACTION_SERIAL.T_A_S_MoveToPoint);
        Add<TC_CastSkill>(TRIGGER_ACTION_SERIAL.T_A_S_CastSkill);
        Add<TC_KillTarget>(TRIGGER_ACTION_SERIAL.T_A_S_KillTarget);
        Add<TC_PatrolAction>(TRIGGER_ACTION_SERIAL.T_A_S_PatrolAction);
        Add<TC_ChangeObjectVisibleState>(TRIGGER_ACTION_SERIAL.T_A_S_ChangeObjectVisibleState);
        Add<TC_ChangeAllObjectVisibleState>(TRIGGER_ACTION_SERIAL.T_A_S_ChangeAllObjectVisibleState);
        Add<TC_OptTargetHUD>(TRIGGER_ACTION_SERIAL.T_A_S_OptTargetHUD);
        Add<TC_ChangeCamp>(TRIGGER_ACTION_SERIAL.T_A_S_ChangeCamp);
        Add<TC_SetCanBeSelected>(TRIGGER_ACTION_SERIAL.T_A_S_SetCanBeSelected);
        Add<TC_ChangeAI>(TRIGGER_ACTION_SERIAL.T_A_S_ChangeAI);
        Add<TC_ClearHartedList>(TRIGGER_ACTION_SERIAL.T_A_S_ClearHartedList);
        Add<TC_ClearTargetSkillCD>(TRIGGER_ACTION_SERIAL.T_A_S_ClearTargetSkillCD);
    }
}

/// <summary>
/// Takes something off the stage: whoever caused the run, all monsters of a group, or any object by its editor id. Monsters that
/// go this way aren't beaten.
/// </summary>
public sealed class TC_DestroyTarget : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        // Without a first parameter or a target in it the type is null, which leads to the last
        // branch, the lookup by editor id.
        var type = (TriggerTargetType?)info.handlerParams.ElementAtOrDefault(0)?.handlerTarget?.type;
        if (type == TriggerTargetType.TTT_RuntimeEntity)
            Remove(EntityManager.Instance.GetEntity(triggerManID).Alive());
        else if (type == TriggerTargetType.TTT_MonsterGroup)
            (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) as MonsterGroup)?.Withdraw();
        else
            Remove(EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)));
    }

    /// <summary>
    /// Null is allowed and does nothing, so callers pass on their lookups unchecked.
    /// </summary>
    private static void Remove(IEditorObjectInterface? target)
    {
        // The two checks are separate because one target can pass both: it leaves its group first,
        // and only then is its object destroyed.
        if (target is CharacterState monster)
            monster.monsterGroup?.Withdraw(monster);
        // Units go through their engine object; whatever else the editor placed is disposed of
        // directly.
        if (target is Character unit)
            unit.Object.Destroy();
        else
            target?.Dispose();
    }
}

public sealed class TC_StopMove : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) as Character)?.StopMove();
}

/// <summary>Hands the fight to the player, as far as the kind of battle lets itself be told so.</summary>
public sealed class TC_SwitchControlStateToManual : InstantAction
{
    /// <summary>
    /// Needs a current stage, as CurStage is used without a null check.
    /// </summary>
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        StageManager.Instance.CurStage!._SwitchBattleOptTypeToManual(IntOf(info, 0), IntOf(info, 1));
}

/// <summary>Stage files don't say where to and when, so that nobody moves.</summary>
public sealed class TC_DelayTeleportTo : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) =>
        Debug.LogWarning("A stage can't teleport later: its file names no place");
}

/// <summary>
/// Registered although it adds nothing to IdleAction: GetAction then returns an object that carries
/// its serial, where an unregistered number gives null. The same goes for the empty classes that
/// follow.
/// </summary>
public sealed class TC_MoveToPoint : IdleAction;

public sealed class TC_CastSkill : IdleAction;

public sealed class TC_KillTarget : IdleAction;

public sealed class TC_PatrolAction : IdleAction;

public sealed class TC_ChangeObjectVisibleState : IdleAction;

public sealed class TC_ChangeAllObjectVisibleState : IdleAction;

public sealed class TC_OptTargetHUD : IdleAction;

public sealed class TC_ChangeCamp : IdleAction;

public sealed class TC_SetCanBeSelected : IdleAction;

public sealed class TC_ChangeAI : IdleAction;

public sealed class TC_ClearHartedList : IdleAction;

public sealed class TC_ClearTargetSkillCD : IdleAction;
