using System.Numerics;

namespace Harbour.Engine;

/// <summary>What the player wants of the picture: speed, or beauty.</summary>
public enum PictureQuality { Low, Medium, High }

/// <summary>Everything solid that the running game shows, and its light. Components keep their part of it up to date.</summary>
public sealed class Scenery
{
    private static Scenery current = new(World.Current);

    private readonly World world;
    private float begunAt;

    private Scenery(World world) => this.world = world;

    /// <summary>That of the running game; a fresh game gets a fresh one.</summary>
    public static Scenery Current => ReferenceEquals(current.world, World.Current)
        ? current : current = new Scenery(World.Current);

    /// <summary>The light that all cameras see by. The place that was shown last brings its own; code may change it.</summary>
    public LightSetup Light { get; set; } = new();

    /// <summary>How bright those lamps are that belong to places: below 1 somebody has taken their light away.</summary>
    public float LampsOfPlaces { get; set; } = 1;

    /// <summary>Off: the distance is as clear as what is near.</summary>
    public bool HasFog { get; set; } = true;

    public PictureQuality Quality { get; set; } = PictureQuality.Medium;

    internal List<DrawItem> Items { get; } = [];

    internal List<LampLight> MovingLamps { get; } = [];

    internal List<PlaceRenderer> Places { get; } = [];

    internal List<ModelRenderer> Models { get; } = [];

    internal List<Camera> Cameras { get; } = [];

    internal Passings Passings { get; } = new();

    internal LooseBodies Loose { get; } = new();

    /// <summary>What comes grows, and what goes shrinks, in place of being there or gone from one picture to the next: for where the eye is there all the while.</summary>
    public bool EasesChanges
    {
        get => Passings.IsOn;
        set => Passings.IsOn = value;
    }

    /// <summary>Another picture comes: what one sees now melts into it.</summary>
    public void Melt() => (IsMelting, MeltsSince) = (true, Time.RealSeconds);

    /// <summary>One still sees more of the last picture than of this one: what belongs to somebody's place in this one would hang in the air.</summary>
    public bool ShowsLast => Time.RealSeconds - MeltsSince is >= 0 and < Melting.Seconds / 2;

    /// <summary>What was drawn before another scene took over, nobody saw: a loading page lay over it.</summary>
    internal void BeginScene() => begunAt = Time.RealSeconds;

    internal bool HasSeen(float shownAt) => shownAt >= begunAt;

    internal float MeltsSince { get; private set; } = float.NegativeInfinity;

    internal bool IsMelting { get; set; }

    internal List<EffectPlayer> Effects { get; } = [];

    /// <summary>Components that want to know when a camera sees their object, and whether one does.</summary>
    internal OrderedDictionary<Component, bool> Watched { get; } = [];

    /// <summary>What bends grass and leaves besides the wind.</summary>
    internal Gusts Gusts { get; } = new();

    /// <summary>A heavy blow: grass and leaves around it lean away, and swing back.</summary>
    /// <param name="reach">How far one sees it.</param>
    /// <param name="strength">How far the highest leaves give way right beside it.</param>
    public void Blast(Vector3 place, float reach, float strength) => Gusts.Begin(place, reach, strength, Time.Seconds);

    /// <summary>
    /// How far one gets from a point before the wall of a house or the like, as a share of the way: 1 when none is there.
    /// </summary>
    public float Reach(Vector3 from, Vector3 way)
    {
        var share = 1f;
        foreach (var shown in Places)
        {
            if (Matrix4x4.Invert(shown.Object.Matrix, out var inside))
                share = MathF.Min(share, shown.Place!.Walls.Reach(Vector3.Transform(from, inside),
                    Vector3.TransformNormal(way, inside)));
        }

        return share;
    }

    /// <summary>Somebody so wide could stand there with their legs and hips in no rock, post or stall.</summary>
    public bool IsFree(Vector3 place, float room)
    {
        const float shins = 0.2f, hips = 0.45f;
        foreach (var high in (ReadOnlySpan<float>)[shins, hips])
        {
            foreach (var thing in ThingsAt(place + Vector3.UnitY * high, room))
            {
                if (thing.From(new Vector2(place.X, place.Z)) < room)
                    return false;
            }
        }

        return true;
    }

