using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>A corner of marked ground. Pixels work out how far they lie from the mark's edge.</summary>
/// <param name="Spot">Aside of the mark's place, ahead of it, and how far beyond the edge of the ground.</param>
/// <param name="Shape">See <see cref="MarkedGround"/>: half of its width, its length, half of its free middle, and half of its
/// angle.</param>
/// <param name="Deep">How far its innermost spot lies from its edge: there it begins to fill. A cone does at its tip.</param>
/// <param name="Full">How much of it is filled: all of it when the blow lands.</param>
/// <param name="Flash">1 as the blow lands, then less.</param>
/// <param name="Gold">1 where one is to stay, 2 for what nobody has to leave any more.</param>
[StructLayout(LayoutKind.Sequential)]
internal record struct MarkCorner(Vector3 Position, Vector3 Spot, Vector4 Shape, float Deep, float Full, float Flash, float Gold);

/// <summary>
/// The ground that foes have marked: a shape with an edge of its own for each blow, which fills until it is full, and flashes as
/// the blow lands. All are equally red, golden where one is to stay, and green what has come to nothing, also where they lie over each other: the next to land
/// lies on top and hides what is below. Together they have one edge: what lies within red ground parts nothing. It lies
/// below all bodies.
/// </summary>
internal sealed class MarkedGround
{
    /// <summary>A cell's side in paces: between its corners the edge of the ground is straight.</summary>
    private const float Cell = 0.35f;

    /// <summary>Cells that reach so far beyond its edge may show some of it, or of the ink around it.</summary>
    private const float Beyond = Cell;

    /// <summary>Above boards and flat stones, and above what is painted there; and each so far above the one below it.</summary>
    private const float Lift = 0.19f, Leaf = 0.0015f;

    /// <summary>How long one sees the flash.</summary>
    private const float FlashSeconds = 0.16f;

    /// <summary>
    /// The ground goes on so far beyond where somebody's middle can be. Nothing is marked on water or in the air.
    /// </summary>
    private const float Feet = 0.22f;

    /// <summary>The shader says of each colour of the ground how much of it stays. Numbers of the graphics card.</summary>
    private const int One = 1, SecondColour = 0x88F9, Sum = 0x8006;

    private readonly Corners buffer = new();
    private readonly Vector4[] viewRows = new Vector4[4];
    private readonly List<Mark> marks = [];
    private Shader? shader;
    private MarkCorner[] corners = new MarkCorner[1024];
    private int count;

    /// <summary>How far the corners of cells lie from the ground, worked out once for each.</summary>
    private readonly Dictionary<(int X, int Z), float> shores = [];
    private Surface? ground;
    private Vector3 colour;

    public ReadOnlySpan<MarkCorner> Shown => corners.AsSpan(0, count);

    /// <summary>Collects what is marked now.</summary>
    public void Collect<T>(View view, List<T> players) where T : IPlaysEffect
    {
        count = 0;
        marks.Clear();
        foreach (var player in players)
        {
            if (player.Shown is not { IsMark: true } effect || player.Strength <= 0 || (view.Mask >> player.Layer & 1) == 0)
                continue;
            foreach (var layer in effect.Layers)
            {
                if (layer.Kind != EffectKind.Area)
                    continue;
                colour = layer.Colour;
                var mark = new Mark(layer, player, marks.Count);
                if (!mark.IsOver)
                    marks.Add(mark);
            }
        }

        if (marks.Count == 0)
            return;
        if (!ReferenceEquals(ground, Ground.Current.Whole))
            shores.Clear();
        ground = Ground.Current.Whole;
        marks.Sort();
        for (var i = 0; i < marks.Count; i++)
            Add(marks[i], Lift + (marks.Count - i) * Leaf);
    }

    public void Draw(View view, bool isUpsideDown)
    {
        if (count == 0)
            return;
        buffer.Fill(Shown);
        view.Rows(viewRows, isUpsideDown);
        Rlgl.SetBlendFactors(One, SecondColour, Sum);
        Rlgl.SetBlendMode(BlendMode.Custom); // this ends the library's own batch, and with it any shader
        (shader ??= new Shader("marks")).Use();
        Shader.Set(shader.Find("view"), viewRows);
        Rlgl.EnableDepthMask(); // what lies below isn't seen through it
        foreach (var below in (ReadOnlySpan<float>)[0, marks.Count * Leaf]) // first all but the edges, then those, below all of it
        {
            Shader.Set(shader.Find("colour"), new Vector4(colour, below));
            buffer.Draw(count / 4);
        }

        Rlgl.DisableDepthMask();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
    }

    public void Free()
    {
        buffer.Free();
        shader?.Free();
    }

