using System.Numerics;
using static System.MathF;

namespace Harbour.Engine;

/// <summary>The bones that all units share. What hangs loose (cape, hair, tail, companion) has its own.</summary>
public enum Bone
{
    Root, Hips, Chest, Head, ArmR, ForeR, HandR, ArmL, ForeL, HandL, LegR, ShinR, FootR, LegL, ShinL, FootL,
    Cape, Cape2, Hair, Tail, Pet, Count,
}

/// <summary>
/// The joints of one unit, and the way from a pose to its bones. A pose only says where hands and feet are and how the body
/// turns; elbows and knees follow, so feet stay on the ground for every build.
/// </summary>
public sealed class Skeleton
{
    public const int BoneCount = (int)Bone.Count;

    /// <summary>
    /// All that carries a surface: the bones, then the panels of a <see cref="Skirt"/>, the rows of a <see cref="Cape"/>, then a <see cref="Countenance"/>.
    /// </summary>
    public const int CarrierCount = BoneCount + Skirt.Panels + Cape.Rows + Countenance.Carriers;

    private static readonly Countenance Blank = new(Bone.Head, default, default, default);

    /// <summary>So small nobody sees it.</summary>
    private const float Nothing = 1e-4f;

    /// <summary>
    /// From here on the left hand is without what it held. Its fist goes with it: whoever lets go has another one on the forearm.
    /// </summary>
    private const float LetGo = 0.5f;

    /// <summary>So much of the flow that a cape has hair has as a whole.</summary>
    internal const float HairFlow = 0.8f;

    private readonly Vector3[] joints;
    private readonly float reach;
    private readonly float stride;

    /// <param name="joints">Where each bone begins while the unit stands straight, in its own space.</param>
    /// <param name="hasBow">
    /// The left hand holds a bow: <see cref="Bone.Cape2"/> and <see cref="Bone.Tail"/> are the halves of its string, whose joints
    /// then lie where it is tied, seen from that hand; <see cref="Bone.Pet"/> is the arrow on it.
    /// </param>
    /// <param name="face">Whoever has none looks as ever.</param>
    public Skeleton(Vector3[] joints, bool hasBow = false, Countenance? face = null)
    {
        (HasBow, Face) = (hasBow, face ?? Blank);
        if (joints.Length != BoneCount)
            throw new ArgumentException($"A skeleton has {BoneCount} joints, not {joints.Length}");
        this.joints = joints;
        reach = Vector3.Distance(joints[(int)Bone.ArmL], joints[(int)Bone.HandL]);
        stride = Vector3.Distance(joints[(int)Bone.LegL], joints[(int)Bone.FootL]);
    }

    public ReadOnlySpan<Vector3> Joints => joints;

    public bool HasBow { get; }

    public Countenance Face { get; }

    public bool HasFace => !ReferenceEquals(Face, Blank);

    /// <summary>How long its legs are.</summary>
    public float Stride => stride;