    /// <summary>Each thing of the place that reaches up to a height near a point, as it is cut there.</summary>
    public IEnumerable<Section> ThingsAt(Vector3 point, float far)
    {
        foreach (var shown in Places)
        {
            if (!Matrix4x4.Invert(shown.Object.Matrix, out var inside))
                continue;
            var at = Vector3.Transform(point, inside);
            foreach (var mesh in shown.Place!.Meshes)
            {
                foreach (var thing in mesh.Things)
                {
                    if (thing.Low.X > at.X + far || thing.High.X < at.X - far || thing.Low.Z > at.Z + far || thing.High.Z < at.Z - far || thing.Low.Y > at.Y || thing.High.Y < at.Y)
                        continue;
                    var section = new Section();
                    for (var i = thing.First; i < thing.First + thing.Count; i += 3)
                        section.Cut(Vector3.Transform(mesh.At(i), shown.Object.Matrix), Vector3.Transform(mesh.At(i + 1), shown.Object.Matrix), Vector3.Transform(mesh.At(i + 2), shown.Object.Matrix), point.Y);
                    yield return section;
                }
            }
        }
    }

    /// <summary>Whether a mast or a tower far behind somebody would seem to grow out of their head. What is much wider than they are is only a backdrop.</summary>
    /// <param name="eye">From where one sees them.</param>
    /// <param name="top">The highest point of their head.</param>
    /// <param name="half">Half as wide it is.</param>
    public bool IsTowerBehind(Vector3 eye, Vector3 top, float half)
    {
        const float behind = 1.2f, broad = 2.5f;
        var way = (top - eye) with { Y = 0 };
        var far = way.Length();
        way /= far;
        var right = Maths.RightOf(way);
        foreach (var shown in Places)
        {
            foreach (var thing in shown.Place!.Meshes.SelectMany(static mesh => mesh.Things))
            {
                var (low, high) = (Vector3.Transform(thing.Low, shown.Object.Matrix) - eye, Vector3.Transform(thing.High, shown.Object.Matrix) - eye);
                var middle = (low + high) / 2;
                var share = far / Vector3.Dot(middle, way);
                var wide = (MathF.Abs(high.X - low.X) + MathF.Abs(high.Z - low.Z)) / 4 * share;
                if (share is > 0 and < 1 / behind && wide < half * broad && MathF.Abs(Vector3.Dot(middle, right)) * share < half + wide
                    && low.Y * share < top.Y - eye.Y && high.Y * share > top.Y - eye.Y)
                    return true;
            }
        }

        return false;
    }

    /// <summary>Whether the ground itself, a dune or a bank, hides one point from another. What stands on it makes way.</summary>
    public bool IsBehindHill(Vector3 from, Vector3 way)
    {
        foreach (var shown in Places)
        {
            if (Matrix4x4.Invert(shown.Object.Matrix, out var inside)
                && shown.Place!.Hills.Hide(Vector3.Transform(from, inside), Vector3.TransformNormal(way, inside)))
                return true;
        }

        return false;
    }

    /// <summary>Tells the components that came into a camera's picture.</summary>
    internal void TellWhoIsSeen()
    {
        for (var i = 0; i < Watched.Count; i++)
        {
            var (component, wasSeen) = Watched.GetAt(i);
            var isSeen = IsSeen(component.Object);
            if (isSeen == wasSeen)
                continue;
            Watched.SetAt(i, isSeen);
            if (isSeen)
                Life.Run(component, static c => c.OnBecameVisible());
        }
    }

    /// <summary>
    /// Bodies go on once a frame, whether a picture is drawn or not: the camera and some rules go by where one sees them, and so whoever looks on, measures or films changes no fight.
    /// </summary>
    internal void ShowBodies()
    {
        foreach (var model in Models)
        {
            if (model.Sits is null)
                model.Update();
        }

        foreach (var model in Models)
        {
            if (model.Sits is null)
                continue;
            Life.Run(model, static sitting => ((ModelRenderer)sitting).Sits!());
            model.Update();
        }
    }

