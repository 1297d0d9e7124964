using Harbour.Engine;

namespace SMath;

/// <summary>
/// A triangle in space: what lies in it, nearest to it and across it. Its front is where a, b, c run counter-clockwise.
/// </summary>
public class Triangle
{
    public Vector3 a;
    public Vector3 b;
    public Vector3 c;

    public Triangle() { }

    public Triangle(Vector3 a, Vector3 b, Vector3 c) => Set(a, b, c);

    /// <summary>True when the coordinates of <see cref="BarycentricUVW"/> belong to a point of the triangle.</summary>
    public static bool BarycentricInsideTriangle(Vector3 barycentric) =>
        barycentric.x >= 0 && barycentric.y >= 0 && barycentric.z >= 0
        && Mathf.EqualAbs(barycentric.x + barycentric.y + barycentric.z, 1, 0.0001f);

    /// <summary>Twice the area in the plane, with its sign.</summary>
    public static float TriArea2D(float x1, float y1, float x2, float y2, float x3, float y3) =>
        (x1 - x2) * (y2 - y3) - (y1 - y2) * (x2 - x3);

    public static float Area2D(Vector2 p1, Vector2 p2, Vector2 p3) => TriArea2D(p1.x, p1.y, p2.x, p2.y, p3.x, p3.y);

    /// <summary>Twice the area of the triangle of pt, b and c, negative when pt lies beyond the edge from b to c.</summary>
    public static float SignedArea(Vector3 pt, Vector3 a, Vector3 b, Vector3 c) =>
        Vector3.Cross(b - pt, c - pt).Dot(Vector3.Cross(b - a, c - a).normalized);

    /// <summary>True when two corners are exactly the same.</summary>
    public static bool IsDegenerate(Vector3 a, Vector3 b, Vector3 c, float epsilon) => a.Equals(b) || a.Equals(c) || b.Equals(c);

    /// <summary>How far along a line it meets the triangle, infinity when it doesn't (after Möller and Trumbore).</summary>
    public static float IntersectLineTri(Vector3 linePos, Vector3 lineDir, Vector3 v0, Vector3 v1, Vector3 v2)
    {
        const float epsilon = 0.0001f;
        var (e1, e2) = (v1 - v0, v2 - v0);
        var p = Vector3.Cross(lineDir, e2);
        var determinant = e1.Dot(p);
        if (Mathf.Abs(determinant) <= epsilon)
            return Mathf.Infinity;

        var scale = 1 / determinant;
        var fromCorner = linePos - v0;
        var u = fromCorner.Dot(p) * scale;
        if (u is < -epsilon or > 1 + epsilon)
            return Mathf.Infinity;
        var q = Vector3.Cross(fromCorner, e1);
        var v = lineDir.Dot(q) * scale;
        return v < -epsilon || u + v > 1 + epsilon ? Mathf.Infinity : e2.Dot(q) * scale;
    }

    /// <summary>The two edges that cross a plane, by the corners' signed distances from it.</summary>
    public static void FindIntersectingLineSegments(
        Triangle t, float da, float db, float dc, out LineSegment l1, out LineSegment l2)
    {
        if (da * db > 0)
            (l1, l2) = (new LineSegment(t.a, t.c), new LineSegment(t.b, t.c));
        else
            (l1, l2) = (new LineSegment(t.a, t.b), db * dc > 0 ? new LineSegment(t.a, t.c) : new LineSegment(t.b, t.c));
    }

    public int NumFaces() => 1;

    public int NumEdges() => 3;

    public int NumVertices() => 3;

    public Vector3 Vertex(int i) => i switch { 0 => a, 1 => b, 2 => c, _ => Vector3.zero };

    public LineSegment Edge(int i) => i switch
    {
        0 => new LineSegment(a, b),
        1 => new LineSegment(b, c),
        2 => new LineSegment(c, a),
        _ => new LineSegment(Vector3.nan, Vector3.nan),
    };

    public void Translate(Vector3 offset) => Set(a + offset, b + offset, c + offset);

    public Vector3 Centroid() => (a + b + c) * 0.33333334f;

    public Vector3 CenterPoint() => Centroid();

    public float Area() => UnnormalizedNormalCCW().magnitude * 0.5f;

