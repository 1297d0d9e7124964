using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>Puts the interface on the window: one buffer a panel, sent to the graphics card only after it changed.</summary>
public sealed class WidgetRenderer : EngineRoom
{
    private readonly Dictionary<PanelDrawing, PanelBuffer> buffers = [];
    private readonly List<PanelDrawing> unused = [];
    private readonly TexturePainter painter = new();
    private WidgetShader? shader;
    private SceneBackdrop? backdrop;
    private int frame;

    /// <summary>What is drawn.</summary>
    public DrawList List { get; } = new();

    /// <summary>Some portraits that are shown weren't drawn yet: they follow in the next frames.</summary>
    public bool IsBehind => painter.IsBehind;

    public override void Begin(Host host)
    {
        SceneBackdrop.Current = backdrop = new SceneBackdrop(List);
        if (host.Options.HasWindow)
            Jobs.Run(Fonts.Load);
    }

    /// <summary>Lets the textures that are shown and painted by the engine be up to date.</summary>
    public override void Paint()
    {
        if (Window.Current is not { Viewport.Height: > 0 } window)
            return;
        Texture.BringSome();
        List.Update(window);
        painter.BeginFrame();
        for (var p = 0; p < List.Panels.Count; p++)
        {
            var panel = List.Panels[p];
            for (var b = 0; panel.Panel.Enabled && panel.Alpha > 0 && b < panel.Batches.Count; b++)
            {
                if (panel.Batches[b].Texture is PaintedTexture painted)
                    painted.Paint(painter);
            }
        }
    }

    public override void Draw()
    {
        if (Window.Current is not { Viewport: { Height: > 0 } view } window)
            return;
        if (backdrop != null)
            backdrop.Update();
        List.Go(Host.Current?.Share ?? 1);
        window.UseViewport();
        shader ??= new WidgetShader();
        frame++;
        shader.Begin(new Vector2(view.Width, view.Height));
        var (lowest, first) = List.Lowest;
        for (var i = 0; i < List.Panels.Count; i++)
        {
            var panel = List.Panels[i];
            if (panel.Panel.Enabled && panel.Alpha > 0 && panel.Batches.Count > 0)
                Draw(panel, shader, i < lowest ? panel.Batches.Count : i == lowest ? first : 0);
        }

        shader.End();
        FreeUnused();
    }

    public override bool MayDrawAgain => List.IsWhole;

    public override void DrawAgain() => Draw();

    public override void End()
    {
        foreach (var buffer in buffers.Values)
            buffer.Free();
        buffers.Clear();
        shader?.Free();
        shader = null;
        painter.Dispose();
        Texture.ForgetArriving();
        List.Lettering.Free();
        backdrop.Alive()?.Free();
        SceneBackdrop.Current = backdrop = null;
    }

    /// <param name="panel">Whose quads are drawn.</param>
    /// <param name="with">Draws them.</param>
    /// <param name="from">What comes before this batch lies under others.</param>
    private void Draw(PanelDrawing panel, WidgetShader with, int from)
    {
        if (!buffers.TryGetValue(panel, out var buffer))
            buffers.Add(panel, buffer = new PanelBuffer());
        buffer.LastFrame = frame;
        if (from == panel.Batches.Count)
            return;
        buffer.Fill(panel);
        with.Use(panel);
        for (var i = from; i < panel.Batches.Count; i++)
        {
            var texture = panel.Batches[i].Texture.Upload();
            if (texture != 0)
                buffer.Draw(panel.Batches[i], texture);
        }
    }

    /// <summary>Gives back the buffers of panels that are gone, or weren't drawn for a while.</summary>
    private void FreeUnused()
    {
        const int often = 30, patience = 300;
        if (frame % often != 0)
            return;
        foreach (var (panel, buffer) in buffers)
        {
            if (panel.Panel == null || frame - buffer.LastFrame > patience)
                unused.Add(panel);
        }

        foreach (var panel in unused)
        {
            buffers[panel].Free();
            buffers.Remove(panel);
        }

        unused.Clear();
    }
}

/// <summary>A panel's corners on the graphics card.</summary>
internal sealed class PanelBuffer() : QuadBuffer(Marshal.SizeOf<QuadCorner>())
{
    private int version = -1;

    public int LastFrame { get; set; }

    /// <summary>Sends the corners, if they changed.</summary>
    public void Fill(PanelDrawing panel)
    {
        if (version == panel.Version)
            return;
        version = panel.Version;
        Send(panel.Corners);
    }

    public void Draw(Batch batch, uint texture)
    {
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(texture);
        DrawQuads(batch.First, batch.Count);
        Rlgl.DisableTexture();
    }

    protected override void Point(int from)
    {
        const int floats = 0x1406, bytes = 0x1401;
        Attribute(0, 3, floats, false, from);
        Attribute(1, 2, floats, false, from + 12);
        Attribute(2, 4, bytes, true, from + 20);
        Attribute(3, 4, bytes, false, from + 24);
    }
}
