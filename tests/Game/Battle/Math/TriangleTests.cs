/*
 * Checks Triangle with one small right-angled triangle whose results can be worked out by hand,
 * and with random shapes from Trials. The random test compares each exact nearest distance with
 * the smallest one found by brute force on a grid of points. Further tests cover line hits, the
 * segment two triangles share, and random points on the triangle. Each test case gets its own
 * instance, and with it a new host that is disposed afterwards.
 */
using SMath;

namespace Harbour.Game.Tests;

public sealed class TriangleTests : IDisposable
{
    private readonly Engine.Host host = new();
    /// <summary>
    /// Lies in the plane z = 0 with two sides of length 1, so its area is 0.5 and its slanted side
    /// is x + y = 1.
    /// </summary>
    private readonly Triangle corner = new(Vector3.zero, Vector3.right, Vector3.up);

    public void Dispose() => host.Dispose();

    /// <summary>
    /// One case each for a corner, a side, the slanted side and the face as the nearest part. From
    /// (1, 1) the way to x + y = 1 ends at (0.5, 0.5).
    /// </summary>
    [Theory]
    [InlineData(-1, -1, 0, 0, 0, 0)]
    [InlineData(0.5f, -1, 0, 0.5f, 0, 0)]
    [InlineData(1, 1, 0, 0.5f, 0.5f, 0)]
    [InlineData(0.2f, 0.2f, 5, 0.2f, 0.2f, 0)]
    public void Nearest_points(float x, float y, float z, float nearX, float nearY, float nearZ) =>
        Near.Equal(new Vector3(nearX, nearY, nearZ), corner.ClosestPoint(new Vector3(x, y, z)));

    /// <summary>
    /// The thickness works across the plane and also past the sides: 0.0005 off is accepted at
    /// 0.001 in both directions, and 0.01 beyond a side is not.
    /// </summary>
    [Theory]
    [InlineData(0.25f, 0.25f, 0.0005f, 0.001f, true)]
    [InlineData(0.25f, 0.25f, 0.0005f, 0.0001f, false)]
    [InlineData(-0.0005f, 0.5f, 0, 0.001f, true)]
    [InlineData(-0.01f, 0.5f, 0, 0.001f, false)]
    public void Points_inside(float x, float y, float z, float thickness, bool inside) =>
        Assert.Equal(inside, corner.Contains(new Vector3(x, y, z), thickness));

    [Fact]
    public void Measures()
    {
        // The weights belong to a, b and c in that order and add up to 1: 0.25 * b + 0.25 * c
        // gives the point, and a takes the remaining 0.5.
        Assert.Equal(new Vector3(0.5f, 0.25f, 0.25f), corner.BarycentricUVW(new(0.25f, 0.25f, 0)));
        Assert.Equal((0.5f, Vector3.forward, Vector3.back), (corner.Area(), corner.NormalCCW(), corner.NormalCW()));
        // Corners b and c reach equally far in this direction, and the tie goes to b.
        Assert.Equal(corner.b, corner.ExtremePoint(new(1, 1, 0)));
        // A number past the last corner gives zero, while one past the last edge gives NaN ends.
        Assert.Equal((Vector3.zero, Vector3.nan), (corner.Vertex(3), corner.Edge(3).a));
        // Two equal corners count as degenerate even at 0, while corners a millionth apart do not,
        // even at 1.
        Assert.True(Triangle.IsDegenerate(Vector3.one, Vector3.one, Vector3.up, 0));
        Assert.False(Triangle.IsDegenerate(Vector3.zero, new(0.000001f, 0, 0), Vector3.up, 1));
        Assert.Equal("Triangle(a:(0.0, 0.0, 0.0) b:(1.0, 0.0, 0.0) c:(0.0, 1.0, 0.0))", corner.ToString());
    }