    public float Perimeter() => a.Distance(b) + b.Distance(c) + c.Distance(a);

    public Vector3 UnnormalizedNormalCCW() => Vector3.Cross(b - a, c - a);

    public Vector3 UnnormalizedNormalCW() => Vector3.Cross(c - a, b - a);

    public Vector3 NormalCCW() => UnnormalizedNormalCCW().normalized;

    public Vector3 NormalCW() => UnnormalizedNormalCW().normalized;

    public Plane PlaneCCW() => new(a, b, c);

    public Plane PlaneCW() => new(a, c, b);

    /// <summary>The corner farthest in a direction, the first of equals.</summary>
    public Vector3 ExtremePoint(Vector3 direction)
    {
        var (best, farthest) = (Vector3.zero, float.MinValue);
        for (var i = 0; i < 3; i++)
        {
            var distance = direction.Dot(Vertex(i));
            if (distance > farthest)
                (best, farthest) = (Vertex(i), distance);
        }

        return best;
    }

    public void ProjectToAxis(Vector3 axis, out float dMin, out float dMax)
    {
        var (atA, atB, atC) = (axis.Dot(a), axis.Dot(b), axis.Dot(c));
        dMin = Mathf.Min(atA, Mathf.Min(atB, atC));
        dMax = Mathf.Max(atA, Mathf.Max(atB, atC));
    }

    /// <summary>The shares of a, b and c that make up a point of the triangle's plane.</summary>
    public Vector3 BarycentricUVW(Vector3 point)
    {
        // Seen along the axis on which the triangle looks largest, shares are ratios of flat areas.
        var m = UnnormalizedNormalCCW();
        var (x, y, z) = (Mathf.Abs(m.x), Mathf.Abs(m.y), Mathf.Abs(m.z));
        float u, v;
        if (x >= y && x >= z)
        {
            u = TriArea2D(point.y, point.z, b.y, b.z, c.y, c.z) / m.x;
            v = TriArea2D(point.y, point.z, c.y, c.z, a.y, a.z) / m.x;
        }
        else if (y >= z)
        {
            u = TriArea2D(point.x, point.z, b.x, b.z, c.x, c.z) / -m.y;
            v = TriArea2D(point.x, point.z, c.x, c.z, a.x, a.z) / -m.y;
        }
        else
        {
            u = TriArea2D(point.x, point.y, b.x, b.y, c.x, c.y) / m.z;
            v = TriArea2D(point.x, point.y, c.x, c.y, a.x, a.y) / m.z;
        }

        return new Vector3(u, v, 1 - u - v);
    }

    /// <summary>The shares of b and c.</summary>
    public Vector2 BarycentricUV(Vector3 point)
    {
        var uvw = BarycentricUVW(point);
        return new Vector2(uvw.y, uvw.z);
    }

    public Vector3 Point(float u, float v, float w) => a * u + b * v + c * w;

    public Vector3 Point(Vector3 uvw) => Point(uvw.x, uvw.y, uvw.z);

    public Vector3 Point(float u, float v) => a + (b - a) * u + (c - a) * v;

    public Vector3 Point(Vector2 uv) => Point(uv.x, uv.y);

    public bool IsDegenerate(float epsilon) => IsDegenerate(a, b, c, epsilon);

    public bool Contains(Vector3 point, float triangleThickness)
    {
        if (PlaneCCW().Distance(point) > triangleThickness)
            return false;
        var uvw = BarycentricUVW(point);
        return uvw.x >= -0.001f && uvw.y >= -0.001f && uvw.z >= -0.001f;
    }

    public bool Contains(LineSegment lineSegment, float triangleThickness) =>
        Contains(lineSegment.a, triangleThickness) && Contains(lineSegment.b, triangleThickness);

    public bool Contains(Triangle triangle, float triangleThickness) =>
        Contains(triangle.a, triangleThickness)
        && Contains(triangle.b, triangleThickness)
        && Contains(triangle.c, triangleThickness);

    public float Distance(Vector3 point) => ClosestPoint(point).Distance(point);

