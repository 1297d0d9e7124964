using System.Numerics;

namespace Harbour.Engine;

/// <summary>Where a straight move along the ground ended.</summary>
/// <param name="IsBlocked">An edge of the surface stopped it.</param>
/// <param name="Position">Where it stopped, or its goal.</param>
/// <param name="Normal">From the edge back onto the surface.</param>
/// <param name="Distance">Along the ground.</param>
public readonly record struct SurfaceHit(bool IsBlocked, Vector3 Position, Vector3 Normal, float Distance);

/// <summary>
/// The surface as one kind of walker sees it: its edges, and the corners around which shortest ways bend. Points are x and z.
/// </summary>
internal sealed class Walkway
{
    /// <summary>So far from an edge whoever meets it stands.</summary>
    private const float Skin = 0.005f;

    /// <summary>So far from a corner ways lead around it.</summary>
    private const float CornerGap = 0.02f;

    private readonly Ring outline;
    private readonly Ring[] cuts;
    private readonly Edge[] edges;

    /// <summary>Which edges belong together, and where: a ray only looks at those that it comes near.</summary>
    private readonly Reach[] reaches;

    private readonly Vector2[] corners;

    /// <summary>Points of the surface beside the crossings of two cuts.</summary>
    private readonly Vector2[] crossings;

    /// <summary>What can be seen from each corner; filled when a search first comes there.</summary>
    private readonly int[]?[] seen;

    private readonly float[] cost;
    private readonly int[] before;
    private readonly bool[] isDone;

    /// <summary>The best ways found to corners of which nobody has asked yet whether they can be seen from the start.</summary>
    private readonly (float Cost, int Before)[] detours;
    private readonly bool[] isAsked;

    public Walkway(Vector2[] outline, IEnumerable<Vector2[]> cuts)
    {
        this.outline = new Ring(outline, isHole: false);
        this.cuts = [.. cuts.Select(cut => new Ring(cut, isHole: true))];
        var all = (Ring[])[this.outline, .. this.cuts];
        edges = [.. all.SelectMany(ring => ring.Edges())];
        reaches = new Reach[all.Length];
        for (var (i, first) = (0, 0); i < all.Length; first += reaches[i++].Count)
            reaches[i] = all[i].Reach(first, 2 * Skin);
        corners = [.. all.SelectMany(ring => ring.Bends(CornerGap)).Where(Contains)];
        crossings = [.. Crossings().Where(Contains)];
        seen = new int[corners.Length][];
        cost = new float[corners.Length];
        before = new int[corners.Length];
        isDone = new bool[corners.Length];
        detours = new (float, int)[corners.Length];
        isAsked = new bool[corners.Length];
    }

    public bool Contains(Vector2 point)
    {
        if (!outline.Contains(point))
            return false;
        foreach (var cut in cuts)
        {
            if (cut.Contains(point))
                return false;
        }

        return true;
    }

    /// <summary>How far a point lies from the nearest edge; below 0 on the surface.</summary>
    public float Off(Vector2 point)
    {
        var nearest = float.MaxValue;
        foreach (ref readonly var edge in edges.AsSpan())
            nearest = MathF.Min(nearest, Vector2.DistanceSquared(edge.Nearest(point), point));
        return MathF.Sqrt(nearest) * (Contains(point) ? -1 : 1);
    }

    /// <summary>The share of a straight move that is free, 1 for all of it, and the edge that ends it.</summary>
    public float Ray(Vector2 from, Vector2 to, out Vector2 normal)
    {
        normal = default;
        var way = to - from;
        var length = way.Length();
        if (length < 1e-6f)
            return 1;
        var first = 1f;
        var slack = -Skin / length;
        foreach (ref readonly var reach in reaches.AsSpan())
        {
            if (!reach.IsNear(from, to))
                continue;
            foreach (ref readonly var edge in edges.AsSpan(reach.First, reach.Count))
            {
                // Only who comes from the free side is stopped: so nobody sticks to an edge.
                var against = Vector2.Dot(way, edge.Normal);
                if (against >= 0)
                    continue;
                var share = Vector2.Dot(edge.From - from, edge.Normal) / against;
                if (share < slack || share >= first)
                    continue;
                var along = Vector2.Dot(from + way * share - edge.From, edge.Along);
                if (along < -1e-5f || along > edge.Length + 1e-5f)
                    continue;
                (first, normal) = (share, edge.Normal);
            }
        }

        return first >= 1 ? 1 : MathF.Max(0, first - Skin / length);
    }

