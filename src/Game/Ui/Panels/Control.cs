using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How a panel opens: beside others, or over the whole screen.</summary>
public enum EnumOpenUIType { HalfOrChild = 0, Fullscreen = 1 }

/// <summary>
/// Opens, shows, hides and finds panels, for all features. What a panel throws while it opens is logged and stays there.
/// </summary>
public static partial class Control
{
    /// <summary>Opens a panel beside others, which stay open.</summary>
    public static void ShowGUI(UIPanelID uikey, object?[]? uiObjParams = null) =>
        ShowGUI(uikey, EnumOpenUIType.HalfOrChild, false, uiObjParams);

    /// <summary>Shows a short message, which goes by itself.</summary>
    public static void Tip(string? text) => ShowGUI(UIPanelID.UITooltips, [text]);

    /// <summary>The same with a text of the tables.</summary>
    public static void Tip(int text) => Tip(TI18N.GetLang(text));

    /// <summary>
    /// Opens a panel. On request those open before are closed: all, or for a full-screen one the full-screen ones.
    /// </summary>
    public static void ShowGUI(UIPanelID uikey, EnumOpenUIType openType, bool isCloseAllUI, object?[]? uiObjParams)
    {
        try
        {
            if (openType == EnumOpenUIType.HalfOrChild)
                GUIManager.Instance.OpenUI(uikey, isCloseAllUI, uiObjParams);
            else
                GUIManager.Instance.OpenMutexUI(isCloseAllUI, uikey, uiObjParams);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>Opens a panel and moves it under another object.</summary>
    public static void ShowGUI(UIPanelID uikey, EnumOpenUIType openType, SceneObject? parent, bool isParent, bool isCloseAllUI,
        object?[]? uiObjParams)
    {
        ShowGUI(uikey, openType, isCloseAllUI, uiObjParams);
        if (!isParent)
            return;
        if (World.Find(uikey + "(Clone)") is { } panel)
            panel.SetParent(parent, Keep.Local);
        else
            GameDebug.LogError($"{uikey} isn't there to be moved", DebugLevel.None);
    }

    /// <summary>Opens several panels.</summary>
    public static void ShowGUI(UIPanelID[] uikeys, EnumOpenUIType openType, bool isCloseAllUI)
    {
        if (openType == EnumOpenUIType.Fullscreen)
            GUIManager.Instance.OpenMutexUI(isCloseAllUI, uikeys, []);
        else if (openType == EnumOpenUIType.HalfOrChild)
            GUIManager.Instance.OpenUI(uikeys, isCloseAllUI);
    }

    /// <summary>Closes a panel.</summary>
    public static void HideGUI(UIPanelID uiKey) => GUIManager.Instance.CloseUI(uiKey);

    /// <summary>Goes back: closes the topmost full-screen panel, or all of them.</summary>
    public static void HideGUI(bool isCloseAllUI) => GUIManager.Instance.CloseMutexUI(isCloseAllUI);

    /// <summary>Shows an open panel that was hidden.</summary>
    public static void Show(UIPanelID uikey) => GUIManager.Instance.Show(uikey);

    /// <summary>Hides an open panel without closing it.</summary>
    public static void Hide(UIPanelID uikey) => GUIManager.Instance.Hide(uikey);

    /// <summary>Makes a panel known that was created elsewhere, so that it is found and hears of replies.</summary>
    public static void AddPanleID(UIPanelID uiKey, SceneObject go) => GUIManager.Instance.AddPanleID(uiKey, go);

    public static void RemovePanleID(UIPanelID uiKey) => GUIManager.Instance.RemovePanleID(uiKey);

    public static SceneObject? GetUIObject(UIPanelID uiKey) => GUIManager.Instance.GetUIObject(uiKey);

    public static T? GetUI<T>(UIPanelID uiKey) where T : GUIBase => GUIManager.Instance.GetUI<T>(uiKey);

    public static bool HasFullScreenUIActive() => GUIManager.Instance.HasFullScreenUIActive();

    /// <summary>Makes a panel's template inside another panel; its owner destroys it.</summary>
    public static SceneObject? CreatPrefab(UIPanelID id, SceneObject? parent, object?[]? uiObjParams) =>
        GUIManager.Instance.CreatPrefab(id, parent, uiObjParams);

    public static SceneObject? CreatPrefab(string path, SceneObject? parent, object?[]? uiObjParams) =>
        GUIManager.Instance.CreatPrefab(path, parent, uiObjParams);

    /// <summary>Makes a template from a folder at a place under its parent.</summary>
    public static void CreatPrefab(string name, float a, float b, float c, SceneObject? parent, string? path) =>
        Resource.CreatPrefabs(name, parent, new Vector3(a, b, c), path);

    public static Texture? GetTexture2D(string path) => ResourceManager.Instance.GetTexture2D(path);

    public static Atlas? GetUIAtlas(string path) => ResourceManager.Instance.GetUIAtlas(path);
}
