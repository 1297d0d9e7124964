using System.Numerics;
using System.Runtime.InteropServices;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Turns parts into meshes: soft normals, painted gradients and edges, and the shade that parts cast into each other's corners.
/// </summary>
internal sealed class Sculptor
{
    /// <summary>
    /// From the space in which descriptions are written to the game's. Descriptions count in units of which a hero is 1.7 high,
    /// with z towards the viewer; the game is left-handed, and a hero is 0.8 high.
    /// </summary>
    public const float Pace = 2.125f;

    /// <summary>Faces turned further away than this are never seen, wherever they are in the picture.</summary>
    private const float HiddenFrom = -0.55f;

    /// <summary>A tree of this height sways as far as the wind can move anything.</summary>
    private const float SwaysFully = 4;

    /// <summary>Lower things hide nobody: knees of a hero, in the game's measure.</summary>
    private const float HidesFrom = 0.45f;

    private const float HiddenOpenness = 0.7f;

    private readonly Matrix4x4 toGame;
    private readonly float finest;
    private readonly Dictionary<UInt128, ushort> known = [];
    private readonly List<MeshVertex> vertices = [];
    private readonly List<ushort> triangles = [];

    /// <summary>For each part which of its faces are needed; none given: all.</summary>
    private readonly bool[][]? seen;

    private Sculptor(Matrix4x4 toGame, float finest, bool[][]? seen = null) => (this.toGame, this.finest, this.seen) = (toGame, finest, seen);

    /// <param name="parts">What stands there.</param>
    /// <param name="bones">Where each bone is while the corners are shaded; none for places.</param>
    /// <param name="reach">How far parts darken each other.</param>
    /// <param name="rays">More are finer and slower.</param>
    /// <param name="toGame">From the parts' space to the game's; it mirrors.</param>
    /// <param name="eye">The way to a camera that never turns: what faces away from it isn't worth its rays.</param>
    /// <param name="sights">From where it is seen from far away, if it is.</param>
    public static List<Mesh> Build(IReadOnlyList<PlacedShape> parts, Matrix4x4[]? bones, float reach, int rays, Matrix4x4 toGame,
        Vector3? eye = null, Sights? sights = null)
    {
        var corners = new Corners[parts.Count];
        Parallel.For(0, parts.Count, i => corners[i] = Corners.Of(parts[i], parts[i].Shape, bones?[parts[i].Bone] ?? Matrix4x4.Identity));

        var casting = new List<Vector3>();
        for (var i = 0; i < parts.Count; i++)
        {
            if (parts[i] is { Casts: true, Carrier: null }) // eyes and mouth move, and would leave stains on a cheek
                casting.AddRange(corners[i].World);
        }

        var shade = new ShadeRays(casting, reach, rays);
        var open = new float[parts.Count][];
        Parallel.For(0, parts.Count, i => open[i] = parts[i].Shade == 0 ? [] : OpennessOf(parts[i], corners[i], shade, eye));

        // Far away a part is another shape, or the same.
        var farCorners = new Corners[parts.Count];
        var farOpen = new float[parts.Count][];
        Parallel.For(0, parts.Count, i =>
        {
            if (parts[i].Coarse is not { } coarse)
                (farCorners[i], farOpen[i]) = (corners[i], open[i]);
            else
            {
                farCorners[i] = Corners.Of(parts[i], coarse, Matrix4x4.Identity);
                farOpen[i] = parts[i].Shade == 0 ? [] : OpennessOf(parts[i], farCorners[i], shade, eye);
            }
        });

        var seen = sights?.Look(farCorners);
        var meshes = new List<Mesh>();
        foreach (var tile in Enumerable.Range(0, parts.Count).GroupBy(i => (parts[i].Tile, parts[i].Tone.IsWater, parts[i].Casts)).OrderBy(g => g.Key))
        {
            // A mesh counts its vertices in 16 bits.
            for (var left = tile.ToList(); left.Count > 0;)
            {
                var count = 0;
                var now = left.TakeWhile((i, n) => (count += corners[i].Local.Length) < ushort.MaxValue || n == 0).ToList();
                left.RemoveRange(0, now.Count);
                var mesh = new Sculptor(toGame, bones is null ? 1 / 4096f : 1 / 65536f).Join(parts, static part => part.Shape, corners, open, now, bones is null);
                if (seen is not null)
                    mesh.Far = new Sculptor(toGame, 1 / 4096f, seen).Join(parts, static part => part.Coarse ?? part.Shape, farCorners, farOpen, now, standsStill: true);
                meshes.Add(mesh);
            }
        }

        return meshes;
    }

    /// <summary>Corners that lie close together and face the same way share their rays.</summary>
    private static float[] OpennessOf(PlacedShape part, Corners corners, ShadeRays shade, Vector3? eye)
    {
        var known = new Dictionary<(int, int, int, int), float>();
        var open = new float[corners.World.Length];
        var fineness = part.Casts ? shade.Fineness : shade.Fineness * 0.35f; // ground and grass are flat or small
        for (var i = 0; i < open.Length; i++)
        {
            var (at, normal) = (corners.World[i], corners.WorldNormals[i]);
            if (eye is { } way && Vector3.Dot(way, normal) < HiddenFrom)
            {
                open[i] = HiddenOpenness;
                continue;
            }

            var cell = at * fineness;
            var facing = normal * 1.6f;
            var side = ((int)MathF.Round(facing.X) * 5 + (int)MathF.Round(facing.Y)) * 5 + (int)MathF.Round(facing.Z);
            ref var value = ref CollectionsMarshal.GetValueRefOrAddDefault(
                known, ((int)MathF.Round(cell.X), (int)MathF.Round(cell.Y), (int)MathF.Round(cell.Z), side), out var exists);
            if (!exists)
                value = shade.Openness(at, normal, part.Ground, part.IsFar ? 2 : 1);
            open[i] = value;
        }

        return open;
    }

