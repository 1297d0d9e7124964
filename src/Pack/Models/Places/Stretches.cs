using System.Numerics;

namespace Harbour.Pack;

/// <summary>Straight stretches on the ground. Each square of the ground knows which of them may be the nearest.</summary>
internal sealed class Stretches
{
    private const float Size = 4;
    private const float Margin = 30;

    private readonly (Vector2 From, Vector2 To)[] all;
    private readonly (Vector2 From, Vector2 To)[][] squares = [];
    private readonly Vector2 low;
    private readonly int across;
    private readonly int deep;

    public Stretches(IEnumerable<(Vector2 From, Vector2 To)> stretches)
    {
        all = [.. stretches];
        if (all.Length == 0)
            return;
        low = all.Select(stretch => Vector2.Min(stretch.From, stretch.To)).Aggregate(Vector2.Min) - new Vector2(Margin);
        var size = (all.Select(stretch => Vector2.Max(stretch.From, stretch.To)).Aggregate(Vector2.Max)
            + new Vector2(Margin) - low) / Size;
        (across, deep) = ((int)size.X + 1, (int)size.Y + 1);
        squares = new (Vector2, Vector2)[across * deep][];
        for (var i = 0; i < squares.Length; i++)
        {
            var middle = low + new Vector2(i % across + 0.5f, i / across + 0.5f) * Size;
            var reach = Nearest(all, middle) + Size * 1.42f; // what is further from the middle can't be the nearest anywhere here
            squares[i] = Array.FindAll(all, stretch => Distance(middle, stretch.From, stretch.To) <= reach);
        }
    }

    /// <summary>Distance from a stretch between two points.</summary>
    public static float Distance(Vector2 point, Vector2 from, Vector2 to)
    {
        var way = to - from;
        var rest = point - from;
        var length = way.LengthSquared();
        return (length == 0 ? rest : rest - way * Math.Clamp(Vector2.Dot(rest, way) / length, 0, 1)).Length();
    }

    /// <summary>Distance from the nearest; very far when there are none.</summary>
    public float Distance(Vector2 point) => Nearest(SquareOf(point) is var square and >= 0 ? squares[square] : all, point);

    /// <summary>Number of the square that holds a point, or -1 beyond them.</summary>
    public int SquareOf(Vector2 point)
    {
        var at = (point - low) / Size;
        return at.X >= 0 && at.Y >= 0 && at.X < across && at.Y < deep ? (int)at.Y * across + (int)at.X : -1;
    }

    /// <summary>The middle of a square when none of the stretches may touch it.</summary>
    public Vector2? MiddleIfEmpty(int square)
    {
        var middle = low + new Vector2(square % across + 0.5f, square / across + 0.5f) * Size;
        return Nearest(squares[square], middle) > Size * 0.71f ? middle : null;
    }

    public int SquareCount => squares.Length;

    private static float Nearest((Vector2 From, Vector2 To)[] stretches, Vector2 point)
    {
        var best = 1e9f;
        foreach (var (from, to) in stretches)
            best = MathF.Min(best, Distance(point, from, to));
        return best;
    }
}

/// <summary>A closed line on the ground.</summary>
internal sealed class Edge
{
    private readonly Stretches stretches;
    private readonly bool?[] isInside;

    public Edge(Vector2[] points)
    {
        Points = points;
        stretches = new Stretches(points.Zip([.. points.Skip(1), points[0]]));
        isInside = new bool?[stretches.SquareCount];
        for (var i = 0; i < isInside.Length; i++)
            isInside[i] = stretches.MiddleIfEmpty(i) is { } middle ? Holds(middle) : null;
    }

    public Vector2[] Points { get; }

    /// <summary>Distance from the line; below 0 within it.</summary>
    public float Distance(Vector2 point)
    {
        var square = stretches.SquareOf(point);
        var isWithin = square < 0 ? Holds(point) : isInside[square] ?? Holds(point);
        var distance = stretches.Distance(point);
        return isWithin ? -distance : distance;
    }

    private bool Holds(Vector2 point)
    {
        var inside = false;
        var from = Points[^1];
        foreach (var to in Points)
        {
            if (to.Y > point.Y != from.Y > point.Y && point.X < (from.X - to.X) * (point.Y - to.Y) / (from.Y - to.Y) + to.X)
                inside = !inside;
            from = to;
        }

        return inside;
    }
}
