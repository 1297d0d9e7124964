using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Makes boxes that are no panels of their own: on top of everything, easing in as panels do, and deaf to presses that began before they were seen.</summary>
internal static class Box
{
    /// <summary>None when there is no such template.</summary>
    public static SceneObject? Open(string path)
    {
        var box = GUIManager.Instance.CreatPrefab(path, null, null);
        if (box == null)
            return null;
        GUIManager.Instance.CheckTransCover(box.GetComponent<Panel>());
        box.GetOrAddComponent<PanelEntrance>();
        TouchRouter.Spare(box);
        return box;
    }

    public static void Close(SceneObject box)
    {
        PanelExit.Leave(box);
        box.Destroy();
    }
}
