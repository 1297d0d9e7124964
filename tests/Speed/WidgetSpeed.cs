/*
 * Times the engine's painting and drawing of a widget grid against raw rlgl calls for the same
 * quads. Setup builds the scene, paints it once and copies the resulting corners into a list,
 * which the baseline replays. The other benchmarks change nothing, one widget or the whole grid,
 * then paint and draw. Each ends in the same pixel read, so their times compare like with like.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Harbour.Engine;
using Raylib_cs;

namespace Harbour.Speed;

/// <summary>
/// A screen of 2,000 widgets, against its quads handed to the drawing library in one batch. The ratio may reach 2. Needs a
/// screen, such as that of xvfb-run.
/// </summary>
[InProcess]
[MaxIterationCount(20)]
[MemoryDiagnoser]
public class WidgetSpeed
{
    private const int Count = 2000;

    private readonly WidgetRenderer renderer = new();
    private readonly List<Widget> widgets = [];
    /// <summary>
    /// Opposite corners in screen pixels, then the texture coordinates at those two corners.
    /// </summary>
    private readonly List<(Vector2 Low, Vector2 High, Vector2 From, Vector2 To)> quads = [];
    private Window window = null!;
    private Host host = null!;
    private uint texture;
    private int turn;

    [GlobalSetup]
    public void Open()
    {
        window = new Window("Speed");
        host = new Host(new HostOptions(), renderer);
        var page = new SceneObject("Page", UiRoot.Make().Object);
        page.AddComponent<Panel>();
        var white = new byte[64 * 64 * 4];
        Array.Fill(white, (byte)255);
        var picture = Texture.FromPixels(64, 64, white);
        var atlas = new Atlas([new AtlasSheet(picture, 1)], [new AtlasSprite("plate", 0, 0, 64, 64)]);
        for (var i = 0; i < Count; i++)
        {
            // Fifty columns, 25 apart, and forty rows, 17 apart, around a central origin with y
            // upwards. Widget 1999 lands in column 49, row 39, at (605, -318). Sprites of 24 by 16
            // thus keep a gap of one unit.
            var place = new SceneObject("Widget", page) { LocalPosition = new Vector3(-620 + i % 50 * 25, 345 - i / 50 * 17, 0) };
            widgets.Add(i % 4 == 3 ? AddLabel(place, i) : AddSprite(place, atlas));
            widgets[^1].Depth = i;
        }

        // The quads are read from the renderer's list below, so a paint has to come first.
        renderer.Paint();
        renderer.Draw();
        texture = picture.Upload();
        foreach (var panel in renderer.List.Panels)
        {
            // Four corners make one quad; the first and third lie diagonally opposite and are
            // enough to rebuild it.
            for (var q = 0; q < panel.Corners.Length; q += 4)
            {
                var (low, high) = (panel.Corners[q], panel.Corners[q + 2]);
                quads.Add((Real(low.Position), Real(high.Position), low.Uv, high.Uv));
            }
        }
    }

    [GlobalCleanup]
    public void Close()
    {
        host.Dispose();
        window.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void Library()
    {
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetTexture(texture);
        Rlgl.Begin(DrawMode.Quads);
        // rlgl keeps the current colour, so one call covers every vertex that follows.
        Rlgl.Color4ub(255, 255, 255, 255);
        foreach (var (low, high, from, to) in quads)
        {
            // The corners go round the rectangle in turn; another order could cross its edges.
            Corner(low.X, low.Y, from.X, from.Y);
            Corner(low.X, high.Y, from.X, to.Y);
            Corner(high.X, high.Y, to.X, to.Y);
            Corner(high.X, low.Y, to.X, from.Y);
        }

        Rlgl.End();
        Rlgl.SetTexture(0);
        Show();
    }

    [Benchmark]
    public void StillScreen()
    {
        renderer.Paint();
        renderer.Draw();
        Show();
    }

    [Benchmark]
    public void OneWidgetChanges()
    {
        widgets[turn++ % Count].Colour = turn % 2 == 0 ? Colour.White : Colour.Black;
        renderer.Paint();
        renderer.Draw();
        Show();
    }

    [Benchmark]
    public void AllWidgetsMove()
    {
        // Successive calls step left and right by one unit, so the grid doesn't drift away during
        // a long run.
        turn++;
        foreach (var widget in widgets)
            widget.Object.LocalPosition += new Vector3(turn % 2 == 0 ? 1 : -1, 0, 0);
        renderer.Paint();
        renderer.Draw();
        Show();
    }

    private static Label AddLabel(SceneObject place, int number)
    {
        var label = place.AddComponent<Label>();
        (label.Overflow, label.Text) = (Overflow.Free, $"{number % 100}");
        return label;
    }

    private static Sprite AddSprite(SceneObject place, Atlas atlas)
    {
        var sprite = place.AddComponent<Sprite>();
        (sprite.Atlas, sprite.SpriteName) = (atlas, "plate");
        sprite.Resize(24, 16);
        return sprite;
    }

    /// <summary>
    /// Moves the origin from the centre to the top left and turns y downwards: (-620, 345) becomes
    /// (20, 15).
    /// </summary>
    private static Vector2 Real(Vector3 point) => new(point.X + 640, 360 - point.Y);

    private static void Corner(float x, float y, float u, float v)
    {
        // The coordinate goes first because rlgl attaches the current one to each vertex as it is
        // added.
        Rlgl.TexCoord2f(u, v);
        Rlgl.Vertex2f(x, y);
    }

    /// <summary>Waits until all is drawn, by asking for a pixel: each measure holds the whole way to the screen.</summary>
    private static unsafe void Show()
    {
        // rlgl holds vertices back in a batch, so they must be sent before the read can wait for
        // them. The pixels returned are unmanaged memory, freed here on each call.
        Rlgl.DrawRenderBatchActive();
        Raylib.MemFree(Rlgl.ReadScreenPixels(1, 1));
    }
}
