using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A panel that was asked for and isn't made yet.</summary>
public sealed class UIInfoData(UIPanelID uiKey, string path, object?[]? uiObjParams)
{
    public UIPanelID UIKey { get; set; } = uiKey;

    /// <summary>Where its template lies.</summary>
    public string Path { get; set; } = path;

    public object?[]? UIObjParams { get; set; } = uiObjParams;
}

/// <summary>
/// Turns panel ids into live panels and back: knows which are open, in which order the full-screen ones came, and which
/// panel lies on top. Features reach it through <see cref="Control"/>.
/// </summary>
public sealed partial class GUIManager : Singleton<GUIManager>
{
    private const string Folder = "Prefab/UIPanel/";

    /// <summary>With what a wider or taller window shows beyond its edges.</summary>
    private static readonly Vector2 WholeScreen = new(1680, 960);

    /// <summary>Full-screen panels, the latest last. Those closed by their id may still be in it.</summary>
    private readonly List<UIPanelID> mutexUIList = [];

    /// <summary>The root object of each open panel. One that was destroyed elsewhere counts as not there.</summary>
    private readonly OrderedDictionary<UIPanelID, SceneObject> allOpenUIDic = [];

    private readonly Stack<UIInfoData> stackOpenUI = new();
    private readonly Queue<UIPanelID> cacheWillPopUI = new();
    private float lastButtonClick;

    public static string GetPrefabPathFromKey(UIPanelID uiKey) => Folder + uiKey;

    // ---- Opening ----

    public void OpenUI(UIPanelID uiKey, bool isCloseAllUI, object?[]? uiObjParams) => OpenUI(isCloseAllUI, [uiKey], uiObjParams);

    public void OpenUI(UIPanelID[] uiKey, bool isCloseAllUI) => OpenUI(isCloseAllUI, uiKey, null);

    /// <summary>Opens a full-screen panel on top of the others, or in their place.</summary>
    public void OpenMutexUI(bool isCloseOthers, UIPanelID uiKey, object?[]? uiObjParams) =>
        OpenMutexUI(isCloseOthers, [uiKey], uiObjParams);

    public void OpenMutexUI(bool isCloseOthers, UIPanelID[] uiKeys, object?[]? uiObjParams)
    {
        if (isCloseOthers)
            CloseMutex();
        foreach (var uiKey in uiKeys)
            OpenMutexUI(uiKey, uiObjParams);
    }

    private void OpenMutexUI(UIPanelID uiKey, object?[]? uiObjParams)
    {
        mutexUIList.Remove(uiKey);
        OpenUI(isCloseAll: false, [uiKey], uiObjParams);
        mutexUIList.Add(uiKey);
        Ground(GetUIObject(uiKey));
    }

    /// <summary>Nobody presses through a page what lies below it.</summary>
    private static void Ground(SceneObject? page)
    {
        if (page != null && page.GetComponent<HitArea>() == null)
            page.AddComponent<HitArea>().Resize(WholeScreen);
    }

    /// <summary>Panels that are open are shown again and take the new parameters; the others are made inside this call.</summary>
    private void OpenUI(bool isCloseAll, UIPanelID[] uiKey, object?[]? uiObjParams)
    {
        if (isCloseAll)
            CloseAllUI();
        var isMissing = false;
        foreach (var key in uiKey)
        {
            if (GetUIObject(key) == null)
            {
                allOpenUIDic.Remove(key);
                stackOpenUI.Push(new UIInfoData(key, GetPrefabPathFromKey(key), uiObjParams));
                isMissing = true;
            }
            else if (GetUI<GUIBase>(key) is { } panel)
            {
                panel.Show();
                panel.SetUIWhenOpening(uiObjParams);
            }
        }

        if (isMissing && Game.Instance is { } game)
            game.StartRoutine(AyncCallbackOpenUI());
    }

    private IEnumerator AyncCallbackOpenUI()
    {
        while (stackOpenUI.TryPop(out var request))
        {
            // Asked for twice before anything could be made: the latest request counts.
            if (GetUIObject(request.UIKey) != null)
                continue;
            if (Resources.Load<SceneObject>(request.Path) is not { } template)
                continue;
            var panel = template.Copy();
            GameObjectExtending.SetObjParent(panel, Game.UiRoot);
            allOpenUIDic[request.UIKey] = panel;
            if (panel.GetComponent<GUIBase>() is { } gui)
                gui.SetUIWhenOpening(request.UIObjParams);
        }

        yield return null;
    }

    // ---- Closing ----

    /// <summary>Closes a panel. The list of full-screen panels stays as it is.</summary>
    public void CloseUI(UIPanelID uiKey)
    {
        if (!allOpenUIDic.TryGetValue(uiKey, out var go))
            return;
        if (go == null)
        {
            allOpenUIDic.Remove(uiKey);
        }
        else if (go.GetComponent<GUIBase>() is { } panel)
        {
            panel.StateChanged += Forget;
            panel.Release();
        }
        else
        {
            allOpenUIDic.Remove(uiKey);
            go.Destroy();
        }
    }

    public void CloseAllUI()
    {
        foreach (var uiKey in allOpenUIDic.Keys.ToArray())
            CloseUI(uiKey);
        Clear();
    }

    /// <summary>The player has pressed something: a guide may wait for that.</summary>
    internal static partial void Touched(SceneObject control);

    /// <summary>Closes all full-screen panels.</summary>
    public void CloseMutex()
    {
        foreach (var uiKey in mutexUIList.ToArray())
            CloseUI(uiKey);
        mutexUIList.Clear();
    }

