using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Makes the rows of a wrapping list and tells its owner which data each one shows. After new data the owner fills the first
/// rows itself; the list begins to report a moment later.
/// </summary>
public class CommonWrapLoopList : Component
{
    private const float ReportDelay = 0.1f;

    /// <summary>Fills a row with the data of an index.</summary>
    public SetItemUIData? setItemUIData;

    /// <summary>For owners; the list never calls it.</summary>
    public ShowItemUI? showItemUI;

    /// <summary>Rows are reported.</summary>
    [NotContent] public bool _isActivedWrap;

    public Engine.ScrollView? _scro;
    public WrapList? _wrap;

    protected bool _isVertical = true;
    protected int _itemCount;
    protected readonly List<SceneObject> _itemUIList = [];

    public delegate void SetItemUIData(SceneObject go, int index);

    public delegate void ShowItemUI(SceneObject go, bool isShow);

    public delegate void SetUIPanelData<T>(List<T> list);

    /// <summary>Makes the rows. None without a template.</summary>
    public List<SceneObject>? OnInitUI(SceneObject? preItem)
    {
        if (preItem == null || !MakeRows(preItem))
            return null;
        SetWrapData(_itemCount);
        ResetItemUIPositions();
        return _itemUIList;
    }

    /// <summary>Makes the rows and shows those that have data.</summary>
    public List<SceneObject>? OnInitUI(SceneObject preItem, int dataCount)
    {
        if (!MakeRows(preItem))
            return null;
        ShowUIItem(dataCount);
        SetWrapData(dataCount == 0 ? _itemCount : dataCount);
        ResetItemUIPositions();
        return _itemUIList;
    }

    /// <summary>Shows new data; the callback fills the first rows.</summary>
    public virtual void SetUIData<T>(SetUIPanelData<T>? callBackFun, List<T>? dataList)
    {
        CancelCalls(nameof(SetWrap));
        _isActivedWrap = false;
        if (dataList is null)
            return;
        SetWrapData(dataList.Count);
        callBackFun?.Invoke(dataList);
        ShowUIItem(dataList.Count);
        ResetItemUIPositions();
        CallLaterInRealTime(SetWrap, ReportDelay);
    }

    public void ShowUIItem(int DataCount)
    {
        for (var i = 0; i < _itemUIList.Count; i++)
            _itemUIList[i].Active = i < DataCount;
    }

    public virtual void ResetItemUIPositions()
    {
        if (_wrap == null)
            return;
        for (var i = 0; i < _itemUIList.Count; i++)
            _itemUIList[i].LocalPosition = _isVertical ? new Vector3(0, -i * _wrap.ItemSize, 0)
                : new Vector3(i * _wrap.ItemSize, 0, 0);
        ResetWrapPosition();
    }

    public virtual void ResetWrapPosition()
    {
        if (_wrap == null || _scro == null)
            return;
        _wrap.Enabled = true;
        _wrap.SortBasedOnScrollMovement();
        _scro.ResetPosition();
    }

    /// <summary>Lets the rows move over so many data. A list that shows all of them at once rests.</summary>
    public virtual void SetWrapData(int count)
    {
        if (_scro != null)
            _scro.disableDragIfFits = count <= _itemUIList.Count;
        if (_wrap != null)
            (_wrap.LowestIndex, _wrap.HighestIndex) = _isVertical ? (1 - count, 0) : (0, count - 1);
    }

    public void UpdateItem(SceneObject obj, int index, int realIndex)
    {
        if (_isActivedWrap)
            setItemUIData?.Invoke(obj, Math.Abs(realIndex));
    }

    public void SetWrap() => _isActivedWrap = true;

    /// <summary>Makes as many rows as the window shows, and one more; those that exist stay.</summary>
    private bool MakeRows(SceneObject preItem)
    {
        if (_scro == null)
            _scro = Object.GetComponentBelow<Engine.ScrollView>(withInactive: true);
        if (_wrap == null)
            _wrap = Object.GetComponentBelow<WrapList>(withInactive: true);
        if (_scro == null || _wrap == null || _scro.panel is not { } panel)
        {
            Log.Error($"{Object}: a looping list needs a scroll view and a wrapping list");
            return false;
        }

        _isVertical = _scro.canMoveVertically;
        _itemCount = (int)MathF.Ceiling((_isVertical ? panel.Region.W : panel.Region.Z) / _wrap.ItemSize) + 1;
        _isActivedWrap = false;
        _wrap.ShowItem = UpdateItem;
        while (_itemUIList.Count < _itemCount)
            _itemUIList.Add(preItem.Copy(_wrap.Object));
        return true;
    }
}
