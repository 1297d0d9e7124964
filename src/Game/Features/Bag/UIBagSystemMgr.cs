using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The pages of the bag. The numbers are kept while it is open.</summary>
public enum BagTabType { None = -1, All = 0, Material = 1, SoulStones = 2, Consume = 3, Runes = 4, Equipment = 5, Debris = 6,
    Stone = 7 }

/// <summary>What the player does in the bag.</summary>
public interface BagSysUIEventInterface
{
    void Back();

    void SwitchTab(BagTabType tab);

    void SellGoods(ItemData? stack);

    /// <summary>Uses a thing, or tells where more of it is found.</summary>
    void GoodDetail(ItemData? stack);

    void GoodCompound(ItemData? stack);

    void SwitchGoods(ItemData? stack);
}

/// <summary>
/// Sorts what the player owns into the pages of the bag, and does what the player asks for. Gone when the bag closes.
/// </summary>
[PerAccount]
public sealed class UIBagSystemMgr : BagSysUIEventInterface
{
    private const int Stones = 28;
    private const string TooFewFragments = "LT_cd_9145";

    private static UIBagSystemMgr? _instance;

    /// <summary>The page of everything, and those of single kinds.</summary>
    public readonly List<ItemData> itemList = [], materialsList = [], runesList = [], soulStonesList = [], consumeList = [],
        equipList = [],
        debrisList = [], stoneList = [];

    /// <summary>Kinds that aren't kept in the bag.</summary>
    public readonly List<int> itemTypeList =
    [
        (int)ItemType.HeroCard, (int)ItemType.TaskGoods, (int)ItemType.Money, (int)ItemType.Mount, (int)ItemType.Pet,
        (int)ItemType.RandomEquipment,
    ];

    /// <summary>The cells that show stacks now.</summary>
    public readonly Dictionary<ItemData, GoodsItemUI> goodsDataToUI = [];

    public BagTabType curTabType;

    public static UIBagSystemMgr Instance => _instance ??= new UIBagSystemMgr();

    /// <summary>The open bag.</summary>
    public static UIBagSystemCall? _bagUICall
    {
        get => UIBagSystemCall.instance;
        set => UIBagSystemCall.instance = value;
    }

    /// <summary>The player's things have changed: an open bag shows it.</summary>
    public static void FreshOpenBag()
    {
        if (Global.isEnterBagSys && _bagUICall != null)
            Instance.FreshBagUIShow();
    }

    /// <summary>The page on which a kind of item lies; none for those that aren't kept in the bag.</summary>
    public static BagTabType TabOf(int type) => (ItemType)type switch
    {
        ItemType.Equip => BagTabType.Equipment,
        ItemType.Material or ItemType.MaterialChip or ItemType.EnchantMaterial => BagTabType.Material,
        ItemType.SoulStone => BagTabType.SoulStones,
        ItemType.Rune => BagTabType.Runes,
        ItemType.Debris => BagTabType.Debris,
        (ItemType)Stones => BagTabType.Stone,
        ItemType.GoldProp or ItemType.ExpProp or ItemType.RecoverProp or ItemType.SweptVolume or ItemType.JewelBox
            or ItemType.Horn
            or ItemType.ZhanDuiExp or ItemType.Skin or ItemType.EnchantProp or ItemType.EnchantDrawing
                or ItemType.EquipMentDrawing
            or ItemType.CommonItem or ItemType.GiftBag or ItemType.PetSkill or ItemType.PetExp => BagTabType.Consume,
        _ => BagTabType.None,
    };

    /// <summary>It lies in the bag. In the first evenings that are gear and what one can use: what heroes grow by they take themselves, and all else waits for its place in town.</summary>
    public static bool Shows(ItemData stack) => !Instance.itemTypeList.Contains(stack.Node.types)
        && (!UI_Setting.IsQuiet || IsEquipType(stack.Node.types) || UIBagSystemCall.CanUse(stack.Node.types));

