using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A short list in rows and columns. Its children "A", "B" and "C" show where the first, the next in the row and the next
/// below stand; "A" is the template of all.
/// </summary>
public class GUISingleMultList : GUIComponentBase
{
    /// <summary>Told the place of a row that is clicked.</summary>
    public VoidMultList? onClick;

    public SceneObject? A;

    /// <summary>Step from column to column.</summary>
    public float rowSpace;

    /// <summary>Step from row to row.</summary>
    public float colSpace;

    public int maxCacheListCount = 20;

    private GameObjectListCache? cache;
    private Engine.ScrollView? scrollView;
    private bool isSetUp;

    /// <summary>Rows that were shown last.</summary>
    private int shown;

    public delegate void VoidMultList(int index);

    /// <summary>Puts the list into a scroll view.</summary>
    public SceneObject ScrollView
    {
        set
        {
            scrollView = value.GetComponent<Engine.ScrollView>();
            Object.SetParent(value);
        }
    }

    /// <summary>Shows so many rows, so many of them beside each other.</summary>
    public void InSize(int len, int max)
    {
        Object.Active = true;
        if (max != 0)
            InSize((len + max - 1) / max, max, len % max, max);
    }

    /// <summary>Shows rows of so many columns, the last row with a number of its own unless that is 0.</summary>
    public void InSize(int row, int col, int count, int max)
    {
        maxCacheListCount = Math.Max(maxCacheListCount, row * col);
        if (cache is not null)
            cache.MaxCacheValue = maxCacheListCount;
        Release();
        for (var i = 0; i < row; i++)
        {
            var columns = i == row - 1 && count != 0 ? count : col;
            for (var j = 0; j < columns; j++)
                AddSingleData(j, i, false);
        }

        AllDataUpdate();
    }

    /// <summary>Hands each row its object; rows beyond the end get none.</summary>
    public void Info(object[] infos)
    {
        for (var i = 0; ItemList() is { } rows && i < rows.Count; i++)
        {
            if (rows[i].GetComponent<GUISingleItemList>() is not { } row)
                return;
            row.Info(i < infos.Length ? infos[i] : null);
            row.ReStart();
        }
    }

    /// <summary>Adds a row at the end of a single column.</summary>
    public void AddOtherList(object cdata)
    {
        if (AddSingleData(0, 0, true) is { } added && added.GetComponent<GUISingleItemList>() is { } row)
            row.Info(cdata);
        AllDataUpdate();
    }

    /// <summary>Numbers the rows, also by their names, and listens to their clicks.</summary>
    public void AllDataUpdate()
    {
        if (ItemList() is not { } rows)
            return;
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].Name = $"{i}";
            if (rows[i].GetComponent<GUISingleItemList>() is { } row)
                (row.index, row.onClick) = (i, OnComponentClick);
        }

        if (scrollView != null && scrollView.canMoveHorizontally && rows.Count > 0 && GetComponent<Widget>() is { } widget)
            widget.Width = (int)rows[^1].LocalPosition.X + (int)rowSpace / 2;
        if (Object.GetComponentAbove<Engine.ScrollView>() is not { } view)
            return;
        view.UpdateScrollbars();
        if (rows.Count == 0)
            return;

        // A view that was far down a longer list would show nothing of this one.
        if (rows.Count < shown && view.IsActiveAndEnabled)
        {
            view.DisableSpring();
            view.RestrictWithinBounds(instant: true);
        }

        shown = rows.Count;
    }

    /// <summary>Puts a row at a column and line, or, appending, all rows below each other. None without a template.</summary>
    public SceneObject? AddSingleData(float j, float i, bool outAdd)
    {
        SetUp();
        if (A == null)
            return null;
        cache ??= new GameObjectListCache(A) { MaxCacheValue = maxCacheListCount };
        var row = cache.Spawn();
        GameObjectExtending.SetObjParent(row, Object);
        row.LocalPosition = PlaceOf(A, j, i);
        row.Active = true;
        for (var k = 0; outAdd && k < cache.ContainerSpawn!.Count; k++)
            cache.ContainerSpawn[k].LocalPosition = PlaceOf(A, j, k);
        return row;
    }

    public void OnComponentClick(int index)
    {
        onClick?.Invoke(index);
        foreach (var spawned in ItemList() ?? [])
        {
            if (spawned.GetComponent<GUISingleItemList>() is { } row && row.A_Sprite != null)
                row.A_Sprite.Colour = Colour.White;
        }
    }

    /// <summary>The rows in their order; none before the first.</summary>
    public List<SceneObject>? ItemList() => cache?.ContainerSpawn;

    public GUISingleItemList? GetItemByIndex(int index) => ItemList()?[index].GetComponent<GUISingleItemList>();

    /// <summary>Takes all rows away.</summary>
    public void Release() => cache?.RecycleList();

    protected override void Init() => SetUp();

    private Vector3 PlaceOf(SceneObject first, float column, float line) =>
        first.LocalPosition + new Vector3(rowSpace * column, colSpace * line, 0);

    /// <summary>Reads the steps off the template's children. A panel may fill the list before it is shown.</summary>
    private void SetUp()
    {
        if (isSetUp)
            return;
        isSetUp = true;
        A = Object.Find("A");
        if (A == null)
            return;
        A.GetOrAddComponent<GUISingleItemList>();
        if (Object.Find("B") is { } next)
        {
            rowSpace = next.LocalPosition.X - A.LocalPosition.X;
            next.Destroy();
        }

        if (Object.Find("C") is { } below)
        {
            colSpace = below.LocalPosition.Y - A.LocalPosition.Y;
            below.Destroy();
        }

        A.Active = false;
    }
}
