/*
 * Pins the float helpers of SMath at the places where their answers are least obvious: equal
 * values, negative numbers, halves, empty input and zero ranges. Most tests are plain tables of
 * input and result. The spring test differs, as it carries value and speed from step to step and
 * holds the scalar form against both vector forms.
 */
using SMath;

namespace Harbour.Game.Tests;

public sealed class FloatTests
{
    [Fact]
    public void Comparisons_tell_equal_values_as_conditions_need_them()
    {
        Assert.True(Mathf.Equals(0.1f, 0.1f));
        Assert.False(Mathf.Equals(1, 1.0000001f));
        // NaN differs from itself here as with the == operator, whereas float.Equals would call
        // the two equal.
        Assert.False(Mathf.Equals(float.NaN, float.NaN));
        // With a tolerance, equal values count as less but not as bigger, so the two calls never
        // both hold for them.
        Assert.True(Mathf.LessThan(0.5f, 0.5f, Mathf.Epsilon));
        Assert.False(Mathf.BiggerThan(0.5f, 0.5f, Mathf.Epsilon));
        Assert.False(Mathf.LessThan(0.6f, 0.5f, Mathf.Epsilon));
        Assert.True(Mathf.BiggerOrEqual(1, 1.05f, 0.1f));
        Assert.True(Mathf.LessOrEqual(1.05f, 1, 0.1f));
        // The allowed difference grows with the values: 0.5 in a million is half a millionth and
        // passes, 0.00001 in 1 is ten millionths and doesn't.
        Assert.True(Mathf.Approximately(1000000, 1000000.5f));
        Assert.False(Mathf.Approximately(1, 1.00001f));
    }

    /// <summary>
    /// Halves go to the even neighbour: 2.5 to 2, 3.5 to 4, -2.5 to -2.
    /// </summary>
    [Theory]
    [InlineData(1.2f, 2, 1, 1)]
    [InlineData(-1.2f, -1, -2, -1)]
    [InlineData(3, 3, 3, 3)]
    [InlineData(2.5f, 3, 2, 2)]
    [InlineData(3.5f, 4, 3, 4)]
    [InlineData(-2.5f, -2, -3, -2)]
    public void Rounding(float value, int up, int down, int nearest)
    {
        Assert.Equal(up, Mathf.CeilToInt(value));
        Assert.Equal(down, Mathf.FloorToInt(value));
        Assert.Equal(nearest, Mathf.RoundToInt(value));
    }

    [Fact]
    public void Scalars()
    {
        Is(1, Mathf.Sign(0));
        Is(-1, Mathf.Sign(float.NaN));
        Is(0, Mathf.Min(Array.Empty<float>()));
        Is(-3, Mathf.Min(2f, -3f, 7f));
        Is(7, Mathf.Max(2, -3, 7));
        Is(0.75f, Mathf.Frac(-0.25f));
        Is(1, Mathf.Clamp01(1.5f));
        Is(359, Mathf.Repeat(-1, 360));
        // Up to 3 and then 1 back.
        Is(2, Mathf.PingPong(4, 3));
        Is(-20, Mathf.DeltaAngle(10, 350));
        // The short way from 350 to 10 is 20, and half of it is added. The result isn't wrapped,
        // so it is 360 and not 0.
        Is(360, Mathf.LerpAngle(350, 10, 0.5f));
        Is(345, Mathf.MoveTowardsAngle(350, 300, 5));
        // A range without length gives 0 rather than a division by zero. A falling range works as
        // well: (2.5 - 10) / (0 - 10) = 0.75.
        Is(0, Mathf.InverseLerp(5, 5, 7));
        Is(0.75f, Mathf.InverseLerp(10, 0, 2.5f));
        Is(0.25f, Mathf.InverseLerp(0, 10, 2.5f));
        Is(6.5f, Mathf.SmoothStep(3, 10, 0.5f));
        // Beyond the limit of 3 the value comes back unchanged. Within it the curve applies to the
        // size and the sign is put back: (2 / 4)² * 4 = 1, so -1.
        Is(-4, Mathf.Gamma(-4, 3, 2));
        Is(-1, Mathf.Gamma(-2, 4, 2));
        Is(float.NaN, Mathf.Log(2, 1));
        Is(3, Mathf.Log(8, 2));
        Is(8, Mathf.NextPowerOfTwo(5));
        Is(8, Mathf.NextPowerOfTwo(8));
        Is(0, Mathf.NextPowerOfTwo(0));

        static void Is(float expected, float actual) => Assert.Equal(expected, actual, 5);
    }

    [Fact]
    public void Powers_of_two() =>
        Assert.Equal([1, 2, 4, 64, 1 << 30], new[] { int.MinValue, -2, 0, 1, 2, 3, 4, 6, 64, 65, 1 << 30 }.Where(Mathf.IsPowerOfTwo));

    [Fact]
    public void Noise_is_smooth_and_always_the_same()
    {
        Assert.Equal(1 - 1376312589 / 1073741824f, Mathf.Noise(0, 0));
        for (var x = -3f; x < 3; x += 0.01f)
        {
            Assert.InRange(Mathf.PerlinNoise(x, 1.5f), -2, 2);
            if (x > 0)
                Near.Equal(Mathf.PerlinNoise(x, 1.5f), Mathf.PerlinNoise(x + 0.0001f, 1.5f), 0.01f);
        }
    }

    [Fact]
    public void Lines_cross_beyond_their_points_and_segments_do_not()
    {
        var result = new Vector2(9, 9);
        Assert.False(Mathf.LineIntersection(new(0, 0), new(1, 1), new(0, 1), new(1, 2), ref result));
        Assert.False(Mathf.LineSegmentIntersection(new(0, 0), new(1, 0), new(3, -1), new(3, 1), ref result));
        // Neither failed call may touch the result, which still has its first value.
        Assert.Equal(new Vector2(9, 9), result);
        Assert.True(Mathf.LineIntersection(new(0, 0), new(1, 0), new(3, -1), new(3, 1), ref result));
        Assert.Equal(new Vector2(3, 0), result);
        // The second segment only begins on the first one, and touching is enough.
        Assert.True(Mathf.LineSegmentIntersection(new(0, 0), new(4, 0), new(3, 0), new(3, 1), ref result));
    }

    [Fact]
    public void Springs_arrive_without_swinging_past()
    {
        var (value, speed) = (0f, 0f);
        var (place, velocity) = (Vector3.zero, Vector3.zero);
        var (spot, drift) = (Vector2.zero, Vector2.zero);
        for (var i = 0; i < 200; i++)
        {
            var before = value;
            value = Mathf.SmoothDamp(value, 10, ref speed, 0.3f, 1 / 30f);
            // Each step must lie between the last value and the target, which rules out both
            // swinging past and falling back.
            Assert.InRange(value, before, 10);
            place = Vector3.SmoothDamp(place, new Vector3(0, 10, 0), ref velocity, 0.3f, Mathf.Infinity, 1 / 30f);
            spot = Vector2.SmoothDamp(spot, new Vector2(10, 0), ref drift, 0.3f, Mathf.Infinity, 1 / 30f);
            Near.Equal(value, place.y);
            Near.Equal(value, spot.x);
        }

        Near.Equal(10, value);
        // A step of no time at the target must leave a speed of 0, not the NaN of 0 / 0.
        Mathf.SmoothDamp(10, 10, ref speed, 0.3f, 0);
        Assert.Equal(0, speed);
    }
}
