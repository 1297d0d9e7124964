using System.Numerics;

namespace Harbour.Engine;

/// <summary>How much of a unit a picture shows.</summary>
public enum ShotKind
{
    /// <summary>Face and shoulders.</summary>
    Head,

    /// <summary>From the hips upwards: cards.</summary>
    Bust,

    Whole,

    /// <summary>Large on the left half, before a place: the loading screen.</summary>
    Scene,

    /// <summary>Where it stands in a place when it is fought there, as whoever comes in sees it.</summary>
    AtHome,

    /// <summary>One or several side by side, from the knees upwards, before a place: banners.</summary>
    Company,

    /// <summary>
    /// A company on the ground of a place, in its light: photographs. Whoever a stage has a stand for takes that; elsewhere they
    /// line up where the last fight was.
    /// </summary>
    Photo,

    /// <summary>
    /// A photograph behind a page: sharp where somebody of the place stands at its left edge, out of focus where the page's texts
    /// are.
    /// </summary>
    Room,

    /// <summary>A place alone, wholly out of focus: the light in which a card lies.</summary>
    Far,
}

/// <summary>A picture of a unit and where it lies on its texture, in pixels.</summary>
/// <param name="Unit">Name of its model; empty for the place alone. A company's names are parted by "+".</param>
/// <param name="Kind">How much of it shows.</param>
/// <param name="Place">What is seen behind it; empty for nothing.</param>
public sealed record UnitShot(string Unit, ShotKind Kind, int X, int Y, int Width, int Height, string Place = "")
{
    /// <summary>What some of a company have in hand and wear, by their models: places in <see cref="Model.Weapons"/> and <see cref="Model.Things"/>.</summary>
    public IReadOnlyDictionary<string, (int Weapon, int[] Worn)>? Gear { get; init; }

    private const float FieldOfView = 18;

    /// <summary>Turned a little away from the eye: more telling than from straight ahead.</summary>
    private const float Turn = 160;

    /// <summary>So much more than a unit's width a picture of all of it shows: what is near looks larger.</summary>
    private const float Room = 1.12f;

    /// <summary>How wide one looks around in a place.</summary>
    private const float HomeFieldOfView = 34;

    /// <summary>How far those at the ends of a company turn towards its middle.</summary>
    private const float Towards = 24;

    /// <summary>So begin the names of the spots at which a stage has somebody stand; unit and clip follow.</summary>
    private const string StandMark = "stand ";

    /// <summary>How people hold themselves for a photograph: a pose at each second, the standing ones first.</summary>
    private const string PhotoClip = "photo";
    private const int PhotoPoses = 3;

    private const float PhotoFieldOfView = 26;

    /// <summary>A room is sharp up to the first share of its width, and out of focus from the second one on.</summary>
    internal static readonly Vector2 Focus = new(0.135f, 0.2f);

    /// <summary>Nothing is sharp.</summary>
    internal static readonly Vector2 NoFocus = new(-2, -1);

    /// <summary>So many times as tall as the others, one stands behind them.</summary>
    private const float Giant = 1.45f;

    /// <summary>The place as its own viewpoint shows it. A picture wider than the screen is a strip of that.</summary>
    internal View ViewOf(Place place)
    {
        const float screen = 16f / 9;
        var from = place.View;
        var share = MathF.Min(1, screen * Height / Width);
        var view = new View
        {
            Rotation = Quaternion.CreateFromYawPitchRoll(from.Turn * Maths.Radians, from.Pitch * Maths.Radians, 0),
            FieldOfView = 2 * MathF.Atan(MathF.Tan(from.FieldOfView / 2 * Maths.Radians) * share) / Maths.Radians,
            ShadowSpan = from.Distance * 2.2f,
            ShadowCentre = from.Target,
        };
        view.Position = from.Target - view.Forward * from.Distance;
        return view;
    }

