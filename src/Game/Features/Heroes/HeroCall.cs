using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Whoever can be called without anything to choose comes by themselves on a newcomer's way to the next fight.</summary>
[PerAccount]
internal static class HeroCall
{
    /// <summary>Nobody is called twice: should the server refuse, the list of heroes says why.</summary>
    private static long called;

    private static float rungAt = float.NegativeInfinity;

    /// <summary>The function that opens it.</summary>
    private const int GreatBell = 35;

    /// <summary>So long a bell's answer takes.</summary>
    private const float Answers = 20;

    /// <summary>Whoever comes now has heard the bell.</summary>
    public static bool IsWhy(long hero) => hero == called || Time.RealSeconds < rungAt + Answers;

    /// <summary>Tokens enough for somebody new. Returns whether there are.</summary>
    public static bool Next()
    {
        if (!UI_Setting.IsQuiet || HeroNews.Callable is not { } hero || hero.ID == called)
            return false;
        called = hero.ID;
        Pay(hero);
        return true;
    }

    /// <summary>Pays with tokens for somebody who isn't here yet.</summary>
    public static void Pay(HeroPbData hero)
    {
        if (Tables.Row<UpgradeRarityConsumeNode>(hero.rarity) is { } price)
            ClientSendDataMgr.GetSingle().GetHeroSend()
                .SendSoulStoneChangeHero(hero.ID, hero.rarity, hero.soulGem, price.call_stone_num);
    }

    /// <summary>The great bell hangs already: nobody waits for an answer that can't come.</summary>
    public static bool MayRing => CityWays.IsOpen(GreatBell);

    /// <summary>Pulls the great bell, which is free at first, for somebody in a hurry.</summary>
    public static void Ring()
    {
        rungAt = Time.RealSeconds;
        ClientSendDataMgr.GetSingle().GetLotterySend().LotteryRequest(LotteryType.DiamondLottery, 1, CostType.Free);
    }
}
