namespace Harbour.Game;

// The usual questions, and the way to a purchase. There is one box for them all: callers may name theirs, but needn't.
public static partial class FerrowUtil
{
    // The purchase that the server is asked about.
    public static int id;
    public static float RMBNum;
    public static int diamandNum;
    public static string des = "";

    /// <summary>Shows what was won.</summary>
    public static void ShowReward(List<ItemData> items, int showResult)
    {
        TaskManager.Single().showResult = showResult;
        Control.ShowGUI(UIPanelID.UITaskRewardPanel, [items]);
    }

    /// <summary>Asks; the first action follows a yes, the second any answer.</summary>
    public static void SecondaryConfirmation(
        HintBox? box, string content, Action? confirm, Action? close, string cancelCaption, string confirmCaption) =>
        Ask(content, confirm, close, confirmCaption, cancelCaption);

    /// <summary>Leads to where gold can be had.</summary>
    public static void ShowNeedGold(HintBox? box) => Ask(TI18N.GetLang(NoGold),
        static () => Control.ShowGUI(UIPanelID.UIGoldHand), null,
        TI18N.GetLang(Need), TI18N.GetLang(NoNeed));

    /// <summary>Leads to where diamonds can be bought; where nothing is sold, it only says that they lack.</summary>
    public static void ShowNeedDiamond(HintBox? box, string text)
    {
        if (DataDefine.languageType != LanguageType.chinese)
            text = ToLocalizationRecharge(text);
        if (DataDefine.isRecharge)
        {
            Ask(text, OpenCharge, null, TI18N.GetLang(Need), TI18N.GetLang(NoNeed));
            return;
        }

        var tip = Says(text, 100406) ? 101807 : Says(text, 101661) ? 101805 : 0;
        if (tip != 0)
            Control.Tip(TI18N.GetLang(tip));
    }

    /// <summary>
    /// Buys for real money after a yes; on request the server is asked first whether the product is still to be had.
    /// </summary>
    public static void Buy(int id, float RMBNum, int diamandNum, string des, bool isNeedCheck)
    {
        if (isNeedCheck)
        {
            (FerrowUtil.id, FerrowUtil.RMBNum, FerrowUtil.diamandNum, FerrowUtil.des) = (id, RMBNum, diamandNum, des);
            ClientSendDataMgr.GetSingle().GetSovereignWelfareSend().SendGetIsRecharge(id);
            return;
        }

        Ask(des, () => Global.Pay(id, RMBNum, diamandNum, des), null, "确认", "取消");
    }

    private static bool Says(string text, int key) =>
        TI18N.GetLang(key) is { Length: > 0 } part && text.Contains(part, StringComparison.Ordinal);

    internal static void OpenCharge()
    {
        var role = playerData.GetInstance().selfData;
        role.openChargeType = OpenChargePanelType.Charge;
        UIChargeMgr.ShowChargePanel(OpenChargePanelType.Charge, role.vip);
    }

    private static void Ask(string text, Action? confirm, Action? close, string confirmCaption, string cancelCaption)
    {
        if (HintBox.Instance.objPanle == null)
            HintBox.Instance.InitUI(text, confirm, close, confirmCaption, cancelCaption);
        else
            HintBox.Instance.Refresh(text, confirm, close, confirmCaption, cancelCaption);
    }
}

public sealed partial class MoneyUIDataModule
{
    static partial void SellDiamonds() => FerrowUtil.OpenCharge();

    static partial void SellTickets(MoneyType tickets) => UIShopMallPropDetailModel.Offer(tickets);
}