    /// <summary>Puts all that moves on its way from the last step to this one, for the picture that is about to be drawn; 1 is where it is now.</summary>
    internal void Go(float share)
    {
        foreach (var item in Items)
            item.Go(share);
        foreach (var effect in Effects)
            effect.Behind = 1 - share;
        foreach (var camera in Cameras)
            camera.Behind = 1 - share;
    }

    /// <summary>All lamps as they are now.</summary>
    internal void CollectLamps(List<Lamp> into)
    {
        into.Clear();
        for (var i = MovingLamps.Count - 1; i >= 0; i--) // spells first, and the newest of them: they matter more than torches
            into.Add(MovingLamps[i].Now);
        foreach (var player in Effects)
        {
            if (player.IsPlaying)
                EffectBrush.AddLamps(player.Effect!, player.Age, player, into);
        }

        if (LampsOfPlaces == 0)
            return;
        foreach (var place in Places)
        {
            foreach (var lamp in place.Lamps)
                into.Add(lamp with { Colour = lamp.Colour * LampsOfPlaces });
        }
    }

    /// <summary>Whether a ball of a unit's size at an object is in the picture of any camera.</summary>
    private bool IsSeen(SceneObject target)
    {
        foreach (var camera in Cameras)
        {
            if ((camera.LayerMask >> target.Layer & 1) != 0 && camera.Look().Sees(target.Position, 1))
                return true;
        }

        return false;
    }
}

/// <summary>Draws the solid world for every camera, before the interface comes over it.</summary>
public sealed class SceneRenderer : EngineRoom
{
    private readonly List<Camera> order = [];
    private readonly List<Lamp> lamps = [], glowing = [];
    private WorldRenderer? renderer;
    private ScreenPicture? screen;
    private EffectRenderer? effects;
    private PicturePasses? passes;
    private readonly Melting melting = new();
    private bool isHidden, isShown;

    /// <summary>Off on slow machines.</summary>
    public bool HasShadows { get; set; } = true;

    public bool HasSmoothEdges { get; set; } = true;

    /// <summary>Pixels drawn for one of the window, along each side: below 1 is faster, 2 the finest.</summary>
    public float Sharpness { get; set; } = 1;

    /// <summary>Of the last picture on the screen.</summary>
    public static int TriangleCount { get; private set; }

    public override void Draw()
    {
        TriangleCount = 0;
        isShown = false;
        Scenery.Current.TellWhoIsSeen();
        if (Window.Current is not { } window || Scenery.Current.Cameras.Count == 0 || window.Viewport.Height <= 0)
            return;
        var scenery = Scenery.Current;
        isHidden = SceneBackdrop.Current.Alive()?.HidesScene(window) == true;
        if (isHidden && scenery.Cameras.TrueForAll(static camera => camera.Target == null))
            return;
        Prepare(scenery);
        if (order.Exists(static camera => camera.Target == null && camera.HasCut))
            Host.Current?.Cut();
        isShown = true;
        if (scenery.IsMelting && scenery.HasSeen(melting.ShownAt))
            melting.Begin(passes ??= new PicturePasses(), ScreenPicture.Current);
        scenery.IsMelting = false;
        Show(scenery, window);
    }

    public override bool MayDrawAgain => !isShown || order.Count == Scenery.Current.Cameras.Count && order.TrueForAll(static camera => Scenery.Current.Cameras.Contains(camera));

    public override void DrawAgain()
    {
        if (isShown && !isHidden && Window.Current is { Viewport.Height: > 0 } window)
            Show(Scenery.Current, window, isAgain: true);
    }

