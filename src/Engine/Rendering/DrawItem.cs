using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// One thing that a <see cref="WorldRenderer"/> draws: a mesh with its place or the bones that move it, and its colouring. Who
/// shows something keeps its item and changes it.
/// </summary>
public sealed class DrawItem
{
    /// <summary>So far the wind moves leaves and flames.</summary>
    internal const float Gust = 0.2f;

    /// <summary>Lower than any mesh reaches.</summary>
    private const float Everywhere = -1000;

    /// <summary>Runs that aren't drawn, in their order: what has made way, and its shadow with it.</summary>
    private readonly List<(int First, int Count)> gaps = [];

    private Vector4[] rows;

    /// <summary>Of a unit: its bones in this step and in the last one, and those on the way from one to the other.</summary>
    private Vector4[] now, last = [], between = [];
    private Spot spot, lastSpot;
    private int placed = -1;
    private bool isOnItsWay;
    private Matrix4x4 inside; // from the world to a thing without bones
    private readonly Vector3 ownMiddle;

    /// <summary>A thing without bones: it stands still, so that its shadow is kept.</summary>
    public DrawItem(Mesh mesh)
    {
        Mesh = mesh;
        rows = now = new Vector4[3];
        ownMiddle = (mesh.Low + mesh.High) / 2;
        Place(Matrix4x4.Identity);
    }

    /// <summary>A unit. It is drawn more finely where it is large in the picture.</summary>
    public DrawItem(Model model)
    {
        Mesh = model.Plain;
        Fine = model.Fine;
        IsMoving = true;
        rows = now = new Vector4[Skeleton.CarrierCount * 3];
        ownMiddle = (model.Plain.Low + model.Plain.High) / 2;
    }

    public Mesh Mesh { get; }

    public Mesh? Fine { get; }

    /// <summary>A little more that the same bones carry. It throws no shadow.</summary>
    public Mesh? Trim { get; set; }

    /// <summary>The same for all that it has put on.</summary>
    internal List<Mesh> Worn { get; } = [];

    /// <summary>From 0 to 1, how far the newest of that swells and shines.</summary>
    internal float Pride { get; set; }

    /// <summary>Puts some of the <see cref="Model.Things"/> on it, in place of what it wore.</summary>
    internal void Dress(Model model, int[] things)
    {
        Worn.Clear();
        foreach (var thing in things)
        {
            if (model.Worn(thing) is { } shape)
                Worn.Add(shape);
        }
    }

    /// <summary>Carried by bones.</summary>
    public bool IsMoving { get; }

    public int Layer { get; set; }

    public bool CastsShadow { get; set; } = true;

    /// <summary>The run of its mesh that is drawn; all of it where none is given.</summary>
    internal (int First, int Count)? Run { get; init; }

    internal IReadOnlyList<(int First, int Count)> Gaps => gaps;

    /// <summary>Multiplies all colours; alpha makes it see-through, 0 hides it.</summary>
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>Light that is added, alpha its strength: the blink of who is struck.</summary>
    public Colour Flash { get; set; } = Colour.Clear;

    /// <summary>
    /// Whoever must be seen is drawn over bodies that would hide them, with a line of this colour around them.
    /// </summary>
    public Colour Outline { get; set; } = Colour.Clear;

    /// <summary>Nobody hides them, not even others who must be seen. What comes first without an outline is on top: a hat on its head, water around whoever is in it.</summary>
    public bool ComesFirst { get; set; }

    /// <summary>A thin line is drawn around them, also where nobody hides them.</summary>
    public bool StandsOut { get; set; }

    /// <summary>A thin line of this colour sets it off from the ground, the thinner the lower alpha is.</summary>
    public Colour Contour { get; set; } = Colour.Clear;

    /// <summary>
    /// No shadow falls on it, and light comes from beside the eye: one sees its shape, wherever the sun stands.
    /// </summary>
    public bool IsOutOfShade { get; set; }

    /// <summary>Only who comes first shows through it: one wants to see it as well.</summary>
    public bool MayHide { get; set; }

    /// <summary>It stands between the eye and <see cref="View.Opening"/>, and is open there.</summary>
    public bool Opens { get; set; }

