using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Derives a unit's movements from poses: it breathes in its stance, runs, strikes, is hurt, falls and cheers. "clip idle NAME"
/// in its description takes a clip or pose of that name instead.
/// </summary>
internal sealed class UnitClips(PoseBook poses, string unit, IReadOnlyList<DescriptionLine> lines)
{
    public Pose Stance { get; } = StanceOf(poses, lines);

    public List<PoseClip> Make()
    {
        var clips = new List<PoseClip>
        {
            Named("idle", [unit + "-idle"]) ?? Breathe(),
            Named("run", []) ?? (HasHands || Names("run") ? Run(PoseFor("run", "run")) : Scuttle()),
            Named("attack", [unit + "-blow"]) ?? (HasHands ? poses.Clip("strike", "attack") : Lunge()),
            Named("hurt", []) ?? Hurt(),
            Named("down", []) ?? Down(),
            Named("victory", []) ?? (HasHands || Names("victory") ? Cheer() : Hop()),
        };
        var taken = clips.Select(clip => clip.Name).ToHashSet();
        foreach (var line in lines.Where(line => line.Kind == "clip" && !taken.Contains(line.Word(1))))
            clips.Add(Named(line.Word(1), [])
                ?? new PoseClip(line.Word(1), false, new PoseKey(poses.Pose(line.Word(2), line), 0)));
        return clips;
    }

    private static Pose StanceOf(PoseBook poses, IReadOnlyList<DescriptionLine> lines)
    {
        var line = lines.FirstOrDefault(line => line.Kind == "stance");
        return poses.Pose(line?.Word(1) ?? "stand", line);
    }

    /// <summary>The clip that the description or a habit names, or null.</summary>
    private PoseClip? Named(string name, string[] habits)
    {
        if (lines.FirstOrDefault(line => line.Kind == "clip" && line.Word(1) == name) is { } line)
            return poses.HasPose(line.Word(2)) ? null : poses.Clip(line.Word(2), name, line);
        return habits.FirstOrDefault(poses.HasClip) is { } habit ? poses.Clip(habit, name) : null;
    }

    private Pose PoseFor(string name, string or)
    {
        var line = lines.FirstOrDefault(line => line.Kind == "clip" && line.Word(1) == name);
        return line is null ? poses.Pose(or) : poses.Pose(line.Word(2), line);
    }

    /// <summary>The chest rises, the hands and what hangs loose follow a little.</summary>
    private PoseClip Breathe()
    {
        var full = Changed(Stance, pose =>
        {
            pose[Track.Hips] += new Vector3(0, -0.022f, 0);
            pose[Track.Chest] += new Vector3(-2.5f, 0, 0);
            pose[Track.Head] += new Vector3(1.5f, 0, 0);
            pose[Track.HandR] += new Vector3(0.02f, 0.03f, 0);
            pose[Track.HandL] += new Vector3(0.02f, 0.03f, 0);
            pose[Track.Flow] += new Vector3(4, 2, 0);
            pose[Track.Pet] += new Vector3(0, 0.08f, 0);
        });
        return new PoseClip("idle", true, new PoseKey(Stance, 0), new PoseKey(full, 1.2f), new PoseKey(Stance, 2.4f));
    }

    /// <summary>From one long step to the other; between them the feet pass each other and the body rises.</summary>
    private static PoseClip Run(Pose left)
    {
        var right = Changed(left, pose =>
        {
            SwapSteps(pose);
            pose[Track.Turn] *= new Vector3(1, -1, -1);
            pose[Track.Chest] *= new Vector3(1, -1, -1);
        });
        PoseKey[] keys =
        [
            new(left, 0), new(Passing(left, right, Track.FootL), 0.14f, true), new(right, 0.28f, true),
            new(Passing(right, left, Track.FootR), 0.42f, true), new(left, 0.56f, true),
        ];
        return new PoseClip("run", true, keys);

        static void SwapSteps(Pose pose)
        {
            (pose[Track.FootR], pose[Track.FootL]) = (pose[Track.FootL], pose[Track.FootR]);
            (pose[Track.ToeR], pose[Track.ToeL]) = (pose[Track.ToeL], pose[Track.ToeR]);
            // The hands swing against the feet, but what they carry stays where it is held.
            var swing = pose[Track.HandL].Z - pose[Track.HandR].Z;
            pose[Track.HandR] += new Vector3(0, 0, swing * 0.6f);
            pose[Track.HandL] -= new Vector3(0, 0, swing * 0.6f);
        }

        static Pose Passing(Pose from, Pose to, Track standing) => Changed(from, pose =>
        {
            pose.Approach(to, 0.5f);
            var swinging = standing == Track.FootL ? Track.FootR : Track.FootL;
            pose[Track.Hips] += new Vector3(0, 0.07f, 0);
            pose[standing] = new Vector3(pose[standing].X, 0, 0);
            pose[standing + 1] = Vector3.Zero;
            pose[swinging] = new Vector3(pose[swinging].X, 0.42f, 0.05f);
            pose[swinging + 1] = new Vector3(30, 5, 0);
        });
    }

