using System.Numerics;

namespace Harbour.Engine;

/// <summary>How a widget becomes quads, and what the drawing remembers of it.</summary>
public partial class Widget
{
    private readonly QuadList quads = new();
    private int look = 1;
    private int drawnLook;
    private int drawnLetters;
    private int drawnDetail;

    /// <summary>
    /// Things from the 3D world stand directly before or behind this widget: it is then drawn in its exact place, never
    /// together with others.
    /// </summary>
    public bool StandsAlone { get; set; }

    /// <summary>Place of the widget in the order of all that the screen draws; 0 until it is first drawn.</summary>
    public int RenderQueue { get; internal set; }

    /// <summary>What the drawing last saw of this widget.</summary>
    internal DrawnState Drawn { get; } = new();

    /// <summary>Grows with every change of the look.</summary>
    internal int LookVersion => look;

    /// <summary>Its quads as they are now, seen from its pivot; built anew only after a change.</summary>
    internal QuadList Quads(Lettering lettering)
    {
        Settle();
        var detail = Detail;
        if (drawnLook == look && drawnLetters == lettering.Version && drawnDetail == detail)
            return quads;
        (drawnLook, drawnLetters, drawnDetail) = (look, lettering.Version, detail);
        quads.Clear();
        Draw(quads, lettering);
        return quads;
    }

    internal override void Empty() => quads.Free();

    /// <summary>How much larger than usual it is drawn: letters of enlarged texts are made anew.</summary>
    protected virtual int Detail => 1;

    /// <summary>Has the widget drawn anew. Properties that change its look call this.</summary>
    protected internal void Redraw() => look++;

    /// <summary>Adds what the widget shows, in its own units, seen from its pivot.</summary>
    protected virtual void Draw(QuadList to, Lettering lettering) { }

    /// <summary>Sets a field that changes the look; an equal value costs nothing.</summary>
    protected bool Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        field = value;
        Redraw();
        return true;
    }
}

/// <summary>What the drawing last saw of a widget; a difference means that its panel is put together anew.</summary>
internal sealed class DrawnState
{
    /// <summary>Of the nearest widget above in the same panel: its fading counts here too.</summary>
    public DrawnState? Above;

    public int Order;
    public int Depth;
    public int Look;
    public int Place;
    public bool IsShown;
    public bool Alone;
    public float Alpha;

    /// <summary>Where it lies on its panel, and where it lay in the round before.</summary>
    public Matrix4x4 Way, LastWay;
    public int Round;

    /// <summary>By depth, equal ones by their order in the tree.</summary>
    public static int Compare(DrawnState a, DrawnState b) =>
        a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.Order.CompareTo(b.Order);
}
