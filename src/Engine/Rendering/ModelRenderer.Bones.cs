using System.Numerics;

namespace Harbour.Engine;

/// <content>Where its bones are: by the rules, whenever somebody asks, and as one sees them.</content>
public sealed partial class ModelRenderer
{
    private readonly Matrix4x4[] bones = new Matrix4x4[Skeleton.CarrierCount];
    private readonly Matrix4x4[] shown = new Matrix4x4[Skeleton.CarrierCount];
    private readonly List<SceneObject> followers = [];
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

    /// <summary>Where one sees a bone: for what is only seen. Never shown, it is where the rules have it.</summary>
    internal Matrix4x4 SeenAt(Bone bone) => item is null || shownAt == float.NegativeInfinity ? PlaceOf(bone) : shown[(int)bone] * Object.Matrix;

    /// <summary>The box that its body fills as it stands, sits or lies now, along these two ways over the ground and upwards: X, Z and Y from the world's middle. What hands hold doesn't count.</summary>
    public (Vector3 Low, Vector3 High) Fill(Vector3 right, Vector3 into)
    {
        if (model == null)
            return (Object.Position, Object.Position);
        Solve(model);
        var place = Object.Matrix;
        place.Translation += Aside;
        place = jolt.Move(place, Time.Seconds);
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var corner in model.Plain.Vertices)
        {
            if ((Bone)corner.Bone is Bone.HandR or Bone.HandL)
                continue;
            var at = Vector3.Transform(Vector3.Transform(model.Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z) * model.Plain.Grain, bones[corner.Bone]), place);
            var point = new Vector3(Vector3.Dot(at, right), at.Y, Vector3.Dot(at, into));
            (low, high) = (Vector3.Min(low, point), Vector3.Max(high, point));
        }

        return (low, high);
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
