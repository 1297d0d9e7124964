using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Whoever stands on red ground sees which way is out: a green step lies beyond its edge where one is off all of it soonest, and of two ways alike on the one to the golden ring if there is one. It is no way through a wall, a thing or a guest, or behind his back, and rather not one to his feet or below the buttons.
/// It is chosen once, and lies there until one has left the red: it only moves if that place turns red itself, a wall or a guest comes to be in the way, or one is thrown elsewhere. Where an order leads to a place to be safe at, it lies on the way there.
/// </summary>
internal sealed class WayOff
{
    private const int Ways = 24;
    private const float Step = 0.15f, Furthest = 6, Unseen = 2, Beside = 0.05f;

    /// <summary>A pace on red ground is as long as so many beside it: the nearest way is the right one, and of two alike the one that leads on.</summary>
    private const float OnRed = 8;

    /// <summary>The other way costs twice as much more than the one in which they run, or which was shown.</summary>
    private const float Same = 3;

    /// <summary>Around a guest nothing is seen, either; and who steps up to him, so near, only does so if all else is a pace further.</summary>
    private const float AroundGuest = 0.4f, AtFeet = 1.2f, Dares = 8;

    /// <summary>Whoever runs a little too far there is on the next red: that is as good as a pace further.</summary>
    private const float TooFar = 0.8f, Narrow = 8;

    /// <summary>Half of its width, and where there is less room.</summary>
    private static readonly float[] Halves = [0.55f, 0.4f, 0.26f];

    /// <summary>Whoever has got there sees for so long that it was right.</summary>
    private const float Fades = 0.35f;

    /// <summary>Whoever is off red for less than this has only touched its rim.</summary>
    private const float Blink = 0.3f;

    /// <summary>A guest who runs across it is gone again before one is there.</summary>
    private const float Passes = 0.4f;

    private Vector3? chosen;
    private float onRedAt = float.MinValue, freeAt;

    /// <summary>From where one was to go there as it was chosen: behind it lies as much of it as it has room.</summary>
    private Vector3 cameFrom;

    private GreenStep last;

    /// <summary>Where it is now.</summary>
    public GreenStep Look()
    {
        if (CharacterManager.Steered is not { isDie: false } hero || !EffectBossWarn.Awaits(hero))
        {
            chosen = Time.Seconds < onRedAt + Blink ? chosen : null;
            return last = last with { Strength = Maths.MoveTowards(MathF.Min(last.Strength, 0.99f), 0, Time.Delta / Fades) };
        }

        var (here, before) = (hero.Object.Position, chosen);
        onRedAt = Time.Seconds;
        if (chosen is { } known && !IsStillRight(hero, known))
            chosen = Choose(hero, Towards(here, known));
        chosen ??= ToGoal(hero) ?? Choose(hero, EasyTouchMove.instance.Alive()?.Meant ?? default);
        if (chosen is not { } place)
            return last = default;
        if (chosen != before)
            cameFrom = here;
        return last = Lay(hero, place, Towards(cameFrom, place)) with { From = here };
    }

    /// <summary>As large as there is room, with all of it beside what is red.</summary>
    private static GreenStep Lay(CharacterState hero, Vector3 edge, Vector3 on)
    {
        const float most = 1.5f;
        foreach (var half in Halves)
        {
            for (var far = 0f; far < half * most; far += Step / 2)
            {
                if (edge + on * far is var middle && !EffectBossWarn.IsMarkedFor(hero, middle, half, isSeen: true))
                    return new GreenStep(default, middle, half, 1);
            }
        }

        return new GreenStep(default, edge, Halves[^1], 1);
    }

    /// <summary>An order leads to a place to be safe at: it lies on the way there.</summary>
    private static Vector3? ToGoal(CharacterState hero) =>
        DeedLine.LeadsOffRed && SceneBaseManager.instance.Alive()?.Beckons.Alive() is { } goal && Towards(hero.Object.Position, goal.Position) is var way && way != default && FarTo(hero, way) is { } far
            ? hero.Object.Position + way * far : null;

