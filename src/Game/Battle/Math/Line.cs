namespace SMath;

/// <summary>An endless line. Distances along it are right when its direction has length 1.</summary>
public class Line
{
    public Vector3 pos;
    public Vector3 dir;

    public Line() { }

    public Line(Vector3 pos, Vector3 dir) => (this.pos, this.dir) = (pos, dir);

    public Line(LineSegment lineSegment) : this(lineSegment.a, lineSegment.Dir()) { }

    public static bool AreCollinear(Vector3 p1, Vector3 p2, Vector3 p3, float epsilon) =>
        Vector3.AreCollinear(p1, p2, p3, epsilon);

    public static float Dmnop(ReadOnlySpan<Vector3> v, int m, int n, int o, int p) => Vector3.Dot(v[m] - v[n], v[o] - v[p]);

    /// <summary>
    /// Where two lines, each through two points, come nearest: the point on the first and the share of the way between the
    /// points of each (after Paul Bourke). Parallel lines give no finite shares.
    /// </summary>
    public static Vector3 ClosestPointLineLine(
        Vector3 start0, Vector3 end0, Vector3 start1, Vector3 end1, out float d, out float d2)
    {
        ReadOnlySpan<Vector3> v = [start0, end0, start1, end1];
        var d0232 = Dmnop(v, 0, 2, 3, 2);
        var d3210 = Dmnop(v, 3, 2, 1, 0);
        var d3232 = Dmnop(v, 3, 2, 3, 2);
        d = (d0232 * d3210 - Dmnop(v, 0, 2, 1, 0) * d3232) / (Dmnop(v, 1, 0, 1, 0) * d3232 - d3210 * d3210);
        d2 = (d0232 + d3210 * d) / d3232;
        return start0 + d * (end0 - start0);
    }

    public bool IsFinite() => pos.IsFinite() && dir.IsFinite();

    public Vector3 GetPoint(float distance) => pos + distance * dir;

    public void Translate(Vector3 offset) => pos += offset;

    public Vector3 ClosestPoint(Vector3 targetPoint) => ClosestPoint(targetPoint, out _);

    public Vector3 ClosestPoint(Vector3 targetPoint, out float d)
    {
        d = Vector3.Dot(targetPoint - pos, dir);
        return GetPoint(d);
    }

    /// <summary>The nearest point to another line, with the distance along each.</summary>
    public Vector3 ClosestPoint(Line other, out float d, out float d2) =>
        ClosestPointLineLine(pos, pos + dir, other.pos, other.pos + other.dir, out d, out d2);

    /// <summary>The nearest point to a segment, with the distance along this line and the share of the segment.</summary>
    public Vector3 ClosestPoint(LineSegment other, out float d, out float d2)
    {
        other.ClosestPoint(this, out d2, out d);
        return GetPoint(d);
    }

    /// <summary>The nearest point to a triangle, with the triangle's coordinates and the distance along this line.</summary>
    public Vector3 ClosestPoint(Triangle triangle, out float outU, out float outV, out float outD)
    {
        var nearest = triangle.ClosestPoint(this, out _);
        var uv = triangle.BarycentricUV(nearest);
        (outU, outV) = (uv.x, uv.y);
        return ClosestPoint(nearest, out outD);
    }

    public float Distance(Vector3 point, out float d) => ClosestPoint(point, out d).Distance(point);

    public float Distance(Line other) => Distance(other, out _, out _);

    public float Distance(Line other, out float d) => Distance(other, out d, out _);

    public float Distance(Line other, out float d, out float d2) =>
        ClosestPoint(other, out d, out d2).Distance(other.GetPoint(d2));

    public float Distance(LineSegment other) => Distance(other, out _, out _);

    public float Distance(LineSegment other, out float d) => Distance(other, out d, out _);

    public float Distance(LineSegment other, out float d, out float d2) =>
        ClosestPoint(other, out d, out d2).Distance(other.GetPoint(d2));

    /// <summary>The threshold is compared with the square of the distance.</summary>
    public bool Contains(Vector3 point, float distanceThreshold) => ClosestPoint(point).DistanceSq(point) <= distanceThreshold;

    public bool Contains(LineSegment lineSegment, float epsilon) =>
        Contains(lineSegment.a, epsilon) && Contains(lineSegment.b, epsilon);

    /// <summary>The same line, whichever way it runs.</summary>
    public bool Equals(Line line, float epsilon) =>
        Contains(line.pos, epsilon) && Mathf.EqualAbs(Mathf.Abs(dir.Dot(line.dir)), 1, epsilon);

    public bool Intersects(Triangle triangle, out float d, out Vector3 intersectionPoint) =>
        triangle.Intersects(this, out d, out intersectionPoint);

    public bool Intersects(Plane plane, out float d) => plane.Intersects(this, out d);

    public LineSegment ToLineSegment(float d) => new(pos, GetPoint(d));

    public LineSegment ToLineSegment(float dStart, float dEnd) => new(GetPoint(dStart), GetPoint(dEnd));

    /// <summary>The line's extent along a direction: endless unless it runs across.</summary>
    public void ProjectToAxis(Vector3 direction, out float outMin, out float outMax) =>
        (outMin, outMax) = dir.IsPerpendicular(direction, 0.0001f)
            ? (direction.Dot(pos), direction.Dot(pos))
            : (Mathf.NegativeInfinity, Mathf.Infinity);

    public override string ToString() => $"Line:[{pos},{dir}]";
}

