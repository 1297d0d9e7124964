using System.Numerics;
using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>
/// Gathers quads into few batches. A quad may join an earlier batch of its texture as long as it overlaps nothing that was
/// drawn since: a list of rows becomes one batch of plates and one of letters.
/// </summary>
internal sealed class BatchBuilder
{
    /// <summary>Queue numbers leave room between batches for what stands directly before or behind a widget.</summary>
    public const int QueueStep = 10;

    private const int LookBack = 6;

    /// <summary>Beyond this distance from its panel a widget is parked, and not drawn.</summary>
    private const float Parked = 5000;

    /// <summary>
    /// Only needed between <see cref="Begin"/> and <see cref="End"/>, and large: all panels share them, one after the other.
    /// </summary>
    private static readonly List<OpenBatch> Open = [];

    private readonly List<Batch> batches = [];
    private readonly List<(Widget Widget, int Batch)> owners = [];
    private int used;

    public QuadList Quads { get; } = new();

    public IReadOnlyList<Batch> Batches => batches;

    public void Begin()
    {
        used = 0;
        owners.Clear();
    }

    /// <summary>Adds a widget's quads, moved into the panel's space.</summary>
    public void Add(QuadList from, in Matrix4x4 way, float alpha, Widget widget)
    {
        var isStraight = MathF.Abs(MathF.Abs(way.M11) - 1) < 1e-3f && MathF.Abs(way.M22 - 1) < 1e-3f
            && MathF.Abs(way.M12) < 1e-4f && MathF.Abs(way.M21) < 1e-4f;
        var flat = new Matrix3x2(way.M11, way.M12, way.M21, way.M22, way.M41, way.M42);
        var last = 0;
        for (var s = 0; s < from.Stretches.Count; s++)
        {
            var stretch = from.Stretches[s];
            var corners = from.Corners.Slice(stretch.First * 4, stretch.Count * 4);
            var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            foreach (ref readonly var corner in corners)
            {
                var point = Vector2.Transform(new Vector2(corner.Position.X, corner.Position.Y), flat);
                (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
            }

            if (!(min.X < Parked && min.Y < Parked && max.X > -Parked && max.Y > -Parked))
                continue;
            last = Choose(stretch.Texture, min, max, widget.StandsAlone);
            var batch = Open[last];
            batch.Cover(min, max);
            var to = batch.Quads.Add(stretch.Texture, stretch.Count);
            for (var i = 0; i < corners.Length; i++)
            {
                to[i] = corners[i];
                to[i].Position = Vector3.Transform(corners[i].Position, way);
                if (alpha < 1)
                    to[i].Colour = corners[i].Colour.Fade(alpha);
                if (!isStraight)
                    to[i].Look.Snap = 0;
            }
        }

        owners.Add((widget, last));
    }

    /// <summary>Lays the batches one after the other.</summary>
    public void End()
    {
        Quads.Clear();
        batches.Clear();
        for (var i = 0; i < used; i++)
        {
            var batch = Open[i];
            var first = Quads.Count;
            batch.Quads.Corners.CopyTo(Quads.Add(batch.Texture!, batch.Quads.Count));
            batches.Add(new Batch(batch.Texture!, first, batch.Quads.Count, 0));
            batch.End();
        }
    }

    public void Number(int queue)
    {
        if (batches.Count == 0 || batches[0].Queue == queue)
            return;
        for (var i = 0; i < batches.Count; i++)
            batches[i] = batches[i] with { Queue = queue + i * QueueStep };
        foreach (var (widget, batch) in owners)
            widget.RenderQueue = queue + batch * QueueStep;
    }

    private int Choose(Texture texture, Vector2 min, Vector2 max, bool alone)
    {
        for (var i = used - 1; !alone && i >= Math.Max(0, used - LookBack); i--)
        {
            if (Open[i].IsClosed)
                break;
            if (ReferenceEquals(Open[i].Texture, texture))
                return i;
            if (Open[i].Overlaps(min, max))
                break;
        }

        if (used == Open.Count)
            Open.Add(new OpenBatch());
        Open[used].Begin(texture, alone);
        return used++;
    }

    /// <summary>A batch that still grows, and what it covers: exactly, and as a coarse map that answers most questions.</summary>
    private sealed class OpenBatch
    {
        private const float Cell = 8;
        private const int Rows = 512;
        private const int Columns = 192;
        private const int Words = Columns / 64;

        private readonly ulong[] map = new ulong[Rows * Words];
        private readonly List<Vector4> areas = [];

        public QuadList Quads { get; } = new();

        public Texture? Texture { get; private set; }

        /// <summary>Nothing joins it, and nothing passes it.</summary>
        public bool IsClosed { get; private set; }

        public void Begin(Texture texture, bool closed)
        {
            (Texture, IsClosed) = (texture, closed);
            Quads.Clear();
            areas.Clear();
            Array.Clear(map);
        }

        /// <summary>Keeps its room, but no texture.</summary>
        public void End()
        {
            Texture = null;
            Quads.Clear();
        }

        public void Cover(Vector2 min, Vector2 max)
        {
            areas.Add(new Vector4(min, max.X, max.Y));
            Touch(min, max, mark: true);
        }

        public bool Overlaps(Vector2 min, Vector2 max)
        {
            if (!Touch(min, max, mark: false))
                return false;
            foreach (ref readonly var area in CollectionsMarshal.AsSpan(areas))
            {
                if (area.X < max.X && area.Y < max.Y && area.Z > min.X && area.W > min.Y)
                    return true;
            }

            return false;
        }

        /// <summary>Marks cells of the map, or tells whether one is marked. The map repeats, so it may report too much.</summary>
        private bool Touch(Vector2 min, Vector2 max, bool mark)
        {
            var (left, right) = CellsOf(min.X, max.X, Columns);
            var (low, high) = CellsOf(min.Y, max.Y, Rows);
            Span<ulong> bits = stackalloc ulong[Words];
            for (var x = left; x <= right; x++)
            {
                var column = x % Columns;
                bits[column >> 6] |= 1UL << (column & 63);
            }

            for (var y = low; y <= high; y++)
            {
                var row = map.AsSpan(y % Rows * Words, Words);
                for (var w = 0; w < Words; w++)
                {
                    if (mark)
                        row[w] |= bits[w];
                    else if ((row[w] & bits[w]) != 0)
                        return true;
                }
            }

            return false;
        }

        /// <summary>First and last cell along an axis, never negative, at most one round.</summary>
        private static (int First, int Last) CellsOf(float from, float to, int round)
        {
            var first = (int)MathF.Floor(from / Cell);
            var count = Math.Min((int)MathF.Floor(to / Cell) - first, round - 1);
            first = (first % round + round) % round;
            return (first, first + count);
        }
    }
}
