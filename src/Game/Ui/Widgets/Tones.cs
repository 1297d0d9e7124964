using System.Collections.Frozen;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Texts of many years name many greens, reds, golds and greys for the same few things. On the screen each of them is the one
/// that
/// <c>content/templates/Look.xml</c> has for it.
/// </summary>
internal static class Tones
{
    private static readonly FrozenDictionary<Colour, Colour> Known = new (string Tone, string Marks)[]
    {
        ("7BE07A", "2DD740 2DD74F 52E24B 5BF83A 6AE878 84CE67 00FF00 AFFF8C"), // Good
        ("FF8F82", "FF0000 FF4D4D FF6868 FF3F25 FF6760"), // Bad
        ("F0C878", "FFBC17 FFC956 FFC937 FFC845 FFC85F FFBA4D FFE067 FFCD81 FFE051 FFFD73 FFFF00"), // Gold
        ("AEBDEB", "C3C3C3 BBBBBB BDBDBD CCCCCC B2BBCC ACD5FF"), // Mist
        ("6DB6FF", "90C7FE 79CBFF 71C5FF 6BD3FF 63C6FF 5EAEFF 7CC0FF"), // blue
        ("C89BFF", "B785FF D4B2FF"), // purple
    }.SelectMany(static tone => tone.Marks.Split(' ').Select(mark => (Mark: Parse(mark), Tone: Parse(tone.Tone))))
        .ToFrozenDictionary(static pair => pair.Mark, static pair => pair.Tone);

    public static Colour Of(Colour mark) => Known.GetValueOrDefault(mark, mark);

    private static Colour Parse(string code) => Colour.TryParse(code, out var colour) ? colour : throw new FormatException(code);
}
