/*
 * Runs four views of the friends panel: finding new friends, answering applications, exchanging
 * energy, and friendly fights. Each fills a grid with rows for players, and a dictionary by player
 * id leads later changes to the right row. Rows are pooled: UIFriendPanelMgr.FreeRow takes the
 * first hidden one and copies the prefab only if there is none, so a grid has to be hidden before
 * it is filled again. Requests go out through CFriendSend without touching the rows; results come
 * in through the public methods and Global.FriendMgrModel. Host assumes that the panel is alive.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Finds new friends: the server recommends some, others are found by name.</summary>
public sealed class AddFriendCtrl : Component
{
    private const int Count = 100687, NothingTyped = 100686, Asked = 100688, GuideStep = 3;

    public SceneObject prefab;
    public GUISingleButton searchBtn, refreshBtn, allApplyBtn, closeBtn;
    public GUISingleInput input;
    public Label friendCountLabel, friendNumLabel;
    public Grid grid;

    /// <summary>
    /// The rows by friendId. CreateAddFriendItemItem fills it, and DeleteItem relies on it to find
    /// the row to destroy.
    /// </summary>
    private readonly Dictionary<long, UiAddFriendItemView> dic = [];
    /// <summary>
    /// The players behind the rows, kept in step with dic, because the button that asks everybody
    /// sends this list as it stands.
    /// </summary>
    private List<FriendModel> model = [];

    private static CFriendSend Sender => ClientSendDataMgr.GetSingle().GetFriendSend();

    private static UIFriendPanelMgr Host => UIFriendPanelMgr.Instance!;

    /// <summary>Shows players, the highest level first.</summary>
    public void CreatePrefab(List<FriendModel> model)
    {
        HideItems();
        // Sorts into a new list, so that DeleteItem can later remove players without changing the
        // caller's. Players of the same level keep the order in which they came.
        this.model = [.. model.OrderByDescending(static player => player.friendLevel)];
        this.model.ForEach(player => Host.CreateAddFriendItemItem(prefab, grid, player, dic));
        SublineTaskManager.Instance.GoOn(GuideStep);
    }

    /// <summary>All were asked: there are others.</summary>
    public void ShowOthers()
    {
        // The old rows go before the request, so the grid stays empty until CreatePrefab is called
        // with other players.
        HideItems();
        Sender.FriendsRecommendRequest();
    }

    private void HideItems()
    {
        FerrowUtil.HideItem(grid);
        dic.Clear();
        // A new list instead of Clear(), so a list that was handed to FriendsAdd1 isn't emptied
        // from here.
        model = [];
    }

    /// <summary>Somebody was asked, and needn't be in the list any more.</summary>
    public void DeleteItem(long id)
    {
        // Remove is test and lookup in one: an id without a row, or one reported a second time,
        // ends here without a tip.
        if (!dic.Remove(id, out var row))
            return;
        // Without this the button for all would ask the same player again.
        model.RemoveAll(player => player.friendId == id);
        row.Object.Destroy();
        grid.LayOutLater();
        Control.Tip(Asked);
        // With two rows left, the first call brings the count to 1 and the second to 0, and only
        // then are other players requested.
        if (dic.Count == 0)
            ShowOthers();
    }

    /// <summary>An emptied field brings the recommendations back.</summary>
    public void OnInputValueChange()
    {
        // A change of the text while the view is hidden must not send a request.
        if (input.text.Length == 0 && IsActiveAndEnabled)
            Sender.FriendsRecommendRequest();
    }

    protected override void OnCreated()
    {
        // The prefab is only a template. FreeRow activates the copies it makes of it.
        prefab.Active = false;
        searchBtn.onClick = OnSearchBtnClick;
        refreshBtn.onClick = static () => Sender.FriendsRecommendRequest();
        allApplyBtn.onClick = OnAllApplyBtnClick;
        closeBtn.onClick = () =>
        {
            // Hiding this view leads to OnDisabled, which puts the contacts back in its place; the
            // click then sets them to their usual list.
            Object.Active = false;
            Host.contectPanelCtrl.OnContactBtnClick(null);
        };
    }

    protected override void OnEnabled()
    {
        friendCountLabel.Text = TI18N.GetLang(Count);
        friendNumLabel.Text = $"{Global.FriendMgrModel.friendList.Count}/{Global.FriendMgrModel.friendCountLimit}";
        Sender.FriendsRecommendRequest();
        // Unlike Host, this allows for a panel that is gone, and then leaves the frame alone.
        UIFriendPanelMgr.Instance?.ShowDiBan(false);
    }

    protected override void OnDisabled()
    {
        HideItems();
        // Only on the first tab does this view stand in for the contacts. If the panel is gone or
        // another tab is current, there is nothing to put back.
        if (UIFriendPanelMgr.Instance is not { currIndex: 0 } host)
            return;
        // OnBoxGroupClick hides this view while currIndex still names the old tab, and afterwards
        // hides what currCtrlObj refers to. So the contacts must be entered here, or they would
        // stay visible under the next tab.
        host.currCtrlObj = host.contectPanelCtrl.Object;
        host.contectPanelCtrl.Object.Active = true;
        host.ShowDiBan(true);
    }

    private void OnSearchBtnClick()
    {
        // Blanks around the name are cut off, and a field of nothing but blanks counts as not
        // filled in.
        if (input.text.Trim() is { Length: > 0 } text)
            Sender.Search(text);
        else
            Control.Tip(NothingTyped);
    }

    private void OnAllApplyBtnClick()
    {
        // One request covers the whole list. The rows stay until DeleteItem is called for a player
        // or the list is replaced.
        if (model.Count > 0)
            Sender.FriendsAdd1(0, CFriendSend.Friend, model);
    }
}

/// <summary>Who wants to be a friend.</summary>
public sealed class FriendApplyCtrl : Component
{
    private const int Friends = 100689, Nobody = 100690, Applications = 100691;
    /// <summary>
    /// The two answers that FriendsAgreeOrRefuse is given.
    /// </summary>
    private const int Accept = 1, Refuse = 2;

    public SceneObject prefab;
    public GUISingleButton greenBtn, noGreenBtn, findBtn;
    public Grid grid;
    public Label friendCountLabel, applyCountLabel;

    private readonly Dictionary<long, UiAddFriendItemView> dic = [];

    private static FriendMgrModel Model => Global.FriendMgrModel;

    private static UIFriendPanelMgr Host => UIFriendPanelMgr.Instance!;

    protected override void OnCreated()
    {
        prefab.Active = false;
        greenBtn.onClick = static () => AnswerAll(Accept);
        noGreenBtn.onClick = static () => AnswerAll(Refuse);
        findBtn.onClick = static () => Host.FindFriends();
    }

    protected override void OnEnabled()
    {
        friendCountLabel.Text = $"{TI18N.GetLang(Friends)}{Model.friendList.Count}/{Model.friendCountLimit}";
        FerrowUtil.HideItem(grid);
        dic.Clear();
        // A snapshot, so label, buttons, hint and rows all go by the same number even if the model
        // gets another list.
        var askers = Model.inviteeList.Values.ToArray();
        applyCountLabel.Text = askers.Length == 0 ? " "
            : string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(Applications), askers.Length);
        // Answering needs at least one application, so these two buttons and the one for finding
        // friends are never shown together.
        greenBtn.Object.Active = noGreenBtn.Object.Active = askers.Length > 0;
        findBtn.Object.Active = askers.Length == 0;
        Host.ShowOrHideNoneTip(askers.Length == 0 ? TI18N.GetLang(Nobody) : "", Host.nonePos);
        // Nothing here listens for changes: the rows are as current as the last time the view was
        // enabled.
        Array.ForEach(askers, player => Host.CreateAddFriendItemItem(prefab, grid, player, dic));
    }

    protected override void OnDisabled() => FerrowUtil.HideItem(grid);

    private static void AnswerAll(int answer)
    {
        // The list isn't changed here; with nobody in it, no request is sent.
        if (Model.inviteeList.Count > 0)
            ClientSendDataMgr.GetSingle().GetFriendSend().FriendsAgreeOrRefuse(0, answer);
    }
}

/// <summary>Energy from friends, and for them.</summary>
public sealed class GetPowerCtrl : Component
{
    private const int Left = 100700, Nobody = 100701, Collected = 100702, Given = 100703;

    public SceneObject prefab;
    public GUISingleButton giveBtn, getBtn;
    public Grid grid;
    public Label countdownGetPower;

    private readonly Dictionary<long, UiAddFriendItemView> dic = [];

    private static FriendMgrModel Model => Global.FriendMgrModel;

    private static CFriendSend Sender => ClientSendDataMgr.GetSingle().GetFriendSend();

    private static UIFriendPanelMgr Host => UIFriendPanelMgr.Instance!;

    /// <summary>How often the player can still collect today.</summary>
    public void ShowCount() => countdownGetPower.Text = $"{TI18N.GetLang(Left)}{Model.todayStrengthCollectedCount}/10";

    /// <summary>Energy of one friend was collected (1), or some was given to them (2).</summary>
    public void Resut(long id, byte b)
    {
        // Needs both the row and the friend. If either is missing, the call ends with a log entry,
        // without sound, tip or change to the buttons.
        if (!dic.TryGetValue(id, out var row) || !Model.friendList.TryGetValue(id, out var friend))
        {
            GameDebug.Log("数据不正确,没有找到id:" + id, DebugLevel.None);
            return;
        }

        AudioController.Instance.PlayUISound("item", false, true);
        // Whatever isn't Collect is announced as given.
        Control.Tip(TI18N.GetLang(b == CFriendSend.Collect ? Collected : Given));
        // The flags must be up to date in the model before this method is called. A friend whose
        // energy was collected but who can still be given some keeps the row; once both flags are
        // false, it goes.
        if (!friend.canGet && !friend.canSend)
        {
            dic.Remove(id);
            row.Object.Destroy();
            grid.LayOutLater();
        }

        ShowWhatIsLeft();
    }

    /// <summary>A friend has just sent energy.</summary>
    public void ChangeGetPoweState(long id)
    {
        // A listed friend is updated in place and doesn't move. One without a row needs the whole
        // list rebuilt, to be sorted in among the others.
        if (dic.TryGetValue(id, out var row) && Model.friendList.TryGetValue(id, out var friend))
            row.ShowGifts(friend);
        else
            CreatePrefab();
    }

    protected override void OnCreated()
    {
        prefab.Active = false;
        giveBtn.onClick = () =>
        {
            if (dic.Count > 0)
                Sender.GetOrGivePower(CFriendSend.Give, 0);
        };
        getBtn.onClick = static () =>
        {
            // The count is what remains for today, not what was collected, so 0 means that nothing
            // more can be fetched.
            if (Model.todayStrengthCollectedCount > 0)
                Sender.GetOrGivePower(CFriendSend.Collect, 0);
        };
    }

    protected override void OnEnabled()
    {
        ShowCount();
        CreatePrefab();
    }

    protected override void OnDisabled() => FerrowUtil.HideItem(grid);

    private void CreatePrefab()
    {
        FerrowUtil.HideItem(grid);
        dic.Clear();
        // Friends with nothing to collect or give get no row. True sorts above false, so
        // descending order puts those with energy to collect on top; within both parts the model's
        // order stays.
        foreach (var friend in Model.friendList.Values.Where(static friend => friend.canGet || friend.canSend)
            .OrderByDescending(static friend => friend.canGet))
            Host.CreateAddFriendItemItem(prefab, grid, friend, dic);
        ShowWhatIsLeft();
    }

    private void ShowWhatIsLeft()
    {
        // Updates the rows and then derives the buttons and the hint, so it has to run after each
        // change to dic or the flags.
        foreach (var (id, row) in dic)
        {
            if (Model.friendList.TryGetValue(id, out var friend))
                row.ShowGifts(friend);
        }

        // Collecting needs both a remaining count and a friend who sent something: with three
        // gifts waiting but a count of 0, the button is disabled. Giving depends on the friends
        // alone.
        getBtn.state = Model.todayStrengthCollectedCount > 0 && Model.friendList.Values.Any(static friend => friend.canGet)
            ? ButtonState.Normal : ButtonState.Disabled;
        giveBtn.state = Model.friendList.Values.Any(static friend => friend.canSend) ? ButtonState.Normal : ButtonState.Disabled;
        Host.ShowOrHideNoneTip(dic.Count == 0 ? TI18N.GetLang(Nobody) : "", Host.nonePos);
    }
}

/// <summary>Friendly fights: a friend's line-up, and how earlier fights ended.</summary>
public sealed class FriendPKCtrl : Component
{
    private const int NobodySelected = 100692, NoFights = 100693, Power = 100694;

    /// <summary>
    /// Where the hint goes if there are no earlier fights; otherwise the panel's usual place is
    /// passed.
    /// </summary>
    private static readonly Vector3 EmptyLog = new(290, 0, 0);

    public SceneObject prefab, lastObj, lastTipLabelTrans, alone;
    public SceneObject[] friendParts = [];
    public GUISingleButton pkBtn, findBtn;
    public Grid grid, grid1;
    public RankListItemTipsHero[] rankListItemTipsHeros = [];
    public Label attackValueLabel, addCloseValueLabel, pkCountLabel;

    /// <summary>
    /// The friend whose line-up is shown, or 0 for nobody. Select sets it, OnEnabled resets it.
    /// </summary>
    [NotContent] public long currSelectId;

    private readonly Dictionary<long, UiFriendItemView> dic = [];

    private static FriendMgrModel Model => Global.FriendMgrModel;

    private static UIFriendPanelMgr Host => UIFriendPanelMgr.Instance!;

    public void Select(long id)
    {
        (currSelectId, lastObj.Active) = (id, true);
        ClientSendDataMgr.GetSingle().GetFriendSend().GetPkInfo(id);
    }

    /// <summary>
    /// The data carries no player id, so it is shown as that of currSelectId. The old log goes
    /// first, even if that player is no longer a friend and nothing else is changed.
    /// </summary>
    public void ChangePkInfos(bool isThreeAndTwo, RankItemTipsData?[] datas, List<BattleLogData> das)
    {
        FerrowUtil.HideItem(grid1);
        if (!Model.friendList.TryGetValue(currSelectId, out var friend))
            return;

        // The line between front and back row.
        rankListItemTipsHeros[2].Object.LocalPosition = new Vector3(isThreeAndTwo ? 205 : 245, 180, 0);
        // The line moves against the third hero: with three and two the hero is at 205 and the
        // line at 272, otherwise the hero is at 245 and the line at 180, so the hero changes
        // sides.
        lastTipLabelTrans.LocalPosition = new Vector3(isThreeAndTwo ? 272 : 180, 180.5f, 0);
        // Pairs places by position and stops at the shorter of the two. A null hero is passed on
        // to the slot.
        foreach (var (slot, hero) in rankListItemTipsHeros.Zip(datas))
            slot.Info(hero);
        Host.ShowOrHideNoneTip(das.Count == 0 ? TI18N.GetLang(NoFights) : "", das.Count == 0 ? EmptyLog : Host.nonePos);
        das.ForEach(CreateLogPrefab);
        attackValueLabel.Text = TI18N.GetLang(Power) + FerrowUtil.Amount(friend.fightValue);
        addCloseValueLabel.Text = $"{friend.daily}/{Model.fightMax}";
        pkCountLabel.Text = friend.fightCount.ToString(CultureInfo.InvariantCulture);
    }

    public void ChangeOnlineState(long destId)
    {
        // Players without a row, or no longer among the friends, are passed over.
        if (dic.TryGetValue(destId, out var row) && Model.friendList.TryGetValue(destId, out var friend))
            row.ChangeOnlineState(friend.isOnLine);
    }

    protected override void OnCreated()
    {
        prefab.Active = false;
        pkBtn.onClick = OnPkBtnClick;
        findBtn.onClick = static () => Host.FindFriends();
    }

    protected override void OnEnabled()
    {
        // The selection is shared with the other views, so the one made there is dropped before
        // the rows are built.
        Host.CancelSelect(null, 0);
        (currSelectId, lastObj.Active) = (0, false);
        attackValueLabel.Text = addCloseValueLabel.Text = pkCountLabel.Text = " ";
        alone.Active = Model.friendList.Count == 0;
        Array.ForEach(friendParts, part => part.Active = !alone.Active);
        FerrowUtil.HideItem(grid);
        dic.Clear();
        foreach (var friend in Model.friendList.Values.OrderByDescending(static friend => friend.friendCloseValue))
        {
            // Set before CreateFriendItem, which hands the model to the row. The model object is
            // the shared one, so the state stays on it afterwards.
            friend.friendState = FriendState.Pk;
            // Uses the panel's prefab for people; the one of this class is for log entries.
            Host.CreateFriendItem(Host.prefab, grid, friend, dic);
        }

        // Whoever has friends sees at once what this is about: after a fight with whom they fought.
        var first = grid.Object.Children.FirstOrDefault(static row => row.Active).Alive()?.GetComponent<UiFriendItemView>();
        // The first row is read from the grid, not from the sorted friends, because
        // CreateFriendItem moves those with unread lines to the top. Without friends there is no
        // row, and nobody gets selected.
        if ((dic.GetValueOrDefault(Global.ArenaPlaterID).Alive() ?? first) is { } chosen)
            chosen.OnItemClick();
    }

    protected override void OnDisabled() => FerrowUtil.HideItem(grid);

    private void CreateLogPrefab(BattleLogData data)
    {
        const float small = 0.8f;
        // Log rows are reused like the others, so scale and content are set each time.
        var row = UIFriendPanelMgr.FreeRow(prefab, grid1);
        row.LocalScale = new Vector3(small, small, 1);
        row.GetComponent<UIBattleLogItem>()!.Info(data);
        grid1.LayOutLater();
    }

    private void OnPkBtnClick()
    {
        if (currSelectId == 0)
        {
            Control.Tip(NobodySelected);
            return;
        }

        // Set before the line-up screen is opened, so that it already holds while that screen
        // starts.
        Global.isFriendPk = true;
        Control.ShowGUI(UIPanelID.UIEmbattle, [OpenSourceType.friendTeam, currSelectId]);
    }
}
