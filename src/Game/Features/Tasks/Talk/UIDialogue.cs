using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Somebody in town speaks: one line of a task's dialogue, or what is on their mind. A touch shows the whole line, the next one
/// asks the server how the dialogue goes on: nobody is passed over by touches. Who leaves reads the rest on the next level's card.
/// </summary>
public sealed class UIDialogue : GUIBase
{
    private const int OffersTask = 1, EndsTask = 2;
    private const float Patience = 3;

    private const string Guide = "UI Root/UINoviceGuidePanel(Clone)";

    /// <summary>Hears that a line of a task was read, with the number of whom the player talks to.</summary>
    public static TaskOperation.OnChatFinish? OnChatFinishEvent;

    /// <summary>The dialogue that is open, or was last.</summary>
    public static UIDialogue? instance;

    public SceneObject NextStepButton, CloseButton;

    private SceneObject acceptBtn = null!, completeBtn = null!, tipsLabel = null!;
    private TalkView talk = null!;

    /// <summary>Until then the server's next line is awaited, and touches ask for nothing.</summary>
    private float awaited;

    public UIDialogue() => instance = this;

    /// <summary>What the player's hero says to what somebody in town always says first; whoever was brought home isn't left without an answer.</summary>
    private string answer = "";

    private static TaskManager Tasks => TaskManager.Single();

    public override UIPanelID GetUIKey() => UIPanelID.UIDialogue;

    /// <summary>Shows the line that the task manager holds.</summary>
    public void RefreshDialogueData()
    {
        if (talk == null)
            return;
        awaited = 0;
        if (Tasks.isSmalltalk)
            ShowSmalltalk();
        else if (Tasks.CurrentShowDialogItem is { } item)
            ShowLine(item);
    }

    /// <summary>What was held back while people talked is told now, also that something new is open.</summary>
    public void ShowTaskHidePanel()
    {
        MessageController.Instance.Isblock = false;
        if (Game.Instance.Alive() is { } game)
            game.StartRoutine(game.DelayShowUnlock());
    }

    /// <summary>Shows the hand that leads newcomers, or hides it.</summary>
    public void SetGuidePanel(bool isShow)
    {
        if (World.Find(Guide) is { } guide)
            guide.Active = isShow;
    }

    protected override void Init()
    {
        acceptBtn = Object.Find("AcceptBtn")!;
        completeBtn = Object.Find("CompleteBtn")!;
        tipsLabel = Object.Find("Tip")!;
        talk = Object.GetComponent<TalkView>()!;
        talk.Turned = OnNextStep;
        Notices.Of(NextStepButton).Click = _ =>
        {
            if (acceptBtn.Active || completeBtn.Active)
                StoryWay.Agree(); // whoever turns over the last line beside its button is on their way, too
            OnNextStep();
        };
        // Who presses what the line leads to has read it.
        Notices.Of(acceptBtn).Click = Notices.Of(completeBtn).Click = _ =>
        {
            talk.Finish();
            StoryWay.Agree();
            OnNextStep();
        };
        Notices.Of(CloseButton).Click = _ => Leave();
    }

    protected override void OnLoadData()
    {
        Control.HideGUI(true);
        Control.HideGUI(UIPanelID.FriendItemInfoTips); // on the way here one may have touched another player
    }

    protected override void ShowHandler()
    {
        ShowTown(false);
        RefreshDialogueData();
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        BellsSeen.Show(false);
        ShowTown(true);
    }

