using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// All movements of a unit. It breathes in its stance and runs by itself; everything else is a clip, its own ("yx_010-skill1") or
/// that of all who are built alike ("hands-hurt", "paws-die", "beast-fly"). "clip enter NAME" in its description names another.
/// </summary>
/// <param name="kin">How it is built: see <see cref="UnitBuilder"/>.</param>
/// <param name="hasShield">The left hand holds something broad.</param>
internal sealed class UnitClips(PoseBook poses, string unit, IReadOnlyList<DescriptionLine> lines, string kin, bool hasShield)
{
    /// <summary>What hands do along with words; whoever holds a shield keeps it out of their face.</summary>
    private static readonly string[] Gestures =
    [
        "talk", "talk2", "talk3", "ask", "exclaim", "muse", "nod", "wonder", "startle", "shrug", "count", "point", "floor", "sky", "span", "give", "take", "read", "laugh", "blush", "sigh", "no", "hush",
        "thanks", "phew", "shout", "wave", "pat", "lean", "ponder", "wait", "attend",
    ];

    /// <summary>What one does for joy, and for pictures. There, too, one wants to see the face, not the shield.</summary>
    private static readonly string[] Joys = ["photo", "breather", "hurray", "bump", "bump2", "bows", "claps", "jig", "flops"];

    /// <summary>A hand tells something once it has gone so far from its rest; further ahead, aside or up than this it isn't at the face; and a finger points along the arm.</summary>
    private const float Told = 0.25f, BeforeFace = 0.5f, BesideFace = 0.55f, OverHead = 0.7f, Along = 0.9f;

    private static readonly Vector3 Hanging = new(0.5f, -1, 0.3f);

    /// <summary>
    /// A foot through both steps of a run, from its landing on: how far ahead and how high it is in leg lengths, and how its toe points down.
    /// On the ground it goes back evenly.
    /// </summary>
    private static readonly (float Ahead, float Up, float Toe)[] Steps =
    [
        (0.44f, 0, -8), (0.11f, 0, 0), (-0.22f, 0, 10), (-0.55f, 0.06f, 42), (-0.78f, 0.3f, 66), (-0.7f, 0.6f, 80),
        (-0.36f, 0.7f, 70), (0.04f, 0.62f, 48), (0.4f, 0.54f, 26), (0.64f, 0.4f, 4), (0.7f, 0.2f, -14), (0.6f, 0.05f, -16),
    ];

    /// <summary>Only ever seen, never asked for by rules.</summary>
    private static readonly string[] Shown =
    [
        .. Gestures, .. Joys, "stagger", "spent", "flinch", "dodge", "tumble", "spring", "halt", "start", "turn", "pivot", "winces", "creeps", "sat", "pulls", "hauls", "heaves", "drives", "rebounds", "kicks", "pushes", "knocks", "holds", "hangs", "bites",
    ];

    /// <summary>The game knows these states; a unit without a clip for one takes what comes nearest.</summary>
    private static readonly string[] States =
    [
        "attack1", "attack2", "attack3", "attack4", "attack5",
        "skill1", "skill2", "skill3", "skill4", "skill102", "skill202", "skill302", "skill402",
        "hurt", "down", "die", "fly", "control", "init", "summon", "victory", "idle01", "gather", "ride",
        .. Shown,
    ];

    public Pose Stance { get; } = poses.Own = StanceOf(poses, lines);

    /// <summary>In another outfit a hero fights as in the first.</summary>
    private readonly string fighter = unit.EndsWith("_b", StringComparison.Ordinal) ? unit[..^2] : unit;

    /// <summary>For all that is only seen. Whoever stands at ease in another pose than the rules have begins there: "NAME-rest".</summary>
    private PoseBook Looks => rested ?? poses;

    private PoseBook? rested;

    public List<PoseClip> Make()
    {
        if (poses.HasPose(fighter + "-rest"))
            rested = poses.From(fighter + "-rest");
        var blow = Named("attack") ?? Clip("blow", "attack", unit)!;
        var clips = new List<PoseClip> { Named("idle") ?? Clip("idle", "idle", unit) ?? Breathe(Stance, "idle"), Named("run") ?? Run() };
        clips.AddRange(States.Select(state => Named(state) ?? Clip(state, state, fighter, blow)).OfType<PoseClip>()
            .Select(clip => !hasShield ? clip : Gestures.Contains(clip.Name) ? Aside(clip) : Joys.Contains(clip.Name) ? Aside(clip, tells: false) : clip));
        clips.Add(clips.Find(clip => clip.Name == "attack1")?.Called("attack") ?? blow);
        clips.AddRange(clips.Select(clip => LookOf(clip, blow)).OfType<PoseClip>().ToList());
        if (hasShield)
            clips.Add(Aside(clips.Find(static clip => clip.Name == "idle" + Model.Look) ?? clips[0]).Called("chat"));
        clips.AddRange(lines.Where(line => line.Kind == "clip").Select(line => line.Word(1)).Distinct()
            .Where(name => clips.TrueForAll(clip => clip.Name != name)).Select(name => Named(name)!));
        return clips;
    }

