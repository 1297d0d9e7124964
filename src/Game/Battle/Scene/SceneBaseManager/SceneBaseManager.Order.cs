using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who of the team walks where.
public partial class SceneBaseManager
{
    private const float Aside = 0.6f, BehindAngle = 120;

    /// <summary>
    /// Where to go on: the nearest foe, or place from which foes are still to come. None while one of them is in sight. Who has come already is
    /// first, also behind the hero: the way on is closed until then. Nobody goes back for runners, who come by themselves and keep no way closed, nor for whoever is about to be gone.
    /// </summary>
    public SceneObject? NextFight(Vector3 from, Predicate<Vector3> isInSight)
    {
        SceneObject? nearest = null;
        var least = float.MaxValue;
        foreach (var foe in enemy)
        {
            if (foe.Alive() is { isDie: false, state: not Modestatus.Boss } && IsInSight(foe.Object, isSought: IsSought(foe)))
                return null;
        }

        if (nearest != null)
            return nearest;
        foreach (var place in spwanList)
        {
            // Where a boss is still to come there is nothing to see.
            if (place != null && !place.spawnOver && !StaysEmpty(place) && IsInSight(place.Object, isHidden: place.Object.Tag == "Boss"))
                return null;
        }

        foreach (var foe in enemy)
        {
            if (foe.IsStanding() && IsInSight(foe.Object, isSought: IsSought(foe)))
                return null;
        }

        return nearest;

        bool IsSought(CharacterState foe) => !IsRunner(foe) && !IsPassed(foe) && !IsLeaving(foe);

        bool IsPassed(CharacterState foe) => DrivesTo is { } way && Vector3.Dot(foe.Object.Position - from, way) < 0; // a cart goes on

        bool IsInSight(SceneObject there, bool isHidden = false, bool isSought = true)
        {
            if (!isHidden && isInSight(there.Position))
                return true;
            if (!isSought)
                return false;
            var distance = Vector3.DistanceSquared(there.Position, from);
            if (distance <= least)
                (nearest, least) = (there, distance);
            return false;
        }
    }

    /// <summary>Nobody will come from there.</summary>
    protected virtual bool StaysEmpty(SpawnMonster place) => false;

    /// <summary>Won already: they are in the air, or on their way home.</summary>
    protected virtual bool IsLeaving(CharacterState foe) => foe.GetComponent<FliesOff>() != null || foe.GetComponent<GoesHome>() is { Enabled: true };

    /// <summary>A blow takes no hero off the place where a guest's trick or a crowd wants them.</summary>
    public virtual bool LeadsAway(CharacterState hero, CharacterState foe)
    {
        const float isThere = 1.5f;
        return Errand is { } place && place != foe.Object && BattleUtil.ReachPos(place.Position, hero.Object.Position, isThere) || Signs.IsIn(hero.Object.Position);
    }

    /// <summary>What there is to do is to strike this, and it is no foe: a blow or a skill takes its hero the last step or two there, and never past it.</summary>
    public virtual SceneObject? ToStrike => GuestsTurn?.ToStrike.Alive() ?? Sight?.ToStrike.Alive();

    /// <summary>What there is to strike, or to go to. Nobody is shown what they are to find out.</summary>
    internal static SceneObject? WhatToDo => HomeBell.IsDance || GuestLetsGuess || GuestIsWatching || instance.Alive() is not { } scene ? null : scene.ToStrike.Alive() ?? scene.Beckons.Alive();

    /// <summary>What those who stand there do together, for who measures.</summary>
    public string? CrowdDoes => Sight?.GetType().Name;

    /// <summary>There is something to fetch, or somewhere to go: who is there isn't taken off it by a blow.</summary>
    internal virtual SceneObject? Errand => !StoryRules.IsStory ? null : GuestCalls ?? Sight?.Errand.Alive();

    /// <summary>The two places behind a hero where companions walk, left and right.</summary>
    public static (Vector3 Left, Vector3 Right) GetAuxiliaryHeroPos(CharacterState? mainPlayer)
    {
        if (mainPlayer == null)
            return default;
        var hero = mainPlayer.Object;
        return (Beside(-BehindAngle), Beside(BehindAngle));

        Vector3 Beside(float turn) =>
            hero.Position + Vector3.Transform(Vector3.UnitZ * Aside, Maths.Turn(hero.Angles + new Vector3(0, turn, 0)));
    }

    /// <summary>Whether two heroes stand at these places of the team.</summary>
    public static bool JudgeAuxiliaryHeroIndex(int myIndex, int otherIndex, long myheroId, long otherheroId, List<CharacterState> mCurHero)
    {
        return IndexOf(myheroId) == myIndex && IndexOf(otherheroId) == otherIndex;

        int IndexOf(long id) => Math.Max(0, mCurHero.FindIndex(hero => hero.heroId == id));
    }
}
