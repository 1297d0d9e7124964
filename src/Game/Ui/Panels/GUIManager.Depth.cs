using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

public sealed partial class GUIManager
{
    /// <summary>The mask that blocks the screen, by a part of its name: it lies above everything.</summary>
    private const string Mask = nameof(UIPanelID.MaskPanel);

    private const int MaskDepth = 1000;

    /// <summary>
    /// Raises all drawing panels of an object above the others, in the order of its tree. Notice board, marquee and mask stay
    /// above it.
    /// </summary>
    public void Set2Top(SceneObject? gameObject)
    {
        if (gameObject == null)
            return;
        var own = gameObject.GetComponentsBelow<Panel>(withInactive: true);
        var board = GetUIObject(UIPanelID.UIGameAffiche);
        var marquee = GetUIObject(UIPanelID.UIMarquee);

        // What is kept on top doesn't count: each raise would lift it, and all others after it.
        var others = World.FindComponents<Panel>().Where(p => p.Enabled && !own.Contains(p) && !IsMask(p)
            && !IsPartOf(p, board) && !IsPartOf(p, marquee));
        var depth = others.Select(p => p.Depth).Append(0).Max();
        var shift = Math.Max(0, -own.Select(p => p.Depth).Append(0).Min());
        if (gameObject.GetComponent<Panel>() != null)
            depth += shift + 2;
        foreach (var panel in own)
            panel.Depth = depth += shift + 2;

        if (board != null && board != gameObject)
        {
            SetDepth(board.Find("Panel"), depth + 2);
            SetDepth(board.Find("Panel/GameAffiche/GameAfficheScrollView"), depth + 4);
            depth += 6;
        }

        if (marquee != null && marquee != gameObject)
        {
            depth += 48;
            foreach (var panel in marquee.GetComponentsBelow<Panel>(withInactive: true))
                panel.Depth = depth += 2;
        }

        if (World.FindComponents<Panel>().Find(IsMask) is { } mask)
            mask.Depth = Math.Max(MaskDepth, depth + 2);
    }

    /// <summary>Turns a panel round when the language reads from right to left.</summary>
    public void CheckTransCover(Panel? panel)
    {
        if (panel != null && Mirroring.PanelNeedCoverTrans(panel))
            panel.IsMirrored = true;
    }

    private static bool IsMask(Panel panel) => panel.Name.Contains(Mask, StringComparison.Ordinal);

    private static bool IsPartOf(Panel panel, SceneObject? other) => other != null && panel.Object.IsBelow(other);

    private static void SetDepth(SceneObject? at, int depth)
    {
        if (at != null && at.GetComponent<Panel>() is { } panel)
            panel.Depth = depth;
    }
}
