namespace Harbour.Game;

/// <summary>What is paid with. The numbers are stored in tables and messages.</summary>
public enum MoneyType
{
    None, Gold, Diamond, PVPcoin, AreanCoin, PVEcion, RewardCoin, SocietyCoin, Rnmk, Energy, Coupons, ThroneCoin, CoinScroll,
    DiamondScroll, SoulBoxScroll, PetLowScroll, PetHighScroll, InscriptionLowScroll, InscriptionHighScroll, ThroneBadge,
}
