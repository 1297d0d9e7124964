namespace Harbour.Engine;

/// <summary>Decides by itself whether its object is seen, whatever is shown around it.</summary>
public interface IVisibility
{
    bool IsShown { get; }
}

/// <summary>Works only while its object is seen.</summary>
public interface IWorksWhileSeen;

/// <summary>Shows and hides its object.</summary>
public class VisibilityBinding : BoolBinding, IVisibility
{
    /// <summary>What the binding last said.</summary>
    public bool IsShown { get; private set; } = true;

    protected override void ApplyNewValue(bool value)
    {
        IsShown = value;
        Object.Active = value;
        if (value)
            VisibilityWalk.Run(Object, IsShownAbove());
    }

    private bool IsShownAbove()
    {
        for (var at = Object.Parent; at != null; at = at.Parent)
        {
            if (at.GetComponent<IVisibility>() is { IsShown: false })
                return false;
        }

        return true;
    }
}

/// <summary>Switches what is seen and touched below an object. What has a visibility of its own keeps it.</summary>
public static class VisibilityWalk
{
    public static void Run(SceneObject? at, bool visible)
    {
        if (at == null)
            return;
        foreach (var component in at.Components.ToArray())
        {
            if (component is HitArea or Widget or IWorksWhileSeen or TextInput or Button)
                component.Enabled = visible;
        }

        foreach (var child in at.Children)
            Run(child, visible && child.GetComponent<IVisibility>() is not { IsShown: false });
    }
}
