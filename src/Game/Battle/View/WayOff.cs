using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Whoever stands on red ground sees which way is out: a green step lies beyond its edge where they get off all of it soonest. It is no way through a guest or a wall, rather not one to behind his back or below the buttons. It stays, whatever the picture does, until something red or somebody is there, or they are clearly nearer to another edge. Where an order leads to a place to be safe at, that alone is shown.
/// </summary>
internal sealed class WayOff
{
    private const int Ways = 24;
    private const float Step = 0.15f, Furthest = 6, Clearly = 0.3f, Unseen = 0.5f, Beside = 0.05f;

    /// <summary>It beats so fast, and is never less bright than this.</summary>
    private const float Beats = 9, Least = 0.7f;

    private Vector3? chosen;

    /// <summary>Where it is, and how much it shines; 0 for nowhere.</summary>
    public Vector4 Look()
    {
        if (CharacterManager.Steered is not { isDie: false } hero || !EffectBossWarn.Awaits(hero) || DeedLine.LeadsOffRed)
        {
            chosen = null;
            return default;
        }

        var best = Choose(hero);
        if (chosen is not { } known || !IsStillRight(hero, known) || best is { } nearer && CostOf(hero, nearer) + Clearly < CostOf(hero, known))
            chosen = best;
        if (chosen is not { } place)
            return default;
        return new Vector4(place, Maths.Lerp(Least, 1, MathF.Sin(Time.Seconds * Beats) / 2 + 0.5f));
    }

    private static Vector3? Choose(CharacterState hero)
    {
        var (best, least) = ((Vector3?)null, float.MaxValue);
        for (var n = 0; n < Ways; n++)
        {
            if (FarTo(hero, Towards(n)) is { } far && hero.Object.Position + Towards(n) * far is var place && CostOf(hero, place) is var cost && cost < least)
                (best, least) = (place, cost);
        }

        return best;
    }

    private static float CostOf(CharacterState hero, Vector3 place) => BattleUtil.V3ToV2Dis(hero.Object.Position, place) + (IsHidden(place) ? Unseen : 0);

    private static bool IsStillRight(CharacterState hero, Vector3 place)
    {
        var here = hero.Object.Position;
        return !EffectBossWarn.IsMarkedFor(hero, place, -Beside, isSeen: true)
            && !IsBarred(here, place) && !Navigation.Ray(here, place, out _, Navigation.WalkMask);
    }

    /// <summary>A guest stands there.</summary>
    private static bool IsBarred(Vector3 here, Vector3 place) => GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false, Invisible: false } guest
        && BattleUtil.ReachPos(place, guest.Object.Position, PlayerMotion.Girth(guest)) && Vector3.Dot(place - here, BattleUtil.Flat(guest.Object.Position - here)) > 0;

    /// <summary>A guest stands between this place and the player, or it lies below buttons or outside the picture.</summary>
    private static bool IsHidden(Vector3 place)
    {
        if (Camera.Main is { } camera && camera.ToScreen(place) is var at && (at.X < 0 || at.X > Input.ScreenWidth || at.Y < FightTouch.BandHeight || at.Y > Input.ScreenHeight))
            return true;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false, Invisible: false } guest || ThirdCamera.instance.Alive()?.Object.Forward is not { Y: < 0 } ahead)
            return false;
        var (way, into) = (place - ThirdCamera.FootOf(guest.Object), ThirdCamera.Into);
        var hides = ThirdCamera.HeightOf(guest.Object) * BattleUtil.Flat(ahead).Length() / -ahead.Y;
        return Vector3.Dot(way, into) is var deep && deep > 0 && deep < hides && Math.Abs(Vector3.Dot(way, Maths.RightOf(into))) < ThirdCamera.HalfOf(guest.Object);
    }

    private static Vector3 Towards(int n) => Maths.Towards(n * 360f / Ways, 1);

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
