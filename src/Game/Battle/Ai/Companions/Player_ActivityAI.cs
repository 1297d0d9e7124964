using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps closer than elsewhere: trials and lessons take place in small rooms.</summary>
public abstract class CloseCompanionAI : Player_ManyPeopleAI
{
    protected override float followDis => 0.9f;

    protected override float haveTargetFollowDis => 3;

    protected override float returnDis => 1;

    protected override bool SeeksFights => false;

    protected override SceneObject[] Way => autoPoints ?? [];
}

/// <summary>A hero in the attribute trials.</summary>
public partial class Player_ActivityAI : CloseCompanionAI;

/// <summary>A hero in the battle that teaches how to lead three.</summary>
public partial class Player_NewbieTeachingAI : CloseCompanionAI;
