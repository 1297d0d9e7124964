using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Poses and clips of a description, in the game's space. "pose NAME" holds tracks and may begin with "like OTHER" or, sides
/// swapped, "mirror OTHER"; a line "more" adds to them. "clip NAME" holds "key POSE at SECONDS [snap]" and may say "loop".
/// </summary>
internal sealed class PoseBook(DescriptionBook book)
{
    private static readonly Track[] Mirrored = [Track.Hips, Track.Pet];
    private static readonly Track[] Turns = [Track.Turn, Track.Chest, Track.Head, Track.Spin];
    private static readonly (Track Right, Track Left)[] Pairs =
        [(Track.HandR, Track.HandL), (Track.AimR, Track.AimL), (Track.FootR, Track.FootL), (Track.ToeR, Track.ToeL)];

    private static readonly string[] Names = [.. Enum.GetNames<Track>().Select(name => name.ToLowerInvariant())];

    /// <summary>Seconds of a strike: the fall of the arm, by how much it comes early, the swing after it.</summary>
    private const float Snap = 0.1f;
    private const float Lag = 0.02f;
    private const float Follow = 0.08f;

    /// <summary>So long a blow stands before the arm swings on, where it does so during the hold.</summary>
    private const float Stuck = 0.07f;

    /// <summary>From here on a wind-up holds still before the blow.</summary>
    private const float Patience = 0.4f;

    /// <summary>How much further than the rules' pose a look goes: drawing back, after the blow, on the way home; and when it is there.</summary>
    private const float Deeper = 0.2f, Over = 0.12f, Back = 0.1f, Homewards = 0.62f;

    /// <summary>How much further a bold blow steps, and how much lower it leans; whoever leans by more degrees than this already lies in the air, or runs on all fours.</summary>
    private const float Further = 1.6f, Lower = 1.5f, Lies = 50;

    /// <summary>So far a body turns at most as a blow falls, in degrees, and steps, in leg lengths; whoever stays in a blow already gives way by this share.</summary>
    private const float TurnsBy = 55, StepsBy = 0.6f, Yields = 0.35f;

    /// <summary>The least time between two keys.</summary>
    private const float Instant = 0.01f;

    /// <summary>Half a sway of whoever stays in a blow.</summary>
    private const float Sway = 0.4f;

    private readonly Dictionary<string, Pose> known = [];

    public bool HasPose(string name) => book.Has("pose " + name);

    public bool HasClip(string name) => book.Has("clip " + name);

    /// <summary>The stance of whoever moves: "like own" in a pose, "key own" in a clip.</summary>
    public Pose Own { get; set; } = new();

    /// <summary>How much higher a body is than its legs would let one think: what "more" adds to hips and feet grows with it.</summary>
    public float Stature { get; init; } = 1;

    /// <summary>The same for somebody who begins and ends everything in another pose.</summary>
    public PoseBook From(string rest) => new(book) { Stature = Stature, Own = Pose(rest) };

    public bool IsTimed(string clip) => book.Find("clip " + clip).Any(line => line.Kind == "poses");

