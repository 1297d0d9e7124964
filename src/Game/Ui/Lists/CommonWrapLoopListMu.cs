using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A wrapping list of lines with several items each. It reports lines: the first row of each and the line's index.
/// </summary>
public class TestWrapContentMu : WrapList
{
    /// <summary>Step from item to item in a line.</summary>
    public int sizeItem = 100;

    /// <summary>Items in a line.</summary>
    public int ItemCount = 1;

    /// <summary>Step from line to line.</summary>
    [Content]
    public int CellHeight
    {
        get => (int)ItemSize;
        set => ItemSize = value;
    }

    public int ItemMinIndex
    {
        get => LowestIndex;
        set => LowestIndex = value;
    }

    public int ItemMaxIndex
    {
        get => HighestIndex;
        set => HighestIndex = value;
    }

    public Action<SceneObject, int, int>? onInitializeItem
    {
        get => ShowItem;
        set => ShowItem = value;
    }

    protected override int RowsInLine => Math.Max(1, ItemCount);

    /// <summary>Takes the children as they stand in the tree.</summary>
    public override void SortBasedOnScrollMovement()
    {
        if (!CacheScrollView())
            return;
        TakeRows(static _ => 0);
        ResetChildPositions();
    }

    public override void ResetChildPositions()
    {
        for (var i = 0; i < Rows.Count; i++)
        {
            var (line, slot) = (i / RowsInLine, i % RowsInLine);
            Rows[i].LocalPosition = IsHorizontal
                ? new Vector3(line * CellHeight, -slot * sizeItem, 0)
                : new Vector3(slot * sizeItem, -line * CellHeight, 0);
            if (slot == 0)
                UpdateItem(Rows[i], line);
        }
    }
}

/// <summary>
/// Makes the rows of such a list and tells its owner which line of data each line of rows shows. After new data the owner
/// fills the first lines itself; the list begins to report a moment later.
/// </summary>
public class CommonWrapLoopListMu : Component
{
    private const float ReportDelay = 0.5f;

    /// <summary>Fills a line: its first row, and the index of the line.</summary>
    public CommonWrapLoopList.SetItemUIData? setItemUIData;

    [NotContent] public bool _isActivedWrap;

    public Engine.ScrollView? scroMu;
    public TestWrapContentMu? wrapMu;

    protected int _itemCount;
    protected readonly List<SceneObject> _itemUIList = [];

    public int ItemCountOnOneLine => wrapMu == null ? 0 : wrapMu.ItemCount;

    /// <summary>Makes the rows: as many lines as the window shows, and one more.</summary>
    public List<SceneObject>? OnInitUIMu(SceneObject preItem)
    {
        if (scroMu == null && Object.Parent is { } above)
            scroMu = above.GetComponent<Engine.ScrollView>();
        if (wrapMu == null)
            wrapMu = GetComponent<TestWrapContentMu>();
        if (scroMu == null || wrapMu == null || scroMu.panel is not { } panel)
        {
            Log.Error($"{Object}: a looping list needs a scroll view above and a wrapping list");
            return null;
        }

        _itemCount = (int)MathF.Ceiling(panel.Region.W / wrapMu.CellHeight) + 1;
        _isActivedWrap = false;
        wrapMu.onInitializeItem = UpdateItem;
        while (_itemUIList.Count < _itemCount * wrapMu.ItemCount)
        {
            var row = preItem.Copy(wrapMu.Object);
            row.Name = _itemUIList.Count.ToString(CultureInfo.InvariantCulture);
            _itemUIList.Add(row);
        }

        SetWrapDataMu(_itemCount);
        ResetItemUIPositionsMu();
        return _itemUIList;
    }

    /// <summary>Shows new data; the callback fills the first lines.</summary>
    public virtual void SetUIData<T>(CommonWrapLoopList.SetUIPanelData<T>? callBackFun, List<T> dataList)
    {
        CancelCalls(nameof(SetWrap));
        _isActivedWrap = false;
        var line = Math.Max(1, ItemCountOnOneLine);
        SetWrapDataMu((dataList.Count + line - 1) / line);
        callBackFun?.Invoke(dataList);
        ResetItemUIPositionsMu();
        CallLaterInRealTime(SetWrap, ReportDelay);
    }

    /// <summary>Shows all rows from the beginning.</summary>
    public virtual void ResetItemUIPositionsMu()
    {
        foreach (var row in _itemUIList)
            row.Active = true;
        if (_itemUIList.Count > 0)
            ResetPositionMu();
    }

    /// <summary>Lets the rows move over so many lines.</summary>
    public virtual void SetWrapDataMu(int count)
    {
        if (wrapMu != null)
            (wrapMu.ItemMinIndex, wrapMu.ItemMaxIndex) = (1 - count, 0);
    }

    public virtual void ResetPositionMu()
    {
        if (wrapMu == null || scroMu == null)
            return;
        wrapMu.Enabled = true;
        wrapMu.SortBasedOnScrollMovement();
        scroMu.ResetPosition();
    }

    public void UpdateItem(SceneObject obj, int index, int realIndex)
    {
        if (_isActivedWrap)
            setItemUIData?.Invoke(obj, Math.Abs(realIndex));
    }

    public void SetWrap() => _isActivedWrap = true;

    protected override void OnDestroyed()
    {
        _itemUIList.Clear();
        _isActivedWrap = false;
    }
}