    /// <summary>
    /// How a movement looks, where that is more than the rules need: "NAME-look" of the unit itself or of its kin; strikes swing over and
    /// settle by themselves.
    /// </summary>
    private PoseClip? LookOf(PoseClip clip, PoseClip blow)
    {
        var called = clip.Name + Model.Look;
        var state = clip.Name == "attack" ? "attack1" : clip.Name;
        if (Shown.Contains(state))
            return null;
        if (hasShield && state == "victory")
            return Aside(clip, tells: false).Called(called);
        var isOwn = Named(clip.Name) is not null;
        var (own, common) = ($"{fighter}-{state}", $"{kin}-{state}");
        if (poses.HasClip(own + Model.Look))
            return Look(own);
        if (isOwn)
            return null;
        if (state == "run" && kin == "hands")
            return Sprint(poses.Pose(poses.HasPose(fighter + "-run") ? fighter + "-run" : "run"), called);
        var heading = poses.HasClip(own) ? own : common;
        if (poses.HasClip(heading + Model.Look))
            return Look(heading);
        if (!poses.HasClip(heading))
            return state == "idle" && rested is not null ? Breathe(rested.Own, called) : null;
        return poses.IsTimed(heading) ? Looks.Timed(heading, called, blow, isLook: true, BoldnessOf(state)) : rested is not null ? Looks.Clip(heading, called) : null;

        PoseClip Look(string heading) => Looks.Clip(heading + Model.Look, called, isBlow: state.StartsWith("attack", StringComparison.Ordinal) || state.StartsWith("skill", StringComparison.Ordinal));
    }

    /// <summary>Heroes' strikes are larger than life, and their great skill most of all. Foes keep their size: one reads in them what comes next.</summary>
    private float BoldnessOf(string state)
    {
        const float great = 1.8f;
        return !fighter.StartsWith("yx_", StringComparison.Ordinal) ? 0 : state == "skill4" ? great : state.StartsWith("attack", StringComparison.Ordinal) || state.StartsWith("skill", StringComparison.Ordinal) ? 1 : 0;
    }

    /// <summary>
    /// The left arm hangs beside the body, its shield with it. The right hand tells what the left one would have told, except near the face: there is a
    /// blade in it, which hangs down or shows the way.
    /// </summary>
    /// <param name="tells">Else the right hand goes on with what it does: a sword in the air is joy enough.</param>
    private static PoseClip Aside(PoseClip clip, bool tells = true)
    {
        var rest = clip.Keys[0].Pose;
        return new(clip.Name, clip.Loops, [.. clip.Keys.ToArray().Select(key => key with
        {
            Pose = Changed(key.Pose, pose =>
            {
                var (hand, aim) = (pose[Track.HandL], pose[Track.AimL]);
                if (tells && Vector3.Distance(hand, rest[Track.HandL]) > Told && (hand.Z > BeforeFace || hand.X > BesideFace || hand.Y > OverHead))
                {
                    pose[Track.HandR] = hand;
                    pose[Track.AimR] = hand.Y > OverHead || Vector3.Dot(Vector3.Normalize(hand), Vector3.Normalize(aim)) > Along ? hand : Hanging;
                }

                (pose[Track.HandL], pose[Track.AimL]) = (new Vector3(0.62f, -0.72f, 0.02f), new Vector3(0.25f, 1, 0.1f));
            }),
        })]);
    }

    private static Pose StanceOf(PoseBook poses, IReadOnlyList<DescriptionLine> lines)
    {
        var line = lines.FirstOrDefault(line => line.Kind == "stance");
        return poses.Pose(line?.Word(1) ?? "stand", line);
    }

    /// <summary>The clip that the description names, or null; a pose may stand for one.</summary>
    private PoseClip? Named(string name)
    {
        if (lines.LastOrDefault(line => line.Kind == "clip" && line.Word(1) == name) is not { } line)
            return null;
        return poses.HasPose(line.Word(2))
            ? new PoseClip(name, false, new PoseKey(poses.Pose(line.Word(2), line), 0))
            : poses.Clip(line.Word(2), name, line);
    }

    /// <summary>The unit's own clip, that of its kin, or null.</summary>
    private PoseClip? Clip(string name, string called, string owner, PoseClip? blow = null)
    {
        var heading = new[] { owner, kin, kin == "hands" ? kin : "beast" }.Select(who => $"{who}-{name}").FirstOrDefault(poses.HasClip);
        return heading is null ? null : poses.IsTimed(heading) ? poses.Timed(heading, called, blow) : (Shown.Contains(called) ? Looks : poses).Clip(heading, called);
    }

