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

    /// <summary>Every window brings it.</summary>
    private const string OwnButton = "CloseBtn";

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
        var lines = new List<string> { $"""<Window is="{panel.Name}" title.en="{InWords(panel.Name)}" title.zh="">""" };
        foreach (var field in panel.GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            var name = char.ToUpperInvariant(field.Name[0]) + field.Name[1..];
            if (name == OwnButton)
                continue;
            var place = $"""x="{Inset}" y="{(lines.Count == 1 ? FirstRow.ToString(CultureInfo.InvariantCulture) : "+8")}" />""";
            if (field.FieldType == typeof(GUISingleCheckBoxGroup))
                lines.Add($"""  <Tabs name="{name}" {place[..^3]}><Tab en="One" zh="" on="yes" /><Tab en="Two" zh="" /></Tabs>""");
            else if (Parts.TryGetValue(field.FieldType, out var part))
                lines.Add("  " + string.Format(CultureInfo.InvariantCulture, part, name, InWords(name)) + place);
            else if (field.FieldType.IsSubclassOf(typeof(GUIComponentBase)))
                lines.Add($"""  <Object name="{name}" size="160 56" is="{field.FieldType.Name}" {place}""");
        }

        return string.Join('\n', [.. lines, "</Window>"]);
    }

    /// <summary>"BackBtn" as "Back".</summary>
    private static string InWords(string name)
    {
        name = name.StartsWith("UI", StringComparison.Ordinal) ? name[2..] : name;
        var words = string.Concat(name.Select((c, i) => i > 0 && char.IsUpper(c) && !char.IsUpper(name[i - 1]) ? " " + char.ToLowerInvariant(c) : c.ToString()));
        return words.Replace(" btn", "", StringComparison.Ordinal).Replace(" panel", "", StringComparison.Ordinal);
    }
}
