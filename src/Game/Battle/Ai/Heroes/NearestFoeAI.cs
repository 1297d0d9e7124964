using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Fights whoever is nearest, without formation. Whoever is named as a target is fought first.</summary>
public abstract class NearestFoeAI : BasePlayerAI
{
    private CharacterState? wanted;

    public override CharacterState? GetAttackTarget(float radius) => wanted.Alive() is { isDie: false } foe && BattleUtil.IsTargeted(thisCs, foe, radius)
        ? foe : NearestFoe(SceneBaseManager.instance.Alive()?.agents, radius);

    public void SetTarget(CharacterState? target) => wanted = target;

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
public partial class Player_ExpeditionAI : NearestFoeAI, ITeamMind
{
    private const float GatherSeconds = 2, Near = 1;

    private CharacterState? leader;
    private float gathering;

    public void SetOtherPlayer(CharacterState? mMainPlayer, CharacterState? mOtherPlayer) => leader = mMainPlayer != null ? mMainPlayer : leader;

    public void SetMainPlayerAutoFight(bool isAuto) { }

    public void Assemble() => gathering = GatherSeconds;

    public float[] GetSkillCd() => aiSkillHandler.GetSkillCd();

    protected override void OnFixedUpdate()
    {
        gathering -= Time.Delta;
        if (gathering > 0 && !thisCs.Rificule && leader.Alive() is { } friend && friend != thisCs && DistanceTo(friend.Object.Position) > Near)
            aiSkillHandler.WalkTo(friend.Object.Position);
        else
            base.OnFixedUpdate();
    }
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
