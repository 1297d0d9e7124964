/*
 * Runs the guild panel with its four tabs: info, members, activities and news. Init looks up the
 * scene objects once and binds the buttons; every showing then starts on the info tab through
 * Turn. OnCheckClick switches the visible parts and, except for activities, asks the server for
 * the tab's data. The answers arrive in ReceiveData, which redraws from the data that
 * SocietyManager holds, so the Show methods take no arguments. The back button first closes an
 * open donation view and only otherwise the panel.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The player's guild: how it does, who is in it, what they do together, and what has happened. Gifts are in the Giving part, who
/// comes and goes in the Members part.
/// </summary>
public sealed partial class UIHaveJoinSocietyPanel : GUIBase
{
    private const int Info = 0, Members = 1, Activities = 2, News = 3;
    private const int ManifestoTitle = 102204, OnlyOfficers = 102255, Grown = 101228, NoRanking = 101229, NoWages = 101545;

    /// <summary>The shop's counter for guild seals, from 1.</summary>
    private const int GuildShop = 4;

    /// <summary>
    /// Used by ShowInfo as the needed experience when the table has no row for the guild's level.
    /// It is so large that the bar stays almost empty: 5000 of 999999999 is far below one percent.
    /// </summary>
    private const long Unknown = 999999999;

    /// <summary>
    /// Set in Init. Outside callers go through Instance, which passes it through Alive first.
    /// </summary>
    private static UIHaveJoinSocietyPanel? instance;

    public GUISingleButton backBtn, chatBtn;
    public GUISingleCheckBoxGroup checkBoxs;
    public RedPoint infoRPoint, applyRedPoint;
    public SceneObject SpriteTran;

    /// <summary>The tab that is chosen.</summary>
    public int currentOperation;

    /// <summary>What belongs to the first two tabs, and what every tab hides.</summary>
    private SceneObject[] infoParts, memberParts, otherParts;

    private SceneObject activity, log;
    private RedPoint hadapplyRedPoint;
    private SocietyIndexType indexType;

    /// <summary>The panel on the screen.</summary>
    public static UIHaveJoinSocietyPanel? Instance => instance.Alive();

    private static SocietyManager Guild => SocietyManager.Single();

    /// <summary>
    /// Each message that ReceiveData handles is named here as well; keep the two in step when
    /// adding one.
    /// </summary>
    protected override uint[] HearsOf =>
    [
        MessageID.union_query_all_member_ret, MessageID.union_query_detailed_info_ret, MessageID.union_change_some_info_ret,
        MessageID.union_query_application_list_ret, MessageID.union_change_someone_position_ret,
        MessageID.union_kickout_someone_ret, MessageID.union_exits_someone_ret, MessageID.union_disband_someone_ret,
        MessageID.union_player_donation_ret, MessageID.union_player_donation_info_ret, MessageID.union_uplevel_info_ret,
        MessageID.common_red_flag_label_notify, MessageID.union_query_journal_list_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UIHaveJoinSocietyPanel;

    /// <summary>
    /// Redraws from SocietyManager, so the shared data has to be up to date before this runs. A
    /// case whose condition fails does nothing at all.
    /// </summary>
    public override void ReceiveData(uint messageID)
    {
        switch (messageID)
        {
            case MessageID.union_disband_someone_ret or MessageID.union_exits_someone_ret:
                // The guild manager and the player data each keep this fact, so both are cleared
                // together before the panel goes.
                Guild.isJoinSociety = PlayerDataManager.Single().isHaveSociety = false;
                Control.HideGUI(true);
                break;
            // An empty list, or another tab being chosen, leaves the red point flags as they are.
            case MessageID.union_query_application_list_ret when currentOperation == Info
                && Guild.SocietyApplicationList.Count > 0:
                RedPointManager.Instance.AddChildFlag(EnumRedPoint.RD_Guild, 1);
                break;
            case MessageID.union_change_someone_position_ret:
                TellNewPost();
                break;
            // The condition looks at the whole panel, not at the tab, so an answer that comes
            // after the player has changed tabs still fills the hidden list.
            case MessageID.union_query_all_member_ret when Object.Active:
                ShowMembers();
                break;
            case MessageID.union_query_detailed_info_ret when Object.Active:
                ShowInfo();
                break;
            case MessageID.union_player_donation_info_ret or MessageID.union_player_donation_ret:
                ShowDonateResultPanel();
                break;
            // The new level's numbers are not taken from this message; asking for the details
            // again brings them, and their answer redraws the tab.
            case MessageID.union_uplevel_info_ret:
                Control.Tip(Grown);
                AskForInfo();
                break;
            case MessageID.union_change_some_info_ret:
                AskForInfo();
                break;
            case MessageID.union_query_journal_list_ret:
                ShowLog();
                break;
            case MessageID.common_red_flag_label_notify:
                ShowRedPoints();
                break;
        }
    }

    protected override void SetUI(object?[]? uiParams)
    {
        // Matches only when the first parameter is a page; with null, an empty array or something
        // else the earlier value stays.
        if (uiParams is [SocietyIndexType page, ..])
            indexType = page;
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        IsFullScreenUI = true;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        instance = this;
        // The names must match the scene, because Parts looks them up here while Show uses them
        // only later, when a tab is turned.
        infoParts = Parts("MemberIconScrollView", "bg", "SocietyInfo");
        memberParts = Parts("Title", "MemberScrollView", "BtnManager");
        otherParts = Parts("SocietyLogScrollView", "UISendSocietyMailPanel", "ApplyforScrollView", "NotApplyfor",
            "SocietyDonatePanel");
        (activity, log) = (Object.Find("Activity")!, Object.Find("UISocietyLogPanel")!);
        hadapplyRedPoint = checkBoxs.Object.Find<RedPoint>("Members/RedPoint");
        Text("SocietyInfo/ContentLabel", TI18N.GetLang(ManifestoTitle));
        Control.CreatPrefab(UIPanelID.UIMoney, Object,
            [MoneyType.SocietyCoin, MoneyType.Gold, MoneyType.Coupons, MoneyType.Diamond]);
        RedPointControl.Instance.InitLocalSingleRedPointData(infoRPoint, EnumMainRedPoint.RD_Guild, EnumRedPointLayer.Layer2, -1);
        // Both points get the same group, so they stand for the same thing: people who have
        // applied.
        foreach (var point in new[] { applyRedPoint, hadapplyRedPoint })
            RedPointControl.Instance.InitLocalSingleRedPointData(point, EnumMainRedPoint.RD_Guild, EnumRedPointLayer.Layer3,
                Applications);
        Guild.FindActivities();
        BindButtons();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // Whatever tab was open when the panel was hidden, it starts again on the info tab and
        // asks for fresh details.
        Turn(Info);
        ShowRedPoints();
        ShowOrHideModel.ShowEvent?.Invoke(false);
        CallLater(ShowDon, 0.08f);
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        // The event raised with false on showing is raised with true only when no other
        // full-screen panel is left, since that one would still need it off.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private static void Show(SceneObject[] parts, bool isShown) => Array.ForEach(parts, part => part.Active = isShown);

    private static void AskForInfo() => CSocietySend.Ask(MessageID.union_query_detailed_info_req);

    private void BindButtons()
    {
        backBtn.onClick = OnBackClick;
        chatBtn.onClick = static () => Control.ShowGUI(UIPanelID.UIChatPanel, [ChatType.SocietyChat]);
        checkBoxs.onClick = OnCheckClick;
        Bind("SocietyDonatePanel/mask", OnBackClick);
        Bind("Title/ExitSocietyBtn", AskToLeave);
        Bind("Title/DissolveSocietyBtn", AskToDissolve);
        Bind("SocietyInfo/wine",
            static () => MessageController.Instance.Send(MessageID.union_alcohol_list_req, C2SMessageType.ActiveWait));
        Bind("SocietyInfo/Setup", () =>
        {
            // Asked at the moment of the click rather than when binding, because the player's post
            // can change while the panel exists.
            if (IsOfficer)
                Object.Find("SetupPanel")!.Active = true;
            else
                Control.Tip(OnlyOfficers);
        });
        Bind("SocietyInfo/RankBtn", static () => Control.Tip(NoRanking));
        Bind("SocietyInfo/wages", static () => Control.Tip(NoWages));
        Bind("SocietyInfo/shop",
            static () => Control.ShowGUI(UIPanelID.UIShopPanel, EnumOpenUIType.Fullscreen, false, [GuildShop]));
        Bind("SocietyInfo/donation", ShowDonationPanel);
        Bind("SocietyInfo/redGift", static () => CityWays.OpenBeside(UIPanelID.UISocietyRedPackPanel));
    }

    private void Bind(string path, GUISingleButton.VoidSingleButton click) => Object.Find<GUISingleButton>(path).onClick = click;

    private SceneObject[] Parts(params string[] names) => Array.ConvertAll(names, name => Object.Find(name)!);

    private void Text(string path, string text) => Object.Find<Label>(path).Text = text;

    private GUISingleMultList List(string path) => Object.Find<GUISingleMultList>(path);

    /// <summary>Shows what belongs to a tab.</summary>
    private void Turn(int tab)
    {
        // Marks the tab and then runs the handler directly, so that tabs chosen by code show the
        // same content as tabs chosen by touch.
        checkBoxs.setMaskState(tab);
        OnCheckClick(tab, true);
    }

    /// <summary>
    /// Shows one tab and hides the rest. The members tab, for example, has index 1: the info parts
    /// go off, the member parts go on, activity and log go off, and the member list is requested.
    /// </summary>
    private void OnCheckClick(int index, bool isSelected)
    {
        // A call for a tab that loses its selection must not switch anything, or it would undo the
        // new choice.
        if (!isSelected)
            return;
        currentOperation = index;
        // Turning to any tab ends the donation view, so the next press of back closes the panel.
        isActLive = SocieytActPanel.None;
        Show(infoParts, index == Info);
        Show(memberParts, index == Members);
        // These views belong to no tab and would otherwise stay open over the new one.
        Show(otherParts, false);
        (activity.Active, log.Active) = (index == Activities, index == News);
        switch (index)
        {
            case Info:
                AskForInfo();
                break;
            case Members:
                CSocietySend.Ask(MessageID.union_query_all_member_req);
                break;
            // No request is sent here; the list is drawn as the manager holds it. The count is
            // also given as the number in a row, which puts all activities in a single row.
            case Activities:
                var list = List("Activity/Dynamic/ActivityScrollView/ActivityIconMultList");
                list.InSize(Guild.SocietyActivityList.Count, Guild.SocietyActivityList.Count);
                list.Info([.. Guild.SocietyActivityList]);
                break;
            case News:
                CSocietySend.Ask(MessageID.union_query_journal_list_req, new JsonMap { ["arg2"] = 0, ["arg3"] = 100 });
                break;
        }
    }

    /// <summary>
    /// Fills the info tab from the guild data. Experience and contribution are both measured
    /// against the experience that the guild's level needs.
    /// </summary>
    private void ShowInfo()
    {
        var guild = Guild.playerSocietyData;
        var needed = Tables.Row<GuildNode>(guild.societyLevel)?.guild_exp ?? Unknown;
        Object.Find<GUISingleSprite>("SocietyInfo/SocietyIcon").spriteName = guild.societyIcon;
        Text("SocietyInfo/SocietyName", ChatText.Name(guild.societyName));
        Text("SocietyInfo/SocietyID", $"ID:{guild.societyID}");
        Text("SocietyInfo/PresidentName", ChatText.Name(guild.presidentName));
        Text("SocietyInfo/SocietyLevel", $"{guild.societyLevel}");
        Text("SocietyInfo/SocietyRank", $"{guild.societyRank}");
        Text("SocietyInfo/MemberCount", $"{guild.societyCurrentCount}/{guild.societyMaxCount}");
        Text("SocietyInfo/SocietyAtk", SocietyTexts.Count(guild.allAtk));
        Text("SocietyInfo/societyExp", $"{SocietyTexts.Count(guild.exp)}/{SocietyTexts.Count(needed)}");
        Text("SocietyInfo/AllContributionValue", $"{SocietyTexts.Count(guild.contributionValue)}/{SocietyTexts.Count(needed)}");
        Text("SocietyInfo/DayContributionValue", SocietyTexts.Count(guild.dayContributionValue));
        Text("SocietyInfo/Manifesto/SocietyManifesto", ChatText.Plain(guild.societyManifesto));
        Object.Find<GUISingleProgressBar>("SocietyInfo/ExperienceBar").InValue(guild.exp, needed);
        Object.Find<ScrollView>("SocietyInfo/Manifesto").ResetPosition();

        var faces = List("MemberIconScrollView/MemberIconMultList");
        faces.InSize(Guild.mainSocietyMemberList.Count, 1);
        faces.Info([.. Guild.mainSocietyMemberList]);
        // The buttons lie under Title, which belongs to the members tab. They are set here too
        // because the new details can change the head count on which they depend.
        ShowWaysOut();
    }

    private void ShowLog()
    {
        // Exactly one of the two is shown: the log or the notice that there is none.
        var hasNews = Guild.societyLogDataList.Count > 0;
        (log.Find("LogValue")!.Active, log.Find("NotLog")!.Active) = (hasNews, !hasNews);

        // What happened last is read first.
        var list = List("UISocietyLogPanel/LogValue/LogPreview/Mulist");
        list.InSize(Guild.societyLogDataList.Count, 1);
        // Called as a static method so that a new sequence is made. An in-place reversal would
        // turn the manager's own list round at each showing.
        list.Info([.. Enumerable.Reverse(Guild.societyLogDataList)]);
    }

    /// <summary>People at the door, envelopes to open, ripe fruit.</summary>
    private void ShowRedPoints()
    {
        // Points on hidden tabs are included, so they are already right when their tab is turned
        // to.
        foreach (var point in Object.GetComponentsBelow<RedPoint>(withInactive: true))
            point.IsShow = RedPointManager.Instance.IsShowRedPoint(point.CheckID);
    }

    /// <summary>
    /// Serves the back button and the mask of the donation view.
    /// </summary>
    private void OnBackClick()
    {
        if (isActLive == SocieytActPanel.Donation)
        {
            // Copied before it is cleared, because the value is needed twice below. If the gift
            // was made for an activity page, the player returns to the activities tab and that
            // page opens again; with none, the info tab follows.
            var page = givesFor;
            givesFor = UIPanelID.none;
            Turn(page == UIPanelID.none ? Info : Activities);
            if (page != UIPanelID.none)
                CityWays.Open(page);
            return;
        }

        Control.HideGUI(true);
    }
}
