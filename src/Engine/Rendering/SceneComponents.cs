using System.Numerics;

namespace Harbour.Engine;

/// <summary>Shows a place: its ground, buildings and lamps. Its light becomes that of the scene.</summary>
public sealed class PlaceRenderer : Component
{
    private readonly List<DrawItem> items = [];
    private readonly List<Lamp> lamps = [];
    private readonly Clearance way = new();
    private Place? place;
    private int placeVersion = -1;

    [Content]
    public Place? Place
    {
        get => place;
        set
        {
            Hide();
            place = value;
            if (Object is not null && IsActiveAndEnabled)
                Show();
        }
    }

    internal List<Lamp> Lamps => lamps;

    /// <summary>Lets make way what stands between an eye and the point that it must see.</summary>
    internal void MakeWay(Vector3 eye, Vector3 point, float wide) => way.Clear(items, Object, eye, point, wide);

    /// <summary>Takes over where the object stands now.</summary>
    internal void Update()
    {
        if (placeVersion == Object.PlaceVersion)
            return;
        placeVersion = Object.PlaceVersion;
        var matrix = Object.Matrix;
        foreach (var item in items)
            item.Place(matrix);
        lamps.Clear();
        foreach (var lamp in place!.Lamps)
            lamps.Add(lamp with { Position = Vector3.Transform(lamp.Position, matrix) });
    }

    protected internal override void OnEnabled() => Show();

    protected internal override void OnDisabled() => Hide();

    private void Show()
    {
        if (place == null)
            return;
        var scenery = Scenery.Current;
        foreach (var mesh in place.Meshes)
            items.Add(new DrawItem(mesh) { Layer = Object.Layer });
        scenery.Items.AddRange(items);
        scenery.Places.Add(this);
        scenery.Light = place.Light;
        placeVersion = -1;
    }

    private void Hide()
    {
        if (items.Count == 0)
            return;
        Scenery.Current.Places.Remove(this);
        way.Forget();
        Scenery.Current.Items.RemoveAll(items.Contains);
        items.Clear();
        lamps.Clear();
    }
}

/// <summary>
/// Shows a unit. It plays one clip over and over until somebody else writes its <see cref="Pose"/>; the bones follow from the
/// pose whenever they are needed.
/// </summary>
public sealed class ModelRenderer : Component
{
    /// <summary>Where the blade of the usual weapon begins and ends, seen from the hand.</summary>
    private const float BladeStart = 0.14f, BladeEnd = 0.54f;

    /// <summary>Dyes are lighter than stone: who wears one is still in the fight.</summary>
    private const float DyeLight = 1.6f;

    /// <summary>Whoever runs moves their legs as if so many of their lengths passed in a second, at least (against a wall) and at most (when put elsewhere).</summary>
    private const float SlowestRun = 3, FastestRun = 14;

    /// <summary>Longer than anybody stands still after a blow.</summary>
    private const float LongAgo = 0.2f;

    private static readonly Vector3 StoneTone = new(0.97f, 0.95f, 1.08f);

    private readonly Matrix4x4[] bones = new Matrix4x4[Skeleton.CarrierCount];
    private Pose? look;
    private readonly Matrix4x4[] shown = new Matrix4x4[Skeleton.CarrierCount];
    private readonly List<SceneObject> followers = [];
    private readonly Trace bladeLow = new();
    private readonly Trace bladeHigh = new();
    private Model? model;
    private DrawItem? item;
    private PoseClip? clip;
    private float clipStart;
    private IPoser? poser;
    private int solvedVersion = -1;
    private int ledFrame = -1;
    private bool areBonesBehind;
    private float shownAt;
    private Vector3 ranTo;
    private float ranAt;
    private Vector4 dye;
    private Jolt jolt;
    private Sway sway;
    private Manner? manner;
    private Flare flare;

    [Content]
    public Model? Model
    {
        get => model;
        set
        {
            if (ReferenceEquals(model, value))
                return;
            Hide();
            model = value;
            if (model == null)
                return;
            Pose.CopyFrom(model.Stance);
            solvedVersion = -1;
            if (poser is null)
                Play("idle");
            if (Object is not null && IsActiveAndEnabled)
                Show();
        }
    }

    /// <summary>How the unit stands now. Written by its clip, or by an animation after <see cref="StopClip"/>.</summary>
    public Pose Pose { get; } = new();

    /// <summary>Multiplies all colours; alpha makes the unit see-through, 0 hides it.</summary>
    [Content]
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>Below 1 it is see-through besides its tint: it hides somebody who matters more.</summary>
    public float Presence { get; set; } = 1;

    /// <summary>Light that is added, alpha its strength: the blink of who is struck.</summary>
    public Colour Flash { get; set; } = Colour.Clear;

    /// <summary>How strongly whoever is struck lights up. One sees the first moment of it, and not each in a hail of blows.</summary>
    public float Blink
    {
        get => flare.Strength;
        set => flare.Set(value, Time.Seconds);
    }

