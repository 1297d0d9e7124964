/*
 * Keeps the sliders and the content of a view in step, in both directions. UpdateScrollbars turns
 * the bounds and the clipped region into a value for each bar and, for a ScrollBar, its length; a
 * bar's Changed goes through OnScrollBar to SetDragAmount, which places the content. The flag
 * isWritingBars is up during either, so that one direction doesn't set off the other. Bars are
 * subscribed to when the view starts or is enabled again, and left when it is disabled.
 */
namespace Harbour.Engine;

/// <summary>Scroll bars: they show where the content is, and moving them moves it.</summary>
public partial class ScrollView
{
    private bool isWritingBars;

    public Slider? horizontalScrollBar;
    public Slider? verticalScrollBar;
    public ShowCondition showScrollBars = ShowCondition.OnlyIfNeeded;

    public void UpdateScrollbars() => UpdateScrollbars(true);

    /// <summary>Brings the bars in line with the content, measured anew when asked.</summary>
    public virtual void UpdateScrollbars(bool recalculateBounds)
    {
        if (recalculateBounds)
            InvalidateBounds();
        if (panel is not { } view || horizontalScrollBar == null && verticalScrollBar == null)
            return;
        // Fresh bounds can change whether everything fits, and dragging and gliding go on only
        // while this is set.
        if (recalculateBounds)
            isMoving = shouldMove;

        var (all, region, soft) = (bounds, view.FinalRegion, SoftEdge(view));
        // An axis without extent is skipped: Share divides by it, and 0 / 0 would make the bar's
        // value NaN.
        if (horizontalScrollBar != null && all.Min.X < all.Max.X)
            UpdateBar(horizontalScrollBar, all.Min.X, all.Max.X, region.X, Half(region.Z) - soft.X, inverted: false);
        if (verticalScrollBar != null && all.Min.Y < all.Max.Y)
            UpdateBar(verticalScrollBar, all.Min.Y, all.Max.Y, region.Y, Half(region.W) - soft.Y, inverted: true);

        static float Half(float size) => MathF.Floor(MathF.Round(size) / 2);
    }

    /// <summary>Sets one bar from how far the content reaches beyond both ends of the view.</summary>
    public void UpdateScrollbars(Slider? bar, float contentMin, float contentMax, float contentSize, float viewSize,
        bool inverted)
    {
        if (bar == null)
            return;
        // Content larger than the view counts what sticks out at each end, smaller content the
        // free space there. Content from -100 to 900 in a view from 0 to 400 gives shares 0.1 and
        // 0.5: value 0.1 / 0.6, about 0.17, and bar size 0.4.
        var sign = contentSize > viewSize ? 1 : -1;
        var (before, after) = (Share(sign * contentMin), Share(sign * contentMax));
        var slack = before + after;
        var value = slack > 0.001f ? before / slack : 1;
        if (sign < 0 && contentSize > 0)
            slack = Share(before) + Share(after);

        isWritingBars = true;
        // Vertical bars are inverted because the lower end comes first in the bounds, while 0
        // means the upper end to SetDragAmount.
        bar.Value = inverted ? 1 - value : value;
        if (bar is ScrollBar scrollBar)
            scrollBar.BarSize = 1 - slack;
        isWritingBars = false;

        float Share(float length) => Math.Clamp(length / contentSize, 0, 1);
    }

    /// <summary>Places the content where the bars say.</summary>
    public void UpdatePosition()
    {
        if (isWritingBars || horizontalScrollBar == null && verticalScrollBar == null)
            return;
        isWritingBars = true;
        // An axis without a bar goes to the pivot's place here; in OnScrollBar it goes to the left
        // or upper end.
        SetDragAmount(horizontalScrollBar == null ? PivotShare.X : horizontalScrollBar.Value,
            verticalScrollBar == null ? PivotShare.Y : verticalScrollBar.Value, false);
        UpdateScrollbars(true);
        isWritingBars = false;
    }

    /// <summary>The player moved a bar.</summary>
    public void OnScrollBar()
    {
        if (isWritingBars)
            return;
        isWritingBars = true;
        SetDragAmount(horizontalScrollBar == null ? 0 : horizontalScrollBar.Value,
            verticalScrollBar == null ? 0 : verticalScrollBar.Value, false);
        isWritingBars = false;
    }

    private void UpdateBar(Slider bar, float min, float max, float centre, float half, bool inverted) =>
        UpdateScrollbars(bar, centre - half - min, max - (centre + half), max - min, 2 * half, inverted);

    private void CheckScrollbars()
    {
        Check(horizontalScrollBar, () => shouldMoveHorizontally);
        Check(verticalScrollBar, () => shouldMoveVertically);

        // The need comes as a function, so that the content isn't measured for a missing bar or
        // under Always.
        void Check(Slider? bar, Func<bool> isNeeded)
        {
            if (bar == null)
                return;
            bar.Changed += OnBarChanged;
            bar.Alpha = showScrollBars == ShowCondition.Always || isNeeded() ? 1 : 0;
        }
    }

    private void LeaveBars()
    {
        if (horizontalScrollBar != null)
            horizontalScrollBar.Changed -= OnBarChanged;
        if (verticalScrollBar != null)
            verticalScrollBar.Changed -= OnBarChanged;
    }

    /// <summary>
    /// A named method, so that LeaveBars can remove the same handler that CheckScrollbars added.
    /// </summary>
    private void OnBarChanged(float value) => OnScrollBar();

    private void FadeBars(float delta)
    {
        if (showScrollBars == ShowCondition.Always)
            return;
        var isHidden = showScrollBars == ShowCondition.WhenDragging && dragId == NoTouch && momentum.Length() <= 0.01f;
        if (horizontalScrollBar != null)
            Fade(horizontalScrollBar, !isHidden && shouldMoveHorizontally);
        if (verticalScrollBar != null)
            Fade(verticalScrollBar, !isHidden && shouldMoveVertically);

        // Full fading in takes a sixth of a second, fading out a third.
        void Fade(Slider bar, bool isShown) => bar.Alpha = Math.Clamp(bar.Alpha + (isShown ? 6 : -3) * delta, 0, 1);
    }
}
