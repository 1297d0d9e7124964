using System.Numerics;
using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>The light of a place: sun, sky, ground and haze. Colours may exceed 1.</summary>
public sealed record LightSetup
{
    /// <summary>For units that stand alone before the eye: from the upper left, without haze.</summary>
    public static readonly LightSetup Portrait = new()
    {
        SunWay = Vector3.Normalize(new Vector3(-0.5f, 0.5f, -0.72f)),
        FogDensity = 0,
    };

    /// <summary>The way to the sun.</summary>
    public Vector3 SunWay { get; init; } = Vector3.Normalize(new Vector3(-0.62f, 0.78f, -0.22f));

    public Vector3 Sun { get; init; } = new(1.75f, 1.42f, 1.0f);

    /// <summary>Light from above and from below where the sun doesn't reach.</summary>
    public Vector3 Sky { get; init; } = new(0.36f, 0.48f, 0.80f);

    public Vector3 Ground { get; init; } = new(0.26f, 0.20f, 0.30f);

    /// <summary>Gleam on edges that turn away from the eye.</summary>
    public Vector3 Rim { get; init; } = new(0.55f, 0.70f, 0.95f);

    /// <summary>Colour of the haze, and of the sky behind everything.</summary>
    public Vector3 Fog { get; init; } = new(0.62f, 0.78f, 0.92f);

    /// <summary>Haze a unit of distance, from <see cref="FogFrom"/> on.</summary>
    public float FogDensity { get; init; } = 0.04f;

    /// <summary>
    /// How much of the sun clouds take away as they drift over the land. Where one fights, the stage has shade of its own (world.frag).
    /// </summary>
    public float Clouds { get; init; }

    public float FogFrom { get; init; } = 5;

    /// <summary>Where linear haze hides everything.</summary>
    public float FogTo { get; init; } = 500;

    public FogKind FogKind { get; init; } = FogKind.Exponential;

    /// <summary>Windows and lamps burn so far around a place; further away one sees embers. Usually all do.</summary>
    public Vector3 WokenAt { get; init; }

    public float WokenAround { get; init; } = 1e6f;

    /// <summary>The light on the way from this one to another, as far as a share of 0 to 1 says.</summary>
    public LightSetup Towards(LightSetup other, float share) => other with
    {
        SunWay = Vector3.Normalize(Vector3.Lerp(SunWay, other.SunWay, share)), Sun = Vector3.Lerp(Sun, other.Sun, share),
        Sky = Vector3.Lerp(Sky, other.Sky, share), Ground = Vector3.Lerp(Ground, other.Ground, share),
        Rim = Vector3.Lerp(Rim, other.Rim, share), Fog = Vector3.Lerp(Fog, other.Fog, share),
        FogDensity = float.Lerp(FogDensity, other.FogDensity, share), FogFrom = float.Lerp(FogFrom, other.FogFrom, share),
        FogTo = float.Lerp(FogTo, other.FogTo, share), Clouds = float.Lerp(Clouds, other.Clouds, share),
    };
}

/// <summary>How haze grows with the distance. The numbers are stored in templates.</summary>
public enum FogKind
{
    /// <summary>Evenly from its beginning to its end, whatever its density.</summary>
    Linear = 1,
    Exponential = 2,

    /// <summary>Hardly at first, then fast.</summary>
    Squared = 3,
}

/// <summary>Light that reaches as far as its reach: torches, windows, spells.</summary>
public readonly record struct Lamp(Vector3 Position, float Reach, Vector3 Colour);

/// <summary>A named point of a place. The turn is about y, in degrees.</summary>
public readonly record struct Spot(string Name, Vector3 Position, float Turn, float Size);

/// <summary>Where a camera takes the most telling picture of a place: what it looks at, from which side, how far away.</summary>
/// <param name="Target">The middle of the picture.</param>
/// <param name="Turn">About y, in degrees.</param>
/// <param name="Pitch">Downwards, in degrees.</param>
/// <param name="Distance">From the target to the eye.</param>
/// <param name="FieldOfView">From the lower to the upper edge, in degrees.</param>
public readonly record struct Viewpoint(Vector3 Target, float Turn, float Pitch, float Distance, float FieldOfView);

/// <summary>Level or sloping ground. A slope rises from the edge between its last and first corner to the opposite one.</summary>
public sealed record Floor(Vector2[] Outline, float Low, float High);

/// <summary>A place as the pack made it: its surface in tiles, its light, its named points and where one can walk.</summary>
public sealed class Place : Asset
{
    private const uint Kind = 0x36_50_48; // "HP6"

    private Walls? walls;
    private Hills? hills;
    private Glow[]? glows;

