using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The friends panel. Its views share the selected player, the rows of people, and what is said when a list is empty.
/// </summary>
public sealed class UIFriendPanelMgr : GUIBase
{
    private const int GuideStep = 2;
    private const int Talks = 0, Fights = 3;

    /// <summary>The middle of the frame beside the contacts, and of the wide one.</summary>
    private const float BesideContacts = 260, Wide = 84, BelowMiddle = 92;

    private static UIFriendPanelMgr? instance;

    public SceneObject prefab, noneObj, nonePage, noneFolks, noneIcon, diBan1, diBan2;
    public GUISingleButton cancelBtn;
    public Label noneTipLabel;
    public GUISingleCheckBoxGroup boxGroup;

    /// <summary>Badges: what is unread at 0 and 5, who asks at 2, energy at 3.</summary>
    public List<SceneObject> redObjs = [];

    public UiContectPanelCtrl contectPanelCtrl;
    public AddFriendCtrl addFriendPanelCtrl;
    public FriendApplyCtrl friendApplyCtrl;
    public GetPowerCtrl getPowerCtrl;
    public FriendPKCtrl friendPkCtrl;

    /// <summary>Where the hint of an empty list usually stands.</summary>
    [NotContent] public Vector3 nonePos = new(71, 50, 0);

    [NotContent] public int currIndex;
    [NotContent] public SceneObject? currCtrlObj;
    [NotContent] public SceneObject? currSelect;

    /// <summary>The selected player, or 0.</summary>
    [NotContent] public long currDestId;

    /// <summary>The panel on the screen.</summary>
    public static UIFriendPanelMgr? Instance => instance.Alive();