    /// <summary>The nearest point of the surface; the point itself when it lies on it.</summary>
    public Vector2 Nearest(Vector2 point)
    {
        if (Contains(point))
            return point;
        var (best, distance) = (point, float.MaxValue);
        foreach (ref readonly var edge in edges.AsSpan())
        {
            Try(edge.Nearest(point) + edge.Normal * Skin);
            Try(edge.Inner);
        }

        foreach (var crossing in crossings)
            Try(crossing);
        return best;

        void Try(Vector2 near)
        {
            var away = Vector2.DistanceSquared(near, point);
            if (away < distance && Contains(near))
                (best, distance) = (near, away);
        }
    }

    /// <summary>
    /// Writes the points of the shortest way, ends included. False when it only leads as near to the goal as one can come.
    /// </summary>
    public bool FindWay(Vector2 from, Vector2 to, List<Vector2> points)
    {
        points.Clear();
        points.Add(from);
        if (IsFree(from, to))
        {
            points.Add(to);
            return true;
        }

        var last = Search(from, to);
        var isComplete = last >= 0;
        if (!isComplete)
            (last, to) = ComeNear(from, to);
        var start = points.Count;
        for (; last >= 0; last = before[last])
            points.Insert(start, corners[last]);
        points.Add(to);
        return isComplete;
    }

    private bool IsFree(Vector2 from, Vector2 to) => Ray(from, to, out _) >= 1;

    /// <summary>The corner from which the shortest way goes straight to the goal, or -1.</summary>
    private int Search(Vector2 from, Vector2 to)
    {
        for (var i = 0; i < corners.Length; i++)
        {
            (isDone[i], isAsked[i], before[i]) = (false, false, -1);
            (cost[i], detours[i]) = (Vector2.Distance(from, corners[i]), (float.PositiveInfinity, -1));
        }

        var (last, length) = (-1, float.PositiveInfinity);
        while (true)
        {
            var (next, least) = (-1, length);
            for (var i = 0; i < corners.Length; i++)
            {
                if (isDone[i] || cost[i] >= least)
                    continue;
                var whole = cost[i] + Vector2.Distance(corners[i], to);
                if (whole < least)
                    (next, least) = (i, whole);
            }

            if (next < 0)
                return last;

            // No way is shorter than the straight one, so it is enough to ask whether that is free once its turn comes.
            if (!isAsked[next])
            {
                isAsked[next] = true;
                if (!IsFree(from, corners[next]))
                {
                    (cost[next], before[next]) = detours[next];
                    continue;
                }
            }

            isDone[next] = true;
            if (IsFree(corners[next], to))
            {
                (last, length) = (next, least);
                continue;
            }

            foreach (var other in seen[next] ??= LookAround(next))
            {
                var whole = cost[next] + Vector2.Distance(corners[next], corners[other]);
                if (!isAsked[other] && whole < detours[other].Cost)
                    detours[other] = (whole, next);
                else if (isAsked[other] && whole < cost[other])
                    (cost[other], before[other]) = (whole, next);
            }
        }
    }

    /// <summary>After a search in vain: the reachable point nearest to the goal, and the corner before it.</summary>
    private (int Last, Vector2 Point) ComeNear(Vector2 from, Vector2 to)
    {
        var best = (Last: -1, Point: Stop(from));
        for (var i = 0; i < corners.Length; i++)
        {
            if (!isDone[i])
                continue;
            var point = Stop(corners[i]);
            if (Vector2.DistanceSquared(point, to) < Vector2.DistanceSquared(best.Point, to) - 1e-6f)
                best = (i, point);
        }

        return best;

        Vector2 Stop(Vector2 start) => Vector2.Lerp(start, to, Ray(start, to, out _));
    }

