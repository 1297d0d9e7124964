using System.Numerics;

namespace Harbour.Engine;

/// <summary>A unit as the pack made it: its surface in three finenesses, its joints and its movements.</summary>
public sealed partial class Model : Asset
{
    private const uint Kind = 0x42_4D_48; // "HMB"

    /// <summary>No hand or glove reaches further than this from its joint.</summary>
    private const float Bare = 0.25f;

    /// <summary>As far up as a hero stands.</summary>
    private const float Shoulder = 0.8f;

    /// <summary>So begin those of skills.</summary>
    private const string Skill = "skill";

    /// <summary>So end the names of clips that are only seen.</summary>
    public const string Look = "-look";

    /// <summary>So end those that are seen while it comes to blows.</summary>
    public const string Ready = "-ready";

    private readonly Dictionary<string, PoseClip> clips;
    private Vector2? halves;
    private Vector3[]? hull;
    private float? roof;
    private float? eyeHeight;
    private bool? isLeftHanded, steps;
    private (Vector3 Low, Vector3 High)? head;
    private (float Low, float High)? seenFace;

    public Model(Skeleton skeleton, Pose stance, Mesh fine, Mesh plain, IEnumerable<PoseClip> clips)
    {
        (Skeleton, Stance, Fine, Plain) = (skeleton, stance, fine, plain);
        this.clips = clips.ToDictionary(clip => clip.Name);
        foreach (var clip in this.clips.Values)
        {
            clip.Look = this.clips.GetValueOrDefault(clip.Name + Look);
            clip.Looks = clip.Look is null ? [] : [clip.Look, .. MoreLooks(clip.Name)];
            clip.Ready = this.clips.GetValueOrDefault(clip.Name + Ready);
            foreach (var look in clip.Looks)
                look.IsLook = true;
            if (Array.Find(clip.Moments, static moment => moment.Deed == PoseDeed.Hit) is not { Time: > 0 and var lands })
                continue;
            var isSkill = clip.Name.StartsWith(Skill, StringComparison.Ordinal);
            foreach (var look in clip.Looks)
            {
                look.Meets = (IsLeftHanded ? 0 : MeetingOf(look, lands), lands);
                if (isSkill)
                    look.HoldPeak();
            }
        }
    }

    public Skeleton Skeleton { get; }

    /// <summary>How it stands when nothing moves it.</summary>
    public Pose Stance { get; }

    /// <summary>For portraits and showcases.</summary>
    public Mesh Fine { get; }

    /// <summary>
    /// For battles: the same figure from a third to half as many triangles. Its <see cref="Mesh.Far"/> has half of those again,
    /// for who is small in the picture, and for shadows.
    /// </summary>
    public Mesh Plain { get; }

    /// <summary>The radius of its trunk, as far up as a hero stands: arms and what they hold don't count.</summary>
    public float Girth => (Halves.X + Halves.Y) / 2;

    /// <summary>Half its width and half its depth, without what little sticks out.</summary>
    public Vector2 Halves => halves ??= MeasureHalves(Shoulder);

    /// <summary>The same at its widest, however high that is: a canopy reaches further than who stands below it.</summary>
    public float Roof => roof ??= MeasureHalves(float.MaxValue) is var all ? MathF.Min(all.X, all.Y) : 0;

    /// <summary>Its outermost corners as it stands: those on which it can lie.</summary>
    public Vector3[] Hull => hull ??= MeasureHull();

    /// <summary>How high its eyes are as it stands.</summary>
    public float EyeHeight => eyeHeight ??= MeasureEyes();

    /// <summary>
    /// The box around its head as it stands, with all that is above its eyes: what a picture of its face has to show.
    /// </summary>
    public (Vector3 Low, Vector3 High) Head => head ??= MeasureHead();

    /// <summary>How far its face reaches above its eyes; what is higher is a hat.</summary>
    public float Brow => MathF.Min((Head.High.Y - Head.Low.Y) / 2, Head.High.Y - EyeHeight);

    /// <summary>From where to where its face goes as it stands: eyes, mouth, and a forehead that goes with them. What is higher is a hat, a crown or a cake.</summary>
    public (float Low, float High) Face => seenFace ??= MeasureFace();

