using System.Reflection;
using Harbour.Engine;

namespace Harbour.Game;

public abstract partial class GUIBase
{
    private static Dictionary<Type, (FieldInfo Field, string Child)[]> fieldsOfPanels = [];

    /// <summary>
    /// Gives each public field the widget of the same name, its first letter a capital: <c>backBtn</c> is the child "BackBtn".
    /// Looks at the root's children, or on request at everything below.
    /// </summary>
    protected virtual void InitComponent(bool isFindChild)
    {
        foreach (var (field, name) in FieldsOf(GetType()))
        {
            if (BrevikUtil.FindObjectRecursively(Object, name, isFindChild) is not { } child
                || child.GetComponent<GUIComponentBase>() is not { } widget)
                continue;
            cop = widget;
            if (child.GetComponent(field.FieldType) is { } fitting)
                field.SetValue(this, fitting);
            else
                GameDebug.LogError($"{widget.GetType().Name} is no {field.FieldType.Name}\n at Class {GetType().Name}\n at Variable {field.Name}",
                    DebugLevel.Message);
        }
    }

    private static (FieldInfo Field, string Child)[] FieldsOf(Type panel)
    {
        if (fieldsOfPanels.TryGetValue(panel, out var known))
            return known;
        return fieldsOfPanels[panel] = panel.GetFields(BindingFlags.Instance | BindingFlags.Public)
            .Select(f => (f, char.ToUpperInvariant(f.Name[0]) + f.Name[1..])).ToArray();
    }
}
