using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// The ground throws somebody up: pressed down for a moment, then up head over heels, and down on their feet with all their weight, where they stood. Only the picture moves.
/// </summary>
internal struct Toss
{
    /// <summary>How long one is in the air, and how high one flies, in heights of the body.</summary>
    private const float Flight = 0.44f, High = 0.5f;

    /// <summary>How long one is the higher one flies, and how flat the ground presses one.</summary>
    private const float Long = 0.14f, Flat = 0.34f;

    /// <summary>Within one of so many parts of the flight the chest is above where one stood.</summary>
    private const float Centres = 4;

    private Vector3 axis;
    private float begun, hold, tall;

    /// <param name="way">Over which side one turns; without one it is only a leap.</param>
    /// <param name="halt">So long one is pressed down.</param>
    /// <param name="height">Of the body.</param>
    /// <returns>How long it takes until one is back on one's feet.</returns>
    public float Begin(Vector3 way, float now, float halt, float height)
    {
        (axis, begun, hold, tall) = (way == default ? default : Vector3.Normalize(Maths.RightOf(way)), now, halt, height);
        return halt + Flight;
    }

    /// <summary>The feet are in the air.</summary>
    public readonly bool Flies(float now) => tall > 0 && now - begun - hold is >= 0 and < Flight;

    /// <summary>How high above its place the body is seen.</summary>
    public readonly float HighAt(float now) => Flies(now) && (now - begun - hold) / Flight is var gone ? Maths.Thrown(gone) * High * tall : 0;

    /// <summary>Where the unit is seen that stands there.</summary>
    /// <param name="chest">Where that is in the unit's own space. One turns around it, and it stays above where one stood, however one kicks.</param>
    public readonly Matrix4x4 Move(Matrix4x4 place, Vector3 chest, float now)
    {
        var time = now - begun - hold;
        if (tall <= 0 || time < -hold)
            return place;
        var foot = place.Translation;
        var seen = place * Matrix4x4.CreateTranslation(-foot);
        if (time < 0)
            return seen * Taller(-Flat) * Matrix4x4.CreateTranslation(foot);
        if (time >= Flight)
            return seen * Landing.Pressed(time - Flight, Flat) * Matrix4x4.CreateTranslation(foot);
        var (gone, middle) = (time / Flight, Vector3.Transform(chest, seen));
        var above = Vector3.Lerp(middle, middle with { X = 0, Z = 0 }, MathF.Min(1, MathF.Min(gone, 1 - gone) * Centres));
        return seen * Matrix4x4.CreateTranslation(-middle) * Taller(Long * MathF.Cos(gone * MathF.Tau)) * (axis == default ? Matrix4x4.Identity : Matrix4x4.CreateFromAxisAngle(axis, MathF.Tau * Maths.Smooth(gone)))
            * Matrix4x4.CreateTranslation(foot + above + new Vector3(0, HighAt(now), 0));
    }

    private static Matrix4x4 Taller(float by) => Matrix4x4.CreateScale(1 - by / 2, 1 + by, 1 - by / 2);
}
