/*
 * Checks Polygon against a fixed unit square in the plane y = 0, a few hand-made loops, and random
 * star-shaped loops. Star builds each random loop flat, then turns and moves it into space with
 * Place; tests do their own sums on the flat corners and compare them with what Polygon says about
 * the placed ones. xUnit makes a new instance per test case, so host and square are fresh each
 * time, with the host created before the polygon and disposed after the test.
 */
using SMath;

namespace Harbour.Game.Tests;

public sealed class PolygonTests : IDisposable
{
    private readonly Engine.Host host = new();
    /// <summary>
    /// Runs along +x first and then +z, which is what gives edge 0, both normals and the split into
    /// halves their expected values below.
    /// </summary>
    private readonly Polygon square = new([new(0, 0, 0), new(1, 0, 0), new(1, 0, 1), new(0, 0, 1)]);

    public void Dispose() => host.Dispose();

    /// <summary>
    /// With a tolerance of 0.001 a point may be 0.001 off the plane but not 0.002. The edges x = 0
    /// and z = 0 belong to the square while x = 1 and z = 1 do not, so of the four corners just (0,
    /// 0, 0) is inside. Near the far edge, x = 0.9995 is already out and 0.998 is still in.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 0, 0.5f, true)]
    [InlineData(-0.5f, 0, 0.5f, false)]
    [InlineData(0.5f, 0.002f, 0.5f, false)]
    [InlineData(0.5f, 0.001f, 0.5f, true)]
    [InlineData(0, 0, 0.5f, true)]
    [InlineData(1, 0, 0.5f, false)]
    [InlineData(0.9995f, 0, 0.5f, false)]
    [InlineData(0.998f, 0, 0.5f, true)]
    [InlineData(0.5f, 0, 0, true)]
    [InlineData(0.5f, 0, 1, false)]
    [InlineData(0, 0, 0, true)]
    [InlineData(1, 0, 0, false)]
    [InlineData(1, 0, 1, false)]
    [InlineData(0, 0, 1, false)]
    public void Points_of_a_square_zone(float x, float y, float z, bool inside) =>
        Assert.Equal(inside, square.Contains(new Vector3(x, y, z), 0.001f));

    [Theory]
    [InlineData(2, 5, true)]
    [InlineData(8, 5, true)]
    [InlineData(5, 5, false)]
    [InlineData(5, 8, false)]
    public void A_crossed_loop_holds_two_of_its_triangles(float x, float z, bool inside)
    {
        // The two slanted edges cross at (5, 5), leaving a left and a right triangle of area 25
        // each that wind in opposite directions. Both must count as inside although their signed
        // areas cancel out, while the crossing point and the gap above it, such as (5, 8), are
        // outside.
        var crossed = new Polygon([new(0, 0, 10), new(0, 0, 0), new(10, 0, 10), new(10, 0, 0)]);
        Assert.Equal(inside, crossed.Contains(new Vector3(x, 0, z), 0.001f));
    }

    [Fact]
    public void Points_lie_inside_when_the_loop_winds_around_them()
    {
        var trials = new Trials();
        for (var i = 0; i < 200; i++)
        {
            var (flat, polygon, place) = Star(trials);
            for (var j = 0; j < 20; j++)
            {
                // Drawn from -5 to 5 on both axes, the same reach as the largest star, so points
                // fall on both sides of the loop.
                var p = new Vector2(trials.Next(), trials.Next());
                var (winding, margin) = (0.0, float.MaxValue);
                for (var k = 0; k < flat.Count; k++)
                {
                    var (a, b) = (flat[k] - p, flat[(k + 1) % flat.Count] - p);
                    // Adds the signed angle under which p sees the edge from a to b. Around a full
                    // loop this comes to about 6.28 or -6.28 when p is inside and to 0 when it is
                    // outside, so the limit of 3 below separates the two.
                    winding += Math.Atan2(a.x * b.y - a.y * b.x, Vector2.Dot(a, b));
                    // Since a and b are already relative to p, the distance from p to the edge is
                    // measured from zero.
                    margin = MathF.Min(margin, new LineSegment(a, b).Distance(Vector3.zero, out _));
                }

                // Closer to an edge than this, tolerance and rounding decide the answer, so such
                // points are left out.
                if (margin > 0.01f)
                    Assert.Equal(Math.Abs(winding) > 3, polygon.Contains(place(p), 0.001f));
            }
        }
    }