    /// <summary>
    /// The nearest point of the triangle, by the region in which p lies (Ericson, Real-Time Collision Detection).
    /// </summary>
    public Vector3 ClosestPoint(Vector3 p)
    {
        var (ab, ac) = (b - a, c - a);
        var (d1, d2) = (ab.Dot(p - a), ac.Dot(p - a));
        if (d1 <= 0 && d2 <= 0)
            return a;
        var (d3, d4) = (ab.Dot(p - b), ac.Dot(p - b));
        if (d3 >= 0 && d4 <= d3)
            return b;
        var vc = d1 * d4 - d3 * d2;
        if (vc <= 0 && d1 >= 0 && d3 <= 0)
            return a + ab * (d1 / (d1 - d3));
        var (d5, d6) = (ab.Dot(p - c), ac.Dot(p - c));
        if (d6 >= 0 && d5 <= d6)
            return c;
        var vb = d5 * d2 - d1 * d6;
        if (vb <= 0 && d2 >= 0 && d6 <= 0)
            return a + ac * (d2 / (d2 - d6));
        var va = d3 * d6 - d5 * d4;
        if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0)
            return b + (c - b) * ((d4 - d3) / (d4 - d3 + (d5 - d6)));
        var scale = 1 / (va + vb + vc);
        return a + ab * (vb * scale) + ac * (vc * scale);
    }

    /// <summary>The nearest point to a segment, and the segment's point nearest to it.</summary>
    public Vector3 ClosestPoint(LineSegment lineSegment, out Vector3 otherPt)
    {
        if (Intersects(lineSegment, out _, out otherPt))
            return otherPt;

        var best = ClosestPointToTriangleEdge(lineSegment, out _, out _, out var share);
        otherPt = lineSegment.GetPoint(share);
        KeepNearer(ref best, ref otherPt, ClosestPoint(lineSegment.a), lineSegment.a);
        KeepNearer(ref best, ref otherPt, ClosestPoint(lineSegment.b), lineSegment.b);
        return best;
    }

    /// <summary>The nearest point to a line, and the line's point nearest to it.</summary>
    public Vector3 ClosestPoint(Line line, out Vector3 otherPt)
    {
        if (Intersects(line, out _, out otherPt))
            return otherPt;
        var best = ClosestPointToTriangleEdge(line, out _, out _, out var d);
        otherPt = line.GetPoint(d);
        return best;
    }

    /// <summary>The nearest point to another triangle, and the other's point nearest to it.</summary>
    public Vector3 ClosestPoint(Triangle other, out Vector3 otherPt)
    {
        if (Intersects(other, out var shared))
            return otherPt = shared.CenterPoint();

        otherPt = other.a;
        var best = ClosestPoint(other.a);
        for (var i = 0; i < 3; i++)
        {
            KeepNearer(ref best, ref otherPt, ClosestPoint(other.Vertex(i)), other.Vertex(i));
            KeepNearer(ref best, ref otherPt, Vertex(i), other.ClosestPoint(Vertex(i)));
        }

        for (var i = 0; i < 3; i++)
        {
            for (var j = 0; j < 3; j++)
            {
                var (edge, otherEdge) = (Edge(i), other.Edge(j));
                edge.ClosestPoint(otherEdge, out var share, out var otherShare);
                KeepNearer(ref best, ref otherPt, edge.GetPoint(share), otherEdge.GetPoint(otherShare));
            }
        }

        return best;
    }

    /// <summary>The point of the three edges nearest to a segment, its shares of b and c, and the share of the segment.</summary>
    public Vector3 ClosestPointToTriangleEdge(LineSegment lineSegment, out float outU, out float outV, out float outD) =>
        NearestEdge(
            edge => (edge.ClosestPoint(lineSegment, out _, out var at), at), lineSegment.GetPoint, out outU, out outV, out outD);

    /// <summary>The point of the three edges nearest to a line, its shares of b and c, and the distance along the line.</summary>
    public Vector3 ClosestPointToTriangleEdge(Line line, out float outU, out float outV, out float outD) =>
        NearestEdge(edge => (edge.ClosestPoint(line, out _, out var at), at), line.GetPoint, out outU, out outV, out outD);

    /// <summary>Where a segment passes through: the share of it and the point.</summary>
    public bool Intersects(LineSegment l, out float d, out Vector3 intersectionPoint)
    {
        var t = IntersectLineTri(l.a, l.Dir(), a, b, c);
        var meets = t >= 0 && t * t < l.LengthSq();
        d = meets ? t / l.Length() : 0;
        intersectionPoint = meets ? l.GetPoint(d) : Vector3.zero;
        return meets;
    }

    /// <summary>Where a line passes through: the distance along it and the point.</summary>
    public bool Intersects(Line l, out float d, out Vector3 intersectionPoint)
    {
        var t = IntersectLineTri(l.pos, l.dir, a, b, c);
        var meets = t != Mathf.Infinity;
        d = meets ? t : 0;
        intersectionPoint = meets ? l.GetPoint(t) : Vector3.zero;
        return meets;
    }

    public bool Intersects(Plane plane) => plane.Intersects(this);

    /// <summary>The segment in which two triangles pass through each other.</summary>
    public bool Intersects(Triangle t2, out LineSegment outLine)
    {
        outLine = new LineSegment();
        var (p1, p2) = (PlaneCCW(), t2.PlaneCCW());
        if (!Crosses(p1, t2, out var l2a, out var l2b) || !Crosses(p2, this, out var l1a, out var l1b)
            || !p1.Intersects(p2, out Line line))
            return false;

        // Both triangles cut a stretch out of the line in which their planes meet.
        var (from1, to1) = Stretch(line, l1a, l1b);
        var (from2, to2) = Stretch(line, l2a, l2b);
        var (start, end) = (Mathf.Max(from1, from2), Mathf.Min(to1, to2));
        if (!(start <= end))
            return false;
        outLine = line.ToLineSegment(start, end);
        return true;
    }

    public Vector3 RandomPointInside()
    {
        var (u, v) = (Chance.Range(0.001f, 0.999f), Chance.Range(0.001f, 0.999f));
        return u + v >= 1 ? Point(1 - u, 1 - v) : Point(u, v);
    }

    public Vector3 RandomVertex() => Vertex(Chance.Range(0, 3));

    public Vector3 RandomPointOnEdge()
    {
        var (ab, bc, ca) = (a.Distance(b), b.Distance(c), c.Distance(a));
        var way = Chance.Range(0, ab + bc + ca);
        if (way < ab)
            return a + (b - a) * way * (1 / ab);
        way -= ab;
        if (way < bc)
            return b + (c - b) * way * (1 / bc);
        way -= bc;
        return c + (a - c) * way * (1 / ca);
    }

    public override string ToString() => $"Triangle(a:{a} b:{b} c:{c})";

    internal void Set(Vector3 a, Vector3 b, Vector3 c) => (this.a, this.b, this.c) = (a, b, c);

    private static void KeepNearer(ref Vector3 best, ref Vector3 bestOther, Vector3 point, Vector3 other)
    {
        if (point.DistanceSq(other) < best.DistanceSq(bestOther))
            (best, bestOther) = (point, other);
    }

    private static bool Crosses(Plane plane, Triangle t, out LineSegment l1, out LineSegment l2)
    {
        var (da, db, dc) = (plane.SignedDistance(t.a), plane.SignedDistance(t.b), plane.SignedDistance(t.c));
        FindIntersectingLineSegments(t, da, db, dc, out l1, out l2);
        return !(da * db > 0 && da * dc > 0);
    }

    private static (float From, float To) Stretch(Line line, LineSegment l1, LineSegment l2)
    {
        line.Distance(l1, out var d1);
        line.Distance(l2, out var d2);
        return d1 <= d2 ? (d1, d2) : (d2, d1);
    }

    private Vector3 NearestEdge(
        Func<LineSegment, (Vector3 Point, float At)> nearest, Func<float, Vector3> otherPoint,
        out float outU, out float outV, out float outD)
    {
        var (best, at) = nearest(Edge(0));
        for (var i = 1; i < 3; i++)
        {
            var (point, pointAt) = nearest(Edge(i));
            if (point.DistanceSq(otherPoint(pointAt)) < best.DistanceSq(otherPoint(at)))
                (best, at) = (point, pointAt);
        }

        var uv = BarycentricUV(best);
        (outU, outV, outD) = (uv.x, uv.y, at);
        return best;
    }
}
