using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// A plain button: answers the press with its looks and raises a click. Its target shows the states; a state without a
/// sprite keeps the normal one.
/// </summary>
public sealed class Button : Component
{
    private string normal = "";
    private bool isPressed;
    private bool isHovered;

    /// <summary>Raised on a click while enabled.</summary>
    [NotContent] public Action? Clicked;

    /// <summary>The sprite that shows the states; the one on the object unless given.</summary>
    [Content] public Sprite? Target { get; set; }

    [Content] public string HoverSprite { get; set; } = "";

    [Content] public string PressedSprite { get; set; } = "";

    [Content] public string DisabledSprite { get; set; } = "";

    public void ResetToNormal() => (isPressed, isHovered) = (false, false);

    protected internal override void OnCreated()
    {
        if (Target == null)
            Target = GetComponent<Sprite>();
        normal = Target == null ? "" : Target.SpriteName;
    }

    protected internal override void OnEnabled() => Show();

    protected internal override void OnDisabled()
    {
        ResetToNormal();
        Show();
    }

    private void OnPress(bool down)
    {
        isPressed = down;
        Show();
    }

    private void OnHover(bool over)
    {
        isHovered = over;
        Show();
    }

    private void OnClick()
    {
        if (IsActiveAndEnabled)
            Clicked?.Invoke();
    }

    private void Show()
    {
        if (Target == null)
            return;
        var look = !Enabled ? DisabledSprite : isPressed ? PressedSprite : isHovered ? HoverSprite : normal;
        Target.SpriteName = look.Length > 0 ? look : normal;
    }
}

/// <summary>A value from 0 to 1 that shows as a bar and can be dragged.</summary>
public class Slider : Component
{
    private float value = 1;

    /// <summary>Raised when the value really changed, by the player or by code.</summary>
    [NotContent] public Action<float>? Changed;

    /// <summary>Raised when the player lets go.</summary>
    [NotContent] public Action? Released;

    [Content]
    public float Value
    {
        get => value;
        set
        {
            var next = Math.Clamp(float.IsNaN(value) ? 0 : value, 0, 1);
            if (Steps > 1)
                next = MathF.Round(next * (Steps - 1)) / (Steps - 1);
            if (this.value == next)
                return;
            this.value = next;
            Show();
            Changed?.Invoke(next);
        }
    }

    /// <summary>So many values are possible; 0 or 1 for any.</summary>
    [Content] public int Steps { get; set; }

    [Content] public Widget? Background { get; set; }

    [Content] public Widget? Fore { get; set; }

    [Content] public SceneObject? Thumb { get; set; }

    [Content] public FillFrom From { get; set; }

    /// <summary>Only shows its value.</summary>
    [Content] public bool IsReadOnly { get; set; }

    /// <summary>Fades the whole bar.</summary>
    public float Alpha
    {
        get => GetComponent<Widget>() is { } widget ? widget.Alpha : 1;
        set
        {
            if (GetComponent<Widget>() is { } widget)
                widget.Alpha = value;
        }
    }

    protected bool IsUpright => From is FillFrom.Bottom or FillFrom.Top;

    /// <summary>The stretch along which the value runs: the background's, else the own widget's.</summary>
    protected Widget? Track => Background != null ? Background : GetComponent<Widget>();

    protected internal override void OnEnabled() => Show();

    /// <summary>Brings bar and thumb in line with the value.</summary>
    protected virtual void Show()
    {
        if (Fore is Sprite { Kind: SpriteKind.Filled } sprite)
            sprite.Fill = value;
        else if (Fore != null)
            Stretch(Fore, 0, value);
        if (Thumb != null && Track is { } track)
            Thumb.Position = track.Object.ToWorld(new Vector3(PointAt(track, value), 0));
    }

    /// <summary>Lays a widget over a part of the track.</summary>
    protected void Stretch(Widget bar, float start, float end)
    {
        if (Track is not { } track)
            return;
        fullSize ??= FullSize(bar, track);
        var room = fullSize.Value;
        bar.Object.Active = end > start;
        var (from, to) = From is FillFrom.Right or FillFrom.Top ? (1 - end, 1 - start) : (start, end);
        var inset = (new Vector2(track.Width, track.Height) - room) / 2;
        var low = track.LocalStart + inset + (IsUpright ? new Vector2(0, from * room.Y) : new Vector2(from * room.X, 0));
        bar.Resize(IsUpright ? room.X : (to - from) * room.X, IsUpright ? (to - from) * room.Y : room.Y);
        bar.Object.Position = track.Object.ToWorld(new Vector3(low - bar.LocalStart, 0));
    }

    /// <summary>Size of the bar when it covers everything.</summary>
    protected virtual Vector2 FullSize(Widget bar, Widget track) => new(bar.Width, bar.Height);

    /// <summary>The player holds the bar at a point of the screen.</summary>
    protected virtual void Take(Vector2 point, bool begins) => Value = ValueAt(point);

    /// <summary>The value that a point of the screen stands for.</summary>
    protected float ValueAt(Vector2 point)
    {
        if (Track is not { } track)
            return value;
        var local = track.Object.ToLocal(ScreenSpace.ToWorld(point));
        var start = track.LocalStart;
        var share = IsUpright ? (local.Y - start.Y) / Math.Max(1, track.Height) : (local.X - start.X) / Math.Max(1, track.Width);
        return From is FillFrom.Right or FillFrom.Top ? 1 - share : share;
    }

    private Vector2? fullSize;

    private Vector2 PointAt(Widget track, float at)
    {
        var share = From is FillFrom.Right or FillFrom.Top ? 1 - at : at;
        return track.LocalStart + (IsUpright ? new Vector2(track.Width / 2, share * track.Height)
            : new Vector2(share * track.Width, track.Height / 2));
    }

    private void OnPress(bool down)
    {
        if (IsReadOnly || !IsActiveAndEnabled)
            return;
        if (down)
            Take(Input.Pointer, begins: true);
        else
            Released?.Invoke();
    }

    private void OnDrag(Vector2 delta)
    {
        if (!IsReadOnly && IsActiveAndEnabled)
            Take(Input.Pointer, begins: false);
    }
}

/// <summary>On or off. In a group only one is on.</summary>
public sealed class Toggle : Component
{
    private bool isOn;

    /// <summary>Raised when the state changed.</summary>
    [NotContent] public Action<bool>? Changed;

    [Content]
    public bool IsOn
    {
        get => isOn;
        set => Set(value, tell: true);
    }

    /// <summary>Toggles of one number exclude each other; 0 for none.</summary>
    [Content] public int Group { get; set; }

    /// <summary>Shown while on.</summary>
    [Content] public Widget? Mark { get; set; }

    /// <summary>Changes the state, and tells about it unless asked not to.</summary>
    public void Set(bool value, bool tell)
    {
        if (isOn == value)
            return;
        isOn = value;
        Show();
        if (value && Group != 0 && Object is not null && Object.ActiveInTree)
        {
            foreach (var other in World.FindComponents<Toggle>().Where(t => t != this && t.Group == Group))
                other.Set(false, tell);
        }

        if (tell)
            Changed?.Invoke(value);
    }

    protected internal override void OnEnabled() => Show();

    private void Show()
    {
        if (Mark != null)
            Mark.Object.Active = isOn;
    }

    private void OnClick()
    {
        if (IsActiveAndEnabled && (Group == 0 || !isOn))
            IsOn = !isOn;
    }
}