    /// <summary>Holds something in the left hand only, as a bow.</summary>
    public bool IsLeftHanded => isLeftHanded ??= Held(Bone.HandL) > Bare && Held(Bone.HandR) < Bare;

    /// <summary>Its feet hold the ground as it runs: it has some.</summary>
    public bool Steps => steps ??= Clip("run")?.Look?.GroundPace > 0;

    /// <summary>What one can tell apart in a hand: a plain weapon, a fine and a rare one, and those that have a shape of their own.</summary>
    public static readonly string[] Weapons = ["plain", "fine", "rare", "driftwood", "hatchet"];

    /// <summary>
    /// What heroes put on over all that they wear already. Each name is that of a piece of the kit, of the unit that shows it alone, and so of its picture on cards:
    /// nobody gets anything else than they were promised.
    /// </summary>
    public static readonly string[] Things =
    [
        "alarm-clock-hat", "kettle-hat", "lantern-hat", "umbrella-hat", "beehive-hat", "toy-boat-hat", "feather-charm", "ladle-charm",
        "lifebuoy-charm", "lens-charm", "kite-charm", "fish-hook-charm", "bee-charm", "teacup-charm", "horseshoe-charm", "pearl-tea-charm",
        "tailwind-boots", "hobnail-boots", "soup-boots", "brass-boots", "drummer-gloves", "conductor-gloves", "tailor-gloves", "clockmaker-gloves",
        "apron-keepsake", "trousers-keepsake", "bottle-keepsake", "anchor-keepsake", "jumper-keepsake", "skirt-keepsake", "lantern-keepsake", "chain-keepsake",
        "duck-ring-keepsake", "wind-up-key-keepsake", "party-cracker-keepsake", "frog-trousers-keepsake", "post-horn-keepsake", "beach-ball-keepsake",
        "curtain-cape-keepsake", "hammer-keepsake", "snail-shell-keepsake", "boomerang-keepsake", "boxing-gloves", "brass-cymbals",
    ];

    /// <summary>What each of the <see cref="Weapons"/> but the plain one adds to that in hand, then the <see cref="Things"/>. It is only seen.</summary>
    public Mesh[] Trims { get; init; } = [];

    /// <summary>They can put away what they hold: whoever has no hands, or is what they hold, can't.</summary>
    public bool CanFreeHands => KindFace is null && MathF.Max(Stance[Track.HandR].Y, Stance[Track.HandL].Y) > OnGround;

    /// <summary>Hands below that are feet, in arm lengths.</summary>
    private const float OnGround = -0.9f;

    /// <summary>
    /// What the face of a guest has more of once they have made peace: large eyes, and a smile. It is only seen.
    /// </summary>
    public Mesh? KindFace { get; init; }

    /// <summary>The look of one of the <see cref="Weapons"/>.</summary>
    public Mesh? Trim(int weapon) => weapon <= 0 || weapon > Trims.Length ? null : Trims[weapon - 1];

    /// <summary>The look of one of the <see cref="Things"/>.</summary>
    public Mesh? Worn(int thing) => thing < 0 ? null : Trim(Weapons.Length + thing);

    /// <summary>How high it reaches with some of the <see cref="Things"/> on.</summary>
    public float HeightWith(int[] worn)
    {
        var height = Plain.High.Y;
        foreach (var thing in worn)
            height = MathF.Max(height, Worn(thing)?.High.Y ?? 0);
        return height;
    }

    /// <summary>Seen from its head, the highest place of what is on that, with some of the <see cref="Things"/>.</summary>
    public float TopOfHead(int[] worn) => worn.Select(Worn).Prepend(Plain).OfType<Mesh>()
        .SelectMany(static mesh => mesh.Vertices.Where(static corner => corner.Bone == (int)Bone.Head).Select(corner => mesh.Origin.Y + corner.Y * mesh.Grain)).DefaultIfEmpty().Max();

    public IReadOnlyDictionary<string, PoseClip> Clips => clips;

    /// <summary>The clip of that name, or null.</summary>
    public PoseClip? Clip(string name) => clips.GetValueOrDefault(name);

