using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Lets the player drag, fling and wheel what lies below the panel on its object. The object moves and the clipped region
/// moves against it, so that the window stays while the content slides through. Settings and state carry the names that the
/// game's panels know them by; bounds are in the object's own space.
/// </summary>
public partial class ScrollView : Component
{
    public enum Movement { Horizontal, Vertical, Unrestricted, Custom }

    /// <summary>What happens after the player lets go.</summary>
    public enum DragEffect { None, Momentum, MomentumAndSpring }

    public enum ShowCondition { Always, OnlyIfNeeded, WhenDragging }

    public delegate void OnDragNotification();

    private const int NoTouch = -10;
    private const float LeastMomentum = 0.0001f;

    private Bounds2 content;
    private bool isMeasured;
    private Vector3 restPosition;
    private Vector3 lastPoint;
    private Vector2 dragStartOffset;
    private Vector3 momentum;
    private float wheelSpeed;
    private int dragId = NoTouch;
    private bool isPressed;
    private bool hasDragStarted;
    private bool isMoving;
    private bool hasStarted;

    public Movement movement;
    public DragEffect dragEffect = DragEffect.MomentumAndSpring;

    /// <summary>Keeps the content inside the clipped region.</summary>
    public bool restrictWithinPanel = true;

    /// <summary>Keeps it there while dragging too, unless it springs back.</summary>
    public bool constrainOnDrag;

    /// <summary>Rests while everything fits.</summary>
    public bool disableDragIfFits;

    /// <summary>Drags from where the pointer was when the drag began: the content doesn't jump by the threshold.</summary>
    public bool smoothDragStart = true;

    /// <summary>Content beyond its end follows the pointer half the way.</summary>
    public bool iOSDragEmulation = true;

    /// <summary>0 switches the wheel off.</summary>
    public float scrollWheelFactor = 0.25f;

    /// <summary>Momentum gained by a drag, in percent of its way.</summary>
    public float momentumAmount = 35;

    public float dampenStrength = 9;

    /// <summary>Weight of each axis in a custom movement.</summary>
    public Vector2 customMovement = Vector2.UnitX;

    /// <summary>The corner or edge of the content that a reset brings to the same place of the region.</summary>
    public Pivot contentPivot;

    /// <summary>When given, the view comes to rest on one of its children.</summary>
    public CentreOnChild? centerOnChild;

    public OnDragNotification? onDragStarted;
    public OnDragNotification? onDragFinished;
    public OnDragNotification? onMomentumMove;
    public OnDragNotification? onStoppedMoving;

    /// <summary>The wheel turned over the view, by how much: also when there is nowhere to scroll.</summary>
    public Action<float>? onWheel;

    public Panel? panel => GetComponent<Panel>();

    public bool isDragging => isPressed && hasDragStarted;

    /// <summary>What can be scrolled over: measured from the widgets below, until somebody writes it.</summary>
    public Bounds2 bounds
    {
        get
        {
            if (isMeasured)
                return content;
            var measured = Bounds2.Of(Object, Object);
            (content, isMeasured) = (measured.IsEmpty ? default : measured, true);
            return content;
        }
        set => (content, isMeasured) = (value, true);
    }

    public bool canMoveHorizontally => Weight.X != 0;

    public bool canMoveVertically => Weight.Y != 0;

    /// <summary>The content is wider than the region.</summary>
    public virtual bool shouldMoveHorizontally => Overhang.X > 0;

    public virtual bool shouldMoveVertically => Overhang.Y > 0;

    /// <summary>False when the view rests because everything fits.</summary>
    public virtual bool shouldMove
    {
        get
        {
            if (!disableDragIfFits || panel is not { } view)
                return true;
            var region = view.FinalRegion;
            var half = new Vector2(region.Z == 0 ? Input.ScreenWidth : region.Z / 2,
                region.W == 0 ? Input.ScreenHeight : region.W / 2);
            var (low, high) = (new Vector2(region.X, region.Y) - half, new Vector2(region.X, region.Y) + half);
            var all = bounds;
            return canMoveHorizontally && (all.Min.X + 0.001f < low.X || all.Max.X - 0.001f > high.X)
                || canMoveVertically && (all.Min.Y + 0.001f < low.Y || all.Max.Y - 0.001f > high.Y);
        }
    }

    /// <summary>Speed of the content in the world, a sixtieth of a second at a time.</summary>
    public Vector3 currentMomentum
    {
        get => momentum;
        set => (momentum, isMoving) = (value, true);
    }

