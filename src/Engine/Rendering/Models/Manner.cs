using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// What somebody does beside what they are doing: a gesture over the present pose, and a look at somebody. Only the picture shows
/// it; for the rules hands stay where they are.
/// </summary>
internal sealed class Manner
{
    /// <summary>How soon a gesture is there, a sudden one, and a deed that lands at once; how soon it is over, or broken off.</summary>
    private const float In = 0.14f, Quick = 0.09f, AtOnce = 0.04f, Out = 0.3f, Break = 0.1f;

    /// <summary>How far a head turns aside and up or down, and when it no longer tries. Radians.</summary>
    private const float Aside = 1.05f, Up = 0.7f, Down = 0.4f, Behind = 2.2f;

    /// <summary>
    /// Who looks at somebody keeps only the rest of what their head does by itself: else they would look past them.
    /// </summary>
    private const float Attentive = 0.85f;

    /// <summary>How soon eyes are where they want to be.</summary>
    private const float Haste = 7;

    /// <summary>What is kept up goes on for so long after the last picture that asked for it.</summary>
    private const float Kept = 0.25f;

    /// <summary>How soon one gesture has given way to the next, and how soon whoever runs on in the midst of a deed has their feet back.</summary>
    private const float Change = 0.2f, InStep = 0.08f;

    /// <summary>
    /// How much of the way to what one points at the hips turn, and the chest; the hand goes all of it. From so long before its
    /// end on it comes back.
    /// </summary>
    private const float HipsShare = 0.4f, ChestShare = 0.35f, Reaching = 0.3f, Leaving = 0.45f, Furthest = 120;

    /// <summary>Nobody points further than this across their own chest, in degrees.</summary>
    private const float Across = 12;

    /// <summary>Whoever makes a gesture breathes, or would stand like a statue at its height: so deep, in leg lengths and degrees, and so often in a second.</summary>
    private const float Sinks = 0.018f, Swells = 2.4f, Breaths = 0.4f;

    /// <summary>Hands, or wings, and the head follow each breath: so far, in arm lengths and degrees, and so much of a round later.</summary>
    private const float Lifts = 0.06f, Nods = 2, Later = 0.15f;

    /// <summary>Whoever is out of breath draws so many in a second, and so much deeper.</summary>
    private const float Pants = 0.8f, Deep = 2.5f;

    /// <summary>How soon somebody has left what they were at to attend, in seconds; whoever goes so far in one doesn't.</summary>
    private const float Composing = 0.35f, Walking = 0.2f;

    /// <summary>A free hand hangs there, in arm lengths; one that has gone so far from where it rests has something to tell.</summary>
    private static readonly Vector3 Hanging = new(0.26f, -0.9f, 0.1f);

    private const float Tells = 0.35f;

    /// <summary>How the body stands now, and as a gesture broke another one off.</summary>
    private readonly Pose pose = new(), gesture = new(), before = new(), calm = new();
    private PoseClip? clip, bearing;
    private float composure;

    /// <summary>How the head is turned already, in degrees.</summary>
    private Vector3 idle;
    private Vector3 foot;
    private float start, time, seconds, held, strides, size = 1, trunk = 1, restsAt = float.PositiveInfinity,
        brokenAt = float.NegativeInfinity;
    private bool isQuick, isWhole, isAttending;
    private Vector3? target;
    private Vector2 turn;

    /// <summary>What one looks at; null is straight ahead.</summary>
    public Vector3? Gaze { get; set; }

    /// <summary>How one stands meanwhile, in place of what one does by oneself; null is as ever.</summary>
    public PoseClip? Bearing
    {
        get => isAttending ? bearing : null;
        set => (isAttending, bearing) = (value is not null, value ?? bearing);
    }

    /// <summary>How far into its bearing somebody is who begins to attend: no two sway alike.</summary>
    public float Apart { get; init; }

    /// <summary>Their own feet carry them.</summary>
    public bool IsRunning { get; set; }

    /// <summary>A gesture is being made.</summary>
    public bool IsActing(float now) => clip is not null && now - start < clip.Length + held && now < restsAt;

