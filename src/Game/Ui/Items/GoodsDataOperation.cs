namespace Harbour.Game;

/// <summary>Looks up and changes what the player owns: items, currencies, and how both are shown.</summary>
public sealed partial class GoodsDataOperation : Singleton<GoodsDataOperation>
{
    /// <summary>The most scrolls of a kind that the player may hold.</summary>
    public const int MaxScrollStorageCount = 999;

    /// <summary>The sprites of the currencies.</summary>
    public readonly IReadOnlyDictionary<MoneyType, string> MoneyTypeNameDic =
        Monies.ToDictionary(static money => money.Type, static money => money.Icon);

    private static readonly (MoneyType Type, long Item, string Icon)[] Monies =
    [
        (MoneyType.Gold, 114000100, "jinbi"),
        (MoneyType.Diamond, 114000200, "zuanshi"),
        (MoneyType.PVPcoin, 114000500, "juedoubi"),
        (MoneyType.AreanCoin, 114000600, "jingjibi"),
        (MoneyType.PVEcion, 114000900, "yuanzhengbi"),
        (MoneyType.RewardCoin, 114000800, "xuanshangbi"),
        (MoneyType.SocietyCoin, 114000700, "gonghuibi"),
        (MoneyType.Rnmk, 114001200, "fw_ziyuan"),
        (MoneyType.Energy, 114001100, "tili"),
        (MoneyType.Coupons, 0, "hongzuanIcon"),
        (MoneyType.ThroneCoin, 0, "yongyebi_1"),
        (MoneyType.CoinScroll, 124002011, "dijizhaohuan_DB"),
        (MoneyType.DiamondScroll, 124002012, "gaojizhaohuan_DB"),
        (MoneyType.SoulBoxScroll, 124002013, "hunxiazhaohuan_DB"),
        (MoneyType.PetLowScroll, 124002021, "cwbi1_db"),
        (MoneyType.PetHighScroll, 124002022, "cwbi2_db"),
        (MoneyType.InscriptionLowScroll, 124002031, "zwdj_DB"),
        (MoneyType.InscriptionHighScroll, 124002032, "zwgj_DB"),
        (MoneyType.ThroneBadge, 124002051, "yongyehuiji"),
    ];

    private static BagData Bag => playerData.GetInstance().baginfo;

    /// <summary>The item that stands for a currency; 0 when it has none.</summary>
    public long GetMoneyId(MoneyType type) => Array.Find(Monies, money => money.Type == type).Item;

    /// <summary>The currency that an item stands for.</summary>
    public MoneyType GetMoneyType(long id) => id == 0 ? MoneyType.None : Array.Find(Monies, money => money.Item == id).Type;

    /// <summary>The sprite of a currency.</summary>
    public string GetMoneyIconNameByType(MoneyType type) => MoneyTypeNameDic.GetValueOrDefault(type, "");

    /// <summary>How much the player has of a currency.</summary>
    public long GetMoneyCount(MoneyType type) => type switch
    {
        MoneyType.Gold => Bag.gold,
        MoneyType.Diamond => Bag.diamond,
        MoneyType.PVPcoin => Bag.pvpCoin,
        MoneyType.AreanCoin => Bag.areanCoin,
        MoneyType.PVEcion => Bag.pveCoin,
        MoneyType.RewardCoin => Bag.rewardCoin,
        MoneyType.SocietyCoin => Bag.societyCoin,
        MoneyType.Rnmk => Bag.rnmk,
        MoneyType.Energy => Bag.strength,
        MoneyType.Coupons => Bag.coupons,
        MoneyType.ThroneCoin => Bag.throneCoin,
        >= MoneyType.CoinScroll and <= MoneyType.ThroneBadge => playerData.GetInstance().GetItemCountById(GetMoneyId(type)),
        _ => 0,
    };

    /// <summary>The player's amount of a currency as a stack; null when the item is no currency.</summary>
    public ItemData? GetMoneyItemById(long id) => GetMoneyType(id) is var type and not MoneyType.None
        ? new ItemData(id) { MoneyTYPE = type, Count = FerrowUtil.LongToInt(GetMoneyCount(type)) }
        : null;
}