    /// <summary>Springs back to the exact place even when nothing is out of it.</summary>
    protected virtual bool AlwaysSprings => false;

    private Vector2 Weight => movement switch
    {
        Movement.Horizontal => Vector2.UnitX,
        Movement.Vertical => Vector2.UnitY,
        Movement.Unrestricted => Vector2.One,
        _ => customMovement,
    };

    /// <summary>By how many whole units the content is larger than the region.</summary>
    private Vector2 Overhang
    {
        get
        {
            if (panel is not { } view)
                return Vector2.Zero;
            var size = bounds.Size + 2 * SoftEdge(view) - new Vector2(view.Region.Z, view.Region.W);
            return new Vector2(MathF.Round(size.X), MathF.Round(size.Y));
        }
    }

    /// <summary>The nearest view above an object that has somewhere to scroll to; when none has, the nearest.</summary>
    public static ScrollView? Above(SceneObject place)
    {
        ScrollView? nearest = null;
        for (var at = place; at != null; at = at.Parent)
        {
            if (at.GetComponent<ScrollView>() is not { Enabled: true } view)
                continue;
            if (view.canMoveHorizontally && view.shouldMoveHorizontally || view.canMoveVertically && view.shouldMoveVertically)
                return view;
            if (nearest == null)
                nearest = view;
        }

        return nearest;
    }

    /// <summary>
    /// The view that a touch scrolls, unless the touched object is dragged itself. In the gaps between rows it is the topmost
    /// window under the pointer that lies above what was touched.
    /// </summary>
    internal static ScrollView? Under(SceneObject? touched, Vector2 point)
    {
        if (touched != null && TakesDrags(touched))
            return null;
        if (touched != null && Above(touched) is { } above)
            return above;
        var depth = touched != null && touched.GetComponentAbove<Panel>() is { } around ? around.Depth : int.MinValue;
        ScrollView? topmost = null;
        foreach (var view in World.Current.ScrollViews)
        {
            if (view.panel is not { } panel || panel.Depth < depth || !panel.Contains(point))
                continue;
            (topmost, depth) = (view, panel.Depth);
        }

        return topmost;
    }

    /// <summary>Has the bounds measured anew when they are next needed: after rows came, went or changed their size.</summary>
    public virtual void InvalidateBounds() => isMeasured = false;

    public bool RestrictWithinBounds(bool instant) => RestrictWithinBounds(instant, true, true);

    /// <summary>
    /// Brings the content back inside the clipped region, at once or by a spring. False when there was nothing to do.
    /// </summary>
    public bool RestrictWithinBounds(bool instant, bool horizontal, bool vertical)
    {
        if (panel is not { } view)
            return false;
        var shift = view.ConstrainOffset(bounds.Min, bounds.Max) * new Vector2(horizontal ? 1 : 0, vertical ? 1 : 0);
        if (instant || dragEffect != DragEffect.MomentumAndSpring)
        {
            if (shift == Vector2.Zero && !AlwaysSprings)
                return false;
            MoveRelative(new Vector3(shift, 0));
            momentum *= new Vector3(MathF.Abs(shift.X) > 0.01f ? 0 : 1, MathF.Abs(shift.Y) > 0.01f ? 0 : 1, 1);
            wheelSpeed = 0;
            return true;
        }

        var target = Object.LocalPosition + new Vector3(shift, 0);
        target.X = MathF.Round(shouldMoveHorizontally ? target.X : restPosition.X);
        target.Y = MathF.Round(shouldMoveVertically ? target.Y : restPosition.Y);
        if (!AlwaysSprings && Vector3.DistanceSquared(target, Object.LocalPosition) < 1)
            return false;
        SpringMover.Begin(Object, target);
        return true;
    }

    public void DisableSpring()
    {
        if (GetComponent<SpringMover>() is { } spring)
            spring.Enabled = false;
    }

    /// <summary>Aligns the content with the region, by the pivot.</summary>
    public void ResetPosition()
    {
        if (!IsActiveAndEnabled)
            return;
        InvalidateBounds();
        (momentum, wheelSpeed) = (Vector3.Zero, 0);
        var start = PivotShare;
        SetDragAmount(start.X, start.Y, false);
        SetDragAmount(start.X, start.Y, true);
        restPosition = Object.LocalPosition;
    }

