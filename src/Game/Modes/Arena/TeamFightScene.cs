using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Two teams fight by themselves, and the player watches. It is over when one side is down, or lost when the time is up. Who
/// fights, and what follows, is up to each kind.
/// </summary>
public abstract partial class TeamFightScene : SceneBaseManager
{
    protected const uint Own = 1, Theirs = 0;

    private const int Limit = 300;
    private const int Countdown = 3;

    /// <summary>
    /// Health that everybody has on top here, so that one can watch who does what: fights last about half a minute.
    /// </summary>
    private const float ExtraHealth = 3;

    /// <summary>The place of greatest skills, and the seconds from one seat's to the next.</summary>
    private const int Greatest = 4;
    private const float Apart = 2.4f;

    private const int VictorySong = 10013, DefeatSong = 10007;

    /// <summary>Where everybody stands whose line-up has no formation: the own side, then the other one.</summary>
    public SceneObject[] partnerPos = [];

    /// <summary>Both sides' places as the court has them: two in front, three behind.</summary>
    public SceneObject[] myHeroTeam = [], dyHeroTeam = [];

    /// <summary>Everybody who fights, own heroes first, also those who are still to come.</summary>
    [NotContent] public List<ArenaPlayer> damageHeroList = [];

    private readonly Dictionary<CharacterState, ArenaPlayer> fighters = [];

    /// <summary>Who comes later: until then nothing is decided.</summary>
    private int awaited;
    private bool isRunning, isResultShown;

    /// <summary>Seconds between the end and its result.</summary>
    protected abstract float SecondsToResult { get; }

    /// <summary>The fight was before, and only a record is shown.</summary>
    protected bool IsWatchedAgain { get; private set; }

    private static UIArenaPanel? Hud => SceneUIManager.instance.Alive()?.arenaPanel.Alive();

    /// <summary>The clock begins with the fight.</summary>
    public override void StartCD() { }

    public override void InitScene()
    {
        HPBar.currentDepth = 0;
        GameLibrary.isPVP3 = true;
        IsWatchedAgain = ReplaySystem.Instance is { isReplayMode: true };
        GatherTeams();
        foreach (var fighter in damageHeroList)
        {
            if (!ComesLater(fighter))
                CreateHero(fighter);
        }

        SecondsLeft = Limit;
        new SceneObject("Onlooker", Object).AddComponent<Onlooker>().fighters = agents;
        ShowNames();
        Listen();
        if (SceneUIManager.instance.Alive()?.delay.Alive() is { } count)
        {
            count.OnDelayDone += BeginFight;
            count.Do(Countdown, 1);
        }
        else
        {
            CallLater(BeginFight, Countdown);
        }
    }

    public override void ShowHealth(CharacterState unit)
    {
        if (fighters.TryGetValue(unit, out var fighter))
            fighter.playerIcon.Alive()?.RefreshHPBar(unit);
    }

    /// <summary>Tells the server, which then has the result shown.</summary>
    public override void SendEndMessage(bool isWin, bool isBackMajor)
    {
        foreach (var (unit, fighter) in fighters)
            ReplayElementBase.Recorded(unit)?.OnRecordDamage(fighter.damage);
        CallLater(TellEnd, SecondsToResult);
    }

    /// <summary>Everybody stands still, and one sees how they are.</summary>
    public override void DisableComponents()
    {
        foreach (var unit in agents)
        {
            if (unit.pm is { } motion && motion.nav.IsOnSurface)
                motion.Stop(true);
            unit.DisableScripts(false);
        }
    }

    /// <summary>An answer that comes twice shows nothing twice.</summary>
    public override void UIShowResult()
    {
        if (isResultShown)
            return;
        isResultShown = true;
        Time.Factor = 1;
        if (SceneUIManager.instance.Alive() is { } screen)
        {
            screen.HideUI();
            ShowResult(screen);
        }

        AudioController.Instance.PlayMusic(isWin ? VictorySong : DefeatSong, 0, null, null, false);
    }

    /// <summary>
    /// Brings the record to the server, then tells the end. A fight whose record nobody took counts all the same.
    /// </summary>
    protected void KeepAndTell(Action<string> tell)
    {
        StartRoutine(Keep());

        IEnumerator Keep()
        {
            var record = "";
            if (ReplaySystem.Instance is { isRecordMode: true } replay)
                yield return ReplayNetManager.Upload(ReplaySystem.fileName, replay.GetRecordData(), url => record = url);
            tell(record);
        }
    }

    /// <summary>Fills <see cref="damageHeroList"/>.</summary>
    protected abstract void GatherTeams();

    /// <summary>Tells the server how it ended.</summary>
    protected abstract void TellEnd();

    protected abstract void ShowResult(SceneUIManager screen);

    /// <summary>Not all begin with their greatest skill.</summary>
    protected virtual bool SpreadsGreatest => false;

    /// <summary>The fighter begins in hiding.</summary>
    protected virtual bool ComesLater(ArenaPlayer fighter) => false;

    /// <summary>Only who fights against somebody sees names.</summary>
    protected virtual void ShowNames() => Hud?.HideNamePanel(false);

    protected static void ShowNames(ArenaHero opponent) => Hud?.RefreshName(opponent.lvl, opponent.nm);

    /// <summary>A fight with its end told twice counts once, so it is told until the server has heard it.</summary>
    internal static void TellUntilHeard(MessageMediatType reply, Action send)
    {
        const float everySeconds = 2;
        const int times = 5;
        send();
        MessageResend.Execute(reply, send, static () =>
        {
            GameDebug.LogError("重发角斗场副本结算消息失败", DebugLevel.None);
            Leave();
        }, everySeconds, times);
    }

