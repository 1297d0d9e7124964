/*
 * Gives team panels their access to TeamModle and TeamSend, the hiding and return of the town's
 * menu around those that are pages, and the making and clearing of list rows.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A panel about teams.</summary>
public abstract class TeamPanel : GUIBase
{
    protected static TeamModle Team => TeamModle.Instance;

    protected static TeamSend Sender => ClientSendDataMgr.GetSingle().GetTeamSend();

    /// <summary>It covers the town, which shows its menu again afterwards.</summary>
    protected virtual bool IsPage => false;

    protected override void OnLoad()
    {
        IsFullScreenUI = IsPage;
        base.OnLoad();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (IsPage)
            ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        // With another full-screen panel still open, the menu stays hidden.
        if (IsPage && !HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    /// <summary>Makes a row of a list, named by its place.</summary>
    protected static T? AddRow<T>(UIPanelID row, Grid grid) where T : Component
    {
        if (Control.CreatPrefab(row, grid.Object, null) is not { } made)
            return null;
        // The new row already counts as a child, so the first in an empty grid is named "0".
        made.Name = $"{grid.Object.ChildCount - 1}";
        return made.GetComponent<T>();
    }

    protected static void Clear(Grid grid)
    {
        // Loops over a copy, because destroying rows changes Children.
        foreach (var row in grid.Object.Children.ToArray())
            row.DestroyNow();
    }
}