    /// <summary>Places the content at a share of its travel: 0 is the left and the upper end.</summary>
    public virtual void SetDragAmount(float x, float y, bool updateScrollbars)
    {
        DisableSpring();
        var all = bounds;
        if (panel is not { } view || all.Size.X == 0 || all.Size.Y == 0)
            return;
        var region = view.FinalRegion;
        var (centre, half, soft) = (new Vector2(region.X, region.Y), new Vector2(region.Z, region.W) / 2, SoftEdge(view));
        var (low, high) = (all.Min + half - soft, all.Max - half + soft);
        var wanted = new Vector2(low.X + (high.X - low.X) * x, high.Y + (low.Y - high.Y) * y);
        wanted = new Vector2(canMoveHorizontally ? wanted.X : centre.X, canMoveVertically ? wanted.Y : centre.Y);
        if (!updateScrollbars)
            Object.LocalPosition += new Vector3(centre - wanted, 0);
        view.ClipOffset = wanted - new Vector2(view.Region.X, view.Region.Y);
        if (updateScrollbars)
            UpdateScrollbars(dragId == NoTouch);
    }

    /// <summary>Moves the content by a way in the object's space.</summary>
    public virtual void MoveRelative(Vector3 relative)
    {
        Object.LocalPosition += relative;
        if (panel is { } view)
            view.ClipOffset -= new Vector2(relative.X, relative.Y);
        UpdateScrollbars(false);
    }

    /// <summary>Moves the content by a way in the world.</summary>
    public void MoveAbsolute(Vector3 absolute)
    {
        // The panel moves within its parent: the way must be as long there.
        var space = Object.Parent;
        MoveRelative(space == null ? absolute : space.ToLocal(absolute) - space.ToLocal(Vector3.Zero));
    }

    /// <summary>A touch on something in the view begins or ends.</summary>
    public void Press(bool pressed)
    {
        if (smoothDragStart && pressed)
            (hasDragStarted, dragStartOffset) = (false, Vector2.Zero);
        if (!IsActiveAndEnabled)
            return;
        if (!pressed && dragId == TouchRouter.Touch.Id)
            dragId = NoTouch;
        if (pressed)
            InvalidateBounds();
        isMoving = shouldMove;
        isPressed = pressed && isMoving;
        if (!isMoving)
            return;
        if (pressed)
            Hold();
        else
            LetGo();
    }

    /// <summary>The touch that pressed the view moved.</summary>
    public void Drag()
    {
        if (!isPressed || !isMoving || !IsActiveAndEnabled)
            return;
        var touch = TouchRouter.Touch;
        if (dragId == NoTouch)
            dragId = touch.Id;
        if (touch.ClickRule == ClickRule.Always)
            touch.ClickRule = ClickRule.Near;
        if (smoothDragStart && !hasDragStarted)
        {
            (hasDragStarted, dragStartOffset) = (true, touch.TotalDelta);
            onDragStarted?.Invoke();
        }

        var point = ScreenSpace.ToWorld(touch.Position - dragStartOffset);
        var way = Along(point - lastPoint);
        lastPoint = point;
        momentum = dragEffect == DragEffect.None
            ? Vector3.Zero
            : Vector3.Lerp(momentum, momentum + way * (momentumAmount * 0.01f), 0.67f);
        if (iOSDragEmulation && dragEffect == DragEffect.MomentumAndSpring && IsBeyondEnd())
        {
            way *= 0.5f;
            momentum *= 0.5f;
        }

        MoveAbsolute(way);
        if (constrainOnDrag && restrictWithinPanel && panel is { Clips: true } && dragEffect != DragEffect.MomentumAndSpring)
            RestrictWithinBounds(true, canMoveHorizontally, canMoveVertically);
    }

    /// <summary>The wheel turned over the view.</summary>
    public void Scroll(float delta)
    {
        if (!IsActiveAndEnabled || scrollWheelFactor == 0)
            return;
        onWheel?.Invoke(delta);
        DisableSpring();
        if (!isMoving)
            InvalidateBounds();
        isMoving |= shouldMove;
        if (!isMoving)
            return;
        if (wheelSpeed < 0 != delta < 0)
            wheelSpeed = 0;
        wheelSpeed += scrollWheelFactor * delta;
    }

    /// <summary>Two-dimensional scrolling, as touch pads report it.</summary>
    public void OnPan(Vector2 delta)
    {
        if (movement is Movement.Horizontal or Movement.Unrestricted || movement == Movement.Custom && customMovement.X != 0)
            Scroll(delta.X);
        else if (canMoveVertically)
            Scroll(delta.Y);
    }

