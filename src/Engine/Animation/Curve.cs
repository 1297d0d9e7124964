namespace Harbour.Engine;

/// <summary>A point of a <see cref="Curve"/>; the slopes say how the curve comes in and goes out.</summary>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>A smooth line through keys: from (0, 0) to (1, 1) with flat ends unless given.</summary>
[Content]
public sealed class Curve
{
    private readonly CurveKey[] keys;

    public Curve(params CurveKey[] keys) =>
        this.keys = keys.Length > 0 ? [.. keys.OrderBy(k => k.Time)] : [new(0, 0), new(1, 1)];

    private Curve() : this([]) { }

    public IReadOnlyList<CurveKey> Keys => keys;

    /// <summary>Time of the last key.</summary>
    public float Length => keys[^1].Time;

    /// <summary>A curve through points that changes at an even pace between them.</summary>
    public static Curve Straight(params (float Time, float Value)[] points)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < points.Length; i++)
            keys[i] = new(points[i].Time, points[i].Value, Slope(i - 1), Slope(i));
        return new Curve(keys);

        float Slope(int from) => from < 0 || from + 1 >= points.Length || points[from + 1].Time <= points[from].Time
            ? 0
            : (points[from + 1].Value - points[from].Value) / (points[from + 1].Time - points[from].Time);
    }

    /// <summary>A curve that runs smoothly through points, level at both ends.</summary>
    public static Curve Smooth(params (float Time, float Value)[] points)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var slope = i == 0 || i == points.Length - 1 || points[i + 1].Time <= points[i - 1].Time
                ? 0
                : (points[i + 1].Value - points[i - 1].Value) / (points[i + 1].Time - points[i - 1].Time);
            keys[i] = new(points[i].Time, points[i].Value, slope, slope);
        }

        return new Curve(keys);
    }

    /// <summary>The value at a time; before the first and after the last key theirs.</summary>
    public float At(float time)
    {
        if (time <= keys[0].Time)
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            if (time >= keys[i].Time)
                continue;
            var (from, to) = (keys[i - 1], keys[i]);
            var length = to.Time - from.Time;
            var t = (time - from.Time) / length;
            var t2 = t * t;
            var t3 = t2 * t;
            return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * length * from.Out
                + (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * length * to.In;
        }

        return keys[^1].Value;
    }
}
