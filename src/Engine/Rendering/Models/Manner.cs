using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// What somebody does beside what they are doing: a gesture over the present pose, and a look at somebody. Only the picture shows it; for
/// the rules hands stay where they are.
/// </summary>
internal sealed class Manner
{
    private const float In = 0.14f, Out = 0.3f, Break = 0.1f, Quick = 0.04f;

    /// <summary>How far a head turns aside and up or down, and when it no longer tries. Radians.</summary>
    private const float Aside = 1.05f, Up = 0.4f, Behind = 2.2f;

    /// <summary>How soon eyes are where they want to be.</summary>
    private const float Haste = 7;

    private readonly Pose pose = new(), gesture = new();
    private PoseClip? clip;
    private float start, time, restsAt = float.PositiveInfinity;
    private bool isQuick;
    private Vector2 turn;

    /// <summary>What one looks at; null is straight ahead.</summary>
    public Vector3? Gaze { get; set; }

    /// <summary>A gesture is being made.</summary>
    public bool IsActing(float now) => clip is not null && now - start < clip.Length && now < restsAt;

    /// <param name="quick">Sudden, and from the hips up: the feet go on with what they do.</param>
    public void Act(PoseClip what, float now, bool quick = false) => (clip, start, restsAt, isQuick) = (what, now, float.PositiveInfinity, quick);

    /// <summary>Breaks the gesture off, at once but without a jump.</summary>
    public void Rest(float now, string? only = null)
    {
        if (only is null || clip?.Name == only)
            restsAt = Math.Min(restsAt, now + Break);
    }

    /// <summary>Puts gesture and look over the bones.</summary>
    public void Show(Skeleton skeleton, Pose own, Span<Matrix4x4> bones, Matrix4x4 place, float now)
    {
        if (clip is not null && IsActing(now))
        {
            var age = now - start;
            clip.Sample(age, gesture);
            if (isQuick)
                own.Tracks[(int)Track.FootR..((int)Track.ToeL + 1)].CopyTo(gesture.Tracks[(int)Track.FootR..]);
            pose.CopyFrom(own);
            var share = Math.Clamp(MathF.Min(MathF.Min(age / (isQuick ? Quick : In), (clip.Length - age) / Out), (restsAt - now) / Break), 0, 1);
            pose.Approach(gesture, share * share * (3 - 2 * share));
            skeleton.Solve(pose, bones);
        }

        Look(bones, place, Math.Clamp(now - time, 0, 0.1f));
        time = now;
    }

    private void Look(Span<Matrix4x4> bones, Matrix4x4 place, float seconds)
    {
        var neck = bones[(int)Bone.Head].Translation;
        var goal = Vector2.Zero;
        if (Gaze is { } there && Matrix4x4.Invert(place, out var toUnit))
        {
            var way = Vector3.Transform(there, toUnit) - neck;
            var aside = MathF.Atan2(way.X, way.Z);
            if (MathF.Abs(aside) < Behind)
                goal = new Vector2(Math.Clamp(aside, -Aside, Aside), Math.Clamp(MathF.Atan2(way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z)), -Up, Up));
        }

        turn += (goal - turn) * (1 - MathF.Exp(-Haste * seconds));
        if (turn.LengthSquared() < 1e-5f)
            return;
        var look = Matrix4x4.CreateTranslation(-neck) * Matrix4x4.CreateRotationX(-turn.Y) * Matrix4x4.CreateRotationY(turn.X) * Matrix4x4.CreateTranslation(neck);
        bones[(int)Bone.Head] *= look;
        bones[(int)Bone.Hair] *= look;
    }
}
