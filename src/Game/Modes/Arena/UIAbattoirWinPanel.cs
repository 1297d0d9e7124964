/*
 * Shows how a duel ended, on one page for a win and another for a loss, and decides where the
 * player goes next. RefreshUI stores the result, fills the matching page and only then removes
 * what does not suit a friendly duel or a replay, so that order matters. Places and rewards are
 * read from Global. OnBgBtnClick and LeaveReplay return to the lobby if GameLibrary.fromPanel
 * names it and otherwise leave the fight scene; GoTo leaves it with a panel to be opened
 * afterwards.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The end of a fight on the Gladiators' Stage: the new places and what it brought, or ways to grow stronger.</summary>
public sealed class UIAbattoirWinPanel : TeamResult
{
    private const string Best = "101840";
    private const int WonText = 101838, LostText = 101839;

    public SceneObject maskBtn, damageMaskBtn, damagePanel, winPanel, lossPanel;
    public GUISingleButton damageInfoBtn, confirmBtn, heroBtn, equipBtn, shopBtn, altarBtn;

    /// <summary>For whoever watches a fight again.</summary>
    public GUISingleButton replayAgain, replayBack;
    public ArenaItem mHeroWin, dHeroWin, mHeroLoss;
    public Label highRankLabel, rewardLabel;

    /// <summary>What tells of places. Among friends there are none.</summary>
    public SceneObject hsitoryBgObj, winSprite1, winNum1, winSprite2, winNum2, loseTipSprite, loseTipNum;

    /// <summary>Below what one receives, or how close friends are.</summary>
    private SceneObject Ground => winPanel.Find("Ground")!;

    /// <summary>
    /// Global.ArenaLastWin outlasts this call: OnBgBtnClick reads it to decide whether the held
    /// opponents are still good.
    /// </summary>
    public void RefreshUI(bool isWin, List<ArenaPlayer> damageHeroList, SceneType type)
    {
        (Global.ArenaLastWin, this.isWin, this.damageHeroList, mCurSceneType) = (isWin, isWin, damageHeroList, type);
        damageInfoBtn.onClick = ShowDamagePanel;
        // The mask and the damage panel are switched as a pair, here and in ShowDamagePanel.
        Notices.Of(damageMaskBtn).Click = _ => damagePanel.Active = damageMaskBtn.Active = false;
        if (isWin)
            ShowWinPanel();
        else
            ShowLossPanel();
        (SceneBaseManager.instance.Alive() as TeamFightScene)?.TellDeed((isWin ? winPanel : lossPanel).Find("Outcome")!);
        // Must follow the win or loss page, since SayToFriends looks at whether winPanel is
        // active. These words stand until TellCloseness replaces them.
        if (Global.isFriendPk)
            SayToFriends(TI18N.GetLang("just_for_fun"));
        // Tested first, so that watching a fight again is not reported to the SDK as a level
        // finished or failed.
        if (ReplaySystem.Instance is { isReplayMode: true })
            OfferReplay();
        else if (isWin)
            SDKMgr.Instance.Alive()?.FinishLevel(TI18N.GetLang(WonText));
        else
            SDKMgr.Instance.Alive()?.FailLevel(TI18N.GetLang(LostText));
    }

    /// <summary>What a friendly fight is for. The server tells it a moment after the fight.</summary>
    public static void TellCloseness(int closeness, bool hasGrown)
    {
        // The page is looked up anew because the answer comes later. If the player has already
        // left, the words are dropped.
        if (SceneUIManager.instance.Alive()?.Object.Find(GameLibrary.UIAbattoirWinPanel)?.GetComponent<UIAbattoirWinPanel>()
            is { } page)
            page.SayToFriends(string.Format(CultureInfo.InvariantCulture,
                TI18N.GetLang(hasGrown ? "friend_closer" : "friend_as_close"), closeness));
    }

    /// <summary>Among friends there are no places and no pay.</summary>
    private void SayToFriends(string words)
    {
        HidePlaces();
        hsitoryBgObj.Active = rewardLabel.Object.Active = false;
        var line = Object.Find("Closeness")!;
        line.Active = true;
        // On a win the line moves to the height of Ground and keeps its other coordinates; on a
        // loss it stays where it is.
        if (winPanel.Active)
            line.Position = line.Position with { Y = Ground.Position.Y };
        line.GetComponent<Label>()!.Text = words;
    }

    /// <summary>
    /// Goes through the rows of both pages, so it need not know who won.
    /// </summary>
    private void HidePlaces()
    {
        foreach (var one in (ReadOnlySpan<ArenaItem>)[mHeroWin, dHeroWin, mHeroLoss])
        {
            foreach (var place in (ReadOnlySpan<string>)["RankLabel", "Rank", "Arrow", "Same"])
                one.Object.Find(place)!.Active = false;
        }
    }

    /// <summary>Back to where somebody chose what to watch.</summary>
    internal static void LeaveReplay()
    {
        (SceneBaseManager.instance.Alive() as TeamFightScene)?.BreakOff();
        ReplaySystem.DestroyThis();
        // Has to be read before BackToLobby, which clears it.
        if (GameLibrary.fromPanel == UIPanelID.UIAbattiorList)
            BackToLobby();
        else
            TeamFightScene.Leave();
    }

    /// <summary>Nothing was won by watching: one sees it again, or goes.</summary>
    private void OfferReplay()
    {
        // With the confirm button and the mask gone, the only ways on are the two replay buttons.
        // FailedPanel and GoOn belong to the loss page but are hidden whatever the result.
        foreach (var part in (ReadOnlySpan<SceneObject>)[confirmBtn.Object, hsitoryBgObj, rewardLabel.Object, maskBtn,
            lossPanel.Find("FailedPanel")!, lossPanel.Find("GoOn")!])
            part.Active = false;
        HidePlaces();
        Ground.Active = Global.isFriendPk;
        replayAgain.Object.Active = replayBack.Object.Active = true;
        replayAgain.onClick = static () => ReplaySystem.Instance?.ShowAgain();
        replayBack.onClick = () =>
        {
            Object.Active = false;
            LeaveReplay();
        };
    }

    private void ShowDamagePanel()
    {
        damagePanel.Active = damageMaskBtn.Active = true;
        RefreshDamage();
    }

    private void ShowWinPanel()
    {
        winPanel.Active = true;
        // With an upRank of 0 both rows are drawn without places, and no record is announced
        // below.
        var hasPlaces = Global.upRank != 0;
        mHeroWin.ShowPlayer(hasPlaces);
        dHeroWin.ShowOpponent(hasPlaces);
        highRankLabel.Text = Text(Global.maxRk) + TI18N.GetLang(Best);
        // A record needs a move that ends on the best place so far. With mrk 12, maxRk 12 and
        // upRank 5 it sounds; staying on 12 with upRank 0 is silent.
        if (!Global.isFriendPk && Global.upRank != 0 && Global.mrk == Global.maxRk)
            FightSounds.Say("record");
        var rewards = rewardLabel.Object.Find("Grid")!;
        Show("JuedouSprite", "Label", Global.juedoubi);
        Show("ZuanshiSprite", "RewardLabel", Global.diamond);
        // Runs after both Show calls, so the grid is laid out with the icons that remain.
        rewards.GetComponent<Grid>()!.LayOut();
        confirmBtn.onClick = OnBgBtnClick;

        void Show(string money, string label, int amount)
        {
            var icon = rewards.Find(money)!;
            // A reward of zero hides its icon together with the label on it.
            icon.Active = amount > 0;
            icon.Find<Label>(label).Text = "+" + FerrowUtil.Amount(amount);
        }
    }

    private void ShowLossPanel()
    {
        lossPanel.Active = true;
        mHeroLoss.ShowPlayer(false);
        TellWhy();
        Notices.Of(maskBtn).Click = _ => OnBgBtnClick();
        heroBtn.onClick = static () => GoTo(UIPanelID.UIHeroList);
        equipBtn.onClick = static () => GoTo(UIPanelID.EquipDevelop);
        shopBtn.onClick = static () => GoTo(UIPanelID.InscriptionAssemblePanel);
        altarBtn.onClick = static () => GoTo(UIPanelID.UILottery);
    }

    /// <summary>Power doesn't tell who hurts most: this does.</summary>
    private void TellWhy()
    {
        // Looks only at side 0. If nobody is there MaxBy gives null, and the pattern below hides
        // the explanation just as it does for zero damage.
        var worst = damageHeroList.Where(static hero => hero.groupIndx == 0).MaxBy(static hero => hero.damage);
        var why = lossPanel.Find("Why")!;
        // The explanation is kept from friendly duels and replays. Inside the next block worst
        // cannot be null, since Active was just set from this test.
        why.Active = worst is { damage: > 0 } && !Global.isFriendPk && ReplaySystem.Instance is not { isReplayMode: true };
        if (why.Active)
        {
            why.Find<Label>("Label").Text = string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("duel_lost_why"), Dealt(1),
                Dealt(0), worst!.playerData.node?.name() ?? "",
                FerrowUtil.Amount((long)worst.damage));
        }

        // Adds up one side's damage first and cuts the fraction off the total, not off each hero.
        string Dealt(uint side) =>
            FerrowUtil.Amount((long)damageHeroList.Where(hero => hero.groupIndx == side).Sum(static hero => hero.damage));
    }

    /// <summary>Whoever came from the lobby is there again at once; the next opponents are others after a victory.</summary>
    private void OnBgBtnClick()
    {
        ForgetPlaces();
        // After a defeat the groups are kept, so the lobby can show the same opponents again.
        if (Global.ArenaLastWin)
            Global.arenaHero = [];
        // Only a duel of type PVP3 begun in the lobby goes straight back there; otherwise the
        // fight scene is left.
        if (mCurSceneType != SceneType.PVP3 || GameLibrary.fromPanel != UIPanelID.UIAbattiorList)
            TeamFightScene.Leave();
        else
        {
            BackToLobby();
            Object.Active = false;
        }
    }

    /// <summary>
    /// Clears the starting point before the lobby opens, because the lobby's Init sets it again;
    /// the other way round the mark would be lost.
    /// </summary>
    private static void BackToLobby()
    {
        (GameLibrary.fromPanel, Global.mCurSceneType) = ((UIPanelID)(-1), SceneType.NONE);
        CityWays.Open(UIPanelID.UIAbattiorList, false);
    }

    /// <summary>The city opens that panel once it is there.</summary>
    private static void GoTo(UIPanelID panel)
    {
        // The panel to open is handed over in Global.backPanelParameter, which must be set before
        // Leave. Here the opponents are forgotten after a defeat as well.
        ForgetPlaces();
        (Global.backPanelParameter, Global.arenaHero) = ([panel], []);
        TeamFightScene.Leave();
    }

    private static string Text(int number) => FerrowUtil.Amount(number);
}
