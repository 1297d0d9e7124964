/*
 * Turns the laid out text into quads, one for each visible letter image and one for each
 * underlined glyph. Draw makes a Pen and lets it add outlines, then letters, then underlines, so
 * that later ones lie over earlier ones. The Pen reckons in pixels with y downwards, and only Add
 * turns that into the widget's units with y upwards. While a text appears, shown decides how much
 * of each letter is there.
 */
using System.Numerics;

namespace Harbour.Engine;

/// <summary>How the text becomes quads.</summary>
public partial class Label
{
    /// <summary>
    /// At size 40 the outline is 3.2 wide; at size 20 it would be 1.6 and is raised to
    /// SmallestOutline.
    /// </summary>
    private const float OutlineShare = 0.08f;
    private const float SmallestOutline = 2;

    /// <summary>So many letters at once are faint while a text appears.</summary>
    private const float LettersArriving = 3;

    /// <summary>Where the gradient begins and ends, from the baseline up, as shares of the font size.</summary>
    private const float GradientHigh = 0.75f;
    private const float GradientLow = -0.1f;

    /// <summary>
    /// Underlines use it too. Pen has a method of the same name, so Add must write Label.Letters.
    /// </summary>
    private static readonly QuadLook Letters = new() { Letters = 1, Snap = 1 };

    /// <summary>Enlarged labels get larger letters; a short swell on the way doesn't count.</summary>
    protected override int Detail
    {
        get
        {
            if (UiRoot.Current == null)
                return 1;
            // How many screen units one unit of the label covers: 1 for a label that isn't scaled.
            var scale = MathF.Abs(Object.WorldScale.Y) * UiRoot.CurrentHeight / 2;
            // 1.3 stays 1, 1.4 becomes 2, and 2.005 is still 2 thanks to the small allowance.
            return scale <= 1.35f ? 1 : Math.Min(8, (int)MathF.Ceiling(scale - 0.01f));
        }
    }

    protected override void Draw(QuadList to, Lettering lettering)
    {
        var set = Layout();
        if (set.Glyphs.Count == 0)
            return;
        // A higher Detail asks for larger letter images; Add divides by the same number, so the
        // text keeps its size.
        var pen = new Pen(to, lettering, set, TextStart(set), lettering.PixelsPerUnit * Detail, shown, Directions.RunsLeft(text));
        if (hasOutline)
        {
            // A larger outlineDistance on either axis widens the outline beyond this.
            var suits = Math.Max(SmallestOutline, set.Settings.Size * OutlineShare);
            var reach = Math.Max(suits, Math.Max(outlineDistance.X, outlineDistance.Y));
            pen.Letters(reach, _ => (outlineColour, outlineColour), isGradient: false);
        }

        // A colour marked in the text replaces the label's own and takes over only its alpha.
        pen.Letters(0, style => style.Colour is { } marked
            ? (marked.WithAlpha(marked.A * Colour.A), marked.WithAlpha(marked.A * Colour.A))
            : hasGradient ? (gradientTop * Colour, gradientBottom * Colour) : (Colour, Colour), hasGradient);
        pen.Underlines(style => style.Colour ?? (hasGradient ? gradientBottom * Colour : Colour));
    }