    private Mesh Join(IReadOnlyList<PlacedShape> parts, Func<PlacedShape, Shape> shapeOf, Corners[] corners, float[][] open, List<int> which, bool standsStill)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue), lowLocal = low, highLocal = high;
        foreach (var i in which)
        {
            foreach (var point in corners[i].World)
                Include(ref low, ref high, Vector3.Transform(point, toGame));
            foreach (var point in corners[i].Local)
                Include(ref lowLocal, ref highLocal, Vector3.Transform(point, toGame));
        }

        var size = highLocal - lowLocal;
        var grain = finest;
        while (MathF.Max(size.X, MathF.Max(size.Y, size.Z)) / grain > ushort.MaxValue - 2)
            grain *= 2;
        var origin = new Vector3(MathF.Floor(lowLocal.X / grain), MathF.Floor(lowLocal.Y / grain),
            MathF.Floor(lowLocal.Z / grain)) * grain;
        var things = new List<MeshThing>();
        for (var n = 0; n < which.Count;)
        {
            var (thing, first) = (parts[which[n]].Thing, triangles.Count);
            Vector3 least = new(float.MaxValue), most = new(float.MinValue);
            for (; n < which.Count && parts[which[n]].Thing == thing; n++)
            {
                var i = which[n];
                Add(parts[i], shapeOf(parts[i]), corners[i], open[i], seen?[i], origin, grain);
                foreach (var point in corners[i].World)
                    Include(ref least, ref most, Vector3.Transform(point, toGame));
            }

            if (thing != 0 && triangles.Count > first && most.Y - least.Y > HidesFrom)
                things.Add(new MeshThing(first, triangles.Count - first, least, most));
        }

        var (sorted, order) = standsStill && triangles.Count > 0 ? TriangleOrder.Of(vertices, triangles, grain, things) : ([.. vertices], [.. triangles]);
        return new Mesh(origin, grain, sorted, order)
        {
            Low = low, High = high, CastsShadow = parts[which[0]].Casts, IsWater = parts[which[0]].Tone.IsWater, Things = [.. things],
        };
    }

    private static void Include(ref Vector3 low, ref Vector3 high, Vector3 point)
    {
        low = Vector3.Min(low, point);
        high = Vector3.Max(high, point);
    }

    /// <summary>What turns the tone of a stone's edge into that of its top: 128 leaves it as it is.</summary>
    private static byte TopByte(Vector3 top, Vector3 edge) =>
        (byte)Math.Clamp(128 * (top.X + top.Y + top.Z) / MathF.Max(0.05f, edge.X + edge.Y + edge.Z), 1, 255);

    private void Add(PlacedShape part, Shape shape, Corners corners, float[] open, bool[]? isSeen, Vector3 origin, float grain)
    {
        for (var i = 0; i < corners.Local.Length; i += 3)
        {
            if (isSeen?[i / 3] == false)
                continue;

            // The way to the game's space mirrors, so two corners change places.
            var (a, b, c) = (Vertex(i), Vertex(i + 2), Vertex(i + 1));
            if (a == b || b == c || c == a)
                continue;
            triangles.Add(a);
            triangles.Add(b);
            triangles.Add(c);
        }

        ushort Vertex(int corner)
        {
            var isOpen = open.Length == 0 ? 1 : open[corner];
            var up = Math.Clamp((corners.World[corner].Y - part.Base) / (part.Top - part.Base), 0, 1);
            var light = (shape.SoftLight.Count > 0 ? shape.SoftLight[corner] : shape.Light[corner / 3]) + part.Fade * (up * 0.30f - 0.20f) + (isOpen - 1) * 0.35f * part.Shade;
            var colour = part.Tone.Gloss < 0 ? part.Tone.Colour : Tone.Shade(part.Tone.Colour, light);
            colour = Vector3.Clamp(colour, Vector3.Zero, Vector3.One) * 255;

            var at = (Vector3.Transform(corners.Local[corner], toGame) - origin) / grain;
            var normal = Vector3.Normalize(Vector3.TransformNormal(corners.Normals[corner], toGame)) * 127;
            var vertex = new MeshVertex
            {
                X = (ushort)MathF.Round(at.X), Y = (ushort)MathF.Round(at.Y), Z = (ushort)MathF.Round(at.Z),
                Bone = part.IsPaving && shape.Light[corner / 3] != 0 ? TopByte(part.Tone.Colour, colour / 255) : (byte)(part.Carrier ?? part.Bone),
                Gloss = MeshVertex.GlossByte(part.Tone.IsWater && shape.IsStill ? 1 : part.Tone.Gloss),
                NormalX = (sbyte)MathF.Round(normal.X), NormalY = (sbyte)MathF.Round(normal.Y),
                NormalZ = (sbyte)MathF.Round(normal.Z),
                Sway = part.Sways ? (sbyte)(127 * MathF.Sqrt(Math.Clamp((corners.World[corner].Y - part.Ground) / SwaysFully, 0, 1))) : (sbyte)0,
                Red = (byte)colour.X, Green = (byte)colour.Y, Blue = (byte)colour.Z,
                Open = (byte)((shape.Depth.Count > 0 && part.Tone.IsWater ? shape.Depth[corner] : 1 + (isOpen - 1) * part.Shade) * 255),
            };
            ref var index = ref CollectionsMarshal.GetValueRefOrAddDefault(known,
                MemoryMarshal.Cast<MeshVertex, UInt128>(new Span<MeshVertex>(ref vertex))[0], out var exists);
            if (!exists)
            {
                index = (ushort)vertices.Count;
                vertices.Add(vertex);
            }

            return index;
        }
    }
}