    public static bool IsConsumeType(int type) => TabOf(type) == BagTabType.Consume;

    public static bool IsEquipType(int type) => TabOf(type) == BagTabType.Equipment;

    public static bool IsHeroType(int type) => TabOf(type) == BagTabType.SoulStones;

    public static bool IsRuneType(int type) => TabOf(type) == BagTabType.Runes;

    public static bool IsMaterialType(int type) => TabOf(type) == BagTabType.Material;

    public static bool IsDebrisType(int type) => TabOf(type) == BagTabType.Debris;

    public static bool IsStoneType(int type) => TabOf(type) == BagTabType.Stone;

    /// <summary>The player goes to the bag: asks what is in it when nothing is known yet.</summary>
    public void SendMsg()
    {
        Global.isEnterBagSys = true;
        if (Game.Instance is { } game)
        {
            game.CancelBagInvoke();
            game.StartBagInvoke();
        }

        if (playerData.GetInstance().baginfo.itemlist.Count == 0)
            ClientSendDataMgr.GetSingle().GetItemSend().SendGetBackPackList(C2SMessageType.ActiveWait);
    }

    /// <summary>Fills a bag that has just opened.</summary>
    public void InitBagData()
    {
        InitData();
        if (_bagUICall.Alive() is { } panel)
            Control.CreatPrefab(UIPanelID.UIMoney, panel.Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
    }

    public void InitData()
    {
        FreshBagData();
        Global.seletTagIndex = (int)BagTabType.All;
        FreshUIByTabType(BagTabType.All, false);
    }

    /// <summary>Sorts the player's things into the pages anew.</summary>
    public void FreshBagData()
    {
        foreach (var list in new[] { itemList, materialsList, runesList, soulStonesList, consumeList, equipList, debrisList,
            stoneList })
            list.Clear();
        itemList.AddRange(playerData.GetInstance().baginfo.itemlist
            .Where(stack => stack.Count > 0 && stack.Node.types != 0 && Shows(stack))
            .OrderBy(static stack => GoodsDataOperation.Instance.GetItemSortPriorityByItemType(stack.Node.types))
            .ThenByDescending(Rank)
            .ThenBy(static stack => stack.Id));
        foreach (var stack in itemList)
            ListOf(TabOf(stack.Node.types))?.Add(stack);
    }

    /// <summary>Shows an open bag anew. What was selected stays so while there is any of it.</summary>
    public void FreshBagUIShow()
    {
        FreshBagData();
        var selected = _bagUICall.Alive()?._curGoodData;
        FreshUIByTabType((BagTabType)Global.seletTagIndex, selected != null && itemList.Exists(stack => stack.Id == selected.Id));
    }

    public void FreshBagUIBySwitchTab(BagTabType tab) => FreshUIByTabType(tab, false);

    public void FreshBagStoneUI() => _bagUICall.Alive()?.FreshBagShowData(stoneList, false);

    /// <summary>Shows a page, and selects its first stack unless what was selected shall stay so.</summary>
    public void FreshUIByTabType(BagTabType tab, bool isFresh)
    {
        curTabType = tab;
        if (_bagUICall.Alive() is not { } panel)
            return;
        if (tab != BagTabType.Stone && ListOf(tab) is { } list)
            panel.FreshBagShowData(list, isFresh);
        panel.SetCurTabMaskShow(tab);
    }

    public void SetGoodsDetail(ItemData? stack)
    {
        if (stack == null)
        {
            Log.Error("物品为空！！！");
            return;
        }

        if (_bagUICall.Alive() is not { } panel)
            return;
        panel._curGoodData = stack;
        panel.SetGoodDeatilData();
        foreach (var (shown, cell) in goodsDataToUI)
            cell.ShowSelectedFlag(shown.Id == stack.Id);
    }

    public void GoodsDetailDeal(ItemData? stack)
    {
        if (stack == null)
        {
            Log.Error("数据为空！！！");
            return;
        }

        switch ((ItemType)stack.Node.types)
        {
            case ItemType.ExpProp:
                CityWays.OpenBeside(UIPanelID.UIUseExpVialPanel, stack);
                break;
            case ItemType.RecoverProp:
                CityWays.OpenBeside(UIPanelID.UIUseEnergyItemPanel, stack);
                break;
            case ItemType.JewelBox when GearChoice.IsTray(stack.Id):
                CityWays.OpenBeside(UIPanelID.UIGearChoice, stack.Id);
                break;
            case ItemType.JewelBox when ItemLook.Owned(stack) == 1:
                ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(stack.Id, stack.Uuid, 1);
                break;
            case ItemType.JewelBox:
                GameDebug.Log("打开宝箱", DebugLevel.None);
                CityWays.OpenBeside(UIPanelID.UIOpenBagBoxPanel, stack);
                break;
            case ItemType.Skin or ItemType.ZhanDuiExp:
                GameDebug.Log(stack.Node.types == (int)ItemType.Skin ? "使用皮肤道具" : "使用战队经验道具", DebugLevel.None);
                ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(stack.Id, stack.Uuid, 1);
                break;
            default:
                CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel, stack.Id);
                break;
        }
    }

