using System.Numerics;

namespace Harbour.Engine;

/// <summary>The point of a widget that its position tells, and that stays when its size changes.</summary>
public enum Pivot { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight }

/// <summary>
/// A rectangle on the screen: its object's position is its pivot, y upwards, in units of the 1280 x 720 design. Draws
/// nothing by itself.
/// </summary>
public partial class Widget : Component
{
    private float width = 100;
    private float height = 100;
    private Pivot pivot = Pivot.Centre;
    private Colour colour = Colour.White;

    /// <summary>Raised after the size changed.</summary>
    public event Action? Resized;

    [Content]
    public float Width
    {
        get
        {
            Settle();
            return width;
        }
        set => Resize(value, height);
    }

    [Content]
    public float Height
    {
        get
        {
            Settle();
            return height;
        }
        set => Resize(width, value);
    }

    [Content]
    public Pivot Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>Within its panel higher numbers draw above lower ones.</summary>
    [Content]
    public virtual int Depth { get; set; }

    /// <summary>Tints this widget alone.</summary>
    [Content]
    public Colour Colour
    {
        get => colour;
        set => Set(ref colour, value);
    }

    /// <summary>Fades this widget and everything below it.</summary>
    [Content]
    public float Alpha { get; set; } = 1;

    /// <summary>Not wholly transparent by itself.</summary>
    public bool IsVisible => Alpha * colour.A > 0.001f;

    /// <summary>Reads in a mirrored panel as it does elsewhere, instead of being turned round too.</summary>
    public virtual bool KeepsSides => false;

    /// <summary>Stands in a mirrored panel.</summary>
    public bool IsMirrored => Unmirrored.IsMirrored(Object);

    /// <summary>The nearest panel here or above; it draws the widget.</summary>
    public Panel? Panel => Object.GetComponentAbove<Panel>();

    /// <summary>Lower left corner seen from the pivot.</summary>
    public Vector2 LocalStart
    {
        get
        {
            Settle();
            return new Vector2(-(int)pivot % 3 * 0.5f * width, (int)pivot / 3 * 0.5f * height - height);
        }
    }

    /// <summary>Changes the size; the pivot's edge stays in place.</summary>
    public void Resize(float newWidth, float newHeight)
    {
        (newWidth, newHeight) = (Math.Max(0, newWidth), Math.Max(0, newHeight));
        if (newWidth == width && newHeight == height)
            return;
        (width, height) = (newWidth, newHeight);
        Redraw();
        OnResized();
        Resized?.Invoke();
    }

    /// <summary>Tells the position by another point of the widget; the rectangle stays where it is.</summary>
    public void MovePivot(Pivot next)
    {
        var before = LocalStart;
        Pivot = next;
        Object.LocalPosition += Vector3.Transform(new Vector3(before - LocalStart, 0) * Object.LocalScale, Object.LocalRotation);
    }

    /// <summary>Corners in the world: lower left, upper left, upper right, lower right.</summary>
    public Vector3[] WorldCorners()
    {
        var corners = new Vector3[4];
        WorldCorners(corners);
        return corners;
    }

    /// <summary>The same for whoever asks often and brings the room for them.</summary>
    public void WorldCorners(Span<Vector3> corners)
    {
        var (start, matrix) = (LocalStart, Object.Matrix);
        corners[0] = Vector3.Transform(new Vector3(start.X, start.Y, 0), matrix);
        corners[1] = Vector3.Transform(new Vector3(start.X, start.Y + height, 0), matrix);
        corners[2] = Vector3.Transform(new Vector3(start.X + width, start.Y + height, 0), matrix);
        corners[3] = Vector3.Transform(new Vector3(start.X + width, start.Y, 0), matrix);
    }

    /// <summary>Turns the widget round its own middle.</summary>
    internal Matrix4x4 TurnBack() =>
        Matrix4x4.CreateScale(-1, 1, 1) * Matrix4x4.CreateTranslation(2 * LocalStart.X + Width, 0, 0);

    protected virtual void OnResized() { }

    /// <summary>Brings the size up to date before it is read: a text's size follows its letters.</summary>
    protected virtual void Settle() { }
}
