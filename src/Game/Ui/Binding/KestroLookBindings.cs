using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows and hides what lies directly below its object, or all of it.</summary>
public sealed class KestroActivateChildrenBinding : BoolBinding
{
    public bool m_Visible = true;
    public bool _recursive;

    public bool Visible => m_Visible;

    public static void SetActive(SceneObject obj, bool visible, bool recursive)
    {
        foreach (var child in obj.Children.ToArray())
        {
            child.Active = visible;
            if (recursive)
                SetActive(child, visible, recursive);
        }
    }

    protected override void ApplyNewValue(bool value)
    {
        m_Visible = value;
        SetActive(Object, value, _recursive);
    }
}

/// <summary>A visibility that a hidden panel can switch off.</summary>
public sealed class KestroVisibilityBindingExt : VisibilityBinding
{
    private bool _disabled;

    /// <summary>Hides everything at once. Switched on again, it shows with the next walk or value.</summary>
    public void SetDisabled(bool disabled)
    {
        _disabled = disabled;
        if (_disabled)
            VisibilityWalk.Run(Object, false);
    }
}

/// <summary>The part of an object's place that a binding sets: position, angles or scale.</summary>
public enum Target { Px = 0, Py = 1, Pz = 2, Rx = 3, Ry = 4, Rz = 5, Sx = 6, Sy = 7, Sz = 8 }

/// <summary>Sets one part of the object's place to a number.</summary>
public sealed class KestroTransformValueBinding : NumberBinding
{
    public Target target;

    protected override void ApplyNewValue(double value) => PlacePart.Set(Object, target, (float)value);
}

/// <summary>Sets one part of the object's place to one of two numbers.</summary>
public sealed class KestroTransformVariantBinding : BoolBinding
{
    public Target target;
    public float falseValue;
    public float trueValue;

    protected override void ApplyNewValue(bool value) => PlacePart.Set(Object, target, value ? trueValue : falseValue);
}

/// <summary>Keeps the fading of a panel and a number in step, both ways.</summary>
public sealed class KestroPanelAlphaBinding : ShareBinding
{
    private Panel? m_Panel;

    protected override double GetValue() => Own is { } panel ? panel.Alpha : 1;

    protected override void SetValue(double value)
    {
        if (Own is { } panel)
            panel.Alpha = (float)value;
    }

    private Panel? Own
    {
        get
        {
            if (m_Panel == null)
                m_Panel = GetComponent<Panel>();
            return m_Panel;
        }
    }
}

internal static class PlacePart
{
    public static void Set(SceneObject of, Target part, float value)
    {
        var (place, axis) = ((int)part / 3, (int)part % 3);
        if (place == 0)
            of.LocalPosition = With(of.LocalPosition, axis, value);
        else if (place == 1)
            of.LocalAngles = With(of.LocalAngles, axis, value);
        else
            of.LocalScale = With(of.LocalScale, axis, value);
    }

    private static Vector3 With(Vector3 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }
}
