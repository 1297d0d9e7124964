using System.Numerics;

namespace Harbour.Engine;

/// <summary>A slider whose bar is as long as the shown share of a list.</summary>
public sealed class ScrollBar : Slider
{
    /// <summary>However long the list, the bar can be taken hold of.</summary>
    private const float LeastLength = 32;

    private float barSize = 1;
    private float grip;

    /// <summary>Share of the track that the bar covers, 0 to 1.</summary>
    [Content]
    public float BarSize
    {
        get => barSize;
        set
        {
            value = Math.Clamp(float.IsNaN(value) ? 1 : value, 0, 1);
            if (barSize == value)
                return;
            barSize = value;
            Show();
        }
    }

    private float ShownSize => Track is { } track
        ? Math.Clamp(LeastLength / Math.Max(1, IsUpright ? track.Height : track.Width), barSize, 1)
        : barSize;

    protected override void Show()
    {
        if (Fore == null)
            return;
        var size = ShownSize;
        Stretch(Fore, Value * (1 - size), Value * (1 - size) + size);
    }

    protected override Vector2 FullSize(Widget bar, Widget track) =>
        IsUpright ? new Vector2(bar.Width, track.Height) : new Vector2(track.Width, bar.Height);

    /// <summary>The bar stays under the pointer where it was taken; a press beside it brings its middle there.</summary>
    protected override void Take(Vector2 point, bool begins)
    {
        var (at, size) = (ValueAt(point), ShownSize);
        var start = Value * (1 - size);
        if (begins)
            grip = at >= start && at <= start + size ? at - start : size / 2;
        if (size < 1)
            Value = (at - grip) / (1 - size);
    }
}