    /// <summary>Stands the unit up on the first ground where one fights, and looks at it from the place's entrance.</summary>
    internal View ViewOf(Place place, Model unit, DrawItem item)
    {
        Span<Matrix4x4> bones = stackalloc Matrix4x4[Skeleton.CarrierCount];
        unit.Skeleton.Solve(unit.Stance, bones);
        var home = place.Spots.FirstOrDefault(spot => spot.Name == "fight").Position;
        item.Place(bones, Matrix4x4.CreateRotationY(Turn * Maths.Radians) * Matrix4x4.CreateTranslation(home));
        var (low, top) = (unit.Plain.Low, unit.Plain.High);
        var high = MathF.Max(top.Y, (top.X - low.X) * 0.8f * Height / Width);

        // What somebody pushes along comes closer than they do.
        var away = high * 0.74f / MathF.Tan(HomeFieldOfView / 2 * Maths.Radians) + MathF.Max(0, top.Z - high * 0.5f);
        return new View
        {
            Position = home + new Vector3(0, high * 0.8f, -away),
            Rotation = Quaternion.CreateFromYawPitchRoll(0, MathF.Atan2(high * 0.38f, away), 0),
            FieldOfView = HomeFieldOfView,
            ShadowSpan = high * 6,
            ShadowCentre = home,
            HasDarkCorners = false,
        };
    }

    /// <summary>Stands the unit up and aims at what the picture shows of it.</summary>
    internal View ViewOf(Model unit, DrawItem item)
    {
        Span<Matrix4x4> bones = stackalloc Matrix4x4[Skeleton.CarrierCount];
        unit.Skeleton.Solve(unit.Stance, bones);
        var world = Matrix4x4.CreateRotationY(Turn * Maths.Radians);
        item.Place(bones, world);
        var (middle, high) = Frame(unit, bones[(int)Bone.Head] * world);
        if (Kind == ShotKind.Scene)
            (middle, high) = (middle + new Vector3(high * 0.3f, high * 0.1f, 0), high * 0.75f); // cut at the knees
        if (Kind == ShotKind.Whole || Kind == ShotKind.Head && BoxOf(unit.Plain, Bone.Head, unit.Skeleton.Face.On) is null)
        {
            var (left, right) = Sides(unit, bones, world);
            (middle.X, high) = ((left + right) / 2, MathF.Max(high, (right - left) * Room * Height / Width));
        }

        return new View
        {
            Position = middle - Vector3.UnitZ * (high / 2 / MathF.Tan(FieldOfView / 2 * Maths.Radians)),
            FieldOfView = FieldOfView,
            Clear = Place.Length > 0 ? ClearKind.Depth : ClearKind.Colour,
            ShadowCentre = middle,
            ShadowSpan = (unit.Plain.High.Y - unit.Plain.Low.Y) * 2.5f,
            HasDarkCorners = false,
        };
    }

    /// <summary>Has a company take its places for a photograph.</summary>
    internal View ViewOf(Place place, IReadOnlyList<(Model Unit, DrawItem Item)> company)
    {
        var stands = place.Spots.Where(static spot => spot.Name.StartsWith(StandMark, StringComparison.Ordinal)).ToArray();
        if (stands.Length < company.Count)
            return LineUp(place.Spots.LastOrDefault(static spot => spot.Name == "fight").Position, company);
        for (var i = 0; i < company.Count; i++)
        {
            var stand = stands[i];
            Pose(company[i], stand.Name.Split(' ').ElementAtOrDefault(2) ?? "", stand.Size, stand.Turn, stand.Position);
        }

        return ViewOf(place);
    }

