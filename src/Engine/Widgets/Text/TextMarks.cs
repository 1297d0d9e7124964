using System.Numerics;

namespace Harbour.Engine;

/// <summary>Caret and selection of a text field, drawn over its letters.</summary>
internal sealed class TextMarks : Widget
{
    private static readonly Colour Selection = Colour.FromBytes(0xDD, 0xB2, 0x67, 0x66);
    private static readonly QuadLook Plain = new() { Letters = 1, Snap = 1 };

    private readonly List<(Vector2 Low, Vector2 High, Colour Colour)> areas = [];

    public void Clear()
    {
        areas.Clear();
        Redraw();
    }

    public void Select(Vector2 low, Vector2 high) => areas.Add((low, high, Selection));

    public void PutCaret(Vector2 middle, float height, Colour colour) =>
        areas.Add((middle - new Vector2(1, height / 2), middle + new Vector2(1, height / 2), colour));

    /// <summary>The first point of the first page of letters is full.</summary>
    protected override void Draw(QuadList to, Lettering lettering)
    {
        var full = Vector2.One / GlyphPage.Size;
        foreach (var (low, high, colour) in areas)
            to.Add(lettering.FirstPage, low, high, full, full, colour, colour, Plain);
    }
}
