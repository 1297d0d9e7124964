/*
 * Checks the list of triangles that Facing finds for an eye. An eye wanders past a heap of random
 * triangles; Look is asked anew when IsOld says so, and after each small move the test works out
 * by itself which triangles face the eye and seeks them in the list that still holds.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public class FacingTests
{
    /// <summary>An answer holds for a while: nothing may be missing from it as long as it does, however the eye goes on.</summary>
    [Fact]
    public void What_faces_the_eye_is_found_also_a_little_further_on()
    {
        // The fixed seed gives the same triangles at every run, so a failure can be repeated.
        var chance = new Random(1);
        // Next(4) / 3 is a division of whole numbers: 0, 1 and 2 give 0 and 3 gives 1, so about
        // one corner in four sways.
        var vertices = Enumerable.Range(0, 900).Select(_ => new MeshVertex
        {
            X = (ushort)chance.Next(40), Y = (ushort)chance.Next(20), Z = (ushort)chance.Next(40), Sway = (sbyte)(chance.Next(4) / 3),
        }).ToArray();
        var mesh = new Mesh(new Vector3(-5, 0, -5), 0.25f, vertices, [.. Enumerable.Range(0, vertices.Length).Select(static i => (ushort)i)])
        {
            Low = new Vector3(-5, 0, -5), High = new Vector3(5),
        };
        var (facing, found, looks) = (new Facing(mesh), new ushort[vertices.Length], 0);
        var (eye, count) = (new Vector3(-30, 2, -12), 0);
        for (var step = 0; step < 600; step++, eye += new Vector3(0.1f, 0.01f, 0.03f))
        {
            if (facing.IsOld(eye))
                (count, looks) = (facing.Look(eye, found), looks + 1);
            // Every triangle is tested by its own normal; one without area has a normal of zero
            // and is not asked for.
            for (var i = 0; i < vertices.Length; i += 3)
            {
                var normal = Vector3.Cross(mesh.At(i + 1) - mesh.At(i), mesh.At(i + 2) - mesh.At(i));
                // The indices count up from 0, so the entry where triangle i begins in the list
                // must be i itself.
                if (Vector3.Dot(normal, eye - mesh.At(i)) > 0)
                    Assert.Equal(i, found[facing[i]]);
            }

            // At most 720 of the 900 indices may be listed, so an answer that simply names
            // everything fails.
            Assert.InRange(count, 1, vertices.Length * 0.8f);
        }

        // 600 moves with at most 200 looks mean that an answer holds for three moves on average.
        Assert.InRange(looks, 2, 200);
    }
}
