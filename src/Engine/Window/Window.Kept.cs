using System.Numerics;
using Raylib_cs;

namespace Harbour.Engine;

// A picture that stays while the game passes through something that nobody needs to see.
public sealed partial class Window
{
    /// <summary>Whatever went wrong behind it is seen then.</summary>
    private const float LongestKept = 2;

    private Texture2D? kept;
    private float keptSince;

    /// <summary>What this frame shows stays, until <see cref="LetGo"/>.</summary>
    public void Keep() => IsToBeKept = true;

    /// <summary>So this frame has to be drawn.</summary>
    internal bool IsToBeKept { get; private set; }

    public void LetGo()
    {
        IsToBeKept = false;
        if (kept is { } picture)
            Raylib.UnloadTexture(picture);
        kept = null;
    }

    /// <summary>Once all else is drawn.</summary>
    internal void DrawKept()
    {
        if (IsToBeKept)
            TakeKept();
        if (kept is not { } picture)
            return;
        if (Time.RealSeconds - keptSince is < 0 or > LongestKept)
        {
            LetGo();
            return;
        }

        var ((width, height), view) = (Size, Viewport);
        Rlgl.Viewport(0, 0, width, height);
        Raylib.DrawTexturePro(picture, new Rectangle(0, 0, picture.Width, picture.Height),
            new Rectangle(view.X, height - view.Y - view.Height, view.Width, view.Height), Vector2.Zero, 0, Color.White);
        Rlgl.DrawRenderBatchActive();
    }

    private unsafe void TakeKept()
    {
        LetGo();
        var (width, height, rgba) = Capture();
        fixed (byte* pixels = rgba)
        {
            const PixelFormat format = PixelFormat.UncompressedR8G8B8A8;
            kept = Raylib.LoadTextureFromImage(new Image { Data = pixels, Width = width, Height = height, Mipmaps = 1, Format = format });
        }

        keptSince = Time.RealSeconds;
    }
}
