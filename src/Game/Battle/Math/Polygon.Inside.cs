namespace SMath;

/// <content>What lies in the polygon, crosses it or comes nearest to it, and the triangles it consists of.</content>
public partial class Polygon
{
    /// <summary>
    /// True when a point is no farther from the polygon's plane than its thickness and lies inside of the loop.
    /// </summary>
    public bool Contains(Vector3 worldSpacePoint, float polygonThickness)
    {
        if (p.Count < 3)
            return false;
        var normal = NormalCCW();
        if (Mathf.Abs(normal.Dot(worldSpacePoint) - normal.Dot(p[0])) > polygonThickness)
            return false;

        // A ray from the point along the first axis leaves the loop once more than it enters it.
        var u = BasisU();
        var v = Vector3.Cross(normal, u).normalized;
        var at = new Vector2(worldSpacePoint.Dot(u), worldSpacePoint.Dot(v));
        var inside = false;
        var from = SeenFrom(at, p[^1], u, v);
        foreach (var vertex in p)
        {
            var to = SeenFrom(at, vertex, u, v);
            if (from.y * to.y < 0 && IsCrossedByRay(from, to))
                inside = !inside;
            from = to;
        }

        return inside;
    }

    public bool Contains(LineSegment worldSpaceLineSegment, float polygonThickness)
    {
        if (p.Count < 3)
            return false;
        var plane = PlaneCCW();
        if (!plane.Contains(worldSpaceLineSegment, polygonThickness))
            return false;
        var flat = plane.Project(worldSpaceLineSegment);
        if (!Contains(flat.a, 0.001f) || !Contains(flat.b, 0.001f))
            return false;
        for (var i = 0; i < p.Count; i++)
        {
            if (Touches(plane.Project(Edge(i)), flat))
                return false;
        }

        return true;
    }

    public bool Contains(Triangle worldSpaceTriangle, float polygonThickness) =>
        Contains(worldSpaceTriangle.Edge(0), polygonThickness)
        && Contains(worldSpaceTriangle.Edge(1), polygonThickness)
        && Contains(worldSpaceTriangle.Edge(2), polygonThickness);

    /// <summary>Every vertex of the other polygon lies in this one.</summary>
    public bool Contains(Polygon worldSpacePolygon, float polygonThickness) =>
        worldSpacePolygon.p.TrueForAll(v => Contains(v, polygonThickness));

    /// <summary>True when a segment in the polygon's own plane touches no edge. On which side it lies isn't asked.</summary>
    public bool Contains2D(LineSegment localSpaceLineSegment)
    {
        for (var i = 0; i < p.Count; i++)
        {
            if (Touches(Edge2D(i), localSpaceLineSegment))
                return false;
        }

        return p.Count > 2;
    }

    public bool Intersects(Line line) => PlaneCCW().Intersects(line, out var d) && Contains(line.GetPoint(d), 0.001f);

    public bool Intersects(LineSegment lineSegment)
    {
        var plane = PlaneCCW();
        return Plane.IntersectLinePlane(plane.normal, plane.d, lineSegment.a, lineSegment.b - lineSegment.a, out var t)
            && t is >= 0 and <= 1
            && Contains(lineSegment.GetPoint(t), 0.001f);
    }

    /// <summary>True when the vertices don't all lie on one side.</summary>
    public bool Intersects(Plane plane)
    {
        var (min, max) = (Mathf.Infinity, Mathf.NegativeInfinity);
        foreach (var vertex in p)
        {
            min = Mathf.Min(min, plane.SignedDistance(vertex));
            max = Mathf.Max(max, plane.SignedDistance(vertex));
        }

        return min <= 0.0001f && max >= -0.0001f;
    }

    public float Distance(Vector3 point) => ClosestPoint(point).Distance(point);

    public Vector3 ClosestPoint(Vector3 point)
    {
        var (best, distance) = (Vector3.nan, float.MaxValue);
        foreach (var triangle in Triangulate())
        {
            var near = triangle.ClosestPoint(point);
            if (near.DistanceSq(point) < distance)
                (best, distance) = (near, near.DistanceSq(point));
        }

        return best;
    }

    public Vector3 ClosestPoint(LineSegment lineSegment) => ClosestPoint(lineSegment, out _);

