using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Puts scene objects in their place.</summary>
public static class GameObjectExtending
{
    /// <summary>Puts an object under another, at its origin, unturned and in its own size. Without a parent it stays.</summary>
    public static void SetObjParent(SceneObject obj, SceneObject? parent)
    {
        if (parent != null)
            obj.SetParent(parent, Keep.Nothing);
    }
}
