namespace Harbour.Engine;

/// <summary>Everything solid that the running game shows, and its light. Components keep their part of it up to date.</summary>
public sealed class Scenery
{
    private static Scenery current = new(World.Current);

    private readonly World world;

    private Scenery(World world) => this.world = world;

    /// <summary>That of the running game; a fresh game gets a fresh one.</summary>
    public static Scenery Current => ReferenceEquals(current.world, World.Current) ? current : current = new Scenery(World.Current);

    /// <summary>The light that all cameras see by. The place that was shown last brings its own; code may change it.</summary>
    public LightSetup Light { get; set; } = new();

    /// <summary>Off: the distance is as clear as what is near.</summary>
    public bool HasFog { get; set; } = true;

    internal List<DrawItem> Items { get; } = [];

    internal List<LampLight> MovingLamps { get; } = [];

    internal List<PlaceRenderer> Places { get; } = [];

    internal List<ModelRenderer> Models { get; } = [];

    internal List<Camera> Cameras { get; } = [];

    /// <summary>All lamps as they are now.</summary>
    internal void CollectLamps(List<Lamp> into)
    {
        into.Clear();
        foreach (var lamp in MovingLamps) // spells first: they matter more than torches
            into.Add(lamp.Now);
        foreach (var place in Places)
            into.AddRange(place.Lamps);
    }
}

/// <summary>Draws the solid world for every camera, before the interface comes over it.</summary>
public sealed class SceneRenderer : EngineRoom
{
    private readonly List<Camera> order = [];
    private readonly List<Lamp> lamps = [];
    private WorldRenderer? renderer;

    /// <summary>Off on slow machines.</summary>
    public bool HasShadows { get; set; } = true;

    public override void Draw()
    {
        if (Window.Current is not { } window || Scenery.Current.Cameras.Count == 0 || window.Viewport.Height <= 0)
            return;
        var scenery = Scenery.Current;
        renderer ??= new WorldRenderer();
        renderer.HasShadows = HasShadows;
        foreach (var place in scenery.Places)
            place.Update();
        foreach (var model in scenery.Models)
            model.Update();
        scenery.CollectLamps(lamps);
        var light = scenery.HasFog ? scenery.Light : scenery.Light with { FogDensity = 0 };

        order.Clear();
        order.AddRange(scenery.Cameras);
        order.Sort(static (a, b) => a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.Id.CompareTo(b.Id));
        foreach (var camera in order)
        {
            if (camera.LayerMask != 0)
                renderer.Draw(camera.Look(), AreaOf(camera, window), light, lamps, scenery.Items);
        }

        window.UseViewport();
    }

    public override void End()
    {
        renderer?.Dispose();
        renderer = null;
    }

    private static PictureArea AreaOf(Camera camera, Window window)
    {
        var target = camera.Target.Alive();
        var (x, y, width, height) = target == null ? window.Viewport : (0, 0, target.Width, target.Height);
        var part = camera.VisiblePart;
        return new PictureArea(x + (int)(part.X * width), y + (int)(part.Y * height), (int)(part.Z * width), (int)(part.W * height), target);
    }
}
