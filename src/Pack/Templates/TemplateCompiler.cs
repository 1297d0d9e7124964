/*
 * Compiling takes three passes over a tree whose nodes the Arranger has already given a start and
 * a size. Compile first numbers the nodes, then counts their depths, and last walks down through
 * Object, which makes one TreeNode per node with its position, its own parts, its components and
 * its notices. The numbers must be complete before Object runs, because a reference may point to a
 * node further on in the tree. They are filled once, so a compiler serves a single root: adding
 * the same nodes again would throw. Unknown colours, sprites and references are reported through
 * the reader, and compiling goes on without them.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Turns an arranged template into the objects that the engine loads: local positions from pivot to pivot with y upwards,
/// depths in drawing order, and components with their fields.
/// </summary>
internal sealed partial class TemplateCompiler(TemplateReader reader, Look look, TemplateTexts texts)
{
    /// <summary>Depths kept free for what a row of a bound list draws.</summary>
    private const int RowDepths = 50;
    /// <summary>
    /// A node with a part of this class keeps RowDepths depths free behind its own, so what is
    /// counted after it lies above its rows.
    /// </summary>
    private const string BoundList = "ItemsBinding";

    /// <summary>
    /// The number is the node's place in root.All(), and a reference to the node is written as that
    /// number. Find treats a node without a number as not found.
    /// </summary>
    private readonly Dictionary<Node, int> numbers = [];
    /// <summary>
    /// Panels and widgets are counted apart, so a panel and a widget may both hold depth 0.
    /// </summary>
    private readonly Dictionary<Node, int> depths = [];

    /// <summary>How deep in their panel the rows of bound lists begin.</summary>
    private readonly Dictionary<Node, int> rowDepths = [];

    public TreeNode Compile(Node root)
    {
        foreach (var node in root.All())
            numbers.Add(node, numbers.Count);
        // Both counters go by reference through the whole recursion, so neither count starts again
        // in a subtree.
        var (depth, panel) = (0, 0);
        CountDepths(root, 0, ref depth, ref panel);
        return Object(root, null);
    }

    /// <summary>Siblings draw in file order, children over parents; "depth" lifts or lowers an object with all below it.</summary>
    private void CountDepths(Node node, int panelStart, ref int depth, ref int panel)
    {
        // OrderBy is stable, so siblings of equal depth keep their file order. Depths of 0, -1 and
        // 0 are taken as -1, 0, 0: the second child is counted before its parent, the other two
        // after it.
        var children = node.Children.OrderBy(c => int.Parse(c["depth"] ?? "0")).ToList();
        // TakeWhile finds the negative depths only because the list is sorted, and
        // Skip(below.Count) further down relies on the same order.
        var below = children.TakeWhile(c => int.Parse(c["depth"] ?? "0") < 0).ToList();
        foreach (var child in below)
            CountDepths(child, panelStart, ref depth, ref panel);
        depths[node] = IsPanel(node) ? panel++ : depth++;
        // A panel uses up no widget depth, so the next free depth is where the widgets inside it
        // begin.
        if (IsPanel(node))
            panelStart = depth;
        if (node.Parts.Exists(p => p.Class == BoundList))
        {
            // For a widget, depth - 1 is the depth that it has just taken. In a panel that starts
            // at 3, with sprites at 3 and 4 and the list at 5, depth is now 6 and the rows begin
            // at 6 - 1 - 3 = 2. If the list is itself the panel, the sum is -1 and is raised to 0.
            rowDepths[node] = Math.Max(0, depth - 1 - panelStart);
            // After a list at depth 5 the next widget counted gets 6 + 50 = 56.
            depth += RowDepths;
        }

        foreach (var child in children.Skip(below.Count))
            CountDepths(child, panelStart, ref depth, ref panel);
    }

    private static bool IsPanel(Node node) => node.Kind is "Panel" or "Scroll" || node["clip"] is not null;

    // ---- Objects ----

    private TreeNode Object(Node node, Node? parent)
    {
        var origin = Origin(node);
        // Start counts from the parent's upper left corner, while the result runs from the
        // parent's origin to the child's. In a centred parent of 200 by 100, origin (100, 50), a
        // centred child of 40 by 20 at (10, 20) has its middle at (30, 30). Place is then (-70,
        // -20), and with y turned upwards the position is (-70, 20).
        var place = parent is null ? Vector2.Zero : node.Start + origin - Origin(parent);
        // The attributes of the world win over those of the page: "place" replaces the arranged
        // position, "turned" replaces "angle" and "sized" replaces "scale". An empty "scale"
        // counts as 1.
        var made = new TreeNode
        {
            Name = node.Name, Tag = node["tag"] ?? "", Layer = node["layer"] ?? "UI", Active = node.IsActive,
            Position = node["place"] is { } inWorld ? Triple(inWorld) : new Vector3(place.X, -place.Y, 0),
            Angles = node["turned"] is { } turned ? Triple(turned) : new Vector3(0, 0, node["angle"] is { } angle ? Arranger.Number(angle) : 0),
            Scale = node["sized"] is { } sized ? Triple(sized) : new Vector3(node["scale"] is { Length: > 0 } scale ? Arranger.Number(scale) : 1),
        };
        made.Parts.AddRange(OwnParts(node, origin));
        if (node["rtl"] == "Keep")
            made.Parts.Add(new TreePart("Unmirrored"));
        // Components are handed the finished position, so they can only be made after the object
        // itself.
        foreach (var part in node.Parts)
            made.Parts.AddRange(Parts(node, part, made.Position));
        foreach (var (name, value) in node.Values.Where(v => TemplateReader.IsNotice(v.Key)))
            made.Parts.Add(Notice(node, name, value));
        foreach (var child in node.Children)
            made.Children.Add(Object(child, node));
        return made;
    }

    /// <summary>"place", "turned" and "sized" are of the world: paces and degrees, not units of the page.</summary>
    private static Vector3 Triple(string text) =>
        text.Split(' ') is [var x, var y, var z] ? new(Arranger.Number(x), Arranger.Number(y), Arranger.Number(z)) : default;

    /// <summary>
    /// The point that positions count from, from the object's upper left corner. Lists count from where their first row's
    /// point lies, so that row i stands at i steps.
    /// </summary>
    private Vector2 Origin(Node node)
    {
        if (node.Kind is "Grid" or "Wrap")
        {
            // Inactive children are passed over. With centred rows and a first one of 300 by 40 at
            // (0, 0), the origin is (150, 20); a like row that starts at y 40 gets the position y
            // -40, one step down. Without an active child, the middle of a cell takes the place of
            // that point.
            return node.Children.Find(c => c.IsActive) is { } first
                ? first.Start + first.Size * Share(PivotOf(first))
                : Arranger.Cell(node) / 2;
        }

        return node.Size * Share(PivotOf(node));
    }

    /// <summary>
    /// Counts on pivots being numbered row by row from the upper left, 0 to 8. Pivot 5 gives 5 % 3
    /// / 2 = 1 across, and 5 / 3 = 1, halved to 0.5, down: the middle of the right edge. The
    /// division by 3 must stay one of whole numbers.
    /// </summary>
    private static Vector2 Share(Pivot pivot) => new((int)pivot % 3 / 2f, (int)pivot / 3 / 2f);

    /// <summary>Labels and tables keep to the edge that they are placed at; all else counts from its middle.</summary>
    private static Pivot PivotOf(Node node)
    {
        if (node["pivot"] is { } given)
            return Enum.Parse<Pivot>(given);
        if (node.Kind is not ("Label" or "Table"))
            return Pivot.Centre;
        var across = AlignOf(node) switch { TextAlign.Left => 0, TextAlign.Right => 2, _ => 1 };
        // With a height of its own, a label or table counts from the middle of that height.
        // Otherwise "y" alone keeps it to its top, "bottom" alone to its lower edge, and both or
        // neither to its middle.
        var down = node["height"] is not null ? 1 : node["y"] is not null && node["bottom"] is null ? 0 : node["bottom"] is not null && node["y"] is null ? 2 : 1;
        // Left-aligned and placed by "bottom" alone gives 2 * 3 + 0 = 6, the lower left corner.
        return (Pivot)(down * 3 + across);
    }

    /// <summary>
    /// Without "align" the placing decides: "right" alone aligns right, neither edge centres, and
    /// "x" aligns left even beside a "right". PivotOf and RoomOf use the same answer, so a change
    /// here also moves labels and alters their room.
    /// </summary>
    private static TextAlign AlignOf(Node node) => node["align"] is { } align ? Enum.Parse<TextAlign>(align)
        : node["x"] is null && node["right"] is not null ? TextAlign.Right
        : node["x"] is null ? TextAlign.Centre
        : TextAlign.Left;

    // ---- Components ----

    private IEnumerable<TreePart> OwnParts(Node node, Vector2 origin)
    {
        if (IsPanel(node))
            yield return PanelPart(node, origin);
        // An Object gets a widget only if it has an "alpha" or a Fade; otherwise it stays an
        // object without parts of its own, save for a panel.
        if (node.Kind is "Panel" || (node.Kind is "Object" && node["alpha"] is null && !node.Parts.Exists(p => p.Class == "Fade")))
            yield break;
        if (node.Kind is "Sprite" or "Label" or "Picture" or "Model" or "Effect" or "Object")
        {
            var widget = new TreePart(node.Kind switch { "Object" => "Widget", "Model" => "ModelView", "Effect" => "EffectView", _ => node.Kind });
            Set(widget, "Width", node.Size.X);
            Set(widget, "Height", node.Size.Y);
            widget.Set("Pivot", PivotOf(node).ToString());
            widget.Set("Depth", Text(depths[node]));
            FillWidget(widget, node);
            yield return widget;
            yield break;
        }

        // The control comes with a bare widget in front of it, which gets nothing but the size and
        // the depth.
        if (node.Kind is "Meter" or "Slider" or "ScrollBar")
        {
            var track = new TreePart("Widget");
            Set(track, "Width", node.Size.X);
            Set(track, "Height", node.Size.Y);
            track.Set("Depth", Text(depths[node]));
            yield return track;
        }

        // Control takes its values through a lookup, here the node's attributes. Their parameters
        // were filled in when the reader read them, so no scope is needed for that.
        yield return Control(node, node.Kind, name => node[name], node.At, Scope.Empty);

        // Rows take the drags of a list; a text alone has none.
        if (node.Kind == "Scroll" && node.All().Any(n => n.Kind == "Label") && !node.All().Any(n => n.Parts.Exists(p => p.Class == "Hit")))
            yield return new TreePart("HitArea");
    }

    private TreePart PanelPart(Node node, Vector2 origin)
    {
        var panel = new TreePart("Panel");
        // This is the way from the origin to the panel's middle. A centred pivot gives (0, 0).
        // With the origin in the upper left corner, a panel of 200 by 100 gives (100, 50), and
        // Region becomes "100 -50 200 100".
        var centre = node.Size / 2 - origin;
        panel.Set("Region", Text(centre.X, -centre.Y, node.Size.X, node.Size.Y));
        panel.Set("Depth", Text(depths[node]));
        if (node["alpha"] is { } alpha)
            panel.Set("Alpha", alpha);
        // A Scroll clips softly unless it says otherwise, while a Panel without "clip" gets no
        // Clip field.
        if ((node["clip"] ?? (node.Kind == "Scroll" ? "Soft" : null)) is { } clip)
            panel.Set("Clip", clip);
        if ((node["softness"] ?? EdgeOf(node)) is { } softness)
            panel.Set("Softness", softness);
        return panel;
    }

    /// <summary>A list fades where it goes on, not along its sides.</summary>
    private static string? EdgeOf(Node node) => node.Kind != "Scroll" ? null : node["move"] switch
    {
        "Horizontal" => "4 0",
        "Both" => "4 4",
        _ => "0 4",
    };

    private void FillWidget(TreePart widget, Node node)
    {
        var colour = node.Kind == "Label" ? LabelText.Tint(node, look) : node["colour"];
        if (node["alpha"] is { } alpha)
            widget.Set("Alpha", alpha);
        // An unknown colour is reported and the Colour field left unset; the rest of the widget is
        // still filled.
        if (colour is not null && !look.KnowsColour(colour))
            reader.Mistake(node.At, $"unknown colour \"{colour}\"");
        else if (colour is not null)
            widget.Set("Colour", colour);

        switch (node.Kind)
        {
            case "Sprite":
                SetSprite(widget, node["sprite"] ?? "", node.At);
                widget.Set("Kind", node["kind"] ?? "Sliced");
                Copy("fill", "Fill");
                Copy("from", "From");
                Copy("invert", "Invert");
                Copy("flip", "FlipX");
                Copy("grey", "Grey");
                break;
            case "Label":
                FillLabel(widget, node);
                break;
            case "Picture":
                // "scene" is a reserved word here, not the name of a texture.
                if (node["picture"] == "scene")
                    widget.Set("ShowsScene", "yes");
                else if (node["picture"] is { Length: > 0 } picture)
                    widget.Set("Texture", picture);
                Copy("turns", "Turns");
                break;
            case "Model":
                Copy("model", "Model");
                Copy("turn", "Turn");
                break;
            case "Effect":
                Copy("effect", "Effect");
                Copy("behind", "Behind");
                break;
        }

        void Copy(string attribute, string field)
        {
            // Missing and empty are treated alike, so a parameter that is passed as "" leaves the
            // field unset.
            if (node[attribute] is { Length: > 0 } value)
                widget.Set(field, value);
        }
    }

    private void SetSprite(TreePart widget, string sprite, string at)
    {
        if (sprite.Length == 0)
            return;
        // The lookup takes the full name, with its atlas and ending, so it has to come before the
        // name is cut up.
        if (look.FindSprite(sprite) is null)
        {
            reader.Mistake(at, $"unknown sprite \"{sprite}\"");
            return;
        }

        // Without a slash the index is -1: the atlas is then "frames", and slash + 1 = 0 takes the
        // whole name. "icons/gold+0" gives "Atlas/icons" and "gold", while another ending, such as
        // "+2", stays in the name.
        var slash = sprite.IndexOf('/');
        widget.Set("Atlas", "Atlas/" + (slash < 0 ? "frames" : sprite[..slash]));
        var name = sprite[(slash + 1)..];
        widget.Set("SpriteName", name.EndsWith("+0", StringComparison.Ordinal) ? name[..^2] : name);
    }

    private void FillLabel(TreePart widget, Node node)
    {
        var style = LabelText.Style(node, look);
        widget.Set("Face", style.Face);
        widget.Set("FontSize", Text(style.Font));
        widget.Set("Align", AlignOf(node).ToString());
        widget.Set("Text", LabelText.English(node, look));
        if (texts.KeyOf(node) is { } key)
            widget.Set("Key", key);
        if (LabelText.IsGilded(style))
        {
            widget.Set("HasGradient", "yes");
            widget.Set("GradientTop", "FFF8E2");
            widget.Set("GradientBottom", "E9B44F");
        }

        if (node["lines"] is { } lines)
            widget.Set("MaxLines", lines);
        if (node["outline"] == "yes")
            widget.Set("HasOutline", "yes");
        if (node["spacing"] is { } spacing)
            widget.Set("Spacing", spacing);

        // A width of its own is kept, and the text wraps in it. Else the text takes what it needs, up to the room there was.
        var hasWidth = node["width"] is not null || (node["x"] is not null && node["right"] is not null);
        widget.Set("Overflow", node["overflow"] ?? (hasWidth ? "Height" : "Free"));
        // The limit is never below the arranged width, even where the label reaches past its
        // parent's edge and RoomOf comes out smaller.
        if (!hasWidth && node["overflow"] is null && node.Parent is not null)
            Set(widget, "MaxWidth", Math.Max(node.Size.X, RoomOf(node, node.Parent)));
    }

    /// <summary>How wide a text may become, in whatever language, from the edge or middle that it keeps to.</summary>
    private static float RoomOf(Node label, Node parent)
    {
        // The label may take up all the width that its table leaves free. A label of 50 in a table
        // of 120 within 300 gets 300 - 120 + 50 = 230.
        if (parent.Kind == "Table" && parent.Parent is { } around)
            return around.Size.X - parent.Size.X + label.Size.X;
        var (before, after) = (label.Start.X, parent.Size.X - label.Start.X - label.Size.X);
        // The switch is worked out before the sum. In a parent of 200, a label of 60 that starts
        // at 20 has 20 before it and 120 after: aligned left it may reach 180, aligned right 80,
        // and centred 60 + 2 * 20 = 100. One that is aligned left but placed by "right" alone is
        // held at its right end, so it gets the room before it.
        return label.Size.X + AlignOf(label) switch
        {
            TextAlign.Right => before,
            TextAlign.Centre => 2 * Math.Min(before, after),
            _ when label["x"] is null && label["right"] is not null => before,
            _ => after,
        };
    }

    // ---- Values ----

    private TreeValue Value(Node owner, string value, string at, Scope scope)
    {
        // Without an "@" the value stays one text, semicolons included. It is split only when
        // there may be a reference in it.
        if (!value.Contains('@'))
            return new TreeValue.Text(value);
        var items = value.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var found = new List<TreeValue>();
        foreach (var item in items)
        {
            if (!item.StartsWith('@'))
                found.Add(new TreeValue.Text(item));
            else if (Find(owner, item, scope) is { } target)
                found.Add(new TreeValue.Reference(numbers[target]));
            else
                reader.Mistake(at, $"there is nothing at \"{item}\"");
        }

        return found.Count == 1 ? found[0] : new TreeValue.List(found);
    }

    /// <summary>"@Box/Icon" from the object itself, "@/Title" from the top of the file that says so.</summary>
    private Node? Find(Node owner, string reference, Scope scope)
    {
        var path = reference.TrimStart('@');
        // Where the scope holds no root, the search starts from the top of the owner's whole tree.
        var from = path.StartsWith('/') ? scope.Instance.Root ?? Top(owner) : owner;
        return from.Find(path) is { } found && numbers.ContainsKey(found) ? found : null;
    }

    private static Node Top(Node node) => node.Parent is null ? node : Top(node.Parent);

    private static void Set(TreePart part, string field, float value) => part.Set(field, Text(value));

    private static string Text(params ReadOnlySpan<float> numbers)
    {
        var words = new string[numbers.Length];
        // Three decimals are enough for places and sizes and drop the noise of float sums:
        // 33.333332 is written as 33.333.
        for (var i = 0; i < words.Length; i++)
            words[i] = NumberText.Of(MathF.Round(numbers[i], 3));
        return string.Join(' ', words);
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
