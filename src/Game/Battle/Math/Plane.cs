using Harbour.Engine;

namespace SMath;

/// <summary>An endless plane: the points x with normal · x = d. Its positive side is the one the normal points to.</summary>
public class Plane
{
    public Vector3 normal;
    public float d;

    public Plane() { }

    /// <summary>Takes both as they are.</summary>
    public Plane(Vector3 normal, float d) => (this.normal, this.d) = (normal, d);

    public Plane(Vector3 v1, Vector3 v2, Vector3 v3) => Set(v1, v2, v3);

    public Plane(Vector3 point, Vector3 normal_) => Set(point, normal_);

    /// <summary>The plane that holds a line and comes nearest to a normal.</summary>
    public Plane(Line line, Vector3 normal) => Set(line.pos, normal - normal.ProjectToNorm(line.dir));

    public Plane(LineSegment lineSegment, Vector3 normal) =>
        Set(lineSegment.a, normal - normal.ProjectTo(lineSegment.b - lineSegment.a));

    /// <summary>How far along a line it meets a plane. A parallel line meets it only when it lies in it, at 0.</summary>
    public static bool IntersectLinePlane(Vector3 planeNormal, float planeD, Vector3 linePos, Vector3 lineDir, out float t)
    {
        var slope = planeNormal.Dot(lineDir);
        if (Mathf.EqualAbs(slope, 0, 0.0001f))
        {
            t = 0;
            return Mathf.EqualAbs(planeNormal.Dot(linePos), planeD, 0.01f);
        }

        t = (planeD - planeNormal.Dot(linePos)) / slope;
        return true;
    }

    public static Vector3 ClosestPointLineLine(
        Vector3 start0, Vector3 end0, Vector3 start1, Vector3 end1, out float d, out float d2) =>
        Line.ClosestPointLineLine(start0, end0, start1, end1, out d, out d2);

    public static float Dmnop(ReadOnlySpan<Vector3> v, int m, int n, int o, int p) => Line.Dmnop(v, m, n, o, p);

    /// <summary>Through three points. On the positive side they run counter-clockwise.</summary>
    public void Set(Vector3 v1, Vector3 v2, Vector3 v3) => Set(v1, Vector3.Cross(v2 - v1, v3 - v1));

    public void Set(Vector3 point, Vector3 normal_)
    {
        normal = normal_.normalized;
        d = point.Dot(normal);
    }

    public bool IsDegenerate() => !normal.IsFinite() || normal.IsZero() || float.IsInfinity(d);

    public void ReverseNormal() => (normal, d) = (-normal, -d);

    public Vector3 PointOnPlane() => normal * d;

    public Vector3 Point(float u, float v) => PointOnPlane() + u * normal.Perpendicular() + v * normal.AnotherPerpendicular();

    public Vector3 Point(float u, float v, Vector3 referenceOrigin) =>
        Project(referenceOrigin) + u * normal.Perpendicular() + v * normal.AnotherPerpendicular();

    public void Translate(Vector3 offset) => d += normal.Dot(offset);

    public bool IsInPositiveDirection(Vector3 directionVector) => normal.Dot(directionVector) >= 0;

    public bool IsOnPositiveSide(Vector3 point) => SignedDistance(point) >= 0;

    /// <summary>1 or -1 when the triangle lies on one side, 0 when the plane cuts it.</summary>
    public int ExamineSide(Triangle triangle)
    {
        var (a, b, c) = (SignedDistance(triangle.a), SignedDistance(triangle.b), SignedDistance(triangle.c));
        const float close = 0.0001f;
        if (a >= -close && b >= -close && c >= -close)
            return 1;
        return a <= close && b <= close && c <= close ? -1 : 0;
    }

    public bool AreOnSameSide(Vector3 p1, Vector3 p2) => SignedDistance(p1) * SignedDistance(p2) >= 0;

    public float Distance(Vector3 point) => Mathf.Abs(SignedDistance(point));

    public float Distance(LineSegment lineSegment) => lineSegment.Distance(this);

    public float SignedDistance(Vector3 point) => normal.Dot(point) - d;

    public float SignedDistance(Line line)
    {
        line.ProjectToAxis(normal, out var min, out var max);
        return Nearer(min - d, max - d);
    }