    /// <summary>
    /// Places every bone for a pose: from the bone's space to the unit's. Who asks for all carriers gets the skirt's, too.
    /// </summary>
    public void Solve(Pose pose, Span<Matrix4x4> bones)
    {
        bones[(int)Bone.Root] = Matrix4x4.Identity;
        var hips = Turned(pose[Track.Turn]);
        Put(bones, Bone.Hips, hips, joints[(int)Bone.Hips] + pose[Track.Hips] * stride);
        var chest = Turned(pose[Track.Chest]) * hips;
        Put(bones, Bone.Chest, chest, From(bones, Bone.Hips, Bone.Chest));
        var head = Turned(pose[Track.Head]); // looks where the pose says, however the body twists
        Put(bones, Bone.Head, head, From(bones, Bone.Chest, Bone.Head));

        var (flow, sway) = (pose[Track.Flow].X, pose[Track.Flow].Y);
        var heading = Matrix4x4.CreateRotationY(Atan2(chest.M31, chest.M33));
        Put(bones, Bone.Cape, Turned(new Vector3(flow, 0, sway)) * heading, From(bones, Bone.Chest, Bone.Cape));
        Put(bones, Bone.Cape2, Turned(new Vector3(flow * 1.5f, 0, sway * 1.6f)) * heading, From(bones, Bone.Cape, Bone.Cape2));
        Put(bones, Bone.Hair, Turned(new Vector3(flow * HairFlow, 0, sway)) * head, From(bones, Bone.Head, Bone.Hair));
        Put(bones, Bone.Tail, Turned(new Vector3(flow * 0.5f, sway * 2, 0)) * hips, From(bones, Bone.Hips, Bone.Tail));
        Put(bones, Bone.Pet, Matrix4x4.Identity, joints[(int)Bone.Pet] + pose[Track.Pet]);

        SolveArm(pose, bones, Bone.ArmR, Track.HandR, 1, pose[Track.Grow].X);
        SolveArm(pose, bones, Bone.ArmL, Track.HandL, -1, pose[Track.Grow].Y);
        SolveLeg(pose, bones, Bone.LegR, Track.FootR, 1);
        SolveLeg(pose, bones, Bone.LegL, Track.FootL, -1);
        if (pose[Track.ToeL].Z > LetGo)
            Put(bones, Bone.HandL, Matrix4x4.CreateScale(Nothing), bones[(int)Bone.HandL].Translation);
        if (pose[Track.Grow].Z != 0)
            Stretch(bones, pose[Track.Grow].Z);
        if (pose[Track.Spin] != Vector3.Zero)
            Spin(bones, Turned(pose[Track.Spin]), bones[(int)Bone.Hips].Translation);
        if (HasBow)
            SpanString(bones, Math.Clamp(pose[Track.ToeR].Z, 0, 1));
        if (bones.Length < CarrierCount)
            return;
        Skirt.Hang(joints, pose[Track.Flow], bones);
        Cape.Hang(this, pose[Track.Flow], bones);
        Face.Put(pose[Track.Face], bones);
    }

    /// <summary>The string follows the right hand as far as it is drawn; then there is an arrow on it.</summary>
    private void SpanString(Span<Matrix4x4> bones, float drawn)
    {
        const float arrowShows = 0.3f;
        var (up, down) = (joints[(int)Bone.Cape2], joints[(int)Bone.Tail]);
        var half = Vector3.Distance(up, down) / 2;
        var hand = bones[(int)Bone.HandL];
        (up, down) = (Vector3.Transform(up, hand), Vector3.Transform(down, hand));
        var nock = Vector3.Lerp((up + down) / 2, bones[(int)Bone.HandR].Translation, drawn);
        Span(bones, Bone.Cape2, up);
        Span(bones, Bone.Tail, down);
        var way = hand.Translation - nock;
        var arrow = drawn < arrowShows || way.LengthSquared() < 1e-8f ? Matrix4x4.CreateScale(Nothing)
            : Basis(Vector3.Normalize(way), Vector3.UnitY + Vector3.UnitX * 0.01f);
        Put(bones, Bone.Pet, arrow, nock);

        void Span(Span<Matrix4x4> bones, Bone part, Vector3 tied)
        {
            var way = nock - tied;
            var far = MathF.Max(way.Length(), 1e-5f);
            Put(bones, part, Matrix4x4.CreateScale(1, far / half, 1)
                * Basis(way / far, Vector3.UnitZ + Vector3.UnitX * 0.01f), tied);
        }
    }

    private static void Spin(Span<Matrix4x4> bones, Matrix4x4 turn, Vector3 about)
    {
        turn = Matrix4x4.CreateTranslation(-about) * turn * Matrix4x4.CreateTranslation(about);
        for (var bone = (int)Bone.Hips; bone < (int)Bone.Pet; bone++)
            bones[bone] *= turn;
    }

    /// <summary>
    /// From the hips up a body is so much longer, and thinner for it. Legs stay as they are: they stand somewhere.
    /// </summary>
    private static void Stretch(Span<Matrix4x4> bones, float share)
    {
        var (hips, thin) = (bones[(int)Bone.Hips], 1 / Sqrt(1 + share));
        if (!Matrix4x4.Invert(hips, out var toHips))
            return;
        var longer = toHips * Matrix4x4.CreateScale(thin, 1 + share, thin) * hips;
        for (var bone = (int)Bone.Hips; bone < (int)Bone.Pet; bone++)
        {
            if (bone is < (int)Bone.LegR or > (int)Bone.FootL)
                bones[bone] *= longer;
        }
    }

