/*
 * Shows the price, size and remaining number of today's portions of energy or vitality, and sends
 * the request to buy one. The opening parameter picks the kind, and Today gathers that kind's
 * numbers into one Rules record, which both the labels and the purchase read. Three more buttons
 * lead to places in the game instead, if their function can be entered.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Sells energy, or vitality, and tells where it costs nothing.</summary>
public sealed class UIBuyEnergyVitality : GUIBase
{
    private const int Friends = 12, Activities = 37, Meals = 68, MealTab = 4;

    public GUISingleGameObject maskObj;
    public GUISingleButton buyBtn, giftFromFriendBtn, deluxeMealBtn, welfareSignBtn;

    /// <summary>What the next portion costs, how large it is, how many are left today.</summary>
    public GUISingleLabel diamondLabel, energyLabel, residueLabel;

    private ActionPointType type;

    private static playerData Player => playerData.GetInstance();

    /// <summary>
    /// Built anew at each call, so the counts are current. The var pattern matches whatever it is
    /// given and only names the data; the type alone picks the branch.
    /// </summary>
    private Rules Today => Player.actionData is var points && type == ActionPointType.Energy
        ? new Rules(points.EnergyJewelArray, points.buyEnergyCount, points.energyBuyTimes, points.maxEnergyBuyTimes,
            Player.baginfo.strength, points.maxCurrentEnerty, 100003, 100002)
        : new Rules(points.vitalityJewelArray, points.buyVitalityCount, points.vitalityBuyTimes, points.maxVitalityBuyTimes,
            Player.baginfo.vitality, points.maxCurrentVitality, 100001, 100000);

    public override UIPanelID GetUIKey() => UIPanelID.UIBuyEnergyVitality;

    protected override bool Decides => true;

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Without a parameter, or with one of another type, the window sells energy.
        type = uiParams?.ElementAtOrDefault(0) is ActionPointType wanted ? wanted : ActionPointType.Energy;
        Player.InitActionData();
    }

    protected override void Init()
    {
        Notices.Of(maskObj.Object).Click = _ => Close();
        buyBtn.onClick = Buy;
        giftFromFriendBtn.onClick = () => Go(Friends, UIPanelID.UIFriendPanel);
        deluxeMealBtn.onClick = () => Go(Meals, UIPanelID.UIWelfare, MealTab);
        welfareSignBtn.onClick = () => Go(Activities, UIPanelID.UIActivities);
    }

    protected override void ShowHandler()
    {
        var today = Today;
        // The price rises with the portions bought. With prices 50 and 100, the first portion
        // costs 50, and each later one 100, as the index stops at the last entry. Without prices
        // both labels keep their text.
        if (today.Prices is { Length: > 0 } prices)
        {
            diamondLabel.text = $"[2DD740FF]{prices[Math.Min(today.Bought, prices.Length - 1)]}[-]";
            energyLabel.text = $"[FFBC17FF]{today.Amount}[-]";
        }

        // Never below zero, even if more was bought than the limit now allows. With 3 of 3 bought
        // it reads 0/3, in red.
        var left = Math.Max(0, today.Most - today.Bought);
        residueLabel.text = $"[{(left == 0 ? "ff0000" : "FFBC17FF")}]{left}/{today.Most}[-]";
    }

    private void Buy()
    {
        // The daily count is checked before the stock, so a player with neither room nor portions
        // left hears about the portions. The window closes in all three cases.
        var today = Today;
        if (today.Bought >= today.Most)
            Control.Tip(TI18N.GetLang(today.NoneLeft));
        else if (today.Have >= today.Limit)
            Control.Tip(TI18N.GetLang(today.Full));
        else
            ClientSendDataMgr.GetSingle().GetActionPointSend().SendBuyActionPoint(type);
        Close();
    }

    private void Go(int function, UIPanelID panel, params object?[] parameters)
    {
        // When the function can't be entered, this window stays open.
        if (!CityWays.Enter(function))
            return;
        CityWays.Open(panel, parameters);
        Close();
    }

    private void Close() => Control.HideGUI(GetUIKey());

    /// <param name="Limit">Whoever has that much can't buy more.</param>
    /// <param name="Full">The text that says so.</param>
    private sealed record Rules(int[]? Prices, int Amount, int Bought, int Most, long Have, int Limit, int Full, int NoneLeft);
}
