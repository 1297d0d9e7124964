/*
 * Checks distances, crossings and cuts between segments, lines, planes and triangles. Small cases
 * with round numbers fix signs, ends and parallel input. Random trials then compare the direct
 * formulas with something simpler: a fine scan along a segment, the distance of a found point to
 * each plane, or the sum of areas after a cut.
 */
using SMath;

namespace Harbour.Game.Tests;

public sealed class LineAndPlaneTests
{
    [Fact]
    public void Segments_end()
    {
        var segment = new LineSegment(Vector3.zero, new(2, 0, 0));
        // The out value is the share of the way from a to b, held between 0 and 1: the end of this
        // segment of length 2 is 1, not 2.
        Assert.Equal(new Vector3(2, 0, 0), segment.ClosestPoint(new Vector3(3, 1, 0), out var d));
        Assert.Equal(1, d);
        Assert.Equal(Vector3.zero, segment.ClosestPoint(new Vector3(-1, 1, 0), out d));
        Assert.Equal(0, d);
        Assert.Equal(0, segment.Distance(Make.Segment(new(1, -1, 0), new(1, 1, 0)), out d, out var d2));
        Assert.Equal((0.5f, 0.5f), (d, d2));
        // A segment without length answers with its one point instead of dividing by zero.
        Assert.Equal(Vector3.one, new LineSegment(Vector3.one, Vector3.one).ClosestPoint(Vector3.up, out _));
        Assert.True(segment.Equals(new LineSegment(segment.b, segment.a)));
        Assert.Equal("LineSegment:[(0.0, 0.0, 0.0),(2.0, 0.0, 0.0)]", segment.ToString());
    }

    [Fact]
    public void Segments_are_as_near_as_their_nearest_points()
    {
        var trials = new Trials();
        for (var i = 0; i < 300; i++)
        {
            var (one, other) = (trials.Segment(), trials.Segment());
            // Every third pair is made parallel, a case random points would hardly ever give and
            // in which the two nearest points need not be unique.
            if (i % 3 == 0)
                other.b = other.a + (one.b - one.a) * trials.Next(-2, 2);
            var slow = float.MaxValue;
            // 1 / 256 is exact in binary, so the scan really ends at 1 and includes both ends.
            for (var share = 0f; share <= 1; share += 1 / 256f)
                slow = MathF.Min(slow, other.Distance(one.GetPoint(share), out _));
            Near.Equal(slow, one.Distance(other), 0.03f);
            // The scan can only find distances at or above the true one, so the formula may be
            // lower but not noticeably higher.
            Assert.True(one.Distance(other) <= slow + 0.001f);

            var line = one.ToLine();
            var along = float.MaxValue;
            for (var share = 0f; share <= 1; share += 1 / 256f)
                along = MathF.Min(along, line.Distance(other.GetPoint(share), out _));
            Near.Equal(along, line.Distance(other, out var d, out var d2), 0.05f);
            // The two out values must name the nearest points themselves: the distance between
            // them has to match the call made from the other side.
            Near.Equal(line.GetPoint(d).Distance(other.GetPoint(d2)), other.Distance(line));
        }
    }

    [Fact]
    public void Planes_have_two_sides()
    {
        var plane = new Plane(Vector3.zero, new(1, 0, 0), new(1, 0, 1));
        // The order of the points sets the side: (1, 0, 0) × (1, 0, 1) points down, so a point
        // above has a negative distance.
        Assert.Equal((Vector3.down, 0f), (plane.normal, plane.d));
        Assert.Equal(-2, plane.SignedDistance(new Vector3(0, 2, 0)));
        Assert.Equal(2, plane.Distance(new Vector3(0, 2, 0)));
        Assert.Equal(new Vector3(1, -2, 3), plane.Mirror(new(1, 2, 3)));
        Assert.True(new Plane(Vector3.zero, Vector3.one, 2 * Vector3.one).IsDegenerate());

        var ground = new Plane(Vector3.up, 0);
        ground.Translate(new(0, 5, 0));
        Assert.Equal(0, ground.SignedDistance(new Vector3(0, 5, 0)));
        // The triangle lies in the plane itself, and that counts as the positive side.
        Assert.Equal(1, ground.ExamineSide(new Triangle(new(0, 5, 0), new(1, 5, 0), new(0, 5, 1))));
        // A line that crosses the plane has distance 0; one that runs along it keeps its offset,
        // here -5.
        Assert.Equal(0, ground.SignedDistance(new Line(Vector3.zero, Vector3.one.normalized)));
        Assert.Equal(-5, ground.SignedDistance(new Line(Vector3.zero, Vector3.right)));
        Assert.Equal("Plane:[normal:(0.0, 1.0, 0.0), d:5]", ground.ToString());
        // Turning both the normal and d round describes the same set of points.
        Assert.True(ground.SetEquals(new Plane(Vector3.down, -5), 0.01f));
    }

