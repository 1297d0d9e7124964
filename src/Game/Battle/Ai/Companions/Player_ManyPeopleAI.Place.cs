using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The middle of the picture belongs to the player's hero: friends take other foes, and fight a few paces beside the hero, never between the eye and whom the player looks at.
public partial class Player_ManyPeopleAI
{
    /// <summary>So far from the hero, before a boss, after the first two chapters and outside the story, and from each other, friends want to be.</summary>
    private const float FromHero = 3.2f, BeforeBoss = 2.5f, Elsewhere = 1.3f, FromFriend = 1.8f;

    /// <summary>There one is in the way: so far before somebody, as one sees them, and so far to each side; behind a foe one is hidden.</summary>
    private const float Before = 3, Behind = 1.5f, ToSide = 0.9f;

    /// <summary>What a place costs, in paces of walking: each pace too near to the hero or to a friend, and standing in the way. Who has a place changes it only for so much.</summary>
    private const float TooNear = 2.5f, InTheWay = 3, WorthAStep = 2.2f;

    /// <summary>Who isn't there after so long gives up, and tries again later.</summary>
    private const float StepSeconds = 1.6f, RestSeconds = 1.2f;

    /// <summary>Who shoots stands at this share of their reach.</summary>
    private const float OfReach = 0.8f, Margin = 0.15f;

    /// <summary>Before a guest they strike side by side with the player: nobody shoots from the rim of his floor.</summary>
    private const float FarthestBeforeBoss = 2.6f, SideBySide = 3.4f;
    private const int Ways = 16;

    /// <summary>Whom the hero fights is for friends so many paces further away, who is after the hero, or already fought by a friend, so many; whom they have they keep.</summary>
    private const float OfHero = 5, AfterHero = 1.5f, OfFriend = 2.5f, Kept = 1.5f;

    /// <summary>Who is further away from the hero has nothing to do with this fight yet.</summary>
    private const float ThisFight = 5.5f;

    private float stepUntil;

    /// <summary>Where it goes, seen from whom it fights.</summary>
    private Vector3 place;

    /// <summary>A foe of its own, if there is one: the player's is the player's.</summary>
    private CharacterState? OwnFoe(CharacterState near)
    {
        if (CharacterManager.Steered is not { } hero || hero == thisCs || !StoryRules.IsEarly || near.state == Modestatus.Boss || SceneBaseManager.instance.Alive() is not { } scene)
            return near;
        var (best, least) = (near, float.MaxValue);
        foreach (var foe in scene.enemy)
        {
            if (foe == null || !BattleUtil.IsTargeted(thisCs, foe, thisCs.TargetRange) || !HasBegun(foe)
                || !BattleUtil.ReachPos(foe, hero, ThisFight) || BattleUtil.IsOffTheRoad(thisCs, foe))
                continue;
            var cost = DistanceTo(foe.Object.Position) + (foe == hero.attackTarget ? OfHero : 0) + (foe.attackTarget == hero ? AfterHero : 0)
                + (otherPlayer.Alive() is { isDie: false } other && other.attackTarget == foe ? OfFriend : 0) - (foe == targetCs ? Kept : 0);
            if (cost < least)
                (best, least) = (foe, cost);
        }

        return best;
    }

    /// <summary>Goes to where it fights best beside the hero. False while it may strike from where it is.</summary>
    private bool TakesPlace()
    {
        if (CharacterManager.Steered is not { } hero || hero == thisCs || joinsTime > 0 || targetCs.Alive() is not { } foe
            || ThirdCamera.instance.Alive() is not { } camera)
            return false;
        var middle = foe.Object.Position;
        if (Time.Seconds < stepUntil && !BattleUtil.ReachPos(Object.Position, middle + place, Margin))
        {
            aiSkillHandler.WalkTo(middle + place);
            return true;
        }

        var body = GameLibrary.GetExtendDis(foe);
        var isInReach = BattleUtil.ReachPos(thisCs, foe, thisCs.AttackRange + body);
        if (isInReach && Time.Seconds < stepUntil + RestSeconds)
            return false;
        var room = !StoryRules.IsEarly ? Elsewhere : foe.state == Modestatus.Boss ? BeforeBoss : FromHero;
        var reach = Math.Max(thisCs.AttackRange * OfReach, thisCs.AttackRange - Margin) + body;
        var isTogether = foe.state == Modestatus.Boss && HeroTeamScene.WaitsForLead;
        if (isTogether)
            reach = Math.Min(reach, FarthestBeforeBoss + body);
        var least = isInReach ? CostOf(Object.Position) - WorthAStep : float.MaxValue;
        var isFound = false;
        for (var i = 0; i < Ways; i++)
        {
            var way = Maths.Towards(i * 360f / Ways, reach);
            if (CostOf(middle + way) is var cost && cost >= least || thisCs.pm!.nav.Ray(middle + way, out _) || EffectBossWarn.IsMarkedFor(thisCs, middle + way))
                continue;
            (place, least, isFound) = (way, cost, true);
        }

        if (!isFound)
            return false;
        stepUntil = Time.Seconds + StepSeconds;
        return true;

        float CostOf(Vector3 at)
        {
            var cost = (SceneBaseManager.instance.Alive()?.Sight?.Needs(at) == true ? 2 * InTheWay : 0) + DistanceTo(at) + TooNear * Missing(at, hero.Object.Position, room) + (Hides(at, hero, 0) || Hides(at, foe, Behind) ? InTheWay : 0)
                + (isTogether ? TooNear * Math.Max(0, BattleUtil.V3ToV2Dis(at, hero.Object.Position) - SideBySide) : 0);
            return otherPlayer.Alive() is { isDie: false } other && other != hero ? cost + TooNear * Missing(at, other.Object.Position, FromFriend) : cost;
        }

        bool Hides(Vector3 at, CharacterState whom, float behind)
        {
            var way = at - whom.Object.Position;
            return Vector3.Dot(way, camera.IntoPicture) is > -Before and var deep && deep < behind && MathF.Abs(Vector3.Dot(way, Maths.RightOf(camera.IntoPicture))) < ToSide;
        }
    }

    private static float Missing(Vector3 at, Vector3 from, float room) => Math.Max(0, room - BattleUtil.V3ToV2Dis(at, from));
}
