using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

// The end of the battle: it is told to the server once, and the player sees what came of it.
public partial class SceneBaseManager
{
    private const int FirstRun = 30100;
    private const int Won = 2, Lost = 9;
    private const float SlowMotion = 0.3f;
    private const int Music = 1;

    /// <summary>After this time they cheer again, until what they take home lies before them.</summary>
    private const float CheerSeconds = 1.7f;

    /// <summary>In slow motion it lasts three times as long, and goes on behind the stars.</summary>
    private const float Cheering = 0.7f;

    /// <summary>Who is still striking doesn't mean to hurry.</summary>
    private const float LastBlows = 0.8f;
    private const int VictorySong = 10013, DefeatSong = 10007;

    /// <summary>Seconds between two tries to tell the server, and how many there are.</summary>
    private const float TrySeconds = 3;
    private const int Tries = 5;

    public bool isWin, isDungeonsEnd;

    /// <summary>For the result: the player's side's damage, and who did most lately.</summary>
    public int currentBattleMaxDamage;
    public long maxbattleHeroid;

    /// <summary>What somebody does among those who cheer: the stars come once it is over.</summary>
    internal Component? LastDeed { get; set; }

    private bool endDisable;

    /// <summary>Ends the battle. Time, defeat, victory and the player's own wish may all ask for it; only the first counts.</summary>
    /// <param name="isBackMajor">Straight to the town, without the result.</param>
    public override void WinCondition(bool isWin, bool isBackMajor)
    {
        if (isDungeonsEnd)
            return;
        StopCountdown();
        (isDungeonsEnd, isFinish, this.isWin) = (true, true, isWin);
        if (isWin)
        {
            BossSummonMonsterDead();
            var wasClose = players.Exists(static hero => hero != null && hero.isDie);
            RaiseFallen();
            RaiseGuest();
            PlayersPlayVictoryMov();
            CallLater(() => Cheers.Begin(this, Winners(), wasClose), 0); // once they are seen in their row
        }

        StopTime();
        DisableComponents();
        GameLibrary.star = new int[Stars];
        SendEndMessage(isWin, isBackMajor);
    }

    /// <summary>Tells the server how the battle ended, until it has heard it.</summary>
    public virtual void SendEndMessage(bool isWin, bool isBackMajor)
    {
        if (isWin)
        {
            Time.Factor = SlowMotion;
            ClearScreen();
            CommentsStar();
            NoteLevels();
        }

        Settle(isWin ? Won : Lost);
        if (isBackMajor)
            GoHome();
        else
            StartRoutine(AwaitResult());
    }

    /// <summary>Everybody may see the last foe fall and the heroes cheer; a press brings the result at once, but not one that was meant for the fight.</summary>
    private IEnumerator AwaitResult()
    {
        var (since, began) = (Time.Seconds, Time.RealSeconds);
        while ((Time.Seconds - since < (isWin ? Cheering : 1) || LastDeed.Alive() is { Enabled: true }) && !(isWin && Time.RealSeconds - began > LastBlows && (Input.PointerWentDown || Input.WentDown(Key.Enter))))
            yield return null;
        UIShowResult();
    }

    /// <summary>The city follows once the server has moved the player. The level is over: whoever loses the connection now doesn't come back into it.</summary>
    public static void GoHome()
    {
        GameLibrary.dungeonId = 0;
        ClientSendDataMgr.GetSingle().GetLoginSend().SendChengeScene(ServerMaps.Battle, ServerMaps.City, ServerMaps.ByChoice);
    }

    /// <summary>Shows what came of it. Runs for supplies have no stars.</summary>
    public virtual void UIShowResult()
    {
        Time.Factor = 1;
        if (SceneUIManager.instance.Alive() is { } screen)
        {
            screen.HideUI();
            screen.SetMaskPanel(false);
        }

        CityWays.Open(UIPanelID.UITheBattlePanel, false, isWin, false, GameLibrary.dungeonId < FirstRun);
        if (isWin)
        {
            CheerOn();
            CallLater(CheerOn, CheerSeconds);
        }

        AudioController.Instance.PlayMusic(isWin ? VictorySong : DefeatSong, Music, null, null, false);
    }

    /// <summary>Who has fought: whoever came with the reward may stand in the line-up by now.</summary>
    private HeroData[] learners = [];

