using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Capes and long hair: what hangs from the shoulders or the head of whoever walks on two legs is cut across into rows. Each goes on from the one above it
/// and bends a little further, so that nothing has a hinge or is stiff, and what moves the body runs down to the end.
/// </summary>
public static class Cape
{
    /// <summary>So many carriers they have, and where these begin.</summary>
    public const int Rows = OfCloth + OfHair, First = Skeleton.BoneCount + Skirt.Panels;

    private const int OfCloth = 6, OfHair = 5, Hair = First + OfCloth;

    /// <summary>From one row to the next, in leg lengths.</summary>
    private const float Step = 0.34f;

    /// <summary>So much of its flow each has where it begins and at its end, to the back and aside.</summary>
    private const float Top = 0.5f, Hem = 1.2f, TopAside = 0.3f, HemAside = 0.85f;

    /// <summary>It streams behind a body, and is never thrown over its head: so many degrees it nears, and this is how far it goes freely.</summary>
    private const float Highest = 100, Freely = 45;

    /// <summary>Cloth lies on back, hips, knees and heels, and never goes through them: so thick they are, in leg lengths.</summary>
    private const float Thick = 0.5f, ThickLeg = 0.35f;

    private static readonly Bone[] Under = [Bone.Hips, Bone.ShinR, Bone.ShinL, Bone.FootR, Bone.FootL];

    /// <summary>The bone from which what this carries hangs, or null.</summary>
    public static Bone? BoneOf(int carrier) => carrier is < First or >= First + Rows ? null : carrier < Hair ? Bone.Cape : Bone.Hair;

    /// <summary>The rows that go along with a head.</summary>
    internal static Span<Matrix4x4> HairOf(Span<Matrix4x4> carriers) => carriers.Length < Skeleton.CarrierCount ? [] : carriers.Slice(Hair, OfHair);

    /// <summary>Gives what hangs to the rows.</summary>
    public static void Cut(Mesh mesh, Skeleton skeleton)
    {
        var step = Step * skeleton.Stride;
        foreach (ref var corner in mesh.Vertices.AsSpan())
        {
            var (first, rows) = (Bone)corner.Bone switch { Bone.Cape => (First, OfCloth), Bone.Hair => (Hair, OfHair), _ => default };
            if (rows > 0)
                corner.Bone = (byte)(first + Math.Clamp((int)MathF.Round(-(mesh.Origin.Y + corner.Y * mesh.Grain) / step), 0, rows - 1));
        }
    }

    /// <summary>Hangs the rows once all bones are where the pose has them.</summary>
    /// <param name="flow">As poses have it: degrees to the back and aside, and by how many more the end still trails.</param>
    internal static void Hang(Skeleton skeleton, Vector3 flow, Span<Matrix4x4> bones)
    {
        Hang(skeleton.Stride, flow, flow.X, bones, Bone.Cape, bones.Slice(First, OfCloth));
        Hang(skeleton.Stride, flow, flow.X * Skeleton.HairFlow, bones, Bone.Hair, bones.Slice(Hair, OfHair));
    }

    /// <param name="own">By how many degrees the bone itself trails.</param>
    private static void Hang(float leg, Vector3 flow, float own, ReadOnlySpan<Matrix4x4> bones, Bone from, Span<Matrix4x4> rows)
    {
        var (step, top) = (Step * leg, bones[(int)from]);
        var place = Matrix4x4.Transpose(Skeleton.Turned(new Vector3(own, 0, flow.Y))) * top with { Translation = default };
        var at = top.Translation;
        for (var row = 0; row < rows.Length; row++)
        {
            var share = row / (rows.Length - 1f);
            var back = Softly(flow.X * Maths.Lerp(Top, Hem, share) + flow.Z * share);
            var turned = Skeleton.Turned(new Vector3(back, 0, flow.Y * Maths.Lerp(TopAside, HemAside, share))) * place;
            if (row > 0)
            {
                var way = Vector3.TransformNormal(new Vector3(0, -step, 0), turned);
                var free = from == Bone.Cape ? Vector3.Normalize(Outside(at + way, leg, bones) - at) * way.Length() : way;
                if (Vector3.Cross(way, free) is var axis && axis.Length() is > 1e-6f and var across)
                    turned *= Matrix4x4.CreateFromAxisAngle(axis / across, MathF.Atan2(across, Vector3.Dot(way, free)));
                at += free;
            }

            turned.Translation = at + Vector3.TransformNormal(new Vector3(0, step * row, 0), turned);
            rows[row] = turned;
        }
    }

    /// <summary>Where this is, or would be behind the body.</summary>
    private static Vector3 Outside(Vector3 at, float leg, ReadOnlySpan<Matrix4x4> bones)
    {
        var hips = bones[(int)Bone.Hips];
        var back = -Vector3.Normalize(new Vector3(hips.M31, hips.M32, hips.M33));
        Clear((bones[(int)Bone.Chest].Translation + bones[(int)Bone.Head].Translation) / 2, leg * Thick);
        foreach (var bone in Under)
            Clear(bones[(int)bone].Translation, leg * (bone == Bone.Hips ? Thick : ThickLeg));
        return at;

        void Clear(Vector3 middle, float thick)
        {
            var off = at - middle;
            var (along, within) = (Vector3.Dot(off, back), thick * thick - off.LengthSquared());
            if (within > 0)
                at += back * (MathF.Sqrt(along * along + within) - along);
        }
    }

    private static float Softly(float degrees) =>
        degrees <= Freely ? degrees : Freely + (Highest - Freely) * (1 - MathF.Exp((Freely - degrees) / (Highest - Freely)));
}
