using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A boss that marches on what the player defends: always at the nearest defender, from far away. Where his level says so he fights in acts.</summary>
public partial class TDBossAI : Boss_AI
{
    private const float Striking = 10;

    /// <summary>Further from the player's hero he marks nothing: nobody would see it.</summary>
    private const float InSight = 5;

    private TDMonsterAttackType attackType;

    protected override (Vector3 Middle, float Far)? Floor => CharacterManager.IsSteered ? SceneTowerDefence.instance.Alive()?.GuestsFloor : null;

    /// <summary>Around a whole camp, as auto has it, there is none.</summary>
    protected override bool HasHisGame => Floor != null;

    protected override bool MayMark => base.MayMark && CharacterManager.playerCS.Alive() is { } hero && BattleUtil.ReachPos(hero.Object.Position, Object.Position, InSight);

    public void SetAttackType(TDMonsterAttackType type) => attackType = type;

    public override CharacterState? GetAttackTarget(float radius)
    {
        // First he comes for the heroes: nobody sees a fight inside a tower.
        var defenders = SceneBaseManager.instance.Alive()?.friendly;
        return (StoryRules.IsEarly ? NearestFoe(defenders, radius, static unit => unit.state == Modestatus.Player) : null)
            ?? NearestFoe(defenders, radius, attackType == TDMonsterAttackType.OnlyTower ? static unit => unit.state == Modestatus.Tower : null);
    }

    /// <summary>Nobody tires of marching.</summary>
    internal override void NoteTrick()
    {
    }

    protected override void OnStart()
    {
        var skills = thisCs.GetSkills();
        aiSkillHandler.SetSkills(skills, skills.ConvertAll(static id => AISkillHandler.GetNode(id)?.cooling ?? 0));
        if (GameLibrary.bossBlood.Alive() is { } bar)
            bar.ShowBlood(thisCs);
        PrepareActs();
    }

    protected override void OnFixedUpdate()
    {
        if (hasActs)
            base.OnFixedUpdate();
        else if (!thisCs.Rificule)
            Decide();
    }

    protected override void Decide()
    {
        TakeTarget(GetAttackTarget(thisCs.TargetRange * Striking));
        if (targetCs == null || GameLibrary.isBossChuChang)
            aiSkillHandler.Stand(true);
        else if (!BattleUtil.ReachPos(thisCs, targetCs, thisCs.TargetRange))
            aiSkillHandler.WalkTo(targetCs.Object.Position);
        else
            CastOrStrike();
    }
}
