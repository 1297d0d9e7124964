using Harbour.Engine;
using Harbour.Pack;

namespace Harbour.Pack.Tests;

/// <summary>What stands still is sorted so that runs of it can be left out beside the picture.</summary>
public class TriangleOrderTests
{
    [Fact]
    public void Neighbours_follow_each_other_and_the_highest_comes_first()
    {
        // Low and high in two spots, in turns.
        List<MeshVertex> vertices = [];
        List<ushort> triangles = [];
        foreach (var (x, y) in (ReadOnlySpan<(ushort, ushort)>)[(0, 0), (50, 0), (0, 9), (50, 9)])
        {
            foreach (var (right, far) in (ReadOnlySpan<(ushort, ushort)>)[(0, 0), (0, 1), (1, 0)])
            {
                triangles.Add((ushort)vertices.Count);
                vertices.Add(new MeshVertex { X = (ushort)(x + right), Y = y, Z = far });
            }
        }

        List<MeshThing> things = [];
        var (sorted, order) = TriangleOrder.Of(vertices, triangles, grain: 1, things);

        Assert.Equal([(0, 9), (0, 0), (50, 9), (50, 0)], order.Chunk(3).Select(corners => ((int)sorted[corners[0]].X, (int)sorted[corners[0]].Y)));
        Assert.Equal(Enumerable.Range(0, 12), order.Select(static corner => (int)corner));

        // What makes way as one stays in one piece, though it reaches over both spots.
        things.Add(new MeshThing(6, 6, default, default));
        (sorted, order) = TriangleOrder.Of(vertices, triangles, grain: 1, things);

        Assert.All(order.AsSpan(things[0].First, things[0].Count).ToArray(), corner => Assert.Equal(9, sorted[corner].Y));
    }
}