    /// <param name="isAgain">What cameras draw into textures is there already.</param>
    private void Show(Scenery scenery, Window window, bool isAgain = false)
    {
        renderer ??= new WorldRenderer();
        renderer.HasShadows = HasShadows && scenery.Quality != PictureQuality.Low;
        var sharpness = Sharpness * scenery.Quality switch { PictureQuality.Low => 0.7f, PictureQuality.High => 1.5f, _ => 1 };
        var light = LightOf(scenery);
        RenderTexture? picture = null;
        var lowest = order.FindLastIndex(FillsTheScreen);
        scenery.Go(Host.Current?.Share ?? 1);
        for (var i = 0; i < order.Count; i++)
        {
            var camera = order[i];
            if (camera.LayerMask == 0 || (isHidden || i < lowest) && camera.Target == null || isAgain && camera.Target != null)
                continue; // it would be painted over
            if (camera.Target == null && picture == null)
                picture = (screen ??= new ScreenPicture())
                    .Begin((int)(window.Viewport.Width * sharpness), (int)(window.Viewport.Height * sharpness),
                        isFilled: i == lowest);
            DrawFor(camera, AreaOf(camera.VisiblePart, camera.Target.Alive() ?? picture!), scenery, light);
        }

        scenery.Go(1);
        if (picture != null)
            melting.Lay(passes ??= new PicturePasses(), picture);
        window.UseViewport();
        if (picture != null)
            screen!.Show(window.Viewport.Width, window.Viewport.Height, HasSmoothEdges);
    }

    private static LightSetup LightOf(Scenery scenery) => scenery.HasFog ? scenery.Light : scenery.Light with { FogDensity = 0 };

    /// <summary>Brings all that is shown up to this moment, and the cameras into the order in which they draw.</summary>
    internal void Prepare(Scenery scenery)
    {
        foreach (var place in scenery.Places)
            place.Update();
        foreach (var effect in scenery.Effects)
            effect.Dye();
        scenery.Passings.Update();
        scenery.CollectLamps(lamps);

        order.Clear();
        order.AddRange(scenery.Cameras);
        foreach (var camera in order)
            camera.Remember();
        order.Sort(static (a, b) => a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.Id.CompareTo(b.Id));
        glowing.Clear();
        var isNight = EffectBrush.Night(LightOf(scenery)) > 0;
        foreach (var place in scenery.Places)
        {
            var isAsked = false;
            foreach (var camera in scenery.Cameras)
            {
                if (camera.Clearing.W <= 0)
                    continue;
                isAsked = true;
                place.MakeWay(camera);
            }

            if (!isAsked)
                place.BeWhole();

            if (isNight)
                place.AddGlows(glowing);
        }
    }

    private void DrawFor(Camera camera, PictureArea area, Scenery scenery, LightSetup light)
    {
        var (view, ownLight) = (camera.Look(), camera.LightIn(light));
        renderer!.Draw(view, area, ownLight, lamps, scenery.Items);
        TriangleCount += renderer.TriangleCount;
        if (scenery.Effects.Count > 0 || glowing.Count > 0)
        {
            (effects ??= new EffectRenderer()).Draw(view, area, ownLight, scenery.Effects, camera.HasOwnLight ? null : glowing);
            renderer.DrawStar(lamps);
        }

        if (camera.Effects.Count > 0 && scenery.Quality != PictureQuality.Low)
            (passes ??= new PicturePasses()).Apply(camera.Effects, area.Texture!);
    }

    public override void End()
    {
        renderer?.Dispose();
        screen?.Free();
        melting.Free();
        effects?.Free();
        passes?.Free();
        (renderer, screen, effects, passes) = (null, null, null, null);
    }

    private static bool FillsTheScreen(Camera camera) => camera.Target == null && camera.LayerMask != 0
        && (camera.Clear is ClearKind.Sky or ClearKind.Colour) && camera.VisiblePart == new Vector4(0, 0, 1, 1);

    private static PictureArea AreaOf(Vector4 part, RenderTexture target) => new(
        (int)(part.X * target.Width), (int)(part.Y * target.Height), (int)(part.Z * target.Width), (int)(part.W * target.Height),
        target);
}
