using System.Numerics;

namespace Harbour.Engine;

/// <summary>Whoever turns back in a run plants a foot where they were about to go, sinks into that knee, and pushes off from there. Only the picture moves.</summary>
internal struct Plant
{
    /// <summary>From so many radians on a turn is one that leads back, and so fast one runs, in leg lengths a second.</summary>
    private const float Back = 1.6f, Runs = 3;

    /// <summary>So long the foot stands, by the share of it that passes until it does, and in which it lets go.</summary>
    private const float Takes = 0.2f, Comes = 0.15f, Goes = 0.5f;

    /// <summary>In leg lengths: how far ahead it stands, and at most from the hip; how deep one sinks; by which share of the way to it hips stay behind.</summary>
    private const float Ahead = 0.45f, Reach = 1.05f, Deep = 0.28f, Hips = 0.42f;

    /// <summary>The other one is lifted, and swings round.</summary>
    private static readonly Vector3 Swings = new(0.12f, 0.3f, 0.1f);

    private Vector3 at, way, stands;
    private float time, begun;
    private bool isLeft, isBack;

    /// <param name="left">How much of a turn is left, in radians.</param>
    /// <param name="isRunning">By their own feet.</param>
    public void Stand(Pose pose, Skeleton skeleton, Matrix4x4 place, float left, bool isRunning, float now)
    {
        var (seconds, leg) = (now - time, skeleton.Stride * new Vector3(place.M21, place.M22, place.M23).Length());
        if (seconds == 0)
            return;
        var wasBack = isBack;
        isBack = isRunning && MathF.Abs(left) > Back;
        if (isBack && !wasBack && way.Length() > Runs * leg)
            (begun, isLeft, stands) = (now, left > 0, at + Vector3.Normalize(way) * (Ahead * leg));
        (way, time, at) = (seconds is > 0 and < Takes ? (place.Translation - at) with { Y = 0 } / seconds : default, now, place.Translation);
        var gone = (now - begun) / Takes;
        if (gone is < 0 or >= 1 || !isRunning || !Matrix4x4.Invert(place, out var toUnit))
            return;
        var share = Maths.Smooth(MathF.Min(1, MathF.Min((gone + seconds / Takes) / Comes, (1 - gone) / Goes)));
        var (foot, other, side) = isLeft ? (Track.FootL, Track.FootR, -1) : (Track.FootR, Track.FootL, 1);
        var there = (Vector3.Transform(stands, toUnit) - skeleton.Joints[(int)(isLeft ? Bone.FootL : Bone.FootR)]) with { Y = 0 } / skeleton.Stride;
        if (there.Length() is > Reach and var far)
            there *= Reach / far;
        pose[Track.Hips] += (there * Hips - new Vector3(0, Deep, 0)) * share;
        pose[foot] = Vector3.Lerp(pose[foot], there * new Vector3(side, 1, 1), share);
        pose[foot + 1] *= 1 - share;
        pose[other] = Vector3.Lerp(pose[other], Swings, share);
    }
}