    [Fact]
    public void Triangles_cover_the_polygon_exactly()
    {
        var trials = new Trials();
        for (var i = 0; i < 300; i++)
        {
            var (flat, polygon, _) = Star(trials);
            var triangles = polygon.Triangulate();
            Assert.Equal(flat.Count - 2, triangles.Count);
            // Together with the count of n - 2, an equal sum of areas shows that the triangles
            // leave no gap and do not overlap.
            Near.Equal(polygon.Area(), triangles.Sum(t => t.Area()), 0.01f);
            Assert.True(polygon.Contains(polygon.FastRandomPointInside(), 0.001f));
            Assert.True(polygon.IsSimple());
        }

        var halves = square.Triangulate();
        // Pins the exact split: both halves start at corner 0 and share the diagonal from 0 to 2.
        Assert.Equal([square.Vertex(0), square.Vertex(1), square.Vertex(2)], Corners(halves[0]));
        Assert.Equal([square.Vertex(0), square.Vertex(2), square.Vertex(3)], Corners(halves[1]));

        static Vector3[] Corners(Triangle t) => [t.a, t.b, t.c];
    }

    [Fact]
    public void Loops_with_corners_on_their_edges_have_triangles_too()
    {
        // An L whose edges carry extra points.
        var polygon = new Polygon([
            new(3, 0), new(3, 1), new(2, 1), new(1, 1), new(1, 2), new(1, 3),
            new(0, 3), new(0, 1), new(0, 0), new(1, 0), new(2, 0)]);
        // A 3 by 1 strip plus a 1 by 2 upright gives 3 + 2 = 5. Corners such as (2, 1) lie on
        // straight edges, so three neighbours can form a triangle without area.
        Near.Equal(5, polygon.Area());
        Near.Equal(5, polygon.Triangulate().Sum(t => t.Area()));
        // The point lies in the notch of the L, 0.5 above the edge y = 1 and 1 away from the edge
        // x = 1.
        Near.Equal(new Vector3(2, 1), polygon.ClosestPoint(new Vector3(2, 1.5f)));
        Assert.False(polygon.IsConvex());
    }

    [Fact]
    public void Measures_and_questions()
    {
        Assert.Equal((1, 4), (square.Area(), square.Perimeter()));
        Assert.Equal((Vector3.down, Vector3.up), (square.NormalCCW(), square.NormalCW()));
        Near.Equal(new Vector3(0.5f, 0, 0.5f), square.Centroid());
        // The position is a share of the whole perimeter: 0.375 * 4 = 1.5, which is half way along
        // the second edge.
        Near.Equal(new Vector3(1, 0, 0.5f), square.PointOnEdge(0.375f));
        // Edge 0 lies at z = 0 and the square at z > 0, so the normal points outwards.
        Near.Equal(new Vector3(0, 0, -1), square.EdgeNormal(0));
        Near.Equal(square.Vertex(2), square.MapFrom2D(square.MapTo2D(2)));
        Near.Equal(2, square.Distance(new Vector3(3, 0, 0.5f)));
        Assert.True(square.IsConvex() && square.IsPlanar(0) && square.IsSimple());
        Assert.False(new Polygon([new(0, 0), new(2, 2), new(2, 0), new(0, 2)]).IsSimple());
        // Corners 0 and 2 face each other. The pairs below are sides, 3 and 0 being the one that
        // closes the loop.
        Assert.True(square.DiagonalExists(2, 0));
        Assert.False(square.DiagonalExists(0, 1) || square.DiagonalExists(3, 0));
        Assert.True(square.Intersects(Make.Segment(new(0.5f, 1, 0.5f), new(0.5f, -1, 0.5f))));
        Assert.False(square.Intersects(Make.Segment(new(0.5f, 3, 0.5f), new(0.5f, 1, 0.5f))));
        // The plane's number is its distance along the normal, so this is x = 0.5, through the
        // middle of the square.
        Assert.True(square.Intersects(new Plane(Vector3.right, 0.5f)));
        Assert.False(square.Intersects(new Plane(Vector3.right, 2)));
        Assert.True(square.Contains(Make.Segment(new(0.2f, 0, 0.2f), new(0.8f, 0, 0.5f)), 0.001f));
        Assert.False(square.Contains(Make.Segment(new(0.2f, 0, 0.2f), new(1.8f, 0, 0.5f)), 0.001f));
    }

