using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A list or grid of any length with no more rows than its window shows. It knows only how many data there are; the owner
/// fills each row that it places.
/// </summary>
[StageOrder(1)]
public partial class UIFantasticTable : Component
{
    public FitType m_FitType;
    public Movement m_Movement;

    /// <summary>Items in a line across the way of scrolling.</summary>
    public int m_Columns;

    /// <summary>Takes the item's size from the template.</summary>
    public bool m_IsResetHeightOrWidth;

    public int m_ItemWidth;
    public int m_ItemHeight;

    /// <summary>Gaps between items.</summary>
    public Vector2 m_Padding;

    public float m_TopSpace;
    public float m_BottomAddLength;
    public SceneObject? m_ItemObject;

    /// <summary>The template itself is the first row.</summary>
    public bool m_UseItemObjectInList = true;

    /// <summary>The first rows appear one by one.</summary>
    public bool m_IsAnimation = true;

    public int m_TempDataCount;

    /// <summary>Fills a row: the row, the index of its data, and its own number.</summary>
    [NotContent] public OnReposition? onReposition;

    /// <summary>Told each row once, when it is made.</summary>
    [NotContent] public Action<SceneObject>? onChildrenComponent;

    /// <summary>Told once, when the table is first filled.</summary>
    [NotContent] public Action? onCreateItemEnd;

    private readonly List<UIFantasticTableItem> m_ItemList = [];
    private readonly Queue<UIFantasticTableItem> m_UnusedQueue = new();
    private SceneObject? m_ItemTemplete;
    private Panel? m_Panel;
    private UIFantasticScrollView? m_ScrollView;
    private Routine? filling;
    private int m_MaxLineCount = 1;
    private int m_CurLineIndex = -1;
    private int m_TableDataCount;
    private int childCount;
    private bool m_IsInitEnd;
    private bool hasMoved;

    public enum FitType { Non, Autoregulation, CapacityConstantBgFit }

    public enum Movement { Horizontal, Vertical }

    public delegate void OnReposition(SceneObject row, int dataIndex, int childIndex);

    public int TableDataCount
    {
        get => m_TableDataCount;
        set
        {
            if (m_TableDataCount == value)
                return;
            m_TableDataCount = value;
            if (m_IsInitEnd)
                UpdateContentSize();
            else
                BeginFilling();
        }
    }

    /// <summary>For the owner's use.</summary>
    public object[]? m_Args { get; private set; }

    /// <summary>Fills every row anew.</summary>
    public void RefreshData()
    {
        if (!m_IsInitEnd)
            return;
        m_CurLineIndex = -1;
        foreach (var item in m_ItemList)
            item.m_DataIndex = -1;
        Validate();
    }

    public void Reposition()
    {
        TableDataCount = m_TempDataCount;
        RefreshData();
    }

    /// <summary>Number of the row that shows an index; 0 also when none does.</summary>
    public int GetItemChildIndexByIndex(int index) => m_ItemList.Find(i => i.m_DataIndex == index)?.m_ChildIndex ?? 0;

    public void SetArgs(object[] args) => m_Args = args;

    /// <summary>
    /// The window moved. Every second move looks for rows that left it; a last odd one is seen to in the same frame.
    /// </summary>
    public void OnPanelMove(Panel panel)
    {
        if (!m_IsInitEnd)
            return;
        hasMoved = !hasMoved;
        if (!hasMoved)
            Validate();
    }

    protected override void OnCreated()
    {
        m_Panel = Object.GetComponentAbove<Panel>();
        if (m_Panel == null)
        {
            Log.Error("没有UIPanel 组件");
            return;
        }

        m_ScrollView = m_Panel.GetComponent<UIFantasticScrollView>();
        m_Panel.ClipMoved = OnPanelMove;
    }

    protected override void OnEnabled()
    {
        if (!m_IsInitEnd && m_TableDataCount > 0)
            BeginFilling();
    }

    protected override void OnDisabled() => StopRoutine(filling);

    protected override void OnLateFrame()
    {
        if (!hasMoved)
            return;
        hasMoved = false;
        Validate();
    }

