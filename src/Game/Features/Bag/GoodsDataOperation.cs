namespace Harbour.Game;

/// <summary>What the bag and the currencies have in common.</summary>
public static partial class GoodsDataOperation
{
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
