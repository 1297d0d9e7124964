/*
 * Decides each step of a hero in a fight with a great guest. FightForPlayer takes the nearest foe
 * and stands, walks or strikes by its distance, while FollowMainPlayer keeps the hero near
 * mainPlayer without crowding otherPlayer.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Fights one great guest: companions come without a formation, they only keep apart from each other.</summary>
public partial class Player_WorldBossAI : Player_ManyPeopleAI
{
    private const float Gap = 0.5f, LeastStep = 0.5f, LongestStep = 1.5f;

    protected override float followDis => 2;

    protected override float haveTargetFollowDis => 5;

    protected override float returnDis => 1;

    protected override bool SeeksFights => false;

    /// <summary>Always at the nearest.</summary>
    protected override void FightForPlayer()
    {
        if (thisCs.Rificule)
            return;
        TakeTarget(NearestFoe(SceneBaseManager.instance.Alive()?.agents));
        SetMainPlayerRedCircle(targetCs);
        if (targetCs == null || !GameLibrary.CanControlSwitch(thisCs.pm))
            aiSkillHandler.Stand(true);
        else if (!BattleUtil.ReachPos(thisCs, targetCs, thisCs.TargetRange))
            aiSkillHandler.WalkTo(targetCs.Object.Position);
        else
            CastOrStrike(SkillOrderComparer.Instance);
    }

    protected override void FollowMainPlayer()
    {
        if (mainPlayer == null)
            return;
        // The step is the offset from the neighbour times a random factor, so it leads straight
        // away from it: at a distance of 0.4 it is 0.2 to 0.6 long.
        if (otherPlayer.IsStanding() && DistanceTo(otherPlayer.Object.Position) <= Gap)
            aiSkillHandler.WalkTo(Object.Position + (Object.Position - otherPlayer.Object.Position)
                * Chance.Range(LeastStep, LongestStep));
        else
            aiSkillHandler.WalkTo(mainPlayer.Object.Position);
    }
}