/// <summary>The straight way between two points. A place on it is told as a share: 0 at a, 1 at b.</summary>
public class LineSegment
{
    public Vector3 a;
    public Vector3 b;

    public LineSegment() { }

    public LineSegment(Vector3 a, Vector3 b) => (this.a, this.b) = (a, b);

    public LineSegment(Line line, float d) : this(line.pos, line.GetPoint(d)) { }

    public Vector3 GetPoint(float d) => (1 - d) * a + d * b;

    public Vector3 CenterPoint() => (a + b) * 0.5f;

    public void Reverse() => Mathf.Swap(ref a, ref b);

    public Vector3 Dir() => (b - a).normalized;

    public Vector3 ExtremePoint(Vector3 direction) => direction.Dot(b - a) >= 0 ? b : a;

    public void Translate(Vector3 offset)
    {
        a += offset;
        b += offset;
    }

    public float Length() => a.Distance(b);

    public float LengthSq() => a.DistanceSq(b);

    public bool IsFinite() => a.IsFinite() && b.IsFinite();

    /// <summary>The same two ends exactly, in either order.</summary>
    public bool Equals(LineSegment rhs) => (a.Equals(rhs.a) && b.Equals(rhs.b)) || (a.Equals(rhs.b) && b.Equals(rhs.a));

    /// <summary>The nearest point and its share of the way. A segment without length is its end.</summary>
    public Vector3 ClosestPoint(Vector3 point, out float d)
    {
        var way = b - a;
        d = Mathf.Clamp01((point - a).Dot(way) / way.sqrMagnitude);
        return a + d * way;
    }

    /// <summary>The nearest point to a line, with its share of the way and the distance along the line.</summary>
    public Vector3 ClosestPoint(Line other, out float d, out float d2)
    {
        Line.ClosestPointLineLine(other.pos, other.pos + other.dir, a, b, out d2, out d);
        if (d is > 0 and < 1)
            return GetPoint(d);

        // Parallel ones have no share: every point is as near, and a will do.
        d = d >= 1 ? 1 : 0;
        var end = d == 1 ? b : a;
        other.ClosestPoint(end, out d2);
        return end;
    }

    /// <summary>The nearest point to another segment, with the share of the way on each.</summary>
    public Vector3 ClosestPoint(LineSegment other, out float d, out float d2)
    {
        var point = Line.ClosestPointLineLine(a, b, other.a, other.b, out d, out d2);
        if (d is >= 0 and <= 1 && d2 is >= 0 and <= 1)
            return point;

        // The lines come nearest outside of the segments, or are parallel: then an end of one of the two is nearest.
        var best = ClosestPoint(other.b, out d);
        d2 = 1;
        var distance = best.DistanceSq(other.b);
        Span<(Vector3 End, float Share, bool IsOther)> ends = [(b, 1, false), (other.a, 0, true), (a, 0, false)];
        foreach (var (end, share, isOther) in ends)
        {
            var across = (isOther ? this : other).ClosestPoint(end, out var acrossShare);
            if (!(across.DistanceSq(end) < distance))
                continue;
            distance = across.DistanceSq(end);
            (best, d, d2) = isOther ? (across, acrossShare, share) : (end, share, acrossShare);
        }

        return best;
    }

    /// <summary>The threshold is compared with the square of the distance.</summary>
    public bool Contains(Vector3 point, float distanceThreshold) =>
        ClosestPoint(point, out _).DistanceSq(point) <= distanceThreshold;

    public bool Contains(LineSegment rhs, float distanceThreshold) =>
        Contains(rhs.a, distanceThreshold) && Contains(rhs.b, distanceThreshold);

    public float Distance(Vector3 point, out float d) => ClosestPoint(point, out d).Distance(point);

    public float Distance(Line other) => Distance(other, out _, out _);

    public float Distance(Line other, out float d) => Distance(other, out d, out _);

    public float Distance(Line other, out float d, out float d2) =>
        ClosestPoint(other, out d, out d2).Distance(other.GetPoint(d2));

    public float Distance(LineSegment other) => Distance(other, out _, out _);

    public float Distance(LineSegment other, out float d) => Distance(other, out d, out _);

    public float Distance(LineSegment other, out float d, out float d2)
    {
        ClosestPoint(other, out d, out d2);
        return GetPoint(d).Distance(other.GetPoint(d2));
    }

    public float Distance(Plane other)
    {
        var (atA, atB) = (other.SignedDistance(a), other.SignedDistance(b));
        return atA * atB < 0 ? 0 : Mathf.Min(Mathf.Abs(atA), Mathf.Abs(atB));
    }

    public bool Intersects(Plane plane) => plane.SignedDistance(a) * plane.SignedDistance(b) <= 0;

    public bool Intersects(Plane plane, out float d) => plane.Intersects(this, out d);

    public bool Intersects(Triangle triangle, out float d, out Vector3 intersectionPoint) =>
        triangle.Intersects(this, out d, out intersectionPoint);

    public bool Intersects(LineSegment lineSegment, float epsilon) => Distance(lineSegment) <= epsilon;

    public Line ToLine() => new(this);

    public void ProjectToAxis(Vector3 direction, out float outMin, out float outMax)
    {
        outMin = direction.Dot(a);
        outMax = direction.Dot(b);
        if (outMax < outMin)
            Mathf.Swap(ref outMin, ref outMax);
    }

    public override string ToString() => $"LineSegment:[{a},{b}]";
}
