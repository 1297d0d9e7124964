using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a button or sprite can do, told by its tint.</summary>
public enum ButtonState { Normal = 0, Disabled = 1, CanClickDisabled = 2, Gray = 3 }

/// <summary>
/// Base of the components through which panels use their widgets: finds the widget on its object and turns what the player
/// does with it into calls. They come only while the object's hit area is switched on.
/// </summary>
public abstract class GUIComponentBase : Component
{
    /// <summary>Between two clicks anywhere in the game, in seconds.</summary>
    protected const float ClickPause = 0.3f;

    public VoidComponentDelegate? onComponentClick;
    public VoidComponentDelegate? onComponentDoubleClick;
    public BoolComponentDelegate? onComponentHover;
    public BoolComponentDelegate? onComponentPress;
    public BoolComponentDelegate? onComponentSelect;
    public FloatComponentDelegate? onComponentScroll;
    public KeyCodeComponentDelegate? onComponentKey;

    /// <summary>On its first frame the hit area takes the size <see cref="boxSize"/>.</summary>
    public bool reSize;

    public Vector3 boxSize;

    public delegate void VoidComponentDelegate();

    public delegate void BoolComponentDelegate(bool state);

    public delegate void FloatComponentDelegate(float delta);

    public delegate void KeyCodeComponentDelegate(Key key);

    /// <summary>Lets the player drag the picture to another slot, if it can be dragged at all.</summary>
    public bool isDrag
    {
        set
        {
            if (GetComponent<GUISingleDragObject>() is { } drag)
                drag.isDrag = value;
        }
    }

    public bool isColliderEnabled => GetComponent<HitArea>() is { Enabled: true };

    public void Show() => ShowOrHide(true);

    public void Hide() => ShowOrHide(false);

    public void ShowOrHide(bool isShow)
    {
        if (isShow != Object.ActiveInTree)
            Object.Active = isShow;
    }

    public void ReStart() => OnStart();

    /// <summary>Once, when the object is made.</summary>
    protected virtual void Init()
    {
    }

    /// <summary>Once, on the first frame.</summary>
    protected virtual void OnStart()
    {
    }

    protected virtual void OnUpdate(float deltaTime)
    {
    }

    protected override void OnCreated() => Init();

    protected override void OnStarted()
    {
        OnStart();
        if (reSize && GetComponent<HitArea>() is { } area)
            area.Resize(new Vector2(boxSize.X, boxSize.Y), area.Centre);
    }

    /// <summary>
    /// Sees to it that the object takes touches: over its own widget, else over all that lies below it. A hit area of the
    /// template's keeps its size. An object that can't be seen is hidden.
    /// </summary>
    protected void AddBoxCollider(bool isReset)
    {
        var widget = GetComponent<Widget>();
        if (isReset && widget != null)
        {
            widget.Resize(1, 1);
            var size = Bounds2.Of(Object, Object).Size;
            widget.Resize(MathF.Truncate(size.X), MathF.Truncate(size.Y));
        }

        if (widget != null && !widget.IsVisible)
            Object.Active = false;
        if (GetComponent<HitArea>() != null)
            return;
        var area = Object.AddComponent<HitArea>();
        if (widget != null)
            return;
        var bounds = Bounds2.Of(Object, Object, withInactive: true);
        area.Resize(bounds.Size, bounds.Centre);
    }

    /// <summary>The first text here or below that is shown; one that is hidden only when there is no other.</summary>
    protected Label? FindLabel() => Object.GetComponentBelow<Label>() ?? Object.GetComponentBelow<Label>(withInactive: true);

    /// <summary>Sets the tint that tells a state.</summary>
    protected static void Tint(Sprite sprite, ButtonState state) => sprite.Colour = state switch
    {
        ButtonState.Normal => Colour.White,
        ButtonState.Disabled or ButtonState.CanClickDisabled => Colour.Black,
        ButtonState.Gray => Colour.White.WithAlpha(0.5f),
        _ => sprite.Colour,
    };

    private void OnClick() => Tell(onComponentClick);

    private void OnDoubleClick() => Tell(onComponentDoubleClick);

    private void OnHover(bool state) => Tell(onComponentHover, state);

    private void OnPress(bool state) => Tell(onComponentPress, state);

    private void OnSelect(bool state) => Tell(onComponentSelect, state);

    private void OnScroll(float delta)
    {
        if (isColliderEnabled)
            onComponentScroll?.Invoke(delta);
    }

    private void OnKey(Key key)
    {
        if (isColliderEnabled)
            onComponentKey?.Invoke(key);
    }

    private void Tell(VoidComponentDelegate? listener)
    {
        if (isColliderEnabled)
            listener?.Invoke();
    }

    private void Tell(BoolComponentDelegate? listener, bool state)
    {
        if (isColliderEnabled)
            listener?.Invoke(state);
    }
}
