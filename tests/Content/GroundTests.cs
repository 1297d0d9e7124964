using System.Numerics;
using Harbour.Engine;

namespace Harbour.Content.Tests;

/// <summary>One walks where one sees ground: not beside a pier, in a dune, or through a wall.</summary>
public sealed class GroundTests : IDisposable
{
    private readonly Host host = TestGame.Start();

    public void Dispose() => host.Dispose();

    /// <summary>The gates at midnight, and the first two chapters.</summary>
    public static TheoryData<string> Places => [.. Directory.GetFiles(Path.Combine(TestPack.Folder, "places"), "*_KM*.place").Select(static file => Path.GetFileNameWithoutExtension(file))
        .Where(static name => name.StartsWith("Daying", StringComparison.OrdinalIgnoreCase) || name.StartsWith("Anmaodao", StringComparison.Ordinal)).Order(StringComparer.Ordinal)];

    /// <summary>A corner that somebody brushes against: less than a square pace of all the ground.</summary>
    private const int Few = 20;

    [Theory]
    [MemberData(nameof(Places))]
    public void Feet_have_ground_below_them_and_nothing_solid_around(string name)
    {
        var faults = new VisibleGround(Resources.Load<Place>("places/" + name)!).Faults().ToList();
        Assert.True(faults.Count <= Few, $"{faults.Count} spots, such as {string.Join(", ", faults.Take(5))}");
    }

    /// <summary>A place as feet find it, in small squares: where something carries them, and where something is in their way.</summary>
    private sealed class VisibleGround
    {
        private const float Square = 0.1f;

        /// <summary>Ground lies at most so far above or below where one stands; what is higher is in the way, up to a chest.</summary>
        private const float Step = 0.17f, Chest = 0.6f;

        /// <summary>Half the width of a stance, and of a body.</summary>
        private const float Stance = 0.15f, Body = 0.1f;

        private readonly Place place;
        private readonly Surface surface;
        private readonly Vector2 low, high;
        private readonly int wide;
        private readonly bool[] carries, stops;

        public VisibleGround(Place place)
        {
            this.place = place;
            surface = new Surface(place.Outline, place.Holes.Select(static hole => new GroundCut(hole)), place.Floors);
            (low, high) = (place.Outline.Aggregate(Vector2.Min) - Vector2.One, place.Outline.Aggregate(Vector2.Max) + Vector2.One);
            wide = (int)((high.X - low.X) / Square) + 1;
            carries = new bool[wide * ((int)((high.Y - low.Y) / Square) + 1)];
            stops = new bool[carries.Length];
            foreach (var mesh in place.Meshes.Where(static mesh => !mesh.IsWater))
            {
                for (var i = 0; i < mesh.Triangles.Length; i += 3)
                {
                    var (a, b, c) = (mesh.Vertices[mesh.Triangles[i]], mesh.Vertices[mesh.Triangles[i + 1]], mesh.Vertices[mesh.Triangles[i + 2]]);
                    if (a.Sway == 0 && b.Sway == 0 && c.Sway == 0) // one walks through grass
                        Look(At(mesh, a), At(mesh, b), At(mesh, c));
                }
            }
        }

        public IEnumerable<(string What, Vector2 At)> Faults()
        {
            for (var x = low.X + 1; x < high.X - 1; x += 2 * Square)
            {
                for (var z = low.Y + 1; z < high.Y - 1; z += 2 * Square)
                {
                    if (!surface.Contains(new Vector3(x, 0, z)))
                        continue;
                    if (Around(x, z, Stance).Any(square => !carries[square]))
                        yield return ("air", new Vector2(x, z));
                    else if (Around(x, z, Body).Any(square => stops[square]))
                        yield return ("stop", new Vector2(x, z));
                }
            }
        }

        private IEnumerable<int> Around(float x, float z, float reach) =>
            Enumerable.Range(0, 9).Select(i => SquareOf(x + (i % 3 - 1) * reach, z + (i / 3 - 1) * reach));

        private static Vector3 At(Mesh mesh, MeshVertex corner) => mesh.Origin + new Vector3(corner.X, corner.Y, corner.Z) * mesh.Grain;

        /// <summary>Beside the ground that of its nearest part counts.</summary>
        private float Level(Vector3 point) => place.Floors.Count > 0 && !surface.Contains(point) && surface.Nearest(point, 99, 1, out var edge) ? edge.Y : surface.HeightAt(point);

        private int SquareOf(float x, float z) => (int)((z - low.Y) / Square) * wide + (int)((x - low.X) / Square);

        private void Look(Vector3 a, Vector3 b, Vector3 c)
        {
            Vector3 least = Vector3.Min(a, Vector3.Min(b, c)), most = Vector3.Max(a, Vector3.Max(b, c));
            if (most.X < low.X || most.Z < low.Y || least.X > high.X || least.Z > high.Y || place.Floors.Count == 0 && (most.Y < -Step || least.Y > Chest))
                return;
            var steps = (int)(MathF.Max(Vector3.Distance(a, b), MathF.Max(Vector3.Distance(b, c), Vector3.Distance(c, a))) / Square * 2) + 1;
            for (var i = 0; i <= steps; i++)
            {
                for (var k = 0; k <= steps - i; k++)
                {
                    var point = a + (b - a) * i / steps + (c - a) * k / steps;
                    if (point.X < low.X || point.Z < low.Y || point.X >= high.X || point.Z >= high.Y)
                        continue;
                    var up = point.Y - Level(point);
                    if (up > -Step && up < Step)
                        carries[SquareOf(point.X, point.Z)] = true;
                    else if (up >= Step && up < Chest)
                        stops[SquareOf(point.X, point.Z)] = true;
                }
            }
        }
    }
}