    [Fact]
    public void Loops_that_are_no_polygon_hold_nothing()
    {
        // The second loop begins with three corners on the line y = 0, so its first two edges span
        // no plane.
        var (none, line) = (new Polygon(), new Polygon([new(0, 0), new(1, 0), new(2, 0), new(1, 1)]));
        Assert.False(none.Contains(Vector3.zero, 1) || line.Contains(new Vector3(1, 0.5f), 1));
        // Comparing NaN vectors works here because Equals treats NaN as equal to itself.
        Assert.Equal((Vector3.nan, Vector3.nan, Vector3.nan), (none.Vertex(0), none.Centroid(), none.ExtremePoint(Vector3.up)));
        Assert.Empty(none.Triangulate());
        Assert.False(none.Intersects(new Plane(Vector3.up, 0)));
        // An empty loop has no corner that could lie outside.
        Assert.True(square.Contains(none, 0));
        Assert.True(none.IsDegenerate(0));
    }

    [Fact]
    public void A_moved_zone_keeps_nothing_of_its_old_place()
    {
        List<Vector3> points = [.. square.VertexArrayPtr()];
        var zone = new Polygon(points);
        // If the zone shared this list instead of holding its own corners, it would now be empty
        // and contain nothing.
        points.Clear();
        // Moves the zone out of its old plane as well as sideways, so anything remembered from
        // before the move would upset one of the two checks.
        zone.Translate(new(10, 5, 0));
        Assert.True(zone.Contains(new Vector3(10.5f, 5, 0.5f), 0.001f));
        Assert.False(zone.Contains(new Vector3(0.5f, 0, 0.5f), 0.001f));
    }

    /// <summary>A loop around the origin with corners at any distance, flat and turned anywhere in space.</summary>
    private static (List<Vector2> Flat, Polygon Polygon, Func<Vector2, Vector3> Place) Star(Trials trials)
    {
        // The upper bound is excluded, so a loop has 3 to 11 corners.
        var (rotation, move, count) = (trials.Rotation(), trials.Point(), trials.Whole(3, 12));
        var flat = new List<Vector2>();
        for (var k = 0; k < count; k++)
        {
            // Each corner strays at most 0.3 of a step from its even place, so neighbours stay at
            // least 0.4 of a step apart. That keeps the corners in order around the origin and the
            // edges from crossing, which the IsSimple check relies on.
            var (angle, size) = ((k + trials.Next(-0.3f, 0.3f)) * 2 * Mathf.PI / count, trials.Next(1, 5));
            flat.Add(new Vector2(size * Mathf.Cos(angle), size * Mathf.Sin(angle)));
        }

        return (flat, new Polygon(flat.ConvertAll(Place)), Place);

        // Corners and test points must go through this same mapping; it keeps distances, so
        // margins measured on the flat loop hold in space too.
        Vector3 Place(Vector2 p) => rotation * (Vector3)p + move;
    }
}
