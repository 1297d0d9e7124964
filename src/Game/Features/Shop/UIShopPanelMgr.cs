/*
 * Turns the server's answers about the shop into the state of ShopModel, which the shop panel
 * draws from. Goods lists and refreshes share one reader, since both replace the whole list; a
 * purchase only marks a good in the list already held. Refused answers show an error tip and
 * change nothing in the model.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about the Corner Shop's counters.</summary>
public sealed class UIShopPanelMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private static ShopModel Model => ShopModel.Instance;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_shop_goods_list_ret, TakeGoods);
        RegistHandle(MessageID.common_refresh_shop_goods_ret, TakeGoods);
        RegistHandle(MessageID.common_buy_shop_goods_ret, ResultBuyHandle);
    }

    private static bool TakeGoods(CReadPacket packet)
    {
        if (WasRefused(packet) || packet.data is not { } data)
            return false;
        // Due time, sale and refresh count are overwritten only when the answer carries them;
        // otherwise the earlier value stays. The list is replaced regardless, and becomes empty
        // without "item".
        if (data.ContainsKey("gft"))
            Model.shopTime = AscertainUtil.TryGetLong(data, "gft", 0);
        if (data.ContainsKey("sale"))
            Model.sale = AscertainUtil.TryGetFloat(data, "sale", 1);
        if (data.ContainsKey("bat"))
            Model.shopRefreshCount = AscertainUtil.TryGetInt(data, "bat", 0);

        // Tokens of heroes come first.
        var goods = ((data.GetValueOrDefault("item") as Array)?.OfType<JsonMap>() ?? []).Select(Read).ToArray();
        // Tokens are sorted by id and the rest keep the server's order: token 30, good 7, token 12
        // becomes 12, 30, 7.
        Model.shopItemList = [.. goods.Where(IsToken).OrderBy(static good => good.Id),
            .. goods.Where(static good => !IsToken(good))];
        return true;
    }

    private static bool IsToken(ItemData good) => good.Node.types == (int)ItemType.SoulStone;

    private static ShopItemData Read(JsonMap told)
    {
        // A good told without a currency is sold for gold.
        var good = new ShopItemData
        {
            Id = AscertainUtil.TryGetLong(told, "id", 0),
            Cprice = AscertainUtil.TryGetInt(told, "v", 0),
            Count = AscertainUtil.TryGetInt(told, "at", 0),
            MoneyTYPE = told.ContainsKey("vt") ? (MoneyType)AscertainUtil.TryGetInt(told, "vt", 1) : MoneyType.Gold,
        };
        good.Name = good.Node.name ?? "";
        // A count of 0 marks the good as sold out, so its row shows that and ignores clicks.
        good.IsBuy = good.Count == 0;
        return good;
    }

    private static bool ResultBuyHandle(CReadPacket packet)
    {
        if (WasRefused(packet))
            return false;
        var id = AscertainUtil.TryGetLong(packet.data, "id", 0);
        // Marks the first good with this id in place, so the rows see it at the next draw. An id
        // that isn't in the list changes nothing.
        if (Model.shopItemList.Find(good => good.Id == id) is { } bought)
            bought.IsBuy = true;
        return true;
    }

    private static bool WasRefused(CReadPacket packet)
    {
        // Past this return, code holds a nonzero result; 0 means the request was accepted.
        if (packet.GetInt("ret") is not (not 0 and var code))
            return false;
        ServerErrorCode.ShowServerErrorTip(code);
        return true;
    }
}
