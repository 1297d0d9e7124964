/*
 * Controls the panel's three tabs and the rows in them. A tab button goes through OpenTab, which
 * sets currIndex, drops the selection and the conversation, and shows the left or the right side;
 * recent talks are then filled at once, while the news waits for the server. The contact groups
 * belong to btnCtrls and are refreshed when the panel is enabled or ChangeFriendState reports a
 * change. CreateItem makes rows out of the model's lists, and dic leads from a player's id to the
 * row when somebody writes or comes online.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Whom the player knows, and what they say to each other: groups of contacts, recent talks, and news of those whom the player
/// follows.
/// </summary>
public sealed partial class UiContectPanelCtrl : Component
{
    private const int News = 102240, FindFriends = 102241;
    private const byte Recent = 1, Contacts = 2, NewsTab = 3;
    /// <summary>
    /// Positions in btnCtrls, and also the numbers that ChangeFriendState takes. The list must be
    /// filled in this order, or titles and groups get mixed up.
    /// </summary>
    private const int Friends = 0, Followed = 1, Black = 2;

    /// <summary>Where the group below a closed one stands, and the room that a heading takes.</summary>
    private const float SecondGroup = 65, GroupHeight = 80, GroupsLeft = -140;

    private static readonly Colour Resting = new(0.74f, 0.74f, 0.74f, 1);

    private static UiContectPanelCtrl? instance;

    public SceneObject prefab, contactBtn, recontContactBtn, baiXiaoShengBtn, contactBtnMask, recontContactBtnMask,
        baiXiaoShengBtnMask;
    public SceneObject leftPanel, rightPanel, strangerBtn, blackBtn, friendToogleRed;
    public Label contactBtnLabel, recontContactBtnLabel, baiXiaoShengBtnLabel, checkBtnLabel;
    public List<FriendToogleBtnCtrl> btnCtrls = [];
    public Grid recontactGrid, recontactGrid1, rightGrid;
    public ScrollView rightScrollView;
    public GUISingleButton checkBtn;

    /// <summary>Rows by player.</summary>
    [NotContent] public Dictionary<long, UiFriendItemView> dic = [];

    /// <summary>
    /// Rows of the recent talks only, one for each player; the first row made for an id is kept.
    /// </summary>
    [NotContent] public Dictionary<long, SceneObject> historyDic = [];
    [NotContent] public byte currIndex;

    /// <summary>
    /// Can be null, before the panel is created and when Alive gives nothing back, so callers have
    /// to test it.
    /// </summary>
    public static UiContectPanelCtrl? Instance => instance.Alive();

    private static FriendMgrModel Model => Global.FriendMgrModel;

    private static CFriendSend Sender => ClientSendDataMgr.GetSingle().GetFriendSend();

    private static UIFriendPanelMgr Host => UIFriendPanelMgr.Instance!;

    public void OnContactBtnClick(SceneObject? go)
    {
        OpenTab(Contacts);
        FerrowUtil.HideItem(rightGrid);
    }

    public void OnRecentContactsBtnClick(SceneObject? go)
    {
        OpenTab(Recent);
        FerrowUtil.HideItem(rightGrid);
        // CreateItem adds with TryAdd, which never overwrites; without clearing, the entries of
        // the last opening would remain.
        historyDic.Clear();
        // RecentContacts lists unread writers before the history, and DistinctBy keeps the first
        // of equal ids. A friend who has just written and is also in the history therefore appears
        // once, among the writers.
        CreateItem(FriendState.Histroy, rightGrid);
    }

    /// <summary>Fills a list with the people of a group.</summary>
    public void CreateItem(FriendState state, Grid grid)
    {
        (IEnumerable<FriendModel> People, FriendState State) shown = state switch
        {
            FriendState.Friend =>
                (Model.friendList.Values.OrderByDescending(static f => f.friendCloseValue)
                    .ThenByDescending(static f => f.friendLevel), state),
            FriendState.Stranger =>
                (Model.attentionList.Values.OrderByDescending(static f => f.friendLevel), FriendState.Attention),
            FriendState.BlackList => (Model.blackList.Values.OrderByDescending(static f => f.friendLevel), state),
            FriendState.Histroy => (RecentContacts(), state),
            FriendState.BaiXiaoSheng => (Model.attentionList.Values.OrderByDescending(static f => f.vipLevel), state),
            _ => ([], state),
        };
        // The queries above are lazy and read the model's own collections. The copy fixes people
        // and order before rows are made, so a change to the model can't break the loop.
        foreach (var player in shown.People.ToArray())
        {
            // A row copies friendState when it is shown, so the state is set before the row is
            // made. The model object is shared between lists: a followed player is Attention among
            // the contacts and BaiXiaoSheng in the news, and whichever list was filled last
            // decides what the model says.
            player.friendState = shown.State;
            var row = Host.CreateFriendItem(prefab, grid, player, dic);
            if (state == FriendState.Histroy)
                historyDic.TryAdd(player.friendId, row);
        }
    }

    /// <summary>Puts the groups below each other.</summary>
    public void SetBtnPos()
    {
        // Y falls downwards, so each open row above pushes a heading down. With cells 70 high, 3
        // friends and 2 followed shown, second is 65 - 210 = -145 and third is -145 - 80 - 140 =
        // -365. With both groups closed they are 65 and -15.
        var second = SecondGroup - recontactGrid.CellHeight * FerrowUtil.GetActiveChildNumber(recontactGrid);
        var third = second - GroupHeight - recontactGrid1.CellHeight * FerrowUtil.GetActiveChildNumber(recontactGrid1);
        strangerBtn.LocalPosition = new Vector3(GroupsLeft, second, 0);
        blackBtn.LocalPosition = new Vector3(GroupsLeft, third, 0);
    }

    /// <summary>People have come to a group, or left it.</summary>
    public void ChangeFriendState(byte b)
    {
        RefrenshTitle();
        // A number beyond the groups refreshes the titles alone.
        if (b < btnCtrls.Count)
            btnCtrls[b].Refrensh();
        // The news tab is built from the followed players, so a changed list has to be asked for
        // and drawn again.
        if (currIndex == NewsTab)
            Sender.GetAttentionMessageList();
    }

    public void ChangeOnlineState(long destId, bool isOnline)
    {
        if (dic.GetValueOrDefault(destId).Alive() is { } row)
            row.ChangeOnlineState(isOnline);
    }

    /// <summary>Tells whether a friend has written.</summary>
    public void IsShowRed() => friendToogleRed.Active = Global.chatDataNewDic.Keys.Any(Model.friendList.ContainsKey);

    protected override void OnCreated()
    {
        instance = this;
        // The template is only there to make rows from and must not be seen as a row itself.
        prefab.Active = false;
        Notices.Of(contactBtn).Click = OnContactBtnClick;
        Notices.Of(recontContactBtn).Click = OnRecentContactsBtnClick;
        Notices.Of(baiXiaoShengBtn).Click = _ => OnBaiXiaoShengBtnClick();
        checkBtn.onClick = LookForFriends;
        baiXiaoShengBtnLabel.Text = TI18N.GetLang(News);
        checkBtnLabel.Text = TI18N.GetLang(FindFriends);
        BindTalk();

        // Friends are what one comes for.
        RefrenshTitle();
        btnCtrls[Friends].isShow = true;
        btnCtrls[Friends].ShowSelf(true);
    }

    protected override void OnEnabled()
    {
        // LookForFriends switches the panel off and OpenTab switches it on again; lists that
        // changed in between are brought up to date here.
        RefrenshTitle();
        btnCtrls.ForEach(static group => group.Refrensh());
        IsShowRed();
    }

    /// <summary>Whoever has written is there too, and nobody twice.</summary>
    private static IEnumerable<FriendModel> RecentContacts() => Global.chatDataNewDic.Keys
        .Select(static id => Model.friendList.GetValueOrDefault(id) ?? Model.strangerList.GetValueOrDefault(id))
        .OfType<FriendModel>()
        .Concat(Model.GetHistoryList()).DistinctBy(static player => player.friendId);

    private void OpenTab(byte tab)
    {
        Object.Active = true;
        currIndex = tab;
        Mark(contactBtnLabel, contactBtnMask, tab == Contacts);
        Mark(recontContactBtnLabel, recontContactBtnMask, tab == Recent);
        Mark(baiXiaoShengBtnLabel, baiXiaoShengBtnMask, tab == NewsTab);
        Host.CancelSelect(null, 0);
        // The news tab gets no hint yet, because ShowNews decides on one when the answer has come.
        // The other tabs ask the player to choose somebody.
        Host.ShowOrHideNoneTip(tab == NewsTab ? "" : TI18N.GetLang(NobodySelected), EmptyNews);
        HideTalk();
        SetChatState(false);
        (leftPanel.Active, rightPanel.Active) = (tab == Contacts, tab != Contacts);

        static void Mark(Label label, SceneObject mark, bool isChosen) =>
            (label.Colour, mark.Active) = (isChosen ? Colour.White : Resting, isChosen);
    }

    private void RefrenshTitle()
    {
        // Each heading reads count/limit: 12 friends with a limit of 50 give "12/50".
        btnCtrls[Friends].Init(FriendState.Friend, $"{Model.friendList.Count}/{Model.friendCountLimit}");
        btnCtrls[Followed].Init(FriendState.Stranger, $"{Model.attentionList.Count}/{Model.attentionCountLimit}");
        btnCtrls[Black].Init(FriendState.BlackList, $"{Model.blackList.Count}/{Model.blackCountLimit}");
    }

    internal void LookForFriends()
    {
        // The whole panel goes off, not just a tab, and comes back when OpenTab runs.
        Object.Active = false;
        Host.ShowOrHideNoneTip("", Host.nonePos);
        Host.addFriendPanelCtrl.Object.Active = true;
    }
}
