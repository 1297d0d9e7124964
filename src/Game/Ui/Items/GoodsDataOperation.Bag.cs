namespace Harbour.Game;

// The stacks of the bag: found, and set to what the server says.
public sealed partial class GoodsDataOperation
{
    // Kept by screens that wait for items.
    public bool isGetGoodsEnd = true;
    public bool isHave;
    public bool isCanGetGoods;

    /// <summary>The stack that is being sold, and how many of it.</summary>
    public ItemData? equipItem;
    public int currentCount = 1;

    /// <summary>The player's stack of an item or currency; null when there is none.</summary>
    public ItemData? GetItemDatatByID(long id) => Bag.ItemDic.GetValueOrDefault(id) ?? GetMoneyItemById(id);

    /// <summary>How many the player has of an item or currency.</summary>
    public int GetItemCountById(long id) =>
        Bag.ItemDic.TryGetValue(id, out var stack) ? stack.Count : FerrowUtil.LongToInt(GetMoneyCount(GetMoneyType(id)));

    /// <summary>The stacks of a kind, newest first.</summary>
    public List<ItemData> GetItemListByItmeType(ItemType type) =>
        Bag.itemlist.FindAll(stack => stack.Count > 0 && stack.Node.types == (int)type);

    /// <summary>The stacks of several kinds, one for each time that its kind is named.</summary>
    public List<ItemData> GetItemListByItmeType(ItemType[] types) =>
    [
        .. Bag.ItemDic.Values.SelectMany(stack => types.Where(type => stack.Node.types == (int)type).Select(_ => stack)),
    ];

    /// <summary>A stack to show; null when the count isn't above 0.</summary>
    public ItemData? SetItemDataByIdAndCount(long id, int count, string uuid)
    {
        if (count <= 0)
            return null;
        var stack = NewStack(id, uuid);
        stack.Count = stack.Types == (int)ItemType.Money ? count : Math.Min(count, stack.Node.piles);
        stack.GradeTYPE = (GradeType)stack.Node.grade;
        stack.GoodsType = MailGoodsType.ItemType;
        return stack;
    }

    /// <summary>
    /// Sets an item of the bag to a count. <see cref="ItemListTypeChangeToDic"/> must follow, once all items are set.
    /// </summary>
    public void UpdateGoods(long id, int count, string uuid)
    {
        var at = Bag.itemlist.FindIndex(stack => stack.Id == id);
        if (at >= 0 && count <= 0)
        {
            Bag.itemlist.RemoveAt(at);
            Global.seletIndex = 0;
        }
        else if (count > 0)
        {
            var stack = at >= 0 ? Bag.itemlist[at] : NewStack(id, uuid);
            stack.Count = Math.Min(count, stack.Node.piles);
            if (at < 0)
                Bag.itemlist.Insert(0, stack);
        }
    }

    /// <summary>Finds the bag's stacks by their ids again, after the list has changed.</summary>
    public void ItemListTypeChangeToDic()
    {
        Bag.ItemDic.Clear();
        foreach (var stack in Bag.itemlist)
            Bag.ItemDic[stack.Id] = stack;
    }

    private static ItemData NewStack(long id, string uuid)
    {
        var stack = new ItemData(id);
        var row = stack.Node;
        stack.Uuid = uuid;
        stack.Name = row.name ?? "";
        stack.Types = row.types;
        stack.Describe = row.describe ?? "";
        stack.IconName = row.icon_name ?? "";
        return stack;
    }
}
