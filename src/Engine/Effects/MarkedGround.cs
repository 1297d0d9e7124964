using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>A corner of marked ground: how far it lies from the edges, below 0 within them.</summary>
/// <param name="Next">From the edge of what is struck next.</param>
/// <param name="Later">From the edge of all that is marked.</param>
/// <param name="Hollow">From what the edge hasn't filled yet: it grows inwards until the blow lands.</param>
/// <param name="Heat">1 in the last moment.</param>
/// <param name="Shared">From the edge of what two marks cover: there lies the edge that each of them has within the other.</param>
[StructLayout(LayoutKind.Sequential)]
internal record struct MarkCorner(Vector3 Position, float Next, float Later, float Hollow, float Heat, float Shared);

/// <summary>
/// The ground that foes have marked. Marks that touch are one area, so what is free is seen as a shape of its own, but each keeps its edge: one sees how many blows come.
/// Distances from the edges are worked out on a grid; pixels only draw the lines between.
/// </summary>
internal sealed class MarkedGround
{
    /// <summary>A cell's side in paces, and how many there are along each side of the ground that one looks at.</summary>
    private const float Cell = 0.2f;
    private const int Cells = 200;

    /// <summary>Above boards and flat stones, and above what is painted there.</summary>
    private const float Lift = 0.08f;

    /// <summary>Shares of a warning's time: it has its full size, and its edge turns white.</summary>
    private const float Grown = 0.1f, White = 0.92f;

    private const float Far = 1000;

    /// <summary>The ground goes on so far beyond where somebody's middle can be. Nothing is marked on water or in the air.</summary>
    private const float Feet = 0.22f;

    private readonly MarkCorner[] grid = new MarkCorner[(Cells + 1) * (Cells + 1)];
    private readonly Corners buffer = new();
    private readonly Vector4[] viewRows = new Vector4[4];
    private Shader? shader;
    private MarkCorner[] corners = new MarkCorner[1024];
    private int count;

    /// <summary>How far the corners of cells lie from the ground, worked out once for each.</summary>
    private readonly Dictionary<(int X, int Z), float> shores = [];
    private Surface? ground;
    private int west, south;
    private Vector3 colour;

    public ReadOnlySpan<MarkCorner> Shown => corners.AsSpan(0, count);

    /// <summary>Collects what is marked now.</summary>
    public void Collect<T>(View view, List<T> players) where T : IPlaysEffect
    {
        count = 0;
        var isEmpty = true;
        foreach (var player in players)
        {
            if (player.Shown is not { IsMark: true } effect || player.Strength <= 0 || (view.Mask >> player.Layer & 1) == 0)
                continue;
            foreach (var layer in effect.Layers)
            {
                if (layer.Kind != EffectKind.Area)
                    continue;
                if (isEmpty)
                    Clear(view);
                isEmpty = false;
                colour = layer.Colour;
                Add(new Mark(layer, player), player.Strength >= 1);
            }
        }

        if (isEmpty)
            return;
        KeepAshore();
        Cut();
    }

    public void Draw(View view, bool isUpsideDown)
    {
        if (count == 0)
            return;
        buffer.Fill(Shown);
        view.Rows(viewRows, isUpsideDown);
        (shader ??= new Shader("marks")).Use();
        Shader.Set(shader.Find("view"), viewRows);
        Shader.Set(shader.Find("colour"), colour);
        buffer.Draw(count / 4);
    }

    public void Free()
    {
        buffer.Free();
        shader?.Free();
    }

    /// <summary>Lays the grid around what one looks at. Its corners never move, so edges don't tremble.</summary>
    private void Clear(View view)
    {
        var ahead = view.Forward;
        var middle = view.Position + ahead * Math.Clamp(-view.Position.Y / MathF.Min(ahead.Y, -0.01f), 0, Cells * Cell / 2);
        (west, south) = ((int)MathF.Floor(middle.X / Cell) - Cells / 2, (int)MathF.Floor(middle.Z / Cell) - Cells / 2);
        Array.Fill(grid, new MarkCorner(default, Far, Far, Far, 0, Far));
    }

    private void Add(in Mark mark, bool isNext)
    {
        var reach = mark.Reach + 2 * Cell;
        var (left, right) = Range(mark.Middle.X, west);
        var (near, far) = Range(mark.Middle.Z, south);
        for (var z = near; z <= far; z++)
        {
            for (var x = left; x <= right; x++)
            {
                ref var corner = ref grid[z * (Cells + 1) + x];
                var edge = mark.From((x + west) * Cell, (z + south) * Cell);
                if (edge < corner.Later)
                    corner.Position = new Vector3(0, mark.Middle.Y + Lift, 0);
                corner.Shared = MathF.Min(corner.Shared, MathF.Max(corner.Later, edge));
                corner.Later = MathF.Min(corner.Later, edge);
                if (!isNext)
                    continue;
                if (edge < corner.Next)
                    corner.Heat = mark.Heat;
                corner.Next = MathF.Min(corner.Next, edge);
                corner.Hollow = MathF.Min(corner.Hollow, edge + mark.Filled);
            }
        }

        (int, int) Range(float at, int first) =>
            (Math.Max(0, (int)MathF.Floor((at - reach) / Cell) - first), Math.Min(Cells, (int)MathF.Ceiling((at + reach) / Cell) - first));
    }

