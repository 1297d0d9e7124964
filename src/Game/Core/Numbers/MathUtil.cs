using System.Numerics;

namespace Harbour.Game;

/// <summary>Comparisons of numbers that were computed, and small functions on numbers and points of the ground.</summary>
public static class MathUtil
{
    public const float EPSILON = 0.0001f;
    public const float PI = 3.1415927f;

    public static bool BiggerThan(float a, float b, float epsilon = EPSILON) => a - b > epsilon;

    public static bool BiggerOrEqual(float a, float b, float epsilon = EPSILON) => a - b >= -epsilon;

    /// <summary>Nearly equal numbers count as less, too.</summary>
    public static bool LessThan(float a, float b, float epsilon = EPSILON) => a - b < epsilon;

    public static bool LessOrEqual(float a, float b, float epsilon = EPSILON) => a - b <= epsilon;

    public static bool Equal(float a, float b, float epsilon = EPSILON) => MathF.Abs(a - b) <= epsilon;

    public static float radiansToDegrees(float radians) => radians * 180 / PI;

    /// <summary>Orders points of the ground around their middle. The result depends on the order in which they come.</summary>
    public static void ClockwiseSortPoints(List<Vector3> points)
    {
        if (points.Count == 0)
            return;
        var center = new Vector3(points.Sum(static p => p.X) / points.Count, 0, points.Sum(static p => p.Z) / points.Count);
        for (var i = 0; i < points.Count - 1; i++)
        {
            for (var j = 1; j < points.Count - i; j++)
            {
                if (PointCmp(points[j - 1], points[j], center))
                    (points[j - 1], points[j]) = (points[j], points[j - 1]);
            }
        }
    }

    /// <summary>True when <paramref name="a"/> goes after <paramref name="b"/>.</summary>
    public static bool PointCmp(Vector3 a, Vector3 b, Vector3 center)
    {
        if (a.X >= 0 && b.X < 0)
            return true;
        if (a.X == 0 && b.X == 0)
            return a.Z > b.Z;
        var (ax, az, bx, bz) = (a.X - center.X, a.Z - center.Z, b.X - center.X, b.Z - center.Z);
        var cross = MathF.Round(ax * bz - bx * az);
        return cross != 0 ? cross > 0 : ax * ax + az * az > bx * bx + bz * bz;
    }

    /// <summary>The distance on the ground; heights don't count.</summary>
    public static float Vector3DistanceXZ(Vector3 a, Vector3 b) => new Vector2(a.X - b.X, a.Z - b.Z).Length();

    /// <summary>What is above the next lower whole number.</summary>
    public static float GetFloatDecimal(float fVal) => fVal - MathF.Floor(fVal);

    /// <summary>True for odd numbers above 0.</summary>
    public static bool IsOdd(int n) => n % 2 == 1;

    /// <summary>A copy that holds the same values, in the same order.</summary>
    public static OrderedDictionary<TA, TV> CopyDictionTo<TA, TV>(IDictionary<TA, TV> source) where TA : notnull => new(source);
}

/// <summary>Functions on points, and a smooth line through them.</summary>
public static class MathUtils
{
    public static void ClockwiseSortPoints(List<Vector3> points) => MathUtil.ClockwiseSortPoints(points);

    public static bool PointCmp(Vector3 a, Vector3 b, Vector3 center) => MathUtil.PointCmp(a, b, center);

    public static float Vector3DistanceXZ(Vector3 a, Vector3 b) => MathUtil.Vector3DistanceXZ(a, b);

    /// <summary>The line from p1 (t = 0) to p2 (t = 1) that passes smoothly through all four points.</summary>
    public static Vector3 InterpolateFromCatmullRomSpline(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t) =>
        0.5f * (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * (t * t) + (3 * p1 - p0 - 3 * p2 + p3) * (t * t * t));

    public static Vector2 InterpolateFromCatmullRomSpline(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, float t)
    {
        var point = InterpolateFromCatmullRomSpline(new(p0, 0), new(p1, 0), new(p2, 0), new Vector3(p3, 0), t);
        return new Vector2(point.X, point.Y);
    }
}