    /// <summary>Nobody watches any more: nothing comes of it.</summary>
    public void BreakOff()
    {
        (isDungeonsEnd, isFinish) = (true, true);
        StopCountdown();
        DisableComponents();
    }

    /// <summary>Back to the city.</summary>
    public static void Leave()
    {
        Global.mCurSceneType = SceneType.NONE;
        ClientSendDataMgr.GetSingle().GetLoginSend()
            .SendChengeScene(playerData.GetInstance().selfData.mapID, ServerMaps.City, ServerMaps.ByChoice);
    }

    /// <summary>Somebody takes part.</summary>
    /// <param name="seat">Within the line-up; the icons are in the same order.</param>
    protected void Add(uint side, HeroData hero, SceneObject place, int seat, IReadOnlyDictionary<long, float>? bonus = null) =>
        damageHeroList.Add(new ArenaPlayer
    {
        groupIndx = side, playerData = hero, playerTrans = place, numberIndex = seat,
        bonus = bonus ?? new Dictionary<long, float>(),
        playerIcon = (side == Own ? Hud?.mIcon : Hud?.dIcon)?.ElementAtOrDefault(seat),
    });

    /// <summary>With three in front, the court's rows change places.</summary>
    /// <param name="first">The side's first place in <see cref="partnerPos"/>.</param>
    protected void PlaceRows(bool hasThreeInFront, SceneObject[] rows, int first) =>
        CourtRows.Place(partnerPos, hasThreeInFront, rows, first);

    protected CharacterState? CreateHero(ArenaPlayer fighter)
    {
        var hero = fighter.playerData;
        (hero.state, hero.groupIndex) = (fighter.groupIndx == Own ? Modestatus.Player : Modestatus.NpcPlayer, fighter.groupIndx);
        if (CreateBattleHero(hero, fighter.playerTrans) is not { } unit)
            return null;
        (unit.heroId, unit.ReplayArenaPlayer) = (hero.id, fighter);
        unit.pm!.isAutoMode = true;
        unit.AddHpBar(false);
        unit.OnAttackDmg += RecordDamage;
        fighters.Add(unit, fighter);
        fighter.playerIcon.Alive()?.AssignedInfo(unit);
        if (TakesWord && fighter.groupIndx == Theirs && fighter.playerIcon.Alive() is { } face)
            Notices.Of(face.Object).Click = _ => StrikeAt(unit);
        if (ReplaySystem.Instance is not null)
            unit.Object.GetOrAddComponent<ReplayElementHero>().SetElementId(hero.id, fighter.groupIndx, fighter.numberIndex + 1);
        var mind = AddHeroAIBySceneType(unit);
        mind.Enabled = false;
        if (SpreadsGreatest && !IsWatchedAgain)
            mind.aiSkillHandler.SetSkills(unit.GetSkills(), [.. unit.GetSkills().Select(skill => WaitFor(skill, fighter))]);
        Formula.SetAttrTo(ref hero.buffAttrs, AttrType.hp, unit.currentHp * ExtraHealth);
        unit.InitMaxHp();
        foreach (var (buff, strength) in fighter.bonus)
            SkillBuffManager.GetInst().AddBuffs(strength, buff, float.MaxValue, unit, unit, null, 1, true);
        return unit;
    }

    /// <summary>
    /// Greatest skills come one seat after the other, on both sides alike and not before all have met: all at once they would
    /// hide the stage.
    /// </summary>
    internal static float WaitFor(long skill, ArenaPlayer fighter)
    {
        const float first = 7;
        return AISkillHandler.GetNode(skill)?.site == Greatest ? first + Apart * fighter.numberIndex : 0;
    }

    /// <summary>Lets somebody join who was hiding.</summary>
    protected void Await(ArenaPlayer fighter, float seconds)
    {
        awaited++;
        CDTimer.GetInstance().AddCD(seconds, (_, _) =>
        {
            if (this == null)
                return;
            awaited--;
            if (!isDungeonsEnd && CreateHero(fighter)?.GetComponent<BasePlayerAI>() is { } mind)
                mind.Enabled = true;
        });
    }

    protected override SceneType OwnType => Global.mCurSceneType;

    protected override void OnFrame()
    {
        base.OnFrame();
        LookForWindUp();
        if (isRunning && !isDungeonsEnd && awaited == 0 && !IsWatchedAgain && (friendly.Count == 0 || enemy.Count == 0))
            WinCondition(friendly.Count > 0, false);
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        ReplaySystem.Instance?.Replay();
    }

    protected override void OnDestroyed()
    {
        if (ReplaySystem.Instance is { isAwaited: false })
            ReplaySystem.DestroyThis();
        GameLibrary.isPVP3 = false;
        foreach (var fighter in damageHeroList)
            Array.Clear(fighter.playerData.buffAttrs);
        base.OnDestroyed();
    }

    private void BeginFight()
    {
        if (this == null || isDungeonsEnd)
            return;
        isRunning = true;
        if (ReplaySystem.Instance is { } replay)
        {
            replay.Start();
            // Records tell of heroes alone: whom these have called may still stand here.
            replay.onReplayEnd = () => WinCondition(friendly.Count > 0 && !enemy.Exists(fighters.ContainsKey), false);
        }

        BeginCountdown();
        foreach (var unit in agents)
        {
            if (unit.GetComponent<BasePlayerAI>() is { } mind)
                mind.Enabled = true;
        }
    }

    private void RecordDamage(CharacterState struck, CharacterState? attacker, float damage)
    {
        if (attacker != null && fighters.TryGetValue(attacker, out var fighter))
            fighter.damage += damage;
    }
}
