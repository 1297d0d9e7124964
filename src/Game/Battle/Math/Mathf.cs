/*
 * Gives lines, segments and other geometry code small float and int helpers that build on one
 * another. The angle functions go through Repeat and DeltaAngle to restate a target as its nearest
 * equivalent, so their results may leave 0 to 360. PerlinNoise sums octaves of InterpolatedNoise,
 * which blends SmoothedNoise, which averages Noise. Both crossing tests share the solver Cross and
 * differ in the shares they accept. The only state kept here is the two public noise settings; the
 * velocity of SmoothDamp stays with its caller.
 */
namespace SMath;

/// <summary>
/// Scalar functions of battle geometry: tolerant comparisons, rounding, blending, angles, noise and crossing lines.
/// </summary>
public static class Mathf
{
    public const float PI = 3.1415927f;
    public const float Infinity = float.PositiveInfinity;
    public const float NegativeInfinity = float.NegativeInfinity;
    public const float Deg2Rad = 0.017453292f;
    public const float Rad2Deg = 57.29578f;

    /// <summary>The smallest positive float.</summary>
    public const float Epsilon = float.Epsilon;

    /// <summary>How much of its strength each octave of <see cref="PerlinNoise"/> keeps.</summary>
    public static float persistence = 0.5f;

    /// <summary>
    /// Each octave costs 36 calls of Noise: four smoothed points with nine samples each. At 0 the
    /// noise is 0 everywhere.
    /// </summary>
    public static int Number_Of_Octaves = 4;

    /// <summary>
    /// Practically an exact comparison, since the tolerance is the smallest step a float has. Two
    /// equal infinities count as different, because their difference is NaN.
    /// </summary>
    public static bool Equals(float a, float b) => Abs(a - b) <= Epsilon;

    /// <summary>
    /// The bound is strict, so an epsilon of 0 makes even identical values unequal.
    /// </summary>
    public static bool EqualAbs(float a, float b, float epsilon) => Abs(a - b) < epsilon;

    public static bool BiggerThan(float a, float b, float epsilon) => a - b > epsilon;

    public static bool BiggerOrEqual(float a, float b, float epsilon) => a - b > epsilon || Abs(a - b) <= epsilon;

    /// <summary>Equal values count as less: conditions like "health is at most half" rely on it.</summary>
    public static bool LessThan(float a, float b, float epsilon) => a - b < epsilon;

    /// <summary>
    /// Differs from LessThan only where a exceeds b by exactly epsilon.
    /// </summary>
    public static bool LessOrEqual(float a, float b, float epsilon) => a - b < epsilon || Abs(a - b) <= epsilon;

    /// <summary>
    /// The tolerance grows with the values: about 0.001 near 1000. The fixed part takes over near
    /// zero, where the relative one would vanish.
    /// </summary>
    public static bool Approximately(float a, float b) => Abs(b - a) < Max(0.000001f * Max(Abs(a), Abs(b)), 8 * Epsilon);

    public static float Abs(float f) => MathF.Abs(f);

    /// <summary>The most negative integer has no positive twin and comes back unchanged.</summary>
    public static int Abs(int value) => value < 0 ? -value : value;

    /// <summary>1 for zero too.</summary>
    public static float Sign(float f) => f >= 0 ? 1 : -1;

    /// <summary>
    /// With NaN the comparison fails and b is returned, so the order of arguments matters; Clamp01
    /// shows the effect.
    /// </summary>
    public static float Min(float a, float b) => a < b ? a : b;

    public static int Min(int a, int b) => a < b ? a : b;

    public static float Min(params float[] values) => values.Length == 0 ? 0 : values.Aggregate((best, v) => v < best ? v : best);

    public static int Min(params int[] values) => values.Length == 0 ? 0 : values.Min();

    public static float Max(float a, float b) => a > b ? a : b;

    public static int Max(int a, int b) => a > b ? a : b;

    public static float Max(params float[] values) => values.Length == 0 ? 0 : values.Aggregate((best, v) => v > best ? v : best);

    public static int Max(params int[] values) => values.Length == 0 ? 0 : values.Max();

    public static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;

    public static int Clamp(int value, int min, int max) => value < min ? min : value > max ? max : value;

    /// <summary>
    /// NaN comes out as 1, because Min returns its second argument then. LineSegment.ClosestPoint
    /// relies on it: a segment without length divides 0 by 0 and still gets a finite share.
    /// </summary>
    public static float Clamp01(float value) => value < 0 ? 0 : Min(value, 1);

