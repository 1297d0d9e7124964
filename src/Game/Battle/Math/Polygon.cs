namespace SMath;

/// <summary>
/// A closed loop of points in one plane: the ground of a stage's trigger zones. Nothing derived is kept, so it can be moved
/// at any time.
/// </summary>
public partial class Polygon
{
    private readonly List<Vector3> p;

    public Polygon() => p = [];

    /// <summary>Copies the points.</summary>
    public Polygon(List<Vector3> points) => p = [.. points];

    public int NumFaces() => 1;

    public int NumEdges() => p.Count;

    public int NumVertices() => p.Count;

    /// <summary>A copy of the vertices.</summary>
    public Vector3[] VertexArrayPtr() => [.. p];

    public Vector3 Vertex(int vertexIndex) => HasVertex(vertexIndex) ? p[vertexIndex] : Vector3.nan;

    /// <summary>From a vertex to the next; the last one closes the loop.</summary>
    public LineSegment Edge(int edgeIndex) => p.Count switch
    {
        0 => new LineSegment(Vector3.nan, Vector3.nan),
        1 => new LineSegment(p[0], p[0]),
        _ => new LineSegment(p[edgeIndex], p[(edgeIndex + 1) % p.Count]),
    };

    /// <summary>An edge as seen in the polygon's own plane.</summary>
    public LineSegment Edge2D(int edgeIndex) => p.Count switch
    {
        0 => new LineSegment(Vector3.nan, Vector3.nan),
        1 => new LineSegment(),
        _ => new LineSegment(MapTo2D(edgeIndex), MapTo2D((edgeIndex + 1) % p.Count)),
    };

    public LineSegment Diagonal(int i, int j) => HasVertex(i) && HasVertex(j)
        ? new LineSegment(p[i], p[j])
        : new LineSegment(Vector3.nan, Vector3.nan);

    public void Translate(Vector3 offset)
    {
        for (var i = 0; i < p.Count; i++)
            p[i] += offset;
    }

    /// <summary>The plane of the first three vertices, seen from where they run counter-clockwise.</summary>
    public Plane PlaneCCW() => PlaneAlong(NormalCCW());

    public Plane PlaneCW() => PlaneAlong(NormalCW());

    public Vector3 NormalCCW() => p.Count switch
    {
        0 => Vector3.zero,
        1 => Vector3.up,
        2 => (p[0] - p[1]).Perpendicular().normalized,
        _ => Vector3.Cross(p[1] - p[0], p[2] - p[0]).normalized,
    };

    public Vector3 NormalCW() => p.Count < 3 ? NormalCCW() : Vector3.Cross(p[2] - p[0], p[1] - p[0]).normalized;

    /// <summary>First axis of the polygon's own plane: along its first edge.</summary>
    public Vector3 BasisU() => p.Count <= 1 ? Vector3.right : (p[1] - p[0]).normalized;

    /// <summary>Second axis of the polygon's own plane.</summary>
    public Vector3 BasisV() => p.Count <= 1 ? Vector3.up : Vector3.Cross(NormalCCW(), BasisU()).normalized;

    public Vector2 MapTo2D(Vector3 point) => p.Count == 0
        ? Vector2.nan
        : new Vector2((point - p[0]).Dot(BasisU()), (point - p[0]).Dot(BasisV()));

    public Vector2 MapTo2D(int i) => HasVertex(i) ? MapTo2D(p[i]) : Vector2.nan;

    public Vector3 MapFrom2D(Vector2 point) => p.Count == 0 ? Vector3.nan : p[0] + point.x * BasisU() + point.y * BasisV();

    /// <summary>Points out of the polygon, within its plane.</summary>
    public Vector3 EdgeNormal(int edgeIndex) => Vector3.Cross(Edge(edgeIndex).Dir(), NormalCCW()).normalized;

    public Plane EdgePlane(int edgeIndex) => new(Edge(edgeIndex).a, EdgeNormal(edgeIndex));

    public bool IsNull() => p.Count == 0;

    public bool IsFinite() => p.TrueForAll(v => v.IsFinite());

    public bool IsDegenerate(float epsilon) => p.Count < 3 || Area() <= epsilon;

    public bool IsPlanar(float epsilon)
    {
        var plane = PlaneCCW();
        return p.Count > 0 && p.Skip(3).All(v => plane.Distance(v) <= epsilon);
    }