    private PoseClip Run() => kin == "hands" ? Run(poses.Pose("run")) : Scuttle();

    /// <summary>The chest rises, the hands and what hangs loose follow a little.</summary>
    private static PoseClip Breathe(Pose stance, string called)
    {
        var full = Changed(stance, pose =>
        {
            pose[Track.Hips] += new Vector3(0, -0.022f, 0);
            pose[Track.Chest] += new Vector3(-2.5f, 0, 0);
            pose[Track.Head] += new Vector3(1.5f, 0, 0);
            pose[Track.HandR] += new Vector3(0.02f, 0.03f, 0);
            pose[Track.HandL] += new Vector3(0.02f, 0.03f, 0);
            pose[Track.Flow] += new Vector3(4, 2, 0);
            pose[Track.Pet] += new Vector3(0, 0.08f, 0);
        });
        return new PoseClip(called, true, new PoseKey(stance, 0), new PoseKey(full, 1.2f), new PoseKey(stance, 2.4f));
    }

    /// <summary>
    /// A run as one sees it: a foot lands below the body, stays on its place of the ground, pushes off and is drawn up, and for a moment
    /// both are in the air. The hands swing against the feet.
    /// </summary>
    private static PoseClip Sprint(Pose left, string called)
    {
        const float length = 0.52f, low = -0.06f, bounce = 0.22f, roll = 14, twist = 15, swing = 22, shift = 0.17f;
        var right = OtherStep(left);
        var keys = new PoseKey[Steps.Length + 1];
        for (var i = 0; i < keys.Length; i++)
        {
            var turn = MathF.Tau * i / Steps.Length;
            var ahead = (1 - MathF.Cos(turn)) / 2;
            keys[i] = new PoseKey(Changed(left, pose =>
            {
                pose.Approach(right, ahead);
                foreach (var (hand, before, after) in (ReadOnlySpan<(Track, Vector3, Vector3)>)[
                    (Track.HandR, right[Track.HandR], left[Track.HandR]), (Track.HandL, right[Track.HandL], left[Track.HandL])])
                    pose[hand] = Vector3.Lerp(before, after, ahead);
                pose[Track.Hips] = left[Track.Hips] + new Vector3(-shift * MathF.Sin(turn + MathF.PI / 4), low - bounce * MathF.Cos(2 * turn - MathF.PI / 2), 0.04f);
                pose[Track.Turn] += new Vector3(0, twist * MathF.Cos(turn), roll * MathF.Sin(turn));
                pose[Track.Chest] -= new Vector3(0, 2 * twist * MathF.Cos(turn), 0.6f * roll * MathF.Sin(turn));
                pose[Track.Head] += new Vector3(-4 * MathF.Sin(2 * turn), 0, -0.5f * roll * MathF.Sin(turn));
                pose[Track.Flow] += new Vector3(12 * MathF.Sin(2 * turn), swing * MathF.Sin(turn), 0);
                (pose[Track.FootL], pose[Track.ToeL]) = Step(i);
                (pose[Track.FootR], pose[Track.ToeR]) = Step(i + Steps.Length / 2);
            }), length * i / Steps.Length, true);
        }

        return new PoseClip(called, true, keys);

        static (Vector3 Foot, Vector3 Toe) Step(int at)
        {
            var (ahead, up, toe) = Steps[at % Steps.Length];
            return (new Vector3(0.02f, up, ahead), new Vector3(toe, 5, 0));
        }
    }

    /// <summary>From one long step to the other; between them the feet pass each other and the body rises.</summary>
    private static PoseClip Run(Pose left)
    {
        var right = OtherStep(left);
        PoseKey[] keys =
        [
            new(left, 0), new(Passing(left, right, Track.FootL), 0.14f, true), new(right, 0.28f, true),
            new(Passing(right, left, Track.FootR), 0.42f, true), new(left, 0.56f, true),
        ];
        return new PoseClip("run", true, keys);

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

    /// <summary>The same with the other foot ahead. The hands swing, too, but what they carry stays where it is held.</summary>
    private static Pose OtherStep(Pose step) => Changed(step, static pose =>
    {
        (pose[Track.FootR], pose[Track.FootL]) = (pose[Track.FootL], pose[Track.FootR]);
        (pose[Track.ToeR], pose[Track.ToeL]) = (pose[Track.ToeL], pose[Track.ToeR]);
        var swing = pose[Track.HandL].Z - pose[Track.HandR].Z;
        pose[Track.HandR] += new Vector3(0, 0, swing * 0.6f);
        pose[Track.HandL] -= new Vector3(0, 0, swing * 0.6f);
        pose[Track.Turn] *= new Vector3(1, -1, -1);
        pose[Track.Chest] *= new Vector3(1, -1, -1);
    });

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

    private static Pose Changed(Pose from, Action<Pose> change)
    {
        var pose = new Pose();
        pose.CopyFrom(from);
        change(pose);
        return pose;
    }
}
