/*
 * Couples a scroll bar and a wrapping list in both directions. ResetBar comes first: it records
 * the list's starting place and its length worked out from the number of items. From then on
 * UpdateScrollbar moves the bar after the list in each late frame, while a press or drag on the
 * bar sends the list off with a SpringMover. isMovedByBar holds back the first direction while the
 * second is at work.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The scroll bar of a wrapping list, whose few rows don't tell how long it is.</summary>
public class WrapContentBar : Component
{
    public ScrollView? ScrollView;
    public WrapList? WrapContent;
    public Panel? ScrollViewPanel;
    public ScrollBar? ScrollBar;

    /// <summary>Number of items.</summary>
    public int ItemNum = 60;

    /// <summary>Items in a line.</summary>
    public int RowNum = 1;

    private Vector3 m_StartLocalPos;
    private float m_ScrollLegth;
    private bool isMovedByBar;

    private bool IsVertical => ScrollView != null && ScrollView.canMoveVertically;

    private float ViewLength => ScrollViewPanel == null ? 0 : IsVertical ? ScrollViewPanel.Region.W : ScrollViewPanel.Region.Z;

    /// <summary>How far the list can go; 0 when all of it shows.</summary>
    private float Travel => Math.Max(0, m_ScrollLegth - ViewLength);

    /// <summary>Begins anew for a list of so many items, at its beginning.</summary>
    public void ResetBar(int count)
    {
        ItemNum = count;
        if (ScrollView == null || WrapContent == null || ScrollBar == null)
            return;
        // The list has to stand at its beginning now, because progress and targets are measured
        // from this place.
        m_StartLocalPos = ScrollView.Object.LocalPosition;
        var line = Math.Max(1, RowNum);
        // A part-filled line counts as whole: 61 items, 4 in a line, are 16 lines, so an ItemSize
        // of 100 gives 1600.
        m_ScrollLegth = WrapContent.ItemSize * ((ItemNum + line - 1) / line);
        ScrollBar.Value = 0;
        ScrollBar.BarSize = m_ScrollLegth <= 0 ? 1 : ViewLength / m_ScrollLegth;
    }

    public void SetBarActive(bool value)
    {
        if (ScrollBar != null)
            ScrollBar.Object.Active = value;
    }

    /// <summary>Brings the bar after the list.</summary>
    public void UpdateScrollbar()
    {
        // A Travel of 0 also has to stop here, as it is the divisor below.
        if (ScrollView == null || ScrollBar == null || isMovedByBar || Travel == 0)
            return;
        var way = ScrollView.Object.LocalPosition - m_StartLocalPos;
        // Going on raises Y but lowers X, hence the sign. 600 of a Travel of 1200 is 0.5.
        var progress = Math.Clamp((IsVertical ? way.Y : -way.X) / Travel, 0, 1);
        var rest = progress - ScrollBar.Value;
        // Covers half of the gap per frame, from 0 towards 0.5 by way of 0.25 and 0.375, and jumps
        // the last bit below 0.001.
        ScrollBar.Value = MathF.Abs(rest) < 0.001f ? progress : ScrollBar.Value + rest / 2;
    }

    public void OnScrollBarPressed(SceneObject bar, bool isPressed)
    {
        // Letting go doesn't clear the flag: the list is still gliding, and the end of that spring
        // clears it.
        isMovedByBar |= isPressed;
        if (!isPressed)
            OnScrollBarChange();
    }

    public void OnScrollBarDragged(SceneObject bar, Vector2 delta) => OnScrollBarChange();

    /// <summary>Sends the list where the bar is.</summary>
    public void OnScrollBarChange()
    {
        if (ScrollView == null || ScrollBar == null)
            return;
        isMovedByBar = true;
        var way = ScrollBar.Value * Travel;
        var target = ScrollView.Object.LocalPosition;
        target = IsVertical ? target with { Y = m_StartLocalPos.Y + way } : target with { X = m_StartLocalPos.X - way };
        SpringMover.Begin(ScrollView.Object, target).Finished = OnSprinPanelFinished;
    }

    public void OnSprinPanelFinished()
    {
        isMovedByBar = false;
        if (ScrollView == null)
            return;
        // Taken off so that a later spring on the same object doesn't call this again.
        SpringMover.Of(ScrollView.Object).Finished = null;
        ScrollView.RestrictWithinBounds(false);
    }

    protected override void OnStarted()
    {
        if (ScrollBar == null)
            return;
        var notices = Notices.Of(ScrollBar.Object);
        notices.Press += OnScrollBarPressed;
        notices.Drag += OnScrollBarDragged;
        // A drag on the list itself gives it the lead again, without waiting for the spring to
        // end.
        if (ScrollView != null)
            ScrollView.onDragStarted += () => isMovedByBar = false;
    }

    protected override void OnLateFrame() => UpdateScrollbar();
}
