using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A hero of the other side in a fight over a point: holds its post there, fights who comes near, and recovers at home.
/// </summary>
public partial class TotalFight_EnemyAI : BasePlayerAI
{
    /// <summary>Its place in the team.</summary>
    public int heroIndex;

    private PointSide? side;
    private PointRivalController? states;

    /// <summary>
    /// Heroes first, then towers that are nearly down, then whoever is nearest. Somebody under the hostile tower ends the search.
    /// </summary>
    public override CharacterState? GetAttackTarget(float radius)
    {
        var choice = new CourtFoes.Choice(thisCs);
        foreach (var unit in SceneBaseManager.instance.Alive()?.agents ?? [])
        {
            if (BattleUtil.IsTargeted(thisCs, unit, radius) && !side!.IsSafe(unit)
                && (side.IsUnderFire(unit.Object.Position) || choice.EndsWith(unit)))
                break;
        }

        return choice.Best;
    }

    protected override void OnStart()
    {
        if (SceneTotalPoints.instance.Alive() is not { } court)
            return;
        side = new PointSide(court, thisCs.groupIndex);
        states = new PointRivalController(this, side);
        states.InitState(thisCs);
    }

    protected override void OnFixedUpdate()
    {
        if (states is null || thisCs.Rificule)
            return;
        if (side!.IsWaiting)
        {
            aiSkillHandler.Stand(true);
            return;
        }

        states.Update();
        TakeTarget(GetAttackTarget(thisCs.TargetRange));
    }
}