    /// <summary>However the panel goes, nothing stays held back.</summary>
    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        MessageController.Instance.Isblock = false;
    }

    /// <summary>Buttons, names and words over heads make way for who speaks.</summary>
    internal static void ShowTown(bool isShown)
    {
        // The town's screen holds the tracker; out on the maps it stands alone.
        foreach (var panel in new[] { UIPanelID.MajorCityDefaultPanle, UIPanelID.UITaskTracker })
        {
            if (isShown)
                Control.Show(panel);
            else
                Control.Hide(panel);
        }

        CreatePeople.MakeRoom(!isShown);
        SceneBaseManager.instance.Alive()?.ShowArrow(isShown);
        if (CharacterManager.instance.Alive()?.UIControl is { } heads)
            heads.Active = isShown;
        if (SceneUIManager.instance.Alive()?.GetComponent<Panel>() is { } controls)
            controls.Alpha = isShown ? 1 : 0;
    }

    private static void Note(ModuleInstructType what) =>
        BuriedPointMgr.BuriedPointCall(ModuleType.Task, what, true, $"taskID: {Tasks.CurrentShowDialogItem?.msId ?? -1}");

    private void ShowLine(DialogItem item)
    {
        CloseButton.Active = !item.isLast;
        SetGuidePanel(false);
        MessageController.Instance.Isblock = true;
        var state = item.user is [_, _, var told, ..] ? told : 0;
        acceptBtn.Active = state == OffersTask;
        completeBtn.Active = state == EndsTask;
        talk.GoesOn = state is not (OffersTask or EndsTask);
        tipsLabel.Active = talk.GoesOn && !StoryWay.IsOn; // else it goes on by itself
        (talk.TurnsByItself, talk.Way) = (StoryWay.IsOn, (state == OffersTask ? acceptBtn : completeBtn).GetComponent<HitArea>());
        var areBellsSeen = item.holds == BellsSeen.Mark;
        talk.Say(Speaker.Of(item.modelType, item.npcId), Tasks.contonts.FirstOrDefault() ?? "", item.acts, areBellsSeen ? "" : item.holds);
        BellsSeen.Show(areBellsSeen);
    }

    private void ShowSmalltalk()
    {
        if (DatasManager.Instance.GetData<NpcData>(Tasks.npcid) is not { } person)
            return;
        talk.TurnsByItself = false;
        CloseButton.Active = acceptBtn.Active = completeBtn.Active = tipsLabel.Active = false;
        var words = Tasks.contonts.FirstOrDefault() ?? "";
        answer = words == FerrowUtil.GetLanguageConfigValue(person.info).Split('|')[0] ? TI18N.GetLang($"Answer{Tasks.npcid}") : "";
        talk.GoesOn = answer.Length > 0;
        talk.Say(Speaker.Of(Speaker.Person, Tasks.npcid), words);
    }

    private void OnNextStep()
    {
        if (talk.Finish() || Time.RealSeconds < awaited)
            return;
        if (Tasks.isSmalltalk && answer.Length > 0)
        {
            (var words, answer, talk.GoesOn) = (answer, "", false);
            talk.Say(Speaker.Of(Speaker.Player, 0), words);
            return;
        }

        if (Tasks.isSmalltalk || Tasks.CurrentShowDialogItem is not { isLast: false })
        {
            OnClose();
            return;
        }

        awaited = Time.RealSeconds + Patience;
        OnChatFinishEvent?.Invoke(Tasks.npcid);
    }

    /// <summary>The player doesn't hear them out.</summary>
    private void Leave()
    {
        SetOff();
        StoryWay.Hurry();
        if (Tasks.CurrentShowDialogItem is { isLast: false })
            OnSkipClick();
        else
            OnClose();
    }

    /// <summary>Who says that they are on their way is, also when they came here by themselves.</summary>
    private static void SetOff()
    {
        if (!StoryWay.IsOn)
            StoryWay.Begin();
    }

    private void OnClose()
    {
        Note(ModuleInstructType.GetTask_Guidance_ClickOther);
        if (!Tasks.isSmalltalk && Tasks.CurrentShowDialogItem is { user: [_, _, OffersTask or EndsTask, ..] })
            SetOff();
        var (read, person) = (OnChatFinishEvent, Tasks.npcid);
        OnChatFinishEvent = null;
        End();
        read?.Invoke(person);
        if (playerData.GetInstance().mUnloc is [var unlocked, ..])
            ShowUpgradeEffectPanel.Instance.SetUpgradeData(unlocked);
    }

    private void OnSkipClick()
    {
        Note(ModuleInstructType.InTask_Skip);
        if (Tasks.CurrentShowDialogItem is { user: [var line, _, var state, ..] } item)
            ClientSendDataMgr.GetSingle().GetTaskSend().OpenDialogUI(item.msId, 0, line, 1, state, 0);
        End();
    }

    private void End()
    {
        Tasks.contonts.Clear();
        (Tasks.isSmalltalk, Tasks.isDialogueTask) = (true, false);
        ShowTaskHidePanel();
        Control.HideGUI(GetUIKey());
    }
}