    public float SignedDistance(LineSegment lineSegment)
    {
        lineSegment.ProjectToAxis(normal, out var min, out var max);
        return Nearer(min - d, max - d);
    }

    public float SignedDistance(Triangle triangle)
    {
        triangle.ProjectToAxis(normal, out var min, out var max);
        return Nearer(min - d, max - d);
    }

    /// <summary>Cosine of the angle between the normals.</summary>
    public float DihedralAngle(Plane plane) => normal.Dot(plane.normal);

    public bool PassesThroughOrigin(float epsilon) => Mathf.Abs(d) <= epsilon;

    public Vector3 Project(Vector3 point) => point - SignedDistance(point) * normal;

    public LineSegment Project(LineSegment lineSegment) => new(Project(lineSegment.a), Project(lineSegment.b));

    /// <summary>A line's shadow. It has no direction when the line stands upright on the plane.</summary>
    public Line Project(Line line, out bool nonDegenerate)
    {
        var shadow = new Line(Project(line.pos), line.dir - line.dir.ProjectToNorm(normal));
        nonDegenerate = shadow.dir.magnitude > 0;
        return shadow;
    }

    public Triangle Project(Triangle triangle) => new(Project(triangle.a), Project(triangle.b), Project(triangle.c));

    public Vector3 Mirror(Vector3 point)
    {
        var unit = normal.normalized;
        return point - 2 * (point.Dot(unit) - d) * unit;
    }

    public Vector3 Refract(Vector3 vec, float negativeSideRefractionIndex, float positiveSideRefractionIndex) =>
        vec.Refract(normal, negativeSideRefractionIndex, positiveSideRefractionIndex);

    public Vector3 ClosestPoint(Vector3 point) => Project(point);

    /// <summary>Where the segment's line meets the plane; below the nearer end when it runs along the plane.</summary>
    public Vector3 ClosestPoint(LineSegment lineSegment)
    {
        var (atA, atB) = (normal.Dot(lineSegment.a), normal.Dot(lineSegment.b));
        if (Mathf.EqualAbs(atB - atA, 0, 0.0001f))
            return Project(Mathf.Abs(atA) < Mathf.Abs(atB) ? lineSegment.a : lineSegment.b);
        return Project(lineSegment.GetPoint((d - atA) / (atB - atA)));
    }

    public bool Contains(Vector3 point, float epsilon) => Distance(point) <= epsilon;

    public bool Contains(Line line, float epsilon) => Distance(line.pos) <= 0.001f && line.dir.IsPerpendicular(normal, epsilon);

    public bool Contains(LineSegment lineSegment, float epsilon) =>
        Contains(lineSegment.a, epsilon) && Contains(lineSegment.b, epsilon);

    public bool Contains(Triangle triangle, float epsilon) =>
        Contains(triangle.a, epsilon) && Contains(triangle.b, epsilon) && Contains(triangle.c, epsilon);

    /// <summary>Exactly the same normal; the opposite one doesn't count.</summary>
    public bool IsParallel(Plane plane) => normal.Equals(plane.normal);

    public bool Equals(Plane other, float epsilon) => IsParallel(other) && Mathf.EqualAbs(d, other.d, epsilon);

    /// <summary>The same set of points, whichever side is positive.</summary>
    public bool SetEquals(Plane plane, float epsilon) =>
        Equals(plane, epsilon) || (normal.Equals(-plane.normal) && Mathf.EqualAbs(-d, plane.d, epsilon));

    /// <summary>How far along the line it meets the plane.</summary>
    public bool Intersects(Line line, out float d) => IntersectLinePlane(normal, this.d, line.pos, line.dir, out d);

    /// <summary>At which share of the segment it meets the plane.</summary>
    public bool Intersects(LineSegment lineSegment, out float d)
    {
        var meets = IntersectLinePlane(normal, this.d, lineSegment.a, lineSegment.Dir(), out var t);
        var length = lineSegment.Length();
        d = t / length;
        return meets && t >= 0 && t <= length;
    }

    public bool Intersects(Triangle triangle)
    {
        var a = SignedDistance(triangle.a);
        return a * SignedDistance(triangle.c) <= 0 || a * SignedDistance(triangle.b) <= 0;
    }

