using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Whoever stands on red ground sees which way is out: its edge shines where they get off all of it soonest. It is no way through a guest or a wall, and stays where it is while another one is hardly shorter.
/// </summary>
internal sealed class WayOff
{
    private const int Ways = 24;
    private const float Step = 0.15f, Furthest = 6, Shorter = 0.35f;

    /// <summary>It beats so fast, and is never less bright than this.</summary>
    private const float Beats = 9, Least = 0.7f;

    private int last = -1;

    /// <summary>Where it is, and how much it shines; 0 for nowhere.</summary>
    public Vector4 Look()
    {
        if (CharacterManager.Steered is not { isDie: false } hero || !EffectBossWarn.Awaits(hero))
        {
            last = -1;
            return default;
        }

        var (best, nearest) = (-1, float.MaxValue);
        var to = last < 0 ? null : FarTo(hero, last);
        if (to is { } kept)
            (best, nearest) = (last, kept - Shorter);
        for (var n = 0; n < Ways; n++)
        {
            if (FarTo(hero, n) is { } far && far < nearest)
                (best, nearest, to) = (n, far, far);
        }

        last = best;
        return to is not { } there ? default : new Vector4(hero.Object.Position + Towards(best) * there, Maths.Lerp(Least, 1, MathF.Sin(Time.Seconds * Beats) / 2 + 0.5f));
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