    /// <summary>Puts letters at whole pixels from the text's corner, so that all of them move as one.</summary>
    private readonly struct Pen(QuadList to, Lettering lettering, TextLayout set, Vector2 start, float pixels, float shown,
        bool runsLeft)
    {
        private readonly float size = set.Settings.Size;

        public void Letters(float outline, Func<TextStyle, (Colour Top, Colour Bottom)> colours, bool isGradient)
        {
            for (var i = 0; i < set.Glyphs.Count; i++)
            {
                var glyph = set.Glyphs[i];
                var there = Presence(i, glyph.Line);
                if (there <= 0)
                    continue;
                var style = set.Styles[glyph.Style];
                // The fraction of x goes into the letter's image, since the quad starts at a whole
                // pixel: 12.3 gives 12 and an image shifted by 0.3. The height is simply rounded.
                var (x, y) = (glyph.X * pixels, MathF.Round((BaselineOf(glyph.Line) + glyph.Y) * pixels));
                var whole = MathF.Floor(x);
                var image = lettering.Find(glyph.Font, glyph.Id, size * pixels, x - whole, outline * pixels, style.IsItalic);
                if (image.Page == null)
                    continue;
                var corner = new Vector2(whole + image.Left, y + image.Top);
                var (top, bottom) = colours(style);
                if (there < 1)
                    (top, bottom) = (top.WithAlpha(top.A * there), bottom.WithAlpha(bottom.A * there));
                // Top counts downwards from the baseline, hence the minus. At size 40 and one
                // pixel a unit, an edge 30 above the baseline gets the pure top colour, one 4
                // below it the pure bottom colour.
                if (isGradient)
                    (top, bottom) = (Shade(top, bottom, -image.Top), Shade(top, bottom, -image.Top - image.Height));
                // Serves as size on screen and in the page alike, so one texel falls on one pixel.
                var extent = new Vector2(image.Width, image.Height);
                Add(image.Page, corner, extent, new Vector2(image.X, image.Y), extent, top, bottom);
            }
        }

        public void Underlines(Func<TextStyle, Colour> colour)
        {
            for (var i = 0; i < set.Glyphs.Count; i++)
            {
                var glyph = set.Glyphs[i];
                var style = set.Styles[glyph.Style];
                // An underline doesn't fade in; it waits until its letter is wholly there.
                if (!style.IsUnderlined || Presence(i, glyph.Line) < 1)
                    continue;
                var corner = new Vector2(glyph.X * pixels, MathF.Round((BaselineOf(glyph.Line) + size * 0.12f) * pixels));
                // At least one pixel, or small text would lose its line.
                var stroke = new Vector2(glyph.Advance * pixels, Math.Max(1, MathF.Round(size * 0.06f * pixels)));
                // Stretches a single texel of the page, at (1, 1), over the whole stroke.
                Add(lettering.FirstPage, corner, stroke, Vector2.One, Vector2.One, colour(style), colour(style));
            }
        }

        /// <summary>
        /// How much of a letter is there while a text appears. Letters lie from left to right, whichever way one reads.
        /// </summary>
        private float Presence(int glyph, int line)
        {
            if (float.IsPositiveInfinity(shown))
                return 1;
            var (first, count) = (set.Lines[line].FirstGlyph, set.Lines[line].GlyphCount);
            // Counts from the right within the line: with first 10 and count 5, glyph 10 has turn
            // 14.
            var turn = runsLeft ? first + count - 1 - (glyph - first) : glyph;
            // With shown at 5, turn 2 is whole, 3 has two thirds, 4 one third and 5 nothing. The
            // last of n letters is whole only once shown reaches n + 2.
            return Math.Clamp((shown - turn) / LettersArriving, 0, 1);
        }

        private float BaselineOf(int line) => line * set.LineStep + set.Baseline;

        /// <summary>The gradient's colour so many pixels above the baseline.</summary>
        private Colour Shade(Colour top, Colour bottom, float above) =>
            Colour.Lerp(top, bottom, (GradientHigh - above / (size * pixels)) / (GradientHigh - GradientLow));

        private void Add(GlyphPage page, Vector2 corner, Vector2 extent, Vector2 from, Vector2 part, Colour top, Colour bottom)
        {
            const float share = 1f / GlyphPage.Size;
            // The lower left corner, as y changes direction here; the page's lower edge and the
            // bottom colour therefore go first below.
            var low = start + new Vector2(corner.X, -corner.Y - extent.Y) / pixels;
            to.Add(page, low, low + extent / pixels,
                new Vector2(from.X, from.Y + part.Y) * share, new Vector2(from.X + part.X, from.Y)
                    * share, bottom, top, Label.Letters);
        }
    }
}
