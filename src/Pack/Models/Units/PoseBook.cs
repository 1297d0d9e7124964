using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Poses and clips of a description, in the game's space. "pose NAME" holds tracks and may begin with "like OTHER"; "clip NAME"
/// holds "key POSE at SECONDS [snap]" and may say "loop".
/// </summary>
internal sealed class PoseBook(DescriptionBook book)
{
    private static readonly Track[] Mirrored = [Track.Hips, Track.Pet];
    private static readonly Track[] Turns = [Track.Turn, Track.Chest, Track.Head];
    private static readonly string[] Names = [.. Enum.GetNames<Track>().Select(name => name.ToLowerInvariant())];

    private readonly Dictionary<string, Pose> known = [];

    public bool HasPose(string name) => book.Has("pose " + name);

    public bool HasClip(string name) => book.Has("clip " + name);

    public Pose Pose(string name, DescriptionLine? asker = null)
    {
        if (known.TryGetValue(name, out var pose))
            return pose;
        var lines = book.Get("pose " + name, asker);
        known.Add(name, pose = new Pose());
        foreach (var line in lines)
        {
            if (line.Words is ["like", var other, ..])
                pose.CopyFrom(Pose(other, line));
            for (var track = 0; track < Engine.Pose.TrackCount; track++)
            {
                if (line.Has(Names[track]))
                    pose.Tracks[track] = ToGame((Track)track, line.Vector(Names[track]));
            }
        }

        return pose;
    }

    public PoseClip Clip(string name, string called, DescriptionLine? asker = null)
    {
        var lines = book.Get("clip " + name, asker);
        var keys = new List<PoseKey>();
        foreach (var line in lines.Where(line => line.Kind == "key"))
        {
            var time = line.Number("at");
            if (keys.Count == 0 ? time != 0 : time <= keys[^1].Time)
                throw line.Mistake("keys begin at 0, and each comes after the one before");
            keys.Add(new PoseKey(Pose(line.Word(1), line), time, line.Says("snap")));
        }

        if (keys.Count == 0)
            throw (lines.Count > 0 ? lines[0] : asker)?.Mistake($"clip {name} has no key")
                ?? new SourceException("", 0, $"clip {name} has no key");
        return new PoseClip(called, name.EndsWith("-idle", StringComparison.Ordinal) || lines.Any(line => line.Kind == "loop"),
            [.. keys]);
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
