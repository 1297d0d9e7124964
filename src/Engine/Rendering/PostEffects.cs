using System.Numerics;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// Changes what the camera on its object has drawn, before the interface comes over it. Several follow each other in the order in
/// which they were switched on.
/// </summary>
public abstract class PostEffect : Component
{
    private Camera? camera;

    /// <summary>Fills a picture from another of the same size.</summary>
    internal abstract void Paint(PicturePasses passes, RenderTexture from, RenderTexture to);

    protected internal override void OnEnabled()
    {
        camera = Object.GetComponent<Camera>();
        if (camera != null)
            camera.Effects.Add(this);
    }

    protected internal override void OnDisabled()
    {
        if (camera != null)
            camera.Effects.Remove(this);
        camera = null;
    }
}

/// <summary>Softens the world behind a panel.</summary>
public sealed class BlurEffect : PostEffect
{
    /// <summary>Halves the picture so often before it is blurred: softer and faster.</summary>
    [Content]
    public int Shrink { get; set; } = 1;

    /// <summary>How far each point spreads, in pixels of the small picture.</summary>
    [Content]
    public float Size { get; set; } = 1;

    [Content]
    public int Iterations { get; set; } = 2;

    internal override void Paint(PicturePasses passes, RenderTexture from, RenderTexture to) =>
        passes.Copy(passes.Blur(from, Shrink, Size, Iterations), to);
}

/// <summary>What shines, shines over its edges.</summary>
public sealed class GlowEffect : PostEffect
{
    /// <summary>Only what is brighter glows: 0 black, 1 white.</summary>
    [Content]
    public float From { get; set; } = 0.86f;

    [Content]
    public float Strength { get; set; } = 0.45f;

    internal override void Paint(PicturePasses passes, RenderTexture from, RenderTexture to)
    {
        passes.Copy(from, to);
        var small = passes.Spare(from.Width / 2, from.Height / 2);
        passes.Bright(from, small, From);
        passes.Add(passes.Blur(small, 1, 1.5f, 2), to, Strength);
    }
}

/// <summary>The steps of which effects on pictures are made, and the pictures in between. Kept from frame to frame.</summary>
internal sealed class PicturePasses
{
    private Shader? copy;
    private Shader? blur;
    private Shader? bright;
    private Shader? shrink;
    private Shader? dim;
    private Shader? edges;
    private Shader? focus;
    private readonly uint nothing = Rlgl.LoadVertexArray();
    private readonly List<RenderTexture> pictures = [];
    private int usedCount;

    /// <summary>Lets a camera's effects change its picture.</summary>
    public void Apply(List<PostEffect> effects, RenderTexture picture)
    {
        usedCount = 0;
        var (from, to) = (picture, Spare(picture.Width, picture.Height));
        var kept = usedCount;
        foreach (var effect in effects)
        {
            usedCount = kept;
            effect.Paint(this, from, to);
            (from, to) = (to, from);
        }

        if (from != picture)
            Copy(from, picture);
        End();
    }

    /// <summary>A picture to work in until the effect is done. It still shows what was last drawn there.</summary>
    public RenderTexture Spare(int width, int height)
    {
        (width, height) = (Math.Max(1, width), Math.Max(1, height));
        if (usedCount == pictures.Count)
            pictures.Add(new RenderTexture(width, height));
        else if (pictures[usedCount].Width != width || pictures[usedCount].Height != height)
        {
            pictures[usedCount].Free();
            pictures[usedCount] = new RenderTexture(width, height);
        }

        return pictures[usedCount++];
    }

    public void Copy(RenderTexture from, RenderTexture to) => Draw(copy ??= new("pass"), from, to, new Vector4(1, 1, 0, 0));

