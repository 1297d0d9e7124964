using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where a level's tale is about a light, one sees it in the whole picture: as it goes, night falls, and what still shines throws the shadows.
public sealed partial class ThirdCamera
{
    /// <summary>What is left of sun and sky in the darkest night: heroes and foes are still seen in it.</summary>
    private static readonly Vector3 Moon = new(0.15f, 0.18f, 0.34f), NightSky = new(0.07f, 0.1f, 0.25f), NightGround = new(0.05f, 0.05f, 0.12f), NightHaze = new(0.05f, 0.07f, 0.2f);

    /// <summary>It falls quickly, and light comes back at once.</summary>
    private const float Falls = 0.45f, Dawns = 0.2f;

    /// <summary>Shadows turn with what throws them by steps of so many degrees, or all of them would be drawn anew for each picture. It stands so high above its way.</summary>
    private const float ShadowStep = 4, Height = 0.75f;

    private (float Share, float? From, int Frame) asked;
    private LightSetup? beforeNight;
    private float dark;

    /// <summary>As dark as that in this frame: whoever wants it to stay so says it again in the next.</summary>
    /// <param name="share">1 for the darkest night.</param>
    /// <param name="from">The bearing of the one light that is left, if there is one: shadows fall away from it.</param>
    public static void LetNightFall(float share, float? from = null)
    {
        if (instance.Alive() is { } eye && (eye.asked.Frame != Time.Frame || share > eye.asked.Share))
            eye.asked = (share, from, Time.Frame);
    }

    private void BringNight()
    {
        var goal = Time.Frame <= asked.Frame + 1 ? asked.Share : 0;
        if (dark == 0 && goal == 0)
            return;
        beforeNight ??= Scenery.Current.Light;
        dark = Time.Frame <= cutUntil ? goal : Maths.MoveTowards(dark, goal, Time.RealDelta / (goal > dark ? Falls : Dawns));
        Scenery.Current.LampsOfPlaces = MathF.Pow(1 - dark, 3); // one lamp of a few fills a floor with light
        if (dark == 0)
        {
            (Scenery.Current.Light, beforeNight) = (beforeNight, null);
            return;
        }

        var night = beforeNight with { Sun = Moon, Sky = NightSky, Ground = NightGround, Fog = NightHaze };
        var light = beforeNight.Towards(night, dark);
        Scenery.Current.Light = goal > 0 && asked.From is { } from
            ? light with { SunWay = Vector3.Normalize(Maths.Towards(MathF.Round(from / ShadowStep) * ShadowStep) + Vector3.UnitY * Height) } : light;
    }

    private void EndNight()
    {
        if (beforeNight != null)
            Scenery.Current.Light = beforeNight;
        Scenery.Current.LampsOfPlaces = 1;
    }
}