    /// <param name="quick">Sudden, and from the hips up: the feet go on with what they do.</param>
    /// <param name="at">What a hand points at.</param>
    /// <param name="hold">So many seconds it stays in the pose that it ends with.</param>
    /// <param name="share">How much of it is made: below 1 it is a small one.</param>
    /// <param name="bends">How much of it trunk and head do, whose face should be seen; hands do all.</param>
    /// <param name="whole">Sudden, and the feet do it, too.</param>
    public void Act(PoseClip what, float now, bool quick = false, Vector3? at = null, float hold = 0, float share = 1,
        float bends = 1, bool whole = false)
    {
        if ((!quick || float.IsInfinity(hold)) && IsActing(now))
        {
            before.CopyFrom(pose);
            brokenAt = now;
        }

        (clip, start, restsAt, isQuick, isWhole, target, held, size, trunk) =
            (what, now, float.PositiveInfinity, quick, whole, at, what.Keys.Length > 1 ? hold : 0, share, bends);
    }

    /// <summary>Goes on with a movement that loops for as long as this is asked in each picture, and goes over into it from any other.</summary>
    public void Keep(PoseClip what, float now, bool quick)
    {
        if (clip != what || isQuick != quick || !IsActing(now))
            Act(what, now, quick, hold: float.PositiveInfinity);
        restsAt = now + Kept;
    }

    /// <summary>Breaks the gesture off, at once but without a jump.</summary>
    public void Rest(float now, string? only = null)
    {
        if (only is null || clip?.Name == only)
            restsAt = Math.Min(restsAt, now + Break);
    }

    /// <summary>Puts bearing and gesture over a pose.</summary>
    public Pose Over(Pose own, Matrix4x4 place, float now)
    {
        seconds = Math.Clamp(now - time, 0, 0.1f);
        time = now;
        Compose(place.Translation, seconds);
        if (composure > 0)
        {
            bearing!.Sample(now + Apart * bearing.Length, gesture);
            calm.CopyFrom(own);
            calm.Approach(gesture, Maths.Smooth(composure));
            own = calm;
        }

        idle = own[Track.Head];
        if (clip is null || !IsActing(now))
            return own;
        var (age, left) = (now - start, clip.Length + held - (now - start));
        Sample(clip, age);
        if (target is { } there && Matrix4x4.Invert(place, out var toUnit))
            Reach(Vector3.Transform(there, toUnit), own, Maths.Smooth(MathF.Min(age / Reaching, left / Leaving)));
        strides = Maths.MoveTowards(strides, IsRunning ? 1 : 0, seconds / InStep);
        for (var track = Track.FootR; isQuick && track <= Track.ToeL; track++)
            gesture[track] = Vector3.Lerp(gesture[track], own[track], isWhole ? strides : 1);
        var share = Maths.Smooth(MathF.Min(MathF.Min(age / (isWhole ? AtOnce : isQuick ? Quick : In), left / Out), (restsAt - now) / Break)) * size;
        pose.CopyFrom(own);
        pose.Approach(gesture, share);
        for (var track = Track.Hips; trunk < 1 && track <= Track.Head; track++)
            pose[track] = Vector3.Lerp(own[track], pose[track], trunk);
        idle *= 1 - share;
        if ((!isQuick || float.IsInfinity(held)) && now - brokenAt < Change)
            pose.Approach(before, Maths.Smooth(1 - (now - brokenAt) / Change));
        return pose;
    }

    /// <summary>A gesture is held where it ends, before it goes back to the rest. Nobody stops breathing for it.</summary>
    private void Sample(PoseClip of, float age)
    {
        var end = float.IsInfinity(held) ? held : held > 0 ? of.Keys[^2].Time : of.Length;
        of.Sample(age < end ? age : MathF.Max(end, age - held), gesture);
        if (isQuick)
            return; // the feet go on with what they do, and so do the hips
        Breathe(gesture, age * Breaths, Math.Clamp(MathF.Min(age, of.Length + held - age), 0, 1));
    }

    /// <summary>The breaths of somebody who has just given all they had, seconds after they have come to rest.</summary>
    public static void Pant(Pose pose, float seconds) => Breathe(pose, seconds * Pants, MathF.Min(1, seconds / Composing) * Deep);