    /// <summary>Whoever must be seen is drawn over other units, with a line of this colour around them where those would hide them.</summary>
    public Colour Outline { get; set; } = Colour.Clear;

    /// <summary>Somebody who doesn't yield to those: one wants to see them as well.</summary>
    public bool MayHide { get; set; }

    /// <summary>How far dyes colour it: below 1 it stays itself, whatever states it has.</summary>
    public float TakesDye { get; set; } = 1;

    /// <summary>Above 1 more light falls on it than on others.</summary>
    public float Lit { get; set; } = 1;

    /// <summary>No shadow falls on it: one must find it at once, also beside somebody large.</summary>
    public bool IsOutOfShade { get; set; }

    /// <summary>Leans with each change of its pace.</summary>
    public bool HasWeight { get; set; }

    /// <summary>What the unit turns its head to; null is straight ahead.</summary>
    public Vector3? Gaze
    {
        get => manner?.Gaze;
        set
        {
            if (value is not null || manner is not null)
                (manner ??= new Manner()).Gaze = value;
        }
    }

    /// <summary>Where its eyes are, about.</summary>
    public Vector3 Face => PlaceOf(Bone.Head).Translation + Aside;

    /// <summary>1 turns the unit to stone.</summary>
    [Content]
    public float Stone { get; set; }

    /// <summary>Which of <see cref="Model.Weapons"/> is in hand.</summary>
    public int Weapon { get; set; }

    [Content]
    public bool CastsShadow { get; set; } = true;

    /// <summary>So far from its object it is drawn, with all effects on it: the object stands where nobody should be seen.</summary>
    public Vector3 Aside { get; set; }

    /// <summary>Where one sees it stand.</summary>
    public Vector3 Foot => Object.Position + Aside;

    /// <summary>Where its last blow throws it.</summary>
    public Vector3 Lying => Foot + jolt.Fallen;

    /// <summary>Writes the pose whenever the bones are needed, in place of a clip.</summary>
    internal IPoser? Poser
    {
        get => poser;
        set => (poser, clip, solvedVersion) = (value, null, -1);
    }

    /// <summary>All that are shown within a distance of a place.</summary>
    public static void FindNear(Vector3 place, float far, List<ModelRenderer> into)
    {
        into.Clear();
        foreach (var body in Scenery.Current.Models)
        {
            if (Vector3.DistanceSquared(body.Foot, place) < far * far)
                into.Add(body);
        }
    }

    /// <summary>Plays a clip from its start. False when the unit has none of that name.</summary>
    public bool Play(string name)
    {
        if (model.Alive()?.Clip(name) is not { } found)
            return false;
        (clip, clipStart, poser) = (found, Time.Seconds, null);
        return true;
    }

    /// <summary>Makes a gesture once, over whatever it is doing. False when the unit has none of that name.</summary>
    /// <param name="isQuick">Sudden, and from the hips up: the feet go on with what they do.</param>
    public bool Act(string name, bool isQuick = false)
    {
        if (model.Alive()?.Clip(name) is not { } found)
            return false;
        (manner ??= new Manner()).Act(found, Time.RealSeconds, isQuick);
        return true;
    }

    /// <summary>A gesture is being made.</summary>
    public bool IsActing => manner?.IsActing(Time.RealSeconds) == true;

    /// <summary>Breaks a gesture off: any, or only the one of that name.</summary>
    public void StopActing(string? only = null) => manner?.Rest(Time.RealSeconds, only);

    /// <summary>Leaves the pose to others.</summary>
    public void StopClip() => clip = null;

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

    /// <summary>Both ends of the weapon at a second not long ago, as far as it was drawn.</summary>
    internal (Vector3 Low, Vector3 High) BladeAt(float second) => (bladeLow.PlaceAt(second), bladeHigh.PlaceAt(second));

    /// <summary>A blow arrives: the picture of the unit halts, and is thrown that far. Without a way it only halts, as whoever strikes.</summary>
    public void Shake(Vector3 way) => jolt.Begin(way, Time.Seconds);

    /// <summary>The last blow throws the picture of the unit so far; there it stays until it is shown anew.</summary>
    public void Throw(Vector3 way) => jolt.Throw(way, Time.Seconds);

    /// <summary>Colours the body in the next picture; the strongest colour holds.</summary>
    internal void Dye(Vector3 colour, float share)
    {
        share *= TakesDye;
        if (share > dye.W)
            dye = new Vector4(colour * DyeLight, share);
    }

