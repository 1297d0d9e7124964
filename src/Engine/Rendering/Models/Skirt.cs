using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Robes, skirts and coat-tails: what hangs from the hips of whoever walks on two legs is cut into panels all round. Each gives
/// way to the knee that comes towards it, trails behind a run, and bulges in a crouch.
/// </summary>
public static class Skirt
{
    public const int Panels = 8;

    /// <summary>Below the hips, in leg lengths: above it cloth sits tight.</summary>
    private const float Waist = 0.12f;

    /// <summary>How far cloth clings inwards to legs that leave it, and gives way at most.</summary>
    private const float Clings = -0.22f, Widest = 0.9f;

    /// <summary>What a degree of flow makes it trail; standing still has a few.</summary>
    private const float Trail = 0.008f, Calm = 8;

    private const float Shortest = 0.6f, Bulge = 0.5f;

    /// <summary>Whoever runs gathers it up: from this flow on, by this share for each further degree.</summary>
    private const float Runs = 25, Gathered = 0.006f, Highest = 0.24f;

    private static readonly Vector2[] Ways =
        [.. Enumerable.Range(0,
            Panels).Select(static i => new Vector2(MathF.Sin(i * MathF.Tau / Panels), MathF.Cos(i * MathF.Tau / Panels)))];

    /// <summary>Gives what hangs below the waist to the panels.</summary>
    public static void Cut(Mesh mesh, Skeleton skeleton)
    {
        var waist = -Waist * Depth(skeleton.Joints);
        foreach (ref var corner in mesh.Vertices.AsSpan())
        {
            if (corner.Bone != (byte)Bone.Hips)
                continue;
            var at = mesh.Origin + new Vector3(corner.X, corner.Y, corner.Z) * mesh.Grain;
            if (at.Y >= waist)
                continue;
            var panel = (int)MathF.Round(MathF.Atan2(at.X, at.Z) / MathF.Tau * Panels);
            corner.Bone = (byte)(Skeleton.BoneCount + (panel + Panels) % Panels);
        }
    }

    /// <summary>Hangs the panels once all bones are where the pose has them.</summary>
    internal static void Hang(ReadOnlySpan<Vector3> joints, Vector3 flow, Span<Matrix4x4> bones)
    {
        var hips = bones[(int)Bone.Hips];
        var depth = Depth(joints);
        if (depth < 0.01f || !Matrix4x4.Invert(hips, out var toHips))
        {
            bones.Slice(Skeleton.BoneCount, Panels).Fill(hips);
            return;
        }

        var right = Lean(joints, bones, toHips, Bone.LegR, depth, out var deepR);
        var left = Lean(joints, bones, toHips, Bone.LegL, depth, out var deepL);
        var shorter = Math.Clamp(MathF.Max(deepR, deepL) / depth, Shortest, 1)
            * (1 - Math.Clamp((flow.X - Runs) * Gathered, 0, Highest));
        var waist = Waist * depth;
        var trail = Math.Clamp((flow.X - Calm) * Trail, -0.3f, 0.6f);
        for (var i = 0; i < Panels; i++)
        {
            var way = Ways[i];
            var along = new Vector2(way.Y, -way.X);
            var push = Math.Clamp(MathF.Max(Vector2.Dot(right, way), Vector2.Dot(left, way)), Clings, Widest);
            // The game's x goes to the right hand.
            var drawn = Vector2.Dot(Vector2.Lerp(left, right, 0.5f + 0.5f * way.X), along);
            var shift = way * (push + (1 - shorter) * Bulge) + along * drawn;
            shift += new Vector2(flow.Y * Trail * 0.6f, -trail * (0.5f - 0.5f * way.Y));
            // Cloth doesn't grow: the further it swings, the higher its hem, and the feet show.
            var length = 1 / MathF.Sqrt(1 + shift.LengthSquared());
            var high = shorter * length;
            shift *= length;
            bones[Skeleton.BoneCount + i] = new Matrix4x4(
                1, 0, 0, 0,
                -shift.X, high, -shift.Y, 0,
                0, 0, 1, 0,
                -shift.X * waist, (high - 1) * waist, -shift.Y * waist, 1) * hips;
        }
    }

    private static float Depth(ReadOnlySpan<Vector3> joints) => joints[(int)Bone.Hips].Y - joints[(int)Bone.FootL].Y;

    /// <summary>How far a leg leaves its place, for each length that it reaches down: the knee leads, the foot helps.</summary>
    private static Vector2 Lean(ReadOnlySpan<Vector3> joints, Span<Matrix4x4> bones, Matrix4x4 toHips, Bone leg, float depth,
        out float deep)
    {
        var knee = Vector3.Transform(bones[(int)leg + 1].Translation, toHips);
        var foot = Vector3.Transform(bones[(int)leg + 2].Translation, toHips);
        deep = -foot.Y;
        var middle = joints[(int)Bone.Hips];
        return Away(knee, joints[(int)leg + 1] - middle) * 0.8f + Away(foot, joints[(int)leg + 2] - middle) * 0.2f;

        Vector2 Away(Vector3 now, Vector3 rest)
        {
            var way = now - rest;
            return new Vector2(way.X, way.Z) / MathF.Max(-now.Y, depth * 0.4f);
        }
    }
}