    /// <summary>People in a bow before the eye, a giant behind them.</summary>
    private View LineUp(Vector3 home, IReadOnlyList<(Model Unit, DrawItem Item)> company)
    {
        var sizes = company.Select(static c => c.Unit.Plain.High.Y).ToArray();
        var usual = sizes.Order().ElementAt(sizes.Length / 2);
        var people = company.Where((_, i) => sizes[i] < usual * Giant).ToArray();
        var giants = company.Except(people).ToArray();
        var gap = usual * 0.66f;
        for (var i = 0; i < people.Length; i++)
        {
            // Whoever stands behind the middle needs a gap there.
            var aside = i - (people.Length - 1) / 2f;
            var x = aside * gap + (giants.Length > 0 ? MathF.Sign(aside) * gap * 0.3f : 0);
            var near = aside * aside * usual * 0.07f;
            Pose(people[i], PhotoClip, i % PhotoPoses, 180 + aside * 9, home + new Vector3(x, 0, -near));
        }

        foreach (var giant in giants)
            Pose(giant, PhotoClip, 0, 180, home + new Vector3(0, 0, usual * 0.35f - giant.Unit.Plain.Low.Z));
        var wide = (people.Length + 0.9f) * gap;
        var high = MathF.Max(wide * Height / Width, sizes.Max() * 1.16f);
        var away = high / 2 / MathF.Tan(PhotoFieldOfView / 2 * Maths.Radians);
        return new View
        {
            Position = home + new Vector3(0, high * 0.5f + away * 0.1f, -away),
            Rotation = Quaternion.CreateFromYawPitchRoll(0, 0.13f, 0),
            FieldOfView = PhotoFieldOfView,
            ShadowSpan = away * 2.2f,
            ShadowCentre = home,
            HasDarkCorners = false,
        };
    }

    private static void Pose((Model Unit, DrawItem Item) who, string clip, float time, float turn, Vector3 at)
    {
        var pose = new Pose();
        pose.CopyFrom(who.Unit.Stance);
        who.Unit.Clip(clip)?.Sample(time, pose);
        Span<Matrix4x4> bones = stackalloc Matrix4x4[Skeleton.CarrierCount];
        who.Unit.Skeleton.Solve(pose, bones);
        if (who.Item.Trim is not null)
            who.Unit.Skeleton.Face.Put(pose[Track.Face], bones, 1);
        who.Item.Place(bones, Matrix4x4.CreateRotationY(turn * Maths.Radians) * Matrix4x4.CreateTranslation(at));
    }

    /// <summary>Stands a company up side by side, and aims at all of it.</summary>
    internal View ViewOf(IReadOnlyList<(Model Unit, DrawItem Item)> company)
    {
        Span<Matrix4x4> bones = stackalloc Matrix4x4[Skeleton.CarrierCount];
        var wide = company.Sum(static c => RoomOf(c.Unit.Plain));
        var (start, tall, small) = (-wide / 2, 0f, float.MaxValue);
        foreach (var (unit, item) in company)
        {
            var middle = start + RoomOf(unit.Plain) / 2;
            var turn = 180 + Towards * (company.Count == 1 ? -1 : 2 * middle / wide);
            unit.Skeleton.Solve(unit.Stance, bones);
            item.Place(bones, Matrix4x4.CreateRotationY(turn * Maths.Radians)
                * Matrix4x4.CreateTranslation(middle, -unit.Plain.Low.Y, 0));
            var size = unit.Plain.High.Y - unit.Plain.Low.Y;
            (start, tall, small) = (start + RoomOf(unit.Plain), MathF.Max(tall, size), MathF.Min(small, size));
        }

        // People are cut at the knees, unless a giant among them would leave only their hats.
        var high = MathF.Max(tall * (tall > small * 2 ? 1.1f : 0.84f), wide * 1.04f * Height / Width);
        var aim = new Vector3(0, tall * 1.06f - high / 2, 0);
        return new View
        {
            Position = aim - Vector3.UnitZ * (high / 2 / MathF.Tan(FieldOfView / 2 * Maths.Radians)),
            FieldOfView = FieldOfView,
            Clear = Place.Length > 0 ? ClearKind.Depth : ClearKind.Colour,
            ShadowCentre = aim,
            ShadowSpan = MathF.Max(wide, tall) * 2,
            HasDarkCorners = false,
        };

        static float RoomOf(Mesh unit) => MathF.Max(unit.High.X - unit.Low.X, (unit.High.Z - unit.Low.Z) * 0.5f) * 0.9f;
    }

    /// <summary>How far it reaches to both sides as it stands: some hold something far out.</summary>
    private static (float Left, float Right) Sides(Model unit, ReadOnlySpan<Matrix4x4> bones, Matrix4x4 world)
    {
        var (left, right) = (float.MaxValue, float.MinValue);
        foreach (ref readonly var corner in unit.Plain.Vertices.AsSpan())
        {
            var at = Vector3.Transform(unit.Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z) * unit.Plain.Grain,
                bones[corner.Bone] * world);
            (left, right) = (MathF.Min(left, at.X), MathF.Max(right, at.X));
        }

