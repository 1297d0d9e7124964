using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The fight of a team of players with its guest. One hero of each is on the field. What the others do to the guest comes from
/// the server, which also says when it is over.
/// </summary>
public sealed class SceneTeamBoss : GuestScene
{
    private const long FromBehind = 306000015;
    private const int UsualSeconds = 180;
    private const float SlowMotion = 0.3f, BetweenReliefs = 8;

    /// <summary>Seconds between two reports.</summary>
    public static float TimeScale = 1;

    public static new SceneTeamBoss? instance;

    /// <summary>The hero who fights for the player; 0 when none can any more.</summary>
    [NotContent] public long nowheroid;

    /// <summary>What the player's heroes did since the last report.</summary>
    private readonly Dictionary<long, int> AllDamageDic = [];

    private readonly List<TeamMate> mates = [];
    private (Vector3 Place, float Turn)[] places = [];
    private float Timer, relieved = float.MinValue;

    /// <summary>Who fights for the others, a hero for each.</summary>
    public IEnumerable<CharacterState> Others => mates.Select(static mate => mate.Unit).OfType<CharacterState>();

    /// <summary>It pays to change heroes again.</summary>
    public bool IsReliefDue => Time.Seconds >= relieved + BetweenReliefs;

    private static TeamBossManager.TeamBossData State => TeamBossManager.Single().TeamBossdata;

    protected override DungeonHeroFightType FightType => DungeonHeroFightType.Single;

    /// <summary>Here whoever takes over brings the opening along, again and again.</summary>
    public override float WorthOf(CharacterState struck, CharacterState? attacker, SkillNode blow) => 1;

    protected override bool IsCheeredOn => true;

    /// <summary>Who has fallen rests: the next hero is there already.</summary>
    protected override float SecondsUntilReturn => 0;

    /// <summary>The clock begins with the fight.</summary>
    public override void StartCD() { }

    protected override SceneType OwnType => SceneType.TeamBoss;

    public override void InitScene()
    {
        instance = this;
        var level = TeamBossMgr.currentData?.sceneNode ?? Tables.Row<SceneNode>(GameLibrary.dungeonId);
        var rows = Tables.Rows<teamBossscenesNode>().Where(row => row.sence == level?.SceneId).ToArray();
        places = [.. rows.Where(static row => row.ishero != 0).Select(static row => (row.modelPos, row.rotation))];
        CreateTeam(places);
        base.InitScene();
        foreach (var row in rows.Where(static row => row.ishero == 0))
            Invite(row.modelPos, static place =>
                place.PropCreatMonster((int)State.bossid, State.bosslv, 1, 1, (long)State.bossmaxhp, (long)State.bosscurhp, ""));
        Refresh();
        Control.ShowGUI(UIPanelID.EmptyPanel);
        CreateOhterHeros();
        SecondsLeft = level?.time_limit is > 0 and var limit ? (int)limit : UsualSeconds;
        BeginCountdown();
        SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.StartGamePrompt((int)sceneType);
        TellHero(mCurHero is [var first, ..] ? first.heroId : 0);
        if (GameLibrary.autoMode)
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
    }

    /// <summary>The server tells what this one does to the guest: they fight for somebody else.</summary>
    public override bool IsToldByServer(CharacterState struck, CharacterState attacker) =>
        struck == bossCs && (attacker.Master.Alive() ?? attacker) is { IsPlayer: false, playerId: > 0 };

    /// <summary>Whoever takes over comes from behind, if it has been a while: the guest was looking at somebody else.</summary>
    public override void ChangeControllerPlayer(int index, bool isControl)
    {
        var before = CharacterManager.Steered;
        base.ChangeControllerPlayer(index, isControl);
        if (before.IsStanding() && CharacterManager.Steered is { } fresh && fresh != before
            && bossCs.Alive() is { isDie: false } guest && IsReliefDue)
        {
            relieved = Time.Seconds;
            guest.AddStatesOf(FromBehind, fresh);
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("FreshLegs"));
        }

