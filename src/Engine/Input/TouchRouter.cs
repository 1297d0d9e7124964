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

    private SceneObject? hovered;
    private SceneObject? lastClicked;
    private float lastClickAt;
    private bool isDragging;

    /// <summary>The touch whose notices are running.</summary>
    public static TouchRecord Touch { get; private set; } = new();

    /// <summary>The object that keys go to.</summary>
    public static SceneObject? Selected { get; private set; }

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

    /// <summary>The topmost object whose hit area lies under a point of the screen.</summary>
    public static SceneObject? Find(Vector2 point)
    {
        HitArea? best = null;
        (int Panel, int Depth) bestOrder = default;
        foreach (var area in World.FindComponents<HitArea>())
        {
            if (!area.Enabled || !area.Contains(point))
                continue;
            var order = (area.Object.GetComponentAbove<Panel>()?.Depth ?? int.MinValue, area.EffectiveDepth);
            if (best != null && order.CompareTo(bestOrder) < 0 || IsCutOff(area.Object, point))
                continue;
            (best, bestOrder) = (area, order);
        }

        return best == null ? null : best.Object;
    }

    public override void Begin(Host host)
    {
        Touch = new TouchRecord();
        (Selected, Fallback, IsOverWidget) = (null, null, false);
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
            Press(under);
        else if (Input.IsPointerHeld)
            Hold();
        if (Input.PointerWentUp)
            Release(under);
        if (Input.Wheel != 0)
            Tell(under, "OnScroll", Input.Wheel);
        foreach (var key in Input.KeysWentDown)
            Tell(Selected, "OnKey", key);
    }

    private static bool IsCutOff(SceneObject at, Vector2 point)
    {
        for (var panel = at.GetComponentAbove<Panel>(); panel != null; panel = panel.Object.Parent?.GetComponentAbove<Panel>())
        {
            if (panel.Clip is not (Clip.Hard or Clip.Soft))
                continue;
            var region = panel.Region;
            var start = new Vector2(region.X - region.Z / 2, region.Y - region.W / 2) + panel.ClipOffset;
            if (!ScreenSpace.IsInside(point, panel.Object, start, new Vector2(region.Z, region.W)))
                return true;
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

    private void Press(SceneObject? under)
    {
        (Touch.Pressed, Touch.Dragged, Touch.TotalDelta, Touch.ClickRule) = (under, null, Vector2.Zero, ClickRule.Always);
        isDragging = false;
        Select(under);
        Tell(under, "OnPress", true);
    }

    private void Hold()
    {
        Touch.TotalDelta += Touch.Delta;
        if (!isDragging && Touch.TotalDelta.Length() > DragThreshold)
        {
            isDragging = true;
            Touch.Dragged = Touch.Pressed;
            Tell(Touch.Dragged, "OnDragStart");
        }

        if (isDragging && Touch.Delta != Vector2.Zero)
            Tell(Touch.Dragged, "OnDrag", Touch.Delta);
        Tell(Touch.Pressed, "OnLongPress", true);
    }

    private void Release(SceneObject? under)
    {
        var pressed = Touch.Pressed;
        Tell(pressed, "OnLongPress", false);
        if (isDragging)
            Tell(Touch.Dragged, "OnDragEnd");
        Tell(pressed, "OnPress", false);
        if (pressed != null && pressed == under && IsClick())
            Click(pressed);
        else if (isDragging && under != null && Touch.Dragged != null)
            Tell(under, "OnDrop", Touch.Dragged);
        (Touch.Pressed, Touch.Dragged, isDragging) = (null, null, false);
    }

    private bool IsClick() => Touch.ClickRule switch
    {
        ClickRule.Always => true,
        ClickRule.Near => Touch.TotalDelta.Length() < ClickThreshold,
        _ => false,
    };

    private void Click(SceneObject target)
    {
        Tell(target, "OnClick");
        if (lastClicked == target && Time.RealSeconds - lastClickAt < DoubleClickSeconds)
            Tell(target, "OnDoubleClick");
        (lastClicked, lastClickAt) = (target, Time.RealSeconds);
    }
}
