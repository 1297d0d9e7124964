using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The counter of the Corner Shop that was asked for last.</summary>
[PerAccount]
public sealed class ShopModel : Singleton<ShopModel>
{
    public List<ShopItemData> shopItemList = [];

    /// <summary>When new goods come; seconds since 1970 by the server's clock.</summary>
    public long shopTime;

    /// <summary>The share of the price that is asked.</summary>
    public float sale = 1;

    /// <summary>How often the player has paid for new goods.</summary>
    public int shopRefreshCount;

    /// <summary>What a good costs today.</summary>
    public int PriceOf(ItemData good) => good is ShopItemData ? (int)(sale * good.Cprice) : good.Cprice;

    public bool CanPay(ItemData good) => GoodsDataOperation.Instance.GetMoneyCount(good.MoneyTYPE) >= PriceOf(good);
}

/// <summary>A good on a counter.</summary>
public sealed class ShopItemData : ItemData
{
    public bool IsBuy { get; set; }
}

/// <summary>A counter: its number for the server, what it takes, and what new goods cost.</summary>
internal sealed record ShopCounter(int Number, MoneyType Money, MoneyType RefreshMoney, int MoneyName,
    Func<ResetLaterNode, int[]?> Prices)
{
    /// <summary>In the order of the tabs.</summary>
    public static readonly ShopCounter[] All =
    [
        new(1, MoneyType.Energy, MoneyType.Diamond, 101018, static row => row.generalShop),
        new(7, MoneyType.PVPcoin, MoneyType.PVPcoin, 101019, static row => row.generalJdc),
        new(5, MoneyType.AreanCoin, MoneyType.AreanCoin, 101021, static row => row.generalJjc),
        new(6, MoneyType.SocietyCoin, MoneyType.SocietyCoin, 101023, static row => row.generalSociety),
        new(4, MoneyType.PVEcion, MoneyType.PVEcion, 101025, static row => row.generalEx),
        new(11, MoneyType.ThroneCoin, MoneyType.ThroneCoin, 102467, static row => row.generalThrone),
    ];

    /// <summary>What the next new goods cost.</summary>
    public int RefreshPrice => Tables.Row<ResetLaterNode>(1) is { } row && Prices(row) is { Length: > 0 } prices
        ? prices[Math.Min(ShopModel.Instance.shopRefreshCount, prices.Length - 1)]
        : 0;
}

/// <summary>Says that a currency lacks, and leads to where it is earned.</summary>
internal static class MoneyWays
{
    public static void Offer(MoneyType type)
    {
        switch (type)
        {
            case MoneyType.Gold:
                FerrowUtil.ShowNeedGold(HintBox.Instance);
                break;
            case MoneyType.Diamond:
                FerrowUtil.ShowNeedDiamond(HintBox.Instance, TI18N.GetLang(100999));
                break;
            case MoneyType.PVPcoin:
                Ask(101001, 8, UIPanelID.UIAbattiorList, false);
                break;
            case MoneyType.AreanCoin:
                Ask(101003, 17, UIPanelID.UIArenaModePanel);
                break;
            case MoneyType.PVEcion:
                Ask(101009, 18, UIPanelID.UIExpeditionEnterPanel);
                break;
            case MoneyType.SocietyCoin:
                Ask(101007, 20, SocietyManager.Single().Door, SocietyIndexType.Donate);
                break;
            case MoneyType.ThroneCoin:
                Ask(102466, static () => Outings.Open(Outings.Lighthouse));
                break;
            case MoneyType.RewardCoin:
                Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(101005)]);
                break;
        }
    }

    private static void Ask(int text, int function, UIPanelID panel, params object?[] parameters) => Ask(text, () =>
    {
        if (CityWays.Enter(function))
            CityWays.Open(panel, parameters);
    });

    private static void Ask(int text, Action way) =>
        HintBox.Instance.InitUI(TI18N.GetLang(text), way, null, TI18N.GetLang(101011), TI18N.GetLang(101012));
}
