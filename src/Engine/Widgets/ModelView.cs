using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// A unit that stands among the widgets, as tall as the widget: a hero on a page, a pet on its card. It breathes, also while
/// the game is paused.
/// </summary>
public sealed class ModelView : Widget
{
    private ModelPicture? picture;
    private string model = "";
    private float drawnAngle;
    private float gestureBegin;

    /// <summary>Name of the unit, or any path that ends with it; empty shows nothing.</summary>
    [Content]
    public string Model
    {
        get => model;
        set
        {
            if (Set(ref model, value ?? ""))
                Free();
        }
    }

    /// <summary>Degrees about the vertical axis; at 0 it looks at the player. Turning the object does the same.</summary>
    [Content]
    public float Turn { get; set; }

    /// <summary>The movement that it repeats.</summary>
    [Content]
    public string Clip { get; set; } = "idle";

    /// <summary>
    /// What lies over its lower part never hides the face: whoever wears it low stands higher, and smaller if need be.
    /// </summary>
    public bool SeesFace { get; set; }

    /// <summary>How good the weapon in hand looks: 0 is plain, 1 fine, 2 rare.</summary>
    public int Weapon { get; set; }

    /// <summary>Which of <see cref="Model.Things"/> it has on.</summary>
    public int[] Worn { get; set; } = [];

    /// <summary>Whoever was fought has made peace, and looks like it.</summary>
    public bool HasPeace { get; set; }

    /// <summary>The movement that it makes once, and for how many seconds already.</summary>
    internal string Gesture { get; private set; } = "";

    internal float GestureAge => Time.RealSeconds - gestureBegin;

    /// <summary>By how much the unit is turned, all in all.</summary>
    internal float Angle => Turn + drawnAngle;

    /// <summary>Makes another movement once, then goes on as before.</summary>
    public void Play(string clip) => (Gesture, gestureBegin) = (clip, Time.RealSeconds);

    protected internal override void OnFrame()
    {
        if (Object.LocalAngles.Y != drawnAngle)
            Redraw();
    }

    protected internal override void OnDestroyed() => Free();

    protected override void OnResized() => Free();

    protected override void Draw(QuadList to, Lettering lettering)
    {
        if (model.Length == 0 || Width < 1 || Height < 1)
            return;
        if (picture == null)
            picture = new ModelPicture(this, Resources.Load<Model>("models/" + NameOf(model)));
        Rgba colour = Colour;
        var (low, high) = (LocalStart, LocalStart + new Vector2(Width, Height));
        var beside = new Vector2(Width * (ModelPicture.Room - 1) / 2, 0);
        to.Add(picture, low - beside, high + beside, Vector2.UnitY, Vector2.UnitX, colour, colour, default);

        // The unit turns with the object, the picture of it always faces the player.
        drawnAngle = Object.LocalAngles.Y;
        foreach (ref var corner in to.Writable[^4..])
            corner.Position = Vector3.Transform(corner.Position, Maths.Turn(-drawnAngle, Vector3.UnitY));
    }

    /// <summary>"Prefab/Character/Heros/yx_010_low" as "yx_010".</summary>
    public static string NameOf(string path)
    {
        const string lowDetail = "_low";
        var name = path[(path.LastIndexOf('/') + 1)..];
        return name.EndsWith(lowDetail, StringComparison.Ordinal) ? name[..^lowDetail.Length] : name;
    }

    private void Free()
    {
        picture.Alive()?.Free();
        picture = null;
    }
}

/// <summary>What a <see cref="ModelView"/> shows, drawn anew for every frame.</summary>
internal sealed class ModelPicture : PaintedTexture
{
    /// <summary>Its width to that of the widget: weapons and wings may reach out.</summary>
    public const float Room = 1.6f;

    private const float FieldOfView = 18;

    /// <summary>Four pixels for one of the window: edges come out smooth.</summary>
    private const float Finer = 4 / 3f;

    /// <summary>So high in the picture is a face that must be seen; for that the unit may be so many times smaller.</summary>
    private const float LeastFace = 0.58f, MostSmaller = 1.4f;

    /// <summary>
    /// What a unit carries on the ground is no higher than this; a page has no ground, and one would see a scrap of it from the
    /// side.
    /// </summary>
    private const float Flat = 0.08f;

