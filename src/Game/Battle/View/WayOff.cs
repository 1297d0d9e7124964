using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Whoever stands on red ground sees which way is out: a green step lies beyond its edge where they get off all of it soonest. It is no way through a guest or a wall, rather not one to behind his back or below the buttons, and stays where it is while another one is hardly shorter. Where an order leads to a place to be safe at, that alone is shown.
/// </summary>
internal sealed class WayOff
{
    private const int Ways = 24;
    private const float Step = 0.15f, Furthest = 6, Shorter = 0.35f, Unseen = 1;

    /// <summary>It beats so fast, and is never less bright than this.</summary>
    private const float Beats = 9, Least = 0.7f;

    private int last = -1;

    /// <summary>Where it is, and how much it shines; 0 for nowhere.</summary>
    public Vector4 Look()
    {
        if (CharacterManager.Steered is not { isDie: false } hero || !EffectBossWarn.Awaits(hero) || DeedLine.LeadsOffRed)
        {
            last = -1;
            return default;
        }

        var (best, least, to) = (-1, float.MaxValue, 0f);
        for (var n = 0; n < Ways; n++)
        {
            if (FarTo(hero, n) is { } far && far + (IsHidden(hero.Object.Position + Towards(n) * far) ? Unseen : 0) - (n == last ? Shorter : 0) is var cost && cost < least)
                (best, least, to) = (n, cost, far);
        }

        last = best;
        return best < 0 ? default : new Vector4(hero.Object.Position + Towards(best) * to, Maths.Lerp(Least, 1, MathF.Sin(Time.Seconds * Beats) / 2 + 0.5f));
    }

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
    private static float? FarTo(CharacterState hero, int n)
    {
        var (here, way) = (hero.Object.Position, Towards(n));
        var guest = GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false, Invisible: false } boss ? boss : null;
        for (var far = Step; far < Furthest; far += Step)
        {
            var place = here + way * far;
            if (guest != null && BattleUtil.ReachPos(place, guest.Object.Position, PlayerMotion.Girth(guest)) && Vector3.Dot(way, BattleUtil.Flat(guest.Object.Position - here)) > 0)
                return null;
            if (!EffectBossWarn.IsMarkedFor(hero, place, isSeen: true))
                return Navigation.Ray(here, place, out _, Navigation.WalkMask) ? null : far;
        }

        return null;
    }
}
