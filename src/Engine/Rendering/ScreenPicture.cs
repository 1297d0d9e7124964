using System.Numerics;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// What the cameras see of the screen, before it goes to the window: drawn smaller on slow machines, larger for the finest
/// picture, with smoothed edges.
/// </summary>
internal sealed class ScreenPicture
{
    private readonly Shader scaled = new("present");
    private readonly Shader same = new("present", "SAME");

    /// <summary>Leaves out all edges.</summary>
    private readonly Shader even = new("present", "SAME EVEN");
    private readonly uint nothing = Rlgl.LoadVertexArray();
    private RenderTexture? texture;

    /// <summary>What was drawn last of the scene; null where no camera looks at it.</summary>
    public static RenderTexture? Current { get; private set; }

    /// <summary>The texture to draw into, empty.</summary>
    /// <param name="width">In pixels.</param>
    /// <param name="height">In pixels.</param>
    /// <param name="isFilled">Whoever draws there first fills all of it anyway.</param>
    public RenderTexture Begin(int width, int height, bool isFilled)
    {
        if (texture == null || texture.Width != width || texture.Height != height)
        {
            texture.Alive()?.Free();
            texture = new RenderTexture(width, height);
        }

        Current = texture;
        if (isFilled)
            return texture;
        Rlgl.EnableFramebuffer(texture.Buffer);
        Rlgl.ClearColor(0, 0, 0, 255);
        Rlgl.ClearScreenBuffers();
        return texture;
    }

    /// <summary>Fills the window's viewport, which is that large, with it.</summary>
    public void Show(int width, int height, bool hasSmoothEdges)
    {
        var isSame = texture!.Width == width && texture.Height == height;
        Rlgl.ActiveTextureSlot(0);
        Rlgl.DisableColorBlend();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableVertexArray(nothing);

        // Most of a picture is even. What has been drawn there keeps the dear shader away, as only distances can in software.
        Rlgl.EnableDepthTest();
        if (isSame && hasSmoothEdges)
        {
            texture.Blend(false);
            Fill(even);
            texture.Blend(true);
        }

        Fill(isSame ? same : scaled);
        Rlgl.DisableDepthTest();
        Rlgl.DisableVertexArray();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableColorBlend();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        WorldRenderer.HandOver(); // it is filled while the interface is put in place

        void Fill(Shader shader)
        {
            Rlgl.EnableTexture(texture.Upload());
            shader.Use();
            Shader.Set(shader.Find("picture"), 0);
            Shader.Set(shader.Find("pixelSize"), new Vector4(1f / texture.Width, 1f / texture.Height, hasSmoothEdges ? 1 : 0, 0));
            Rlgl.DrawVertexArray(0, 3);
        }
    }

    public void Free()
    {
        texture.Alive()?.Free();
        Current = null;
        scaled.Free();
        same.Free();
        even.Free();
        Rlgl.UnloadVertexArray(nothing);
    }
}
