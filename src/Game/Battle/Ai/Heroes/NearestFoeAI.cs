using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Fights whoever is nearest, without formation or orders.</summary>
public abstract class NearestFoeAI : BasePlayerAI
{
    public override CharacterState? GetAttackTarget(float radius) => NearestFoe(SceneBaseManager.instance.Alive()?.agents, radius);

    protected override void OnFixedUpdate()
    {
        if (thisCs.Rificule)
            return;
        TakeTarget(GetAttackTarget(Anywhere));
        if (targetCs != null && GameLibrary.CanControlSwitch(thisCs.pm))
            CastOrStrike(SkillOrderComparer.Instance);
        else
            aiSkillHandler.Stand(true);
    }
}

/// <summary>A hero of a line-up that the player meets on an expedition.</summary>
public partial class Player_ArenaAI : NearestFoeAI;

/// <summary>One of the player's own heroes on an expedition.</summary>
public partial class Player_ExpeditionAI : NearestFoeAI
{
    public float[] GetSkillCd() => aiSkillHandler.GetSkillCd();
}

/// <summary>A hero of an arena, where both sides fight by themselves.</summary>
public partial class Player_AbattoirAIReplay : NearestFoeAI
{
    protected override void OnCreated()
    {
        Object.GetOrAddComponent<AISkillHandlerReplay>();
        base.OnCreated();
    }
}

/// <summary>Defends a wall: fights who comes into reach and otherwise walks its round.</summary>
public partial class Player_TowerDefenceAI : BasePlayerAI
{
    public override CharacterState? GetAttackTarget(float radius) => NearestFoe(SceneBaseManager.instance.Alive()?.agents, radius);

    protected override void OnFixedUpdate()
    {
        if (GameLibrary.isBossChuChang || thisCs.Rificule)
            return;
        if (!GameLibrary.CanControlSwitch(thisCs.pm))
        {
            aiSkillHandler.Stand(true);
            return;
        }

        TakeTarget(GetAttackTarget(thisCs.TargetRange));
        SetMainPlayerRedCircle(targetCs);
        if (isAttack && targetCs != null)
            CastOrStrike();
        else
            PathFinding();
    }
}
