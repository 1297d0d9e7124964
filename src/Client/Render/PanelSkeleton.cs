/*
 * Turns the public fields of a panel class into the first draft of its window template, printed to
 * standard output. Write looks the class up by name and checks it, and Of reads its fields by
 * reflection and adds one line of markup for each field type it knows. NameOf gives the child's
 * name and InWords the caption, so both follow from the field's name alone. Nothing is kept
 * between calls.
 */
using System.Globalization;
using System.Reflection;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Begins a panel's template from its class: a window with a part for each field. client --skeleton CLASS</summary>
public static class PanelSkeleton
{
    private const int Inset = 32;
    private const int FirstRow = 88;

    /// <summary>What a field's widget is written as; {0} is its name, {1} the name in words.</summary>
    private static readonly Dictionary<Type, string> Parts = new()
    {
        [typeof(GUISingleButton)] = """<Button name="{0}" kind="secondary" en="{1}" zh="" """,
        [typeof(GUISingleLabel)] = """<Label name="{0}" sample="{1}" style="Text" is="GUISingleLabel" """,
        [typeof(GUISingleSprite)] = """<Sprite name="{0}" sprite="icons/gem" size="48" is="GUISingleSprite" """,
        [typeof(GUISingleInput)] = """<Field name="{0}" hint.en="{1}" hint.zh="" """,
        [typeof(GUISingleSlider)] = """<Volume name="{0}" is="GUISingleSlider" """,
        [typeof(GUISingleProgressBar)] = """<Progress name="{0}" """,
        [typeof(GUISingleCheckBox)] = """<CheckBox name="{0}" en="{1}" zh="" """,
        [typeof(GUISinglePopupList)] = """<DropDown name="{0}" """,
        [typeof(GUISingleSpriteGroup)] = """<Stars name="{0}" """,
    };

    /// <summary>What every window brings along.</summary>
    private static readonly string[] OfWindows = ["Title", "CloseBtn"];

    /// <summary>
    /// The result serves as exit code: 0 after printing, 1 with a message on the error stream.
    /// GUIBase itself is refused too, since a class is not its own subclass.
    /// </summary>
    public static int Write(string className)
    {
        if (ComponentTypes.Find(className) is not { } type || !type.IsSubclassOf(typeof(GUIBase)))
        {
            Console.Error.WriteLine($"There is no panel class \"{className}\"");
            return 1;
        }

        Console.WriteLine(Of(type));
        return 0;
    }

    public static string Of(Type panel)
    {
        // Splits the fields in two: under true those named Title or CloseBtn, under false the
        // rest. A key without fields gives an empty sequence, so neither side needs a check.
        var fields = panel.GetFields(BindingFlags.Instance | BindingFlags.Public).ToLookup(f => OfWindows.Contains(NameOf(f)));
        var lines = new List<string> { $"""<Window is="{panel.Name}" title.en="{InWords(panel.Name)}" title.zh="">""" };
        if (fields[true].Any(f => f.FieldType == typeof(GUISingleLabel)))
            lines.Add("""  <Set path="Title" is="GUISingleLabel" />""");
        // Kept as text because only the first part has an absolute row; after it, y becomes the
        // relative "+8".
        var y = FirstRow.ToString(CultureInfo.InvariantCulture);
        foreach (var field in fields[false])
        {
            var name = NameOf(field);
            // Ends in " />", exactly three characters. Tabs and List cut them off with [..^3] and
            // write their own ">", because they have children; a change to this ending must keep
            // that length.
            var place = $"""x="{Inset}" y="{y}" />""";
            var count = lines.Count;
            if (field.FieldType == typeof(GUISingleCheckBoxGroup))
                lines.Add($"""  <Tabs name="{name}" {place[..^3]}><Tab name="One" en="One" zh="" on="yes" /><Tab name="Two" en="Two" zh="" /></Tabs>""");
            else if (field.FieldType == typeof(GUISingleMultList))
                lines.Add($"""  <List name="{name}" row="928 80" size="928 168" {place[..^3]}><ListRow name="A" is="GUISingleItemList" x="0" y="0" width="928" /></List>""");
            else if (Parts.TryGetValue(field.FieldType, out var part))
                lines.Add("  " + string.Format(CultureInfo.InvariantCulture, part, name, InWords(name)) + place);
            else if (field.FieldType.IsSubclassOf(typeof(GUIComponentBase)))
                lines.Add($"""  <Object name="{name}" size="160 56" is="{field.FieldType.Name}" {place}""");
            // A field of a type that no branch knows adds no line, so the next part still takes
            // the first row if none came before.
            if (lines.Count > count)
                y = "+8";
        }

        return string.Join('\n', [.. lines, "</Window>"]);
    }

    /// <summary>The child that a field finds.</summary>
    private static string NameOf(FieldInfo field) => char.ToUpperInvariant(field.Name[0]) + field.Name[1..];

    /// <summary>"BackBtn" as "Back".</summary>
    private static string InWords(string name)
    {
        name = name.StartsWith("UI", StringComparison.Ordinal) ? name[2..] : name;
        // A capital begins a new word only after a character that is no capital: "UIHeroListPanel"
        // loses "UI", becomes "Hero list panel" and ends as "Hero list", while "HPBar" stays
        // whole.
        var words = string.Concat(name.Select((c, i) =>
            i > 0 && char.IsUpper(c) && !char.IsUpper(name[i - 1]) ? " " + char.ToLowerInvariant(c) : c.ToString()));
        return words.Replace(" btn", "", StringComparison.Ordinal).Replace(" panel", "", StringComparison.Ordinal);
    }
}
