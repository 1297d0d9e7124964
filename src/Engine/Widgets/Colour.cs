/*
 * Keeps a colour as four floats and converts it from bytes or hex text; nothing clamps the parts,
 * so products and blends of parts outside 0 to 1 can lie outside too.
 */
using System.Globalization;
using System.Numerics;

namespace Harbour.Engine;

/// <summary>A colour with transparency, each part 0 to 1.</summary>
[Content]
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1);
    public static readonly Colour Black = new(0, 0, 0);
    public static readonly Colour Clear = new(0, 0, 0, 0);

    /// <summary>
    /// Multiplies part by part, alpha included, so White as a factor changes nothing.
    /// </summary>
    public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Colour FromBytes(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>Reads RRGGBB or RRGGBBAA, in either case, with or without "#".</summary>
    public static bool TryParse(ReadOnlySpan<char> hex, out Colour colour)
    {
        hex = hex.TrimStart('#');
        // Set before the checks, so a caller that ignores a false return still gets opaque white.
        colour = White;
        if (hex.Length is not (6 or 8) || !uint.TryParse(hex, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture,
            out var bits))
            return false;
        // Moves the digits up to make room for full alpha: FF8000 becomes FF8000FF.
        if (hex.Length == 6)
            bits = (bits << 8) | 0xFF;
        colour = FromBytes((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
        return true;
    }

    public static Colour Lerp(Colour from, Colour to, float share)
    {
        // A share beyond either end gives that end's colour instead of overshooting.
        share = Math.Clamp(share, 0, 1);
        return new Colour(from.R + (to.R - from.R) * share, from.G + (to.G - from.G) * share,
            from.B + (to.B - from.B) * share, from.A + (to.A - from.A) * share);
    }

    public Colour WithAlpha(float alpha) => this with { A = alpha };

    public Vector4 ToVector() => new(R, G, B, A);
}
