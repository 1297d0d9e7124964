/*
 * Checks which parts of a mesh make way for the view. Clear gets the drawn items, the eye and the
 * point to be seen; a part that hides the point becomes a gap in its item, and a separate item in
 * the scenery draws that part while it fades. The first test looks past a panel and then at
 * something before it, the second asks about a wall that merely fills much of the picture.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public class ClearanceTests
{
    [Fact]
    public void What_hides_somebody_fades_whole_and_comes_back()
    {
        using var host = new Host();
        // Two panels, before whom one wants to see and far beside them.
        var mesh = new Mesh(new Vector3(-1, 0, 0), 1, [At(0, 0), At(2, 0), At(2, 2), At(20, 0), At(22, 0), At(22, 2)], [0, 1, 2, 3, 4, 5])
        {
            Low = new Vector3(-1, 0, 0), High = new Vector3(21, 2, 0),
            Things = [new MeshThing(0, 3, new Vector3(-1, 0, 0), new Vector3(1, 2, 0)), new MeshThing(3, 3, new Vector3(19, 0, 0), new Vector3(21, 2, 0))],
        };
        var (item, place, way) = (new DrawItem(mesh), new SceneObject("Place"), new Clearance());
        Look(new Vector3(0.5f, 0.5f, 2));
        // Just the first thing's run of three indices is missing; the far panel stays in the item.
        Assert.Equal([(0, 3)], item.Gaps);
        var rest = Assert.Single(Scenery.Current.Items);
        // After two seconds of pictures the fade has come to its end, yet the item that draws the
        // panel is still there.
        Assert.Equal(0, rest.Tint.A);
        Assert.Equal((0, 3), rest.Run);

        Look(new Vector3(0.5f, 0.5f, -1)); // nearer than the panel
        Assert.Empty(item.Gaps);
        Assert.Empty(Scenery.Current.Items);

        void Look(Vector3 point)
        {
            // A fade takes time, so Clear is asked again before every frame: 60 frames of 1/30 are
            // two seconds.
            for (var i = 0; i < 60; i++)
            {
                way.Clear([item], place, new Vector3(0.5f, 0.5f, -3), point);
                host.Run(1 / 30f);
            }
        }

        static MeshVertex At(ushort x, ushort y) => new() { X = x, Y = y };
    }

    /// <summary>A roof beside the hero hides the foes who come from there.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(4, true)]
    public void What_fills_much_of_a_fights_picture_fades_too(float foreground, bool fades)
    {
        using var host = new Host();
        var (low, high) = (new Vector3(2, -5, 0), new Vector3(10, 3, 0));
        var mesh = new Mesh(low, 1, [new MeshVertex(), new MeshVertex { X = 8 }, new MeshVertex { Y = 8 }], [0, 1, 2]) { Low = low, High = high, Things = [new MeshThing(0, 3, low, high)] };
        var item = new DrawItem(mesh);
        host.Run(1 / 30f);
        // The line of sight runs along x = 0 and the wall begins at x = 2, so it doesn't hide the
        // point itself. The foreground alone decides between the two cases.
        new Clearance().Clear([item], new SceneObject("Place"), new Vector3(0, 0, -3), new Vector3(0, 0, 2), foreground: foreground);
        Assert.Equal(fades, item.Gaps.Count > 0);
    }
}