    /// <summary>Lets go of all that hands hold, by a share; those that don't go along with words hang down.</summary>
    /// <param name="rest">Where hands are that hold it.</param>
    /// <param name="hangs">How far they hang down then.</param>
    public static void Free(Pose pose, Pose rest, float share, float hangs = 1)
    {
        pose[Track.Grow] = Vector3.Lerp(pose[Track.Grow], new Vector3(-1, -1, 0), share);
        foreach (var hand in (ReadOnlySpan<Track>)[Track.HandR, Track.HandL])
        {
            var told = Maths.Smooth(MathF.Min(1, Vector3.Distance(pose[hand], rest[hand]) / Tells));
            pose[hand] = Vector3.Lerp(pose[hand], Hanging, share * hangs * (1 - told));
        }
    }

    /// <param name="round">So many breaths have been drawn.</param>
    private static void Breathe(Pose pose, float round, float share)
    {
        var breath = MathF.Sin(round * MathF.Tau) * share;
        var after = MathF.Sin(MathF.Max(0, round - Later) * MathF.Tau) * share;
        pose[Track.Hips] -= new Vector3(0, breath * Sinks, 0);
        pose[Track.Chest] -= new Vector3(breath * Swells, 0, 0);
        pose[Track.Head] += new Vector3(after * Nods, 0, 0);
        pose[Track.HandR] += new Vector3(0, after * Lifts, 0);
        pose[Track.HandL] += new Vector3(0, after * Lifts, 0);
    }

    /// <summary>Only who stands can attend: else their feet would slide.</summary>
    private void Compose(Vector3 place, float seconds)
    {
        var isStanding = Vector3.Distance(place, foot) <= Walking * seconds;
        foot = place;
        composure = bearing is null ? 0 : Maths.MoveTowards(composure, isAttending && isStanding ? 1 : 0, seconds / Composing);
    }

    /// <summary>
    /// The body comes round to what it points at, and the hand on that side shows the way; whoever only has the right one free
    /// uses that.
    /// </summary>
    private void Reach(Vector3 there, Pose own, float share)
    {
        var aside = Math.Clamp(Maths.Bearing(there), -Furthest, Furthest);
        var isLeft = gesture[Track.HandL].Z - own[Track.HandL].Z > gesture[Track.HandR].Z - own[Track.HandR].Z;
        if (isLeft && aside > Across)
        {
            (gesture[Track.HandR], gesture[Track.AimR]) = (gesture[Track.HandL], gesture[Track.AimL]);
            (gesture[Track.HandL], gesture[Track.AimL]) = (own[Track.HandL], own[Track.AimL]);
            isLeft = false;
        }

        aside *= share;
        gesture[Track.Turn] += new Vector3(0, aside * HipsShare, 0);
        gesture[Track.Chest] += new Vector3(0, aside * ChestShare, 0);
        var (hand, aim) = isLeft ? (Track.HandL, Track.AimL) : (Track.HandR, Track.AimR);
        // outwards is to the left for one, to the right for the other
        var turn = Maths.Turn(isLeft ? -aside : aside, Vector3.UnitY);
        (gesture[hand], gesture[aim]) = (Vector3.Transform(gesture[hand], turn), Vector3.Transform(gesture[aim], turn));
    }

    /// <summary>Turns the head to what one looks at.</summary>
    public void Look(Span<Matrix4x4> bones, Matrix4x4 place)
    {
        var neck = bones[(int)Bone.Head].Translation;
        var goal = Vector2.Zero;
        if (Gaze is { } there && Matrix4x4.Invert(place, out var toUnit))
        {
            var way = Vector3.Transform(there, toUnit) - neck;
            var aside = MathF.Atan2(way.X, way.Z);
            if (MathF.Abs(aside) < Behind)
                goal = new Vector2(Math.Clamp(aside, -Aside, Aside),
                    Math.Clamp(MathF.Atan2(way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z)), -Down, Up))
                    + new Vector2(-idle.Y, idle.X) * (Attentive * Maths.Radians);
        }

        turn += (goal - turn) * (1 - MathF.Exp(-Haste * seconds));
        if (turn.LengthSquared() < 1e-5f)
            return;
        var look = Matrix4x4.CreateTranslation(-neck) * Matrix4x4.CreateRotationX(-turn.Y) * Matrix4x4.CreateRotationY(turn.X)
            * Matrix4x4.CreateTranslation(neck);
        bones[(int)Bone.Head] *= look;
        bones[(int)Bone.Hair] *= look;
        foreach (ref var row in Cape.HairOf(bones))
            row *= look;
    }
}
