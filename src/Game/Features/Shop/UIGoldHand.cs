/*
 * Exchanges diamonds for gold and lists the results. Opening the window requests the number of
 * exchanges, and the two use buttons go through Use, which checks the conditions before it sends.
 * Both replies reach ReceiveData, which redraws from the player's goldHand data and, after an
 * exchange, plays sound and effects for the results not yet marked. The window holds no results of
 * its own, so the data must be up to date before ReceiveData runs.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Mister Farthing turns diamonds into gold, a few times a day; with luck it is a multiple.</summary>
public sealed class UIGoldHand : GUIBase
{
    private const int Many = 4;

    public GUISingleButton backBtn, oneUseBtn, moreUseBtn;
    public GUISingleLabel useCount, jewelCountTxt, goldCountTxt, oneJewelCount;
    public GUISingleSprite jewelSprite;

    /// <summary>
    /// Null until Init has run; RefreshInfo returns early while it is.
    /// </summary>
    private GUIWrapContent results;
    private SceneObject effects;

    private static GoldHandData Model => playerData.GetInstance().goldHand;

    protected override uint[] HearsOf => [MessageID.common_use_lucky_draw_ret, MessageID.common_lucky_draw_count_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIGoldHand;

    public override void ReceiveData(uint messageID)
    {
        RefreshInfo();
        if (messageID != MessageID.common_use_lucky_draw_ret)
            return;
        AudioController.Instance.PlayUISound("coins", false, true);
        Play("UI_huangdicaibao");
        Play("UI_DianJinShou_01");
        // The best multiple among the new results picks the effect: 1, 2, 5 and 1 play the one for
        // 5. DefaultIfEmpty keeps Max from throwing when no result is new.
        var luck = Model.goldHandList.Where(static result => !result.IsRecord_c).Select(static result => result.critCount)
            .DefaultIfEmpty(1).Max();
        if (luck > 1)
            Play($"UI_DianJinShou_BJx{luck}");
        // Comes after the search for the best multiple, which looks at unmarked results only.
        // Without the marks, an old lucky result would set off its effect again at the next
        // exchange.
        Model.goldHandList.ForEach(static result => result.IsRecord_c = true);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        effects = Object.Find("EffectPanel")!;
    }

    protected override void Init()
    {
        results = Object.Find<GUIWrapContent>("ResultShow/ScrollView/UIWrapContent");
        // An index past the end yields null, which GoldHandItem.Info ignores, leaving the row as
        // it was.
        results.UpdateItemData = static (row, _, index) =>
            row.GetComponent<GoldHandItem>()!.Info(Model.goldHandList.ElementAtOrDefault(index));
        var rows = new List<GoldHandItem>();
        results.OnStart(ref rows);
        backBtn.onClick = Close;
        Notices.Of(Object.Find("Mask")!).Click = _ => Close();
        oneUseBtn.onClick = static () => Use(1, 100020);
        moreUseBtn.onClick = static () => Use(Many, 100021);
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Coupons, MoneyType.Diamond]);
    }

    protected override void OnLoadData()
    {
        ClientSendDataMgr.GetSingle().GetGoldHandSend().GetGoldHandTimes(C2SMessageType.Active);
    }

    protected override void ShowHandler() => RefreshInfo();

    private static void Use(int count, int tooFew)
    {
        // Too few exchanges left is reported before a lack of diamonds. The request goes out only
        // when neither applies.
        if (Model.Left < count)
            Control.Tip(tooFew);
        else if (playerData.GetInstance().baginfo.diamond < Model.Next.Diamonds)
            MoneyWays.Offer(MoneyType.Diamond);
        else
            ClientSendDataMgr.GetSingle().GetGoldHandSend().UseGoldHand(count, C2SMessageType.ActiveWait);
    }

    private void Play(string effect)
    {
        if (effects.Find(effect) is not { } shown)
            return;
        // Switched off and on again so that an effect still active from the last exchange starts
        // over; setting it to true alone would change nothing.
        shown.Active = false;
        shown.Active = true;
    }

    private void Close() => Control.HideGUI(GetUIKey());

    private void RefreshInfo()
    {
        if (results == null)
            return;
        var (diamonds, gold) = Model.Next;
        useCount.text = $"{Model.Left}/{Model.maxcount}";
        // When the next exchange is free, the jewel picture goes and a text replaces the price.
        jewelSprite.Object.Active = diamonds != 0;
        oneJewelCount.text = diamonds == 0 ? TI18N.GetLang(100022) : FerrowUtil.Amount(diamonds);
        (jewelCountTxt.text, goldCountTxt.text) = (FerrowUtil.Amount(diamonds), FerrowUtil.Amount(gold));
        Object.Find("NoneYet")!.Active = Model.goldHandList.Count == 0;
        // The list is sized to the results first, and its rows are then put back in their starting
        // places.
        results.CreatItemList(Model.goldHandList.Count);
        results.ResetPositions();
    }
}

/// <summary>One exchange: what was paid, what came back, and how lucky it was.</summary>
public sealed class GoldHandItem : GUISingleItemList
{
    /// <summary>
    /// Multiples with a mark of their own, found by name as Cirt2, Cirt5 and Cirt10. Another
    /// multiple, such as 3, would show only the general mark.
    /// </summary>
    private static readonly int[] Luck = [2, 5, 10];

    public override void Info(object? obj)
    {
        if (obj is not GoldHandItemData result)
            return;
        Object.Find<Label>("JewelCount").Text = FerrowUtil.Amount(result.jewelCount);
        Object.Find<Label>("GoldCount").Text = FerrowUtil.Amount(result.goldCount);
        Object.Find("Cirt")!.Active = result.critCount > 1;
        foreach (var times in Luck)
            Object.Find($"Cirt{times}")!.Active = result.critCount == times;
    }
}