    /// <summary>
    /// A strike told by its moments: "poses [MOVE...] blow SECONDS... hold SECONDS rest SECONDS" says when the arm falls, how long it
    /// stays there and how long the way back takes. A move is the pose of the blow; around it may stand MOVE-up before it, MOVE-air
    /// between leap and landing, MOVE-on after it, MOVE-past where the arm has swung on to when the hold ends. Each blow takes the next move, the last move stays. "cast SECONDS...; hit SECONDS...;
    /// shake TIMES[,SECONDS]" behind it say what happens when. Whoever stays long sways, each "sway SECONDS".
    /// </summary>
    /// <param name="blow">The poses of whoever names no move.</param>
    /// <param name="isLook">
    /// Only to be seen: draws back further, swings past the blow and settles while the arm stays there, and past the stance on the way back.
    /// </param>
    /// <param name="bold">Above 0 its poses are <see cref="Bold"/>, and the weapon so many times more.</param>
    public PoseClip Timed(string name, string called, PoseClip? blow, bool isLook = false, float bold = 0)
    {
        var lines = book.Get("clip " + name, null);
        var line = lines.First(line => line.Kind == "poses");
        var struck = blow is null ? -1 : Array.FindIndex(blow.Keys.ToArray(), 1, key => key.IsBlow);
        var (drawn, fallen) = struck < 1 ? (Own, Own) : (blow!.Keys[struck - 1].Pose, blow.Keys[struck].Pose);
        var moments = MomentsOf(lines);
        var keys = new List<PoseKey> { new(Own, 0) };
        var (turned, last) = (Vector3.Zero, new PoseKey(Own, 0));
        var blows = line.Rows("blow");
        for (var i = 0; i < blows.Length; i++)
        {
            var move = line.Words.Count > 1 ? line.Word(Math.Min(i + 1, line.Words.Count - 1)) : "";
            TurnOn();
            if (move.Length > 0)
                (drawn, fallen) = (book.Has($"pose {move}-up") ? Pose(move + "-up", line) : drawn, Pose(move, line));
            if (isLook)
                drawn = Beyond(i == 0 ? Own : last.Pose, drawn, Deeper);
            if (bold > 0)
                (drawn, fallen) = (Bold(drawn, false, bold), Bold(fallen, true, bold));
            WindUp(blows[i][0], Around(move, "-air", isFalling: false));
            last = new PoseKey(Around(move, "-on") ?? fallen, blows[i][0]);
            if (last.Pose != fallen)
                Add(last.Pose, last.Time + Follow);
            else if (isLook)
                Add(Beyond(drawn, fallen, Over), last.Time + Stuck);
        }

        // Whoever stays long sways between the blow and what follows it.
        var end = last.Time + line.Number("hold");
        var sway = line.Number("sway", Sway);
        for (var i = 0; keys[^1].Time + sway < end; i++)
            Add(i % 2 == 0 ? fallen : last.Pose, keys[^1].Time + sway);
        if (line.Words.Count > 1 && Around(line.Words[^1], "-past") is { } past)
        {
            Add(last.Pose, keys[^1].Time + Stuck);
            Add(past, end);
        }
        else if (end > keys[^1].Time)
        {
            Add(last.Pose, end);
        }

        TurnOn();
        var rest = line.Number("rest", 0.4f);
        if (isLook)
        {
            Add(Beyond(last.Pose, Own, Back), keys[^1].Time + rest * Homewards);
            rest *= 1 - Homewards;
        }

        Add(Own, keys[^1].Time + rest);
        if (isLook)
            Flow(keys);
        return new PoseClip(called, false, [.. keys]) { Moments = moments };

        // Nobody spins back: what follows a whole turn goes on from there.
        void TurnOn() => turned += 360 * Vector3.Round(last.Pose[Track.Spin] / 360);

        Pose? Around(string move, string place, bool isFalling = true) =>
            !book.Has($"pose {move}{place}") ? null : bold > 0 ? Bold(Pose(move + place, line), isFalling, bold) : Pose(move + place, line);

        // Draws back, holds still where there is time for it, and strikes at once. Hands come a little after the body.
        void WindUp(float time, Pose? air)
        {
            var (before, snap) = (keys[^1].Time, MathF.Min(Snap, (time - keys[^1].Time) / 2));
            var leap = moments.FirstOrDefault(m => m.Deed == PoseDeed.Leap && m.Time > before && m.Time < time);
            if (leap.Time == 0)
                air = null;
            var off = air is null ? time - snap : leap.Time;
            if (off - before > Patience)
                Add(drawn, before + (time - before) * 0.5f);
            Add(drawn, off);
            if (air is not null)
            {
                Add(air, (off + time) / 2);
                Add(air, time - snap);
            }

            Add(fallen, time - Lag, true);
        }

        void Add(Pose pose, float time, bool isBlow = false)
        {
            if (turned != Vector3.Zero)
            {
                var other = new Pose();
                other.CopyFrom(pose);
                other[Track.Spin] += turned;
                pose = other;
            }

            keys.Add(new PoseKey(pose, MathF.Max(time, keys[^1].Time + Instant), isBlow));
        }
    }