    public bool IsConvex()
    {
        var n = p.Count;
        if (n <= 3)
            return n > 0;
        for (var i = 0; i < n; i++)
        {
            if (!Vector2.OrientedCCW(MapTo2D((i + n - 2) % n), MapTo2D((i + n - 1) % n), MapTo2D(i)))
                return false;
        }

        return true;
    }

    /// <summary>No two edges touch but neighbours.</summary>
    public bool IsSimple()
    {
        var plane = PlaneCCW();
        for (var i = 0; i < p.Count; i++)
        {
            var edge = plane.Project(Edge(i));
            for (var j = i + 2; j < p.Count; j++)
            {
                if ((i, j) != (0, p.Count - 1) && Touches(edge, plane.Project(Edge(j))))
                    return false;
            }
        }

        return true;
    }

    /// <summary>
    /// True when two vertices that aren't neighbours see each other; only convex polygons are known to have diagonals.
    /// </summary>
    public bool DiagonalExists(int i, int j)
    {
        if (j < i)
            (i, j) = (j, i);
        if (p.Count < 3 || !HasVertex(i) || !HasVertex(j) || j - i <= 1 || (i, j) == (0, p.Count - 1))
            return false;

        var plane = PlaneCCW();
        var diagonal = plane.Project(Diagonal(i, j));
        for (var k = 0; k < p.Count; k++)
        {
            // Edges that end where the diagonal does always touch it.
            var next = (k + 1) % p.Count;
            if (k != i && k != j && next != i && next != j && Touches(diagonal, plane.Project(Edge(k))))
                return false;
        }

        return IsConvex();
    }

    public float Area()
    {
        if (p.Count < 3)
            return 0;
        var sum = Vector3.zero;
        for (var i = 0; i < p.Count; i++)
            sum += Vector3.Cross(p[i == 0 ? p.Count - 1 : i - 1], p[i]);
        return Mathf.Abs(NormalCCW().Dot(sum)) * 0.5f;
    }

    public float Perimeter()
    {
        var length = 0f;
        for (var i = 0; i < p.Count; i++)
            length += Edge(i).Length();
        return length;
    }

    /// <summary>The mean of the vertices.</summary>
    public Vector3 Centroid()
    {
        if (p.Count == 0)
            return Vector3.nan;
        var sum = Vector3.zero;
        foreach (var vertex in p)
            sum += vertex;
        return sum / p.Count;
    }

    public Vector3 CenterPoint() => Centroid();

    /// <summary>The vertex farthest in a direction, the first of equals.</summary>
    public Vector3 ExtremePoint(Vector3 direction)
    {
        var (best, farthest) = (Vector3.nan, float.MinValue);
        foreach (var vertex in p)
        {
            var distance = direction.Dot(vertex);
            if (distance > farthest)
                (best, farthest) = (vertex, distance);
        }

        return best;
    }

    public void ProjectToAxis(Vector3 direction, out float outMin, out float outMax)
    {
        outMin = ExtremePoint(-direction).Dot(direction);
        outMax = ExtremePoint(direction).Dot(direction);
    }

    /// <summary>A point on the boundary by its share of the way round.</summary>
    public Vector3 PointOnEdge(float normalizedDistance)
    {
        if (p.Count < 2)
            return Vertex(0);
        var way = Mathf.Frac(normalizedDistance) * Perimeter();
        for (var i = 0; i < p.Count; i++)
        {
            var edge = Edge(i);
            var length = edge.Length();
            if (way <= length)
                return length > 0 ? edge.GetPoint(way / length) : edge.a;
            way -= length;
        }

        return p[0];
    }

    public Vector3 RandomPointOnEdge() => PointOnEdge(Random.value);

    /// <summary>A point in any of the polygon's triangles, each as likely, whatever its size.</summary>
    public Vector3 FastRandomPointInside()
    {
        var triangles = Triangulate();
        return triangles.Count == 0 ? Vector3.nan : triangles[Random.Range(0, triangles.Count)].RandomPointInside();
    }

    private static bool Touches(LineSegment one, LineSegment other) => one.Distance(other) <= 0.001f;

    private bool HasVertex(int i) => i >= 0 && i < p.Count;

    private Plane PlaneAlong(Vector3 normal) => new(normal, p.Count == 0 ? 0 : p[0].Dot(normal));
}
