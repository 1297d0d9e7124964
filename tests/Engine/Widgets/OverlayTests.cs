/*
 * Drives the overlay and the camera drag with a simulated pointer through a Host, an InputDevice
 * and a TouchRouter. The host is made first, then the UI root; Drag then plays move, press, move
 * and release, with one frame after each.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class OverlayTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public OverlayTests()
    {
        host = new Host(null, hands, new TouchRouter());
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void What_is_called_for_shows_and_can_be_clicked_until_nobody_calls()
    {
        var tool = new SceneObject("Tool").AddComponent<Tool>();
        host.Run(0.1f);
        Assert.Equal("FPS: 30", Shown());
        var list = new DrawList();
        list.Update();
        Assert.Equal("Overlay", list.Panels[^1].Panel.Name);
        // The pointer counts Y from the bottom, the overlay from the top: the button spans 10 to
        // 60, so its middle is 720 - 35 = 685. Equal ends make the drag a click.
        Drag(new Vector2(640, 685), new Vector2(640, 685));
        Assert.Equal(1, tool.Clicks);
        tool.Enabled = false;
        host.Frame();
        Assert.Equal("", Shown());
        Drag(new Vector2(640, 685), new Vector2(640, 685));
        // A button no longer called for must not go on catching the pointer.
        Assert.False(TouchRouter.IsOverWidget);
    }

    [Fact]
    public void A_dragged_area_moves_the_camera_over_the_ground_within_its_bounds()
    {
        var area = new SceneObject("Area", UiRoot.Current!.Object);
        area.AddComponent<HitArea>().Resize(new Vector2(1280, 720));
        var camera = new SceneObject("Camera") { Position = new Vector3(0, 5, -10) }.AddComponent<GroundDrag>();
        (camera.Scale, camera.Handle) = (new Vector2(0.01f), area);
        camera.SetDragBounds(8, -19, -9, -12, 0);
        // The pointer moves by (-300, 50); times 0.01 and reversed, the camera moves by 3 in X and
        // -0.5 in Z, while its height stays.
        Drag(new Vector2(600, 300), new Vector2(300, 350));
        Assert.Equal(new Vector3(3, 5, -10.5f), camera.Object.Position, (a, b) => Vector3.Distance(a, b) < 1e-4f);
        // Unbounded, this would add 11 and reach 14; the bound stops X at 8.
        Drag(new Vector2(1200, 300), new Vector2(100, 300));
        Assert.Equal(8, camera.Object.Position.X);
        camera.Handle = null;
        // With a handle this drag would pull X back by 5, so an unchanged 8 shows that the camera
        // let go.
        Drag(new Vector2(100, 300), new Vector2(600, 300));
        Assert.Equal(8, camera.Object.Position.X);
    }

    /// <summary>
    /// Relies on Tool calling Text before Button, which makes the text the first label.
    /// </summary>
    private static string Shown() => World.Find("UI Root/Overlay")!.GetComponentsBelow<Label>()[0].Text;

    private void Drag(Vector2 from, Vector2 to)
    {
        hands.MovePointer(from);
        host.Frame();
        hands.Press();
        host.Frame();
        hands.MovePointer(to);
        host.Frame();
        hands.Release();
        host.Frame();
    }

    private sealed class Tool : Component
    {
        public int Clicks { get; private set; }

        protected internal override void OnGui()
        {
            Overlay.Text(new Vector4(10, 10, 400, 400), "FPS: 30", 40);
            if (Overlay.Button(new Vector4(590, 10, 100, 50), "Normal"))
                Clicks++;
        }
    }
}