    private List<Vector2> Crossings()
    {
        var found = new List<Vector2>();
        for (var i = 0; i < edges.Length; i++)
        {
            for (var j = 0; j < i; j++)
            {
                ref readonly var a = ref edges[i];
                ref readonly var b = ref edges[j];
                var reach = a.Length + b.Length + Skin;
                if (Vector2.DistanceSquared(a.From, b.From) > reach * reach)
                    continue;
                var turn = Cross(a.Along, b.Along);
                if (MathF.Abs(turn) < 1e-4f)
                    continue;
                var along = Cross(b.From - a.From, b.Along) / turn;
                var alongOther = Cross(b.From - a.From, a.Along) / turn;
                if (along >= 0 && along <= a.Length && alongOther >= 0 && alongOther <= b.Length)
                    found.Add(a.From + a.Along * along + (a.Normal + b.Normal) * Skin);
            }
        }

        return found;
    }

    private int[] LookAround(int from) =>
        [.. Enumerable.Range(0, corners.Length).Where(i => i != from && IsFree(corners[from], corners[i]))];

    /// <summary>Some edges, and the box in which they lie.</summary>
    private readonly record struct Reach(int First, int Count, Vector2 Low, Vector2 High)
    {
        /// <summary>False when a straight move surely misses the box.</summary>
        public bool IsNear(Vector2 from, Vector2 to)
        {
            if (MathF.Max(from.X, to.X) < Low.X || MathF.Min(from.X, to.X) > High.X
                || MathF.Max(from.Y, to.Y) < Low.Y || MathF.Min(from.Y, to.Y) > High.Y)
                return false;
            var (way, half) = (to - from, (High - Low) / 2);
            return MathF.Abs(Cross(way, Low + half - from)) <= MathF.Abs(way.X) * half.Y + MathF.Abs(way.Y) * half.X;
        }
    }

    /// <summary>A closed line with the surface on its left.</summary>
    private sealed class Ring
    {
        private readonly Vector2[] points;
        private readonly Vector2 low, high;

        public Ring(Vector2[] points, bool isHole)
        {
            var area = 0f;
            for (var i = 0; i < points.Length; i++)
                area += Cross(points[i], points[(i + 1) % points.Length]);
            this.points = area < 0 == isHole ? points : [.. points.Reverse()];
            (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            foreach (var point in points)
                (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
        }

        public bool Contains(Vector2 point)
        {
            if (point.X < low.X || point.Y < low.Y || point.X > high.X || point.Y > high.Y)
                return false;
            var isInside = false;
            var a = points[^1];
            foreach (var b in points)
            {
                if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                    isInside = !isInside;
                a = b;
            }

            return isInside;
        }

        public Reach Reach(int first, float gap) => new(first, Edges().Count(), low - new Vector2(gap), high + new Vector2(gap));

        public IEnumerable<Edge> Edges()
        {
            for (var i = 0; i < points.Length; i++)
            {
                var (from, to) = (points[i], points[(i + 1) % points.Length]);
                var length = Vector2.Distance(from, to);
                if (length > 1e-5f)
                    yield return new Edge(from, (to - from) / length, length, NormalOf(to - from), from + Inwards(i, Skin));
            }
        }

        /// <summary>The corners that stand out into the surface, a little way off.</summary>
        public IEnumerable<Vector2> Bends(float gap)
        {
            for (var i = 0; i < points.Length; i++)
            {
                var (before, at, after) = Around(i);
                if (Cross(at - before, after - at) < 0)
                    yield return at + Inwards(i, gap);
            }
        }

        private (Vector2 Before, Vector2 At, Vector2 After) Around(int corner) =>
            (points[(corner + points.Length - 1) % points.Length], points[corner], points[(corner + 1) % points.Length]);

        /// <summary>From a corner onto the surface, so that both its edges are equally far.</summary>
        private Vector2 Inwards(int corner, float gap)
        {
            var (before, at, after) = Around(corner);
            var (a, b) = (NormalOf(at - before), NormalOf(after - at));
            return (a + b) / MathF.Max(0.2f, 1 + Vector2.Dot(a, b)) * gap;
        }
    }

    /// <param name="Inner">A point of the surface beside the first end.</param>
    private readonly record struct Edge(Vector2 From, Vector2 Along, float Length, Vector2 Normal, Vector2 Inner)
    {
        public Vector2 Nearest(Vector2 point) => From + Along * Math.Clamp(Vector2.Dot(point - From, Along), 0, Length);
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    private static Vector2 NormalOf(Vector2 way) =>
        way.LengthSquared() < 1e-10f ? Vector2.Zero : Vector2.Normalize(new Vector2(-way.Y, way.X));
}
