using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Whoever is put somewhere else is seen to leap there, from where one saw them: they gather for a long leap, fly no faster than an eye follows, and the ground presses them flat as they land.
/// Only the picture moves.
/// </summary>
internal struct Hop
{
    /// <summary>It leads as high as this share of the way, and at least.</summary>
    private const float Height = 0.25f, Least = 0.15f;

    /// <summary>Whoever leaps so high is in the air for so long, times its root, and at most.</summary>
    private const float Falls = 0.68f, Longest = 0.85f;

    /// <summary>So long one gathers for each pace of the way, and at most.</summary>
    private const float Gathers = 0.03f, MostGathering = 0.1f;

    /// <summary>By which share of one's height one ducks before it, and is pressed flat after it: for each pace, and at most.</summary>
    private const float Flat = 0.1f, MostFlat = 0.28f;

    /// <summary>So long after it the body is calm.</summary>
    private const float Settles = 0.8f;

    private Vector3 from;
    private float begun, takes, gathers, high, flat;

    /// <param name="way">From where they are now to where one has seen them.</param>
    /// <param name="seconds">Until they land, if something else lands with them.</param>
    public void Begin(Vector3 way, float now, float? seconds)
    {
        var (far, isInAir) = (way.Length(), AwayAt(now) != default);
        (from, begun, high, flat) = (way, now, Least + Height * far, MathF.Min(Flat * far, MostFlat));
        gathers = isInAir ? 0 : MathF.Min(Gathers * far, MostGathering);
        takes = seconds ?? gathers + MathF.Min(Falls * MathF.Sqrt(high), Longest);
    }

    /// <summary>How high above both places it leads.</summary>
    public readonly float HighAt(float now) => now - begun < takes ? high : 0;

    /// <summary>How far from their place they are seen.</summary>
    public readonly Vector3 AwayAt(float now)
    {
        if (takes <= 0 || now < begun || now >= begun + takes)
            return default;
        var gone = MathF.Max(0, now - begun - gathers) / (takes - gathers);
        return from * (1 - gone) + Vector3.UnitY * (Maths.Thrown(gone) * high);
    }

    /// <summary>Where the unit is seen that stands there.</summary>
    public readonly Matrix4x4 Move(Matrix4x4 place, float now)
    {
        var time = now - begun;
        if (takes <= 0 || time < 0 || time > takes + Settles)
            return place;
        if (time >= gathers && time < takes)
            return place with { Translation = place.Translation + AwayAt(now) };
        var foot = place.Translation;
        return place * Matrix4x4.CreateTranslation(-foot) * Landing.Pressed(time < gathers ? 0 : time - takes, flat * MathF.Min(1, time / gathers)) * Matrix4x4.CreateTranslation(foot + AwayAt(now));
    }
}
