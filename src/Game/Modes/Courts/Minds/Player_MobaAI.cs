using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A hero on a lane between two bases: goes with its company, keeps out of the hostile tower's reach while nobody else draws its
/// fire, chases who is weaker, and recovers at home.
/// </summary>
public partial class Player_MobaAI : BasePlayerAI
{
    private const float fleeHpRate = 0.2f, StartingDefence = 0.5f, InStory = 0.3f, restoreHpRate = 0.6f, outBaseHpRate = 0.9f;

    /// <summary>It gets less careful with every place that it has fallen back to.</summary>
    private const float Courage = 0.1f;

    /// <summary>How far it stays from its own buildings and from a tower's reach, and how close it comes to strike.</summary>
    private const float Behind = 1.2f, OutOfReach = 0.5f, Close = 0.2f, Ahead = 1;
    private const float TeaNear = 1, TeaWanted = 0.7f;

    private float defendHpRate = Careful;
    private CastPace pace;

    /// <summary>It is on its way home, or stays there.</summary>
    private bool stayinHome;
    private Vector3? currentDefendPos, lastDefendPos;

    private CharacterState? myTower, myCamp, enemyTower, enemyCamp;
    private SceneObject? myHome, enemyHome;
    private MobaAddLife? mal;

    /// <summary>In the story's duel it stays longer: the way home and back takes half a minute.</summary>
    private static float Careful => Global.isFB ? InStory : StartingDefence;

    private bool ReachDefendHp => thisCs.hpPercent < defendHpRate;

    private bool IsTeaReady => mal != null && mal.isShowing;

    /// <summary>Blue goes towards greater x.</summary>
    private float Forward => thisCs.groupIndex == 1 ? 1 : -1;

    /// <summary>
    /// The first hero who isn't safe at home; else a tower that is nearly down; else whoever has the least health left.
    /// </summary>
    public override CharacterState? GetAttackTarget(float radius)
    {
        CharacterState? found = null;
        foreach (var unit in SceneBaseManager.instance.Alive()?.agents ?? [])
        {
            if (!BattleUtil.IsTargeted(thisCs, unit, radius) || IsAt(enemyHome, unit))
                continue;
            if (BattleUtil.IsHeroTarget(unit))
            {
                found = unit;
                break;
            }

            if (found == null || !CourtFoes.IsNearlyDown(found)
                && (CourtFoes.IsNearlyDown(unit) || unit.currentHp < found.currentHp))
                found = unit;
        }

        SetMainPlayerRedCircle(found);
        return found;
    }

    protected override void OnStart()
    {
        if (SceneMobaBase.instance.Alive() is not { } match)
            return;
        (myTower, myCamp, myHome) = (match.TowerBlue, match.CampBlue, match.HomeBlue);
        (enemyTower, enemyCamp, enemyHome) = (match.TowerRed, match.CampRed, match.HomeRed);
        if (thisCs.groupIndex != 1)
            (myTower, myCamp, myHome, enemyTower, enemyCamp, enemyHome) =
                (enemyTower, enemyCamp, enemyHome, myTower, myCamp, myHome);
        mal = myTower.Alive()?.Object.GetComponentBelow<MobaAddLife>(withInactive: true);
    }

    protected override void OnFixedUpdate()
    {
        if (thisCs.Rificule)
            return;
        pace.Keep(aiSkillHandler);
        if (!GameLibrary.CanControlSwitch(thisCs.pm)
            || SceneMobaBase.instance.Alive()?.BlockBlue.Alive() is { ActiveInTree: true })
        {
            aiSkillHandler.Stand(true);
            return;
        }

        if (IsAt(myHome, thisCs))
        {
            stayinHome = thisCs.hpPercent <= outBaseHpRate;
            if (!stayinHome)
                defendHpRate = Careful;
        }

        if (myHome != null && ReachDefendHp)
        {
            stayinHome = true;
            currentDefendPos = null;
            aiSkillHandler.WalkTo(myHome.Position);
            return;
        }

        if (thisCs.hpPercent < restoreHpRate)
            aiSkillHandler.Restore();
        TakeTarget(GetAttackTarget(thisCs.TargetRange));
        if (targetCs == null)
            PathFinding();
        else if (BattleUtil.IsHeroTarget(targetCs) && thisCs.hpPercent > targetCs.hpPercent + fleeHpRate)
            CastOrStrike(SkillChaseComparer.Instance);
        else
            CastOrStrike();
    }

    /// <summary>Along the lane, to the place that it holds now.</summary>
    protected override void PathFinding()
    {
        currentDefendPos ??= GetDefendPos();
        if (currentDefendPos is not { } place)
        {
            aiSkillHandler.Stand(true);
            return;
        }

        if (!BattleUtil.ReachPos(Object.Position, place, thisCs.pm!.nav.StoppingDistance))
        {
            aiSkillHandler.WalkTo(place);
            return;
        }

        currentDefendPos = GetDefendPos();
        if (currentDefendPos != lastDefendPos && ReachDefendHp && fleeHpRate < defendHpRate)
            defendHpRate -= Courage;
        lastDefendPos = currentDefendPos;
        aiSkillHandler.Stand(true);
    }

    private static bool IsAt(SceneObject? home, CharacterState unit) =>
        home != null && BattleUtil.ReachPos(unit.Object.Position, home.Position,
            home.GetComponent<SphereCollider>()?.Radius ?? 0);

    private static bool Stands(CharacterState? building) => building.IsStanding();

    private Vector3? GetDefendPos()
    {
        if (stayinHome)
            return myHome.Alive()?.Position;
        if (ReachDefendHp)
            return IsTeaReady ? mal!.Object.Position : BesideOwn(Stands(myTower) ? myTower : myCamp);
        var goal = Stands(enemyTower) ? enemyTower : Stands(enemyCamp) ? enemyCamp : null;
        if (goal == null)
            return null;
        if (IsTeaReady && thisCs.hpPercent < TeaWanted && BattleUtil.ReachPos(Object.Position, mal!.Object.Position, TeaNear))
            return mal.Object.Position;
        var away = FriendMonsterBefore() && !AttackByTower() ? thisCs.AttackRange - Close : goal.AttackRange + OutOfReach;
        return Along(goal, away);
    }

    private Vector3? BesideOwn(CharacterState? building) => Stands(building) ? Along(building!, Behind) : null;

    /// <summary>A place on the lane so far on the own side of a building.</summary>
    private Vector3 Along(CharacterState building, float away) =>
        building.Object.Position with { X = building.Object.Position.X - Forward * away, Y = Object.Position.Y };

    /// <summary>Somebody of its company goes ahead, and will draw the fire.</summary>
    private bool FriendMonsterBefore() =>
        SceneBaseManager.instance.Alive()?.agents.Exists(unit => unit.state == Modestatus.Monster
        && unit.groupIndex == thisCs.groupIndex && (unit.Object.Position.X - Object.Position.X) * Forward > Ahead) == true;

    private bool AttackByTower() =>
        Stands(enemyTower) && enemyTower!.attackTarget == thisCs || Stands(enemyCamp) && enemyCamp!.attackTarget == thisCs;
}
