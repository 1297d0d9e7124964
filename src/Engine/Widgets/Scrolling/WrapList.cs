using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Shows long data with a few rows: its object's children. A row that leaves the window of the scroll view above comes back
/// at the other end, and the owner is told which item it shows now. Items of a vertical list count downwards: 0, -1, -2 ...
/// </summary>
public class WrapList : Component
{
    private readonly List<SceneObject> rows = [];

    /// <summary>Fills a row: the row, its number among the rows, and the item's index.</summary>
    [NotContent] public Action<SceneObject, int, int>? ShowItem;

    /// <summary>Length of an item along the list.</summary>
    [Content] public float ItemSize { get; set; } = 100;

    /// <summary>Rows stay between the lowest and the highest index; equal ones set no limit.</summary>
    [Content] public int LowestIndex { get; set; }

    [Content] public int HighestIndex { get; set; }

    /// <summary>Hidden children are no rows.</summary>
    [Content] public bool SkipsHidden { get; set; }

    public ScrollView? View { get; private set; }

    public IReadOnlyList<SceneObject> Rows => rows;

    protected Panel? Panel { get; private set; }

    protected bool IsHorizontal { get; set; }

    /// <summary>Until the list has begun, rows are reported where they stand.</summary>
    protected bool IsFirstTime { get; private set; } = true;

    /// <summary>So many rows stand beside each other and move together.</summary>
    protected virtual int RowsInLine => 1;

    /// <summary>Takes the children as rows, in the order in which they stand, and lays them out anew.</summary>
    public virtual void SortBasedOnScrollMovement()
    {
        if (!CacheScrollView())
            return;
        TakeRows(row => IsHorizontal ? row.LocalPosition.X : -row.LocalPosition.Y);
        ResetChildPositions();
    }

    public virtual void SortAlphabetically()
    {
        if (!CacheScrollView())
            return;
        TakeRows(static row => row.Name, StringComparer.Ordinal);
        ResetChildPositions();
    }

    /// <summary>Lays the rows out from the list's beginning and reports each.</summary>
    public virtual void ResetChildPositions()
    {
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].LocalPosition = IsHorizontal ? new Vector3(i * ItemSize, 0, 0) : new Vector3(0, -i * ItemSize, 0);
            UpdateItem(rows[i], i);
        }
    }

    /// <summary>Moves the rows that left the window to the other end, as far as there are items for them.</summary>
    public virtual void WrapContent()
    {
        if (Panel == null || View == null)
            return;
        var region = Panel.FinalRegion;
        var middle = Object.ToLocal(Panel.Object.ToWorld(new Vector3(region.X, region.Y, 0)));
        var centre = IsHorizontal ? middle.X : middle.Y;
        var length = rows.Count / RowsInLine * ItemSize;
        var isAtEnd = false;
        for (var i = 0; i < rows.Count && length > 0; i++)
        {
            var place = rows[i].LocalPosition;
            var from = IsHorizontal ? place.X : place.Y;
            var to = Wrapped(from, centre, length, ref isAtEnd);
            if (to != from)
                rows[i].LocalPosition = IsHorizontal ? place with { X = to } : place with { Y = to };
            if ((to != from || IsFirstTime) && i % RowsInLine == 0)
                UpdateItem(rows[i], i / RowsInLine);
        }

        // Only at an end of the data may the view spring back.
        View.restrictWithinPanel = isAtEnd;
        View.InvalidateBounds();
    }

    /// <summary>Finds the scroll view above. False when there is none that moves.</summary>
    protected bool CacheScrollView()
    {
        View = Object.GetComponentAbove<ScrollView>();
        if (View == null || !View.canMoveHorizontally && !View.canMoveVertically)
            return false;
        Panel = View.panel;
        IsHorizontal = View.canMoveHorizontally;
        return true;
    }

    protected internal override void OnStarted() => Begin();

    /// <summary>Lays out the rows and follows the view from now on.</summary>
    protected void Begin()
    {
        SortBasedOnScrollMovement();
        WrapContent();
        if (Panel != null)
            Panel.ClipMoved = OnMove;
        IsFirstTime = false;
    }

    protected virtual void OnMove(Panel panel)
    {
        if (IsActiveAndEnabled)
            WrapContent();
    }

    /// <summary>Tells the owner which item a row shows.</summary>
    protected virtual void UpdateItem(SceneObject row, int index)
    {
        var place = IsHorizontal ? row.LocalPosition.X : row.LocalPosition.Y;
        ShowItem?.Invoke(row, index, (int)MathF.Round(place / ItemSize));
    }

    /// <summary>Takes the children as rows, ordered by a key; equal ones stay in the order of the tree.</summary>
    protected void TakeRows<T>(Func<SceneObject, T> key, IComparer<T>? comparer = null)
    {
        rows.Clear();
        rows.AddRange(Object.Children.Where(child => !SkipsHidden || child.Active).OrderBy(key, comparer));
    }

    private float Wrapped(float place, float centre, float length, ref bool isAtEnd)
    {
        while (MathF.Abs(place - centre) > length / 2)
        {
            var next = place + (place < centre ? length : -length);
            var index = (int)MathF.Round(next / ItemSize);
            if (LowestIndex != HighestIndex && (index < LowestIndex || index > HighestIndex))
            {
                isAtEnd = true;
                break;
            }

            place = next;
        }

        return place;
    }
}
