using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A fight at a gate beyond the chart: up to five against five in two rows, and on each side one who comes later. The player
/// steers one hero. Everybody begins with the health they have left, and keeps what the fight leaves them.
/// </summary>
public sealed class SceneExpedition : HeroTeamScene
{
    private const int FormEntry = 5, HiddenSeat = 6, Seats = 7;
    private const int ThreeInFront = 1;
    private const uint Own = 1, Theirs = 0;
    private const int Limit = 300, Countdown = 3;
    private const float SecondsHidden = 7, SecondsToResult = 1.5f;

    /// <summary>Everybody's health counts so many times here, so that one can follow the fight. Nobody outside hears of it. Those
    /// at the gates have waited long
    /// and bear less: so they can be of the player's own level, gate after gate.</summary>
    private const float Toughness = 5, TheirToughness = 4.1f;

    /// <summary>Per cent by which a wind helps.</summary>
    public const int WindStrength = 10;

    private const int Won = 1, Lost = 2;
    private const int VictorySong = 10013, DefeatSong = 10007;

    public static new SceneExpedition? instance;

    /// <summary>The hero whom the player leads; the first of the line-up if this one doesn't come along.</summary>
    public static long controlHeroId;

    /// <summary>Where everybody stands: the own seats, then the others'.</summary>
    public SceneObject[] partnerPos = [];

    /// <summary>Both sides' places as the court has them: two in front, three behind.</summary>
    public SceneObject[] myHeroTeam = [], dyHeroTeam = [];

    /// <summary>Everybody who fights, own heroes first, also those who are still to come.</summary>
    [NotContent] public List<ArenaPlayer> damageHeroList = [];

    /// <summary>How often ink has met foes because the player stepped aside.</summary>
    public int InkSplashed { get; set; }

    private readonly Dictionary<CharacterState, ArenaPlayer> fighters = [];

    /// <summary>Those who are still hidden.</summary>
    private readonly List<ArenaPlayer> hidden = [];
    private bool isRunning;

    private static UIExpeditonPanel? Hud => UIExpeditonPanel.instance.Alive();

    /// <summary>The clock begins with the fight.</summary>
    public override void StartCD() { }

    protected override SceneType OwnType => SceneType.Expedition;

    public override void InitScene()
    {
        instance = this;
        HPBar.currentDepth = 0;
        var team = Global.expeditionTeam;
        if (!team.Any(static hero => hero?.id == controlHeroId))
            controlHeroId = team.FirstOrDefault(static hero => hero is { id: > 0 })?.id ?? 0;
        CourtRows.Place(partnerPos, Global.expeditionFightHero[FormEntry] == ThreeInFront, myHeroTeam, 0);
        CourtRows.Place(partnerPos, Global.ExpeEnemyHerosDefenseType == ThreeInFront, dyHeroTeam, Seats);
        Gather(Own, team, 0);
        Gather(Theirs, Global.ExpeEnemyHeros, Seats);
        foreach (var fighter in damageHeroList)
        {
            if (fighter.numberIndex == HiddenSeat)
                hidden.Add(fighter);
            else if (Create(fighter) is { } hero && fighter.groupIndx == Own)
                mCurHero.Add(hero);
        }

        mControPlayert = GetIndex(controlHeroId);
        MusterTogether();
        foreach (var hero in mCurHero)
            SpreadGreatest(hero, MindOf(hero));
        ThirdCamera.Foes = agents; // where twelve fight the picture is about friends, too
        SecondsLeft = Limit;
        if (Global.ExpeEnemy is { } opponent)
            Hud?.RefreshName(opponent.enemyLevel, opponent.enemyName);
        if (SceneUIManager.instance.Alive()?.delay.Alive() is { } count)
        {
            count.OnDelayDone += BeginFight;
            count.DoLockTime(Countdown);
        }
        else
        {
            CallLater(BeginFight, Countdown);
        }
    }

    public override void ChangeControllerPlayer(int index, bool isControl)
    {
        base.ChangeControllerPlayer(index, isControl);
        controlHeroId = Steered?.heroId ?? controlHeroId;
    }

    /// <summary>Tells the server how it ended, and how everybody is.</summary>
    public override void SendEndMessage(bool isWin, bool isBackMajor)
    {
        if (Global.ExpeEnemy is { } opponent && GameLibrary.isNetworkVersion)
        {
            var (gate, outcome, theirs, own) = (opponent.enemyIndex + 1, isWin ? Won : Lost, HealthOf(Theirs), HealthOf(Own));
            TeamFightScene.TellUntilHeard(MessageMediatType.pve_expedition_finish_ret,
                () => ClientSendDataMgr.GetSingle().GetBattleSend().SendExpeditionSettlement(gate, outcome, theirs, own));
        }

        if (isBackMajor)
            TeamFightScene.Leave();
        else
            CallLater(UIShowResult, SecondsToResult);
    }

    public override void UIShowResult()
    {
        if (SceneUIManager.instance.Alive() is { } screen)
        {
            screen.HideUI();
            screen.AddResult<UIExpeditionWinPanel>(GameLibrary.UIExpeditionWinPanel)
                .Alive()?.RefreshUI(isWin, damageHeroList, sceneType);
        }

        AudioController.Instance.PlayMusic(isWin ? VictorySong : DefeatSong, 0, null, null, false);
    }

    protected override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_ExpeditionAI>();

    /// <summary>Whoever still stands then has held out, with the health that is left.</summary>
    protected override void TimeIsUp() => WinCondition(true, false);

