using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Fits a part of the interface that was designed for another screen size to the whole screen.</summary>
public sealed class ScreenAdaptor : Component
{
    /// <summary>Width and height that the part was designed for.</summary>
    public Vector2 _original;

    /// <summary>What is resized.</summary>
    public Widget? _rect;

    public bool isEnable;

    public void Refersh()
    {
        if (_rect == null || _original.X == 0 || _original.Y == 0)
            return;
        var screen = new Vector2(Input.ScreenWidth, Input.ScreenHeight);
        var (scale, offset, growth) = isEnable ? Fit(_original, screen) : (1, Vector2.Zero, Vector2.Zero);
        Object.LocalScale = new Vector3(scale, scale, 1);
        Object.LocalPosition = new Vector3(offset, 0);
        _rect.Resize(screen.X + growth.X, screen.Y + growth.Y);
    }

    /// <summary>The scale at which all of the design is seen, where it goes, and how much larger than the screen it is.</summary>
    internal static (float Scale, Vector2 Offset, Vector2 Growth) Fit(Vector2 design, Vector2 screen)
    {
        var (x, y) = (screen.X / design.X, screen.Y / design.Y);
        var scale = Math.Min(x, y);
        var growth = x < y
            ? new Vector2(design.X - screen.X, (1 - scale) * screen.Y / scale)
            : new Vector2((1 - scale) * screen.X / scale, design.Y - screen.Y);
        return (scale, (1 - scale) / 2 * screen, growth);
    }

    protected override void OnStarted() => Refersh();
}
