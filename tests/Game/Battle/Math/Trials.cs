/*
 * Supplies the geometry tests with repeatable random input and with comparisons that allow a
 * tolerance. Every draw advances the same generator, so an added or reordered draw changes all
 * later input of that test.
 */
using SMath;

namespace Harbour.Game.Tests;

/// <summary>Random input that is the same in every run.</summary>
internal sealed class Trials(int seed = 7)
{
    private readonly System.Random random = new(seed);

    /// <summary>
    /// The lower bound can come up, the upper one is left out before rounding.
    /// </summary>
    public float Next(float from = -5, float to = 5) => from + (to - from) * random.NextSingle();

    public int Whole(int from, int to) => random.Next(from, to);

    public Vector3 Point(float size = 5) => new(Next(-size, size), Next(-size, size), Next(-size, size));

    public Vector3 Direction() => Point().normalized;

    public Quaternion Rotation() => Quaternion.Normalize(new Quaternion(Next(), Next(), Next(), Next()));

    public Triangle Triangle() => new(Point(), Point(), Point());

    public LineSegment Segment() => new(Point(), Point());
}

internal static class Make
{
    /// <summary>
    /// The typed parameters let callers write bare new(x, y, z) for the ends.
    /// </summary>
    public static LineSegment Segment(Vector3 a, Vector3 b) => new(a, b);
}

internal static class Near
{
    /// <summary>
    /// A NaN fails here, since comparing it with the tolerance is false.
    /// </summary>
    public static void Equal(float expected, float actual, float tolerance = 0.001f) =>
        Assert.True(MathF.Abs(expected - actual) <= tolerance, $"expected {expected}, got {actual}");

    public static void Equal(Vector3 expected, Vector3 actual, float tolerance = 0.001f) =>
        Assert.True(expected.Distance(actual) <= tolerance, $"expected {expected.ToString("G6")}, got {actual.ToString("G6")}");
}
