/*
 * Picks one act for the unit in each fixed step: it keeps its foe while IsFoe holds and otherwise
 * looks for the nearest, then strikes, marches or stands.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Marches on the other side's tower to hold the point before it, and fights who is in its way.</summary>
public partial class TotalPoints_AI : Monster_AI
{
    private const float BeforeTower = 1.5f;

    private SceneObject? goal;

    protected override float Beat => Time.Delta;

    public override CharacterState? GetAttackTarget(float radius) =>
        NearestFoe(SceneBaseManager.instance.Alive()?.agents, radius);

    protected override void OnStart()
    {
        thisCs.OnBeAttack += attacker => TurnOnPlayer(attacker);
        // The goal stays null in another kind of scene or without the tower, and the unit then
        // stands whenever it has no foe.
        if (SceneBaseManager.instance.Alive() is SceneTotalPoints scene)
            goal = (thisCs.groupIndex == CharacterManager.playerGroupIndex ? scene.red_Tower : scene.blue_Tower).Alive()?.Object;
    }

    protected override void OnFixedUpdate()
    {
        if (thisCs.Rificule)
            return;
        if (!IsFoe(targetCs))
            TakeTarget(GetAttackTarget(thisCs.TargetRange));
        // A foe goes before the march. Without one it walks at a distance of 1.5 or more and
        // stands at 1.4.
        if (targetCs != null)
            CastOrStrike();
        else if (goal != null && DistanceTo(goal.Position) >= BeforeTower)
            aiSkillHandler.WalkTo(goal.Position);
        else
            aiSkillHandler.Stand(true);
    }
}
