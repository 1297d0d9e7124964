/*
 * Answers three questions about a currency: how much of it the player has, which sprite shows it
 * and which item id stands for it. GetMoneyCount reads a field of the player's baginfo for
 * currencies kept as plain balances, and for the scrolls and badges it takes the id from
 * GetMoneyId and counts that item instead. All three methods are switches that fall back to 0 or
 * an empty string, so a currency missing from one of them raises no error. A new currency
 * therefore needs an arm in each.
 */
namespace Harbour.Game;

/// <summary>What the bag and the currencies have in common.</summary>
public static partial class GoodsDataOperation
{
    /// <summary>How much the player has of a currency.</summary>
    public static long GetMoneyCount(MoneyType type)
    {
        // Looked up on each call, so the result is the balance of that moment.
        var bag = playerData.GetInstance().baginfo;
        // The range arm goes by the numeric order of MoneyType: whatever lies from CoinScroll to
        // ThroneBadge is counted as an item. CoinScroll, for example, becomes id 124002011, and
        // the count of that item is returned. Moving enum members across those bounds changes how
        // they are counted.
        return type switch
        {
            MoneyType.Gold => bag.gold,
            MoneyType.Diamond => bag.diamond,
            MoneyType.PVPcoin => bag.pvpCoin,
            MoneyType.AreanCoin => bag.areanCoin,
            MoneyType.PVEcion => bag.pveCoin,
            MoneyType.RewardCoin => bag.rewardCoin,
            MoneyType.SocietyCoin => bag.societyCoin,
            MoneyType.Rnmk => bag.rnmk,
            MoneyType.Energy => bag.strength,
            MoneyType.Coupons => bag.coupons,
            MoneyType.ThroneCoin => bag.throneCoin,
            >= MoneyType.CoinScroll and <= MoneyType.ThroneBadge => playerData.GetInstance().GetItemCountById(GetMoneyId(type)),
            _ => 0,
        };
    }

    /// <summary>The sprite of a currency.</summary>
    public static string GetMoneyIconNameByType(MoneyType type) => type switch
    {
        MoneyType.Gold => "jinbi",
        MoneyType.Diamond => "zuanshi",
        MoneyType.PVPcoin => "juedoubi",
        MoneyType.AreanCoin => "jingjibi",
        MoneyType.PVEcion => "yuanzhengbi",
        MoneyType.RewardCoin => "xuanshangbi",
        MoneyType.SocietyCoin => "gonghuibi",
        MoneyType.Rnmk => "fw_ziyuan",
        MoneyType.Energy => "tili",
        MoneyType.Coupons => "hongzuanIcon",
        MoneyType.ThroneCoin => "yongyebi_1",
        MoneyType.CoinScroll => "dijizhaohuan_DB",
        MoneyType.DiamondScroll => "gaojizhaohuan_DB",
        MoneyType.SoulBoxScroll => "hunxiazhaohuan_DB",
        MoneyType.PetLowScroll => "cwbi1_db",
        MoneyType.PetHighScroll => "cwbi2_db",
        MoneyType.InscriptionLowScroll => "zwdj_DB",
        MoneyType.InscriptionHighScroll => "zwgj_DB",
        MoneyType.ThroneBadge => "yongyehuiji",
        _ => "",
    };

    /// <summary>The item that stands for a currency; 0 when it has none.</summary>
    public static long GetMoneyId(MoneyType type) => type switch
    {
        MoneyType.Gold => 114000100,
        MoneyType.Diamond => 114000200,
        MoneyType.PVPcoin => 114000500,
        MoneyType.AreanCoin => 114000600,
        MoneyType.PVEcion => 114000900,
        MoneyType.RewardCoin => 114000800,
        MoneyType.SocietyCoin => 114000700,
        MoneyType.Rnmk => 114001200,
        MoneyType.Energy => 114001100,
        MoneyType.CoinScroll => 124002011,
        MoneyType.DiamondScroll => 124002012,
        MoneyType.SoulBoxScroll => 124002013,
        MoneyType.PetLowScroll => 124002021,
        MoneyType.PetHighScroll => 124002022,
        MoneyType.InscriptionLowScroll => 124002031,
        MoneyType.InscriptionHighScroll => 124002032,
        MoneyType.ThroneBadge => 124002051,
        _ => 0,
    };
}
