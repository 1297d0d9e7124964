using System.Numerics;

namespace Harbour.Engine;

/// <content>Where its bones are: by the rules, whenever somebody asks, and as one sees them.</content>
public sealed partial class ModelRenderer
{
    private readonly Matrix4x4[] bones = new Matrix4x4[Skeleton.CarrierCount];
    private readonly Matrix4x4[] shown = new Matrix4x4[Skeleton.CarrierCount];
    private readonly List<SceneObject> followers = [];
    private Matrix4x4 drawn;
    private int solvedVersion = -1;
    private int ledFrame = -1;
    private bool areBonesBehind;

    /// <summary>Where a bone is in the world: for what a hand holds, and for the places where spells begin and hit. Whoever is drawn aside counts as in place.</summary>
    public Matrix4x4 PlaceOf(Bone bone)
    {
        if (model == null)
            return Object.Matrix;
        Solve(model);
        return bones[(int)bone] * Object.Matrix;
    }

    /// <summary>It was there at the end of the last frame. Whoever asks where it is seen only reads: nothing of it moves for being looked at.</summary>
    private bool IsShown => item is not null && shownAt != float.NegativeInfinity;

    /// <summary>Where one sees a bone: for what is only seen. Never shown, it is where the rules have it.</summary>
    internal Matrix4x4 SeenAt(Bone bone) => IsShown ? shown[(int)bone] * TurnedPlace : PlaceOf(bone);

    /// <summary>Where a bone was last seen, drawn aside, thrown back by blows and all: for what lies on the body.</summary>
    public Matrix4x4 DrawnAt(Bone bone) => IsShown ? shown[(int)bone] * drawn : PlaceOf(bone);

    /// <summary>How far behind this step the picture shows it that is being drawn, or one of its bones.</summary>
    internal Vector3 Lag(Bone? bone = null) => item?.Lag(bone) ?? default;

    /// <summary>So much higher than it stands its body was last seen: it flies, or has been flung up. What a step or a breath lifts doesn't count.</summary>
    public float Hovers
    {
        get
        {
            const float counts = 0.12f; // of its height
            if (model == null)
                return 0;
            var size = Object.WorldScale.Y;
            return MathF.Max(0, DrawnAt(Bone.Chest).Translation.Y - Foot.Y - (model.Skeleton.Joints[(int)Bone.Chest].Y + counts * model.Plain.High.Y) * size);
        }
    }

    /// <summary>So far from its place one sees its body, and the highest of it: drawn aside, flung, or lying there.</summary>
    public Vector3 Strays
    {
        get
        {
            if (model == null)
                return default;
            var (chest, head) = (DrawnAt(Bone.Chest).Translation, DrawnAt(Bone.Head).Translation);
            return chest with { Y = MathF.Max(chest.Y, head.Y) - model.Skeleton.Joints[(int)Bone.Head].Y * Object.WorldScale.Y } - Object.Position;
        }
    }

    /// <summary>Where its head was last seen, thrown back by blows and all.</summary>
    internal Vector3? SeenHead => IsShown ? Vector3.Transform(shown[(int)Bone.Head].Translation, drawn) : null;