    [Fact]
    public void Rays_and_segments_pass_through()
    {
        var above = new Vector3(0.2f, 0.2f, 1);
        Near.Equal(1, Triangle.IntersectLineTri(above, Vector3.back, corner.a, corner.b, corner.c));
        // A direction parallel to the plane never meets it, which is reported as infinity.
        Assert.Equal(Mathf.Infinity, Triangle.IntersectLineTri(above, Vector3.right, corner.a, corner.b, corner.c));
        Assert.True(corner.Intersects(new LineSegment(above, new(0.2f, 0.2f, -1)), out var d, out var point));
        // This is a share of the segment, not a distance: the hit lies 1 along a length of 2.
        Near.Equal(0.5f, d);
        Near.Equal(new Vector3(0.2f, 0.2f, 0), point);
        Assert.False(corner.Intersects(new LineSegment(above, new(0.2f, 0.2f, 0.5f)), out d, out point));
        // On a miss, both outputs must be reset and not keep the earlier hit.
        Assert.Equal((0, Vector3.zero), (d, point));
    }

    [Fact]
    public void Nothing_on_the_triangle_is_nearer_than_the_nearest_point()
    {
        var trials = new Trials();
        for (var i = 0; i < 100; i++)
        {
            var (one, other, segment, p) = (trials.Triangle(), trials.Triangle(), trials.Segment(), trials.Point());
            var toPoint = one.Distance(p);
            // The call returns the nearest point on the triangle and hands out its partner on the
            // other shape, so the distance between them is the distance of the shapes.
            var toSegment = one.ClosestPoint(segment, out var onSegment).Distance(onSegment);
            var toLine = one.ClosestPoint(segment.ToLine(), out var onLine).Distance(onLine);
            var toOther = one.ClosestPoint(other, out var onOther).Distance(onOther);
            // The partner must really lie on the other shape, or the distance above could come out
            // too small.
            Near.Equal(0, segment.Distance(onSegment, out _), 0.01f);
            Near.Equal(0, other.Distance(onOther), 0.01f);

            var (slowPoint, slowSegment, slowLine, slowOther) = (float.MaxValue, float.MaxValue, float.MaxValue, float.MaxValue);
            for (var u = 0; u <= 60; u++)
            {
                // Stopping at 60 - u keeps the two shares from adding up to more than 1, which
                // would leave the triangle.
                for (var v = 0; v <= 60 - u; v++)
                {
                    var at = one.Point(u / 60f, v / 60f);
                    slowPoint = MathF.Min(slowPoint, at.Distance(p));
                    slowSegment = MathF.Min(slowSegment, segment.Distance(at, out _));
                    slowLine = MathF.Min(slowLine, segment.ToLine().Distance(at, out _));
                    slowOther = MathF.Min(slowOther, other.Distance(at));
                }
            }

            // A grid point cannot be nearer than the true nearest one, apart from rounding. It may
            // be farther, because sides can be over 17 long and a grid step then nearly 0.29.
            Assert.InRange(slowPoint - toPoint, -0.001f, 0.2f);
            Assert.InRange(slowSegment - toSegment, -0.001f, 0.2f);
            Assert.InRange(slowLine - toLine, -0.001f, 0.2f);
            Assert.InRange(slowOther - toOther, -0.001f, 0.2f);
        }
    }

    [Fact]
    public void Triangles_share_a_segment_where_they_cross()
    {
        // Stands in the plane x = 0.25, where the corner triangle reaches from y = 0 to y = 0.75.
        // It is wider than that at z = 0, so the shared piece is 0.75 long.
        var upright = new Triangle(new(0.25f, -1, -1), new(0.25f, 3, -1), new(0.25f, 0, 3));
        Assert.True(corner.Intersects(upright, out var shared));
        Near.Equal(0.75f, shared.Length());
        Near.Equal(0.25f, shared.CenterPoint().x);
        // Now at x = 1.25, beyond the reach of the corner triangle.
        upright.Translate(new(1, 0, 0));
        Assert.False(corner.Intersects(upright, out shared));
        Assert.Equal(0, shared.Length());
    }

    [Fact]
    public void Random_points_lie_on_it_and_reach_every_corner()
    {
        var corners = new HashSet<Vector3>();
        for (var i = 0; i < 200; i++)
        {
            Assert.True(corner.Contains(corner.RandomPointInside(), 0.001f));
            var onEdge = corner.RandomPointOnEdge();
            // A point on the outline has to touch one of the three edges, whichever it is.
            Near.Equal(0, Enumerable.Range(0, 3).Min(e => corner.Edge(e).Distance(onEdge, out _)));
            corners.Add(corner.RandomVertex());
        }

        // In 200 even draws, missing one of three corners is practically impossible.
        Assert.Equal(3, corners.Count);
    }
}