    protected internal override void OnCreated()
    {
        restPosition = Object.LocalPosition;
        if (panel is { Clip: Clip.None } view)
            view.Clip = Clip.Constrain;
    }

    protected internal override void OnEnabled()
    {
        World.Current.ScrollViews.Add(this);
        if (hasStarted)
            CheckScrollbars();
    }

    protected internal override void OnStarted()
    {
        hasStarted = true;
        CheckScrollbars();
        UpdateScrollbars();
    }

    protected internal override void OnDisabled()
    {
        World.Current.ScrollViews.Remove(this);
        isPressed = false;
        LeaveBars();
    }

    protected internal override void OnLateFrame()
    {
        FadeBars(Time.RealDelta);
        if (!isMoving)
            return;
        if (isPressed)
        {
            wheelSpeed = 0;
            Springs.Dampen(ref momentum, 9, Time.RealDelta);
        }
        else if (momentum.Length() > LeastMomentum || MathF.Abs(wheelSpeed) > LeastMomentum)
        {
            Glide(Time.RealDelta);
        }
        else
        {
            (wheelSpeed, momentum) = (0, Vector3.Zero);
            if (GetComponent<SpringMover>() is { Enabled: true })
                return;
            isMoving = false;
            onStoppedMoving?.Invoke();
        }
    }

    private static bool TakesDrags(SceneObject touched)
    {
        foreach (var component in touched.Components)
        {
            if (component is Notices notices ? notices.Drag != null : Operations.Has(component.GetType(), "OnDrag"))
                return true;
        }

        return false;
    }

    private static Vector2 SoftEdge(Panel view) => view.Clip == Clip.Soft ? view.Softness : Vector2.Zero;

    /// <summary>The pivot as shares from the left and from the top.</summary>
    private Vector2 PivotShare => new((int)contentPivot % 3 / 2f, (int)contentPivot / 3 / 2f);

    /// <summary>What is left of a way in the world when only movable axes count.</summary>
    private Vector3 Along(Vector3 way)
    {
        var rotation = Object.Rotation;
        var local = Vector3.Transform(way, Quaternion.Conjugate(rotation));
        return Vector3.Transform(local * new Vector3(Weight, 0), rotation);
    }

    private void Hold()
    {
        (momentum, wheelSpeed) = (Vector3.Zero, 0);
        DisableSpring();
        lastPoint = ScreenSpace.ToWorld(TouchRouter.Touch.Position);

        // Letters are sharp on whole units only.
        var place = Object.LocalPosition;
        Object.LocalPosition = new Vector3(MathF.Round(place.X), MathF.Round(place.Y), place.Z);
        if (panel is { } view)
            view.ClipOffset = new Vector2(MathF.Round(view.ClipOffset.X), MathF.Round(view.ClipOffset.Y));
        if (smoothDragStart)
            return;
        (hasDragStarted, dragStartOffset) = (true, Vector2.Zero);
        onDragStarted?.Invoke();
    }

    private void LetGo()
    {
        if (centerOnChild != null)
        {
            if (hasDragStarted)
                onDragFinished?.Invoke();
            centerOnChild.Recentre();
        }
        else if (hasDragStarted)
        {
            if (restrictWithinPanel && panel is { Clips: true })
                RestrictWithinBounds(dragEffect == DragEffect.None, canMoveHorizontally, canMoveVertically);
            onDragFinished?.Invoke();
        }
    }

    private bool IsBeyondEnd() =>
        panel is { } view && (view.ConstrainOffset(bounds.Min, bounds.Max) * Weight).Length() > 1;

    /// <summary>Moves on by what drag and wheel left, and slows down.</summary>
    private void Glide(float delta)
    {
        momentum -= Vector3.Transform(new Vector3(Weight * (0.05f * wheelSpeed), 0), Object.Rotation);
        wheelSpeed = Springs.Towards(wheelSpeed, 0, 20, delta);
        MoveAbsolute(Springs.Dampen(ref momentum, dampenStrength, delta));
        if (restrictWithinPanel && panel is { Clips: true })
        {
            if (centerOnChild == null || !centerOnChild.IsActiveAndEnabled)
                RestrictWithinBounds(false, canMoveHorizontally, canMoveVertically);
            else if (centerOnChild.NextPageThreshold != 0)
                (momentum, wheelSpeed) = (Vector3.Zero, 0);
            else
                centerOnChild.Recentre();
        }

        onMomentumMove?.Invoke();
    }
}
