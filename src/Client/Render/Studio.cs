using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>A game that only holds one place and some units, from which pictures are taken.</summary>
internal sealed class Studio : IDisposable
{
    private readonly PackIndex index;
    private readonly Window window;
    private readonly Host host;
    private readonly RenderTexture canvas;
    private readonly Camera camera;
    private readonly int smoothing;
    private SceneObject set;

    /// <param name="pack">The content pack.</param>
    /// <param name="width">Of its pictures.</param>
    /// <param name="height">Of its pictures.</param>
    /// <param name="smoothing">Pictures are drawn so many times larger and shrunk: edges become smooth.</param>
    public Studio(string pack, int width, int height, int smoothing = 2)
    {
        this.smoothing = smoothing;
        if (!File.Exists(Path.Combine(pack, PackIndex.FileName)))
            throw new FileNotFoundException($"There is no content pack at {pack}: run src/Pack first");
        Resources.Use(index = new PackIndex(pack));
        window = new Window("Silver Harbour", width, height, visible: false);
        host = new Host(new HostOptions(), new AnimationRoom(), new SceneRenderer());
        canvas = new RenderTexture(width * smoothing, height * smoothing);
        camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.Target = canvas;
        set = new SceneObject("Set");
    }

    public IEnumerable<string> Paths => index.Paths;

    public Model Unit(string name) => Load<Model>("models/" + name);

    public Place Place(string name) => Load<Place>("places/" + name);

    /// <summary>Begins a new picture. What is higher than the top throws no shadow.</summary>
    public void Begin(Place place, Viewpoint from, float shadowSpan, float placeSize = 1, float shadowTop = float.MaxValue)
    {
        set.DestroyNow();
        set = new SceneObject("Set");
        new SceneObject("Place", set) { LocalScale = new Vector3(placeSize) }.AddComponent<PlaceRenderer>().Place = place;
        camera.Object.Angles = new Vector3(from.Pitch, from.Turn, 0);
        camera.Object.Position = from.Target - camera.Object.Forward * from.Distance;
        camera.FieldOfView = from.FieldOfView;
        (camera.ShadowSpan, camera.ShadowTop) = (shadowSpan, shadowTop);
    }

    /// <summary>Goes along with somebody who walks.</summary>
    public void Follow(Vector3 way) => camera.Object.Position += way;

    /// <summary>Puts a unit there, in a moment of a clip; in its stance when it has no such clip.</summary>
    public ModelRenderer Stand(Model unit, string clip, float time, Vector3 at, float turn)
    {
        var stand = new SceneObject(unit.Name, set) { Position = at, Angles = new Vector3(0, turn, 0) };
        var shown = stand.AddComponent<ModelRenderer>();
        shown.Model = unit;
        shown.StopClip();
        shown.Stone = clip == "statue" ? 1 : 0;
        unit.Clip(clip)?.Sample(time, shown.Pose);
        return shown;
    }

    /// <summary>Lets an effect begin between two units.</summary>
    public void Play(SceneObject effect, ModelRenderer caster, ModelRenderer target)
    {
        var copy = effect.Copy(set);
        copy.Position = target.Object.Position;
        if (copy.GetComponent<EffectPlayer>() is not { } player)
            return;
        (player.Caster, player.Target) = (caster, target.Object);
        player.Play();
    }

    /// <summary>Lets an effect begin on a unit that carries it from now on.</summary>
    public static SceneObject PlayOn(SceneObject effect, ModelRenderer unit)
    {
        var copy = effect.Copy(unit.Object);
        copy.Position = unit.Object.Position;
        return copy;
    }

    /// <summary>Lets a frame pass.</summary>
    public void Run() => host.Frame();

    /// <summary>Lets time pass and takes a picture.</summary>
    public Pixels TakeAfter(float seconds)
    {
        for (var end = Time.Seconds + seconds - Time.FrameTicks / 2f / Time.TicksPerSecond; Time.Seconds < end;)
            host.Frame();
        return canvas.Read().Shrink(smoothing);
    }

    /// <summary>The picture as it is now.</summary>
    public Pixels Take() => canvas.Read().Shrink(smoothing);

    public void Save(string file)
    {
        host.Frame();
        canvas.Read().Shrink(smoothing).Save(file);
    }

    public void Dispose()
    {
        host.Dispose();
        window.Dispose();
    }

    private static T Load<T>(string path) where T : Asset =>
        Resources.Load<T>(path) ?? throw new FileNotFoundException($"There is no \"{path}\" in the pack");
}
