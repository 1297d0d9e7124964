using System.Reflection;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Gives the public fields of panels and rows the widgets of the same name, their first letter a capital: <c>backBtn</c> is
/// the child "BackBtn".
/// </summary>
internal static class WidgetFields
{
    private static Dictionary<Type, (FieldInfo Field, string Child)[]> known = [];

    /// <summary>Looks at the owner's children, or on request at everything below. Returns the last widget found.</summary>
    public static GUIComponentBase? Bind(Component owner, bool isFindChild)
    {
        GUIComponentBase? last = null;
        foreach (var (field, name) in Of(owner.GetType()))
        {
            if (BrevikUtil.FindObjectRecursively(owner.Object, name, isFindChild) is not { } child
                || child.GetComponent<GUIComponentBase>() is not { } widget)
                continue;
            last = widget;
            if (child.GetComponent(field.FieldType) is { } fitting)
                field.SetValue(owner, fitting);
            else
                GameDebug.LogError($"{widget.GetType().Name} is no {field.FieldType.Name}\n at Class {owner.GetType().Name}\n at Variable {field.Name}",
                    DebugLevel.Message);
        }

        return last;
    }

    private static (FieldInfo Field, string Child)[] Of(Type type)
    {
        if (known.TryGetValue(type, out var fields))
            return fields;
        return known[type] = type.GetFields(BindingFlags.Instance | BindingFlags.Public)
            .Select(f => (f, char.ToUpperInvariant(f.Name[0]) + f.Name[1..])).ToArray();
    }
}