        if (Steered is { isDie: false } hero && hero.heroId != nowheroid)
            TellHero(hero.heroId);
    }

    /// <summary>The server has told how the guest is.</summary>
    public void Refresh() => Lower(State.bosscurhp);

    /// <summary>Somebody of the others had to go.</summary>
    public void SomeOneExit() => mates.Find(static mate => mate.Player == TeamBossManager.Single().playerexitid)?.Leave();

    /// <summary>The server says that it is over.</summary>
    public void BossEndNotify()
    {
        if (isDungeonsEnd)
            return;
        if (!TeamBossManager.Single().IsWin)
        {
            Stop(false); // the result is there already
            return;
        }

        if (bossCs.IsStanding())
            bossCs.HandleDieLogic(null, false);
        Time.Factor = SlowMotion;
        CallLater(Show, 1);
    }

    /// <summary>With a server only the player's own wish ends it here: the others go on without them.</summary>
    public override void WinCondition(bool isWin, bool isBackMajor)
    {
        if (isDungeonsEnd || GameLibrary.isNetworkVersion && !isBackMajor)
            return;
        Stop(isWin);
        if (isBackMajor)
            GoHome();
    }

    /// <summary>Nobody stands any more: the player looks on.</summary>
    protected override void HeroDeadHandle(CharacterState dead)
    {
        base.HeroDeadHandle(dead);
        if (GetMCurHeroNotDieCount() > 0 || isDungeonsEnd)
            return;
        TellHero(0);
        LookOn();
    }

    protected override void RecordDamage(CharacterState cs, CharacterState? attackCs, float damage)
    {
        base.RecordDamage(cs, attackCs, damage);
        if (cs != bossCs)
            return;
        var hero = attackCs.Alive() is { heroId: > 0 and var id } ? id : nowheroid;
        AllDamageDic[hero] = AllDamageDic.GetValueOrDefault(hero) + (int)damage;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Timer -= Time.Delta;
        if (Timer <= 0 && AllDamageDic.Count > 0 && !isDungeonsEnd)
            SendHarm();
    }

    protected override void OnDestroyed()
    {
        Time.Factor = 1;
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    private static void Send(uint report, JsonMap values)
    {
        if (GameLibrary.isNetworkVersion)
            MessageController.Instance.Send(report, values, C2SMessageType.Active);
    }

    private void TellHero(long hero)
    {
        nowheroid = hero;
        Send(MessageID.team_change_hero_report, new JsonMap { ["heroid"] = hero });
    }

    private void SendHarm()
    {
        Send(MessageID.team_member_damage_report, new JsonMap
        {
            ["damagelist"] = AllDamageDic.Select(static hero =>
                (object)new JsonMap { ["heroid"] = hero.Key, ["damage"] = hero.Value }).ToArray(),
        });
        AllDamageDic.Clear();
        Timer = TimeScale;
    }

    /// <summary>The others come, each with their first hero.</summary>
    private void CreateOhterHeros()
    {
        var all = TeamBossManager.Single().otherheroattr;
        for (var row = 0; row < all.GetLength(0); row++)
        {
            var heroes = Enumerable.Range(0, all.GetLength(1)).Select(column => all[row, column]).OfType<HeroData>().ToArray();
            if (heroes.Length == 0)
                continue;
            var mate = new TeamMate(heroes, SceneUIManager.instance.Alive()?.AddTeamMate(heroes[0]));
            mates.Add(mate);
            Send(mate, places.ElementAtOrDefault(mates.Count));
        }
    }

    /// <summary>Somebody's next hero takes the field. When the last one has fallen, the first is back on their feet.</summary>
    private void Send(TeamMate mate, (Vector3 Place, float Turn) at)
    {
        var hero = mate.Next();
        (hero.state, hero.groupIndex) = (Modestatus.NpcPlayer, CharacterManager.playerGroupIndex);
        if (CreateBattleHero(hero, CharacterManager.GetOrCreate().Object) is not { } unit)
            return;
        (unit.heroId, unit.playerId, unit.IsPlayer, mate.Unit) = (hero.id, hero.playerId, false, unit);
        unit.AddHpBar(false);
        (unit.Object.Position, unit.Object.Angles) = (at.Place, new Vector3(0, at.Turn, 0));
        unit.pm!.isAutoMode = true;
        var mind = unit.Object.GetOrAddComponent<Player_WorldBossAI>();
        mind.SetMainPlayerAutoFight(true);
        mind.Enabled = true;
        unit.OnDead += dead =>
        {
            if (isDungeonsEnd || mate.HasLeft)
                return;
            Send(mate, (dead.Object.Position, dead.Object.Angles.Y));
            if (GetMCurHeroNotDieCount() == 0)
                LookOn();
        };
    }

    private void LookOn()
    {
        if (ThirdCamera.instance.Alive() is { } camera && Others.FirstOrDefault(static unit => !unit.isDie) is { } other)
            camera._MainPlayer = other.Object;
    }

    private void Show()
    {
        Time.Factor = 1;
        Stop(true);
        CityWays.OpenBeside(UIPanelID.SocietyBossResultPanel, damageList, mCurHero, BossResultType.Team);
    }

    /// <summary>Somebody else's part in the fight.</summary>
    private sealed class TeamMate(HeroData[] heroes, SceneObject? icon)
    {
        private int next;

        public long Player => heroes[0].playerId;

        /// <summary>Their hero on the field.</summary>
        public CharacterState? Unit { get; set; }

        public bool HasLeft { get; private set; }

        public HeroData Next() => heroes[next++ % heroes.Length];

        public void Leave()
        {
            HasLeft = true;
            if (icon.Alive()?.Find("mask") is { } mask)
                mask.Active = true;
            Unit.Alive()?.HandleDieLogic(null, false);
        }
    }
}