        return (left, right);
    }

    /// <summary>Middle and height of what shows.</summary>
    private (Vector3 Middle, float High) Frame(Model unit, Matrix4x4 headPlace)
    {
        var (low, high) = (unit.Plain.Low, unit.Plain.High);
        var size = high - low;
        var whole = (new Vector3(0, low.Y + size.Y / 2, 0), MathF.Max(size.Y, MathF.Max(size.X, size.Z) * Height / Width) * 1.1f);
        if (Kind is ShotKind.Whole or ShotKind.Scene
            || BoxOf(unit.Plain, Bone.Head, unit.Skeleton.Face.On) is not var (headLow, headHigh))
            return whole;

        var head = headHigh - headLow;
        var middle = Vector3.Transform((headLow + headHigh) / 2, headPlace);
        Vector3 hips = unit.Skeleton.Joints[(int)Bone.Hips], neck = unit.Skeleton.Joints[(int)Bone.Head];
        var torso = unit.Skeleton.Joints[(int)Bone.ArmL].Y - hips.Y;
        if (neck.Z - hips.Z > 0.03f || neck.Y - hips.Y < 0.18f || torso < size.Y * 0.15f)
        {
            // A beast. Some have nothing but eyes at their head.
            var face = MathF.Max(MathF.Max(head.Y, head.X), size.Y * 0.45f);
            return Kind == ShotKind.Head
                ? (middle, face * 1.2f)
                : (Vector3.Lerp(middle, whole.Item1, 0.5f), MathF.Min(face * 1.9f, whole.Item2));
        }

        // A person. Hats and horns may leave the picture, the face may not.
        var tall = MathF.Min(MathF.Min(head.Y, MathF.Max(head.X, head.Z) * 1.1f), torso * 1.3f);
        var chin = middle.Y - MathF.Max(head.Y, tall) / 2;
        chin = MathF.Max(chin, headPlace.Translation.Y - tall * 0.1f); // beards
        middle.X = (middle.X + headPlace.Translation.X) / 2;
        return Kind == ShotKind.Head
            ? (middle with { Y = chin + tall * 0.42f }, tall * 1.45f)
            : (middle with { Y = chin + tall * 0.2f }, tall * 2.3f);
    }

    /// <summary>
    /// How high a unit's face is as it stands. Who has no head looks out of shining eyes, wherever they are; null without any.
    /// </summary>
    internal static float? FaceOf(Model unit)
    {
        Span<Matrix4x4> bones = stackalloc Matrix4x4[Skeleton.CarrierCount];
        unit.Skeleton.Solve(unit.Stance, bones);
        if (BoxOf(unit.Plain, Bone.Head, unit.Skeleton.Face.On) is var (low, high))
            return Vector3.Transform((low + high) / 2, bones[(int)Bone.Head]).Y;
        var (sum, count, shining) = (0f, 0, MeshVertex.GlossByte(-1));
        foreach (ref readonly var corner in unit.Plain.Vertices.AsSpan())
        {
            if (corner.Gloss > shining || corner.NormalZ <= 0)
                continue;
            sum += Vector3.Transform(unit.Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z) * unit.Plain.Grain,
                bones[corner.Bone]).Y;
            count++;
        }

        return count > 0 ? sum / count : null;
    }

    /// <summary>The box around what a bone carries, in the bone's own space; none when it carries nothing.</summary>
    /// <param name="face">The bone that has the face, if that counts.</param>
    internal static (Vector3 Low, Vector3 High)? BoxOf(Mesh mesh, Bone bone, Bone? face = null)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var corner in mesh.Vertices.AsSpan())
        {
            if (corner.Bone != (byte)bone && (corner.Bone < Countenance.Right || face != bone))
                continue;
            var at = mesh.Origin + new Vector3(corner.X, corner.Y, corner.Z) * mesh.Grain;
            (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
        }

        return low.X > high.X ? null : (low, high);
    }
}