    public Pose Pose(string name, DescriptionLine? asker = null)
    {
        if (name == "own")
            return Own;
        if (known.TryGetValue(name, out var pose))
            return pose;
        var lines = book.Get("pose " + name, asker);
        known.Add(name, pose = new Pose());
        foreach (var line in lines)
        {
            if (line.Words is ["like", var other, ..])
                pose.CopyFrom(Pose(other, line));
            if (line.Words is ["mirror", var twin, ..])
                Mirror(Pose(twin, line), pose);
            for (var track = 0; track < Engine.Pose.TrackCount; track++)
            {
                if (!line.Has(Names[track]))
                    continue;
                var value = ToGame((Track)track, line.Vector(Names[track]));
                if (line.Kind == "more")
                    value = pose.Tracks[track] + value * ((Track)track is Track.Hips or Track.FootR or Track.FootL ? Stature : 1);
                pose.Tracks[track] = value;
            }

            if (line.Has("draw")) // a bow's string
                pose[Track.ToeR] = pose[Track.ToeR] with { Z = line.Number("draw") };
            if (line.Has("empty")) // the left hand has let go
                pose[Track.ToeL] = pose[Track.ToeL] with { Z = line.Number("empty") };
        }

        return pose;
    }

    /// <param name="isBlow">Poses that don't say how much they grow are made <see cref="Bold"/>.</param>
    public PoseClip Clip(string name, string called, DescriptionLine? asker = null, bool isBlow = false)
    {
        var lines = book.Get("clip " + name, asker);
        var keys = new List<PoseKey>();
        foreach (var line in lines.Where(line => line.Kind == "key"))
        {
            var time = line.Number("at");
            if (keys.Count == 0 ? time != 0 : time <= keys[^1].Time)
                throw line.Mistake("keys begin at 0, and each comes after the one before");
            var pose = Pose(line.Word(1), line);
            keys.Add(new PoseKey(isBlow ? Bold(pose, line.Says("snap")) : pose, time, line.Says("snap")));
        }

        if (keys.Count == 0)
            throw (lines.Count > 0 ? lines[0] : asker)?.Mistake($"clip {name} has no key")
                ?? new SourceException("", 0, $"clip {name} has no key");
        if (isBlow)
            Flow(keys);
        return new PoseClip(called, name.EndsWith("-idle", StringComparison.Ordinal) || lines.Any(line => line.Kind == "loop"),
            [.. keys]) { Moments = MomentsOf(lines) };
    }

    /// <summary>One looks at fights from far above: who strikes steps further, leans lower and is larger than life, most of all as the blow falls.</summary>
    private Pose Bold(Pose pose, bool isFalling, float larger = 1)
    {
        if (pose[Track.Grow] != default || pose[Track.HandR] == Own[Track.HandR])
            return pose;
        var bold = new Pose();
        bold.CopyFrom(pose);
        if (MathF.Abs(pose[Track.Turn].X) < Lies)
        {
            foreach (var track in (ReadOnlySpan<Track>)[Track.Hips, Track.FootR, Track.FootL])
                bold[track] *= new Vector3(1, 1, Further);
            foreach (var track in (ReadOnlySpan<Track>)[Track.Turn, Track.Chest])
                bold[track] *= new Vector3(Lower, 1, Lower);
        }

        bold[Track.Grow] = isFalling ? new Vector3(0.5f * larger, 0.35f, 0.12f) : new Vector3(0.35f * larger, 0.25f, 0);
        return bold;
    }