    /// <summary>The server has paid: the heroes of the line-up have learned, and the next level opens.</summary>
    public void OnFightMessageBack()
    {
        if (!isWin || sceneNode is not { } row)
            return;
        OnEventFightMessageBack();
        if (!GameLibrary.mapOrdinary.TryGetValue(GameLibrary.mapId, out var levels))
            return;
        if (levels.TryGetValue(row.SceneId, out var before))
        {
            GameLibrary.WinDungenonId = row.SceneId;
            if (Global.GetStar(before) < Stars)
                levels[row.SceneId] = GameLibrary.star;
        }

        OpenNext(row, levels);
    }

    /// <summary>The same for runs, which open nothing.</summary>
    public void OnEventFightMessageBack()
    {
        foreach (var hero in isWin ? learners : [])
        {
            if (hero.canManualAddExp && hero.canAddExp)
                hero.SetExps(hero.exps + (sceneNode?.exp ?? 0));
        }
    }

    /// <summary>Everybody stands still.</summary>
    public virtual void DisableComponents()
    {
        if (endDisable)
            return;
        endDisable = true;
        foreach (var unit in agents.ToArray())
        {
            if (unit == null)
                continue;
            if (unit.pm is { } motion && motion.nav.IsOnSurface)
                motion.Stop(true);
            SkillBuffManager.GetInst().ClearBuffsFrom(unit);
            unit.ClearBattleData();
            unit.SetHpBarEnable(false);
            unit.DisableScripts(false);
        }

        foreach (var place in spwanList.Concat(spawnMonsterList))
        {
            if (place != null)
                place.StopCreatMonster();
        }
    }

    /// <summary>Nobody of the boss's guests goes on.</summary>
    public void BossSummonMonsterDead()
    {
        foreach (var unit in enemy)
        {
            if (unit.GetComponent<Monster_AI>() is { } mind)
                mind.Enabled = false;
        }

        foreach (var place in spwanList.Concat(spawnMonsterList))
        {
            if (place != null)
                place.Enabled = false;
        }
    }

    private static IEnumerable<HeroData> LineUp() =>
        Global.Heros(0).Where(static hero => hero is { id: > 0 })
            .Select(static hero => playerData.GetInstance().GetHeroDataByID(hero!.id)).OfType<HeroData>();

    /// <summary>Heroes who are as far as the player's level lets them learn nothing.</summary>
    private void NoteLevels()
    {
        var most = Tables.Row<PlayerLevelUpNode>(playerData.GetInstance().selfData.level)?.heroLvLimit ?? 0;
        learners = [.. LineUp()];
        foreach (var hero in learners)
        {
            hero.settlementPreLevel = hero.lvl;
            if (most > 0 && hero.lvl >= most)
                hero.canAddExp = false;
            else if (most > 0 && hero.exps + (sceneNode?.exp ?? 0) > hero.MaxExps)
                hero.canManualAddExp = false;
        }
    }

    private void Settle(int result)
    {
        if (!GameLibrary.isNetworkVersion)
            return;
        var (level, stars) = (GameLibrary.dungeonId, GameLibrary.star);
        var kind = level >= FirstRun ? MessageMediatType.pve_eventdungeon_settlement_ret : MessageMediatType.pve_dungeon_settlement_ret;
        Send();
        MessageResend.Execute(kind, Send, () => GameDebug.LogError("重发冒险副本结算消息失败", DebugLevel.None), TrySeconds, Tries);

        void Send()
        {
            var server = ClientSendDataMgr.GetSingle().GetBattleSend();
            if (level >= FirstRun)
                server.SendEventFightSettlement(level, 0, stars, result);
            else
                server.SendFightSettlement(GameLibrary.mapId, level, dungeonTypes, stars, result);
        }
    }

    /// <summary>Closed levels have stars below 0.</summary>
    private void OpenNext(SceneNode row, OrderedDictionary<int, int[]> levels)
    {
        var map = Tables.Row<MapNode>(GameLibrary.mapId);
        if (dungeonTypes == 1)
        {
            Open(row.SceneId + 2);
            if (map?.ordinary is [.., var last] && last == row.SceneId && map.elite is [var elite, ..])
                Open((int)elite);
            return;
        }

        if (map?.elite is { } elites && Array.IndexOf(elites, row.SceneId) is >= 0 and var at && at + 1 < elites.Length)
            Open((int)elites[at + 1]);
        if (GameLibrary.mapElite.TryGetValue(row.SceneId, out var tries) && tries.Length > 0)
            tries[0]--;

        void Open(int level)
        {
            if (levels.TryGetValue(level, out var stars) && Global.GetStar(stars) < 0)
                levels[level] = new int[Stars];
        }
    }
}
