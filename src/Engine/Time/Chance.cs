using System.Numerics;

namespace Harbour.Engine;

/// <summary>The game's one source of chance. The host seeds it: the same seed gives the same game.</summary>
public static class Chance
{
    private static Random random = new(1);

    /// <summary>0 to 1, both ends possible.</summary>
    public static float Value => (float)(random.NextInt64(0, (1L << 24) + 1) / (double)(1L << 24));

    internal static void Seed(int seed) => random = new Random(seed);

    /// <summary>From <paramref name="from"/> up to but without <paramref name="to"/>; equal ends give that number.</summary>
    public static int Range(int from, int to) => to == from ? from : from < to ? random.Next(from, to) : random.Next(to + 1, from + 1);

    /// <summary>Between both ends, both possible.</summary>
    public static float Range(float from, float to) => from + (to - from) * Value;

    public static Vector2 InDisc()
    {
        var angle = Range(0, MathF.Tau);
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MathF.Sqrt(Value);
    }

    public static Vector3 OnSphere()
    {
        var y = Range(-1f, 1f);
        var angle = Range(0, MathF.Tau);
        var ring = MathF.Sqrt(1 - y * y);
        return new Vector3(ring * MathF.Cos(angle), y, ring * MathF.Sin(angle));
    }

    public static Vector3 InBall() => OnSphere() * MathF.Cbrt(Value);
}
