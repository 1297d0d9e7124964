/*
 * Turns what a template hangs on an object into the tree parts that are packed. Parts picks a
 * maker by the class of the part: Control for widgets, Hit, Tween and Anchor where numbers must be
 * worked out, Renamed where only field names differ, and Plain for the rest. Notice makes the
 * calls that answer an object's events. The makers read sizes that the Arranger has set, and look
 * up depths and object numbers by node, so arranging and numbering must come first. Heights change
 * sign on the way, because templates count downwards and the engine upwards.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Pack;

// What belongs to an object beside its widget: components with their fields, and the notices that they call.
internal sealed partial class TemplateCompiler
{
    /// <summary>Components that answer the player or lay out others, by the attributes of their element.</summary>
    private TreePart Control(Node owner, string kind, Func<string, string?> given, string at, Scope scope)
    {
        // Kinds that are not listed keep their own name as the class.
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
                // A bar without "from" that is taller than wide, such as 12 by 300, starts at the
                // top; a "from" that is given is copied below instead.
                if (kind == "ScrollBar" && given("from") is null && owner.Size.Y > owner.Size.X)
                    part.Set("From", "Top");
                Copy("from", "From");
                // Meter and Slider both become a Slider; this field is what tells them apart.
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
                // With "Both" the bar goes to the vertical field, since only "Horizontal" picks
                // the other.
                Copy("bar", move == "Horizontal" ? "horizontalScrollBar" : "verticalScrollBar");
                Copy("start", "contentPivot");
                Copy("fit", "disableDragIfFits");
                break;
            case "Grid":
                // The Arranger placed the children by this same cell, so the packed grid agrees
                // with the layout. For a Grid, "100 60" is width and height, one number makes a
                // square, and none gives 80 by 80.
                var cell = Arranger.Cell(owner);
                Set(part, "CellWidth", cell.X);
                Set(part, "CellHeight", cell.Y);
                Copy("line", "Line");
                Copy("sort", "SortsByName");
                if (given("direction") == "Vertical")
                    part.Set("IsVertical", "yes");
                // The counterpart of Arranger.PutInCells, which lets inactive children keep a cell
                // when "hidden" is "yes".
                if (given("hidden") == "yes")
                    part.Set("SkipsHidden", "no");
                if (given("pivot") is { } pivot)
                {
                    part.Set("Pivot", pivot);
                    // The whole cells that fit across and down: an owner of 330 by 200 with cells
                    // of 100 by 80 has room for 3 and 2.
                    part.Set("Room", Text(MathF.Floor(owner.Size.X / cell.X), MathF.Floor(owner.Size.Y / cell.Y)));
                }

                break;
            case "Table":
                Copy("columns", "Columns");
                // The gap is written even when none is given, with the same 8 that the Arranger
                // reckons with.
                var gap = Arranger.Pair(given("gap"), 8);
                part.Set("Gap", Text(gap.X, gap.Y));
                part.Set("Pivot", PivotOf(owner).ToString());
                break;
            case "Wrap":
                Copy("item", "ItemSize");
                break;
        }

        return part;

        // A missing or empty attribute leaves the field unset; anything else goes through Value,
        // with the owner and scope it was written in.
        void Copy(string attribute, string field)
        {
            if (given(attribute) is { Length: > 0 } value)
                part.Set(field, Value(owner, value, at, scope));
        }
    }

    /// <summary>
    /// Each part yields one tree part, made only when the caller walks the result, so mistakes in
    /// it are reported then too.
    /// </summary>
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
            // A widget's element used as a component: its fields take the place of the attributes.
            // The cases above go first if a name fits both.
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

        // Only the listed fields are passed on, under the component's own names; empty ones are
        // left out.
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
        var below = new Vector2(0, Arranger.Number(part.Fields.GetValueOrDefault("below") ?? "0"));
        // Without a size or "below", these widgets need no area worked out, so depth and "grow"
        // are enough.
        if (part.Fields.GetValueOrDefault("size") is null && below == default && owner.Kind is "Sprite" or "Label" or "Picture" or "Slider" or "Meter" or "ScrollBar")
            return hit;

        // Growth counts on both sides, hence twice. An owner of 100 by 40 with "grow" 5 and
        // "below" 20 gets 110 by 70; a given size is taken as it is.
        var more = new Vector2(2 * Arranger.Number(part.Fields.GetValueOrDefault("grow") ?? "0"));
        var size = part.Fields.GetValueOrDefault("size") is { } given ? Arranger.Pair(given, 0) : owner.Size + more + below;
        // Measured from the owner's origin. Room added below moves the middle down by half of it,
        // so the upper edge stays where it was; the sign of the height turns when it is written.
        var centre = owner.Size / 2 - Origin(owner) + Arranger.Pair(part.Fields.GetValueOrDefault("centre"), 0) + below / 2;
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
                // Fade takes the value as it stands, and Turn reads a single number as a turn
                // about the last axis: "90" becomes "0 0 90". Move counts from the object's place,
                // so "0 20" at (40, -30) gives (40, -50). For Grow, one number scales both ways.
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
                    // "Call" leaves the tween switched off; any other word switches it on.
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

            // A side that cannot be read or finds no object is reported and left out, while the
            // other sides are still made.
            if (AnchorText().Match(value) is not { Success: true } match || Find(owner, match.Groups["path"].Value, part.Scope) is not { } target)
            {
                reader.Mistake(part.At, $"Anchor.{name}: there is nothing at \"{value}\"");
                continue;
            }

            // Templates count downwards from the upper edge, the engine upwards from the lower one.
            var (share, offset) = (Arranger.Number(match.Groups["share"].Value) / 100, Arranger.Number(match.Groups["offset"] is { Length: > 0 } o ? o.Value : "0"));
            // Upright sides are turned over: "@.. 25%+8" on "top" becomes share 0.75 and offset
            // -8, while on "left" it stays 0.25 and 8.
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
            // An element without fields that holds nothing but Item elements, at least one, is a
            // list; an empty element becomes a class.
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
        // "@../Panel:Shop.Open('3')" gives the place "@../Panel", class Shop, operation Open and
        // argument 3, without its quotes. A value that does not fit is reported, and the caller
        // gets a call with no fields set.
        if (NoticeText().Match(value) is not { Success: true } match)
        {
            reader.Mistake(owner.At, $"{name} calls Class.Operation, not \"{value}\"");
            return call;
        }

        // Drops the first two letters, so "onClick" becomes "Click".
        call.Set("Notice", name[2..]);
        call.Set("Class", match.Groups["class"].Value);
        call.Set("Operation", match.Groups["operation"].Value);
        if (match.Groups["argument"] is { Success: true, Length: > 0 } argument)
            call.Set("Argument", argument.Value.Trim('\''));
        if (match.Groups["path"].Success)
            call.Set("Place", Value(owner, match.Groups["path"].Value, owner.At, Scope.Empty));
        return call;
    }

    /// <summary>
    /// Share and offset are whole numbers, and the offset needs its sign. The Arranger writes this
    /// form too, when it ties an object to the label before it.
    /// </summary>
    [GeneratedRegex(@"^@(?<path>\S*) (?<share>\d+)%(?<offset>[+-]\d+)?$")]
    private static partial Regex AnchorText();

    /// <summary>
    /// Place and argument may be missing. The place ends at the first colon, and the argument can
    /// hold neither a comma nor a closing bracket.
    /// </summary>
    [GeneratedRegex(@"^((?<path>@[^:]*):)?(?<class>\w+)\.(?<operation>\w+)(\((?<argument>[^,)]*)\))?$")]
    private static partial Regex NoticeText();
}