    /// <summary>Makes a thing out of its fragments, once there are enough.</summary>
    public void SetGoodsCompound(ItemData? stack)
    {
        if (stack == null)
            return;
        if (stack.Count >= stack.Node.Synthetic_quantity)
            CityWays.OpenBeside(UIPanelID.UICompounPanel, stack);
        else
            Control.Tip(FerrowUtil.GetLanguageConfigValue(TooFewFragments));
    }

    /// <summary>The bag closes: the city comes back.</summary>
    public void DealBackEvent()
    {
        ShowOrHideModel.ShowEvent?.Invoke(true);
        Global.isEnterBagSys = false;
        OnDestroy();
    }

    /// <summary>Clears the mark of an open bag when there is none.</summary>
    public void ResetEnterBagSysFlag()
    {
        if (_bagUICall == null)
            Global.isEnterBagSys = false;
    }

    public void OnDestroy()
    {
        curTabType = BagTabType.None;
        _bagUICall = null;
        if (_instance == this)
            _instance = null;
    }

    public void Back() => DealBackEvent();

    public void SwitchTab(BagTabType tab)
    {
        if ((int)tab == Global.seletTagIndex)
            return;
        Global.seletTagIndex = (int)tab;
        FreshUIByTabType(tab, false);
    }

    public void SellGoods(ItemData? stack)
    {
        if (stack != null)
            CityWays.OpenBeside(UIPanelID.UISalePanel, stack);
    }

    public void GoodDetail(ItemData? stack) => GoodsDetailDeal(stack);

    public void GoodCompound(ItemData? stack) => SetGoodsCompound(stack);

    public void SwitchGoods(ItemData? stack) => SetGoodsDetail(stack);

    /// <summary>Where a stack stands among its kind; higher comes first.</summary>
    private static (int, int) Rank(ItemData stack)
    {
        var row = stack.Node;
        return (ItemType)row.types switch
        {
            ItemType.SoulStone when DatasManager.Instance.GetData<HeroPbData>(row.target_id) is { } hero => (hero.rarity, 0),
            ItemType.SoulStone => (0, row.grade),
            ItemType.Rune => (row.props_lv, row.grade),
            ItemType.Debris => (row.grade, stack.Count),
            _ => (row.grade, row.props_lv),
        };
    }

    private List<ItemData>? ListOf(BagTabType tab) => tab switch
    {
        BagTabType.All => itemList,
        BagTabType.Material => materialsList,
        BagTabType.SoulStones => soulStonesList,
        BagTabType.Consume => consumeList,
        BagTabType.Runes => runesList,
        BagTabType.Equipment => equipList,
        BagTabType.Debris => debrisList,
        BagTabType.Stone => stoneList,
        _ => null,
    };
}
