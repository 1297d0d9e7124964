using System.Numerics;

namespace Harbour.Engine;

/// <summary>A way out from a point: what a tap on the picture means in the world.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction);

/// <summary>
/// Looks at the solid world along its object's forward way. Screen points count from the lower left of 1280 x 720.
/// </summary>
public sealed class Camera : Component
{
    /// <summary>The tag of the object that carries the game's main camera.</summary>
    public const string MainTag = "MainCamera";

    private static readonly Vector2 Screen = new(Input.ScreenWidth, Input.ScreenHeight);

    private readonly View view = new();
    private LightSetup? ownLight;
    private Quaternion ownTurn;

    /// <summary>How it stands in this step, and stood in the last one.</summary>
    private Between.Stand? stands, stood;

    /// <summary>Cameras with a lower depth draw first.</summary>
    [Content]
    public float Depth { get; set; }

    /// <summary>One bit for each layer that is drawn; the interface has its own camera.</summary>
    [Content]
    public int LayerMask { get; set; } = ~(1 << UiRoot.Layer);

    /// <summary>The part of the screen that it fills: left, bottom, width and height from 0 to 1.</summary>
    [Content]
    public Vector4 Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>From the lower to the upper edge, in degrees.</summary>
    [Content]
    public float FieldOfView { get; set; } = 40;

    /// <summary>Without perspective: half the height of what is seen. 0 with it.</summary>
    [Content]
    public float OrthographicSize { get; set; }

    [Content]
    public float Near { get; set; } = 0.1f;

    [Content]
    public float Far { get; set; } = 150;

    [Content]
    public ClearKind Clear { get; set; }

    [Content]
    public Colour Background { get; set; } = Colour.Clear;

    /// <summary>
    /// A point that must be seen, and 1: things before it fade. More than 1 is half the height of the picture there, and clears
    /// all of its foreground.
    /// </summary>
    public Vector4 Clearing { get; set; }

    /// <summary>How much flashes and spells around <see cref="Clearing"/> give way to what happens there, from 0 to 1.</summary>
    public float Hush { get; set; }

    /// <summary>Whoever must be seen shows through others.</summary>
    public bool ShowsThrough { get; set; } = true;

    /// <summary>A round piece of ground, its middle and its radius, that one sees through whoever <see cref="ModelRenderer.Opens"/>; 0 at the end for none.</summary>
    public Vector4 Opening { get; set; }

    /// <summary>Where one gets off marked ground soonest.</summary>
    public GreenStep WayOff { get; set; }

    /// <summary>
    /// The middle of what one has to see of a boss, or of whom the hero strikes, and half its height: what the player's side does
    /// is thin before them. 0 at the end for none.
    /// </summary>
    public Vector4 Boss { get; set; }

    /// <summary>
    /// Half the height of the picture at that point: what covers much of it nearer to the eye fades, too. 0 where it may stay.
    /// </summary>
    public float Foreground { get; set; }

    /// <summary>
    /// What stands nearer than this share of the way goes, however little it covers: from low down one looks through all that
    /// grows before the eye.
    /// </summary>
    public float CleanTo { get; set; }

    /// <summary>What is wider than this stays all the same: a house isn't seen through.</summary>
    public float WidestForeground { get; set; } = float.MaxValue;

    /// <summary>Where those stand whom the picture is about: nothing hides their legs.</summary>
    public List<Vector3> Shown { get; } = [];

    /// <summary>So much is left of what makes way, and of all that stands on it; null: each thing goes by itself, and wholly.</summary>
    public float? Leaves { get; set; }

    /// <summary>Draws into this texture instead of the screen.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>Width of the ground on which shadows fall; 0 for none.</summary>
    [Content]
    public float ShadowSpan { get; set; } = 13;

    /// <summary>What lies higher throws no shadow, but for units: masts and sails would draw a net over the ground.</summary>
    public float ShadowTop { get; set; } = float.MaxValue;

    /// <summary>Lights what it sees like a portrait, from its upper left and without haze, whatever the place.</summary>
    [Content]
    public bool HasOwnLight { get; set; }

    /// <summary>The corners of the picture sink into blue.</summary>
    [Content]
    public bool HasDarkCorners { get; set; } = true;

    /// <summary>How bright all is that stands still: below 1 those who move stand out, as on a stage.</summary>
    public float Backdrop { get; set; } = 1;

    /// <summary>How much of its colours what stands still gives up, from 0 to 1: who moves keeps theirs.</summary>
    public float Calm { get; set; }

    /// <summary>What is left of its way from the last step to this one, in the picture that is being drawn.</summary>
    internal float Behind { get; set; }

    /// <summary>It has just been shown, or put elsewhere.</summary>
    internal bool HasCut => stands is not { } now || stood is not { } last || Between.IsCut(last, now);

    /// <summary>What changes its picture, first to last.</summary>
    internal List<PostEffect> Effects { get; } = [];

