using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Its object, and all below it, looks in a mirrored panel as it does elsewhere: a map, a stage, a picture. On a panel's own
/// root: the panel is never mirrored.
/// </summary>
public sealed class Unmirrored : Component
{
    /// <summary>Whether things below the object are shown turned round.</summary>
    internal static bool IsMirrored(SceneObject? at)
    {
        for (; at != null; at = at.Parent)
        {
            if (at.GetComponent<Unmirrored>() != null)
                return false;
            if (at.GetComponent<Panel>() is { IsMirrored: true })
                return true;
        }

        return false;
    }

    protected internal override void OnStarted()
    {
        if (!IsMirrored(Object.Parent))
            return;
        var middle = GetComponent<Widget>() is { } widget
            ? new Vector3(widget.LocalStart + new Vector2(widget.Width, widget.Height) / 2, 0) : default;
        var place = Object.ToWorld(middle);
        Object.LocalRotation = Quaternion.Concatenate(Object.LocalRotation,
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI));
        Object.Position += place - Object.ToWorld(middle);
    }
}
