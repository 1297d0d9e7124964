using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Finds what the player touches and tells it. The topmost hit area alone takes a touch and keeps it until the release,
/// wherever the pointer ends.
/// </summary>
public sealed class TouchRouter : EngineRoom
{
    private const float DragThreshold = 4;
    private const float ClickThreshold = 10;
    private const float DoubleClickSeconds = 0.35f;

    /// <summary>
    /// Whoever presses again so soon hasn't seen what the first press did. In frames: after a hitch the presses made meanwhile
    /// follow at once.
    /// </summary>
    private const int FramesToSee = 10;

    /// <summary>So long it takes to see what a page wants. Whoever has moved the pointer since then, and so far, goes for something that they see: they need only this share of it.</summary>
    private const float UntilSeen = 0.5f, ShareOfAimed = 0.5f, Aimed = 40;

    /// <summary>Whoever hammers on gets through after so many frames all the same.</summary>
    private const int MostFrames = 30;

    private SceneObject? hovered;
    private SceneObject? lastClicked;
    private float lastClickAt;
    private (SceneObject? Target, Vector2 At, int Frame) lastPress = (null, Vector2.Zero, -MostFrames);

    /// <summary>When the button last went down, whether that was meant or not.</summary>
    private int lastDown = -MostFrames;
    private bool isDragging;

    /// <summary>The list that the present touch scrolls.</summary>
    private ScrollView? scrolled;

    /// <summary>The touch whose notices are running.</summary>
    public static TouchRecord Touch { get; private set; } = new();

    /// <summary>The object that keys go to.</summary>
    public static SceneObject? Selected { get; private set; }

    /// <summary>When the player last pressed anything, or nothing.</summary>
    public static float PressedAt { get; private set; }

    /// <summary>Pages that nobody has seen yet, and until when.</summary>
    private static readonly List<(SceneObject Page, float Until, float UntilAimed, Vector2 Pointer)> Unseen = [];

    /// <summary>The pointer is over a hit area.</summary>
    public static bool IsOverWidget { get; private set; }

    /// <summary>Receives the notices that hit nothing, when set.</summary>
    public static SceneObject? Fallback { get; set; }

    /// <summary>Makes another object the selected one, or none.</summary>
    public static void Select(SceneObject? next)
    {
        if (Selected == next)
            return;
        var old = Selected;
        Selected = next;
        Tell(old, "OnSelect", false);
        Tell(next, "OnSelect", true);
    }

    /// <summary>Nobody has seen this page: for so long a press there was meant for what lay below, and does nothing.</summary>
    public static void Spare(SceneObject page, float seconds = UntilSeen)
    {
        Unseen.RemoveAll(static one => one.Page == null || Time.RealSeconds >= one.Until);
        Unseen.Add((page, Time.RealSeconds + seconds, Time.RealSeconds + seconds * ShareOfAimed, Input.Pointer));
    }

    /// <summary>Whether a press there would do nothing yet.</summary>
    public static bool IsSpared(SceneObject target) =>
        Unseen.Exists(one => one.Page != null && Time.RealSeconds < (Vector2.Distance(one.Pointer, Input.Pointer) < Aimed ? one.Until : one.UntilAimed) && target.IsBelow(one.Page));

    /// <summary>
    /// The topmost object whose hit area lies under a point of the screen. What the interface's camera leaves out isn't there.
    /// </summary>
    public static SceneObject? Find(Vector2 point)
    {
        HitArea? best = null;
        Panel? bestPanel = null;
        var areas = World.Current.HitAreas;
        var layers = UiRoot.Current.Alive()?.Camera?.LayerMask ?? -1;
        for (var i = 0; i < areas.Count; i++)
        {
            var area = areas[i];
            if ((layers >> area.Object.Layer & 1) == 0 || !area.Contains(point))
                continue;
            var panel = area.Object.GetComponentAbove<Panel>();
            if (best != null && !LiesAbove(area, panel, best, bestPanel) || IsCutOff(panel, point))
                continue;
            (best, bestPanel) = (area, panel);
        }

        return best == null ? null : best.Object;
    }

