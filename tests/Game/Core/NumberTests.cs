/*
 * Checks the numeric helpers: comparisons with a tolerance, the ordering of points, a smooth
 * curve, check sums and the search for circles in a graph. They are static calls without shared
 * state, so the tests compare results with worked values. MathUtil and MathUtils are two classes,
 * and methods of the same name need not agree.
 */
using System.Numerics;
using System.Text;

namespace Harbour.Game.Tests;

public class NumberTests
{
    [Fact]
    public void Comparisons_allow_for_rounding()
    {
        // The tolerance lies between these two differences, 0.00005 and 0.0002.
        Assert.True(MathUtil.Equal(0, 0.00005f));
        Assert.False(MathUtil.Equal(0, 0.0002f));
        Assert.True(MathUtil.LessThan(2, 1.99995f));
        Assert.False(MathUtil.BiggerThan(1, 1));
        Assert.True(MathUtil.BiggerOrEqual(1, 1) && MathUtil.LessOrEqual(1, 1));
        // NaN fails both comparisons, so a false from one does not mean that the other holds.
        Assert.False(MathUtil.BiggerOrEqual(float.NaN, 1) || MathUtil.LessOrEqual(float.NaN, 1));
        // The part is measured from the whole number below: -1.25 lies 0.75 above -2.
        Assert.Equal(0.75f, MathUtil.GetFloatDecimal(-1.25f));
    }

    [Fact]
    public void Points_are_ordered_around_their_middle()
    {
        List<Vector3> square = [new(1, 0, 1), new(1, 0, -1), new(-1, 0, -1), new(-1, 0, 1)];
        // Seen with X to the right and Z upwards, the points run clockwise from the lower left.
        // The list itself is reordered.
        MathUtil.ClockwiseSortPoints(square);
        Assert.Equal([new(-1, 0, -1), new(-1, 0, 1), new(1, 0, 1), new(1, 0, -1)], square);

        List<Vector3> cross = [new(0, 0, 2), new(0, 0, -2), new(2, 0, 0), new(-2, 0, 0)];
        // The method of the same name in MathUtils orders this cross by rising X and then by
        // rising Z, so one cannot stand in for the other.
        MathUtils.ClockwiseSortPoints(cross);
        Assert.Equal([new(-2, 0, 0), new(0, 0, -2), new(0, 0, 2), new(2, 0, 0)], cross);
    }

    [Fact]
    public void The_smooth_line_runs_from_the_second_point_to_the_third()
    {
        var (a, b, c, d) = (new Vector2(0, 5), new Vector2(1, 2), new Vector2(4, 3), new Vector2(9, 9));
        // The outer points shape the bend, but the curve must meet b at 0 and c at 1 exactly.
        Assert.Equal(b, MathUtils.InterpolateFromCatmullRomSpline(a, b, c, d, 0));
        Assert.Equal(c, MathUtils.InterpolateFromCatmullRomSpline(a, b, c, d, 1));
    }

    [Fact]
    public void Check_sums_are_the_common_ones()
    {
        // This is the well-known check value of CRC-32 for these nine digits.
        Assert.Equal(0xCBF43926, Algorithm.Crc32.Sum("123456789", Encoding.ASCII));
        var bytes = Enumerable.Range(0, 10_000).Select(static i => (byte)(i * 7)).ToArray();
        Assert.Equal(Algorithm.Crc32.Sum(bytes), Algorithm.Crc32.Sum(new MemoryStream(bytes)));
        Assert.Equal(0u, Algorithm.Crc32.Sum(bytes, 2, 0));
        Assert.Throws<ArgumentOutOfRangeException>("buffer", () => Algorithm.Crc32.Sum(new byte[12], 5, 10));
    }

    /// <summary>
    /// "a&gt;b" is an edge, and a bare letter is a node without one. A node on its own is left out
    /// unless singles are wanted, but "a&gt;a" counts as a circle. Groups that others lead to come
    /// first, and a group lists its last reached node first: c leads to d, hence "ed cba".
    /// </summary>
    [Theory]
    [InlineData("a>b b>a b>c c", false, "ba")]
    [InlineData("a>b b>a b>c c", true, "c ba")]
    [InlineData("a>a b>a", false, "a")]
    [InlineData("a>b b>c c", false, "")]
    [InlineData("a>b b>c c>a c>d d>e e>d", false, "ed cba")]
    public void Circles_are_found(string edges, bool withSingles, string expected)
    {
        var graph = new OrderedDictionary<char, List<char>>();
        foreach (var edge in edges.Split(' '))
        {
            // An edge enters its starting node alone, so every target needs an entry of its own,
            // which is why the rows end in a bare "c" where c leads nowhere.
            if (!graph.TryGetValue(edge[0], out var next))
                graph.Add(edge[0], next = []);
            if (edge.Length > 1)
                next.Add(edge[2]);
        }

        var found = Algorithm.Graph.TarjanScc(graph, null, static next => next, withSingles);
        Assert.Equal(expected, string.Join(' ', found.Select(static group => string.Concat(group))));
    }
}
