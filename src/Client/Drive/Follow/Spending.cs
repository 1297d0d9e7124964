using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Turns tickets, diamonds and the moneys of all modes into heroes and their tokens.</summary>
internal sealed class Spending(Driver driver, Follower follower) : Errand(driver, follower)
{
    private const string Bell = "Ways/AltarBtn", Shop = "Ways/ShopBtn";
    private const int MostCalls = 12, Counters = 6, Pages = 4, Goods = 6, TopStar = 6, TenCalls = 1350, RareCalls = 35;

    /// <summary>Diamonds that are kept for sweep vouchers, a week's.</summary>
    private const int ForSweeps = 200;

    /// <summary>Gold is kept for what makes heroes stronger at once.</summary>
    private const int GoldShare = 5, SpareShare = 8, EnergyShare = 5;

    /// <summary>All free calls, all tickets, and ten calls whenever there are diamonds enough.</summary>
    public void Ring()
    {
        if (!Tap(Bell))
            return;
        Driver.Pass(1);
        foreach (var bell in new[] { "GoldLottery", "DiamondLottery", "UISoulLottery" })
        {
            for (var calls = 0; calls < MostCalls; calls++)
            {
                if (bell == "DiamondLottery" && Player.baginfo.diamond >= TenCalls + ForSweeps && FunctionOpenMng.GetInstance().GetFunctionOpen(RareCalls) && !CanRing(bell, "RightBtn"))
                {
                    Tap($"UILottery/{bell}/RightBtn");
                    Tap("UIShopMallPropDetailPanel/BuyBtn");
                    Driver.Pass(1);
                }

                var button = CanRing(bell, "RightBtn") ? "RightBtn" : "LeftBtn";
                if (!CanRing(bell, button) || !Tap($"UILottery/{bell}/{button}"))
                    break;
                Driver.Pass(4);
                Leave("UIResultLottery/OKBtn", 20);
                Driver.Pass(ReadingSeconds);
            }
        }

        Leave("UILottery/BackBtn");
    }

    /// <summary>What helps, at every counter that has it today.</summary>
    public void Buy()
    {
        if (!Tap(Shop))
            return;
        Driver.Pass(1);
        Tap("UIShopSell/SellBtn", 3);
        for (var counter = 0; counter < Counters; counter++)
        {
            if (counter > 0 && !Tap($"UIShopPanel/CheckBoxs/{counter}", 2))
                continue;
            Driver.Pass(1);
            for (var page = 0; page < Pages; page++)
            {
                for (var good = 0; good < Goods; good++)
                {
                    if (Driver.Find($"UIShopPanel/ItemBg/ShopItemsPoint/{good}") is { } row && row.GetComponent<UIShopItemShow>() is { Good: { IsBuy: false } offer } && IsWanted(offer) && Tap(row, 2))
                        Tap("UIShopBuyEquipTipModel/ConfirmBuyBtn");
                }

                if (!Tap("UIShopPanel/RightArrowBtn", 1))
                    break;
            }
        }

        Leave("UIShopPanel/BackBtn");
    }

    /// <summary>Each portion of a day costs more than the one before: whoever has few diamonds buys one.</summary>
    public bool BuyEnergy()
    {
        var (before, today) = (Player.baginfo.strength, Player.actionData);
        return today.energyBuyTimes < today.maxEnergyBuyTimes && today.EnergyJewelArray is { Length: > 0 } prices
            && Player.baginfo.diamond >= EnergyShare * prices[Math.Min(today.energyBuyTimes, prices.Length - 1)] && Tap("Purse/TiliCount/Plus") && Tap("UIBuyEnergyVitality/BuyBtn") && Player.baginfo.strength > before;
    }

    private static bool CanRing(string bell, string button) => Driver.Find($"UILottery/{bell}/{button}")?.GetComponent<GUISingleButton>() is { state: ButtonState.Normal };

    /// <summary>Tokens of those who fight, and of the others for gold that lies about; and whatever helps, of moneys that lie about.</summary>
    private static bool IsWanted(ShopItemData offer)
    {
        var (money, price) = (GoodsDataOperation.Instance.GetMoneyCount(offer.MoneyTYPE), ShopModel.Instance.PriceOf(offer));
        return (ItemType)offer.Node.types switch
        {
            ItemType.SoulStone => money >= price * (offer.MoneyTYPE == MoneyType.Gold ? GoldShare : 1)
                && (offer.MoneyTYPE == MoneyType.Gold && money >= price * HeroNews.FullPurse ? Player.herodataList : Follower.Best).Any(hero => hero.star < TopStar && hero.node?.soulGem == offer.Id),
            ItemType.Material or ItemType.ExpProp or ItemType.RecoverProp or ItemType.SweptVolume or ItemType.CommonItem =>
                offer.MoneyTYPE != MoneyType.Diamond && money >= price * SpareShare,
            _ => false,
        };
    }
}