    [Theory]
    [InlineData(0, -1, true, 3)]
    [InlineData(1, 0, false, 0)]
    public void Lines_meet_a_plane_unless_they_run_along_it(float x, float y, bool meets, float at)
    {
        Assert.Equal(meets, new Line(new(0, 3, 0), new(x, y, 0)).Intersects(new Plane(Vector3.up, 0), out var d));
        Assert.Equal(at, d);
        // Starting 0.005 from the plane counts as meeting it, even for the line that runs along
        // it.
        Assert.True(new Line(new(0, 0.005f, 0), new(x, y, 0)).Intersects(new Plane(Vector3.up, 0), out _));
    }

    [Fact]
    public void Planes_meet_in_lines_and_points()
    {
        var trials = new Trials();
        for (var i = 0; i < 200; i++)
        {
            var (a, b, c) = (RandomPlane(), RandomPlane(), RandomPlane());
            // Skips planes that are nearly parallel to each other or to a common line, where
            // rounding would push the crossing point far away.
            if (Mathf.Abs(Vector3.Cross(a.normal, b.normal).Dot(c.normal)) < 0.2f)
                continue;
            Assert.True(a.Intersects(b, out var line));
            Near.Equal(0, a.Distance(line.GetPoint(2)) + b.Distance(line.GetPoint(-2)), 0.01f);
            Assert.True(a.Intersects(b, c, out _, out var point));
            Near.Equal(0, a.Distance(point) + b.Distance(point) + c.Distance(point), 0.01f);
        }

        var (ground, above) = (new Plane(Vector3.up, 0), new Plane(Vector3.up, 1));
        Assert.False(ground.Intersects(above, out _));
        // The same plane seen from the other side does intersect, unlike a parallel one at a
        // distance.
        Assert.True(ground.Intersects(new Plane(Vector3.down, 0), out _));
        Assert.False(ground.Intersects(above, new Plane(Vector3.right, 2), out _, out _));

        Plane RandomPlane() => new(trials.Point(), trials.Direction());
    }

    [Fact]
    public void Clipping_keeps_the_positive_side()
    {
        var plane = new Plane(Vector3.up, 0);
        var segment = Make.Segment(new(0, -1, 0), new(0, 3, 0));
        Assert.True(plane.Clip(segment));
        // Clip shortens the segment it is given, moving the end on the negative side onto the
        // plane.
        Assert.Equal(Vector3.zero, segment.a);
        Assert.False(plane.Clip(Make.Segment(new(0, -1, 0), new(0, -3, 0))));

        var trials = new Trials();
        var counts = new int[3];
        for (var i = 0; i < 200; i++)
        {
            var (triangle, t1, t2, b1, b2) = (trials.Triangle(), new Triangle(), new Triangle(), new Triangle(), new Triangle());
            var whole = triangle.Area();
            // Returns how many triangles were filled. One corner above leaves one triangle; two
            // leave a shape of four corners, which takes both.
            var above = plane.Clip(triangle, t1, t2);
            var below = new Plane(Vector3.down, 0).Clip(triangle, b1, b2);
            counts[above]++;
            // What is kept above and below must add up to the whole, so nothing is lost or covered
            // twice.
            Near.Equal(whole, t1.Area() + t2.Area() + b1.Area() + b2.Area(), 0.01f);
            Assert.Equal(whole, triangle.Area());
            // Triangles that Clip doesn't fill keep their area of 0, so the areas have to tell the
            // same count.
            Assert.Equal((above > 0, above > 1, below > 0), (t1.Area() > 0, t2.Area() > 0, b1.Area() > 0));
            Assert.All([t1, t2], t => Assert.True(t.a.y >= -0.001f && t.b.y >= -0.001f && t.c.y >= -0.001f));
        }

        // Makes sure that the random triangles really produced none, one and two pieces at least
        // once each.
        Assert.DoesNotContain(0, counts);
    }
}
