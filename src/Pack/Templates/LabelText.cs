using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>How a template's label is lettered, what it says, and the room it takes.</summary>
internal static class LabelText
{
    public static Look.Style Style(Node label, Look look)
    {
        var style = look.FindStyle(label["style"] ?? "Text") ?? look.FindStyle("Text")!;
        return new(label["face"] ?? style.Face, label["font"] is { } font ? (int)Arranger.Number(font) : style.Font, label["colour"] ?? style.Colour);
    }

    /// <summary>Golden titles shine like metal, from light gold down to dark.</summary>
    public static bool IsGilded(Look.Style style) => style is { Face: "Title", Colour: "Gold" };

    /// <summary>The plain colour; metal has its own.</summary>
    public static string Tint(Node label, Look look) => Style(label, look) is var style && IsGilded(style) ? "White" : style.Colour;

    public static string English(Node label, Look look) =>
        new[] { label["en"], label["text"], look.TextOf(label["key"]) }.FirstOrDefault(text => !string.IsNullOrEmpty(text)) ?? "";

    /// <summary>The size of the text in lines no longer than the room.</summary>
    public static Vector2 Measure(Node label, Look look, float room)
    {
        var style = Style(label, look);
        var size = Label.Measure(English(label, look), Enum.Parse<Face>(style.Face), style.Font, label["overflow"] == "Free" ? 0 : room);
        var line = MathF.Round(style.Font * 1.45f);
        return new(MathF.Ceiling(size.X), Math.Max(line, size.Y));
    }
}