    /// <summary>Turns all its colours to shades of this one, as far as alpha says; above 1 they get lighter.</summary>
    public Vector4 Dye { get; set; }

    /// <summary>Only what lies higher than this in its mesh is dyed.</summary>
    public float DyeFrom { get; set; } = Everywhere;

    /// <summary>The ball around it.</summary>
    public Vector3 Middle { get; private set; }

    public float Radius { get; private set; }

    /// <summary>Half the size of the box around it, along the axes of the world.</summary>
    internal Vector3 Half { get; private set; }

    /// <summary>Where it stands on the ground; for who leaps, what lies below them.</summary>
    internal Vector3 Foot { get; private set; }

    /// <summary>How high above that it is just now.</summary>
    internal float High { get; private set; }

    internal float Scale { get; private set; } = 1;

    /// <summary>Grows when a thing without bones is moved, or a part of it makes way.</summary>
    internal int Version { get; private set; }

    internal ReadOnlySpan<Vector4> Rows => rows;

    /// <summary>The same for what it wears: who puts away what they hold keeps their gloves on, and those then follow the forearms.</summary>
    internal ReadOnlySpan<Vector4> RowsOfWorn
    {
        get
        {
            const float gone = 0.9f;
            var own = rows;
            foreach (var hand in (ReadOnlySpan<int>)[(int)Bone.HandR * 3, (int)Bone.HandL * 3])
            {
                if (rows[hand].AsVector3().LengthSquared() + rows[hand + 1].AsVector3().LengthSquared() >= gone * (rows[hand - 3].AsVector3().LengthSquared() + rows[hand - 2].AsVector3().LengthSquared()))
                    continue;
                if (own == rows)
                    rows.CopyTo(own = gloved ??= new Vector4[rows.Length], 0);
                for (var i = 0; i < 3; i++)
                    own[hand + i] = rows[hand + i - 3] with { W = rows[hand + i].W };
            }

            return own;
        }
    }

    private Vector4[]? gloved;

    /// <summary>Puts a thing without bones somewhere.</summary>
    public void Place(Matrix4x4 world)
    {
        Write(0, world);
        PlaceBall(world);
        Matrix4x4.Invert(world, out inside);
        Version++;
    }

    /// <summary>Poses a unit: its bones in its own space, and where it stands.</summary>
    /// <param name="ground">How high the ground is there, if it isn't at its feet.</param>
    public void Place(ReadOnlySpan<Matrix4x4> bones, Matrix4x4 world, float? ground = null)
    {
        if (placed != Time.Frame)
        {
            (now, last, lastSpot, isOnItsWay) = (last.Length == 0 ? new Vector4[now.Length] : last, now, spot, placed == Time.Frame - 1);
            placed = Time.Frame;
        }

        rows = now;
        for (var i = 0; i < bones.Length; i++)
            Write(i * 3, bones[i] * world);
        PlaceBall(world);
        High = MathF.Max(0, Foot.Y - (ground ?? Foot.Y));
        Foot -= new Vector3(0, High, 0);
        spot = new Spot(Middle, Foot, High);
        isOnItsWay &= !Between.IsElsewhere(lastSpot.Foot, Foot);
    }

    /// <summary>Puts a unit on its way from the last step to this one: 1 is where it is now. Who has just come, or was put elsewhere, is there at once.</summary>
    internal void Go(float share)
    {
        if (!IsMoving || placed < 0)
            return;
        (rows, Middle, Foot, High) = (now, spot.Middle, spot.Foot, spot.High);
        if (share >= 1 || !isOnItsWay)
            return;
        if (between.Length == 0)
            between = new Vector4[now.Length];
        Between.Mix(last, now, share, between);
        (rows, Middle) = (between, Vector3.Lerp(lastSpot.Middle, spot.Middle, share));
        (Foot, High) = (Vector3.Lerp(lastSpot.Foot, spot.Foot, share), Maths.Lerp(lastSpot.High, spot.High, share));
    }

    /// <summary>How far it is drawn from where it is in this step, or one of its bones is.</summary>
    internal Vector3 Lag(Bone? bone) => bone is { } one ? PlaceIn(rows, one) - PlaceIn(now, one) : Foot - spot.Foot;