    /// <summary>How everybody else runs: hands and feet swing crosswise, or in pairs when the hands walk too.</summary>
    private PoseClip Scuttle()
    {
        var isFourLegged = Stance[Track.HandR].Y < -0.9f && Stance[Track.HandL].Y < -0.9f;
        var (far, near) = (Step(1), Step(-1));
        return new PoseClip("run", true, new PoseKey(far, 0), new PoseKey(near, 0.2f, true), new PoseKey(far, 0.4f, true));

        Pose Step(float way) => Changed(Stance, pose =>
        {
            pose[Track.Hips] += new Vector3(0, way > 0 ? 0.18f : 0.06f, 0);
            pose[Track.Turn] += new Vector3(isFourLegged ? -6 * way : 6, 0, isFourLegged ? 0 : 5 * way);
            pose[Track.Flow] += new Vector3(24, 6 * way, 0);
            var other = isFourLegged ? way : -way;
            Swing(Track.HandR, way * 0.5f, isFourLegged ? 0.2f : 0);
            Swing(Track.HandL, other * 0.42f, isFourLegged ? 0.14f : 0);
            Swing(Track.FootL, isFourLegged ? -way * 0.5f : way * 0.35f, way > 0 ? 0.12f : 0);
            Swing(Track.FootR, isFourLegged ? -way * 0.42f : -way * 0.35f, way > 0 ? 0 : 0.12f);

            void Swing(Track limb, float ahead, float up) => pose[limb] += new Vector3(0, up, ahead);
        });
    }

    /// <summary>Draws back, then throws itself forwards.</summary>
    private PoseClip Lunge()
    {
        var (back, ahead) = (Moved(-0.25f, -12), Moved(0.5f, 16));
        return new PoseClip("attack", false, new PoseKey(Stance, 0), new PoseKey(back, 0.32f), new PoseKey(ahead, 0.46f, true),
            new PoseKey(ahead, 0.6f), new PoseKey(Stance, 1));

        Pose Moved(float way, float lean) => Changed(Stance, pose =>
        {
            pose[Track.Hips] += new Vector3(0, way * 0.2f, way);
            pose[Track.Turn] += new Vector3(lean, 0, 0);
            pose[Track.HandR] += new Vector3(0, 0.3f, way * 0.8f);
            pose[Track.Flow] += new Vector3(lean * 2, 0, 0);
        });
    }

    private PoseClip Cheer() => new("victory", false, new PoseKey(Stance, 0), new PoseKey(PoseFor("victory", "victory"), 0.35f));

    private PoseClip Hop()
    {
        var up = Changed(Stance, pose =>
        {
            foreach (var track in (ReadOnlySpan<Track>)[Track.Hips, Track.FootR, Track.FootL, Track.HandR, Track.HandL])
                pose[track] += new Vector3(0, 0.35f, 0);
            pose[Track.Turn] += new Vector3(-8, 0, 0);
        });
        return new PoseClip("victory", true, new PoseKey(Stance, 0), new PoseKey(up, 0.2f, true), new PoseKey(Stance, 0.4f, true),
            new PoseKey(Stance, 0.7f));
    }

    private PoseClip Hurt() => new("hurt", false, new PoseKey(Stance, 0), new PoseKey(Reeling(), 0.1f, true),
        new PoseKey(Stance, 0.45f));

    private PoseClip Down()
    {
        var down = PoseFor("down", "down");
        return new PoseClip("down", false, new PoseKey(Stance, 0), new PoseKey(Reeling(), 0.14f, true), new PoseKey(down, 0.6f));
    }

    private Pose Reeling() => HasHands || Names("hurt")
        ? PoseFor("hurt", "hurt")
        : Changed(Stance, pose =>
        {
            pose[Track.Hips] += new Vector3(0, 0.04f, -0.22f);
            pose[Track.Turn] += new Vector3(-15, 14, 8);
            pose[Track.Head] += new Vector3(-16, 18, 8);
            pose[Track.Flow] += new Vector3(-20, 16, 0);
        });

    /// <summary>The description says which clip or pose this one takes.</summary>
    private bool Names(string clip) => lines.Any(line => line.Kind == "clip" && line.Word(1) == clip);

    /// <summary>Whoever moved no joints stands on two legs and fights with his hands.</summary>
    private bool HasHands => !lines.Any(line => line.Kind == "joint" && line.Word(1) is "arm*" or "hand*" or "leg*");

    private static Pose Changed(Pose from, Action<Pose> change)
    {
        var pose = new Pose();
        pose.CopyFrom(from);
        change(pose);
        return pose;
    }
}
