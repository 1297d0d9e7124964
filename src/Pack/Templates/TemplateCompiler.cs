using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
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
    private const string BoundList = "ItemsBinding";

    private readonly Dictionary<Node, int> numbers = [];
    private readonly Dictionary<Node, int> depths = [];

    /// <summary>How deep in their panel the rows of bound lists begin.</summary>
    private readonly Dictionary<Node, int> rowDepths = [];

    public TreeNode Compile(Node root)
    {
        foreach (var node in root.All())
            numbers.Add(node, numbers.Count);
        var (depth, panel) = (0, 0);
        CountDepths(root, 0, ref depth, ref panel);
        return Object(root, null);
    }

    /// <summary>Siblings draw in file order, children over parents; "depth" lifts or lowers an object with all below it.</summary>
    private void CountDepths(Node node, int panelStart, ref int depth, ref int panel)
    {
        var children = node.Children.OrderBy(c => int.Parse(c["depth"] ?? "0")).ToList();
        var below = children.TakeWhile(c => int.Parse(c["depth"] ?? "0") < 0).ToList();
        foreach (var child in below)
            CountDepths(child, panelStart, ref depth, ref panel);
        depths[node] = IsPanel(node) ? panel++ : depth++;
        if (IsPanel(node))
            panelStart = depth;
        if (node.Parts.Exists(p => p.Class == BoundList))
        {
            rowDepths[node] = Math.Max(0, depth - 1 - panelStart);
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
        var place = parent is null ? Vector2.Zero : node.Start + origin - Origin(parent);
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
            return node.Children.Find(c => c.IsActive) is { } first
                ? first.Start + first.Size * Share(PivotOf(first))
                : Arranger.Cell(node) / 2;
        }

        return node.Size * Share(PivotOf(node));
    }

    private static Vector2 Share(Pivot pivot) => new((int)pivot % 3 / 2f, (int)pivot / 3 / 2f);

    /// <summary>Labels and tables keep to the edge that they are placed at; all else counts from its middle.</summary>
    private static Pivot PivotOf(Node node)
    {
        if (node["pivot"] is { } given)
            return Enum.Parse<Pivot>(given);
        if (node.Kind is not ("Label" or "Table"))
            return Pivot.Centre;
        var across = AlignOf(node) switch { TextAlign.Left => 0, TextAlign.Right => 2, _ => 1 };
        var down = node["height"] is not null ? 1 : node["y"] is not null && node["bottom"] is null ? 0 : node["bottom"] is not null && node["y"] is null ? 2 : 1;
        return (Pivot)(down * 3 + across);
    }

    private static TextAlign AlignOf(Node node) => node["align"] is { } align ? Enum.Parse<TextAlign>(align)
        : node["x"] is null && node["right"] is not null ? TextAlign.Right
        : node["x"] is null ? TextAlign.Centre
        : TextAlign.Left;

    // ---- Components ----

    private IEnumerable<TreePart> OwnParts(Node node, Vector2 origin)
    {
        if (IsPanel(node))
            yield return PanelPart(node, origin);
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

        if (node.Kind is "Meter" or "Slider" or "ScrollBar")
        {
            var track = new TreePart("Widget");
            Set(track, "Width", node.Size.X);
            Set(track, "Height", node.Size.Y);
            track.Set("Depth", Text(depths[node]));
            yield return track;
        }

        yield return Control(node, node.Kind, name => node[name], node.At, Scope.Empty);

        // Rows take the drags of a list; a text alone has none.
        if (node.Kind == "Scroll" && node.All().Any(n => n.Kind == "Label") && !node.All().Any(n => n.Parts.Exists(p => p.Class == "Hit")))
            yield return new TreePart("HitArea");
    }

    private TreePart PanelPart(Node node, Vector2 origin)
    {
        var panel = new TreePart("Panel");
        var centre = node.Size / 2 - origin;
        panel.Set("Region", Text(centre.X, -centre.Y, node.Size.X, node.Size.Y));
        panel.Set("Depth", Text(depths[node]));
        if (node["alpha"] is { } alpha)
            panel.Set("Alpha", alpha);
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
            if (node[attribute] is { Length: > 0 } value)
                widget.Set(field, value);
        }
    }

    private void SetSprite(TreePart widget, string sprite, string at)
    {
        if (sprite.Length == 0)
            return;
        if (look.FindSprite(sprite) is null)
        {
            reader.Mistake(at, $"unknown sprite \"{sprite}\"");
            return;
        }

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
        if (!hasWidth && node["overflow"] is null && node.Parent is not null)
            Set(widget, "MaxWidth", Math.Max(node.Size.X, RoomOf(node, node.Parent)));
    }

    /// <summary>How wide a text may become, in whatever language, from the edge or middle that it keeps to.</summary>
    private static float RoomOf(Node label, Node parent)
    {
        if (parent.Kind == "Table" && parent.Parent is { } around)
            return around.Size.X - parent.Size.X + label.Size.X;
        var (before, after) = (label.Start.X, parent.Size.X - label.Start.X - label.Size.X);
        return label.Size.X + AlignOf(label) switch
        {
            TextAlign.Right => before,
            TextAlign.Centre => 2 * Math.Min(before, after),
            _ when label["x"] is null && label["right"] is not null => before,
            _ => after,
        };
    }

    /// <summary>Components that answer the player or lay out others, by the attributes of their element.</summary>
    private TreePart Control(Node owner, string kind, Func<string, string?> given, string at, Scope scope)
    {
        var part = new TreePart(kind switch { "Input" => "TextInput", "Meter" => "Slider", "Scroll" => "ScrollView", "Wrap" => "WrapList", _ => kind });
        switch (kind)
        {
            case "Input":
                Copy("label", "Label");
                Copy("hint", "Hint");
                Copy("limit", "Limit");
                Copy("secret", "IsSecret");
                break;
            case "Meter" or "Slider" or "ScrollBar":
                Copy("value", "Value");
                Copy("steps", "Steps");
                Copy("fore", "Fore");
                Copy("thumb", "Thumb");
                if (kind == "ScrollBar" && given("from") is null && owner.Size.Y > owner.Size.X)
                    part.Set("From", "Top");
                Copy("from", "From");
                if (kind == "Meter")
                    part.Set("IsReadOnly", "yes");
                break;
            case "Toggle":
                Copy("on", "IsOn");
                Copy("mark", "Mark");
                Copy("group", "Group");
                break;
            case "Scroll":
                var move = given("move") ?? "Vertical";
                part.Set("movement", move == "Both" ? "Unrestricted" : move);
                if (given("drag") is "Momentum" or "None")
                    part.Set("dragEffect", given("drag")!);
                Copy("bar", move == "Horizontal" ? "horizontalScrollBar" : "verticalScrollBar");
                Copy("start", "contentPivot");
                Copy("fit", "disableDragIfFits");
                break;
            case "Grid":
                var cell = Arranger.Cell(owner);
                Set(part, "CellWidth", cell.X);
                Set(part, "CellHeight", cell.Y);
                Copy("line", "Line");
                Copy("sort", "SortsByName");
                if (given("direction") == "Vertical")
                    part.Set("IsVertical", "yes");
                if (given("hidden") == "yes")
                    part.Set("SkipsHidden", "no");
                if (given("pivot") is { } pivot)
                {
                    part.Set("Pivot", pivot);
                    part.Set("Room", Text(MathF.Floor(owner.Size.X / cell.X), MathF.Floor(owner.Size.Y / cell.Y)));
                }

                break;
            case "Table":
                Copy("columns", "Columns");
                var gap = Arranger.Pair(given("gap"), 8);
                part.Set("Gap", Text(gap.X, gap.Y));
                part.Set("Pivot", PivotOf(owner).ToString());
                break;
            case "Wrap":
                Copy("item", "ItemSize");
                break;
        }

        return part;

        void Copy(string attribute, string field)
        {
            if (given(attribute) is { Length: > 0 } value)
                part.Set(field, Value(owner, value, at, scope));
        }
    }

    private IEnumerable<TreePart> Parts(Node owner, Part part, Vector3 place)
    {
        switch (part.Class)
        {
            case "Hit":
                yield return Hit(owner, part);
                break;
            case "Fade" or "Move" or "Turn" or "Grow":
                yield return Tween(part, place);
                break;
            case "Anchor":
                // Belongs to the widget, which may be there already.
                yield return Anchor(owner, part);
                break;
            case "Frames":
                yield return Renamed("FrameAnimation", ("prefix", "Prefix"), ("rate", "Rate"), ("repeat", "Repeat"));
                break;
            case "Drag":
                yield return Renamed("DragForwarder", ("view", "scrollView"));
                break;
            case "Press":
                yield return Renamed("Button", ("hover", "HoverSprite"), ("pressed", "PressedSprite"), ("disabled", "DisabledSprite"), ("target", "Target"));
                break;
            case "Sound":
                yield return Renamed("ClickSound", ("clip", "Clip"));
                break;
            case var kind when TemplateReader.IsWidget(kind):
                yield return Control(owner, kind, name => part.Fields.GetValueOrDefault(name), part.At, part.Scope);
                break;
            case BoundList:
                var list = Plain(owner, part);
                list.Set("Depth", Text(rowDepths[owner]));
                yield return list;
                break;
            default:
                yield return Plain(owner, part);
                break;
        }

        TreePart Renamed(string className, params ReadOnlySpan<(string From, string To)> fields)
        {
            var made = new TreePart(className);
            foreach (var (from, to) in fields)
            {
                if (part.Fields.GetValueOrDefault(from) is { Length: > 0 } value)
                    made.Set(to, Value(owner, value, part.At, part.Scope));
            }

            return made;
        }
    }

    private TreePart Hit(Node owner, Part part)
    {
        var hit = new TreePart("HitArea");
        hit.Set("Depth", Text(depths[owner]));
        if (part.Fields.GetValueOrDefault("grow") is { } grow)
            hit.Set("Grow", grow);
        if (part.Fields.GetValueOrDefault("size") is null && owner.Kind is "Sprite" or "Label" or "Picture" or "Slider" or "Meter" or "ScrollBar")
            return hit;

        var more = new Vector2(2 * Arranger.Number(part.Fields.GetValueOrDefault("grow") ?? "0"));
        var size = part.Fields.GetValueOrDefault("size") is { } given ? Arranger.Pair(given, 0) : owner.Size + more;
        var centre = owner.Size / 2 - Origin(owner) + Arranger.Pair(part.Fields.GetValueOrDefault("centre"), 0);
        hit.Set("FitsWidget", "no");
        hit.Set("Size", Text(size.X, size.Y));
        hit.Set("Centre", Text(centre.X, -centre.Y));
        return hit;
    }

    private TreePart Tween(Part part, Vector3 place)
    {
        var tween = new TreePart(part.Class + "Tween");
        foreach (var (name, value) in part.Fields)
        {
            switch (name)
            {
                case "from" or "to":
                    var field = name == "from" ? "From" : "To";
                    if (part.Class == "Fade")
                        tween.Set(field, value);
                    else if (part.Class == "Turn")
                        tween.Set(field, value.Contains(' ') ? value : $"0 0 {value}");
                    else if (part.Class == "Move" && Arranger.Pair(value, 0) is var way)
                        tween.Set(field, Text(place.X + way.X, place.Y - way.Y, 0));
                    else if (Arranger.Pair(value, 1) is var scale)
                        tween.Set(field, Text(scale.X, scale.Y, 1));
                    break;
                case "play":
                    tween.Set("Enabled", value == "Call" ? "no" : "yes");
                    break;
                default:
                    tween.Set(char.ToUpperInvariant(name[0]) + name[1..], value);
                    break;
            }
        }

        return tween;
    }

    private TreePart Anchor(Node owner, Part part)
    {
        var anchor = new TreePart("Anchor");
        foreach (var (name, value) in part.Fields)
        {
            if (name == "update")
            {
                anchor.Set("Update", value);
                continue;
            }

            if (AnchorText().Match(value) is not { Success: true } match || Find(owner, match.Groups["path"].Value, part.Scope) is not { } target)
            {
                reader.Mistake(part.At, $"Anchor.{name}: there is nothing at \"{value}\"");
                continue;
            }

            // Templates count downwards from the upper edge, the engine upwards from the lower one.
            var (share, offset) = (Arranger.Number(match.Groups["share"].Value) / 100, Arranger.Number(match.Groups["offset"] is { Length: > 0 } o ? o.Value : "0"));
            var isUpright = name is "top" or "bottom";
            var side = new TreePart("AnchorSide");
            side.Set("target", new TreeValue.Reference(numbers[target]));
            Set(side, "share", isUpright ? 1 - share : share);
            Set(side, "offset", isUpright ? -offset : offset);
            anchor.Set(char.ToUpperInvariant(name[0]) + name[1..], new TreeValue.Class(side));
        }

        return anchor;
    }

    private TreePart Plain(Node owner, Part part)
    {
        var made = new TreePart(part.Class);
        foreach (var (field, value) in part.Fields)
            made.Set(field, Value(owner, value, part.At, part.Scope));
        foreach (var inner in part.Inner)
        {
            var isList = inner.Inner.Count > 0 && inner.Fields.Count == 0 && inner.Inner.All(i => i.Class == "Item");
            made.Set(inner.Class, isList
                ? new TreeValue.List([.. inner.Inner.Select(i => (TreeValue)new TreeValue.Class(Plain(owner, i)))])
                : new TreeValue.Class(Plain(owner, inner)));
        }

        return made;
    }

    private TreePart Notice(Node owner, string name, string value)
    {
        var call = new TreePart("NoticeCall");
        if (NoticeText().Match(value) is not { Success: true } match)
        {
            reader.Mistake(owner.At, $"{name} calls Class.Operation, not \"{value}\"");
            return call;
        }

        call.Set("Notice", name[2..]);
        call.Set("Class", match.Groups["class"].Value);
        call.Set("Operation", match.Groups["operation"].Value);
        if (match.Groups["argument"] is { Success: true, Length: > 0 } argument)
            call.Set("Argument", argument.Value.Trim('\''));
        if (match.Groups["path"].Success)
            call.Set("Place", Value(owner, match.Groups["path"].Value, owner.At, Scope.Empty));
        return call;
    }

    // ---- Values ----

    private TreeValue Value(Node owner, string value, string at, Scope scope)
    {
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
        var from = path.StartsWith('/') ? scope.Instance.Root ?? Top(owner) : owner;
        return from.Find(path) is { } found && numbers.ContainsKey(found) ? found : null;
    }

    private static Node Top(Node node) => node.Parent is null ? node : Top(node.Parent);

    private static void Set(TreePart part, string field, float value) => part.Set(field, Text(value));

    private static string Text(params ReadOnlySpan<float> numbers)
    {
        var words = new string[numbers.Length];
        for (var i = 0; i < words.Length; i++)
            words[i] = NumberText.Of(MathF.Round(numbers[i], 3));
        return string.Join(' ', words);
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    [GeneratedRegex(@"^@(?<path>\S*) (?<share>\d+)%(?<offset>[+-]\d+)?$")]
    private static partial Regex AnchorText();

    [GeneratedRegex(@"^((?<path>@[^:]*):)?(?<class>\w+)\.(?<operation>\w+)(\((?<argument>[^,)]*)\))?$")]
    private static partial Regex NoticeText();
}
