using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A row of a long ranking. It is told which entry it shows, and when the list has come to rest.</summary>
public abstract class BaseListItem : Component
{
    /// <summary>The entry that is shown; -1 before the first.</summary>
    [NotContent] public int itemIndex = -1;

    public virtual void OnStopedList()
    {
    }

    public virtual void OnSetItemData(int index, object obj) => itemIndex = index;
}

/// <summary>A long ranking that any rows can show: it keeps a window of them, however many entries there are.</summary>
public sealed class AdvenceListContent : GUIWrapContent
{
    public float cellHeight = 100;

    /// <summary>Template of the rows.</summary>
    public BaseListItem? item;

    private List<BaseListItem> itemList = [];
    private List<object> dataList = [];

    /// <summary>The first entry that is to be seen.</summary>
    public int index => View == null ? 0
        : Math.Clamp((int)MathF.Floor(-View.Object.GetComponent<Panel>()!.ClipOffset.Y / cellHeight), 0,
            Math.Max(0, dataList.Count - wrapCount + 1));

    /// <summary>Shows other entries, from the first on.</summary>
    public void setData(List<object> list)
    {
        if (item == null)
            return;
        dataList = list;
        if (itemList.Count == 0)
        {
            (itemPrefab, ItemSize, UpdateItemData) = (item.Object, cellHeight, Bind);
            OnStart(ref itemList);
        }

        if (!CreatItemList(list.Count))
            return;
        ResetPositions();
        View!.onStoppedMoving = allItemStoped;
        allItemStoped();
    }

    /// <summary>Shows nothing.</summary>
    public void itemClear() => setData([]);

    private void Bind(SceneObject row, int place, int entry)
    {
        if (entry < dataList.Count)
            row.GetComponent<BaseListItem>()?.OnSetItemData(entry, dataList[entry]);
    }

    private void allItemStoped()
    {
        foreach (var row in itemList.Where(static row => row.Object.Active))
            row.OnStopedList();
    }
}
