/*
 * Answers the server's messages about the bag. The full list and the updates change the stacks,
 * then refresh an open bag and tell the listeners. Answers to selling, using and composing change
 * gold, experience or outfits, or show what was gained. Rewards pass through ShowRewards into the
 * list that TaskManager keeps, where they wait for the reward panel. BeforeUse links using an item
 * with the full list: if no answer came, the next list shows the gain.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about the bag and its items. Only the list and the updates change its stacks.</summary>
public sealed class CItemHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int ExperienceGained = 101970;
    private const int NothingFound = 101971;
    private const int NewOutfit = 101972;

    private static GoodsDataOperation Goods => GoodsDataOperation.Instance;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_backpack_list_ret, UpdateItemInfo);
        RegistHandle(MessageID.common_sell_item_ret, SellItemResult);
        RegistHandle(MessageID.common_update_item_list_ret, UpdateItemData);
        RegistHandle(MessageID.common_use_item_ret, UseItemResult);
        RegistHandle(MessageID.debris_compose__ret, UseItemCompoun);
        RegistHandle(MessageID.common_use_diamond_ret, UseDiamondResult);
    }

    /// <summary>All that lies in the bag.</summary>
    public bool UpdateItemInfo(CReadPacket packet)
    {
        GameDebug.Log("获得背包列表结果", DebugLevel.Message);
        // A refusal returns before the list is cleared, so the old stacks stay.
        if (IsRefused(packet))
            return false;
        var bag = playerData.GetInstance().baginfo;
        bag.itemlist.Clear();
        foreach (var item in Items(packet))
        {
            // Entries without an id or a count, or for which no stack can be made, are passed
            // over.
            if (item.ContainsKey("id") && item.ContainsKey("at") && Stack(item) is { } stack)
                bag.itemlist.Add(stack);
        }

        // Follows the filling of the list and precedes the refresh, so that the bag is drawn from
        // the new stacks.
        Goods.ItemListTypeChangeToDic();
        // Compares the new list with the counts before use, so the list must be complete by now.
        ShowUntold(bag);
        UIBagSystemMgr.FreshOpenBag();
        MessageMediator.Dispatch(MessageMediatType.new_item_list_ret);
        return true;
    }

    /// <summary>New counts of single items.</summary>
    public bool UpdateItemData(CReadPacket packet)
    {
        GameDebug.Log("UpdateItemDta", DebugLevel.Message);
        if (packet.data == null || IsRefused(packet))
            return false;
        foreach (var item in Items(packet))
        {
            Goods.UpdateGoods(AscertainUtil.TryGetInt(item, "id", 0), AscertainUtil.TryGetInt(item, "at", 0),
                item.ContainsKey("uid") ? AscertainUtil.TryGetString(item, "uid", "") : "");
        }

        Goods.ItemListTypeChangeToDic();
        UIBagSystemMgr.FreshOpenBag();
        playerData.GetInstance().OnScrollChanged();
        MessageMediator.Dispatch(MessageMediatType.new_item_list_ret);
        return true;
    }

    /// <summary>
    /// Changes only the gold; the sold stacks change with the update message.
    /// </summary>
    public bool SellItemResult(CReadPacket packet)
    {
        GameDebug.Log("SellItemResult", DebugLevel.Message);
        if (IsRefused(packet))
            return false;
        // An answer without gold still counts as handled.
        if (packet.data?.TryGetValue("gold", out var text) != true)
            return true;
        // Takes only whole numbers from 0 to 4294967295; anything else is logged and the gold
        // stays as it was.
        if (Json.TryNumber<uint>(text, out var gold))
            playerData.GetInstance().RoleMoneyHadler(MoneyType.Gold, gold);
        else
            Log.Error($"The new gold is no amount: {Json.TextOf(text)}");
        return true;
    }

    /// <summary>An item was used: shows the experience, the things or the outfit that it gave.</summary>
    public bool UseItemResult(CReadPacket packet)
    {
        // The answer is here, even if it is a refusal, so the counts before use are dropped first.
        // Kept, they would make the next full list show the same gain again.
        playerData.GetInstance().baginfo.BeforeUse = null;
        if (IsRefused(packet))
            return false;
        if (packet.data is not { } data)
            return true;
        if (data.ContainsKey("expsPool"))
            SetExperience(AscertainUtil.TryGetLong(data, "expsPool", 0));
        if (data.ContainsKey("item"))
        {
            // Rewards still waiting are dropped here, so the panel shows only what this item gave.
            TaskManager.Single().itemlist.Clear();
            // Set before the panel is opened by ShowRewards.
            TaskManager.Single().chest = playerData.GetInstance().baginfo.Opening;
            ShowRewards(Items(packet).Where(static item => item.ContainsKey("id")).Select(Stack));
        }

        if (!data.ContainsKey("itypes"))
            return true;
        if (AscertainUtil.TryGetInt(data, "itypes", 0) == (int)ItemType.Skin)
        {
            var hero = playerData.GetInstance().GetHeroDataByID(AscertainUtil.TryGetLong(data, "heroId", 0));
            // TryAdd leaves the entry of an outfit already owned as it is. A hero the player
            // doesn't have is passed over.
            hero?.haveSkinIDList.TryAdd(AscertainUtil.TryGetLong(data, "skinId", 0), false);
        }

        Control.Tip(NewOutfit);
        return true;
    }

    /// <summary>Fragments became an item.</summary>
    public bool UseItemCompoun(CReadPacket packet)
    {
        GameDebug.Log("UseItemCompoun", DebugLevel.Message);
        if (packet.data is not { } data || IsRefused(packet))
            return false;
        // Shows the item and count from the answer; the bag itself isn't touched here.
        ShowRewards([Goods.SetItemDataByIdAndCount(AscertainUtil.TryGetInt(data, "itemId", 0),
            AscertainUtil.TryGetInt(data, "count", 0), "")]);
        // Gear is asked for again only while that view is really on screen.
        if (ReloadingModel.instance.Alive() is { Object.ActiveInTree: true })
            EquipModel.AskForGear();
        return true;
    }

    public bool UseDiamondResult(CReadPacket packet) => !IsRefused(packet);

    /// <summary>
    /// Also shows the error tip, so call it once for each packet. A missing "ret" reads as 0, which
    /// means accepted.
    /// </summary>
    private static bool IsRefused(CReadPacket packet)
    {
        var code = AscertainUtil.TryGetInt(packet.data, "ret", 0);
        if (code != 0)
            ServerErrorCode.ShowServerErrorTip(code);
        return code != 0;
    }

    /// <summary>
    /// Without data, or when "item" is no array, the result is empty; elements that aren't maps are
    /// left out.
    /// </summary>
    private static IEnumerable<JsonMap> Items(CReadPacket packet) =>
        packet.data?.GetValueOrDefault("item") is Array items ? items.OfType<JsonMap>() : [];

    private static ItemData? Stack(JsonMap item) =>
        Goods.SetItemDataByIdAndCount(AscertainUtil.TryGetInt(item, "id", 0), AscertainUtil.TryGetInt(item, "at", 0), "");

    private static void SetExperience(long pool)
    {
        var role = playerData.GetInstance().selfData;
        // Keeps the old pool before it is overwritten below. The tip needs it too: going from 500
        // to 800 tells of 300 gained.
        SocietyManager.Single().beforeExpCount = role.expPool;
        if (pool > role.expPool && Control.GetUIObject(UIPanelID.SceneEntry) == null) // there the heroes drink it at once
            Control.Tip(FerrowUtil.MoreStringFormat(TI18N.GetLang(ExperienceGained), pool - role.expPool, "[-]"));
        role.expPool = Math.Max(0, pool);
    }

    /// <summary>The connection was lost before the game heard what a used item brought: the bag tells it.</summary>
    private static void ShowUntold(BagData bag)
    {
        // Nothing was used that still lacks an answer.
        if (bag.BeforeUse is not { } before)
            return;
        // An item with 5 now and 3 before gives 2; one that wasn't there before counts in full.
        // Whatever comes back null is left out.
        var gained = bag.itemlist.Select(stack =>
            Goods.SetItemDataByIdAndCount(stack.Id, stack.Count - before.GetValueOrDefault(stack.Id), ""))
            .OfType<ItemData>().ToArray();
        // BeforeUse stays set here, so a later list can still show the gain.
        if (gained.Length == 0)
            return;
        // Cleared before showing, so that the gain is told only once.
        bag.BeforeUse = null;
        ShowRewards(gained);
    }

    /// <summary>Shows these rewards after those that still wait.</summary>
    private static void ShowRewards(IEnumerable<ItemData?> stacks)
    {
        // This is TaskManager's own list, not a copy, so what is added here waits there for the
        // panel.
        var waiting = TaskManager.Single().itemlist;
        waiting.AddRange(stacks.OfType<ItemData>());
        // Older rewards count too: the box appears only if nothing at all is waiting.
        if (waiting.Count > 0)
            Control.ShowGUI(UIPanelID.UITaskRewardPanel);
        else
            Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(NothingFound)]);
    }
}
