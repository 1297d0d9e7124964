using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>Something that plays effects: it tells what, since when, and where.</summary>
internal interface IPlaysEffect : IEffectStage
{
    Effect? Shown { get; }

    /// <summary>Seconds since it began.</summary>
    float Age { get; }

    /// <summary>No layer begins after this second.</summary>
    float Until { get; }

    int Layer { get; }
}

/// <summary>Puts effects over a picture of the world: paint on the ground, solid things, then what hangs in the air.</summary>
internal sealed class EffectRenderer
{
    private static readonly EffectPass[] Passes = [EffectPass.Ground, EffectPass.Solid, EffectPass.Air];

    private readonly EffectBrush brush = new();
    private readonly MarkedGround marked = new();
    private readonly GreenStepRenderer step = new();
    private readonly Corners buffer = new();
    private readonly Shader shader = new("effect");
    private readonly Vector4[] viewRows = new Vector4[4];
    private readonly int[] ends = new int[Passes.Length];

    /// <summary>Draws all effects that a camera sees into its picture, whose distances are still there.</summary>
    /// <param name="view">The camera.</param>
    /// <param name="area">Where its picture lies.</param>
    /// <param name="light">The light of the place.</param>
    /// <param name="players">Everything that plays.</param>
    /// <param name="lamps">What burns in the place: the air around it glows.</param>
    public void Draw<T>(View view, PictureArea area, LightSetup light, List<T> players, List<Lamp>? lamps = null) where T
        : IPlaysEffect
    {
        view.Aspect = area.Width / (float)Math.Max(1, area.Height);
        brush.Begin(light);
        foreach (var pass in Passes)
        {
            foreach (var player in players)
            {
                if (player.Shown is { } effect && (view.Mask >> player.Layer & 1) != 0)
                    brush.Draw(effect, player.Age, player.Until, player, view, pass);
            }

            if (pass == EffectPass.Air && lamps is { Count: > 0 })
                brush.DrawHalos(lamps, view);
            ends[(int)pass] = brush.Corners.Length / 4;
            brush.BeginPass();
        }

        marked.Collect(view, players);
        if (brush.Corners.Length > 0 || marked.Shown.Length > 0)
            Send(view, area);
    }

    public void Free()
    {
        buffer.Free();
        marked.Free();
        step.Free();
        shader.Free();
    }

    private void Send(View view, PictureArea area)
    {
        if (brush.Corners.Length > 0)
            buffer.Fill(brush.Corners);
        if (area.Texture != null)
        {
            Rlgl.EnableFramebuffer(area.Texture.Buffer);
            area = area with { Y = area.Texture.Height - area.Y - area.Height }; // its rows begin at the top
        }

        Rlgl.Viewport(area.X, area.Y, area.Width, area.Height);
        view.Rows(viewRows, area.Texture != null);
        Rlgl.EnableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply); // this ends the library's own batch, and with it any shader
        for (int pass = 0, first = 0; pass < ends.Length; first = ends[pass++])
        {
            if (pass != (int)EffectPass.Solid)
                Rlgl.DisableDepthMask();
            if (ends[pass] > first)
            {
                shader.Use();
                Shader.Set(shader.Find("view"), viewRows);
                buffer.Draw(first, ends[pass] - first);
            }

            if (pass == (int)EffectPass.Ground)
            {
                marked.Draw(view, area.Texture != null);
                step.Draw(view, area.Texture != null);
            }

            Rlgl.EnableDepthMask();
        }

        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.DisableShader();
        Rlgl.DisableFramebuffer();
    }

    private sealed class Corners() : QuadBuffer(Unsafe.SizeOf<EffectCorner>())
    {
        public void Fill(ReadOnlySpan<EffectCorner> corners) => Send(corners);

        public void Draw(int first, int count) => DrawQuads(first, count);

        protected override void Point(int from)
        {
            const int floats = 0x1406, bytes = 0x1401;
            Attribute(0, 3, floats, false, from);
            Attribute(1, 4, bytes, true, from + 12);
        }
    }
}