    /// <summary>
    /// Whether a touch at any of some points would meet something: as <see cref="Find"/> for each, but each hit area is looked at
    /// once.
    /// </summary>
    public static bool IsTaken(ReadOnlySpan<Vector2> points)
    {
        var (low, high) = (points[0], points[0]);
        foreach (var point in points)
            (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
        var layers = UiRoot.Current.Alive()?.Camera?.LayerMask ?? -1;
        foreach (var area in World.Current.HitAreas)
        {
            if ((layers >> area.Object.Layer & 1) == 0 || !area.IsNear(low, high))
                continue;
            var panel = area.Object.GetComponentAbove<Panel>();
            foreach (var point in points)
            {
                if (area.Contains(point) && !IsCutOff(panel, point))
                    return true;
            }
        }

        return false;
    }

    /// <summary>Whether the middle of an object's hit area takes touches: nothing lies over it.</summary>
    public static bool CanTouch(SceneObject target)
    {
        if (target.GetComponent<HitArea>() is not { IsActiveAndEnabled: true } area)
            return false;
        var (start, size) = area.Box();
        var hit = Find(ScreenSpace.FromWorld(target.ToWorld(new Vector3(start + size / 2, 0))));
        return hit != null && hit.IsBelow(target);
    }

    public override void Begin(Host host)
    {
        Touch = new TouchRecord();
        (Selected, Fallback, IsOverWidget, PressedAt) = (null, null, false, float.NegativeInfinity);
        Unseen.Clear();
    }

    public override void BeginFrame()
    {
        var under = Find(Input.Pointer);
        IsOverWidget = under != null;
        if (under == null)
            under = Fallback.Alive();
        Touch.Position = Input.Pointer;
        Touch.Delta = Input.PointerDelta;
        Touch.Current = under;

        if (!Input.IsPointerHeld && !Input.PointerWentUp)
            Hover(under);
        if (Input.PointerWentDown)
            Press(IsMeant(under) ? under : null);
        else if (Input.IsPointerHeld)
            Hold();
        if (Input.PointerWentUp)
            Release(under);
        if (Input.Wheel != 0)
            Turn(under);
        foreach (var key in Input.KeysWentDown)
            Tell(Selected, "OnKey", key);
    }

    /// <summary>By the order of drawing: panels by depth, then areas by depth; equal ones as they stand in the tree.</summary>
    private static bool LiesAbove(HitArea area, Panel? panel, HitArea other, Panel? otherPanel)
    {
        var (depth, otherDepth) = (panel == null ? int.MinValue : panel.Depth,
            otherPanel == null ? int.MinValue : otherPanel.Depth);
        if (depth != otherDepth)
            return depth > otherDepth;
        if (panel != null && otherPanel != null && panel != otherPanel)
            return panel.Object.ComesAfter(otherPanel.Object);
        (depth, otherDepth) = (area.EffectiveDepth, other.EffectiveDepth);
        return depth != otherDepth ? depth > otherDepth : area.Object.ComesAfter(other.Object);
    }

    private static bool IsCutOff(Panel? panel, Vector2 point)
    {
        while (panel != null)
        {
            if (panel.Clips && !panel.Contains(point))
                return true;
            panel = panel.Object.Parent is { } above ? above.GetComponentAbove<Panel>() : null;
        }

        return false;
    }

    private static void Tell(SceneObject? target, string notice, object? argument = null)
    {
        if (target != null)
            target.Send(notice, argument);
    }

    private void Hover(SceneObject? under)
    {
        if (hovered == under)
            return;
        Tell(hovered, "OnHover", false);
        hovered = under;
        Tell(hovered, "OnHover", true);
    }

    /// <summary>A double click on what opens or closes a panel doesn't also press what lies there then.</summary>
    private bool IsMeant(SceneObject? under)
    {
        var isHasty = Time.Frame - lastDown < FramesToSee && Time.Frame - lastPress.Frame < MostFrames;
        lastDown = Time.Frame;
        PressedAt = Time.RealSeconds;
        if (under != null && IsSpared(under))
            return false;
        if (isHasty && under != lastPress.Target && Vector2.Distance(lastPress.At, Touch.Position) < ClickThreshold)
            return false;
        lastPress = (under, Touch.Position, Time.Frame);
        return true;
    }

    private void Press(SceneObject? under)
    {
        (Touch.Pressed, Touch.Dragged, Touch.TotalDelta, Touch.ClickRule) = (under, null, Vector2.Zero, ClickRule.Always);
        isDragging = false;
        Select(under);
        Tell(under, "OnPress", true);
        scrolled = ScrollView.Under(under, Touch.Position);
        if (scrolled != null)
            scrolled.Press(true);
    }

    private void Hold()
    {
        Move();
        Tell(Touch.Pressed, "OnLongPress", true);
    }

    private void Move()
    {
        Touch.TotalDelta += Touch.Delta;
        if (Touch.ClickRule == ClickRule.Near && Touch.TotalDelta.Length() > ClickThreshold)
            Touch.ClickRule = ClickRule.Never;
        if (!isDragging && Touch.TotalDelta.Length() > DragThreshold)
        {
            isDragging = true;
            Touch.Dragged = Touch.Pressed;
            Tell(Touch.Dragged, "OnDragStart");
        }

        if (!isDragging || Touch.Delta == Vector2.Zero)
            return;
        Tell(Touch.Dragged, "OnDrag", Touch.Delta);
        if (scrolled != null)
            scrolled.Drag();
    }

    private void Release(SceneObject? under)
    {
        Move();
        var pressed = Touch.Pressed;
        Tell(pressed, "OnLongPress", false);
        if (isDragging)
            Tell(Touch.Dragged, "OnDragEnd");
        Tell(pressed, "OnPress", false);
        if (scrolled != null)
            scrolled.Press(false);
        if (pressed != null && pressed == under && Touch.ClickRule != ClickRule.Never)
            Click(pressed);
        else if (isDragging && under != null && Touch.Dragged != null)
            Tell(under, "OnDrop", Touch.Dragged);
        (Touch.Pressed, Touch.Dragged, scrolled, isDragging) = (null, null, null, false);
    }

    private static void Turn(SceneObject? under)
    {
        Tell(under, "OnScroll", Input.Wheel);
        if (ScrollView.Under(under, Touch.Position) is { } view)
            view.Scroll(Input.Wheel);
    }

    private void Click(SceneObject target)
    {
        Tell(target, "OnClick");
        if (lastClicked == target && Time.RealSeconds - lastClickAt < DoubleClickSeconds)
            Tell(target, "OnDoubleClick");
        (lastClicked, lastClickAt) = (target, Time.RealSeconds);
    }
}
