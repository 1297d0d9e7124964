using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Whoever is seen to go somewhere goes there on their feet, also while the rules have them stand: led along by a crowd, or drawn aside for
/// somebody. Who faces another way steps sideways, or back. Only the picture moves.
/// </summary>
internal struct Gait
{
    /// <summary>Leg lengths a second: from there on one walks, a little slower one stops, legs are no faster than that, and whoever is as fast as the last one flies.</summary>
    private const float Walks = 2.4f, Stops = 1.5f, Fastest = 16, Flies = 45;

    /// <summary>How soon feet are in step, or at rest.</summary>
    private const float Begins = 0.1f, Ends = 0.16f;

    /// <summary>A step at this pace is as long as in a run. Slower ones are shorter, and those to the side by so much more: legs don't cross.</summary>
    private const float UsualPace = 7.6f, Shortest = 0.35f, Longest = 1.2f, Sideways = 0.5f;

    /// <summary>How much of a run arms and back do of whoever doesn't go ahead, and how soon feet turn to another way.</summary>
    private const float Calmly = 0.35f, Turns = 14;

    /// <summary>Who rises or sinks by so much of their way flies, and has feet for the ground again so long after.</summary>
    private const float Steep = 0.25f, Lands = 0.2f;

    private const float LongAgo = 0.2f;

    private Pose? step;
    private Vector3 at;
    private Vector2 way;
    private double ground;
    private float time, share, flewAt;

    /// <summary>From 0 to 1, how far their feet go by themselves.</summary>
    public readonly float Share => share;

    /// <param name="stands">They are on their feet, which nothing else moves.</param>
    /// <param name="isBusy">Trunk and hands have something to do: only the feet go.</param>
    public void Stand(Pose pose, Model of, Matrix4x4 place, bool stands, bool isBusy, float now)
    {
        var (seconds, gone) = (now - time, place.Translation - at);
        if (seconds == 0)
            return;
        (time, at) = (now, place.Translation);
        if (seconds is < 0 or > LongAgo || of.Clip("run")?.Look is not { GroundPace: > 0 } run)
        {
            share = 0;
            return;
        }

        var ahead = Vector3.Normalize(new Vector3(place.M31, 0, place.M33));
        var leg = of.Skeleton.Stride * new Vector3(place.M21, place.M22, place.M23).Length();
        var pace = new Vector2(Vector3.Dot(gone, new Vector3(ahead.Z, 0, -ahead.X)), Vector3.Dot(gone, ahead)) / (leg * seconds);
        var fast = pace.Length();
        if (MathF.Abs(gone.Y) > Steep * fast * leg * seconds)
            flewAt = now;
        var goes = stands && fast > (share > 0 ? Stops : Walks) && fast < Flies && now - flewAt > Lands;
        share = Maths.MoveTowards(share, goes ? 1 : 0, seconds / (goes ? Begins : Ends));
        if (share <= 0)
        {
            way = default;
            return;
        }

        if (goes)
            way = way == default ? pace / fast : Vector2.Lerp(way, pace / fast, 1 - MathF.Exp(-Turns * seconds));
        var length = Math.Clamp(MathF.Sqrt(fast / UsualPace), Shortest, Longest) * (1 - Sideways * MathF.Abs(way.X));
        ground += MathF.Min(fast, Fastest) * seconds / length;
        run.Sample((float)(ground / run.GroundPace % run.Length), step ??= new Pose());
        var much = Maths.Smooth(share);
        var (right, left) = (Vector3.Lerp(pose[Track.FootR], Towards(step[Track.FootR], 1, way), much), Vector3.Lerp(pose[Track.FootL], Towards(step[Track.FootL], -1, way), much));
        if (!isBusy)
            pose.Approach(step, much * Maths.Lerp(Calmly, 1, MathF.Max(0, way.Y)));
        (pose[Track.FootR], pose[Track.FootL]) = (right, left);

        Vector3 Towards(Vector3 foot, float side, Vector2 way) => new(foot.X + side * foot.Z * length * way.X, foot.Y * length, foot.Z * length * way.Y);
    }
}