    /// <summary>Fills the table from its beginning. A count that changes meanwhile begins it anew.</summary>
    private void BeginFilling()
    {
        StopRoutine(filling);
        if (m_Panel != null && IsActiveAndEnabled)
            filling = StartRoutine(Fill());
    }

    private IEnumerator Fill()
    {
        yield return null;
        Release(static _ => true);
        m_CurLineIndex = -1;
        if (m_IsAnimation)
        {
            m_CurLineIndex = 0;
            for (var i = 0; i < Columns * m_MaxLineCount && i < m_TableDataCount; i++)
            {
                CreateRow(i);
                yield return null;
            }
        }

        m_IsInitEnd = true;
        Validate();
        onCreateItemEnd?.Invoke();
    }

    /// <summary>Brings the rows in line with what the window shows.</summary>
    private void Validate()
    {
        var line = FirstLine();
        if (line < 0 || line == m_CurLineIndex)
            return;
        m_CurLineIndex = line;
        var first = line * Columns;
        Release(item => item.m_DataIndex < first
            || item.m_DataIndex >= Math.Min(m_TableDataCount, first + Columns * m_MaxLineCount));

        // The first row ever made sets the number of lines.
        for (var i = first; i < first + Columns * m_MaxLineCount && i < m_TableDataCount; i++)
        {
            if (!IsShown(i))
                CreateRow(i);
        }
    }

    private bool IsShown(int index)
    {
        foreach (var item in m_ItemList)
        {
            if (item.m_DataIndex == index)
                return true;
        }

        return false;
    }

    /// <summary>Puts rows aside, the last first.</summary>
    private void Release(Predicate<UIFantasticTableItem> wanted)
    {
        for (var i = m_ItemList.Count - 1; i >= 0; i--)
        {
            var item = m_ItemList[i];
            if (!wanted(item))
                continue;
            m_ItemList.RemoveAt(i);
            item.OnHide();
            m_UnusedQueue.Enqueue(item);
        }
    }

    private void CreateRow(int index)
    {
        if (!m_UnusedQueue.TryDequeue(out var item))
            item = MakeRow();
        if (item is null)
            return;
        item.m_DataIndex = index;
        item.OnShow(PlaceOf(index));
        m_ItemList.Add(item);
        onReposition?.Invoke(item.m_Item, index, item.m_ChildIndex);
    }

    private UIFantasticTableItem? MakeRow()
    {
        var isFirst = m_ItemTemplete == null;
        if (isFirst)
        {
            m_ItemTemplete = m_ItemObject;
            SetUpSizes();
            UpdateContentSize();
        }

        if (m_ItemTemplete == null)
            return null;
        var row = isFirst && m_UseItemObjectInList ? m_ItemTemplete : m_ItemTemplete.Copy(Object);
        var item = new UIFantasticTableItem(row, childCount++);
        onChildrenComponent?.Invoke(row);
        if (m_FitType == FitType.CapacityConstantBgFit && row.GetComponent<UIFitItemBase>() is { } fit)
            Fit(fit);
        return item;
    }
}

/// <summary>A row of a table and what it shows.</summary>
public sealed class UIFantasticTableItem(SceneObject row, int childIndex)
{
    private static readonly Vector3 OutOfSight = new(10000, 10000, 10000);

    public SceneObject m_Item { get; } = row;

    /// <summary>Number of the row in the order of making.</summary>
    public int m_ChildIndex { get; } = childIndex;

    /// <summary>Index of its data; -1 for none.</summary>
    public int m_DataIndex { get; set; } = -1;

    public void OnShow(Vector3 position) => m_Item.LocalPosition = position;

    public void OnHide() => m_Item.LocalPosition = OutOfSight;
}

/// <summary>A row whose plate takes the room that there is for it.</summary>
public class UIFitItemBase : Component
{
    public Sprite? m_FitBg;

    public void SetFitBgWidth(int w)
    {
        if (m_FitBg != null)
            m_FitBg.Width = w;
    }

    public void SetFitBgHeight(int h)
    {
        if (m_FitBg != null)
            m_FitBg.Height = h;
    }
}
