using System.Numerics;

namespace Harbour.Engine;

/// <summary>How a body of any build sits down where it stood, beaten and dazed, with its face to whoever watches.</summary>
public static class Seat
{
    private const float Reels = 0.1f, Down = 0.8f, Bounces = 0.95f, Nods = 1.3f, Rests = 1.9f;

    /// <summary>Degrees.</summary>
    private const float Whirls = 720;

    /// <summary>
    /// As a share of its height, a beast's head is so far ahead; it leans back by so many degrees, or one wouldn't see its face.
    /// </summary>
    private const float Ahead = 0.4f, Rears = -16, Holds = 0.6f;

    /// <summary>
    /// The blow bends it back by so many degrees and lifts it off its feet; its eyes are pressed together, and its mouth is open.
    /// </summary>
    private const float Recoils = -16, Lifted = 0.2f;

    /// <summary>
    /// Whoever is taller than this folds over the blow by so many degrees: seen from below, their face would be gone.
    /// </summary>
    private const float Tall = 1.3f, Folds = 22;
    private static readonly Vector3 Struck = new(0.85f, 14, 1), Dazed = new(0.6f, 14, 0.4f);
    private const float Nodding = 10;

    /// <summary>Where hands hang, and how much of the way they go there.</summary>
    private static readonly Vector3 Limp = new(0.4f, -0.6f, 0.35f);
    private const float Weary = 0.75f;

    /// <summary>
    /// Whoever touches the ground with less than this share of their height stands on one leg; the ground begins so low.
    /// </summary>
    private const float Narrow = 0.12f, Ground = 0.06f;

    /// <summary>It is struck, reels, and drops on its seat; then the head sinks.</summary>
    /// <param name="bows">Whose eyes lie behind a rim or a barrel bows by so many degrees as the blow meets them: bent back, they
    /// would have no face.</param>
    public static PoseClip FallOf(Model body, float? bows = null)
    {
        var (isOnOneLeg, isBeast) = (IsOnOneLeg(body), LooksAhead(body));
        var leansBack = isBeast ? Rears : 0;
        var stands = At(body.Clip("idle"), 0);
        var reels = body.Clip("die") is { } die ? At(die, Reels) : stands;
        reels.Approach(stands, Holds); // one sees its face, and all of it
        if (bows is { } deep)
        {
            stands[Track.Turn] += new Vector3(deep, 0, 0);
            stands[Track.Chest] *= 0.5f; // whoever holds their head high shows what is below it
            stands[Track.Head] = new Vector3(Nodding, 0, 0);
            reels.CopyFrom(stands);
        }
        else
        {
            reels[Track.Turn] += new Vector3(body.Plain.High.Y > Tall ? Folds : Recoils, 0, 0);
        }

        reels[Track.Face] = bows is null ? Struck : Dazed;
        if (!isBeast) // on its hind legs it would leave the picture
        {
            foreach (var (track, up) in (ReadOnlySpan<(Track, float)>)[(Track.Hips, Lifted), (Track.FootR, Lifted),
                (Track.FootL, 2 * Lifted)])
                reels[track] += new Vector3(0, up, 0);
        }

        return new PoseClip("sits-down", false, new PoseKey(stands, 0), new PoseKey(reels, Reels, true),
            new PoseKey(reels, Reels * 2),
            new PoseKey(Sitting(-30, -10, 4, 0), Down, true), new PoseKey(Sitting(-10, 4, -14, 0.14f), Bounces),
                new PoseKey(Sitting(leansBack, 8, 16, 0), Nods), new PoseKey(Sitting(leansBack, 2, 9, 0), Rests));

        Pose At(PoseClip? clip, float time)
        {
            var pose = new Pose();
            pose.CopyFrom(body.Stance);
            clip?.Sample(time, pose);
            return pose;
        }

        Pose Sitting(float leans, float nods, float tilts, float above)
        {
            var pose = At(body.Clip("idle"), 0);
            pose[Track.Turn] = new Vector3(leans, 0, tilts / 3);
            pose[Track.Chest] *= 0.5f;
            pose[Track.Head] = new Vector3(nods, 0, tilts);
            pose[Track.Spin] = default;
            foreach (var hand in (ReadOnlySpan<Track>)[Track.HandR, Track.HandL])
                pose[hand] = Vector3.Lerp(pose[hand], Limp, Weary);
            (pose[Track.FootR], pose[Track.FootL]) = (new Vector3(0.25f, 0.02f, 0.75f), new Vector3(0.25f, 0.02f, 0.75f));
            (pose[Track.ToeR], pose[Track.ToeL]) = (new Vector3(-45, 20, 0), new Vector3(-45, 20, 0));
            pose[Track.Face] = Dazed;
            if (isOnOneLeg)
                // there is nothing to sit down on: it whirls like a top, and slumps to the side
                (pose[Track.Turn], pose[Track.Spin]) = (new Vector3(leans / 3, 0, 16 + tilts), new Vector3(0, Whirls, 0));
            pose[Track.Hips] += new Vector3(0, above - LowestOf(body, pose) / Math.Max(body.Skeleton.Stride, 0.01f), 0);
            return pose;
        }
    }

    /// <summary>A beast's head is before it, not above.</summary>
    private static bool LooksAhead(Model body)
    {
        var bones = new Matrix4x4[Skeleton.CarrierCount];
        body.Skeleton.Solve(body.Stance, bones);
        var head = bones[(int)Bone.Head].Translation;
        return head.Z > head.Y * Ahead;
    }

    private static bool IsOnOneLeg(Model body)
    {
        var (tall, widest) = (body.Plain.High.Y, 0f);
        foreach (var (_, at) in body.CornersIn(body.Stance))
        {
            if (at.Y < tall * Ground)
                widest = MathF.Max(widest, MathF.Abs(at.X));
        }

        return widest < tall * Narrow / 2;
    }

    /// <summary>How high its trunk hangs above the ground.</summary>
    private static float LowestOf(Model body, Pose pose)
    {
        var lowest = float.MaxValue;
        foreach (var (bone, at) in body.CornersIn(pose))
        {
            if (bone is Bone.Hips or Bone.Chest or Bone.Head)
                lowest = MathF.Min(lowest, at.Y);
        }

        return lowest == float.MaxValue ? 0 : lowest;
    }
}
