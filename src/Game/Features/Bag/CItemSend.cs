namespace Harbour.Game;

/// <summary>Asks the server about the bag and its items.</summary>
public sealed class CItemSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Asks for all that lies in the bag.</summary>
    public void SendGetBackPackList(C2SMessageType c2sType) => NormalSend(MessageID.common_backpack_list_req, c2sType);

    /// <summary>Sells items: lists of item and count.</summary>
    public void SendSellItem(List<object> list) =>
        PackNormalKvpAndSend(MessageID.common_sell_item_req, new JsonMap { ["arg1"] = list }, C2SMessageType.ActiveWait);

    /// <param name="chosen">Of what lies there, the one that the player takes.</param>
    public void SendUseItem(long id, string uuid, int count, long chosen = 0)
    {
        var bag = playerData.GetInstance().baginfo;
        bag.BeforeUse = bag.itemlist.GroupBy(static stack => stack.Id)
            .ToDictionary(static item => item.Key, static item => item.Sum(static stack => stack.Count));
        bag.Opening = chosen == 0 ? new ItemData(id).Node.icon_name : null;
        PackNormalKvpAndSend(MessageID.common_use_item_req,
            new JsonMap { ["arg1"] = id, ["arg2"] = uuid, ["arg3"] = count, ["arg4"] = chosen }, C2SMessageType.ActiveWait);
    }
}

public sealed partial class ClientSendDataMgr
{
    public CItemSend GetItemSend() => Of<CItemSend>();
}
