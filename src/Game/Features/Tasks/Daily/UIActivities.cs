/*
 * Runs the page with two tabs, daily tasks and bounties, and leads from a daily task to the place
 * where it is done. Loading asks the server for the daily tasks, and their reply in turn triggers
 * a request for the boxes; the other replies lead to Show. The field _index holds the open tab,
 * and Refresh uses it to show and redraw either LivenessView or RewardView. Both views read their
 * data from EveryTaskModel, so this class passes them none. DailyTaskUISkip is static and also
 * works while no page is open.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The tasks of every day on one page, bounties on the other.</summary>
public sealed class UIActivities : GUIBase
{
    /// <summary>
    /// Bounties is the place of the tab, counted from 0; BountyFunction is the function that must
    /// be open before the tab can be entered.
    /// </summary>
    private const int Bounties = 1, BountyFunction = 34;

    /// <summary>Functions behind which daily tasks are done.</summary>
    private const int Stage = 8, Supplies = 13, Gear = 14;

    /// <summary>The side task that leads to the first daily reward.</summary>
    private const int LeadingTask = 11302;

    private static UIActivities? live;

    public GUISingleCheckBoxGroup checkBoxs;
    public GUISingleButton backBtn;

    private LivenessView livenessView = null!;
    private RewardView rewardView = null!;
    private int _index;

    public static UIActivities? Instance => live.Alive();

    private static EveryTaskModel Day => EveryTaskModel.Instance;

    protected override uint[] HearsOf => Replies;

    public override UIPanelID GetUIKey() => UIPanelID.UIActivities;

    /// <summary>Leads to where a daily task is done.</summary>
    public static void DailyTaskUISkip(EveryTaskData task)
    {
        ShowOrHideModel.ShowEvent?.Invoke(true);
        // The way is chosen by the task's id; ids without a case of their own open the panel that
        // leave_for names.
        switch (task.id)
        {
            case 4:
                // Takes the last entry of CanEnterMap, or 100 where the list is missing or empty.
                var last = playerData.GetInstance().CanEnterMap is [.., var chapter] ? (int)chapter : 100;
                Control.ShowGUI(UIPanelID.UILevel, EnumOpenUIType.Fullscreen, false,
                    [OpenLevelType.ByIDOpen, last, UIPanelID.UIActivities]);
                break;
            case 7:
                Control.ShowGUI(UIPanelID.UILevel, EnumOpenUIType.Fullscreen, false,
                    [OpenLevelType.ByIDOpen, 0, UIPanelID.UIActivities]);
                break;
            case 8 or 9:
                OpenOnce(Supplies, UIPanelID.UIExpeditionEnterPanel);
                break;
            case 10:
                // A live page just turns to the other tab. Otherwise the page is opened with the
                // tab's number as its first parameter, which SetUI picks up.
                if (Instance is { } page)
                    page.ChangeIndex(Bounties);
                else
                    CityWays.Open(UIPanelID.UIActivities, Bounties);
                break;
            case 11:
                OpenOnce(Stage, UIPanelID.UIAbattiorList, false);
                break;
            case 13:
                OpenOnce(Gear, UIPanelID.EquipSystemModel);
                break;
            case 17:
                Outings.Open(Outings.Lighthouse);
                break;
            case 18:
                Outings.Open(Outings.Breakwater);
                break;
            case 19:
                Outings.Open(Outings.Expedition);
                break;
            case 20:
                Outings.Open(Outings.Guests);
                break;
            case 28:
                // The main task has no panel to open: it is carried out directly, and this page
                // closes.
                TaskManager.Single().ExecuteMainTask();
                Control.HideGUI(UIPanelID.UIActivities);
                break;
            case 2:
                CityWays.OpenBeside((UIPanelID)task.leave_for);
                break;
            default:
                CityWays.Open((UIPanelID)task.leave_for);
                break;
        }

        static void OpenOnce(int function, UIPanelID panel, params object?[] parameters)
        {
            // The panel opens only if CityWays lets the player into the function.
            if (CityWays.Enter(function))
                CityWays.Open(panel, parameters);
        }
    }

    public void ChangeIndex(int index)
    {
        _index = index;
        Refresh();
    }

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        // The boxes are asked for only once the tasks have come, and drawing waits for that second
        // reply, so points, tasks and boxes are shown together.
        if (messageID == MessageID.common_ask_daily_mission_ret)
            ClientSendDataMgr.GetSingle().GetTaskSend().common_mission_box_info_req();
        else
            Show();
    }

    protected override void OnLoad()
    {
        // Set before the base loads, so that Instance already finds the page during those steps.
        live = this;
        base.OnLoad();
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
    }

    protected override void SetUI(object?[]? uiParams)
    {
        // Only a whole number in first place chooses a tab; without one the current tab stays,
        // which is 0 on a new page.
        if (uiParams is [int index, ..])
            _index = index;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        checkBoxs.onClick = OnTab;
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        livenessView = Object.Find<LivenessView>("LivenessView");
        rewardView = Object.Find<RewardView>("RewardView");
        // Without a badge manager the page works as usual, just without red dots on its tabs.
        if (GameRedDot.RedDotMgr is not { } badges)
            return;
        badges.AddObserver(RedDotEnum.Red_Task_Daily_NonLeaf, new CommonRedDotObserver(checkBoxs.GetBoxList()[0].Object));
        badges.AddObserver(RedDotEnum.Red_Task_Reward_NonLeaf, new CommonRedDotObserver(checkBoxs.GetBoxList()[1].Object));
    }

    protected override void OnLoadData()
    {
        ClientSendDataMgr.GetSingle().GetTaskSend().RequestDailyList();
        // Sends something only if the page starts on the bounties; otherwise OnTab asks when the
        // player turns there.
        AskForBounties();
        IsFullScreenUI = true;
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void ShowHandler()
    {
        checkBoxs.ShowClosed(0, BountyFunction);
        Refresh();
        var guide = SublineTaskManager.Instance;
        if (guide.currTaskId == LeadingTask)
            guide.GoOn(2);
    }

    protected override void OnRelease()
    {
        SublineTaskManager.Instance.Leave();
        // ShowEvent was raised with false on loading. It is reversed only when no other
        // full-screen panel is up, since that one still needs it so.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        base.OnRelease();
    }

    private static uint[] Replies =>
        [MessageID.common_ask_daily_mission_ret, MessageID.common_mission_box_info_ret,
            MessageID.common_offer_reward_mission_list_ret];

    private void AskForBounties()
    {
        // The list is asked for only while it is empty; later visits to the tab use what the model
        // holds.
        if (_index == Bounties && Day.itList.Count == 0)
            MessageController.Instance.Send(MessageID.common_ask_offer_reward_mission_req, C2SMessageType.ActiveWait);
    }

    private void OnTab(int index, bool isOn)
    {
        if (index == _index)
            return;
        if (index == Bounties && !CityWays.Enter(BountyFunction))
        {
            // The press has failed, so the mark goes back. Tab 0 is the right one, because this
            // point is reached only from a tab other than the bounties.
            checkBoxs.setMaskState(0);
            return;
        }

        if (index != Bounties)
            SublineTaskManager.Instance.Leave();
        _index = index;
        // Refresh doesn't wait for the answer: it draws what is there, and the reply brings
        // another drawing.
        AskForBounties();
        Refresh();
    }

    private void Refresh()
    {
        // ChangeIndex can come before Init has found the views; _index is kept, and a later
        // Refresh uses it.
        if (livenessView == null)
            return;
        checkBoxs.setMaskState(_index);
        livenessView.Object.Active = _index == 0;
        rewardView.Object.Active = _index == Bounties;
        // Only the visible view is redrawn; the hidden one catches up when its tab is opened.
        if (_index == 0)
            livenessView.Refresh();
        else
            rewardView.Refresh();
    }
}

/// <summary>The fixed words of the page.</summary>
public sealed class UIActivitiesCtrl : Component;
