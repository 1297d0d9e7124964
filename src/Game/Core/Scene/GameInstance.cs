using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps scene objects out of view until they are used again.</summary>
public static class GameInstance
{
    private const string RootName = "UIHideRoot";

    private static SceneObject? _hideRoot;

    /// <summary>A hidden object for others to rest below.</summary>
    public static SceneObject HideRoot
    {
        get
        {
            if (_hideRoot == null)
                _hideRoot = new SceneObject(RootName) { Active = false, LocalPosition = new(1000, 0, 0) };
            return _hideRoot;
        }
    }

    /// <summary>Destroys all that rests.</summary>
    public static void Clear()
    {
        if (_hideRoot == null)
            return;
        foreach (var resting in _hideRoot.Children.ToArray())
            resting.DestroyNow();
    }
}
