using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Small functions on scene objects that every screen uses.</summary>
public static class BrevikUtil
{
    /// <summary>Moves the object by an offset.</summary>
    public static void SetLocalVector3(SceneObject trans, float x, float y, float z) =>
        trans.LocalPosition += new Vector3(x, y, z);

    /// <summary>Scales the object by factors; -1 mirrors.</summary>
    public static void ReverScale(SceneObject trans, int x, int y, int z) => trans.LocalScale *= new Vector3(x, y, z);

    /// <summary>Hides the object if it is shown, and the other way round.</summary>
    public static void ShowOrHide(SceneObject go) => go.Active = !go.Active;

    /// <summary>Shows the object exactly when the other is hidden.</summary>
    public static void ShowOrHide(SceneObject go, SceneObject g) => go.Active = !g.Active;

    /// <summary>A child by its name; on request also one further below, each child's subtree before the next child.</summary>
    public static SceneObject? FindObjectRecursively(SceneObject root, string name, bool isFindChild) =>
        isFindChild ? root.FindDeep(name) : root.Children.FirstOrDefault(child => child.Name == name);

    /// <summary>The component of the object at a path below.</summary>
    public static T? FindComponent<T>(SceneObject trans, string name) where T : Component => ComponentOf<T>(trans.Find(name));

    /// <summary>The component of the object that <see cref="FindObjectRecursively"/> finds.</summary>
    public static T? FindCtrl<T>(SceneObject root, string name, bool isFindChild) where T : Component =>
        ComponentOf<T>(FindObjectRecursively(root, name, isFindChild));

    /// <summary>The object's component, added if it has none; none without an object.</summary>
    public static T? AddComponetIfNull<T>(SceneObject? go) where T : Component => go == null ? null : go.GetOrAddComponent<T>();

    /// <summary>Makes a button work, or not: it turns grey and takes no touches.</summary>
    public static void SetBtnState(SceneObject? btn, bool isEnable)
    {
        if (btn == null)
            return;
        if (btn.GetComponent<Button>() is { } button)
            button.Enabled = isEnable;
        if (btn.GetComponent<Sprite>() is { } sprite)
            sprite.SetEnabled(isEnable);
        if (btn.GetComponent<HitArea>() is { } area)
            area.Enabled = isEnable;
    }

    private static T? ComponentOf<T>(SceneObject? at) where T : Component => at == null ? null : at.GetComponent<T>();
}
