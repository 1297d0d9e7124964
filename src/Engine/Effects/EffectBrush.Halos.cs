using System.Numerics;
using static System.MathF;

namespace Harbour.Engine;

/// <summary>The air glows around lamps and fires, the more the darker it is.</summary>
public sealed partial class EffectBrush
{
    /// <summary>Of all colours of the sun together: from here on no lamp has a halo.</summary>
    private const float Daylight = 4.2f;

    private const float Brightest = 0.5f;

    /// <summary>Towards the eye, so that the lamp itself doesn't cut its halo.</summary>
    private const float Before = 0.3f;

    /// <summary>From the middle outwards: how far, and how much of the light is left there.</summary>
    private static readonly Vector2[] Falloff = [new(0, 1), new(0.16f, 0.66f), new(0.36f, 0.3f), new(0.64f, 0.09f), new(1, 0)];

    /// <summary>How much of a halo one sees in that light: nothing by day.</summary>
    public static float Night(LightSetup light) => Max(0, 1 - (light.Sun.X + light.Sun.Y + light.Sun.Z) / Daylight);

    /// <summary>Adds halos; each reaches as far as its lamp says.</summary>
    public void DrawHalos(List<Lamp> lamps, View view)
    {
        var night = Night(light);
        (isFlat, scale, cover, hush, sight, bossSight) =
            (false, 1, 0, 0, new ClearSight(view, view.Clearing, Hero, Veil),
                new ClearSight(view, view.Boss, Boss * view.Boss.W, VeilOfOwn));
        (right, up) = (Mirrored(view.Right), Mirrored(view.Up));
        foreach (var lamp in lamps)
        {
            var wide = lamp.Reach;
            var woken = Math.Clamp((light.WokenAround - Vector3.Distance(light.WokenAt, lamp.Position)) * 0.5f, 0, 1);
            var way = view.Position - lamp.Position;
            var far = way.Length();
            if (woken <= 0 || far < 2 * wide || !view.Sees(lamp.Position, wide))
                continue;
            var colour = lamp.Colour * lamp.Colour; // deeper than the lamp itself
            var clear = Exp(-light.FogDensity * Max(0, far - light.FogFrom));
            var alpha = night * woken * clear * Brightest;
            var at = Mirrored(lamp.Position + way / far * Before);
            for (var i = 1; i < Falloff.Length; i++)
                DrawBand(at, right, up, wide * Falloff[i - 1].X, wide * Falloff[i].X, Ink(colour, alpha * Falloff[i - 1].Y),
                    Ink(colour, alpha * Falloff[i].Y), sides: 18);
        }
    }
}