    public required IReadOnlyList<Mesh> Meshes { get; init; }

    public LightSetup Light { get; init; } = new();

    public Viewpoint View { get; init; }

    public IReadOnlyList<Lamp> Lamps { get; init; } = [];

    public IReadOnlyList<Spot> Spots { get; init; } = [];

    /// <summary>The edge of the ground where one can walk, as x and z.</summary>
    public Vector2[] Outline { get; init; } = [];

    /// <summary>What is cut out of that ground.</summary>
    public IReadOnlyList<Vector2[]> Holes { get; init; } = [];

    /// <summary>Where the ground isn't at height 0.</summary>
    public IReadOnlyList<Floor> Floors { get; init; } = [];

    /// <summary>Found when a camera first asks for them, or with the place where one looks along the ground.</summary>
    internal Walls Walls => walls ??= new Walls(Meshes);

    internal Hills Hills => hills ??= new Hills(Meshes);

    internal Glow[] Glows => glows ??= Glow.Of(Meshes);

    /// <summary>Frees its room on the graphics card. Should it be drawn again, it comes back there.</summary>
    internal void LeaveCard()
    {
        foreach (var mesh in Meshes)
            mesh.Free();
    }

    public static Place Read(byte[] file, string path)
    {
        var from = new DataReader(DataFormat.Open(file, Kind));
        var light = new LightSetup
        {
            SunWay = from.Vector(), Sun = from.Vector(), Sky = from.Vector(), Ground = from.Vector(), Rim = from.Vector(),
            Fog = from.Vector(), FogDensity = from.Float(), FogFrom = from.Float(), Clouds = from.Float(),
        };
        var view = from.Value<Viewpoint>();
        var lamps = from.Array<Lamp>();
        var spots = new Spot[from.Count(21)];
        for (var i = 0; i < spots.Length; i++)
            spots[i] = new Spot(from.Text(), from.Vector(), from.Float(), from.Float());
        var outline = from.Array<Vector2>();
        var holes = new Vector2[from.Count(4)][];
        for (var i = 0; i < holes.Length; i++)
            holes[i] = from.Array<Vector2>();
        var floors = new Floor[from.Count(12)];
        for (var i = 0; i < floors.Length; i++)
            floors[i] = new Floor(from.Array<Vector2>(), from.Float(), from.Float());
        var meshes = new Mesh[from.Count()];
        for (var i = 0; i < meshes.Length; i++)
        {
            meshes[i] = Mesh.Read(ref from);
            meshes[i].Things = from.Array<MeshThing>();
            meshes[i].IsUnseen = from.Bool();
            var mesh = meshes[i];
            for (var left = from.Value<byte>(); left > 0; left--)
                mesh = mesh.Far = Mesh.Read(ref from);
        }

        return new Place
        {
            Meshes = meshes, Light = light, View = view, Lamps = lamps, Spots = spots, Outline = outline, Holes = holes,
            Floors = floors, walls = Array.Exists(meshes, static mesh => mesh.Far is not null) ? new Walls(meshes) : null,
        };
    }

    public byte[] Write() => DataFormat.File(Kind, to =>
    {
        foreach (var value in (ReadOnlySpan<Vector3>)[Light.SunWay, Light.Sun, Light.Sky, Light.Ground, Light.Rim, Light.Fog])
            DataFormat.Write(to, value);
        to.Write(Light.FogDensity);
        to.Write(Light.FogFrom);
        to.Write(Light.Clouds);
        to.Write(MemoryMarshal.AsBytes([View]));
        DataFormat.Write<Lamp>(to, Lamps.ToArray());
        DataFormat.Write(to, Spots, spot =>
        {
            to.Write(spot.Name);
            DataFormat.Write(to, spot.Position);
            to.Write(spot.Turn);
            to.Write(spot.Size);
        });
        DataFormat.Write<Vector2>(to, Outline);
        DataFormat.Write(to, Holes, hole => DataFormat.Write<Vector2>(to, hole));
        DataFormat.Write(to, Floors, floor =>
        {
            DataFormat.Write<Vector2>(to, floor.Outline);
            to.Write(floor.Low);
            to.Write(floor.High);
        });
        DataFormat.Write(to, Meshes, mesh =>
        {
            mesh.Write(to);
            DataFormat.Write<MeshThing>(to, mesh.Things);
            to.Write(mesh.IsUnseen);
            byte count = 0;
            for (var far = mesh.Far; far is not null; far = far.Far)
                count++;
            to.Write(count);
            for (var far = mesh.Far; far is not null; far = far.Far)
                far.Write(to);
        });
    });

    protected internal override void Free()
    {
        foreach (var mesh in Meshes)
            mesh.Free();
    }
}
