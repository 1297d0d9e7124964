using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the interface needs of the running game: the one instance, and where panels are put.</summary>
public partial class Game
{
    /// <summary>A bar of experience is growing.</summary>
    public static bool isExp;

    /// <summary>Where in the world the experience bar's effect is.</summary>
    public static Vector3 wxpEffPosition;

    private static Game? gameInstance;
    private static SceneObject? uiRoot;
    private static SceneObject? parent;

    /// <summary>The running game; null before it has begun.</summary>
    public static Game? Instance => gameInstance.Alive();

    /// <summary>
    /// Where the next panel is put: the place asked for with <see cref="SetParent"/>, once; else the interface's root.
    /// </summary>
    public static SceneObject? UiRoot
    {
        get
        {
            var wanted = parent.Alive();
            parent = null;
            if (wanted != null)
                return wanted;
            if (uiRoot == null)
                uiRoot = FindRoot();
            return uiRoot.Alive();
        }
    }

    /// <summary>The next panel goes under this object instead of the interface's root.</summary>
    public static void SetParent(SceneObject? next) => parent = next;

    /// <summary>The bag counts as open for a while after it was closed.</summary>
    public void StartBagInvoke() => CallLater(ResetEnterBagSysFlag, 5);

    public void CancelBagInvoke() => CancelCalls(ResetEnterBagSysFlag);

    public void ResetEnterBagSysFlag()
    {
        if (Control.GetUIObject(UIPanelID.BagSysPanel) == null)
            Global.isEnterBagSys = false;
    }

    /// <summary>A chat message has come; the horn waits for ten seconds after each.</summary>
    public void ChevkTime() => CallLater(static () => DataHelp.isTime = false, 10);

    private static SceneObject? FindRoot() =>
        World.FindComponent<UiRoot>() is { } root ? root.Object : World.Find("UI Root") ?? World.Find("UI Root(Clone)");
}