    /// <summary>Marks end where the ground does.</summary>
    private void KeepAshore()
    {
        if (!ReferenceEquals(ground, Ground.Current.Whole))
            shores.Clear();
        ground = Ground.Current.Whole;
        if (ground is null)
            return;
        for (var i = 0; i < grid.Length; i++)
        {
            ref var corner = ref grid[i];
            if (corner.Later >= Far)
                continue;
            var (x, z) = (i % (Cells + 1) + west, i / (Cells + 1) + south);
            if (!shores.TryGetValue((x, z), out var off))
                shores.Add((x, z), off = ground.Off(new Vector2(x, z) * Cell) - Feet);
            (corner.Next, corner.Later, corner.Shared) = (MathF.Max(corner.Next, off), MathF.Max(corner.Later, off), MathF.Max(corner.Shared, off));
        }
    }

    /// <summary>Takes the cells in which something is marked.</summary>
    private void Cut()
    {
        for (var z = 0; z < Cells; z++)
        {
            for (var x = 0; x < Cells; x++)
            {
                var first = z * (Cells + 1) + x;
                var (a, b, c, d) = (grid[first], grid[first + 1], grid[first + Cells + 2], grid[first + Cells + 1]);
                if (MathF.Min(MathF.Min(a.Later, b.Later), MathF.Min(c.Later, d.Later)) > Cell / 2)
                    continue;
                if (count + 4 > corners.Length)
                    Array.Resize(ref corners, corners.Length * 2);
                var high = MathF.Max(MathF.Max(a.Position.Y, b.Position.Y), MathF.Max(c.Position.Y, d.Position.Y));
                Put(a, x, z);
                Put(b, x + 1, z);
                Put(c, x + 1, z + 1);
                Put(d, x, z + 1);

                void Put(MarkCorner corner, int atX, int atZ) => corners[count++] = corner with
                {
                    Position = new Vector3((atX + west) * Cell, corner.Later >= Far ? high : corner.Position.Y, (atZ + south) * Cell),
                };
            }
        }
    }

    /// <summary>One mark on the ground: a circle, a ring with a free middle, a lane or a cone.</summary>
    private readonly struct Mark
    {
        private readonly Vector2 ahead;
        private readonly float wide, length, hole, sin, cos;
        private readonly bool isLane, isCone;

        public Mark(EffectLayer layer, IPlaysEffect player)
        {
            const float pace = 1 / 2.125f;
            var size = player.Spread * pace;
            var share = Math.Clamp(player.Age / layer.Last, 0, 1);
            var grown = Math.Clamp(share / Grown, 0, 1);
            grown = 0.75f + 0.25f * grown * (2 - grown);
            Middle = player.At(layer.Anchor, player.Age);
            ahead = Vector2.Normalize(new Vector2(player.Ahead.X, player.Ahead.Z));
            (isLane, isCone) = (layer.Has(EffectKey.Long), layer.Has(EffectKey.Share));
            wide = (isCone ? size.Y : size.X) * layer.Number(EffectKey.Size, 1) * grown;
            length = isLane ? size.Y * layer.Number(EffectKey.Long) * grown : wide;
            hole = layer.Has(EffectKey.Hole) ? size.Y : 0;
            (sin, cos) = MathF.SinCos(layer.Number(EffectKey.Share) * MathF.PI);
            Heat = share < White ? 0 : 1;
            Filled = share * (isLane ? MathF.Min(wide, length / 2) : isCone ? wide * sin / (1 + sin) : (wide - hole) / (hole > 0 ? 2 : 1));
        }

        public Vector3 Middle { get; }

        public float Heat { get; }

        /// <summary>How far its edge has grown inwards.</summary>
        public float Filled { get; }

        public float Reach => wide + (isLane ? length : 0);

        /// <summary>How far a point lies from its edge.</summary>
        public float From(float x, float z)
        {
            var way = new Vector2(x - Middle.X, z - Middle.Z);
            var (aside, along) = (MathF.Abs(way.X * ahead.Y - way.Y * ahead.X), Vector2.Dot(way, ahead));
            if (isLane)
            {
                var (beside, beyond) = (aside - wide, MathF.Abs(along - length / 2) - length / 2);
                return MathF.Min(MathF.Max(beside, beyond), 0) + new Vector2(MathF.Max(beside, 0), MathF.Max(beyond, 0)).Length();
            }

            var far = way.Length();
            var edge = hole > 0 ? MathF.Max(far - wide, hole - far) : far - wide;
            return isCone ? MathF.Max(edge, aside * cos - along * sin) : edge;
        }
    }

    private sealed class Corners() : QuadBuffer(Unsafe.SizeOf<MarkCorner>())
    {
        public void Fill(ReadOnlySpan<MarkCorner> corners) => Send(corners);

        public void Draw(int quads) => DrawQuads(0, quads);

        protected override void Point(int from)
        {
            const int floats = 0x1406;
            Attribute(0, 3, floats, false, from);
            Attribute(1, 4, floats, false, from + 12);
            Attribute(2, 1, floats, false, from + 28);
        }
    }
}