    private static Vector3 PlaceIn(Vector4[] bones, Bone bone) => new(bones[(int)bone * 3].W, bones[(int)bone * 3 + 1].W, bones[(int)bone * 3 + 2].W);

    /// <summary>That run isn't drawn any more.</summary>
    internal void Leave(int first, int count)
    {
        var at = gaps.FindIndex(gap => gap.First > first);
        gaps.Insert(at < 0 ? gaps.Count : at, (first, count));
        Version++;
    }

    /// <summary>That corner isn't drawn now.</summary>
    internal bool Lacks(int corner)
    {
        foreach (var (first, count) in gaps)
        {
            if (corner >= first && corner < first + count)
                return true;
        }

        return false;
    }

    /// <summary>It is drawn again.</summary>
    internal void Return(int first, int count)
    {
        gaps.Remove((first, count));
        Version++;
    }

    /// <summary>That mesh of its own on the graphics card.</summary>
    internal MeshBuffers BuffersOf(Mesh mesh) => mesh.Buffers ??= new MeshBuffers(mesh, !IsMoving);

    /// <summary>
    /// Hands a mesh of its own to the graphics card; of what stands still, only what lies on the inner side of all planes.
    /// </summary>
    /// <param name="mesh">The mesh.</param>
    /// <param name="sides">Those planes.</param>
    /// <param name="eye">What stands still and faces away from it is left out, too.</param>
    /// <returns>How many triangles were drawn.</returns>
    internal int Draw(Mesh mesh, ReadOnlySpan<Vector4> sides, Vector3? eye = null)
    {
        var buffers = BuffersOf(mesh);
        Span<Vector4> own = stackalloc Vector4[IsMoving ? 0 : sides.Length];
        for (var i = 0; i < own.Length; i++)
            own[i] = rows[0] * sides[i].X + rows[1] * sides[i].Y + rows[2] * sides[i].Z + new Vector4(0, 0, 0, sides[i].W);
        eye = eye is { } place && !IsMoving ? Vector3.Transform(place, inside) : null;
        if (Run is { } run)
            return buffers.Draw(own, eye, run.First, run.First + run.Count) / 3;

        var (next, drawn) = (0, 0);
        for (var i = 0; i < gaps.Count; next = gaps[i].First + gaps[i++].Count)
            drawn += buffers.Draw(own, eye, next, gaps[i].First);
        return (drawn + buffers.Draw(own, eye, next, mesh.Triangles.Length)) / 3;
    }

    private void PlaceBall(Matrix4x4 world)
    {
        Foot = world.Translation;
        Middle = Vector3.Transform(ownMiddle, world);
        // A leap or a fall takes a unit out of the box of its stance.
        Scale = MathF.Sqrt(MathF.Max(Row(world, 0), MathF.Max(Row(world, 1), Row(world, 2))));
        Radius = Vector3.Distance(Mesh.Low, Mesh.High) / 2 * Scale * (IsMoving ? 1.5f : 1);
        Half = new Vector3(Radius);
        if (!IsMoving)
        {
            var size = (Mesh.High - Mesh.Low) / 2;
            Half = Vector3.Abs(new Vector3(world.M11, world.M12, world.M13)) * size.X
                + Vector3.Abs(new Vector3(world.M21, world.M22, world.M23)) * size.Y
                + Vector3.Abs(new Vector3(world.M31, world.M32, world.M33)) * size.Z + new Vector3(Gust);
        }

        static float Row(Matrix4x4 m, int i) => m[i, 0] * m[i, 0] + m[i, 1] * m[i, 1] + m[i, 2] * m[i, 2];
    }

    private void Write(int row, Matrix4x4 m)
    {
        rows[row] = new Vector4(m.M11, m.M21, m.M31, m.M41);
        rows[row + 1] = new Vector4(m.M12, m.M22, m.M32, m.M42);
        rows[row + 2] = new Vector4(m.M13, m.M23, m.M33, m.M43);
    }

    private readonly record struct Spot(Vector3 Middle, Vector3 Foot, float High);
}
