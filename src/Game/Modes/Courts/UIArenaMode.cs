/*
 * Shows the player's record and grade in the lobby and starts matches from there. OnLoadData asks
 * the server for the figures, and Refresh writes them into the labels. The two match buttons and a
 * match named on opening go through Enter, which checks the gate and the tries left and then
 * branches on LiveMatch.ArenaType. A named match waits in wanted from SetUI until the end of
 * Refresh. ReceiveData hands the messages about live matches to LiveMatch and its page.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How the lobby leads into matches: live, with whoever comes along, or at once.</summary>
public enum ArenaBattleType { Actual, Machine }

/// <summary>The lobby of the Sand Courts: the player's grade, what it earns, and the ways into matches.</summary>
public sealed class UIArenaMode : GUIBase
{
    private const int Shops = 22, OneASide = 17, ThreeASide = 36;
    private const int ThreeFight = 3;
    private const int MedalShop = 3, Rules = 2;
    private const int WinsForReward = 10, PointsOfGrade = 100;
    /// <summary>
    /// The drawer slides this far to the left of its closed place, in this many seconds.
    /// </summary>
    private const float DrawerWay = 210, DrawerSeconds = 0.2f;

    public static UIArenaMode? instance;

    public GUISingleButton backBtn, soloBtn, v3Btn, v5Btn, shopBtn, RankingBtn, BattleInfoBtn, ruleBtn;
    public Label remainCnt, levelLabel, reward1Label, reward2Label, battleNumLabel, winNumLabel, winRateLabel, winSteakLabel;
    public Sprite levelBar, reward1, reward2;
    public Picture _BattleInfoPanel;
    public SceneObject levelIconPos;
    public GUISingleCheckBoxGroup modes;

    /// <summary>The match that the player wants at once; the city for none.</summary>
    private OpenSourceType wanted = OpenSourceType.City;
    private bool isDrawerOpen;
    /// <summary>
    /// The share of the slide that is done, from 0 to 1. It starts at 1, at rest, so nothing moves
    /// until the button sets it to 0.
    /// </summary>
    private float drawerClosed, drawerMoved = 1;

    private static playerData Player => playerData.GetInstance();

    /// <summary>What the pages on the way into a live match have to hear of.</summary>
    protected override uint[] HearsOf =>
    [
        MessageID.pve_search_moba_list_ret, MessageID.team_init_notify, MessageID.team_member_join_notify,
        MessageID.team_member_leave_notify, MessageID.common_change_hero_skin_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UIArenaModePanel;

    /// <summary>The kind of match that is being fought: who wants another one names it when the lobby opens.</summary>
    public static OpenSourceType SourceOfMatch() =>
        GameLibrary.CheckSceneType(SceneType.MB3) ? OpenSourceType.Moba3V3 : OpenSourceType.Moba;

    /// <summary>Shows what the server tells of the player's matches.</summary>
    public void Refresh(CReadPacket record)
    {
        remainCnt.Text = string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(100608), Player.MaxMobaDare);
        var (points, wins, matches) = (record.GetInt("score"), record.GetInt("winTimes"), record.GetInt("totalTimes"));
        (levelLabel.Text, levelBar.Fill) = ($"({points}/{PointsOfGrade})", (float)points / PointsOfGrade);
        ShowGrade(record.GetInt("grade"), record.GetInt("level"), record.GetInt("star"), wins);
        (battleNumLabel.Text, winNumLabel.Text, winSteakLabel.Text) =
            (Text(matches), Text(wins), Text(record.GetInt("continuityWinTimes")));
        // Without matches the division would give no number, hence the fixed text. 100.0 keeps the
        // fraction for rounding: 2 wins in 3 matches show "67%", 1 in 20 shows "05%".
        winRateLabel.Text = matches == 0 ? "0/0" : (100.0 * wins / matches).ToString("00", CultureInfo.InvariantCulture) + "%";
        // The result of a match just fought is told once: the flag falls with the tip, so a later
        // refresh stays silent. While the record gives 0 for the last match, the flag stays up for
        // the next refresh.
        if (GameLibrary.isMobaFinish && record.GetInt("lastIsWin") is not 0 and var last)
        {
            GameLibrary.isMobaFinish = false;
            Control.Tip(last == 1 ? "+15" : "-8");
        }

        if (wanted == OpenSourceType.City)
            return;
        // Entering waits until here because a named match comes with the opening of the lobby,
        // before its figures. Clearing wanted afterwards keeps the next refresh from entering
        // again.
        Enter(wanted);
        wanted = OpenSourceType.City;
    }

    /// <summary>
    /// A search result goes to LiveMatch itself; the team and skin messages in HearsOf just redraw
    /// the page that is open, if there is one.
    /// </summary>
    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.pve_search_moba_list_ret)
            LiveMatch.Found();
        else
            LiveMatch.Page?.Refresh();
    }

    /// <summary>The player's team is complete: now opponents are looked for.</summary>
    public void ShowWaitTime(int aSide) => LiveMatch.Search(aSide == 1 ? OpenSourceType.Moba : OpenSourceType.Moba3V3);

    protected override void SetUI(object?[]? uiParams)
    {
        // Null, an empty array or a first element of another type all mean that no match is
        // wanted. FlopPanel.FightAgain names one through Global.backPanelParameter.
        wanted = uiParams is [OpenSourceType match, ..] ? match : OpenSourceType.City;
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        (instance, IsFullScreenUI) = (this, true);
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.AreanCoin, MoneyType.Gold, MoneyType.Diamond]);
        backBtn.onClick = () =>
        {
            SublineTaskManager.Instance.Leave();
            Control.HideGUI(GetUIKey());
        };
        soloBtn.onClick = static () => Enter(OpenSourceType.Moba);
        v3Btn.onClick = static () => Enter(OpenSourceType.Moba3V3);
        shopBtn.onClick = static () =>
        {
            if (CityWays.Enter(Shops))
                CityWays.Open(UIPanelID.UIShopPanel, MedalShop);
        };
        RankingBtn.onClick = static () => CityWays.Open(UIPanelID.UIRankPanel, (int)RankingTabBtnType.Qualifying);
        ruleBtn.onClick = static () => CityWays.OpenBeside(UIPanelID.UIPlayerHelp, Rules);
        // The boxes run against the enum: box 0 is Machine, whose value is 1, and box 1 is Actual,
        // whose value is 0. Casting the index to the enum would swap the two modes.
        modes.DefauleIndex = LiveMatch.ArenaType == ArenaBattleType.Machine ? 0 : 1;
        modes.onClick = static (index, _) => LiveMatch.ArenaType = index == 0 ? ArenaBattleType.Machine : ArenaBattleType.Actual;
        // The closed place is read from the layout before the drawer first moves. OnFrame reckons
        // each position from it, so no error adds up over many slides.
        drawerClosed = _BattleInfoPanel.Object.LocalPosition.X;
        BattleInfoBtn.onClick = () => (isDrawerOpen, drawerMoved) = (!isDrawerOpen, 0);
        // These stay blank until Refresh has the server's answer, so no text from the layout shows
        // meanwhile.
        foreach (var text in (ReadOnlySpan<Label>)[remainCnt, reward1Label, reward2Label])
            text.Text = "";
    }

    protected override void OnLoadData()
    {
        MessageController.Instance.Send(MessageID.pve_moba_fight_times_req, [], C2SMessageType.ActiveWait);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        SublineTaskManager.Instance.GoOn(3);
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    /// <summary>The player's figures lie in a drawer at the edge.</summary>
    protected override void OnFrame()
    {
        if (drawerMoved >= 1)
            return;
        // A frame of 0.05 s adds a quarter, so the slide takes four such frames. The cap lands the
        // drawer exactly on its end, and the check above then stops the work.
        drawerMoved = Math.Min(1, drawerMoved + Time.Delta / DrawerSeconds);
        var drawer = _BattleInfoPanel.Object;
        // Opening counts the share up, closing counts it down: a quarter of the way into closing,
        // 0.75 * 210 = 157.5 is still out. Y and Z stay as they are.
        drawer.LocalPosition = drawer.LocalPosition with { X = drawerClosed - DrawerWay
            * (isDrawerOpen ? drawerMoved : 1 - drawerMoved) };
        BattleInfoBtn.Object.Find("Arrow")!.LocalScale = new Vector3(isDrawerOpen ? -1 : 1, 1, 1);
    }

    protected override void OnRelease()
    {
        // The counterpart of ShowHandler: models come back unless another full-screen page still
        // covers them.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        base.OnRelease();
    }

    protected override void OnDoDestroy()
    {
        LiveMatch.Page?.CloseUI();
        base.OnDoDestroy();
    }

    /// <summary>Live, the player gathers a team first and chooses a hero last.</summary>
    private static void Enter(OpenSourceType match)
    {
        // The gate comes first, then the tries left, so a player who may not enter hears nothing
        // of tries. Against the machine both sizes lead to the line-up page. Live, three a side
        // goes by way of the team page, and ShowWaitTime starts the search later; one a side
        // searches at once.
        if (!CityWays.Enter(match == OpenSourceType.Moba3V3 ? ThreeASide : OneASide))
            return;
        if (Player.MaxMobaDare < 1)
            Control.Tip(100614);
        else if (LiveMatch.ArenaType == ArenaBattleType.Machine)
            CityWays.Open(UIPanelID.UIEmbattle, match, false);
        else if (match == OpenSourceType.Moba3V3)
            UIPVPOrganizeTeamMgr.Instance().ShowPVPOrganizePanel(ThreeFight);
        else
            LiveMatch.Search(match); // nobody to gather
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void ShowGrade(int grade, int level, int star, int wins)
    {
        // A row fits when its types hold exactly the grade and the level and its stars match too.
        // Without one, a tip appears and the emblem and rewards stay as they were.
        if (QvDataNodeTable<GrandNode>.GetSingleton().DataNodeList?.Values.FirstOrDefault(row =>
            row.types is [var g, var l] && g == grade && l == level && row.starnum == star) is not { } row)
        {
            Control.Tip(100594);
            return;
        }

        // The loop walks a copy, since destroying children changes the list it would be walking.
        // Without this clearing, each refresh would put another emblem on top of the last.
        foreach (var old in levelIconPos.Children.ToArray())
            old.DestroyNow();
        if (ResourceManager.Instance.LoadPrefab("Icon/" + row.levelicon) is { } pattern
            && GUIManager.Instance.CreatPrefab(pattern, levelIconPos, null) is { } emblem)
        {
            emblem.Find<Label>("Name").Text = row.levelname ?? "";
            // Lights the first slots, as many as there are stars. Nothing is put out here, which
            // works because the emblem has just been made anew.
            foreach (var slot in emblem.Find("Stars")!.Children.Take(star))
                slot.Find("Lit")!.Active = true;
        }

        // "Shell III" is a shell.
        var group = (row.levelname ?? "").Split(' ')[0].TrimEnd('一', '二', '三');
        // The count stops at the goal: 12 wins show "10/10", 4 show "4/10".
        Show(reward1, row.levelreward, reward1Label, group + TI18N.GetLang(100592),
            $"{Math.Min(wins, WinsForReward)}/{WinsForReward}");
        Show(reward2, row.seasonreward, reward2Label, group + TI18N.GetLang(100593), Text(row.ssrewardnum));
    }

    private static void Show(Sprite icon, int item, Label caption, string words, string count)
    {
        // Words and count are written before the item is looked up, so an unknown item still gets
        // both and merely keeps its old icon. The count label is found under the icon's parent.
        caption.Text = words;
        icon.Object.Parent!.Find<Label>("Count").Text = count;
        if (GameLibrary.Instance().ItemStateList.GetValueOrDefault(item) is not { } row)
            return;
        (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(row.icon_atlas ?? ""), row.icon_name ?? "");
    }
}
