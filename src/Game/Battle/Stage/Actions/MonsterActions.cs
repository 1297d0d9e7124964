/*
 * Brings monsters into the stage at a trigger's word. AddMonsters ties the serials to their
 * actions, and both placing actions end in MonsterPlacing.Place, either with the group alone or
 * with a drawn point as well. The three actions at the end are idle and only let the graph pass.
 */
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

public partial class TriggerActionFactory
{
    partial void AddMonsters()
    {
        Add<TC_PlaceMonster>(TRIGGER_ACTION_SERIAL.T_A_S_PlaceMonster);
        Add<TC_PlaceRandomMonsterAtRandomPlace>(TRIGGER_ACTION_SERIAL.T_A_S_PlaceRandomMonsterAtRandomPlace);
        Add<TC_SetMonsterGroupEnterBattle>(TRIGGER_ACTION_SERIAL.T_A_S_SetMonsterGroupEnterBattle);
        Add<TC_CreateClientCharacter>(TRIGGER_ACTION_SERIAL.T_A_S_CreateClientCharacter);
        Add<TC_DynamicAddServant>(TRIGGER_ACTION_SERIAL.T_A_S_DynamicAddServant);
        Add<TC_DropCoin>(TRIGGER_ACTION_SERIAL.T_A_S_DropCoin);
    }
}

/// <summary>Places a group of monsters where the stage's data puts them.</summary>
public sealed class TC_PlaceMonster : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID) => MonsterPlacing.Place(TargetOf(info, 0));
}

/// <summary>Draws a group and a point, and places the group there.</summary>
public sealed class TC_PlaceRandomMonsterAtRandomPlace : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        var stage = StageManager.Instance.CurStage!;
        // Both arrays must exist and hold something before anything is drawn; otherwise no monster
        // is placed and no random number is used up.
        if (stage.GetMonsterGroupArray(TargetOf(info, 0)) is not { } groups || groups.GetGroupIdSize() == 0
            || stage.GetPointArray(TargetOf(info, 1)) is not { } points || points.GetPoints().Count == 0)
            return;
        var group = groups.GetGroupId(StageBase.RandomInt(0, groups.GetGroupIdSize()));
        MonsterPlacing.Place(group, points.GetPoint(StageBase.RandomInt(0, points.GetPoints().Count)));
    }
}

/// <summary>
/// Changes no monster: the sealed, empty Do of IdleAction leaves only the call to Finish.
/// </summary>
public sealed class TC_SetMonsterGroupEnterBattle : IdleAction;

public sealed class TC_CreateClientCharacter : IdleAction;

public sealed class TC_DynamicAddServant : IdleAction;