    internal void Update()
    {
        if (item is null || model == null)
            return;
        (item.Layer, item.Tint, item.Flash, item.CastsShadow) = (Object.Layer, new Colour(Tint.R * Lit, Tint.G * Lit, Tint.B * Lit, Tint.A * Presence), flare.Over(Flash, Time.Seconds), CastsShadow);
        (item.Outline, item.MayHide, item.IsOutOfShade, item.Trim) = (Outline, MayHide, IsOutOfShade, model.Trim(Weapon));
        item.Dye = Stone > 0 ? new Vector4(StoneTone, Stone) : dye;
        dye = default;
        if (poser is not { HasLook: true })
            Solve(model); // else only who asks for the rules' bones needs them
        var place = Object.Matrix;
        place.Translation += Aside;
        if (HasWeight)
            place = sway.Move(place, model.Plain.High.Y * Object.LocalScale.Y, Time.Seconds);
        // Whoever stands still keeps the pose of the last picture, if there was one just now.
        if (!jolt.IsStill(Time.Seconds) || Time.Seconds - shownAt is < 0 or > LongAgo)
        {
            shownAt = Time.Seconds;
            var seen = Pose;
            if (poser is { HasLook: true })
            {
                poser.Run(GroundPassed(model.Skeleton.Stride * Object.LocalScale.Y));
                poser.WriteLook(seen = look ??= new Pose());
                model.Skeleton.Solve(seen, shown);
            }
            else
            {
                bones.CopyTo(shown, 0);
            }

            manner?.Show(model.Skeleton, seen, shown, place, Time.RealSeconds);
        }

        item.Place(shown, jolt.Move(place, Time.Seconds));
        var hand = shown[(int)Bone.HandR] * place; // trails follow the blade that one sees
        bladeLow.Add(Time.Seconds, Vector3.Transform(new Vector3(0, BladeStart, 0), hand));
        bladeHigh.Add(Time.Seconds, Vector3.Transform(new Vector3(0, BladeEnd, 0), hand));
    }

    /// <summary>How far it went since it was last asked, in lengths of its legs.</summary>
    private float GroundPassed(float leg)
    {
        var seconds = Time.Seconds - ranAt;
        var way = ((Object.Position - ranTo) with { Y = 0 }).Length();
        (ranAt, ranTo) = (Time.Seconds, Object.Position);
        return seconds is > 0 and < LongAgo ? Math.Clamp(way / MathF.Max(leg, 0.01f), SlowestRun * seconds, FastestRun * seconds) : 0;
    }

    protected internal override void OnEnabled() => Show();

    protected internal override void OnDisabled()
    {
        Hide();
        (Aside, TakesDye, Lit, IsOutOfShade) = (default, 1, 1, false);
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

    private void Show()
    {
        if (model == null || item is not null)
            return;
        bladeLow.Clear();
        bladeHigh.Clear();
        (jolt, sway, manner, shownAt) = (default, default, null, float.NegativeInfinity);
        item = new DrawItem(model);
        Scenery.Current.Items.Add(item);
        Scenery.Current.Models.Add(this);
    }

    private void Hide()
    {
        if (item is null)
            return;
        Scenery.Current.Items.Remove(item);
        Scenery.Current.Models.Remove(this);
        item = null;
    }
}

/// <summary>Keeps its object at a bone of the unit above it: a named point where spells begin, or a thing in the hand.</summary>
[StageOrder(100)]
public sealed class BoneFollower : Component, IPlacer
{
    private ModelRenderer? unit;

    [Content]
    public Bone Bone { get; set; }

    /// <summary>Place in the bone's own space.</summary>
    [Content]
    public Vector3 Offset { get; set; }

    void IPlacer.Place()
    {
        var bone = unit!.Led(Bone);
        Object.PlaceLocally(Vector3.Transform(Offset, bone), Quaternion.CreateFromRotationMatrix(bone));
    }

    protected internal override void OnStarted()
    {
        unit = Object.GetComponentAbove<ModelRenderer>();
        if (unit != null)
            Follow(unit);
    }

    protected internal override void OnDisabled() => Object.Settle();

    protected internal override void OnLateFrame()
    {
        if (unit == null)
            unit = Object.GetComponentAbove<ModelRenderer>();
        if (unit == null)
            return;
        if (ReferenceEquals(Object.Parent, unit.Object))
            unit.Lead(Object, this);
        else
            Follow(unit);
    }

    private void Follow(ModelRenderer unit)
    {
        var place = unit.PlaceOf(Bone);
        Object.Position = Vector3.Transform(Offset, place);
        if (Matrix4x4.Decompose(place, out _, out var rotation, out _))
            Object.Rotation = rotation;
    }
}

/// <summary>A lamp that moves with its object: torches that are carried, spells that light the ground and their target.</summary>
public sealed class LampLight : Component
{
    [Content]
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Multiplies the colour; it may exceed 1 and change every frame.</summary>
    [Content]
    public float Strength { get; set; } = 1;

    [Content]
    public float Reach { get; set; } = 1.5f;

    internal Lamp Now => new(Object.Position, Reach, new Vector3(Colour.R, Colour.G, Colour.B) * Strength);

    protected internal override void OnEnabled() => Scenery.Current.MovingLamps.Add(this);

    protected internal override void OnDisabled() => Scenery.Current.MovingLamps.Remove(this);
}