    /// <summary>
    /// A blow is one movement. The arm draws back as far as it likes, the body only as far as it comes back from in time: so trunk and feet go ahead of the arm, and the
    /// next blow begins where this one has carried them. Whoever stays in a blow never stands dead.
    /// </summary>
    private static void Flow(List<PoseKey> keys)
    {
        for (var i = keys.Count - 1; i > 1; i--)
        {
            if (!keys[i].IsBlow || keys[i - 1].IsBlow)
                continue;
            var (drawn, fallen) = (keys[i - 1].Pose, keys[i].Pose);
            var held = new Pose();
            held.CopyFrom(drawn);
            var turn = (drawn[Track.Turn] + drawn[Track.Chest] - fallen[Track.Turn] - fallen[Track.Chest]).Length();
            foreach (var track in (ReadOnlySpan<Track>)[Track.Turn, Track.Chest])
                held[track] = Vector3.Lerp(fallen[track], drawn[track], MathF.Min(1, TurnsBy / turn));
            foreach (var track in (ReadOnlySpan<Track>)[Track.Hips, Track.FootR, Track.FootL])
            {
                var way = (drawn[track] - fallen[track]) with { Y = 0 };
                held[track] -= way * MathF.Max(0, 1 - StepsBy / way.Length());
            }

            for (var before = i - 1; before > 0 && keys[before].Pose == drawn; before--)
                keys[before] = keys[before] with { Pose = held };

            // It falls faster and faster, so it sets off twice as early; whoever has no time to hold still has half of it for that.
            var (since, off) = (keys[i - 2], keys[i].Time - 2 * (keys[i].Time - keys[i - 1].Time));
            var soonest = since.Pose == keys[i - 1].Pose ? since.Time + Instant : (since.Time + keys[i].Time) / 2;
            keys[i - 1] = keys[i - 1] with { Time = Math.Clamp(off, MathF.Min(soonest, keys[i - 1].Time), keys[i - 1].Time) };
        }

        // And it swings on slower and slower, twice as long.
        for (var i = 2; i < keys.Count - 1; i++)
        {
            if (keys[i].IsBlow && keys[i - 1].IsBlow && keys[i + 1].Pose == keys[i].Pose)
                keys[i] = new PoseKey(keys[i].Pose, MathF.Min(2 * keys[i].Time - keys[i - 1].Time, keys[i + 1].Time - Instant));
        }

        for (var i = 2; i < keys.Count - 1; i++)
        {
            if (keys[i].Pose != keys[i - 1].Pose || keys[i + 1].IsBlow || !keys.Take(i).Any(static key => key.IsBlow))
                continue;
            var yielding = new Pose();
            yielding.CopyFrom(keys[i].Pose);
            yielding.Approach(keys[i + 1].Pose, Yields);
            keys[i] = keys[i] with { Pose = yielding };
        }
    }

    /// <summary>A little further than from one pose to another. Feet stay where they stand.</summary>
    private static Pose Beyond(Pose from, Pose to, float share)
    {
        var pose = new Pose();
        pose.CopyFrom(to);
        foreach (var track in (ReadOnlySpan<Track>)[Track.Turn, Track.Chest, Track.Head, Track.HandR, Track.AimR, Track.HandL, Track.AimL, Track.Flow])
            pose[track] += (to[track] - from[track]) * share;
        return pose;
    }

    /// <summary>The camera shakes with the last blow, or when it is told to.</summary>
    private static PoseMoment[] MomentsOf(IReadOnlyList<DescriptionLine> lines)
    {
        var moments = new List<PoseMoment>();
        foreach (var line in lines.Where(line => line.Kind != "key"))
        {
            foreach (var deed in Enum.GetValues<PoseDeed>())
            {
                var word = deed.ToString().ToLowerInvariant();
                if (deed != PoseDeed.Shake && line.Has(word))
                    moments.AddRange(line.Rows(word).Select(row => new PoseMoment(deed, row[0])));
            }
        }

        if (lines.FirstOrDefault(line => line.Has("shake"))?.Rows("shake")[0] is { } shake)
        {
            var time = shake.Length > 1 ? shake[1] : moments.Last(moment => moment.Deed == PoseDeed.Hit).Time;
            moments.Add(new PoseMoment(PoseDeed.Shake, time, (int)shake[0]));
        }

        return [.. moments.OrderBy(moment => moment.Time)];
    }

    /// <summary>What the right side does, the left side does there.</summary>
    private static void Mirror(Pose from, Pose to)
    {
        foreach (var (right, left) in Pairs)
            (to[right], to[left]) = (from[left], from[right]);
        foreach (var track in Turns)
            to[track] = from[track] * new Vector3(1, -1, -1);
        foreach (var track in Mirrored)
            to[track] = from[track] * new Vector3(-1, 1, 1);
        to[Track.Flow] = from[Track.Flow] * new Vector3(1, -1, 1);
        to[Track.Grow] = new Vector3(from[Track.Grow].Y, from[Track.Grow].X, from[Track.Grow].Z);
    }

    /// <summary>
    /// Descriptions are right-handed, the game left-handed: what goes to one side there goes to the other here.
    /// </summary>
    private static Vector3 ToGame(Track track, Vector3 value)
    {
        if (Array.IndexOf(Mirrored, track) >= 0)
            return value * new Vector3(-1, 1, 1);
        if (Array.IndexOf(Turns, track) >= 0)
            return value * new Vector3(1, -1, -1);
        return track == Track.Flow ? value * new Vector3(1, -1, 1) : value;
    }
}
