/*
 * Runs the ranking window, where currType names the list on show. A tab click or an opening
 * parameter reaches OnToggleBtnClick, which updates titles and buttons and asks the server.
 * RankingHandle then passes the answer to ChangeItemValue and ShowSelfInfo, and the WrapList draws
 * the rows through RefreshRankingItemInfo. The first player and the own row are drawn separately
 * from the list, so a like given in Praise has to be carried to all three.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Who is best at what: one list at a time, its first at the side, and the player's own place below.</summary>
public sealed class UIRankingPanelCtrl : GUIBase
{
    private const float TabsReady = 0.1f;
    private const int FirstHeader = 100825;
    private const int Headers = 4;
    private const string Nothing = "100819";
    private const string NoGuild = "100675";
    private const string Level = "100822";
    private const string NobodyFirst = "100824";
    private const string Nobody = "110311";
    private const string PlainFrame = "sskuang";
    private const string PlainEmblem = "biaoliu";

    /// <summary>The lists in the order in which the texts have their headers.</summary>
    private static readonly RankingTabBtnType[] HeaderOrder =
    [
        RankingTabBtnType.Arena, RankingTabBtnType.Qualifying, RankingTabBtnType.Level, RankingTabBtnType.HeroInjury,
        RankingTabBtnType.HeroStars, RankingTabBtnType.SkinCount, RankingTabBtnType.AdventureStar,
        RankingTabBtnType.BattleOfTheGods, RankingTabBtnType.CorruptAncientTrees, RankingTabBtnType.CavalryCommander,
        RankingTabBtnType.ConfusedBelievers, RankingTabBtnType.IceTower, RankingTabBtnType.EndlessPractice, RankingTabBtnType.Pet,
        RankingTabBtnType.Mount, RankingTabBtnType.Achievement,
    ];

    private static UIRankingPanelCtrl? instance;

    public SceneObject noneTipObj, firstParent, toggle, toggleBg;
    public GUISingleButton backBtn, lookBtn;
    public WrapList content;
    public ScrollView view, tabScrollView;
    public Sprite firstIcon, firstIconFram, firstSocietyIcon;
    public Label firstName, firstLevel, firstSocietyName, firstPopularity, notRanklistTip, noneTipLabel;
    public Label rankLabel, playerNameLabel, societyNameLabel, popularityLabel;
    public UIRankingItem1 selfUIRankingItem;

    [NotContent] public RankingTabBtnType currType = RankingTabBtnType.None;

    /// <summary>How many others the player may still like today.</summary>
    [NotContent] public int praiseCount;

    /// <summary>
    /// Filled by the buttons themselves as they start, so a lookup may find nothing yet.
    /// </summary>
    private readonly Dictionary<RankingTabBtnType, RankToggleBtnCtrl> RankToggleBtnCtrlDic = [];
    private List<UIRankingInfo> list = [];
    private long firstPlayerId;

    /// <summary>The server hasn't sent the present list yet.</summary>
    private bool isWaiting;

    /// <summary>The rankings on the screen.</summary>
    public static UIRankingPanelCtrl? Instance => instance.Alive();

    private IEnumerable<UIRankingItem1> Rows =>
        content.Object.Children.Select(static row => row.GetComponent<UIRankingItem1>()).OfType<UIRankingItem1>();

    protected override uint[] HearsOf => [MessageID.g2c_player_enter_game_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIRankPanel;

    /// <summary>The connection is back: a list that was asked for without one is asked for again.</summary>
    public override void ReceiveData(uint messageID)
    {
        // No check of the message is made here, since HearsOf names a single one.
        if (isWaiting)
            Ask();
    }

    /// <summary>Each tab announces itself.</summary>
    public void RejesterDic(RankingTabBtnType type, RankToggleBtnCtrl button)
    {
        // Buttons may register after a list was chosen; the chosen one is lit here, as
        // OnToggleBtnClick couldn't find it then.
        RankToggleBtnCtrlDic[type] = button;
        if (type == currType)
            button.OnBtnClickShow();
    }

    /// <summary>Goes to a list and asks the server for it.</summary>
    public void OnToggleBtnClick(RankingTabBtnType type)
    {
        // The group has no list of its own, so choosing it leads to CorruptAncientTrees.
        var wanted = type == RankingTabBtnType.BattleOfTheGods ? RankingTabBtnType.CorruptAncientTrees : type;
        // Choosing the list already on show sends nothing, and that includes the group while
        // CorruptAncientTrees is open. IsDefined turns away numbers from SetUI that name no list,
        // such as 15.
        if (wanted == currType || !Enum.IsDefined(type) || type == RankingTabBtnType.None)
            return;
        // Takes the type as chosen, not the wanted one, because the group has headers of its own.
        ChangeTitle(type);
        // Has to come before currType changes, since that still names the button to put out.
        if (RankToggleBtnCtrlDic.TryGetValue(currType, out var last))
            last.InitBtn();
        currType = wanted;
        // The group's button stays lit with any of its three lists, so both it and the child's own
        // button are on.
        if (RankToggleBtnCtrlDic.TryGetValue(RankingTabBtnType.BattleOfTheGods, out var group))
        {
            if (IsGuest(wanted))
                group.OnBtnClickShow();
            else
                group.InitBtn();
        }

        if (RankToggleBtnCtrlDic.TryGetValue(wanted, out var chosen))
            chosen.OnBtnClickShow();
        Ask();
    }

    /// <summary>Shows the rows of a list.</summary>
    public void ChangeItemValue(List<UIRankingInfo> rows)
    {
        isWaiting = false;
        // Sorted here, so the first entry is the one shown at the side. The index range runs
        // downwards: 20 rows give -19 to 0, and RefreshRankingItemInfo turns -5 into entry 5.
        list = [.. rows.OrderBy(static row => row.ranking)];
        (content.LowestIndex, content.HighestIndex) = (1 - list.Count, 0);
        noneTipObj.Active = list.Count == 0;
        // Rows are switched off first and come on again in Show when they get an entry, so a
        // shorter list leaves no old rows behind.
        foreach (var row in Rows)
            row.Object.Active = false;
        content.ResetChildPositions();
        view.DisableSpring();
        view.ResetPosition();
        ShowFirstInfos(list.FirstOrDefault());
    }

    public void ShowSelfInfo(UIRankingInfo? info) => selfUIRankingItem.ShowSelf(info, noneTipLabel);

    /// <summary>Likes somebody. False when the player has no likes left.</summary>
    public bool Praise(UIRankingInfo who)
    {
        // Checked before anything is sent or changed, so a false result has no effect on the
        // server or the screen.
        if (praiseCount < 1)
            return false;
        // The like is counted at once, without waiting for the answer. If the server refuses,
        // RankingHandle asks for the list again, which brings back the true numbers.
        praiseCount--;
        ClientSendDataMgr.GetSingle().GetRankListSend().SendAreaPraiseMsg(who.currType, who.playerId);
        // The own row is a separate object from the player's entry in the list. Both are raised,
        // so a popularity of 41 becomes 42 in either place; Append adds null when it is somebody
        // else, and OfType drops it.
        var self = selfUIRankingItem.info;
        foreach (var shown in list.Where(row => row.playerId == who.playerId).Append(self?.playerId == who.playerId ? self : null)
            .OfType<UIRankingInfo>())
        {
            shown.popularity++;
            shown.isPraise = true;
        }

        // Redraws just the visible rows of that player, which keeps the scroll position;
        // ChangeItemValue would reset it.
        foreach (var row in Rows.Where(row => row.Object.Active && row.info?.playerId == who.playerId))
            row.Refresh();
        // Goes through ShowSelf, not Refresh, as that also sets the name, portrait and tip of the
        // own row.
        if (self?.playerId == who.playerId)
            ShowSelfInfo(self);
        if (list.FirstOrDefault() is { } first && first.playerId == who.playerId)
            ShowFirstInfos(first);
        return true;
    }

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
        backBtn.onClick = OnBackBtnClick;
        lookBtn.onClick = OnLookBtnClick;
        content.ShowItem = RefreshRankingItemInfo;
    }

    /// <summary>Until the first list has come, nobody is shown.</summary>
    protected override void Init()
    {
        base.Init();
        ChangeItemValue([]);
        // Must follow ChangeItemValue, which turns both notes on for an empty list although
        // nothing has been asked yet.
        noneTipObj.Active = notRanklistTip.Object.Active = false;
        ShowSelfInfo(null);
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Accepts exactly one parameter, a list's number or its enum value: 20 opens Qualifying.
        // The call is put off by TabsReady, which gives the buttons time to register.
        if (uiParams is [int or RankingTabBtnType])
            CallLater(() => OnToggleBtnClick((RankingTabBtnType)Convert.ToInt32(uiParams[0], CultureInfo.InvariantCulture)),
                TabsReady);
    }

    private static bool IsGuest(RankingTabBtnType type) =>
        type is RankingTabBtnType.CorruptAncientTrees or RankingTabBtnType.CavalryCommander
        or RankingTabBtnType.ConfusedBelievers;

    private void Ask()
    {
        // Cleared by ChangeItemValue. A refused answer doesn't get that far, so the flag stays set
        // and the next ReceiveData asks again.
        isWaiting = true;
        ClientSendDataMgr.GetSingle().GetRankListSend().SendRankList((int)currType);
    }

    private void RefreshRankingItemInfo(SceneObject go, int wrapIndex, int realIndex)
    {
        // Indexes come as 0 or below, hence Math.Abs; one past the end of the list leaves the row
        // untouched.
        if (Math.Abs(realIndex) < list.Count && go.GetComponent<UIRankingItem1>() is { } row)
            row.Show(list[Math.Abs(realIndex)], true);
    }

    private void ChangeTitle(RankingTabBtnType type)
    {
        // Activity_Gold borrows the headers of CorruptAncientTrees. A new list needs a place in
        // HeaderOrder, because IndexOf would give -1 and the numbers would fall before
        // FirstHeader.
        var order = Array.IndexOf(HeaderOrder,
            type == RankingTabBtnType.Activity_Gold ? RankingTabBtnType.CorruptAncientTrees : type);
        // Four texts per list in a row: Level is at index 2, so its second column is 100825 + 2 *
        // 4 + 1 = 100834.
        foreach (var (column, header) in new[] { rankLabel, playerNameLabel, societyNameLabel, popularityLabel }.Index())
            header.Text = TI18N.GetLang(FirstHeader + order * Headers + column);
    }

    private void ShowFirstInfos(UIRankingInfo? info)
    {
        // 0 stands for no first player, and OnLookBtnClick answers it with a tip instead of
        // opening the player's details.
        firstPlayerId = info?.playerId ?? 0;
        // The button is hidden when the player is first, so it doesn't lead to their own details.
        lookBtn.Object.Active = firstPlayerId != playerData.GetInstance().selfData.playerId;
        firstIcon.Object.Active = firstIconFram.Object.Active = info != null;
        (firstLevel.Object.Active, notRanklistTip.Object.Active) = (info != null, info == null);
        notRanklistTip.Text = TI18N.GetLang(Nobody);
        if (info == null)
        {
            // Frame, emblem and texts are set back to plain ones, as those of the earlier list's
            // first player would otherwise stay.
            firstIconFram.SpriteName = PlainFrame;
            firstSocietyIcon.SpriteName = PlainEmblem;
            firstName.Text = firstSocietyName.Text = firstPopularity.Text = TI18N.GetLang(Nothing);
            return;
        }

        if (DatasManager.Instance.GetData<HeroPbData>(info.heroId) is { } hero)
            firstIconFram.SpriteName = FerrowUtil.GetHeroFrameNameByHeroNode(hero);
        FerrowUtil.GetIconAtlasBySindId(firstIcon, info.heroSkinId);
        firstSocietyIcon.SpriteName = info.societyIconName;
        firstName.Text = Label.Escape(info.playerName);
        firstSocietyName.Text = info.societyName.Length > 0 ? Label.Escape(info.societyName) : TI18N.GetLang(NoGuild);
        firstPopularity.Text = FerrowUtil.Amount(info.popularity);
        firstLevel.Text = $"{TI18N.GetLang(Level)}{info.teamLevel}";
        FerrowUtil.SetLabelConfig(firstLevel, Level);
    }

    private void OnLookBtnClick()
    {
        if (firstPlayerId == 0)
            Control.Tip(TI18N.GetLang(NobodyFirst));
        else
            CityWays.OpenBeside(UIPanelID.FriendItemInfoTips, firstPlayerId);
    }

    private void OnBackBtnClick()
    {
        // The event goes out just when no other full-screen window is left to cover what it brings
        // back.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        Control.HideGUI(GetUIKey());
    }
}