    /// <summary>What is furthest ahead at a time of a movement, in its own space: the tip of a weapon, as a rule.</summary>
    public Vector3 TipAt(PoseClip clip, float time)
    {
        var (pose, bones, tip) = (new Pose(), new Matrix4x4[Skeleton.BoneCount], Vector3.Zero);
        clip.Sample(time, pose);
        Skeleton.Solve(pose, bones);
        foreach (var corner in Plain.Vertices)
        {
            var bone = corner.Bone >= Countenance.RightBrow ? (int)Skeleton.Face.On : corner.Bone;
            if (bone < Skeleton.BoneCount
                && Vector3.Transform(Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z) * Plain.Grain, bones[bone])
                is var place && place.Z > tip.Z)
                tip = place;
        }

        return tip;
    }

    /// <summary>
    /// When a blow's weapon is furthest ahead, where whoever is struck stands, around the time at which it lands; 0 where it is there then, or nothing swings.
    /// </summary>
    private float MeetingOf(PoseClip look, float lands)
    {
        const float early = 0.04f, late = 0.12f, step = 0.01f, blade = 0.42f, gains = 0.08f, aside = 0.6f, high = 0.3f, middle = 0.3f;
        var (pose, bones) = (new Pose(), new Matrix4x4[Skeleton.BoneCount]);
        var (best, most) = (0f, AheadAt(lands) + gains * Plain.High.Y);
        for (var time = lands - early; time < MathF.Min(lands + late, look.Length); time += step)
        {
            if (AheadAt(time) - MathF.Abs(time - lands) is var ahead && ahead > most)
                (best, most) = (time, ahead);
        }

        return best;

        float AheadAt(float time)
        {
            look.Sample(time, pose);
            Skeleton.Solve(pose, bones);
            var at = Vector3.Transform(new Vector3(0, blade, 0), bones[(int)Bone.HandR]);
            return at.Z - MathF.Abs(at.X) * aside - MathF.Abs(at.Y - middle * Plain.High.Y) * high;
        }
    }

    /// <summary>Where the corners of its mesh are in a pose, in its own space, and the bones that carry them.</summary>
    public IEnumerable<(Bone Bone, Vector3 At)> CornersIn(Pose pose)
    {
        var bones = new Matrix4x4[Skeleton.CarrierCount];
        Skeleton.Solve(pose, bones);
        foreach (var corner in Plain.Vertices)
            yield return ((Bone)corner.Bone, Vector3.Transform(Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z)
                * Plain.Grain, bones[corner.Bone]));
    }

    private Vector3[] MeasureHull()
    {
        const int ways = 60;
        const float golden = 2.399963f;
        Vector3[] corners = [.. CornersIn(Stance).Select(static corner => corner.At)];
        return [.. Enumerable.Range(0, ways).Select(Way).Select(way => corners.MaxBy(corner => Vector3.Dot(corner, way))).Distinct()];

        static Vector3 Way(int n)
        {
            var up = 1 - (2 * n + 1f) / ways;
            return new Vector3(MathF.Sqrt(1 - up * up) * MathF.Cos(n * golden), up, MathF.Sqrt(1 - up * up) * MathF.Sin(n * golden));
        }
    }

    /// <summary>
    /// How far a movement takes its face from where that is as it stands, and by how much it turns it or what is around it, in
    /// radians.
    /// </summary>
    public (float Way, float Turn) MovesFace(PoseClip clip)
    {
        var (bones, way, turn) = (new Matrix4x4[Skeleton.BoneCount], 0f, 0f);
        Skeleton.Solve(Stance, bones);
        var rest = bones[(int)Skeleton.Face.On];
        Bone[] around = [Bone.Hips, Bone.Chest, Skeleton.Face.On]; // a body that turns hides the eyes that lie deep in it
        var looks = Array.ConvertAll(around, bone => Ahead(bones[(int)bone]));
        var eyes = Matrix4x4.Invert(rest, out var back) ? Vector3.Transform(new Vector3(0, EyeHeight, 0), back) : default;
        foreach (var key in clip.Keys)
        {
            Skeleton.Solve(key.Pose, bones);
            var now = bones[(int)Skeleton.Face.On];
            way = MathF.Max(way, Vector3.Distance(Vector3.Transform(eyes, rest), Vector3.Transform(eyes, now)));
            for (var i = 0; i < looks.Length; i++)
                turn = MathF.Max(turn, MathF.Acos(Math.Clamp(Vector3.Dot(looks[i], Ahead(bones[(int)around[i]])), -1, 1)));
        }

        return (way, turn);

        static Vector3 Ahead(Matrix4x4 bone) => Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, bone));
    }

    /// <summary>"attack1-look2" and so on.</summary>
    private IEnumerable<PoseClip> MoreLooks(string name)
    {
        for (var i = 2; clips.TryGetValue($"{name}{Look}{i}", out var look); i++)
            yield return look;
    }

    public static Model Read(byte[] file, string path)
    {
        var from = new DataReader(DataFormat.Open(file, Kind));
        var skeleton = new Skeleton(from.Array<Vector3>(), from.Bool(),
            from.Bool() ? new Countenance((Bone)from.Int(), from.Vector(), from.Vector(), from.Vector())
                { Brow = from.Vector(), Smile = from.Vector(), Lift = from.Vector(), Lean = from.Vector(), Scowl = from.Float(), IsFriendly = from.Bool() } : null);
        var poses = new Pose[from.Count(Pose.TrackCount * 12)];
        for (var i = 0; i < poses.Length; i++)
        {
            poses[i] = new Pose();
            foreach (ref var track in poses[i].Tracks)
                track = from.Vector();
        }

        var stance = poses[from.Int()];
        var clips = new PoseClip[from.Count()];
        for (var i = 0; i < clips.Length; i++)
        {
            var (name, loops) = (from.Text(), from.Bool());
            var keys = new PoseKey[from.Count(9)];
            for (var key = 0; key < keys.Length; key++)
                keys[key] = new PoseKey(poses[from.Int()], from.Float(), from.Bool());
            var moments = new PoseMoment[from.Count(12)];
            for (var moment = 0; moment < moments.Length; moment++)
                moments[moment] = new PoseMoment((PoseDeed)from.Int(), from.Float(), from.Int());
            clips[i] = new PoseClip(name, loops, keys) { Moments = moments };
        }

        var (fine, plain) = (Mesh.Read(ref from), Mesh.Read(ref from));
        if (from.Bool())
            plain.Far = Mesh.Read(ref from);
        var trims = new Mesh[from.Count()];
        for (var i = 0; i < trims.Length; i++)
            trims[i] = Mesh.Read(ref from);
        return new Model(skeleton, stance, fine, plain, clips) { Trims = trims, KindFace = from.Bool() ? Mesh.Read(ref from) : null };
    }

    public byte[] Write() => DataFormat.File(Kind, to =>
    {
        var poses = new List<Pose> { Stance };
        foreach (var clip in clips.Values)
            foreach (var key in clip.Keys)
                if (!poses.Contains(key.Pose))
                    poses.Add(key.Pose);

        DataFormat.Write(to, Skeleton.Joints);
        to.Write(Skeleton.HasBow);
        to.Write(Skeleton.HasFace);
        if (Skeleton.HasFace)
        {
            to.Write((int)Skeleton.Face.On);
            foreach (var part in (ReadOnlySpan<Vector3>)[Skeleton.Face.RightEye, Skeleton.Face.LeftEye, Skeleton.Face.Mouth, Skeleton.Face.Brow, Skeleton.Face.Smile, Skeleton.Face.Lift, Skeleton.Face.Lean])
                DataFormat.Write(to, part);
            to.Write(Skeleton.Face.Scowl);
            to.Write(Skeleton.Face.IsFriendly);
        }

        DataFormat.Write(to, poses, pose =>
        {
            foreach (var track in pose.Tracks)
                DataFormat.Write(to, track);
        });
        to.Write(0);
        DataFormat.Write(to, clips.Values, clip =>
        {
            to.Write(clip.Name);
            to.Write(clip.Loops);
            to.Write(clip.Keys.Length);
            foreach (var key in clip.Keys)
            {
                to.Write(poses.IndexOf(key.Pose));
                to.Write(key.Time);
                to.Write(key.IsBlow);
            }

            to.Write(clip.Moments.Length);
            foreach (var moment in clip.Moments)
            {
                to.Write((int)moment.Deed);
                to.Write(moment.Time);
                to.Write(moment.Number);
            }
        });
        Fine.Write(to);
        Plain.Write(to);
        to.Write(Plain.Far is not null);
        Plain.Far?.Write(to);
        DataFormat.Write(to, Trims, trim => trim.Write(to));
        to.Write(KindFace is not null);
        KindFace?.Write(to);
    });

    protected internal override void Free()
    {
        Fine.Free();
        Plain.Free();
        foreach (var trim in Trims)
            trim.Free();
        KindFace?.Free();
    }

    /// <summary>How far what hangs from a hand reaches.</summary>
    private float Held(Bone hand)
    {
        var far = 0f;
        foreach (var corner in Plain.Vertices)
        {
            if (corner.Bone == (int)hand)
                far = MathF.Max(far, (Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z) * Plain.Grain).Length());
        }

        return far;
    }

    private (Vector3 Low, Vector3 High) MeasureHead()
    {
        const float chin = 0.45f; // of whoever has nothing but eyes, as a share of what is above them
        var bones = new Matrix4x4[Skeleton.CarrierCount];
        Skeleton.Solve(Stance, bones);
        var (low, high) = (new Vector3(0, EyeHeight, 0), new Vector3(0, EyeHeight, 0));
        foreach (var corner in Plain.Vertices)
        {
            var place = Vector3.Transform(Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z) * Plain.Grain,
                bones[corner.Bone]);
            if (corner.Bone == (int)Bone.Head || corner.Bone >= Countenance.Right
                || (Cape.BoneOf(corner.Bone) ?? (Bone)corner.Bone) is Bone.Hips or Bone.Chest or Bone.Hair && place.Y > EyeHeight)
                (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
        }

        return (low with { Y = MathF.Min(low.Y, EyeHeight - chin * (high.Y - EyeHeight)) }, high);
    }

    private (float Low, float High) MeasureFace()
    {
        const float high = 3.6f, above = 0.7f, chin = 0.15f; // in distances between the eyes, and as shares of that
        var (size, low) = (Head.High.Y - Head.Low.Y, EyeHeight);
        if (Skeleton.HasFace)
        {
            var bones = new Matrix4x4[Skeleton.BoneCount];
            Skeleton.Solve(Stance, bones);
            var face = Skeleton.Face;
            if (MathF.Abs(face.LeftEye.X - face.RightEye.X) is > 0 and var apart)
                size = MathF.Min(size, apart * high);
            if ((face.HasMouth ? face.Mouth : face.Smile) is var mouth && mouth != default)
                low = MathF.Min(low, Vector3.Transform(mouth, bones[(int)face.On]).Y - chin * size);
        }

        return (MathF.Min(low, EyeHeight - (1 - above) * size), MathF.Min(Head.High.Y, EyeHeight + above * size));
    }

    private float MeasureEyes()
    {
        const float guessed = 0.75f;
        var bones = new Matrix4x4[Skeleton.BoneCount];
        Skeleton.Solve(Stance, bones);
        var face = Skeleton.Face;
        return Skeleton.HasFace ? Vector3.Transform((face.RightEye + face.LeftEye) / 2, bones[(int)face.On]).Y
            : Plain.High.Y * guessed;
    }

    /// <param name="up">What is higher doesn't count.</param>
    private Vector2 MeasureHalves(float up)
    {
        const float most = 0.95f;
        var bones = new Matrix4x4[Skeleton.BoneCount];
        Skeleton.Solve(Stance, bones);
        var (wide, deep) = (new List<float>(), new List<float>());
        foreach (var corner in Plain.Vertices)
        {
            // A skirt counts as it hangs from the hips, an eye as the head that it looks out of.
            var bone = corner.Bone < Skeleton.BoneCount ? corner.Bone : corner.Bone < Cape.First ? (int)Bone.Hips : Cape.BoneOf(corner.Bone) is { } hangs ? (int)hangs
                : (int)Skeleton.Face.On;
            if ((Bone)bone > Bone.Head)
                continue;
            var place = Vector3.Transform(Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z) * Plain.Grain, bones[bone]);
            if (place.Y > up)
                continue;
            wide.Add(MathF.Abs(place.X));
            deep.Add(MathF.Abs(place.Z));
        }

        return new Vector2(Most(wide), Most(deep));

        static float Most(List<float> sizes)
        {
            sizes.Sort();
            return sizes.Count == 0 ? 0 : sizes[(int)(sizes.Count * most)];
        }
    }
}
