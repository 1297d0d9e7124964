using System.Globalization;
using System.Numerics;

namespace Harbour.Pack;

/// <summary>Works out where everything lies, in units of the design, from each parent's upper left corner downwards.</summary>
internal sealed class Arranger(Look look)
{
    public static readonly Vector2 Screen = new(1280, 720);

    public void Arrange(Node root)
    {
        root.Size = new Vector2(
            root["width"] is { } width ? Number(width) : Natural(root, Screen.X)?.X ?? Screen.X,
            root["height"] is { } height ? Number(height) : Natural(root, Screen.X)?.Y ?? Screen.Y);
        Inside(root);
    }

    public static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    public static Vector2 Pair(string? text, float otherwise)
    {
        var numbers = (text ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Number).ToArray();
        return numbers switch { [] => new(otherwise), [var one] => new(one), [var x, var y, ..] => new(x, y) };
    }

    /// <summary>Height and width of a cell; a wrapping list has lines as wide or as high as itself.</summary>
    public static Vector2 Cell(Node grid)
    {
        if (grid.Kind != "Wrap")
            return Pair(grid["cell"], 80);
        var item = Number(grid["item"] ?? "80");
        return grid["direction"] == "Horizontal" ? new(item, grid.Size.Y) : new(grid.Size.X, item);
    }

    private void Inside(Node parent)
    {
        if (parent.Kind is "Grid" or "Wrap")
            PutInCells(parent);
        else if (parent.Kind == "Table")
            PutInLines(parent, parent.Size);
        else
            PutAsTold(parent);
        foreach (var child in parent.Children)
            Inside(child);
    }

    private void PutAsTold(Node parent)
    {
        var (lastEnd, whole, last) = (Vector2.Zero, parent.Size, (Node?)null);
        foreach (var child in parent.Children)
        {
            (child.Start, child.Size) = Place(child, whole, lastEnd);
            if (last is not null && IsTiedTo(last, child))
                child.Parts.Add(new Part("Anchor", child.At, new() { ["left"] = $"@../{last.Name} 100%{child["x"]}", ["update"] = "Always" }, [], Scope.Empty));
            (lastEnd, last) = (child.Start + child.Size, child);
        }
    }

    /// <summary>What stands behind a text moves with it: other languages and the game's own words are longer or shorter.</summary>
    private static bool IsTiedTo(Node last, Node node) =>
        last.Kind == "Label" && last["width"] is null && last["right"] is null && (node.Kind is "Label" or "Sprite")
        && node["x"]?[0] == '+' && node["right"] is null && last.Parent!.Children.Find(c => c.Name == last.Name) == last;

    private (Vector2 Start, Vector2 Size) Place(Node node, Vector2 whole, Vector2 lastEnd)
    {
        var (x, width) = Along(node, "x", "right", "width", whole.X, lastEnd.X, room => Natural(node, room)?.X);
        var (y, height) = Along(node, "y", "bottom", "height", whole.Y, lastEnd.Y, _ => Natural(node, width)?.Y);
        return (new(x, y), new(width, height));
    }

    /// <summary>
    /// Two of start, end and size give the third. A size alone is centred; nothing at all fills the parent, unless the thing
    /// has a size of its own.
    /// </summary>
    private static (float Start, float Size) Along(Node node, string near, string far, string size, float whole, float last, Func<float, float?> natural)
    {
        float? start = Length(node[near], whole, last), end = Length(node[far], whole, 0), length = Length(node[size], whole, 0);
        var room = whole - (start ?? 0) - (end ?? 0);
        length ??= start is not null && end is not null ? room : natural(room) ?? room;
        return (start ?? (end is not null ? whole - end.Value - length.Value : (whole - length.Value) / 2), length.Value);
    }

    /// <summary>"24", "50%", "50%-8", or "+8" after the object before.</summary>
    private static float? Length(string? text, float whole, float last)
    {
        if (string.IsNullOrEmpty(text))
            return null;
        if (text[0] == '+')
            return last + Number(text[1..]);
        var percent = text.IndexOf('%');
        if (percent < 0)
            return Number(text);
        return Number(text[..percent]) / 100 * whole + (percent + 1 < text.Length ? Number(text[(percent + 1)..]) : 0);
    }

    /// <summary>The size that a thing has by itself: a text, an icon, a table.</summary>
    private Vector2? Natural(Node node, float room)
    {
        switch (node.Kind)
        {
            case "Label":
                return LabelText.Measure(node, look, room);
            case "Sprite" when look.SizeOf(node["sprite"] ?? "") is { } drawing:
                return new(drawing.Width, drawing.Height);
            case "Table":
                var shown = PutInLines(node, new(room, 0));
                return shown.Count == 0 ? Vector2.Zero : shown.Select(c => c.Start + c.Size).Aggregate(Vector2.Max);
            default:
                return null;
        }
    }

    /// <summary>What is smaller than its cell keeps to the upper left corner.</summary>
    private void PutInCells(Node grid)
    {
        var cell = Cell(grid);
        var line = grid.Kind == "Wrap" ? 1 : int.Parse(grid["line"] ?? "0");
        var i = 0;
        foreach (var child in grid.Children)
        {
            var (x, y) = grid["direction"] == "Horizontal" && line == 0 || line == 0 ? (i, 0) : (i % line, i / line);
            if (grid.Kind == "Wrap" && grid["direction"] == "Horizontal")
                (x, y) = (i, 0);
            var (start, size) = Place(child, cell, Vector2.Zero);
            (child.Start, child.Size) = (start + cell * new Vector2(x, y), size);
            if (child.IsActive || grid["hidden"] == "yes")
                i++;
        }
    }

    /// <summary>One line when no columns are asked for; else lines as high as their highest thing. Returns what is shown.</summary>
    private List<Node> PutInLines(Node table, Vector2 whole)
    {
        var shown = table.Children.Where(c => c.IsActive).ToList();
        var columns = int.Parse(table["columns"] ?? "0") is > 0 and var n ? n : Math.Max(1, shown.Count);
        var gap = Pair(table["gap"], 8);
        foreach (var child in table.Children)
            (child.Start, child.Size) = (Vector2.Zero, Place(child, whole, Vector2.Zero).Size);
        var widths = Enumerable.Range(0, columns).Select(c => shown.Where((_, i) => i % columns == c).Select(s => s.Size.X).DefaultIfEmpty().Max()).ToArray();
        float y = 0;
        foreach (var line in shown.Chunk(columns))
        {
            var (x, height) = (0f, line.Max(c => c.Size.Y));
            for (var i = 0; i < line.Length; i++)
            {
                line[i].Start = new(x, y + (height - line[i].Size.Y) / 2);
                x += widths[i] + gap.X;
            }

            y += height + gap.Y;
        }

        return shown;
    }
}