    /// <summary>The line in which two planes meet; any line of theirs when they are the same.</summary>
    public bool Intersects(Plane plane, out Line outLine)
    {
        var along = normal.Perpendicular(plane.normal);
        var point = Vector3.zero;
        if (Solve(normal, plane.normal, along, new Vector3(d, plane.d, 0), ref point))
        {
            outLine = new Line(point, along.normalized);
            return true;
        }

        var cosine = normal.Dot(plane.normal);
        var same = (cosine > 0 && Mathf.EqualAbs(d, plane.d, 0.0001f)) || (cosine < 0 && Mathf.EqualAbs(d, -plane.d, 0.0001f));
        outLine = same ? new Line(PointOnPlane(), plane.normal.Perpendicular()) : new Line();
        return same;
    }

    /// <summary>
    /// The point in which three planes meet. Where two of them are the same, the line in which they meet the third.
    /// </summary>
    public bool Intersects(Plane plane, Plane plane2, out Line outLine, out Vector3 outPoint)
    {
        outLine = new Line();
        outPoint = Vector3.zero;
        bool meets;
        if (IsParallel(plane) || IsParallel(plane2))
        {
            meets = (Mathf.EqualAbs(d, plane.d, 0.0001f) || Mathf.EqualAbs(d, plane2.d, 0.0001f))
                && plane.Intersects(plane2, out outLine);
        }
        else if (plane.IsParallel(plane2))
        {
            meets = Mathf.EqualAbs(plane.d, plane2.d, 0.0001f) && Intersects(plane, out outLine);
        }
        else
        {
            return Solve(normal, plane.normal, plane2.normal, new Vector3(d, plane.d, plane2.d), ref outPoint);
        }

        if (meets)
            outPoint = outLine.GetPoint(0);
        return meets;
    }

    /// <summary>Shortens a segment to its part on the positive side. False when there is none.</summary>
    public bool Clip(ref Vector3 a, ref Vector3 b)
    {
        if (!IntersectLinePlane(normal, d, a, b - a, out var t) || t <= 0 || t >= 1)
            return SignedDistance(a) > 0;
        var cut = a + t * (b - a);
        if (IsOnPositiveSide(a))
            b = cut;
        else
            a = cut;
        return true;
    }

    public bool Clip(LineSegment line) => Clip(ref line.a, ref line.b);

    /// <summary>
    /// Cuts off what lies on the negative side. The rest is written to one or two triangles, whose number is returned.
    /// </summary>
    public int Clip(Triangle triangle, Triangle t1, Triangle t2)
    {
        var (a, b, c) = (triangle.a, triangle.b, triangle.c);
        var (aIn, bIn, cIn) = (IsOnPositiveSide(a), IsOnPositiveSide(b), IsOnPositiveSide(c));
        var count = (aIn ? 1 : 0) + (bIn ? 1 : 0) + (cIn ? 1 : 0);
        if (count == 0)
            return 0;
        if (count == 3)
        {
            t1.Set(a, b, c);
            return 1;
        }

        // The vertex that stands alone on its side comes first.
        if (bIn == (count == 1))
            (a, b, c) = (b, c, a);
        else if (cIn == (count == 1))
            (a, b, c) = (c, a, b);
        var (ab, ac) = (Cut(a, b), Cut(a, c));
        if (count == 1)
        {
            t1.Set(a, ab, ac);
            return 1;
        }

        t1.Set(ab, b, c);
        t2.Set(c, ac, ab);
        return 2;
    }

    public override string ToString() => $"Plane:[normal:{normal}, d:{NumberText.Of(d)}]";

    private static float Nearer(float min, float max) => min * max <= 0 ? 0 : Mathf.Abs(min) < Mathf.Abs(max) ? min : max;

    private static bool Solve(Vector3 row0, Vector3 row1, Vector3 row2, Vector3 right, ref Vector3 x) =>
        new Matrix3x3f().SetOrthoNormalBasis(row0, row1, row2).SolveAxb(right, ref x);

    private Vector3 Cut(Vector3 from, Vector3 to)
    {
        Intersects(new LineSegment(from, to), out var share);
        return from + share * (to - from);
    }
}
