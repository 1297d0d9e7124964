using BattleCore;
using Harbour.Engine;
using PB_StageDatas;

namespace Harbour.Game;

// What the unit is to the script of a stage.
public sealed partial class CharacterState
{
    /// <summary>Strikes and spells reach the unit. Some battles shut one of them out.</summary>
    public bool RecievePhysicDamage = true, RecieveMagicDamage = true;

    /// <summary>How the stage's data placed the monster.</summary>
    [NotContent] public MonsterPlaceInfo? monsterInfo;

    /// <summary>The group that the stage placed the monster with.</summary>
    [NotContent] public MonsterGroup? monsterGroup;

    /// <summary>Whom the unit is after.</summary>
    public CharacterState? attackTarget { get; private set; }

    public override void StopMove() => pm?.Stop(true);

    public override long Serial() => CharData?.attrNode?.id ?? 0;

    /// <summary>Turns on another unit, or on none, and tells the battle so. Who is taunted can't choose.</summary>
    public void SetAttackTargetTo(CharacterState? target)
    {
        if (ridicule || target == attackTarget)
            return;
        attackTarget = target;
        if (target == null)
        {
            EntityExitBattleStateEvent.GetPtr().Set(GetID()).Raise(GetID());
            return;
        }

        EditorEvent_EnterBattleState.GetPtr().Set(EditorID, target.EditorID).Raise(EditorID);
        EntityEnterBattleStateEvent.GetPtr().Set(GetID()).Raise(GetID());
    }
}
