/*
 * Shows the bounties on offer, how many were taken today and what a new list costs, and sends the
 * player's decisions to the server. RewardView fills its labels and rows from the shared
 * EveryTaskModel, and asks for confirmation before it requests a new list. Each
 * UIActivitiesRewardItem shows the buttons that suit its bounty's state and sends one of four
 * wishes, naming the bounty by its place in the list. Neither class changes a bounty's state
 * itself.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Small favours for neighbours: a few can be done each day, and others are there for diamonds.</summary>
public sealed class RewardView : GUIBase
{
    /// <summary>
    /// The model's getCount starts at the same number and counts what is left; the two must agree,
    /// or the count of taken bounties is wrong.
    /// </summary>
    private const int MostOfDay = 5;
    private const int NoneLeft = 100442, OneRuns = 100428, OneIsDone = 100429, NotNow = 100430, NoDiamonds = 100443,
        Free = 100444;
    private const int AskBefore = 100437, AskAfter = 100438, AskMore = 100439, Yes = 100440, No = 100441;

    public GUISingleLabel getAwardNum, needjewelNum;
    public GUISingleButton refreshBtn;
    public GUISingleMultList rewardMultList;

    private static EveryTaskModel Day => EveryTaskModel.Instance;

    /// <summary>
    /// Prices go up by the number of refreshes already paid for, and the last one holds from then
    /// on: with three prices, a refreshCount of 5 still reads entry 2. An empty list gives 0, which
    /// Refresh shows as free.
    /// </summary>
    private static int Price =>
        Day.refreshCost.Count == 0 ? 0 : Day.refreshCost[Math.Min(Day.refreshCount, Day.refreshCost.Count - 1)];

    public override UIPanelID GetUIKey() => (UIPanelID)(-1);

    public void Refresh()
    {
        // The model holds what is left, the label what is used: a getCount of 3 reads 2/5.
        getAwardNum.text = $"[ffc956]{MostOfDay - Day.getCount}[-]/{MostOfDay}";
        needjewelNum.text = Price == 0 ? TI18N.GetLang(Free) : $"{Price}";
        rewardMultList.InSize(Day.itList.Count, 1);
        rewardMultList.Info([.. Day.itList]);
    }

    protected override void Init()
    {
        // The prices are copied into the shared model, where Price reads them; a missing row or
        // column leaves an empty list.
        Day.refreshCost = [.. Tables.Row<ResetLaterNode>(1)?.buy_reward ?? []];
        refreshBtn.onClick = OnRefresh;
    }

    protected override void ShowHandler() => Refresh();

    private static void OnRefresh()
    {
        // The first obstacle found is the one told, so with no bounties left today a running one
        // isn't mentioned. A result of 0 means that nothing stands in the way.
        var hint = Day.getCount < 1 ? NoneLeft
            : Has(TaskProgress.Accept) ? OneRuns
            : Has(TaskProgress.Complete) ? OneIsDone
            : Has(TaskProgress.CantAccept) ? NotNow
            : 0;
        if (hint != 0)
        {
            Control.Tip(hint);
            return;
        }

        var text = $"{TI18N.GetLang(AskBefore)}{Price}{TI18N.GetLang(AskAfter)}\n{TI18N.GetLang(AskMore)}";
        HintBox.Instance.InitUI(text, Pay, null, TI18N.GetLang(Yes), TI18N.GetLang(No));
    }

    private static bool Has(TaskProgress state) => Day.itList.Exists(task => task.state == (int)state);

    private static void Pay()
    {
        // Price and diamonds are read again after the confirmation, so what counts is their value
        // now and not when the question was put.
        if (playerData.GetInstance().baginfo.diamond >= Price)
            ClientSendDataMgr.GetSingle().GetTaskSend().common_offer_reward_mission_new_list_req();
        else
            Control.Tip(NoDiamonds);
    }
}

/// <summary>A bounty: the more stars, the more it brings.</summary>
public sealed class UIActivitiesRewardItem : GUISingleItemList
{
    /// <summary>
    /// The server knows the wishes by these numbers, as the second argument of the bounty request.
    /// </summary>
    private const int Accept = 1, GiveUp = 2, Finish = 3, HandIn = 4;
    private const int NoneLeft = 100446, GiveUpBefore = 100447, GiveUpAfter = 100448, GiveUpMore = 100449, GiveUpYes = 100450,
        GiveUpNo = 100451;
    private const int PayBefore = 100452, PayAfter = 100453, PayEnd = 100454, PayYes = 100455, PayNo = 100456,
        NoDiamonds = 100457;

    public GUISingleButton enterBtn, giveBtn, acceptBtn, immediatelyBtn, quitBtn;
    public GUISingleLabel titleName, des;
    public GUISingleMultList multList;
    public GUISingleSprite icon;
    public GUISingleSpriteGroup star;

    private EveryTaskData? vo;

    public override void Info(object? obj)
    {
        vo = obj as EveryTaskData;
        if (vo == null)
            return;
        var state = (TaskProgress)vo.state;
        (titleName.text, icon.spriteName) = (vo.taskName, vo.iconName);
        des.text = $"{UIActivitiesManager.WithCount(vo)}\n{PlaceOf(vo.mapId)}";
        star.IsShow(vo.star);
        // Only one bounty can be under way: while any in the list runs or waits to be handed in,
        // no row offers to accept.
        acceptBtn.Object.Active = state == TaskProgress.NoAccept
            && !EveryTaskModel.Instance.itList.Exists(static task =>
                task.state is (int)TaskProgress.Accept or (int)TaskProgress.Complete);
        // With none left today the button looks disabled but still takes the click, which then
        // tells the player why.
        acceptBtn.state = EveryTaskModel.Instance.getCount < 1 ? ButtonState.CanClickDisabled : ButtonState.Normal;
        enterBtn.Object.Active = immediatelyBtn.Object.Active = quitBtn.Object.Active = state == TaskProgress.Accept;
        giveBtn.Object.Active = state == TaskProgress.Complete;
        // The stars serve as the key to the reward here, where a daily task uses its scriptId.
        TaskItemOnTaskInfo.Fill(multList, TaskManager.Single().GetItemList(vo.star));
    }

    /// <summary>The map where it is done, as the ways there call it.</summary>
    private static string PlaceOf(int map) =>
        QvDataNodeTable<TransferTableNode>.GetSingleton().DataNodeList?.Values.FirstOrDefault(way =>
            way.toscence == map)?.caption ?? "";

    protected override void InitItem()
    {
        enterBtn.onClick = Go;
        giveBtn.onClick = () => Send(HandIn);
        acceptBtn.onClick = () =>
        {
            if (EveryTaskModel.Instance.getCount < 1)
                Control.Tip(NoneLeft);
            else
                Send(Accept);
        };
        quitBtn.onClick = () => HintBox.Instance.InitUI(
            $"{TI18N.GetLang(GiveUpBefore)}{vo!.taskName}{TI18N.GetLang(GiveUpAfter)}\n{TI18N.GetLang(GiveUpMore)}", () =>
            Send(GiveUp), null,
            TI18N.GetLang(GiveUpYes), TI18N.GetLang(GiveUpNo));
        immediatelyBtn.onClick = AskToFinish;
    }

    /// <summary>
    /// The server is told the row's index and not the task's id, so the rows must keep the order of
    /// the list that the server sent.
    /// </summary>
    private void Send(int wish) =>
        ClientSendDataMgr.GetSingle().GetTaskSend().common_offer_reward_mission_operation_req(index, wish);

    private void Go()
    {
        // The page is put away and ShowEvent raised with true, undoing what UIActivities did on
        // loading, before the bounty is acted on.
        Control.HideGUI(false);
        ShowOrHideModel.ShowEvent?.Invoke(true);
        UIActivitiesManager.Instance.RewardTaskOperate(vo!);
    }

    private void AskToFinish()
    {
        // The dialog and the later check share this one price, while the diamonds are counted only
        // on confirmation.
        var price = Tables.Row<ResetLaterNode>(1)?.finish_reward ?? 0;
        HintBox.Instance.InitUI($"{TI18N.GetLang(PayBefore)}{price}{TI18N.GetLang(PayAfter)}\n[{vo!.taskName}{TI18N.GetLang(PayEnd)}", () =>
        {
            if (playerData.GetInstance().baginfo.diamond < price)
                Control.Tip(NoDiamonds);
            else
                Send(Finish);
        }, null, TI18N.GetLang(PayYes), TI18N.GetLang(PayNo));
    }
}
