using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How a panel opens: beside others, or over the whole screen.</summary>
public enum EnumOpenUIType { HalfOrChild = 0, Fullscreen = 1 }

/// <summary>Opens, shows, hides and finds panels.</summary>
public static partial class Control
{
    public static void ShowGUI(UIPanelID uikey, EnumOpenUIType openType, bool isCloseAllUI, object?[]? uiObjParams) =>
        NotYet.Built("Control.ShowGUI");

    /// <summary>Hides an open panel without closing it.</summary>
    public static void Hide(UIPanelID uikey) => NotYet.Built("Control.Hide");

    public static SceneObject? GetUIObject(UIPanelID uiKey)
    {
        NotYet.Built("Control.GetUIObject");
        return null;
    }

    public static T? GetUI<T>(UIPanelID uiKey) where T : GUIBase
    {
        NotYet.Built("Control.GetUI");
        return null;
    }
}
