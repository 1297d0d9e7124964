using System.Numerics;

namespace Harbour.Engine;

/// <summary>Chance for the rules of the game. The host seeds it: the same seed gives the same game.</summary>
public static class Chance
{
    private static Dice dice = new(1), scenes = new(1);

    /// <summary>0 to 1, both ends possible.</summary>
    public static float Value => dice.Value;

    internal static void Seed(int seed)
    {
        (dice, scenes) = (new Dice(seed), new Dice(seed));
        Looks.Seed(seed);
    }

    /// <summary>Each scene has dice of its own: how often somebody drew while it loaded makes no difference.</summary>
    internal static void BeginScene() => dice = new Dice(scenes.Range(0, int.MaxValue));

    /// <summary>From <paramref name="from"/> up to but without <paramref name="to"/>; equal ends give that number.</summary>
    public static int Range(int from, int to) => dice.Range(from, to);

    /// <summary>Between both ends, both possible.</summary>
    public static float Range(float from, float to) => dice.Range(from, to);

    public static Vector2 InDisc() => dice.InDisc();

    public static Vector3 OnSphere() => dice.OnSphere();

    public static Vector3 InBall() => dice.InBall();
}

/// <summary>Chance for what is only seen and heard: a sparkle, a hint, a voice. It never changes who wins.</summary>
public static class Looks
{
    private static Dice dice = new(1);

    /// <summary>0 to 1, both ends possible.</summary>
    public static float Value => dice.Value;

    internal static void Seed(int seed) => dice = new Dice(seed);

    /// <summary>From <paramref name="from"/> up to but without <paramref name="to"/>; equal ends give that number.</summary>
    public static int Range(int from, int to) => dice.Range(from, to);

    /// <summary>Between both ends, both possible.</summary>
    public static float Range(float from, float to) => dice.Range(from, to);

    public static Vector3 InBall() => dice.InBall();
}

/// <summary>A row of numbers that a seed decides.</summary>
internal sealed class Dice(int seed)
{
    private readonly Random random = new(seed);

    public float Value => (float)(random.NextInt64(0, (1L << 24) + 1) / (double)(1L << 24));

    public int Range(int from, int to) => to == from ? from : from < to ? random.Next(from, to) : random.Next(to + 1, from + 1);

    public float Range(float from, float to) => from + (to - from) * Value;

    public Vector2 InDisc()
    {
        var angle = Range(0, MathF.Tau);
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MathF.Sqrt(Value);
    }

    public Vector3 OnSphere()
    {
        var y = Range(-1f, 1f);
        var angle = Range(0, MathF.Tau);
        var ring = MathF.Sqrt(1 - y * y);
        return new Vector3(ring * MathF.Cos(angle), y, ring * MathF.Sin(angle));
    }

    public Vector3 InBall() => OnSphere() * MathF.Cbrt(Value);
}