    /// <summary>The nearest point to a segment, and the segment's point nearest to it.</summary>
    public Vector3 ClosestPoint(LineSegment lineSegment, out Vector3 lineSegmentPt)
    {
        var (best, distance) = (Vector3.nan, float.MaxValue);
        lineSegmentPt = Vector3.nan;
        foreach (var triangle in Triangulate())
        {
            var near = triangle.ClosestPoint(lineSegment, out var other);
            if (near.DistanceSq(other) < distance)
                (best, lineSegmentPt, distance) = (near, other, near.DistanceSq(other));
        }

        return best;
    }

    /// <summary>Cuts the polygon into triangles, ear by ear. A loop that crosses itself may leave a part over.</summary>
    public List<Triangle> Triangulate()
    {
        var triangles = new List<Triangle>();
        var corners = Enumerable.Range(0, p.Count).ToList();
        var flat = corners.ConvertAll(MapTo2D);

        // The plane is that of the first corner. Where this one points inwards, all others seem to turn right.
        if (TwiceArea(flat) < 0)
            flat = flat.ConvertAll(v => new Vector2(-v.x, v.y));

        var (i0, fails) = (0, 0);
        while (corners.Count >= 4 && fails < corners.Count)
        {
            var (i1, i2) = ((i0 + 1) % corners.Count, (i0 + 2) % corners.Count);
            if (Vector2.OrientedCCW(flat[i0], flat[i1], flat[i2]) && IsAnEar(flat, i0, i2))
            {
                triangles.Add(new Triangle(p[corners[i0]], p[corners[i1]], p[corners[i2]]));
                corners.RemoveAt(i1);
                flat.RemoveAt(i1);
                fails = 0;
                if (i0 > 0)
                    i0--;
            }
            else
            {
                i0 = i1;
                fails++;
            }
        }

        if (corners.Count == 3)
            triangles.Add(new Triangle(p[corners[0]], p[corners[1]], p[corners[2]]));
        return triangles;
    }

    /// <summary>True when the corner between i and j can be cut off: no other vertex lies in its triangle.</summary>
    public bool IsAnEar(List<Vector2> poly, int i, int j)
    {
        var tip = (i + 1) % poly.Count;
        var (a, b, c) = (poly[i], poly[tip], poly[j]);
        for (var k = 0; k < poly.Count; k++)
        {
            if (k != i && k != tip && k != j
                && Vector2.OrientedCCW(a, b, poly[k]) && Vector2.OrientedCCW(b, c, poly[k]) && Vector2.OrientedCCW(c, a, poly[k]))
                return false;
        }

        return true;
    }

    /// <summary>Where two segments cross: the shares of both. Parallel ones leave the result as it was.</summary>
    public bool IntersectLineSegmentLineSegment2D(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, ref Vector2 outv) =>
        IntersectLineLine2D(a1, a2, b1, b2, ref outv) && outv.x is >= 0 and <= 1 && outv.y is >= 0 and <= 1;

    /// <summary>
    /// Where two lines cross: the shares of the ways between their points. Parallel ones leave the result as it was.
    /// </summary>
    public bool IntersectLineLine2D(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, ref Vector2 outv)
    {
        var (a, b, between) = (a2 - a1, b2 - b1, a1 - b1);
        var den = a.x * b.y - a.y * b.x;
        if (Mathf.Abs(den) < 0.0001f)
            return false;
        outv = new Vector2((between.y * b.x - between.x * b.y) / den, (a.x * between.y - a.y * between.x) / den);
        return true;
    }

    private static float TwiceArea(List<Vector2> loop)
    {
        var sum = 0f;
        for (var i = 0; i < loop.Count; i++)
        {
            var (a, b) = (loop[i], loop[(i + 1) % loop.Count]);
            sum += a.x * b.y - a.y * b.x;
        }

        return sum;
    }

    /// <summary>A vertex on the ray's height counts as just below it, so that the ray never runs through a vertex.</summary>
    private static Vector2 SeenFrom(Vector2 at, Vector3 vertex, Vector3 u, Vector3 v)
    {
        var seen = new Vector2(vertex.Dot(u), vertex.Dot(v)) - at;
        return Mathf.Abs(seen.y) < 0.0001f ? new Vector2(seen.x, -0.0001f) : seen;
    }

    /// <summary>
    /// For an edge from one side of the ray to the other: crossings count from a thousandth in front of the point.
    /// </summary>
    private static bool IsCrossedByRay(Vector2 from, Vector2 to)
    {
        if (from.x > 0.001f && to.x > 0.001f)
            return true;
        var way = to - from;
        if (Mathf.Abs(way.y) <= 0.00001f)
            return false;
        var t = -from.y / way.y;
        return t is >= 0 and <= 1 && from.x + t * way.x > 0.001f;
    }
}
