using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>A hidden window with one place and some units, from which pictures are taken.</summary>
internal sealed class Studio : IDisposable
{
    /// <summary>Pictures are drawn larger and shrunk: edges become smooth.</summary>
    private const int Smoothing = 2;

    private readonly Window window;
    private readonly WorldRenderer renderer;
    private readonly RenderTexture canvas;
    private readonly PackIndex index;
    private readonly Dictionary<string, Model> units = [];
    private readonly List<DrawItem> items = [];
    private readonly View view = new();
    private readonly Pose pose = new();
    private readonly Matrix4x4[] bones = new Matrix4x4[Skeleton.BoneCount];
    private Place? place;

    public Studio(string pack, int width, int height)
    {
        if (!File.Exists(Path.Combine(pack, PackIndex.FileName)))
            throw new FileNotFoundException($"There is no content pack at {pack}: run src/Pack first");
        index = new PackIndex(pack);
        window = new Window("Silver Harbour", width, height, visible: false);
        renderer = new WorldRenderer();
        canvas = new RenderTexture(width * Smoothing, height * Smoothing);
    }

    public IEnumerable<string> Paths => index.Paths;

    public int TriangleCount => renderer.TriangleCount;

    public Model Unit(string name)
    {
        if (!units.TryGetValue(name, out var unit))
            units.Add(name, unit = Model.Read(Bytes("models/" + name), name));
        return unit;
    }

    public Place Place(string name) => Harbour.Engine.Place.Read(Bytes("places/" + name), name);

    /// <summary>Begins a new picture.</summary>
    public void Begin(Place place, Viewpoint from, float shadowSpan)
    {
        items.Clear();
        this.place = place;
        items.AddRange(place.Meshes.Select(mesh => new DrawItem(mesh)));
        view.Rotation = Maths.Turn(new Vector3(from.Pitch, from.Turn, 0));
        view.Position = from.Target - view.Forward * from.Distance;
        view.FieldOfView = from.FieldOfView;
        view.ShadowCentre = from.Target;
        view.ShadowSpan = shadowSpan;
    }

    /// <summary>Puts a unit there, in a moment of a clip; in its stance when it has no such clip.</summary>
    public void Stand(Model unit, string clip, float time, Vector3 at, float turn)
    {
        pose.CopyFrom(unit.Stance);
        unit.Clip(clip)?.Sample(time, pose);
        unit.Skeleton.Solve(pose, bones);
        var item = new DrawItem(unit) { Stone = clip == "statue" ? 1 : 0 };
        item.Place(bones, Matrix4x4.CreateFromQuaternion(Maths.Turn(turn, Vector3.UnitY)) * Matrix4x4.CreateTranslation(at));
        items.Add(item);
    }

    public void Save(string file)
    {
        renderer.Draw(view, new PictureArea(0, 0, canvas.Width, canvas.Height, canvas), place!.Light, [.. place.Lamps], items);
        canvas.Read().Shrink(Smoothing).Save(file);
        foreach (var mesh in place.Meshes)
            mesh.Free();
    }

    public void Dispose()
    {
        renderer.Dispose();
        window.Dispose();
    }

    private byte[] Bytes(string path) =>
        index.Find(Resources.KeyOf(path))?.Invoke() ?? throw new FileNotFoundException($"There is no \"{path}\" in the pack");
}