    private readonly ModelView owner;
    private readonly Model? model;
    private readonly bool hasFloor;
    private readonly RenderTexture canvas;
    private readonly Matrix4x4[] bones = new Matrix4x4[Skeleton.CarrierCount];
    private readonly List<DrawItem> items = [];
    private readonly Pose pose = new();
    private readonly Pose gesture = new();

    /// <summary>How it stood last, and as the gesture began: whoever is interrupted doesn't jump.</summary>
    private readonly Pose last = new(), before = new();
    private float interruptedAt;
    private readonly View view;
    private float shown = -1;

    public ModelPicture(ModelView owner, Model? model)
        : base((int)(owner.Width * Room * Density * Finer), (int)(owner.Height * Density * Finer))
    {
        (this.owner, this.model) = (owner, model);
        canvas = new RenderTexture(Width, Height);
        view = new View { FieldOfView = FieldOfView, Clear = ClearKind.Colour, HasDarkCorners = false, HasRoundShadows = true };
        if (model == null)
            return;
        items.Add(new DrawItem(model));
        hasFloor = UnitShot.BoxOf(model.Plain, Bone.Root) is var (under, over) && over.Y - under.Y < Flat;
        Vector3 low = model.Plain.Low, high = model.Plain.High with { Y = model.HeightWith(owner.Worn) };
        var tall = MathF.Max(high.Y, MathF.Max(high.X - low.X, high.Z - low.Z) * 0.8f * Height / Width) * 1.2f;
        var middle = new Vector3(0, tall * 0.42f, 0);
        if (owner.SeesFace && UnitShot.FaceOf(model) is { } face && (face - middle.Y) / tall + 0.5f < LeastFace)
        {
            tall = Math.Clamp((high.Y - face) / (1 - LeastFace), tall, tall * MostSmaller);
            middle.Y = face - (LeastFace - 0.5f) * tall;
        }

        view.Position = middle - Vector3.UnitZ * (tall / 2 / MathF.Tan(FieldOfView / 2 * Maths.Radians));
        (view.ShadowCentre, view.ShadowSpan) = (middle, tall * 2);
    }

    public override uint Upload() => canvas.Upload();

    internal override void Paint(TexturePainter with)
    {
        if (model == null || shown == Time.RealSeconds)
            return;
        var isFirst = shown < 0;
        shown = Time.RealSeconds;
        if ((model.Clip(owner.Clip) ?? model.Clip("idle")) is { } clip)
            (clip.Look ?? clip).Sample(Time.RealSeconds, pose);
        else
            pose.CopyFrom(model.Stance);
        AddGesture(model);
        Soften(isFirst);
        var face = pose[Track.Face];
        pose[Track.Face] = face with { X = Maths.Lerp(face.X, 1, Countenance.Blink(Time.RealSeconds, 0)) };
        model.Skeleton.Solve(pose, bones);
        if (hasFloor)
            bones[(int)Bone.Root] = default;
        items[0].Trim = model.Trim(owner.Weapon);
        items[0].Dress(model, owner.Worn);
        if (owner.HasPeace && model.KindFace is { } kind)
        {
            items[0].Trim = kind;
            model.Skeleton.Face.Put(pose[Track.Face], bones, 1);
        }

        items[0].Place(bones, Matrix4x4.CreateRotationY((180 + owner.Angle) * Maths.Radians));
        with.Draw(view, canvas, LightSetup.Portrait, items);
    }

    protected internal override void Free()
    {
        canvas.Free();
        Destroyed = true;
    }

    private void Soften(bool isFirst)
    {
        const float blend = 0.2f;
        var begin = Time.RealSeconds - owner.GestureAge;
        if (MathF.Abs(begin - interruptedAt) > blend / 10)
        {
            interruptedAt = begin;
            before.CopyFrom(isFirst ? pose : last);
        }

        if (owner.GestureAge < blend)
            pose.Approach(before, 1 - owner.GestureAge / blend);
        last.CopyFrom(pose);
    }

    /// <summary>Blends the gesture in and out again; a pose that it ends in is held for a moment.</summary>
    private void AddGesture(Model model)
    {
        const float shortest = 1.3f, blend = 0.2f;
        if (owner.Gesture.Length == 0 || model.Clip(owner.Gesture) is not { } clip)
            return;
        var (age, length) = (owner.GestureAge, MathF.Max(shortest, clip.Length));
        if (age >= length)
            return;
        clip.Sample(age, gesture);
        pose.Approach(gesture, Math.Clamp(MathF.Min(age, length - age) / blend, 0, 1));
    }
}