    public static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);

    /// <summary>
    /// Stays positive below zero, as Floor rounds down: -0.25 gives 0.75.
    /// </summary>
    public static float Frac(float x) => x - Floor(x);

    public static float Ceil(float f) => MathF.Ceiling(f);

    public static float Floor(float f) => MathF.Floor(f);

    /// <summary>Halves go to the even neighbour.</summary>
    public static float Round(float f) => (float)Math.Round((double)f);

    public static int CeilToInt(float f) => (int)Ceil(f);

    public static int FloorToInt(float f) => (int)Floor(f);

    /// <summary>
    /// Inherits the rounding of halves to even: 2.5 gives 2 and 3.5 gives 4.
    /// </summary>
    public static int RoundToInt(float f) => (int)Round(f);

    /// <summary>
    /// Takes radians. It uses the platform's own function, so unlike SteadyTrig its last bit may
    /// vary between machines; the same goes for the trigonometry below.
    /// </summary>
    public static float Sin(float f) => (float)Math.Sin(f);

    public static float Cos(float f) => (float)Math.Cos(f);

    public static float Tan(float f) => (float)Math.Tan(f);

    public static float Asin(float f) => (float)Math.Asin(f);

    public static float Acos(float f) => (float)Math.Acos(f);

    public static float Atan(float f) => (float)Math.Atan(f);

    public static float Atan2(float y, float x) => (float)Math.Atan2(y, x);

    public static float Sqrt(float f) => MathF.Sqrt(f);

    public static float Pow(float f, float p) => (float)Math.Pow(f, p);

    public static float Exp(float power) => (float)Math.Exp(power);

    public static float Log(float f) => (float)Math.Log(f);

    public static float Log(float f, float p) => (float)Math.Log(f, p);

    public static float Log10(float f) => (float)Math.Log10(f);

    public static float RadiansToDegrees(float radians) => radians * Rad2Deg;

    public static float Lerp(float from, float to, float t) => from + (to - from) * Clamp01(t);

    /// <summary>Blends degrees the short way round.</summary>
    public static float LerpAngle(float a, float b, float t) => a + DeltaAngle(a, b) * Clamp01(t);

    /// <summary>Where the value lies between the two ends, 0 to 1.</summary>
    public static float InverseLerp(float from, float to, float value)
    {
        if (from < to)
            return value < from ? 0 : value > to ? 1 : (value - from) / (to - from);
        // Ends may run downwards: from 10 to 0, the value 7 gives 1 - 7 / 10 = 0.3.
        if (from > to)
            return value < to ? 1 : value > from ? 0 : 1 - (value - to) / (from - to);
        // Equal ends leave no span to divide by.
        return 0;
    }

    public static float MoveTowards(float current, float target, float maxDelta) =>
        Abs(target - current) <= maxDelta ? target : current + Sign(target - current) * maxDelta;

    /// <summary>
    /// The target is restated next to current, so from 350 to 10 it aims at 370, and a step of 5
    /// gives 355.
    /// </summary>
    public static float MoveTowardsAngle(float current, float target, float maxDelta) =>
        MoveTowards(current, current + DeltaAngle(current, target), maxDelta);

    public static float SmoothStep(float from, float to, float t)
    {
        var s = Clamp01(t);
        // The weight's slope is zero at both ends, so motion starts and stops gently: a share of
        // 0.25 weighs 0.15625.
        var weight = 3 * s * s - 2 * s * s * s;
        return to * weight + from * (1 - weight);
    }

    public static float SmoothDamp(float current, float target, ref float currentVelocity, float smoothTime, float deltaTime) =>
        SmoothDamp(current, target, ref currentVelocity, smoothTime, Infinity, deltaTime);

    /// <summary>One step of a damped spring that never swings past its target.</summary>
    public static float SmoothDamp(
        float current, float target, ref float currentVelocity, float smoothTime, float maxSpeed, float deltaTime)
    {
        // Keeps the division below finite when the caller passes zero.
        smoothTime = Max(0.0001f, smoothTime);
        var omega = 2 / smoothTime;
        // Approximates e to the power -x without calling Exp; a step of zero length gives 1 and so
        // changes nothing.
        var decay = SpringDecay(omega * deltaTime);
        // Speed is limited by pulling the goal closer: with maxSpeed 10 and smoothTime 0.5 it lies
        // at most 5 away.
        var change = Clamp(current - target, -maxSpeed * smoothTime, maxSpeed * smoothTime);
        var goal = current - change;
        var temp = (currentVelocity + omega * change) * deltaTime;
        currentVelocity = (currentVelocity - omega * temp) * decay;
        var output = goal + (change + temp) * decay;
        // Compares the side of the target before and after the step. Moving up from below, an
        // output above the target makes both sides true, so the value snaps to the target and the
        // velocity is cleared.
        if (target - current > 0 != output > target)
            return output;
        currentVelocity = 0;
        return target;
    }

    public static float SmoothDampAngle(
        float current, float target, ref float currentVelocity, float smoothTime, float maxSpeed, float deltaTime) =>
        SmoothDamp(current, current + DeltaAngle(current, target), ref currentVelocity, smoothTime, maxSpeed, deltaTime);

    public static float Gamma(float value, float absmax, float gamma)
    {
        // The curve shapes only the size, and the sign is put back after: -0.5 with absmax 1 and
        // gamma 2 gives -0.25. Sizes above absmax pass unchanged.
        var size = Abs(value);
        var result = size > absmax ? size : Pow(size / absmax, gamma) * absmax;
        return value < 0 ? -result : result;
    }

    /// <summary>
    /// Floor, unlike the % operator, wraps negatives upwards: -30 with length 360 gives 330.
    /// </summary>
    public static float Repeat(float t, float length) => t - Floor(t / length) * length;

    public static float PingPong(float t, float length) => length - Abs(Repeat(t, 2 * length) - length);

    /// <summary>Degrees from one heading to another, the short way round.</summary>
    public static float DeltaAngle(float current, float target)
    {
        var delta = Repeat(target - current, 360);
        // From 10 to 350 the raw 340 becomes -20. Exactly half a turn stays +180, whichever way it
        // was asked.
        return delta > 180 ? delta - 360 : delta;
    }

    /// <summary>
    /// Clearing the lowest set bit leaves nothing only if there was just one. The first test keeps
    /// out zero and the most negative integer.
    /// </summary>
    public static bool IsPowerOfTwo(int n) => n >= 1 && (n & (n - 1)) == 0;

    public static int NextPowerOfTwo(int n)
    {
        // Stepping down first lets a power of two return itself. The shifts then fill every bit
        // below the highest: 5 becomes 4, then 7, and returns 8.
        n--;
        n |= n >> 1;
        n |= n >> 2;
        n |= n >> 4;
        n |= n >> 8;
        n |= n >> 16;
        return n + 1;
    }

    /// <summary>A fixed random-looking value above -1 up to 1 for each whole point.</summary>
    public static float Noise(int x, int y)
    {
        // Points with the same sum share a value, such as (57, 0) and (0, 1). The products below
        // rely on int overflow wrapping round.
        var k = x + 57 * y;
        k = (k << 13) ^ k;
        var hash = (k * (k * k * 15731 + 789221) + 1376312589) & 0x7fffffff;
        return (float)(1 - hash / 1073741824.0);
    }

    public static double SmoothedNoise(int x, int y)
    {
        // The weights of corners, sides and centre add up to 1/4 + 1/2 + 1/4 = 1, so smoothing
        // doesn't widen the range.
        var corners = (Noise(x - 1, y - 1) + Noise(x + 1, y - 1) + Noise(x - 1, y + 1) + Noise(x + 1, y + 1)) / 16;
        var sides = (Noise(x - 1, y) + Noise(x + 1, y) + Noise(x, y - 1) + Noise(x, y + 1)) / 8;
        return corners + sides + Noise(x, y) / 4;
    }

    public static double CosineInterpolate(double a, double b, double x)
    {
        // The blend flattens at both ends, so neighbouring cells join without a crease.
        var f = (1 - Math.Cos(x * PI)) * 0.5;
        return a * (1 - f) + b * f;
    }

    public static double InterpolatedNoise(float x, float y)
    {
        var (ix, iy) = ((int)x, (int)y);
        var (fx, fy) = (x - ix, y - iy);
        return CosineInterpolate(
            CosineInterpolate(SmoothedNoise(ix, iy), SmoothedNoise(ix + 1, iy), fx),
            CosineInterpolate(SmoothedNoise(ix, iy + 1), SmoothedNoise(ix + 1, iy + 1), fx),
            fy);
    }

    /// <summary>Smooth noise in several octaves, each twice as fine as the one before.</summary>
    public static float PerlinNoise(float x, float y)
    {
        // The sum isn't scaled back: with four octaves and persistence 0.5 the weights 1, 0.5,
        // 0.25 and 0.125 allow sizes up to 1.875.
        var total = 0.0;
        for (var i = 0; i < Number_Of_Octaves; i++)
        {
            var frequency = Pow(2, i);
            total += InterpolatedNoise(x * frequency, y * frequency) * Pow(persistence, i);
        }

        return (float)total;
    }

    /// <summary>Where two endless lines cross. Parallel ones don't, and leave the result as it was.</summary>
    public static bool LineIntersection(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, ref Vector2 result)
    {
        if (!Cross(p1, p2, p3, p4, out var t, out _))
            return false;
        result = p1 + t * (p2 - p1);
        return true;
    }

    /// <summary>Where two segments cross, ends included.</summary>
    public static bool LineSegmentIntersection(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, ref Vector2 result)
    {
        if (!Cross(p1, p2, p3, p4, out var t, out var u) || t is not (>= 0 and <= 1) || u is not (>= 0 and <= 1))
            return false;
        result = p1 + t * (p2 - p1);
        return true;
    }

    /// <summary>What is left of a damped spring's motion after a step of the given length.</summary>
    internal static float SpringDecay(float x) => 1 / (x + 1 + x * (x * 0.48f) + x * (x * (x * 0.235f)));

    /// <summary>
    /// Solves p1 + t * a = p3 + u * b. For (0,0)-(2,0) and (1,-1)-(1,1), den is 4 and both shares
    /// are 0.5, which is the point (1,0).
    /// </summary>
    private static bool Cross(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, out float t, out float u)
    {
        var a = p2 - p1;
        var b = p4 - p3;
        var between = p3 - p1;
        var den = a.x * b.y - a.y * b.x;
        t = (between.x * b.y - between.y * b.x) / den;
        u = (between.x * a.y - between.y * a.x) / den;
        // Zero means parallel lines, overlapping ones included, or a pair of equal points. The
        // shares are then infinite or NaN, so callers must check this result before using them.
        return den != 0;
    }
}
