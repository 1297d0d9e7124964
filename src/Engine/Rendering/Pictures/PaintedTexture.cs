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

    /// <summary>Pixels a unit of the design: edges become smooth when a picture is drawn smaller.</summary>
    protected static float Density => 1.5f * Math.Clamp(Window.Current?.Scale ?? 1, 1, 2);

    /// <summary>A widget shows this part from now on: its upper left corner and size, as shares.</summary>
    internal virtual void Want(Vector2 start, Vector2 size) { }

    /// <summary>Called for every frame that shows it, with a window.</summary>
    internal abstract void Paint(TexturePainter with);
}
