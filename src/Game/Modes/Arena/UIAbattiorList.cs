/*
 * Runs the lobby where the player looks over the offered opponents, arranges the defending or
 * attacking team, and pays for more fights or a shorter wait. Opening it asks the server for
 * opponents; the answer reaches ReceiveData, and RefreshPlayerInfo draws the first group held in
 * Global.arenaHero. That queue of groups, both team records and GameLibrary.ArenaNumber are shared
 * statics, so they outlive the panel. A challenge passes through ChooseTeam, CanDare and the
 * line-up panel before Challenge sends it.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The lobby of the Gladiators' Stage: the own team, three whom the player may challenge, and how often today.</summary>
public sealed class UIAbattiorList : GUIBase
{
    private const int Shops = 22, Rankings = 38;
    private const int DuelMarkShop = 2;
    private const int SkipPrice = 50;
    /// <summary>
    /// Sent to the server as arg1 of the purchase and kept in wish to tell the answers apart, so
    /// the numbers belong to the protocol.
    /// </summary>
    private const int Skip = 1, More = 2;
    /// <summary>
    /// Fixed width with the largest unit first, so comparing two days as text compares them in
    /// time. A day followed by a six-digit time gives EndFormat: "093000" is half past nine on that
    /// day, and NoPause is its midnight.
    /// </summary>
    private const string DayFormat = "yyMMdd", EndFormat = "yyMMddHHmmss", NoPause = "000000";

    // The day's fights, as GameLibrary.ArenaNumber has them.
    private const int Day = 0, PauseEnd = 1, Bought = 2, Left = 3;

    public GUISingleButton backBtn, rankBtn_new, shopBtn, logBtn, ruleBtn, ReplacetBtn;
    public List<UIPVPPlayer> playerHero = [];
    public UIPVPPlayer selfHero;
    public Label WaitTimer, DareNum;
    public List<Tween> tps = [];
    public List<RedPoint> RPointList = [];

    /// <summary>What the player was asked to pay for.</summary>
    private int wish;

    private static playerData Player => playerData.GetInstance();

    private static DateTime Now => TimeManager.Instance.ConvertIntDateTime(Auxiliary.GetNowTime());

    /// <summary>
    /// ReceiveData takes whatever is not the opponent list for a purchase, so a third message here
    /// needs its own branch there.
    /// </summary>
    protected override uint[] HearsOf => [MessageID.pve_arena_reload_cd_ret, MessageID.pve_query_arena_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIAbattiorList;

    /// <summary>A duel among friends was refused.</summary>
    public void DareLater(int prompt)
    {
        DoReplacetBtnClick(false);
        ServerErrorCode.ShowServerErrorTip(prompt);
    }

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.pve_query_arena_list_ret)
            RefreshPlayerInfo(false);
        else
            ReloadCDResult();
    }

    protected override void OnLoad()
    {
        IsFullScreenUI = true;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.PVPcoin, MoneyType.Gold, MoneyType.Diamond]);
        backBtn.onClick = OnBackClick;
        ReplacetBtn.onClick = () => DoReplacetBtnClick(true);
        rankBtn_new.onClick = static () => Go(Rankings, UIPanelID.UIRankPanel, (int)RankingTabBtnType.Arena);
        shopBtn.onClick = static () => Go(Shops, UIPanelID.UIShopPanel, DuelMarkShop);
        logBtn.onClick = static () => CityWays.OpenBeside(UIPanelID.UIBattleLog);
        ruleBtn.onClick = static () => CityWays.OpenBeside(UIPanelID.UIPlayerHelp, 1);
        selfHero.dearBtn.onClick = () => ChooseTeam(selfHero);
        // The loop variable is new in each round, so each handler keeps its own card. The opponent
        // is read from the card when it is clicked, not now.
        foreach (var card in playerHero)
            card.dearBtn.onClick = () => ChooseTeam(card);
        // Both shared teams are completed in place, so the heroes added here are also those the
        // own card shows and Challenge sends.
        Fill(Global.ArenaDefenTeamInfo);
        Fill(Global.ArenaChallengeTeamInfo);
        // Marks the lobby as the starting point of a fight or replay. The result page compares
        // against it to decide whether to come back here.
        GameLibrary.fromPanel = GetUIKey();
    }

    protected override void OnLoadData()
    {
        // What is held may be of another day, or from before a fight.
        Ask();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        RedPointControl.Instance.SetServerRedPointData(RPointList);
        // Drawn here as well, because DoReplacetBtnClick draws nothing while no opponents are
        // held.
        selfHero.RefreshUI(Global.ArenaDefenTeamInfo);
        DoReplacetBtnClick(false);
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    /// <summary>
    /// Checked each frame, so the countdown runs and the cards open up when the pause ends, without
    /// word from the server.
    /// </summary>
    protected override void OnFrame() => ShowPause();

    protected override void OnRelease()
    {
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        base.OnRelease();
    }

    /// <summary>Whoever has never chosen a team begins with their strongest heroes, the sturdy ones in front.</summary>
    private static void Fill(TeamInfo team)
    {
        // Hero id 0 marks an empty place. A team without places counts as new too, since All is
        // true for an empty collection.
        var isNew = team.standPoint.Values.All(static hero => hero == 0);
        if (!isNew)
            FillUp(team);
        else
            team.Reset(FormationModule.First,
                [.. Player.herodataList.OrderByDescending(static hero => hero.fc).Take(LineUps.Places)
                    .OrderBy(FormationUtil.MainType).Select(static hero => hero.id)]);
    }

    /// <summary>
    /// Nobody gains by an empty place, least of all by that of who hides: the strongest who are left take them.
    /// </summary>
    private static void FillUp(TeamInfo team)
    {
        // An unknown formation has no points to fill, so the team stays as it is.
        if (FormationModule.GetFormationTypeData(team.formationId) is not { } formation)
            return;
        // The queue is filled at once, before SetStandInfo changes the team. Heroes who already
        // stand are left out, so nobody is placed twice.
        var free = new Queue<long>(Player.herodataList.Where(hero => !team.standPoint.Values.Contains(hero.id))
            .OrderByDescending(static hero => hero.fc).Select(static hero => hero.id));
        foreach (var point in formation.pointInfo.Keys.Order())
        {
            // A point missing from the team counts as empty. A hero leaves the queue only for an
            // empty point: with fc 900 and 700 free, the 900 takes the lowest one. When the queue
            // runs out, the remaining points stay empty.
            if (team.standPoint.GetValueOrDefault(point) == 0 && free.TryDequeue(out var hero))
                team.SetStandInfo(point, hero);
        }
    }

    private static void Ask() =>
        MessageController.Instance.Send(MessageID.pve_query_arena_list_req, [], C2SMessageType.ActiveWait);

    private static void Go(int function, UIPanelID panel, object parameter)
    {
        // Ends the guided side task even if the function turns out to be closed.
        SublineTaskManager.Instance.Leave();
        if (CityWays.Enter(function))
            CityWays.Open(panel, parameter);
    }

    /// <summary>
    /// The entries are of mixed kinds, such as the text "00" and plain numbers, and Convert reads
    /// both. Before the server has told anything the answer is 0, which leaves no fights.
    /// </summary>
    private static int NumberOf(int part) =>
        GameLibrary.ArenaNumber is { } day ? Convert.ToInt32(day[part], CultureInfo.InvariantCulture) : 0;

    /// <summary>Shows the next opponents; without being forced to, the same ones.</summary>
    private void DoReplacetBtnClick(bool force)
    {
        foreach (var tween in tps)
            tween.Replay();

        // The result page hides places and rewards while this is set, so a flag left from a
        // friendly duel must not reach the next one.
        Global.isFriendPk = false;
        // With neither groups nor the first place there is nothing to draw yet; the answer to the
        // request does it.
        if (Global.arenaHero.Count > 0 || Global.ArenaRkisOne)
            RefreshPlayerInfo(force);
    }

    private void RefreshPlayerInfo(bool force)
    {
        // Drops the group on show so that the next one moves up. After the last group the list is
        // empty, and unless the player is first, new ones are asked for below.
        if (force && Global.arenaHero.Count > 0)
            Global.arenaHero.RemoveAt(0);
        selfHero.RefreshUI(Global.ArenaDefenTeamInfo);
        CheckDareTime();
        if (Global.arenaHero is [var group, ..])
        {
            // Aligns the group with the last cards. With three cards and two opponents the indexes
            // are -1, 0 and 1, so the first card gets null and is shown empty.
            for (var i = 0; i < playerHero.Count; i++)
                playerHero[i].RefreshUID(group.ElementAtOrDefault(i - playerHero.Count + group.Count));
        }
        else if (Global.ArenaRkisOne)
        {
            playerHero.ForEach(static card => card.RefreshUID(null));
        }
        else
        {
            // The answer calls this method again, so the guide below moves on only once something
            // is drawn.
            Ask();
            return;
        }

        SublineTaskManager.Instance.GoOn(3);
    }

    /// <summary>A new day begins with all its fights.</summary>
    private void CheckDareTime()
    {
        if (GameLibrary.ArenaNumber is not { } day)
            return;
        var today = Now.ToString(DayFormat, CultureInfo.InvariantCulture);
        // Only an earlier stored day is replaced. Bought starts again too, and with it the price
        // of further fights.
        if (string.CompareOrdinal(day[Day].ToString(), today) < 0)
            (day[Day], day[PauseEnd], day[Bought], day[Left]) = (today, NoPause, "00", Player.MaxArenaDare);
        DareNum.Text = $"{TI18N.GetLang(100403)}[-]{NumberOf(Left)}/{Player.MaxArenaDare}";
        ShowPause();
    }

    /// <summary>Until when the heroes catch their breath, if they still do.</summary>
    private static TimeSpan Pause() => GameLibrary.ArenaNumber is { } day
        && DateTime.TryParseExact($"{day[Day]}{day[PauseEnd]}", EndFormat, CultureInfo.InvariantCulture, DateTimeStyles.None,
            out var end) && end > Now
            ? end - Now : TimeSpan.Zero;

    private void ShowPause()
    {
        var pause = Pause();
        WaitTimer.Enabled = pause > TimeSpan.Zero;
        if (WaitTimer.Enabled)
            WaitTimer.Text = "[FF8F82]" + CDTimer.FormatToMMSS((int)pause.TotalSeconds) + TI18N.GetLang(100404);
        // The cards stay clickable during a pause or without fights, because CanDare answers that
        // click with an offer.
        var state = pause > TimeSpan.Zero || NumberOf(Left) < 1 ? ButtonState.CanClickDisabled : ButtonState.Normal;
        // Empty cards keep the Disabled state RefreshUID gave them, and a state is written only
        // when it changes, as this runs each frame.
        foreach (var card in playerHero.Where(card => card.hero != null && card.dearBtn.state != state))
            card.dearBtn.state = state;
    }

    /// <summary>Whether there may be a fight now. If not, the player is offered one.</summary>
    private bool CanDare()
    {
        // Missing fights are checked before the pause, so whoever lacks both is first offered a
        // fight, not a shorter wait.
        if (NumberOf(Left) < 1)
        {
            // Once as many fights are bought as the VIP row allows, there is only a message: with
            // a limit of 2, the third purchase is not offered.
            if (GameLibrary.GetCurVipNode() is { } vip && NumberOf(Bought) >= vip.abattoir_ticket)
            {
                Control.ShowGUI(UIPanelID.UIPromptBox,
                    [FerrowUtil.GetLanguageConfigValue("101898") + "\n" + FerrowUtil.GetLanguageConfigValue("101899")]);
                return false;
            }

            // The price follows the number already bought and stays at the last one. With three
            // prices, nothing bought gives index 0, and five bought gives min(5, 2) = 2.
            var prices = Tables.Row<ResetLaterNode>(1)?.buy_abattoir ?? [0];
            Offer(More, 100405, prices[Math.Min(NumberOf(Bought), prices.Length - 1)], 100406);
            return false;
        }

        if (Pause() == TimeSpan.Zero)
            return true;
        Offer(Skip, 100407, SkipPrice, 100408);
        return false;
    }

    private void Offer(int what, int question, int price, int unit)
    {
        // Remembered when the question appears, because ReloadCDResult has nothing else that tells
        // what was bought.
        wish = what;
        UIPopUp.Instance.InitUI($"{TI18N.GetLang(question)}\n{price}{TI18N.GetLang(unit)}", UIPopupType.EnSureAndCancel,
            TI18N.GetLang(100409), TI18N.GetLang(100410), () =>
        {
            // Diamonds are compared when the player agrees, not when asked. The message carries
            // the kind of purchase, not the price.
            if (Player.baginfo.diamond < price)
                Control.Tip(100411);
            else
                MessageController.Instance.Send(MessageID.pve_arena_reload_cd_req, new JsonMap { ["arg1"] = what },
                    C2SMessageType.ActiveWait);
        }, null, 0);
    }

    private void ReloadCDResult()
    {
        if (GameLibrary.ArenaNumber is not { } day)
            return;
        // A skipped pause leaves the counts alone. A bought fight takes the new count from the
        // player's data and raises Bought, which moves the next price on.
        if (wish == Skip)
            day[PauseEnd] = NoPause;
        else
            (day[Left], day[Bought]) = (Player.CurrentArenaDare, NumberOf(Bought) + 1);
        CheckDareTime();
    }

    /// <summary>The own card changes who defends; a challenge begins with who attacks.</summary>
    private void ChooseTeam(UIPVPPlayer card)
    {
        // The own team may be changed at any time. For the others the empty card is tested first,
        // so it never brings up CanDare's offers.
        if (card != selfHero && (card.hero == null || !CanDare()))
            return;
        CityWays.Open(UIPanelID.NewUIEmbattle, card == selfHero ? OpenSourceType.ArenaDefen : OpenSourceType.Arena);
        if (NewUIEmbattle.instance.Alive() is not { } lineUp)
            return;
        // Assigned, not added, so a handler from an earlier opening is replaced; the same panel
        // serves defence and attack.
        lineUp.OnConfirm = _ =>
        {
            if (card == selfHero)
                selfHero.RefreshUI(Global.ArenaDefenTeamInfo);
            else
                Challenge(card.hero!);
        };
        if (card != selfHero)
            SublineTaskManager.Instance.GoOn(4);
    }

    private static void Challenge(ArenaHero opponent)
    {
        Global.EnemyArenahero = opponent;
        var (team, heroes) = (Global.ArenaChallengeTeamInfo, new OrderedDictionary<string, string>());
        // The server's keys count from one: point index 0 becomes "1". Empty places go along as
        // "0".
        foreach (var (point, hero) in team.standPoint)
            heroes[$"{team.GetPointIndex(point) + 1}"] = $"{hero}";
        ClientSendDataMgr.GetSingle().GetBattleSend().SendInitArenaFighting(opponent.pid, heroes, opponent.formation_type);
    }

    private void OnBackClick()
    {
        GameLibrary.fromPanel = (UIPanelID)(-1);
        SublineTaskManager.Instance.Leave();
        // The 0 is no UIPVPType, so UIPVP opens neither of its doors by itself.
        CityWays.Open(UIPanelID.UIPvP, 0);
        Control.HideGUI(GetUIKey());
    }
}