    protected override uint[] HearsOf => [MessageID.player_friend_chat_message_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIFriendPanel;

    /// <summary>Shows a tab: talks, who asks, energy, fights.</summary>
    public void OnBoxGroupClick(int index, bool boo)
    {
        Global.ShowOrHideFriendRedTip();
        addFriendPanelCtrl.Object.Active = false;
        ShowOrHideNoneTip("", nonePos);
        if (currCtrlObj != null)
            currCtrlObj.Active = false;
        currIndex = index;
        if (index == 0)
            contectPanelCtrl.OnContactBtnClick(null);
        ShowDiBan(index == 0);
        currCtrlObj = index switch
        {
            0 => contectPanelCtrl.Object,
            1 => friendApplyCtrl.Object,
            2 => getPowerCtrl.Object,
            3 => friendPkCtrl.Object,
            _ => null,
        };
        if (currCtrlObj != null)
            currCtrlObj.Active = true;
    }

    /// <summary>Shows people whom one could ask.</summary>
    public void FindFriends()
    {
        boxGroup.setMaskState(Talks);
        OnBoxGroupClick(Talks, true);
        contectPanelCtrl.LookForFriends();
    }

    /// <summary>Another player is selected: the mark of the one before goes. The caller shows the new one.</summary>
    public void CancelSelect(SceneObject? isSelect, long destId)
    {
        contectPanelCtrl.ResetTitle();
        currDestId = destId;
        if (currSelect != null)
            currSelect.Active = false;
        currSelect = isSelect;
    }

    public void ShowOrHideNoneTip(string tipLabelValue, Vector3 pos)
    {
        noneObj.LocalPosition = pos;
        noneObj.Active = tipLabelValue.Length > 0;
        noneTipLabel.Text = tipLabelValue;

        // Neighbours fill the page. Below a friend's line-up there is only room for the words.
        (noneFolks.Active, noneIcon.Active) = (currIndex != Fights, currIndex == Fights);
        nonePage.LocalPosition = currIndex == Fights ? new Vector3(0, pos.Y + 160, 0)
            : new Vector3((currIndex == Talks ? BesideContacts : Wide) - pos.X, -BelowMiddle, 0);
    }

    public void ShowDiBan(bool bo) => (diBan1.Active, diBan2.Active) = (bo, !bo);

    /// <summary>Shows a player in the first free row of a list. Whoever has written stands first.</summary>
    public SceneObject CreateFriendItem(SceneObject prefab, Grid grid, FriendModel model, Dictionary<long, UiFriendItemView>? dic)
    {
        var row = FreeRow(prefab, grid);
        var view = row.GetComponent<UiFriendItemView>()!;
        view.Show(model);
        if (dic != null)
            dic[model.friendId] = view;
        view.red.Active = Global.chatDataNewDic.ContainsKey(model.friendId);
        if (view.red.Active)
            row.SiblingIndex = 0;
        grid.LayOutLater();
        return row;
    }

    public void CreateAddFriendItemItem(SceneObject prefab, Grid grid, FriendModel model,
        Dictionary<long, UiAddFriendItemView>? dic)
    {
        var view = FreeRow(prefab, grid).GetComponent<UiAddFriendItemView>()!;
        view.Show(model);
        if (dic != null)
            dic[model.friendId] = view;
        grid.LayOutLater();
    }

    /// <summary>The first hidden row, or a new one. It is shown.</summary>
    public static SceneObject FreeRow(SceneObject prefab, Layout grid)
    {
        var row = grid.Object.Children.FirstOrDefault(static row => !row.Active);
        if (row == null)
            row = prefab.Copy(grid.Object);
        row.Active = true;
        return row;
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
        prefab.Active = false;
        foreach (var view in (ReadOnlySpan<Component>)[contectPanelCtrl, addFriendPanelCtrl, friendApplyCtrl, getPowerCtrl,
            friendPkCtrl])
            view.Object.Active = false;
        cancelBtn.onClick = OnCancelBtnClick;
        boxGroup.onClick = OnBoxGroupClick;
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        if (uiParams is [int tab, ..])
            currIndex = tab;
        else if (!SublineTaskManager.Instance.isSublineGuide)
            currIndex = Global.WaitingFriendTab;
        boxGroup.setMaskState(currIndex);
        OnBoxGroupClick(currIndex, true);
        if (uiParams is not [_, var who, ..])
            return;
        if (who is FriendModel player)
            StartRoutine(CreateChatHistory(player));
        else
            Log.Error("转换出错");
    }

    public override void ReceiveData(uint messageID) => contectPanelCtrl.OnSent();

    protected override void Init()
    {
        base.Init();
        SublineTaskManager.Instance.GoOn(GuideStep);
    }

    /// <summary>Opens the conversation with a player.</summary>
    private IEnumerator CreateChatHistory(FriendModel model)
    {
        yield return null;
        contectPanelCtrl.OnRecentContactsBtnClick(null);
        model.friendState = FriendState.Histroy;
        if (!contectPanelCtrl.historyDic.TryGetValue(model.friendId, out var row))
            row = CreateFriendItem(prefab, contectPanelCtrl.rightGrid, model, contectPanelCtrl.dic);
        row.SiblingIndex = 0;
        contectPanelCtrl.rightGrid.LayOutLater();
        var view = row.GetComponent<UiFriendItemView>()!;
        view.Show(model);
        view.OnItemClick();
    }

    private void OnCancelBtnClick()
    {
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(GetUIKey());
        Global.ShowOrHideFriendRedTip();
    }
}

/// <summary>Friends who lend a hero for the road.</summary>
public sealed class UIFriendHelpPanel : Component
{
    public Label decLabel, titleLabel, sureLabel;
    public Label[] fightLabel = [];
    public SceneObject[] heroItems = [];
    public GUISingleButton sureBtn;

    protected override void OnStarted()
    {
        (decLabel.Text, titleLabel.Text, sureLabel.Text) = (Words("UI_YZ_019"), Words("UI_YZ_017"), Words("UI_YZ_016"));
        foreach (var label in fightLabel)
            label.Text = Words("UI_YZ_018");
        sureBtn.onClick = static () => Control.HideGUI(UIPanelID.UIFriendHelpPanel);

        static string Words(string key) => FerrowUtil.GetLanguageConfigValue(key);
    }
}