    /// <summary>Goes back: closes the topmost full-screen panel, or all of them and shows the city again.</summary>
    public void CloseMutexUI(bool isCloseAllUI)
    {
        if (mutexUIList.Count == 0)
            return;
        if (isCloseAllUI)
        {
            ShowOrHideModel.ShowEvent?.Invoke(true);
            CloseMutex();
            return;
        }

        CloseUI(mutexUIList[^1]);
        if (mutexUIList.Count > 0)
            mutexUIList.RemoveAt(mutexUIList.Count - 1);
    }

    /// <summary>Forgets all panels without closing them: their scene takes them along.</summary>
    public void Clear()
    {
        mutexUIList.Clear();
        allOpenUIDic.Clear();
    }

    private void Forget(object sender, EnumObjectState newState, EnumObjectState oldState)
    {
        if (newState != EnumObjectState.Closing)
            return;
        var panel = (GUIBase)sender;
        panel.StateChanged -= Forget;
        allOpenUIDic.Remove(panel.GetUIKey());
    }

    // ---- Open panels ----

    public void Show(UIPanelID uiKey)
    {
        if (GetUI<GUIBase>(uiKey) is { } panel)
            panel.Show();
    }

    /// <summary>Hides an open panel without closing it.</summary>
    public GUIBase? Hide(UIPanelID uiKey)
    {
        var panel = GetUI<GUIBase>(uiKey);
        if (panel != null)
            panel.Hide();
        return panel;
    }

    public SceneObject? GetUIObject(UIPanelID uiKey) => allOpenUIDic.GetValueOrDefault(uiKey).Alive();

    public T? GetUI<T>(UIPanelID uiKey) where T : Component => GetUIObject(uiKey) is { } go ? go.GetComponent<T>() : null;

    /// <summary>A copy, so that panels may close while it is walked.</summary>
    public OrderedDictionary<UIPanelID, SceneObject> GetAllOpenUI() => new(allOpenUIDic);

    /// <summary>Makes a panel known that was created elsewhere. One that is known stays.</summary>
    public void AddPanleID(UIPanelID uiKey, SceneObject go)
    {
        if (GetUIObject(uiKey) == null)
            allOpenUIDic[uiKey] = go;
    }

    public void RemovePanleID(UIPanelID uiKey) => allOpenUIDic.Remove(uiKey);

    /// <summary>Forgets panels that went with their scene: else the next ways back would lead from them.</summary>
    public void ForgetGone()
    {
        for (var i = allOpenUIDic.Count - 1; i >= 0; i--)
        {
            if (allOpenUIDic.GetAt(i).Value == null)
                allOpenUIDic.RemoveAt(i);
        }

        for (var i = mutexUIList.Count - 1; i >= 0; i--)
        {
            if (!allOpenUIDic.ContainsKey(mutexUIList[i]))
                mutexUIList.RemoveAt(i);
        }
    }

    /// <summary>One of the panels that were opened over the whole screen is to be seen.</summary>
    public bool HasFullScreenUIActive()
    {
        ForgetGone();
        foreach (var key in mutexUIList)
        {
            if (GetUI<GUIBase>(key) is { } panel && panel.IsShow())
                return true;
        }

        return false;
    }

    /// <summary>An open panel that covers the whole screen is to be seen.</summary>
    public bool HaveOtherFullScreenUI()
    {
        for (var i = 0; i < allOpenUIDic.Count; i++)
        {
            if (allOpenUIDic.GetAt(i).Value.Alive() is { ActiveInTree: true } shown
                && shown.GetComponent<GUIBase>() is { IsFullScreenUI: true })
                return true;
        }

        return false;
    }

    // ---- Panels that wait ----

    /// <summary>Panels that pop up once no full-screen panel is to be seen.</summary>
    public Queue<UIPanelID> CacheWillPopUI() => cacheWillPopUI;

    public void Enqueue(UIPanelID panelId)
    {
        if (!cacheWillPopUI.Contains(panelId))
            cacheWillPopUI.Enqueue(panelId);
    }

    public UIPanelID Dequeue() => cacheWillPopUI.TryDequeue(out var panelId) ? panelId : UIPanelID.none;

    // ---- Parts of panels ----

    /// <summary>Makes a panel's template without opening it: a row, a part of another panel. Its owner destroys it.</summary>
    public SceneObject? CreatPrefab(UIPanelID id, SceneObject? parent, object?[]? uiObjParams) =>
        CreatPrefab(GetPrefabPathFromKey(id), parent, uiObjParams);

    public SceneObject? CreatPrefab(string path, SceneObject? parent, object?[]? uiObjParams)
    {
        var made = CreatPrefab(string.IsNullOrEmpty(path) ? null : Resources.Load<SceneObject>(path), parent, uiObjParams);
        Set2Top(made);
        return made;
    }

    /// <summary>Makes a copy of a loaded template, in the depth that the template says.</summary>
    public SceneObject? CreatPrefab(SceneObject? template, SceneObject? parent, object?[]? uiObjParams)
    {
        if (template == null)
            return null;
        var made = template.Copy();
        GameObjectExtending.SetObjParent(made, parent == null ? Game.UiRoot : parent);
        if (uiObjParams != null && made.GetComponent<GUIBase>() is { } panel)
            panel.SetUIWhenOpening(uiObjParams);
        return made;
    }

    /// <summary>
    /// Whether a click counts: not so soon after the last one that did. All buttons of the game share the one time.
    /// </summary>
    public bool CheckButtonOnClick(float time)
    {
        if (Time.RealSeconds - lastButtonClick < time)
            return false;
        lastButtonClick = Time.RealSeconds;
        return true;
    }
}
