using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The interface for languages that read from right to left: whole panels are turned about their upright axis.</summary>
public static class Mirroring
{
    /// <summary>The language reads from right to left.</summary>
    public static bool CoverUIByHorizontally;

    /// <summary>Texts run from right to left.</summary>
    public static bool TextRTL;

    /// <summary>Names of panels that stay as they are.</summary>
    public static List<string> UnCoverPanelList = [];

    /// <summary>True for panels that stand directly under the interface's root, unless they are to stay as they are.</summary>
    public static bool PanelNeedCoverTrans(Panel panel) =>
        CoverUIByHorizontally && !IsRoot(panel) && panel.GetComponent<Unmirrored>() == null
        && panel.Object.Parent is { } around && around.GetComponentAbove<Panel>() is { } above && IsRoot(above)
        && !UnCoverPanelList.Contains(panel.Name.Replace("(Clone)", "", StringComparison.Ordinal));

    private static bool IsRoot(Panel panel) => panel.GetComponent<UiRoot>() != null;
}
