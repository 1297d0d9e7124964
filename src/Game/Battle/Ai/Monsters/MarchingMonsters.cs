using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A monster of the lanes: fights the other side's monsters and towers before its heroes, and leaves the camps alone.</summary>
public partial class MonsterAI3v3 : Monster_AI
{
    public override CharacterState? GetAttackTarget(float radius)
    {
        var agents = SceneBaseManager.instance.Alive()?.agents;
        return NearestFoe(agents, radius, static unit => unit.state is Modestatus.Monster or Modestatus.Tower && !Minds.IsCamp(unit.groupIndex))
            is { } first ? first : NearestFoe(agents, radius, BattleUtil.IsHeroTarget);
    }
}

/// <summary>A monster of the endless trial: only strikes at first, and casts once it is half beaten.</summary>
public partial class EndlessTrialMonsterAI : Monster_AI
{
    private const float SearchSeconds = 3;

    private float foundTime = SearchSeconds;

    protected override float Beat => Time.Delta;

    protected override void OnStart() => thisCs.OnBeAttack += CheckChangeTarget;

    protected override void OnFixedUpdate()
    {
        if (thisCs.Rificule)
            return;
        if (!IsFoe(targetCs) || (foundTime -= Time.Delta) < 0)
        {
            foundTime = SearchSeconds;
            targetCs = GetAttackTarget(thisCs.TargetRange);
        }

        thisCs.SetAttackTargetTo(targetCs);
        if (targetCs == null)
            PathFinding();
        else if (thisCs.hpPercent <= 0.5f)
            CastOrStrike();
        else
            aiSkillHandler.NormalAttack();
    }
}
