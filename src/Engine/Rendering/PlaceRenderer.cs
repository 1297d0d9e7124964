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

    /// <summary>What shines by itself now, each with the reach of its halo. What has made way takes its own along.</summary>
    internal void AddGlows(List<Lamp> to)
    {
        var matrix = Object.Matrix;
        foreach (var glow in place!.Glows)
        {
            if (!items[glow.Mesh].Lacks(glow.Corner))
                to.Add(glow.Light with { Position = Vector3.Transform(glow.Light.Position, matrix) });
        }
    }

    /// <summary>Lets make way what stands between a camera and the point that it must see.</summary>
    internal void MakeWay(Camera camera) =>
        way.Clear(items, Object, camera.Object.Position, new Vector3(camera.Clearing.X, camera.Clearing.Y, camera.Clearing.Z),
            camera.Clearing.W,
        camera.Foreground, camera.WidestForeground, camera.CleanTo, camera.Shown, camera.Leaves);

    /// <summary>Nobody has to be seen behind anything now.</summary>
    internal void BeWhole() => way.Forget();

    /// <summary>How much one sees of what somebody stands on: whoever honours a champion makes way with the plinth.</summary>
    public float Below(Vector3 point) => Matrix4x4.Invert(Object.Matrix, out var inside) ? way.Below(Vector3.Transform(point, inside)) : 1;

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
        foreach (var lamp in place!.Lamps.Where(static lamp => lamp.Colour != default)) // the others only mark a place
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
