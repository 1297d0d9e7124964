namespace Harbour.Game;

// Stacks that are sold.
public sealed partial class GoodsDataOperation
{
    /// <summary>Sells everything that is only worth its gold.</summary>
    public void SaleGoldProp()
    {
        GameLibrary.saleItemList.Clear();
        foreach (var stack in playerData.GetInstance().GetItemListByItmeType(ItemType.GoldProp))
            GameLibrary.saleItemList.Add(new object[] { stack.Id, stack.Count });
        Global.isSaleSingleGood = false;
        Global.isExternalChangeGoods = true;
        ClientSendDataMgr.GetSingle().GetItemSend().SendSellItem(GameLibrary.saleItemList);
    }

    /// <summary>Takes some of an item out of the bag.</summary>
    public void SaleGood(long id, string uuid, int count)
    {
        var at = Bag.itemlist.FindLastIndex(stack => stack.Id == id && stack.Count >= count);
        if (at >= 0 && Bag.itemlist[at].Count > count)
        {
            Bag.itemlist[at].Count -= count;
        }
        else if (at >= 0)
        {
            Bag.itemlist.RemoveAt(at);
            Global.seletIndex = 0;
        }

        ItemListTypeChangeToDic();
        if (!Global.isExternalChangeGoods)
            UIBagSystemMgr.FreshOpenBag();
    }

    /// <summary>Everything that was only worth its gold is sold.</summary>
    public void RefreshGoldProp()
    {
        foreach (var stack in playerData.GetInstance().GetItemListByItmeType(ItemType.GoldProp))
            SaleGood(stack.Id, stack.Uuid, stack.Count);
        Global.isExternalChangeGoods = false;
    }

    /// <summary>The single stack is sold.</summary>
    public void RefreshGood()
    {
        if (equipItem != null)
            SaleGood(equipItem.Id, equipItem.Uuid, currentCount);
        (equipItem, currentCount) = (null, 0);
    }
}