    /// <param name="ahead">Rather this way; zero for any.</param>
    private static Vector3? Choose(CharacterState hero, Vector3 ahead)
    {
        var here = hero.Object.Position;
        var ring = Signs.WantedAt ?? SceneBaseManager.instance.Alive()?.Errand.Alive()?.Position;
        var (best, least) = ((Vector3?)null, float.MaxValue);
        for (var n = 0; n < Ways; n++)
        {
            var way = Maths.Towards(n * 360f / Ways, 1);
            if (FarTo(hero, way) is not { } far || here + way * far is var place && (IsBehindGuest(place) || IsPastThing(here, place)))
                continue;
            var cost = OnRed * far + (ring is { } goal ? BattleUtil.V3ToV2Dis(place, goal) : 0) + (IsAtFeet(here, place) ? Dares : 0) + (IsOffPicture(place) ? Unseen : 0)
                + (IsNarrow(hero, place) ? Narrow : 0) - Same * Vector3.Dot(way, ahead);
            if (cost < least)
                (best, least) = (place, cost);
        }

        return best;
    }

    private static Vector3 Towards(Vector3 here, Vector3 place) => BattleUtil.Flat(place - here) is var way && way.Length() > Step ? Vector3.Normalize(way) : default;

    /// <summary>One gets there, and is safe there.</summary>
    private bool IsStillRight(CharacterState hero, Vector3 place)
    {
        var here = hero.Object.Position;
        if (!IsBarred(here, place) && !Navigation.Ray(here, place, out _, Navigation.WalkMask))
            freeAt = Time.Seconds;
        return Time.Seconds < freeAt + Passes && BattleUtil.ReachPos(here, place, Furthest) && !EffectBossWarn.IsMarkedFor(hero, place, -Beside, isSeen: true);
    }

    /// <summary>The next red begins just behind it.</summary>
    private static bool IsNarrow(CharacterState hero, Vector3 place) => EffectBossWarn.IsMarkedFor(hero, place + Towards(hero.Object.Position, place) * TooFar, isSeen: true);

    /// <summary>A guest stands there.</summary>
    private static bool IsBarred(Vector3 here, Vector3 place) => BossBlood.Seen is { } guest
        && BattleUtil.ReachPos(place, guest.Object.Position, PlayerMotion.Girth(guest)) && Vector3.Dot(place - here, BattleUtil.Flat(guest.Object.Position - here)) > 0;

    /// <summary>One would have to walk round something.</summary>
    private static bool IsPastThing(Vector3 here, Vector3 place) => SceneBaseManager.instance.Alive()?.GetComponent<Bodies>().Alive()?.HasThingOnWay(here, place) == true;

    /// <summary>It leads to a guest's feet.</summary>
    private static bool IsAtFeet(Vector3 here, Vector3 place) => BossBlood.Seen is { } guest && ThirdCamera.FootOf(guest.Object) is var foot
        && BattleUtil.V3ToV2Dis(place, foot) is var far && far < ThirdCamera.HalfOf(guest.Object) + AtFeet && far < BattleUtil.V3ToV2Dis(here, foot);

    /// <summary>It lies below buttons or outside the picture.</summary>
    private static bool IsOffPicture(Vector3 place) =>
        Camera.Main is { } camera && camera.ToScreen(place) is var at && (at.X < 0 || at.X > Input.ScreenWidth || at.Y < FightTouch.BandHeight || at.Y > Input.ScreenHeight);

    /// <summary>A guest stands on this place, or between it and the player.</summary>
    private static bool IsBehindGuest(Vector3 place)
    {
        if (BossBlood.Seen is not { } guest || ThirdCamera.instance.Alive()?.Object.Forward is not { Y: < 0 } ahead)
            return false;
        var (way, into, half) = (place - ThirdCamera.FootOf(guest.Object), ThirdCamera.Into, ThirdCamera.HalfOf(guest.Object) + AroundGuest);
        var hides = ThirdCamera.HeightOf(guest.Object) * BattleUtil.Flat(ahead).Length() / -ahead.Y;
        return Vector3.Dot(way, into) is var deep && deep > -half && deep < hides + AroundGuest && Math.Abs(Vector3.Dot(way, Maths.RightOf(into))) < half;
    }

    /// <summary>How far one has to walk that way.</summary>
    private static float? FarTo(CharacterState hero, Vector3 way)
    {
        var here = hero.Object.Position;
        for (var far = Step; far < Furthest; far += Step)
        {
            var place = here + way * far;
            if (IsBarred(here, place))
                return null;
            if (!EffectBossWarn.IsMarkedFor(hero, place, isSeen: true))
                return Navigation.Ray(here, place, out _, Navigation.WalkMask) ? null : far;
        }

        return null;
    }
}