    /// <summary>Where its eyes were last seen, and which way they looked.</summary>
    public (Vector3 At, Vector3 Way) Eyes
    {
        get
        {
            var face = model.Alive()?.Skeleton is { HasFace: true } skeleton ? skeleton.Face : null;
            var place = DrawnAt(face?.On ?? Bone.Head);
            return (face is null ? place.Translation : Vector3.Transform((face.RightEye + face.LeftEye) / 2, place), Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, place)));
        }
    }

    /// <summary>It has a head of its own, which can look at somebody; others look out of their body.</summary>
    public bool HasOwnHead => model.Alive()?.Skeleton is not { HasFace: true } skeleton || skeleton.Face.On == Bone.Head;

    /// <summary>Where one sees its hands, whatever gesture it makes.</summary>
    public Vector3 LeftHand => SeenAt(Bone.HandL).Translation + Aside;

    public Vector3 RightHand => SeenAt(Bone.HandR).Translation + Aside;

    /// <summary>The box that its body fills as it stands, sits or lies now, along these two ways over the ground and upwards: X, Z and Y from the world's middle. What hands hold doesn't count.</summary>
    public (Vector3 Low, Vector3 High) Fill(Vector3 right, Vector3 into)
    {
        if (model == null)
            return (Object.Position, Object.Position);
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var (bone, at) in Corners(model))
        {
            if (bone is Bone.HandR or Bone.HandL)
                continue;
            var point = new Vector3(Vector3.Dot(at, right), at.Y, Vector3.Dot(at, into));
            (low, high) = (Vector3.Min(low, point), Vector3.Max(high, point));
        }

        return (low, high);
    }

    /// <summary>What it covers at each of these heights in the world as it is drawn now, without its arms and what they hold.</summary>
    public Section[] SectionsAt(params float[] heights)
    {
        var sections = Array.ConvertAll(heights, static _ => new Section());
        if (model == null)
            return sections;
        var (mesh, limbs) = (model.Plain, Array.ConvertAll(shown, bone => bone * drawn));
        var places = Array.ConvertAll(mesh.Vertices, corner => Vector3.Transform(mesh.Origin + new Vector3(corner.X, corner.Y, corner.Z) * mesh.Grain, limbs[corner.Bone]));
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var first = mesh.Triangles[i];
            if ((Bone)mesh.Vertices[first].Bone is >= Bone.ArmR and <= Bone.HandL or >= Bone.Cape and <= Bone.Pet || Cape.BoneOf(mesh.Vertices[first].Bone) is not null)
                continue;
            var (a, b, c) = (places[first], places[mesh.Triangles[i + 1]], places[mesh.Triangles[i + 2]]);
            var (low, high) = (MathF.Min(a.Y, MathF.Min(b.Y, c.Y)), MathF.Max(a.Y, MathF.Max(b.Y, c.Y)));
            for (var k = 0; k < heights.Length; k++)
            {
                if (low < heights[k] && heights[k] <= high)
                    sections[k].Cut(a, b, c, heights[k]);
            }
        }

        return sections;
    }

    /// <summary>Where something would come to lie on it as it stands now, and on which bone: the highest place over its eyes.</summary>
    public (Bone On, Vector3 At) Crown
    {
        get
        {
            const float around = 0.12f; // of its height
            if (model == null)
                return (Bone.Head, Object.Position);
            var (eyes, near) = (Eyes.At, around * model.Plain.High.Y * Object.WorldScale.Y);
            return Corners(model).Where(corner => corner.Bone is not (Bone.HandR or Bone.HandL) && MathF.Abs(corner.At.X - eyes.X) < near && MathF.Abs(corner.At.Z - eyes.Z) < near)
                .DefaultIfEmpty((Bone: Bone.Head, At: eyes)).MaxBy(static corner => corner.At.Y);
        }
    }

    /// <summary>How far it reaches over the ground this way from a place, with all it holds, where somebody so wide and high would touch it; 0 where nothing is.</summary>
    /// <param name="hidden">From where one looks, what is a pace higher than somebody's chest hides who stands so far behind it.</param>
    public float Reach(Vector3 from, Vector3 way, float wide, float high, Vector3 hidden = default)
    {
        if (model == null)
            return 0;
        var (far, side) = (0f, Maths.RightOf(way));
        foreach (var (_, at) in Corners(model))
        {
            var off = at - from;
            if (off.Y < high)
                Count(off);
            if (hidden != default && off.Y > high / 2)
                Count(off + hidden * (off.Y - high / 2));
        }

        return far;

        void Count(Vector3 off)
        {
            if (MathF.Abs(Vector3.Dot(off, side)) < wide)
                far = MathF.Max(far, Vector3.Dot(off, way));
        }
    }

    /// <summary>What its hands hold is seen before its face from there, as it stands now: a hilt, a rod, or the line of one.</summary>
    /// <param name="around">So near to its eyes.</param>
    public bool HoldsBeforeFace(Vector3 eye, float around)
    {
        if (model == null)
            return false;
        var (corners, triangles, way) = (Corners(model).ToArray(), model.Plain.Triangles, Eyes.At - eye);
        var far = way.Length();
        way /= far;
        for (var i = 0; i < triangles.Length; i += 3)
        {
            for (var side = 0; side < 3 && corners[triangles[i]].Bone is Bone.HandR or Bone.HandL; side++)
            {
                if (Beside(corners[triangles[i + side]].At) is { } from && Beside(corners[triangles[i + (side + 1) % 3]].At) is { } to && Nearest(from, to - from) < around)
                    return true;
            }
        }

        return false;

        // From the line to the eyes, as one sees it there; nothing behind them counts.
        Vector3? Beside(Vector3 at)
        {
            var deep = Vector3.Dot(at - eye, way);
            return deep <= 0 || deep > far ? null : (at - eye - way * deep) * (far / deep);
        }

        static float Nearest(Vector3 from, Vector3 edge) =>
            (from + edge * Math.Clamp(-Vector3.Dot(from, edge) / MathF.Max(edge.LengthSquared(), 1e-6f), 0, 1)).Length();
    }

    /// <summary>Whether any of it, hands and what they hold too, is before an eye and nearer than that.</summary>
    public bool ComesNearer(Vector3 eye, Vector3 forward, float far) =>
        model != null && Corners(model).Any(corner => Vector3.Dot(corner.At - eye, forward) is > 0 and var deep && deep < far);

    /// <summary>Where the corners of its mesh are seen now.</summary>
    private IEnumerable<(Bone Bone, Vector3 At)> Corners(Model model)
    {
        Solve(model);
        var seen = IsShown ? shown : bones; // a gesture lets them stand who lie there by the rules
        var place = TurnedPlace;
        place.Translation += Aside;
        place = jolt.Move(place, Time.Seconds);
        foreach (var corner in model.Plain.Vertices)
        {
            var local = model.Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z) * model.Plain.Grain;
            yield return ((Bone)corner.Bone, Vector3.Transform(Vector3.Transform(local, seen[corner.Bone]), place));
        }
    }

    /// <summary>
    /// An object right below the unit goes where a bone is now, but only once somebody asks for it. The pose is kept until then, once a
    /// frame for all who follow.
    /// </summary>
    internal void Lead(SceneObject follower, IPlacer by)
    {
        if (ledFrame != Time.Frame)
        {
            ledFrame = Time.Frame;
            followers.Clear(); // they are all about to come again
            if (model != null)
                TakePose(model);
        }

        followers.Add(follower);
        follower.PlaceLater(by);
    }

    /// <summary>The bone in the unit's own space, as it was when followers were last led.</summary>
    internal Matrix4x4 Led(Bone bone)
    {
        if (model == null)
            return Matrix4x4.Identity;
        MoveBones(model);
        return bones[(int)bone];
    }

    private void Solve(Model of)
    {
        if (poser is not null && solvedVersion == poser.PoseVersion)
        {
            MoveBones(of);
            return;
        }

        // Who follows and hasn't been asked yet still stands as the last pose has it.
        foreach (var follower in followers)
            follower.Settle();
        followers.Clear();
        TakePose(of);
        MoveBones(of);
    }

    private void TakePose(Model of)
    {
        if (poser is null)
        {
            clip?.Sample(Time.Seconds - clipStart, Pose);
            areBonesBehind = true;
            MoveBones(of); // others may write the pose at any time
        }
        else if (solvedVersion != poser.PoseVersion)
        {
            solvedVersion = poser.PoseVersion;
            poser.Write(Pose);
            areBonesBehind = true;
        }
    }

    private void MoveBones(Model of)
    {
        if (!areBonesBehind)
            return;
        areBonesBehind = false;
        of.Skeleton.Solve(Pose, bones);
    }
}
