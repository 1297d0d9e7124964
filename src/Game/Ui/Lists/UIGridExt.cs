using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lays its children out in cells, line by line, and tells when their number changed.</summary>
public class UIGridExt : Component
{
    public Arrangement arrangement;

    /// <summary>Cells in a line; 0 for one endless line.</summary>
    public int maxPerLine;

    public float cellWidth = 200;
    public float cellHeight = 200;

    /// <summary>Each line stands so much further back.</summary>
    public float rowOffsetZ;

    /// <summary>Lays out on the next frame.</summary>
    public bool repositionNow;

    /// <summary>Children in the order of their names.</summary>
    public bool sorted;

    /// <summary>Hidden children take no place.</summary>
    public bool hideInactive = true;

    public OnReposition? onReposition;
    public OnDataChanged? onDataChange;

    private bool mStarted;

    public enum Arrangement { Horizontal, Vertical }

    public delegate void OnReposition();

    public delegate void OnDataChanged();

    public virtual int MaxPerLine
    {
        get => maxPerLine;
        set
        {
            maxPerLine = value;
            onDataChange?.Invoke();
        }
    }

    /// <summary>Children that were laid out last.</summary>
    public int GridItemCount { get; private set; }

    public static int SortByName(SceneObject a, SceneObject b) => string.CompareOrdinal(a.Name, b.Name);

    public virtual void Reposition()
    {
        if (!mStarted)
        {
            repositionNow = true;
            return;
        }

        var children = Object.Children.Where(c => c.Active || !hideInactive).ToList();
        if (sorted)
            children.Sort(SortByName);
        var line = maxPerLine > 0 ? maxPerLine : int.MaxValue;
        for (var i = 0; i < children.Count; i++)
        {
            var (along, across) = (i % line, i / line);
            var (x, y) = arrangement == Arrangement.Horizontal ? (along, across) : (across, along);
            var z = rowOffsetZ == 0 ? children[i].LocalPosition.Z : rowOffsetZ * y;
            children[i].LocalPosition = new Vector3(cellWidth * x, -cellHeight * y, z);
        }

        var hasChanged = GridItemCount != children.Count;
        GridItemCount = children.Count;
        if (hasChanged)
            onDataChange?.Invoke();
        if (Object.GetComponentAbove<ScrollView>() is { } view)
            view.UpdateScrollbars(true);
        onReposition?.Invoke();
    }

    protected override void OnStarted()
    {
        mStarted = true;
        Reposition();
    }

    protected override void OnFrame()
    {
        if (!repositionNow)
            return;
        repositionNow = false;
        Reposition();
    }
}
