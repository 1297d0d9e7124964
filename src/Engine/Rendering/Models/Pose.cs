using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// What a pose says. Hands count from the shoulder in arm lengths, feet from their rest in leg lengths, both outwards, up and
/// forwards; each is followed by where it points. Turns are degrees; a spin turns the whole body about its hips, feet and all. A
/// face says how far eyes are shut, how they hang, and how far the mouth is open (<see cref="Countenance"/>). By the shares of
/// "grow" what the right hand holds, what the left one holds, and the body along its back are larger than ever: a blow is seen
/// from far above.
/// </summary>
public enum Track { Hips, Turn, Chest, Head, HandR, AimR, HandL, AimL, FootR, ToeR, FootL, ToeL, Flow, Pet, Spin, Face, Grow,
    Count }

/// <summary>One attitude of a body, the same for every build. Poses can be blended before the bones are solved.</summary>
public sealed class Pose
{
    public const int TrackCount = (int)Track.Count;

    private readonly Vector3[] tracks = new Vector3[TrackCount];

    public Vector3 this[Track track]
    {
        get => tracks[(int)track];
        set => tracks[(int)track] = value;
    }

    /// <summary>The tracks in their order, to read and write them as a whole.</summary>
    public Span<Vector3> Tracks => tracks;

    public void CopyFrom(Pose other) => other.tracks.CopyTo(tracks, 0);

    /// <summary>Goes a share of the way from this pose to another: for cross-fades. Nobody spins back whole turns.</summary>
    public void Approach(Pose other, float share)
    {
        var spin = other[Track.Spin] - this[Track.Spin];
        var spun = this[Track.Spin] + (spin - 360 * Vector3.Round(spin / 360)) * share;
        for (var i = 0; i < tracks.Length; i++)
            tracks[i] = Vector3.Lerp(tracks[i], other.tracks[i], share);
        this[Track.Spin] = spun;
    }
}

/// <summary>A pose at a time of a clip. A blow runs through its keys, everything else slows down at them.</summary>
public readonly record struct PoseKey(Pose Pose, float Time, bool IsBlow = false);

/// <summary>
/// What somebody does at a moment of a clip: the effect begins, the blow lands, off the ground and back, gone at once, or the
/// camera shakes.
/// </summary>
public enum PoseDeed { None, Cast, Hit, Leap, Land, Blink, Shake }

/// <param name="Number">How often the camera shakes.</param>
public readonly record struct PoseMoment(PoseDeed Deed, float Time, int Number = 0);

/// <summary>A movement: poses on a time line. Sampling it for the same time always gives the same pose.</summary>
public sealed class PoseClip
{
    /// <summary>Follow-through: what hangs on a joint reads the same curve a little later.</summary>
    private static readonly float[] Late = [0, 0, 0.02f, 0.03f, 0.03f, 0.05f, 0.04f, 0.06f, 0, 0, 0, 0, 0.12f, 0.1f, 0, 0, 0];

    /// <summary>The tracks, those that read the same moment one after the other.</summary>
    private static readonly int[] ByLateness = [.. Enumerable.Range(0, Pose.TrackCount).OrderBy(static track => Late[track])];

    /// <summary>So low a foot is on the ground, and so slow it only shifts there.</summary>
    private const float OnGround = 0.02f, Shifting = 1;

    private readonly PoseKey[] keys;
    private float? groundPace;

    public PoseClip(string name, bool loops, params PoseKey[] keys)
    {
        if (keys.Length == 0 || keys[0].Time != 0)
            throw new ArgumentException($"Clip {name} needs a key at 0");
        (Name, Loops, this.keys) = (name, loops, keys);
    }

    public string Name { get; }

    /// <summary>Begins again at its end; first and last key are alike.</summary>
    public bool Loops { get; }

    /// <summary>Seconds.</summary>
    public float Length => keys[^1].Time;

    public ReadOnlySpan<PoseKey> Keys => keys;

    /// <summary>In the order of their times. A clip without any leaves it to its users when its blow begins and lands.</summary>
    public PoseMoment[] Moments { get; init; } = [];

    /// <summary>
    /// What one sees in place of this movement. Rules go by the hands of this one: where shots begin never depends on a look.
    /// </summary>
    public PoseClip? Look { get; internal set; }

    /// <summary>All of its looks. Whoever does the same again is seen to do the next one.</summary>
    public PoseClip[] Looks { get; internal set; } = [];