    public void Add(RenderTexture from, RenderTexture to, float strength)
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.AddColors);
        Draw(copy ??= new("pass"), from, to, new Vector4(strength, 0, 0, 0), isOpaque: false);
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    /// <summary>Lays an opaque picture over another, so much of it.</summary>
    public void Cover(RenderTexture from, RenderTexture to, float share)
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Draw(copy ??= new("pass"), from, to, new Vector4(share, share, 0, 0), isOpaque: false);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        End();
    }

    public void Bright(RenderTexture from, RenderTexture to, float least) =>
        Draw(bright ??= new("pass", "BRIGHT"), from, to, new Vector4(least, 0, 0, 0));

    /// <summary>
    /// Puts a picture into a part of another, two or four times smaller along each side. Each pixel is the mean of a square.
    /// </summary>
    public void Shrink(RenderTexture from, int factor, RenderTexture to, int x, int y)
    {
        var step = factor / 2 - 1;
        Draw(shrink ??= new("pass", "SHRINK"), from, to, new Vector4(step / (float)from.Width, step / (float)from.Height, 0, 0),
            area: new PictureArea(x, y, from.Width / factor, from.Height / factor));
        End();
    }

    /// <summary>Puts an opaque picture with smoothed edges into a part of another.</summary>
    public void Smooth(RenderTexture from, RenderTexture to, int x, int y)
    {
        Draw(edges ??= new("edges"), from, to, new Vector4(1f / from.Width, 1f / from.Height, 1, 0),
            area: new PictureArea(x, y, from.Width, from.Height));
        End();
    }

    /// <summary>
    /// Puts a scene out of focus and behind a veil, whose alpha is how much of it is seen. Without a scene the veil remains.
    /// </summary>
    public void Dim(RenderTexture? scene, RenderTexture into, Vector4 veil)
    {
        const int halvings = 4;
        usedCount = 0;
        if (scene == null)
        {
            scene = Spare(1, 1);
            Rlgl.EnableFramebuffer(scene.Buffer);
            Rlgl.ClearColor(0, 0, 0, 255);
            Rlgl.ClearScreenBuffers();
        }

        for (var i = 0; i < halvings; i++)
        {
            var half = Spare(scene.Width / 2, scene.Height / 2);
            Copy(scene, half);
            scene = half;
        }

        Draw(dim ??= new("pass", "DIM"), Blur(scene, 0, 1, 2), into, veil);
        End();
    }

    /// <summary>
    /// Lays a picture out of focus over itself, from left to right: nothing of it before the first share of the width, all of it
    /// behind the second.
    /// </summary>
    public void Soften(RenderTexture from, RenderTexture into, Vector2 between)
    {
        const int halvings = 1;
        usedCount = 0;
        for (var i = 0; i < halvings; i++)
        {
            var half = Spare(from.Width / 2, from.Height / 2);
            Copy(from, half);
            from = half;
        }

        var soft = Blur(from, 0, 1.5f, 2);
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Draw(focus ??= new("pass", "FOCUS"), soft, into, new Vector4(between, 0, 0), isOpaque: false);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        End();
    }

    /// <summary>A blurred picture, smaller by half for each time it was shrunk.</summary>
    public RenderTexture Blur(RenderTexture from, int shrink, float size, int iterations)
    {
        var (width, height) = (from.Width >> shrink, from.Height >> shrink);
        var (result, other) = (Spare(width, height), Spare(width, height));
        Copy(from, result);
        blur ??= new("pass", "BLUR");
        for (var i = 0; i < iterations; i++)
        {
            Draw(blur, result, other, new Vector4(size * (i + 1) / other.Width, 0, 0, 0));
            Draw(blur, other, result, new Vector4(0, size * (i + 1) / other.Height, 0, 0));
        }

        return result;
    }

    public void Free()
    {
        foreach (var picture in pictures)
            picture.Free();
        copy?.Free();
        blur?.Free();
        bright?.Free();
        shrink?.Free();
        dim?.Free();
        edges?.Free();
        focus?.Free();
        Rlgl.UnloadVertexArray(nothing);
    }

    private static void End()
    {
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
        Rlgl.DisableFramebuffer();
    }

    private void Draw(Shader shader, RenderTexture from, RenderTexture to, Vector4 way, bool isOpaque = true,
        PictureArea? area = null)
    {
        var (x, y, width, height, _) = area ?? new PictureArea(0, 0, to.Width, to.Height);
        Rlgl.EnableFramebuffer(to.Buffer);
        Rlgl.Viewport(x, y, width, height);
        shader.Use();
        Shader.Set(shader.Find("picture"), 0);
        Shader.Set(shader.Find("way"), way);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(from.Upload());
        if (isOpaque)
            Rlgl.DisableColorBlend();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableVertexArray(nothing);
        Rlgl.DrawVertexArray(0, 3);
        Rlgl.DisableVertexArray();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableColorBlend();
    }
}
