using System.Numerics;

namespace Harbour.Engine;

/// <summary>A thing that nobody needs any more: it drops where it is, comes to rest on one of its sides, and lies there until nobody looks. Who runs into it kicks it along, the further the smaller it is. Only the picture knows of it.</summary>
internal sealed class Leftover
{
    private const float Gravity = 16, Hops = 2.4f, Slides = 2.2f, Weight = 0.35f;

    /// <summary>It springs up once more from the ground, by this share of how high it fell, for so long; and it tips over in so long at least.</summary>
    private const float Springs = 0.12f, SpringSeconds = 0.24f, Tips = 0.25f;

    /// <summary>What hangs lower over the ground than this, and leans less, stands there; all else comes to lie, and how flat it is on a side counts for so much. One walks over what is as flat as this.</summary>
    private const float Stands = 0.2f, Upright = 0.98f, Low = 2.5f, Flat = 0.16f;

    /// <summary>It lies on top of any boards.</summary>
    private const float Boards = 0.1f;

    private static readonly Vector3[] Sides = [Vector3.UnitY, -Vector3.UnitY, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    private readonly Model model;
    private readonly Vector3 scale, half;
    private Vector3 from, way, eye;
    private Quaternion turned, rests;
    private float begun, falls, drop, high;

    public Leftover(Model model, Matrix4x4 place, Vector3 eye)
    {
        Matrix4x4.Decompose(place, out scale, out turned, out var at);
        (this.model, this.eye) = (model, eye);
        half = (model.Plain.High - model.Plain.Low) / 2 * scale;
        Middle = from = at + Vector3.Transform(Centre, turned);
        var isUp = Vector3.Transform(Vector3.UnitY, turned).Y > Upright && Over(from, half.Y) < Stands;
        rests = isUp ? turned : Lying();
        Fall(default, 0);
    }

    /// <summary>Its middle, as one sees it now.</summary>
    public Vector3 Middle { get; private set; }

    private Vector3 Centre => (model.Plain.High + model.Plain.Low) / 2 * scale;

    /// <summary>How far it reaches up from its middle once it lies.</summary>
    private float Rise => MathF.Abs(Vector3.Dot(half, Vector3.Abs(Vector3.Transform(Vector3.UnitY, Quaternion.Inverse(rests)))));

    /// <summary>Nobody sees it any more, or looks at another picture.</summary>
    public bool IsGone(Vector3 seenFrom, float cut)
    {
        (var before, eye) = (eye, seenFrom);
        return Vector3.Distance(before, seenFrom) > cut || !Camera.Shows(Middle, half.Length());
    }

    /// <returns>Where it is to be drawn.</returns>
    public Matrix4x4 Place()
    {
        var gone = Time.Seconds - begun;
        if (gone > falls + SpringSeconds)
            GiveWay();
        var share = falls > 0 ? Math.Clamp(gone / falls, 0, 1) : 1;
        var springs = (high + MathF.Max(drop, 0)) * Springs * MathF.Sin(MathF.PI * Math.Clamp((gone - falls) / SpringSeconds, 0, 1));
        Middle = from + way * share + Vector3.UnitY * (high * Maths.Thrown(share) - drop * share * share + springs);
        var turn = Quaternion.Slerp(turned, rests, Maths.Smooth(share));
        return Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(Middle - Vector3.Transform(Centre, turn));
    }

    /// <summary>Nobody stands in it.</summary>
    private void GiveWay()
    {
        if (2 * Rise < Flat)
            return;
        foreach (var body in Scenery.Current.Models)
        {
            if (!body.HasWeight || body.Model.Alive() is not { } looks || (Middle - body.Foot) with { Y = 0 } is var off && off.Length() > looks.Girth * body.Object.WorldScale.X + MathF.Min(half.X, half.Z))
                continue;
            (from, turned) = (Middle, rests);
            Fall(off.LengthSquared() > 0.001f ? Vector3.Normalize(off) : Vector3.UnitX, Weight / (Weight + half.Length()));
            return;
        }
    }

    /// <param name="kicked">That way, and so hard.</param>
    private void Fall(Vector3 kicked, float hard)
    {
        (begun, way, high) = (Time.Seconds, kicked * (Slides * hard), Hops * hard * hard);
        drop = Over(from + way, Rise) is var over && (hard > 0 || over > Stands) ? over : 0;
        falls = MathF.Max(MathF.Sqrt(2 * MathF.Max(drop, 0) / Gravity), 2 * MathF.Sqrt(2 * high / Gravity));
        if (turned != rests)
            falls = MathF.Max(falls, Tips);
    }

    private static float Over(Vector3 middle, float rise) => Navigation.Surface is { } ground ? middle.Y - rise - Boards - ground.HeightAt(middle) : 0;

    /// <summary>On the side that is nearly below it, and rather flat than on an edge or its tip.</summary>
    private Quaternion Lying()
    {
        var widest = MathF.Max(half.X, MathF.Max(half.Y, half.Z));
        var up = Sides.MaxBy(side => Vector3.Transform(side, turned).Y - Low * Vector3.Dot(half, Vector3.Abs(side)) / widest);
        var now = Vector3.Transform(up, turned);
        var axis = Vector3.Cross(now, Vector3.UnitY);
        var turn = MathF.Acos(Math.Clamp(now.Y, -1, 1));
        return axis.LengthSquared() < 1e-6f ? turned : Quaternion.Normalize(Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), turn) * turned);
    }
}