    /// <summary>The running camera on the object tagged as main, else the first one; null when there is none.</summary>
    public static Camera? Main
    {
        get
        {
            var cameras = Scenery.Current.Cameras;
            return cameras.Find(static camera => camera.Object.Tag == MainTag)
                ?? cameras.Find(static camera => camera.Target == null);
        }
    }

    /// <summary>Somebody so large there is in the picture of any camera.</summary>
    public static bool Shows(Vector3 place, float radius) => Scenery.Current.Cameras.Exists(camera => camera.Look().Sees(place, radius));

    /// <summary>The viewport as far as it lies on the screen.</summary>
    internal Vector4 VisiblePart
    {
        get
        {
            float left = Math.Clamp(Viewport.X, 0, 1), bottom = Math.Clamp(Viewport.Y, 0, 1);
            float right = Math.Clamp(Viewport.X + Viewport.Z, left, 1), top = Math.Clamp(Viewport.Y + Viewport.W, bottom, 1);
            return new Vector4(left, bottom, right - left, top - bottom);
        }
    }

    /// <summary>
    /// A point of the world on the screen; z is its distance along the way of looking, below 0 behind the camera.
    /// </summary>
    public Vector3 ToScreen(Vector3 world)
    {
        var (picture, part) = (ToViewport(world), VisiblePart);
        return new Vector3((part.X + picture.X * part.Z) * Screen.X, (part.Y + picture.Y * part.W) * Screen.Y, picture.Z);
    }

    /// <summary>As <see cref="ToScreen"/>, with x and y from 0 to 1 across the camera's own part of the screen.</summary>
    public Vector3 ToViewport(Vector3 world) => Look().ToPicture(world);

    /// <summary>The point of the world at a point of the screen, z away along the way of looking.</summary>
    public Vector3 ToWorld(Vector3 screen)
    {
        var part = VisiblePart;
        return Look().ToWorld(new Vector3(
            (screen.X / Screen.X - part.X) / MathF.Max(part.Z, 1e-6f), (screen.Y / Screen.Y - part.Y) / MathF.Max(part.W, 1e-6f),
            screen.Z));
    }

    /// <summary>The ray that leaves the camera through a point of the screen.</summary>
    public Ray RayAt(Vector2 screen)
    {
        Vector3 near = ToWorld(new Vector3(screen, Near)), far = ToWorld(new Vector3(screen, Near + 1));
        return new Ray(near, Vector3.Normalize(far - near));
    }

    /// <summary>The light it sees by, in a place of that light.</summary>
    internal LightSetup LightIn(LightSetup place)
    {
        if (!HasOwnLight)
            return place;
        var turn = Maths.Turn(Object.Angles.Y, Vector3.UnitY);
        if (ownLight is null || turn != ownTurn)
        {
            var light = LightSetup.Portrait;
            (ownLight, ownTurn) = (light with { SunWay = Vector3.Transform(light.SunWay, turn) }, turn);
        }

        return ownLight;
    }

    /// <summary>The camera as it is now.</summary>
    internal View Look()
    {
        var part = VisiblePart;
        var size = Target == null ? Screen : new Vector2(Target.Width, Target.Height);
        (view.Position, view.Rotation) = (Object.Position, Object.Rotation);
        (view.FieldOfView, view.OrthographicSize, view.Near, view.Far) = (FieldOfView, OrthographicSize, Near, Far);
        (view.Mask, view.Clear, view.Background, view.ShadowSpan, view.ShadowTop) =
            (LayerMask, Clear, Background, ShadowSpan, ShadowTop);
        view.Aspect = size.X * part.Z / MathF.Max(1, size.Y * part.W);
        (view.Clearing, view.Hush, view.WayOff, view.Boss, view.Backdrop, view.Calm, view.ShowsThrough, view.Opening) = (Clearing, Hush, WayOff, Boss, Backdrop, Calm, ShowsThrough, Opening);
        view.HasDarkCorners = HasDarkCorners && Clear == ClearKind.Sky;
        view.ShadowCentre = view.Position + view.Forward * FocusDistance(view);
        view.Late = Behind * Time.Delta;
        if (Behind > 0 && stands is { } now && stood is { } last)
            Between.Stand.Mix(last, now, 1 - Behind, view);
        return view;
    }

    /// <summary>A step has ended: here it looks from.</summary>
    internal void Remember() => (stood, stands) = (stands, Between.Stand.Of(Look()));

    protected internal override void OnEnabled()
    {
        (stands, stood) = (null, null);
        Scenery.Current.Cameras.Add(this);
    }

    protected internal override void OnDisabled() => Scenery.Current.Cameras.Remove(this);

    /// <summary>
    /// Shadows matter where the middle of the picture meets the ground. A camera that looks along the ground takes those near it.
    /// </summary>
    private float FocusDistance(View from)
    {
        var ground = Scenery.Current.Models.Count > 0 ? Scenery.Current.Models[0].Object.Position.Y : 0;
        var (high, down) = (from.Position.Y - ground, -from.Forward.Y);
        return down > 0.05f && high > 0 ? MathF.Min(high / down, ShadowSpan * 0.55f + 1) : ShadowSpan * 0.5f;
    }
}
