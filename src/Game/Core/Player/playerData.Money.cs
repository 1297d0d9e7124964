using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player has another level or more experience.</summary>
public delegate void Changelv(int lv, int exp);

// What the player has in the bag and in the purse.
public sealed partial class playerData
{
    private const long MostGold = 2_100_000_000;

    /// <summary>A currency has changed; the number is the new total.</summary>
    public event Action<MoneyType, long>? ChangeMoneyEvent;

    /// <summary>Level and experience have changed.</summary>
    public event Changelv? ChangelvAndExpEvent;

    /// <summary>VIP level and VIP experience have changed.</summary>
    public event Action<int, int>? UpdateRoleVipAction;

    public ItemData? GetItemDatatByID(long itemid) => baginfo.ItemDic.GetValueOrDefault(itemid);

    public int GetItemCountById(long itemid) => GetItemDatatByID(itemid)?.Count ?? 0;

    /// <summary>The items of a kind, in the order of the bag.</summary>
    public List<ItemData> GetItemListByItmeType(ItemType type) => GetItemListByItmeType([type]);

    public List<ItemData> GetItemListByItmeType(ItemType[] types) =>
    [
        .. baginfo.ItemDic.Values.Where(i => GameLibrary.Instance().ItemStateList.TryGetValue(i.Id, out var state)
            && types.Contains((ItemType)state.types)),
    ];

    public long GetMyMoneyByType(MoneyType type) => type switch
    {
        MoneyType.Diamond => baginfo.diamond,
        MoneyType.PVPcoin => baginfo.pvpCoin,
        MoneyType.AreanCoin => baginfo.areanCoin,
        MoneyType.PVEcion => baginfo.pveCoin,
        MoneyType.RewardCoin => baginfo.rewardCoin,
        _ => baginfo.gold,
    };

    /// <summary>Sets the total of a currency. Kinds that aren't counted in the purse are left alone.</summary>
    public void RoleMoneyHadler(MoneyType moneyType, long money)
    {
        long? stored = moneyType switch
        {
            MoneyType.Gold => baginfo.gold = Math.Clamp(money, 0, MostGold),
            MoneyType.Diamond => baginfo.diamond = money,
            MoneyType.PVPcoin => baginfo.pvpCoin = money,
            MoneyType.AreanCoin => baginfo.areanCoin = money,
            MoneyType.PVEcion => baginfo.pveCoin = money,
            MoneyType.RewardCoin => baginfo.rewardCoin = money,
            MoneyType.SocietyCoin => baginfo.societyCoin = money,
            MoneyType.Rnmk => baginfo.rnmk = money,
            MoneyType.Coupons => baginfo.coupons = money,
            MoneyType.ThroneCoin => baginfo.throneCoin = FerrowUtil.LongToInt(money),
            _ => null,
        };
        if (stored is { } total)
            ChangeMoneyEvent?.Invoke(moneyType, total);
    }

    /// <summary>The bag has changed: tells the totals of all scrolls and badges, which are items.</summary>
    public void OnScrollChanged()
    {
        for (var type = MoneyType.CoinScroll; type <= MoneyType.ThroneBadge; type++)
            ChangeMoneyEvent?.Invoke(type, GetItemCountById(GoodsDataOperation.Instance.GetMoneyId(type)));
    }

    public void RoleLvAndExpHandler(int Lv, int exp)
    {
        selfData.level = Lv;
        selfData.exprience = exp;
        selfData.maxExprience = LevelRow(Lv)?.exp ?? selfData.maxExprience;
        ChangelvAndExpEvent?.Invoke(Lv, exp);
        SaveUserInfo();
    }

    public void RoleVipLevelAndVipExp(int vipLevel, int vipExp)
    {
        selfData.vip = vipLevel;
        selfData.vExps = vipExp;
        UpdateRoleVipAction?.Invoke(vipLevel, vipExp);
        SaveUserInfo();
    }

    /// <summary>Tells the publisher who plays.</summary>
    public void SaveUserInfo()
    {
        var server = Global.SelectedServer;
        var info = new JsonMap
        {
            ["userName"] = selfData.playeName,
            ["userLevel"] = NumberText(selfData.level),
            ["userID"] = selfData.playerIdStr,
            ["accountID"] = NumberText(selfData.accountId),
            ["userCreateTime"] = "",
            ["areaId"] = NumberText(server?.areaId ?? 0),
            ["areaName"] = server?.name ?? "",
            ["userSociety"] = GuildName(),
            ["userCombat"] = NumberText(selfData.FightLv),
            ["userVipLevel"] = NumberText(selfData.vip),
        };
        SDKMgr.Instance.Alive()?.SendRoleInfo(Jsontext.WriteData(info).ToString());
    }

    private static partial string GuildName();

    private static PlayerLevelUpNode? LevelRow(int level) => Tables.Row<PlayerLevelUpNode>(level);
}
