/*
 * Lets animations change an object's look by part name without knowing whether a widget or a model
 * shows it. Of looks the components up once and gives null when there is neither; Set then passes
 * each value to the fitting property. Texture offset and scale work only on pictures and otherwise
 * read as zero and one.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The look of whatever an object shows, by the names that animations use for its parts. What it lacks is ignored.
/// </summary>
internal sealed class Surface
{
    private readonly Widget? widget;
    /// <summary>
    /// The same object as widget, or null when that isn't a Picture.
    /// </summary>
    private readonly Picture? picture;
    private readonly ModelRenderer? unit;

    private Surface(SceneObject of)
    {
        widget = of.GetComponent<Widget>();
        picture = widget as Picture;
        unit = of.GetComponent<ModelRenderer>();
    }

    /// <summary>Which part of the texture shows: its lower left corner. The texture repeats.</summary>
    public Vector2 Offset
    {
        get => picture == null ? Vector2.Zero : picture.TextureOffset;
        set
        {
            if (picture == null)
                return;
            if (picture.Texture != null)
                picture.Texture.Repeats = true;
            picture.TextureOffset = value;
        }
    }

    public Vector2 Scale
    {
        get => picture == null ? Vector2.One : picture.TextureScale;
        set
        {
            if (picture != null)
                picture.TextureScale = value;
        }
    }

    /// <summary>None for an object that shows nothing.</summary>
    public static Surface? Of(SceneObject at) =>
        new Surface(at) is var look && (look.widget != null || look.unit != null) ? look : null;

    /// <summary>
    /// Fills all four parts, so 0.5 for "_Color" gives half grey at half alpha, while one-number
    /// parts read X.
    /// </summary>
    public void Set(string part, float value) => Set(part, new Vector4(value));

    public void Set(string part, Vector4 value)
    {
        // The first case that fits wins: with both a widget and a unit, "_Opacity" changes only
        // the widget. Other names do nothing.
        switch (part)
        {
            case "_Color" or "_TintColor":
                Tint(new Colour(value.X, value.Y, value.Z, value.W));
                break;
            case "_Opacity" when widget != null:
                widget.Alpha = value.X;
                break;
            case "_Opacity" when unit != null:
                unit.Tint = unit.Tint.WithAlpha(value.X);
                break;
            case "_Saturation" when widget is Sprite sprite:
                // A switch, not a blend: 0.49 shows grey, 0.5 shows colours.
                sprite.Grey = value.X < 0.5f;
                break;
            case "_Saturation" when picture != null:
                picture.Grey = value.X < 0.5f;
                break;
            case "_FlashColor" when unit != null:
                unit.Flash = new Colour(value.X, value.Y, value.Z, value.W);
                break;
            case "_Stone" when unit != null:
                unit.Stone = value.X;
                break;
        }
    }

    /// <summary>
    /// Unlike "_Opacity", it reaches widget and unit alike.
    /// </summary>
    private void Tint(Colour colour)
    {
        if (widget != null)
            widget.Colour = colour;
        if (unit != null)
            unit.Tint = colour;
    }
}
