using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// While a guest is at his own trick there is nobody to fight. Friends keep beside whoever plays, and never on what it is about: a friend who stands at the right hat has given it away.
// What they do there is in Bodies.Along.cs.
public partial class Player_ManyPeopleAI
{
    /// <summary>So far from the player's hero they stand, from what is asked for, and from the guest.</summary>
    private const float Company = 1.9f, OffWhatCounts = 1.6f, OffGuest = 2.2f;

    /// <summary>Who is further from the hero than this comes along; nearer than this they make room.</summary>
    private const float LeftBehind = 3.2f, TooClose = 1.2f;

    /// <summary>Standing on the hero's way costs as much as so many paces.</summary>
    private const float OnTheWay = 4;

    private Vector3? post;

    /// <summary>Keeps the player company. False where there is somebody to fight.</summary>
    private bool PlaysAlong()
    {
        if (!HeroTeamScene.WaitsForLead || !SceneBaseManager.GuestIsAtTrick || CharacterManager.Steered is not { } hero || hero == thisCs || IsTold
            || CharacterManager.GetOrCreate().GetAttackTarget(thisCs.TargetRange, thisCs) is { } foe && HasBegun(foe))
        {
            post = null;
            return false;
        }

        TakeTarget(null);
        if (post is { } chosen && !IsGood(chosen, hero))
            post = null;
        post ??= ChoosePost(hero);
        if (post is { } place && !BattleUtil.ReachPos(Object.Position, place, Margin))
            aiSkillHandler.WalkTo(place);
        else
            aiSkillHandler.Stand(true);
        return true;
    }

    private bool IsGood(Vector3 place, CharacterState hero) =>
        BattleUtil.V3ToV2Dis(place, hero.Object.Position) is > TooClose and < LeftBehind && Disturbs(place, hero) < OnTheWay && !EffectBossWarn.IsMarkedFor(thisCs, place);

    private Vector3? ChoosePost(CharacterState hero)
    {
        var (best, least) = ((Vector3?)null, float.MaxValue);
        for (var i = 0; i < Ways; i++)
        {
            var place = hero.Object.Position + Maths.Towards(i * 360f / Ways, Company);
            var cost = DistanceTo(place) + Disturbs(place, hero);
            if (cost < least && !thisCs.pm!.nav.Ray(place, out _) && !EffectBossWarn.IsMarkedFor(thisCs, place))
                (best, least) = (place, cost);
        }

        return best;
    }

    /// <summary>How much somebody there is in the way: of the hero and their goal, of what is asked for, of the guest, of the other friend, and of who looks on.</summary>
    private float Disturbs(Vector3 place, CharacterState hero)
    {
        var cost = 0f;
        var (here, aside) = (hero.Object.Position, BattleUtil.Flat(place - hero.Object.Position));
        if (SceneBaseManager.instance.Alive()?.Beckons.Alive() is { } goal)
            cost += OnTheWay * Missing(place, goal.Position, OffWhatCounts) + (IsTowards(goal.Position) ? OnTheWay : 0);
        if (Signs.IsWanted(place, OffWhatCounts))
            cost += OnTheWay; // also where the player is still to find it
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } guest)
            cost += OnTheWay * Missing(place, guest.Object.Position, OffGuest) + (IsTowards(guest.Object.Position) ? OnTheWay : 0);
        if (otherPlayer.Alive() is { isDie: false } other && other != hero)
            cost += TooNear * Missing(place, other.Object.Position, FromFriend);
        if (ThirdCamera.instance.Alive() is { IntoPicture: var into } && Vector3.Dot(aside, into) < 0 && MathF.Abs(Vector3.Dot(aside, Maths.RightOf(into))) < ToSide)
            cost += OnTheWay;
        return cost;

        bool IsTowards(Vector3 there)
        {
            const float beside = 0.8f;
            var way = BattleUtil.Flat(there - here);
            return Vector3.Dot(way, aside) > beside * way.Length() * aside.Length();
        }
    }
}
