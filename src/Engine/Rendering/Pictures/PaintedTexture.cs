using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// A texture that the engine paints by itself, right before the widgets that show it are drawn. It is premultiplied.
/// </summary>
public abstract class PaintedTexture : Texture
{
    protected PaintedTexture(int width, int height)
    {
        (Width, Height) = (width, height);
        IsPremultiplied = true;
    }

    /// <summary>A widget shows this part from now on: its upper left corner and size, as shares.</summary>
    internal virtual void Want(Vector2 start, Vector2 size) { }

    /// <summary>Called for every frame that shows it, with a window.</summary>
    internal abstract void Paint(TexturePainter with);
}
