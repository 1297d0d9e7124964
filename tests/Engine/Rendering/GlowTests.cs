/*
 * Checks that the shining faces of a mesh give one light at their middle, and that this light is
 * missing exactly while those faces are left out of the drawn item.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public class GlowTests
{
    [Fact]
    public void What_shines_has_one_halo_and_takes_it_along_when_it_makes_way()
    {
        // A wall, then a lamp of two faces.
        byte wall = MeshVertex.GlossByte(0), lamp = MeshVertex.GlossByte(-2);
        // The lamp's corners span 22 to 26 and 1 to 5, so their middle is (24, 3), and with a
        // grain of 0.1 that is (2.4, 0.3). Its two triangles share corners 3 and 5.
        var mesh = new Mesh(Vector3.Zero, 0.1f, [At(0, 0, wall), At(9, 0, wall), At(9, 9, wall), At(22, 1, lamp), At(26, 1, lamp), At(26, 5, lamp), At(22, 5, lamp)], [0, 1, 2, 3, 4, 5, 3, 5, 6]);
        // Single says two things at once: the wall gives no light, and two faces that belong
        // together don't give two.
        var glow = Assert.Single(Glow.Of([mesh]));
        Assert.True(Vector3.Distance(new Vector3(2.4f, 0.3f, 0), glow.Light.Position) < 0.01f);

        var item = new DrawItem(mesh);
        Assert.False(item.Lacks(glow.Corner));
        // The six indices from 3 on are the lamp's two triangles, and the same run has to be
        // returned.
        item.Leave(3, 6);
        Assert.True(item.Lacks(glow.Corner));
        item.Return(3, 6);
        Assert.False(item.Lacks(glow.Corner));

        static MeshVertex At(int x, int y, byte gloss) => new() { X = (ushort)x, Y = (ushort)y, Gloss = gloss, Red = 255, Green = 200 };
    }
}