    /// <summary>Who hides helps at once.</summary>
    protected override void HeroDeadHandle(CharacterState dead)
    {
        if (hidden.Find(static fighter => fighter.groupIndx == Own) is { } friend)
            Join(friend);
        base.HeroDeadHandle(dead);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (isRunning && !isDungeonsEnd && enemy.Count == 0 && !hidden.Exists(static fighter => fighter.groupIndx == Theirs))
            WinCondition(true, false);
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        foreach (var fighter in damageHeroList)
            Array.Clear(fighter.playerData.buffAttrs);
        base.OnDestroyed();
    }

    private void Gather(uint side, HeroData?[] heroes, int first)
    {
        foreach (var (seat, hero) in heroes.Take(Seats).Index())
        {
            if (seat != FormEntry && hero is { id: > 0, currentExpeditionHp: not 0 })
                damageHeroList.Add(new ArenaPlayer { groupIndx = side, playerData = hero, playerTrans = partnerPos[first + seat],
                    numberIndex = seat });
        }
    }

    private static float ToughnessOf(ArenaPlayer fighter) => fighter.groupIndx == Own ? Toughness : TheirToughness;

    private CharacterState? Create(ArenaPlayer fighter)
    {
        var hero = fighter.playerData;
        if (fighter.groupIndx == Theirs)
            (hero.state, hero.groupIndex) = (Modestatus.NpcPlayer, Theirs);
        if ((fighter.groupIndx == Own ? CreateTeamHero(hero, fighter.playerTrans, hero.id == controlHeroId)
            : CreateBattleHero(hero, fighter.playerTrans)) is not { } unit)
            return null;
        fighters.Add(unit, fighter);
        unit.OnAttackDmg += RecordDamage;
        var (health, toughness) = (unit.currentHp, ToughnessOf(fighter));
        Formula.SetAttrTo(ref hero.buffAttrs, AttrType.hp, unit.maxHp * (toughness - 1));
        unit.InitMaxHp();
        unit.SetCurrentHp((int)MathF.Ceiling(health * toughness));
        if (fighter.groupIndx == Own)
        {
            foreach (var wind in Global.curBuff ?? [])
                SkillBuffManager.GetInst().AddBuffs(WindStrength, wind, float.MaxValue, unit, unit, null, 1, true);
            return unit;
        }

        unit.heroId = hero.id;
        unit.pm!.isAutoMode = true;
        unit.AddHpBar(false);
        var mind = AddHeroAIBySceneType(unit);
        mind.Enabled = isRunning;
        SpreadGreatest(unit, mind);
        return unit;
    }

    /// <summary>As where two teams fight by themselves. The player's own hand needn't wait.</summary>
    private void SpreadGreatest(CharacterState unit, BasePlayerAI mind)
    {
        var fighter = fighters[unit];
        mind.aiSkillHandler.SetSkills(unit.GetSkills(),
            [.. unit.GetSkills().Select(skill => TeamFightScene.WaitFor(skill, fighter))]);
    }

    private void BeginFight()
    {
        if (this == null || isDungeonsEnd || isRunning)
            return;
        isRunning = true;
        Hud?.CloseMask();
        new SceneObject("Ink", Object).AddComponent<Ink>();
        BeginCountdown();
        if (GameLibrary.autoMode)
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
        foreach (var unit in enemy)
        {
            if (unit.GetComponent<BasePlayerAI>() is { } mind)
                mind.Enabled = true;
        }

        foreach (var fighter in hidden.ToArray())
            CallLater(() => Join(fighter), SecondsHidden);
    }

    private void Join(ArenaPlayer fighter)
    {
        if (isDungeonsEnd || !hidden.Remove(fighter) || Create(fighter) is not { } unit)
            return;
        if (fighter.groupIndx == Own)
            Enlist(unit);
    }

    private void RecordDamage(CharacterState struck, CharacterState? attacker, float damage)
    {
        if (attacker != null && fighters.TryGetValue(attacker, out var fighter))
            fighter.damage += damage;
    }

    /// <summary>By the heroes' numbers. Those who never came aren't among them.</summary>
    private JsonMap HealthOf(uint side)
    {
        var all = new JsonMap();
        foreach (var (unit, fighter) in fighters)
        {
            if (fighter.groupIndx == side)
                all[fighter.playerData.id.ToString(CultureInfo.InvariantCulture)] = !unit.IsStanding() ? 0
                    : (int)MathF.Ceiling(unit.currentHp / ToughnessOf(fighter));
        }

        return all;
    }
}

/// <summary>Over a fight beyond the chart: who against whom, and the time that is left.</summary>
public sealed class UIExpeditonPanel : Component
{
    private const int OwnLevel = 100659, TheirLevel = 100660;

    public static UIExpeditonPanel? instance;

    public Label mName, dName;
    public Sprite[] nameSprite = [];
    public BattleCDandScore ArenaCD;

    /// <summary>Covers everything until the fight begins.</summary>
    public Sprite mask;

    public void RefreshName(int lvl, string name)
    {
        var self = playerData.GetInstance().selfData;
        (mName.Text, dName.Text) = (NameOf(self.level, OwnLevel, self.playeName), NameOf(lvl, TheirLevel, name));
    }

    public void CloseMask() => mask.Object.Active = false;

    protected override void OnCreated() => instance = this;

    private static string NameOf(int level, int between, string name) =>
        level.ToString(CultureInfo.InvariantCulture) + TI18N.GetLang(between) + Label.Escape(name);
}
