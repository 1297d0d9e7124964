/*
 * Runs a one-against-one battle from its court to its result, in two modes that isDungeons tells
 * apart. For a level, CreateScenePrefab must run before InitScene: it raises Global.isFB, which
 * InitScene reads, and builds bases, buildings and the rival's start from rows. InitScene then
 * picks both heroes' data, sets up the towers, makes the heroes and starts the timers. A hero's
 * death goes through OnHeroDead, which scores it and starts the timer for a rebirth. A fallen camp
 * or spent time leads to ShowResult, where isOver lets the first result stand and stops rebirths.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One hero against one, as a match or as a level of the story. The court of a match stands in its scene, a level's comes from rows.</summary>
public partial class SceneMoba1 : SceneMobaBase
{
    /// <summary>
    /// The row type of a tower; a building row with another type counts as a camp.
    /// </summary>
    private const int Tower = 3;
    private const int RopesSeconds = 5, ResultAfter = 3, LongestMatch = 300;
    private const float AutoAfter = 0.2f;
    private const int Music = 1, VictorySong = 10013, DefeatSong = 10007;
    private const int BlueTower = 212000101, RedTower = 212000102, BlueCamp = 211000101, RedCamp = 211000102;
    private const string Effects = "Effect/Prefabs/Item/";

    /// <summary>Where the ropes hang that hold both heroes back at first.</summary>
    private static readonly Vector3 BlueRopes = new(-17.4f, -0.33f, -7.348f), RedRopes = new(11.5f, 0, -7.7f);

    public static new SceneMoba1? instance;

    /// <summary>Where the other side's hero begins.</summary>
    public SceneObject? enemyBornPos;

    private readonly List<(LevelConfigBase Row, CharacterState Unit)> buildings = [];

    /// <summary>The level's opponent.</summary>
    private LevelConfigBase? rival;

    /// <summary>The player's hero was the last of their side to fall.</summary>
    private bool isSetMainPlayer, isOver;

    public bool IsOver => isOver;

    /// <summary>The player's side has won.</summary>
    public bool IsWon { get; private set; }

    /// <summary>
    /// Depends on isDungeons, so InitScene must set that first. An empty first place falls back to
    /// the default hero in a level, but gives null in a match.
    /// </summary>
    private HeroData? Own => isDungeons ? Global.playHeroList[0] ?? new HeroData(GameLibrary.player) : Global.mobaMyTeam[0];

    private CharacterState? Hero => herosBlue.ElementAtOrDefault(0);

    /// <summary>Lays out the court of a level by its rows.</summary>
    public override void CreateScenePrefab(SceneObject sceneCtrl)
    {
        Global.isFB = true;
        SortRows(RowsOf<MobaLevelConfigNode>(static row => row.sceneid == GameLibrary.dungeonId));
        if (levelConfig is not [var first, ..])
        {
            GameDebug.LogError($"levelConfig table did not find id {GameLibrary.dungeonId}", DebugLevel.None);
            return;
        }

        CreatePlayer(first.modelPos, sceneCtrl).Object.Angles = new Vector3(0, first.modelRot, 0);
        // Of several rows with a model the last one counts. Without one rival stays null, and
        // ChooseHeroes turns to Global.mobaEnemyTeam instead.
        rival = playerConfig.FindLast(static row => row.modelID != 0);
        enemyBornPos = CreateEnemyPos(rival, Object);
        foreach (var row in homeConfig)
        {
            var home = CreateHome(row, Object);
            if (row.groupIndex == Blue)
                HomeBlue = home;
            else
                HomeRed = home;
        }

        foreach (var row in buildingConfig)
        {
            if (CreateBuilding(row, Object).Alive()?.GetComponent<CharacterState>() is { } unit)
                buildings.Add((row, unit));
        }

        if (HomeBlue != null && HomeRed != null)
            CreateMap(HomeBlue.Position, HomeRed.Position);
        (TowerBlue, TowerRed) = (Find(true, Blue), Find(true, Red));
        (CampBlue, CampRed) = (Find(false, Blue), Find(false, Red));
        // Each side's company marches on the other side's camp, so the camps must be found before
        // this. Without that camp the way is empty.
        foreach (var place in CreateSpawn(Object))
            place.autos = (place.groupIndex == Blue ? CampRed : CampBlue) is { } goal ? [goal.Object] : [];

        // Reads as (type == Tower) == isTower: type 3 is found with true, other types with false.
        // The first match counts; without one the default tuple gives a null unit.
        CharacterState? Find(bool isTower, uint side) =>
            buildings.Find(building => building.Row.type == Tower == isTower && building.Row.groupIndex == side).Unit;
    }

    public override void InitScene()
    {
        instance = this;
        isDungeons = Global.isFB;
        if (isDungeons)
            ReadTask(0);
        else
            sceneType = SceneType.MB1;
        // The order matters: ChooseHeroes sets matchingLevel, which InitTowers gives to the
        // buildings of a match, and the hero data that CreateHero and CreateRival read.
        ChooseHeroes();
        InitTowers();
        CreateHero();
        CreateRival();
        foreach (var place in Object.GetComponentsBelow<SpawnMonster>())
        {
            spwanList.Add(place);
            place.OnCreatMonster += (made, _) => Welcome(made, place.groupIndex);
        }

        (BlockBlue, BlockRed) = (CreateRopes(BlueRopes, -180), CreateRopes(RedRopes, 0));
        CDTimer.GetInstance().AddCD(RopesSeconds, (_, _) => LowerRopes(BlockBlue, BlockRed));
        if (!isDungeons)
            CDTimer.GetInstance().AddCD(LongestMatch, (_, _) => EndInTime());
        PrepareRecall();
        base.InitScene();
        if (isDungeons)
            TellGoal();
    }

    /// <summary>The player's hero comes back.</summary>
    public override void HeroReborn(int index)
    {
        // The fight may have ended while the hero lay dead; then nobody comes back.
        if (isOver)
            return;
        CreateHero();
        // The player's side has one entry here, so 0 is the only index that fits. CreateHero has
        // just replaced herosBlue, so Hero below is the new unit, not the fallen one.
        herosDataBlue[index].mobaMoraleReset();
        Hero!.InitMaxHp();
        if (!isSetMainPlayer)
            return;
        isSetMainPlayer = false;
        SceneUIManager.instance.Alive()?.pnReborn.Alive()?.HideRevornCD();
        CDTimer.GetInstance().AddCD(AutoAfter, (_, _) => CharacterManager.GetOrCreate().SwitchAutoMode(GameLibrary.autoMode));
    }

    /// <summary>Nobody waits for ever: whose buildings have lost less has won the match.</summary>
    private void EndInTime()
    {
        // The timer can outlast the scene, hence the check. A fallen or missing building counts 0,
        // and a tie is lost: blue with 0 + 0.75 against red with 0.25 + 0.5 isn't greater, so the
        // player loses.
        if (this != null)
            ShowResult(LeftOf(TowerBlue) + LeftOf(CampBlue) > LeftOf(TowerRed) + LeftOf(CampRed));

        static float LeftOf(CharacterState? building) => building == null || building.isDie ? 0 : building.hpPercent;
    }

    /// <summary>A level ends with its time.</summary>
    public override void Timing()
    {
        base.Timing();
        // This stays true once the time is up; further calls do no harm, as ShowResult ignores all
        // but the first.
        if (isDungeons && currntTime >= GameLibrary.endTime)
            ShowResult(false);
    }

    protected override void OnCreated()
    {
        // The screen asks for it before the battle begins.
        if (!Global.isFB)
            sceneType = SceneType.MB1;
        base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        // Another scene may have put itself here already, and its entry must stay.
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    /// <summary>The small map shows what lies in this circle.</summary>
    private void CreateMap(Vector3 one, Vector3 other)
    {
        const float edge = 4;
        var place = World.Find("Map").Alive() ?? CreateGO("Map", Vector3.Zero, 0, Object);
        place.Position = (one + other) / 2;
        // The circle reaches from the middle to both bases and 4 beyond: bases 30 apart give a
        // radius of 15 + 4 = 19.
        var map = place.GetOrAddComponent<SphereCollider>();
        (map.Radius, map.IsTrigger) = (Vector3.Distance(one, other) / 2 + edge, true);
    }

    private void ChooseHeroes()
    {
        if (Own is not { } own)
            return;
        (own.groupIndex, own.state, own.memberId) = (Blue, Modestatus.Player, 0);
        own.fakeMobaPlayerName = playerData.GetInstance().selfData.playeName;
        (matchingLevel, matchingCombat) = (own.lvl, own.fc);
        herosDataBlue = [own];
        // A level's row goes before the opponent of a match. The row's level is used twice: as a
        // whole number for the constructor, and unchanged as lvlRate.
        var other = rival is { } row
            ? new MonsterData(row.modelID, (int)row.modellvl) { lvlRate = row.modellvl } : Global.mobaEnemyTeam[0];
        if (other is null)
            return;
        (other.groupIndex, other.state, other.memberId) = (Red, Modestatus.NpcPlayer, 0);
        // The match handler writes an empty name when the server sends none, and a level's
        // opponent has no name from its row; a random one fills the gap.
        if (string.IsNullOrEmpty(other.fakeMobaPlayerName))
            other.fakeMobaPlayerName = UICreateRole.GetRandomName();
        herosDataRed = [other];
    }

    private void InitTowers()
    {
        foreach (var (row, unit) in buildings)
            InitTower(unit, row);
        if (!isDungeons)
        {
            // Buildings of a match take the level of the player's hero on both sides, so neither
            // has an advantage by level. The new data takes over the unit's present fight. All
            // four buildings must stand in the scene, as each is read without a check.
            foreach (var (unit, id, side) in (ReadOnlySpan<(CharacterState?, int, uint)>)
                [(TowerBlue, BlueTower, Blue), (TowerRed, RedTower, Red), (CampBlue, BlueCamp, Blue), (CampRed, RedCamp, Red)])
                InitTowerInfo(unit!, new MonsterData(id, matchingLevel) { groupIndex = side, fight = unit!.fight });
        }

        foreach (var unit in (CharacterState?[])[TowerBlue, TowerRed, CampBlue, CampRed])
            AddTower(unit);
        Guard(CampBlue, TowerBlue);
        Guard(CampRed, TowerRed);
        if (TowerRed == null || CampRed == null || CampBlue == null)
            return;
        (TowerRed.priority, CampRed.priority) = (MobaAIPlayerPriority.TowerLow, MobaAIPlayerPriority.CampLow);
        // Only the camps decide: a tower's fall ends nothing. Where one of the units checked above
        // is missing, neither handler is set and the battle is left to its time limit.
        CampRed.OnDead += _ => ShowResult(true);
        CampBlue.OnDead += _ => ShowResult(false);
    }

    /// <summary>
    /// Serves both the start and each rebirth. The lists are replaced rather than added to, so the
    /// fallen hero drops out and Hero finds the new one.
    /// </summary>
    private void CreateHero()
    {
        if (herosDataBlue is not [HeroData data, ..] || CreateMainHero(data, null, true) is not { } hero)
            return;
        if (matesPos is [var start, ..])
            (hero.Object.Position, hero.Object.Angles) = (start.Position, start.Angles);
        (hero.IsPlayer, hero.priority) = (true, MobaAIPlayerPriority.FriendHeroHigh);
        players = [hero];
        herosBlue = [hero];
        PrepareHero(hero);
        Watch(hero);
    }

    private void CreateRival()
    {
        // Called again after each death of the rival. Without a start or data no opponent appears.
        if (enemyBornPos == null || herosDataRed is not [var data, ..] || CreateBattleHero(data, enemyBornPos) is not { } hero)
            return;
        hero.priority = MobaAIPlayerPriority.FriendHeroLow;
        AddHeroAIBySceneType(hero);
        herosRed = [hero];
        PrepareHero(hero);
        Watch(hero);
    }

    /// <summary>
    /// The handlers belong to one unit, so each newly made hero has to pass through here; otherwise
    /// its death would bring no score and no rebirth.
    /// </summary>
    private void Watch(CharacterState hero)
    {
        hero.OnDead += OnHeroDead;
        hero.OnDead += ChangeMorale;
    }

    private void OnHeroDead(CharacterState dead)
    {
        var isOwn = dead.groupIndex == Blue;
        HandleKillInfo(dead);
        // A death counts for the other side; allHeroDeadCount takes in only the player's own
        // losses.
        if (isOwn)
            (ScoreRed, allHeroDeadCount) = (ScoreRed + 1, allHeroDeadCount + 1);
        else
            ScoreBlue++;
        RefreshInfo();
        CDTimer.GetInstance().AddCD(RebornCD, (_, _) =>
        {
            // By the time this runs the scene may be gone or the battle decided.
            if (this == null || isOver)
                return;
            if (isOwn)
                HeroReborn(0);
            else
                CreateRival();
        });
        if (!isOwn)
            return;
        // HeroReborn reads this when the timer above runs out, to hide the countdown and set the
        // auto mode again.
        isSetMainPlayer = true;
        SceneUIManager.instance.Alive()?.pnReborn.Alive()?.ShowRebornCD(RebornCD);
        if (ThirdCamera.instance.Alive() is { } camera)
            camera._MainPlayer = null;
    }

    /// <summary>The company wears its side's colour, and its end counts a little.</summary>
    private void Welcome(SceneObject made, uint side)
    {
        Dye(made, side);
        var unit = made.GetComponent<CharacterState>()!;
        unit.priority = MobaAIPlayerPriority.Monster;
        // Unlike a hero, this unit doesn't go through Watch: its death changes morale, but adds no
        // score and starts no rebirth.
        unit.OnDead += ChangeMorale;
        MobaMiniMap.instance.Alive()?.AddMapIconByType(unit);
    }

    private void PrepareRecall()
    {
        if (FightTouch._instance.Alive() is not { } controls || HomeBlue == null)
            return;
        controls.TpPosition = HomeBlue.Position;
        (controls.tpEffect1, controls.tpEffect2) = (Make("HuiCheng_01"), Make("HuiCheng_02"));

        SceneObject? Make(string name)
        {
            var effect = Resource.CreatPrefabs(name, Object, Vector3.Zero, Effects);
            // Made ahead and kept hidden, ready for the recall controls to use.
            if (effect != null)
                effect.Active = false;
            return effect;
        }
    }

    /// <summary>A base has fallen: the camera looks at it.</summary>
    private void ShowResult(bool isWon)
    {
        // A camp's fall and the time limit can both arrive here. Whichever comes first decides,
        // and a later call can't turn a victory into a defeat.
        if (isOver)
            return;
        (isOver, IsWon) = (true, isWon);
        OverResult();
        // The losing side's camp is shown even when time decided and it still stands.
        if (ThirdCamera.instance.Alive() is { } camera && (isWon ? CampRed : CampBlue) is { } fallen)
            camera._MainPlayer = fallen.Object;
        // A match waits 3 seconds before its result page; a level is closed at once, by one way
        // when won and another when lost.
        if (!isDungeons)
            CallLater(() => ShowMatchResult(isWon), ResultAfter);
        else if (isWon)
            DungeonOverHandle(null);
        else
            WinCondition(false, false);
        DisableComponents();
    }

    /// <summary>The server hears of it before the player decides where to go.</summary>
    private static void ShowMatchResult(bool isWon)
    {
        // The server is told 1 for a victory and 2 for a defeat; offline nothing is sent, but the
        // page still opens.
        if (GameLibrary.isNetworkVersion)
            ClientSendDataMgr.GetSingle().GetMobaSend().SendMobaResult(isWon ? 1 : 2);
        GameLibrary.isMobaFinish = true;
        SceneUIManager.instance.Alive()?.HideUI();
        CityWays.Open(UIPanelID.UITheBattlePanel, true, isWon);
        AudioController.Instance.PlayMusic(isWon ? VictorySong : DefeatSong, Music, null, null, false);
    }
}
