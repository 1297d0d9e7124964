using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A hero on one of two roads: pushes towards the other side's towers, fights heroes before anybody else, and goes for tea or
/// home to recover.
/// </summary>
public partial class AIPve3V3 : BasePlayerAI
{
    public enum ActionType { idle = -1, RunHome = 0, RunToEnemyTower = 2, AttackInEnemyTower = 5, AttackNormal = 8,
        StayInHome = 9, Defend = 12 }

    private const int Frames = 3;

    /// <summary>Shares of health: to push on with, to flee below, and to fall back below.</summary>
    private const float outBaseHpRate = 0.9f, fleeHpRate = 0.3f, defendHpRate = 0.5f;

    /// <summary>
    /// How close it gathers at its own tower before the first push, and how far before the other side's it stops.
    /// </summary>
    private const float Gathered = 0.6f, Before = 1.2f;

    private SceneMoba3 match = null!;
    private CharacterState? myCamp, enemyCamp;
    private SceneObject? myHome;
    private float myHomeRadius;
    private CastPace pace;

    /// <summary>The towers of its road, the outer one first.</summary>
    private List<CharacterState> myTowers = [], enemyTowers = [];

    /// <summary>It hasn't been at its road's second tower yet, from where the first push begins.</summary>
    private bool isVirgin = true;

    /// <summary>What it does now.</summary>
    public ActionType state { get; private set; } = ActionType.idle;

    /// <summary>
    /// Heroes and towers that are nearly down before whoever is nearest. Camps between the roads are left alone.
    /// </summary>
    public override CharacterState? GetAttackTarget(float radius)
    {
        var choice = new CourtFoes.Choice(thisCs);
        foreach (var unit in match.agents)
        {
            if (!Minds.IsCamp(unit.groupIndex) && BattleUtil.IsTargeted(thisCs, unit, radius) && choice.EndsWith(unit))
                break;
        }

        return choice.Best;
    }

    protected override void OnStart()
    {
        if (SceneMoba3.instance.Alive() is not { } running)
        {
            Enabled = false;
            return;
        }

        match = running;
        var isBlue = thisCs.groupIndex == 1;
        var isLeft = thisCs.atkLine == HeroAttackLine.leftLine;
        var (blue, red) = isLeft ? (match.towersBlueLeft, match.towersRedLeft) : (match.towersBlueRight, match.towersRedRight);
        (myTowers, enemyTowers) = isBlue ? (blue, red) : (red, blue);
        (myCamp, enemyCamp, myHome) = isBlue ? (match.CampBlue, match.CampRed, match.HomeBlue)
            : (match.CampRed, match.CampBlue, match.HomeRed);
        myHomeRadius = myHome.Alive()?.GetComponent<SphereCollider>()?.Radius ?? 0;
    }

    protected override void OnFixedUpdate()
    {
        pace.Keep(aiSkillHandler);
        if (Time.Frame % Frames != 0 || thisCs.Rificule)
            return;
        if (match.BlockBlue.Alive() is { ActiveInTree: true })
        {
            aiSkillHandler.Stand(true);
            return;
        }

        TakeTarget(GetAttackTarget(thisCs.TargetRange));
        SetMainPlayerRedCircle(targetCs);
        state = Decide();
        PlayerAction(state);
    }

    private CharacterState? EnemyTower => FirstStanding(enemyTowers, enemyCamp);

    private CharacterState? MyTower => FirstStanding(myTowers, myCamp);

    private static CharacterState? FirstStanding(List<CharacterState> towers, CharacterState? camp) =>
        towers.Find(static tower => tower.IsStanding()) ?? camp.Alive();

    private ActionType Decide()
    {
        var health = thisCs.hpPercent;
        if (health is > fleeHpRate and < defendHpRate)
            return ActionType.Defend;
        if (health < fleeHpRate)
            return ActionType.RunHome;
        if (targetCs != null)
            return ActionType.AttackNormal;
        if (health <= outBaseHpRate && myHome != null && DistanceTo(myHome.Position) < myHomeRadius)
            return ActionType.StayInHome;
        return IsAtkInEnemyTower() ? ActionType.AttackInEnemyTower : ActionType.RunToEnemyTower;
    }

    private void PlayerAction(ActionType type)
    {
        switch (type)
        {
            case ActionType.RunHome when myHome != null:
                aiSkillHandler.Restore();
                aiSkillHandler.WalkTo(myHome.Position);
                if (targetCs != null)
                    aiSkillHandler.ControllSkill();
                break;
            case ActionType.Defend:
                aiSkillHandler.Restore();
                if (MyTower?.Object.GetComponentBelow<MobaAddLife>(withInactive: true) is { isShowing: true } tea)
                    aiSkillHandler.WalkTo(tea.Object.Position);
                else if (myHome != null)
                    aiSkillHandler.WalkTo(myHome.Position);
                break;
            case ActionType.AttackNormal when targetCs!.state == Modestatus.Tower:
                aiSkillHandler.NormalAttack(targetCs);
                break;
            case ActionType.AttackNormal:
                CastOrStrike();
                break;
            case ActionType.StayInHome:
                aiSkillHandler.Stand(true);
                break;
            case ActionType.AttackInEnemyTower:
                aiSkillHandler.NormalAttack(EnemyTower);
                break;
            case ActionType.RunToEnemyTower:
                Push();
                break;
        }
    }

    private void Push()
    {
        if (isVirgin && myTowers is [_, { isDie: false } gathering])
        {
            isVirgin = !BattleUtil.ReachPos(Object.Position, BeforeTower(gathering), Gathered);
            if (isVirgin)
                aiSkillHandler.WalkTo(BeforeTower(gathering));
        }
        else if (EnemyTower is { } tower)
        {
            aiSkillHandler.WalkTo(BeforeTower(tower));
        }
    }

    /// <summary>A place beside a tower, on the side from which the hero comes.</summary>
    private Vector3 BeforeTower(CharacterState tower) =>
        tower.Object.Position - new Vector3(thisCs.groupIndex == 1 ? Before : -Before, 0, 0);

    /// <summary>Its own company draws the tower's fire, and no hero defends it, or it is nearly down.</summary>
    private bool IsAtkInEnemyTower()
    {
        if (EnemyTower is not { } tower || !IsInReach(tower, thisCs))
            return false;
        return match.agents.Exists(unit => unit.groupIndex == thisCs.groupIndex && IsInReach(tower, unit))
            && (CourtFoes.IsNearlyDown(tower)
                || !match.agents.Exists(unit =>
                    unit.groupIndex == tower.groupIndex && BattleUtil.IsHeroTarget(unit) && IsInReach(tower, unit)));
    }

    private static bool IsInReach(CharacterState tower, CharacterState unit) =>
        BattleUtil.ReachPos(unit, tower, tower.AttackRange);
}
