using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Makes boxes that are no panels of their own: on top of everything, and easing in as panels do.</summary>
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
        return box;
    }

    public static void Close(SceneObject box)
    {
        PanelExit.Leave(box);
        box.Destroy();
    }

    /// <summary>A part that every template of the box has.</summary>
    public static T Part<T>(SceneObject box, string path) where T : Component =>
        BrevikUtil.FindComponent<T>(box, path) ?? throw new InvalidOperationException($"{box.Name} has no {typeof(T).Name} \"{path}\"");
}
