/*
 * Thins a level grid of corners and checks what is left. Ground makes the same grid each time; a
 * test passes it on as it is or first changes its middle corner. The outline and the covered area
 * must stay exact, while inner corners may go unless their height or colour shows at the given
 * distance.
 */
using Harbour.Engine;

namespace Harbour.Pack.Tests;

/// <summary>Meshes for far away lose the corners that nobody misses there.</summary>
public class ThinnerTests
{
    /// <summary>
    /// Nine corners a side make 8 steps, thus 81 corners and 128 triangles.
    /// </summary>
    private const int Side = 9, Step = 100;

    /// <summary>A step of the ground is some eight pixels wide.</summary>
    private const float Grain = 1 / 1000f;

    [Fact]
    public void Level_ground_keeps_its_edge_and_little_else()
    {
        var thin = Thinner.Thin(Ground(), 1);

        // The edge alone has 32 corners, which need 30 triangles; each inner corner adds two. The
        // limit of 40 therefore leaves room for five of them.
        Assert.InRange(thin.Triangles.Length / 3, 1, (Side - 1) * 5);
        Assert.Equal((Side - 1) * 4, thin.Vertices.Count(static corner => corner.X % ((Side - 1) * Step) == 0 || corner.Z % ((Side - 1) * Step) == 0));
        // Whole numbers allow an exact comparison: 8 * 8 * 100 * 100 * 2 = 1280000. A hole would
        // lessen the sum and an overlap raise it.
        Assert.Equal((Side - 1) * (Side - 1) * Step * Step * 2, thin.Triangles.Chunk(3).Sum(face => Twice(thin.Vertices, face)));
    }

    [Theory]
    [InlineData(60, 0, 1, true)] // a hill
    [InlineData(0, 90, 1, true)] // a stain
    [InlineData(60, 0, 32, false)] // too far away to be seen
    public void What_one_sees_stays(ushort high, byte red, int distance, bool stays)
    {
        var ground = Ground();
        // The middle is corner 40, away from the edge, where it would stay in any case.
        var middle = Array.FindIndex(ground.Vertices, static corner => (corner.X, corner.Z) == (4 * Step, 4 * Step));
        ground.Vertices[middle].Y += high;
        ground.Vertices[middle].Red += red;

        // No other corner has its X and Z, so an equal one in the result can be none but this.
        Assert.Equal(stays, Thinner.Thin(ground, distance).Vertices.Contains(ground.Vertices[middle]));
    }

    private static Mesh Ground()
    {
        var vertices = new MeshVertex[Side * Side];
        var triangles = new List<ushort>();
        for (var i = 0; i < vertices.Length; i++)
        {
            var (x, z) = (i % Side, i / Side);
            vertices[i] = new MeshVertex { X = (ushort)(x * Step), Z = (ushort)(z * Step), NormalY = 127, Red = 100, Green = 100, Blue = 100, Open = 255 };
            // Each corner closes the square towards the row and column before it; those in the
            // first row or column have none.
            if (x > 0 && z > 0)
                triangles.AddRange([(ushort)(i - Side - 1), (ushort)(i - 1), (ushort)i, (ushort)(i - Side - 1), (ushort)i, (ushort)(i - Side)]);
        }

        return new Mesh(default, Grain, vertices, [.. triangles]) { CastsShadow = false };
    }

    /// <summary>Twice the area of a face as seen from above.</summary>
    private static int Twice(MeshVertex[] corners, ushort[] face)
    {
        // The coordinates become int when subtracted, so differences may be negative.
        var (a, b, c) = (corners[face[0]], corners[face[1]], corners[face[2]]);
        return Math.Abs((b.X - a.X) * (c.Z - a.Z) - (b.Z - a.Z) * (c.X - a.X));
    }
}
