using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A long list that makes its few rows itself and tells its owner which data each one shows.</summary>
public class GUIWrapContent : WrapList
{
    /// <summary>Template of the rows.</summary>
    public SceneObject? itemPrefab;

    public Movement movement = Movement.Vertical;

    /// <summary>Number of rows.</summary>
    public int wrapCount;

    /// <summary>Number of data.</summary>
    public int listCount;

    /// <summary>Fills a row: the row, its number among the rows, and the index of its data.</summary>
    [NotContent] public Action<SceneObject, int, int>? UpdateItemData;

    /// <summary>The data that was shown last.</summary>
    protected int mRealIndex;

    public enum Movement { Horizontal, Vertical }

    /// <summary>Makes the rows and collects their views.</summary>
    public void OnStart<T>(ref List<T> list) where T : class
    {
        Begin();
        list.Clear();
        foreach (var row in Rows)
        {
            if (row.GetComponent<T>() is { } view)
                list.Add(view);
        }
    }

    /// <summary>Makes as many rows as the window shows at once, with a spare one for the half that moves out of it.</summary>
    public override void SortBasedOnScrollMovement()
    {
        if (!CacheScrollView())
            return;
        if (itemPrefab == null)
        {
            GameDebug.LogError("itemPrefab不能为空", DebugLevel.None);
            return;
        }

        var region = Panel!.Region;
        wrapCount = (int)MathF.Ceiling((IsHorizontal ? region.Z : region.W) / ItemSize) + 1;
        while (Object.ChildCount < wrapCount)
        {
            var row = itemPrefab.Copy(Object);
            row.Name = (Object.ChildCount - 1).ToString(CultureInfo.InvariantCulture);
            row.Active = false;
        }

        TakeRows(static _ => 0);
        ResetChildPositions();
        View!.ResetPosition();
    }

    /// <summary>Shows rows for so many data. False when there are no rows.</summary>
    public bool CreatItemList(int count)
    {
        ReFreshItem(count);
        if (Rows.Count == 0 || View == null)
            return false;
        View.disableDragIfFits = Rows.Count >= count;
        return true;
    }

    public void ReFreshItem(int count)
    {
        listCount = count;
        SetListCount();
        InitShowUI();
    }

    /// <summary>Lets the rows move over all data.</summary>
    public void SetListCount()
    {
        if (IsFirstTime)
            IsHorizontal = movement == Movement.Horizontal;
        (LowestIndex, HighestIndex) = IsHorizontal ? (0, listCount - 1) : (1 - listCount, 0);
    }

    /// <summary>Shows only rows that have data.</summary>
    public void InitShowUI()
    {
        for (var i = 0; i < Rows.Count && listCount >= 0; i++)
            Rows[i].Active = i < listCount;
    }

    /// <summary>Back to the beginning.</summary>
    public void ResetPositions()
    {
        ResetChildPositions();
        if (View != null)
            View.ResetPosition();
    }

    public void RefreshItem(SceneObject go, int wrapIndex, int realIndex)
    {
        if (UpdateItemData is null)
            return;
        mRealIndex = Math.Abs(realIndex);
        UpdateItemData(go, wrapIndex, mRealIndex);
    }

    protected override void OnCreated() => ShowItem = RefreshItem;

    /// <summary>The owner begins the list.</summary>
    protected override void OnStarted()
    {
    }
}