    /// <summary>Lays it on the ground, cell by cell. Corners of cells never move, so edges don't tremble.</summary>
    private void Add(in Mark mark, float high)
    {
        var (low, far) = (mark.Bounds.Low - new Vector2(Beyond), mark.Bounds.High + new Vector2(Beyond));
        for (var z = (int)MathF.Floor(low.Y / Cell); z * Cell < far.Y; z++)
        {
            for (var x = (int)MathF.Floor(low.X / Cell); x * Cell < far.X; x++)
            {
                if (!mark.Touches((x + 0.5f) * Cell, (z + 0.5f) * Cell, Beyond))
                    continue;
                if (count + 4 > corners.Length)
                    Array.Resize(ref corners, corners.Length * 2);
                corners[count++] = At(mark, x, z);
                corners[count++] = At(mark, x + 1, z);
                corners[count++] = At(mark, x + 1, z + 1);
                corners[count++] = At(mark, x, z + 1);
            }
        }

        MarkCorner At(in Mark mark, int x, int z) => mark.Corner(new Vector3(x * Cell, high, z * Cell), OffShore(x, z));
    }

    private float OffShore(int x, int z)
    {
        if (ground is null)
            return float.MinValue;
        if (!shores.TryGetValue((x, z), out var off))
            shores.Add((x, z), off = ground.Off(new Vector2(x, z) * Cell) - Feet);
        return off;
    }

    /// <summary>
    /// One mark on the ground: a circle, a ring with a free middle, a lane or a cone. The next to land comes first.
    /// </summary>
    private readonly struct Mark : IComparable<Mark>
    {
        private readonly Vector3 middle;
        private readonly Vector2 ahead;
        private readonly float wide, length, deep, full, flash, gold;
        private readonly Vector4 shape;
        private readonly int number;

        public Mark(EffectLayer layer, IPlaysEffect player, int number)
        {
            const float pace = 1 / 2.125f;
            var size = player.Spread * pace;
            middle = player.At(layer.Anchor, player.Age);
            ahead = Vector2.Normalize(new Vector2(player.Ahead.X, player.Ahead.Z));
            var (isLane, isCone) = (layer.Has(EffectKey.Long), layer.Has(EffectKey.Share));
            wide = (isCone ? size.Y : size.X) * layer.Number(EffectKey.Size, 1);
            length = isLane ? size.Y * layer.Number(EffectKey.Long) : 0;
            var (hole, angle) = (layer.Has(EffectKey.Hole) ? size.Y : 0, layer.Number(EffectKey.Share) * MathF.PI);
            shape = new Vector4(wide, length, hole, angle);
            deep = isLane ? MathF.Min(wide, length / 2) : hole > 0 ? (wide - hole) / 2 : wide;
            full = Math.Clamp(player.Age / layer.Last, 0, 1);
            flash = player.Until < float.MaxValue ? 1 - (player.Age - player.Until) / FlashSeconds : 0;
            gold = player.Tint is not { } tint ? 0 : tint == EffectPlayer.Free ? 2 : 1;
            this.number = number;
        }

        /// <summary>Its blow has landed, and has been seen to.</summary>
        public bool IsOver => flash < 0;

        /// <summary>From one corner to the other, as x and z.</summary>
        public (Vector2 Low, Vector2 High) Bounds
        {
            get
            {
                var (from, to) = (new Vector2(middle.X, middle.Z), new Vector2(middle.X, middle.Z) + ahead * length);
                return (Vector2.Min(from, to) - new Vector2(wide), Vector2.Max(from, to) + new Vector2(wide));
            }
        }

        /// <summary>A cell around this place may show some of it, or of what lies so far beyond it.</summary>
        public bool Touches(float x, float z, float beyond)
        {
            var spot = Spot(x, z);
            return length > 0 ? MathF.Abs(spot.X) < wide + beyond && spot.Y > -beyond && spot.Y < length + beyond
                : spot.Length() < wide + beyond && spot.Length() > shape.Z - beyond;
        }

        public MarkCorner Corner(Vector3 place, float off) =>
            new(place with { Y = middle.Y + place.Y }, new Vector3(Spot(place.X, place.Z), off), shape, deep, full, flash, gold);

        public int CompareTo(Mark other) => full == other.full ? number.CompareTo(other.number) : other.full.CompareTo(full);

        private Vector2 Spot(float x, float z)
        {
            var way = new Vector2(x - middle.X, z - middle.Z);
            return new Vector2(way.X * ahead.Y - way.Y * ahead.X, Vector2.Dot(way, ahead));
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
            Attribute(1, 3, floats, false, from + 12);
            Attribute(2, 4, floats, false, from + 24);
            Attribute(3, 4, floats, false, from + 40);
        }
    }
}