    /// <summary>
    /// When the weapon of a look is at whom it strikes, and when the rules have it land there: one sees both at once, and for a moment nothing else.
    /// </summary>
    public (float Seen, float Lands) Meets { get; internal set; }
    private float stands = 0.04f;

    /// <summary>A skill's pose is held for a breath as it lands: one could draw it from memory. It has caught up by its end.</summary>
    internal void HoldPeak()
    {
        const float breath = 0.18f, atMost = 0.4f;
        var (seen, lands) = Meets;
        Meets = (seen > 0 ? seen : lands, lands);
        stands = MathF.Min(breath, (Length - lands) * atMost);
    }

    /// <summary>The time of a look at which its blow lands when the rules say so.</summary>
    internal float InStep(float time)
    {
        var (seen, lands) = Meets;
        var after = time - lands - stands;
        return seen == 0 || time >= Length || lands >= Length ? time : time < lands ? time * seen / lands : after < 0 ? seen : seen + after * (Length - seen) / (Length - lands - stands);
    }

    /// <summary>It is only seen.</summary>
    internal bool IsLook { get; set; }

    /// <summary>What one sees in place of that while it comes to blows.</summary>
    public PoseClip? Ready { get; internal set; }

    /// <summary>
    /// Leg lengths of ground that pass in a second under a foot that stands on it; 0 for whoever stays in place.
    /// </summary>
    public float GroundPace => groundPace ??= Loops ? MeasureGroundPace() : 0;

    /// <summary>The same movement under another name.</summary>
    public PoseClip Called(string name) => new(name, Loops, keys) { Moments = Moments };

    /// <summary>Writes the pose at a time into another. After its end a clip that doesn't loop holds its last pose.</summary>
    public void Sample(float time, Pose into)
    {
        var tracks = into.Tracks;
        var stretch = default(Stretch);
        var late = float.NaN;
        foreach (var track in ByLateness)
        {
            if (Late[track] != late)
            {
                late = Late[track];
                stretch = At(time - late);
            }

            tracks[track] = stretch.Sample(track);
        }
    }

    private float MeasureGroundPace()
    {
        var fastest = 0f;
        for (var i = 1; i < keys.Length; i++)
        {
            var (before, after) = (keys[i - 1].Pose[Track.FootL], keys[i].Pose[Track.FootL]);
            if (before.Y < OnGround && after.Y < OnGround)
                fastest = MathF.Max(fastest, (before.Z - after.Z) / (keys[i].Time - keys[i - 1].Time));
        }

        return fastest > Shifting ? fastest : 0;
    }

    /// <summary>The poses around a time.</summary>
    private Stretch At(float time)
    {
        if (keys.Length == 1)
            return new Stretch(keys[0].Pose);
        if (Loops)
            time -= MathF.Floor(time / Length) * Length;
        else if (time >= Length)
            return new Stretch(keys[^1].Pose);

        var next = 1;
        while (next < keys.Length - 1 && keys[next].Time <= time)
            next++;
        ref readonly var from = ref keys[next - 1];
        ref readonly var to = ref keys[next];
        var share = Math.Clamp((time - from.Time) / (to.Time - from.Time), 0, 1);
        if (IsLook && from.IsBlow && !to.IsBlow)
            share *= 2 - share; // a blow swings on until it has run out
        else if (IsLook && to.IsBlow && !from.IsBlow)
            share *= share; // and gathers speed until it falls
        else if (!to.IsBlow)
            share = share * share * (3 - 2 * share);
        return new Stretch(from.Pose) { Before = PoseOf(next - 2), To = to.Pose, After = PoseOf(next + 1), Share = share };
    }

    /// <summary>A clip that loops goes on beyond its ends, another holds.</summary>
    private Pose PoseOf(int key)
    {
        if (Loops)
            key = key < 0 ? key + keys.Length - 1 : key >= keys.Length ? key - keys.Length + 1 : key;
        return keys[Math.Clamp(key, 0, keys.Length - 1)].Pose;
    }

    /// <summary>A way from one pose to the next, and how much of it is done; a single pose without a next one.</summary>
    private readonly struct Stretch(Pose from)
    {
        public Pose? Before { get; init; }

        public Pose? To { get; init; }

        public Pose? After { get; init; }

        public float Share { get; init; }

        public Vector3 Sample(int track) => To is null
            ? from.Tracks[track]
            : Spline(Before!.Tracks[track], from.Tracks[track], To.Tracks[track], After!.Tracks[track], Share);

        /// <summary>A curve from b to c that keeps the pace of its neighbours.</summary>
        private static Vector3 Spline(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
            0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
    }
}
