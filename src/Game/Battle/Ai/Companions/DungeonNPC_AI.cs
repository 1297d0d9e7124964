using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero whom a task lends for a battle: fights whom the player fights, or who comes near, and otherwise keeps the player company.</summary>
public partial class DungeonNPC_AI : Player_AutoAI
{
    private const float Sight = 3, Near = 1;

    /// <summary>It only comes along.</summary>
    public bool isNPC;

    protected override void OnFixedUpdate()
    {
        if (GameLibrary.isBossChuChang || thisCs.Rificule)
            return;
        if (!GameLibrary.CanControlSwitch(thisCs.pm))
        {
            aiSkillHandler.Stand(true);
            return;
        }

        if (LeavesDanger())
            return;
        TakeTarget(isNPC ? null : ChooseFoe());
        if (targetCs != null)
            AttackTarget();
        else
            PathFinding();
    }

    protected override void PathFinding()
    {
        if (CharacterManager.playerCS.Alive() is { } player && DistanceTo(player.Object.Position) > Near)
            aiSkillHandler.WalkTo(player.Object.Position);
        else
            aiSkillHandler.Stand(true);
    }

    private CharacterState? ChooseFoe() =>
        CharacterManager.playerCS.Alive()?.attackTarget.Alive() is { } foe && !BattleUtil.CantBeAttack(thisCs, foe)
            ? foe
            : CharacterManager.GetOrCreate().GetAttackTarget(Sight, thisCs);
}