    /// <summary>Degrees about x, y and z.</summary>
    internal static Matrix4x4 Turned(Vector3 degrees)
    {
        var angles = degrees * Maths.Radians;
        return Matrix4x4.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z);
    }

    private static void Put(Span<Matrix4x4> bones, Bone bone, Matrix4x4 turn, Vector3 at)
    {
        turn.Translation = at;
        bones[(int)bone] = turn;
    }

    /// <summary>Where a joint is when the bone that carries it has moved.</summary>
    private Vector3 From(Span<Matrix4x4> bones, Bone carrier, Bone joint) =>
        Vector3.Transform(joints[(int)joint] - joints[(int)carrier], bones[(int)carrier]);

    private void SolveArm(Pose pose, Span<Matrix4x4> bones, Bone arm, Track hand, float side, float grown)
    {
        var outwards = new Vector3(side, 1, 1);
        var shoulder = From(bones, Bone.Chest, arm);
        var elbow = new Vector3(side * 0.6f, -0.5f, -0.8f);
        Limb(bones, arm, shoulder, shoulder + pose[hand] * outwards * reach, elbow, -elbow);
        var aim = pose[hand + 1] * outwards;
        if (aim != Vector3.Zero)
        {
            aim = Vector3.Normalize(aim); // a level blade shows its flat side to the camera above
            Put(bones, arm + 2, Basis(aim, Abs(aim.Y) > 0.7f ? Vector3.UnitZ : Vector3.UnitY), bones[(int)arm + 2].Translation);
        }

        if (grown != 0)
            bones[(int)arm + 2] = Matrix4x4.CreateScale(1 + grown) * bones[(int)arm + 2];
    }

    private void SolveLeg(Pose pose, Span<Matrix4x4> bones, Bone leg, Track foot, float side)
    {
        var toe = pose[foot + 1];
        var sole = Turned(new Vector3(toe.X, toe.Y * side, 0));
        var at = joints[(int)leg + 2] + pose[foot] * new Vector3(side, 1, 1) * stride;
        var knee = new Vector3(sole.M31 + side * 0.15f, 0, sole.M33);
        Limb(bones, leg, From(bones, Bone.Hips, leg), at, knee, knee);
        Put(bones, leg + 2, sole, bones[(int)leg + 2].Translation);
    }

    /// <summary>Two bones that reach for a point and bend to one side.</summary>
    private void Limb(Span<Matrix4x4> bones, Bone first, Vector3 from, Vector3 to, Vector3 bendTo, Vector3 front)
    {
        var upper = Vector3.Distance(joints[(int)first + 1], joints[(int)first]);
        var lower = Vector3.Distance(joints[(int)first + 2], joints[(int)first + 1]);
        var way = to - from;
        var least = Abs(upper - lower) + 0.01f;
        var far = Math.Clamp(way.Length(), least, Max(least, (upper + lower) * 0.999f)); // some bodies have limbs without length
        var along = way.LengthSquared() < 1e-10f ? -Vector3.UnitY : Vector3.Normalize(way);
        var share = (upper * upper - lower * lower + far * far) / (2 * far);
        var aside = Vector3.Normalize(bendTo - along * Vector3.Dot(bendTo, along));
        var bend = from + along * share + aside * Sqrt(Max(0, upper * upper - share * share));
        var end = from + along * far;
        var lowerTurn = Basis(Vector3.Normalize(bend - end), front);
        Put(bones, first, Basis(Vector3.Normalize(from - bend), front), from);
        Put(bones, first + 1, lowerTurn, bend);
        Put(bones, first + 2, lowerTurn, end);
    }

    /// <summary>A turn whose y runs along a direction and whose z comes as near to another as it can.</summary>
    private static Matrix4x4 Basis(Vector3 y, Vector3 z)
    {
        z = Vector3.Normalize(z - y * Vector3.Dot(y, z));
        var x = Vector3.Cross(y, z);
        return new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1);
    }
}
