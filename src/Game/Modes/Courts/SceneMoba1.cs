/*
 * Runs a duel in two forms, told apart by isDungeons. For a level, CreateScenePrefab has to come
 * before InitScene, as it sets Global.isFB and puts up the buildings and start places which
 * InitScene then uses. InitScene chooses the heroes' data first, because a match's towers take
 * their level from it, then readies the towers and creates both heroes. The fall of either camp
 * decides the duel, and a level is also lost when its time is up.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// One hero against one, as a match or as a level of the story. The court of a match stands in its scene, a level's comes from
/// rows.
/// </summary>
public partial class SceneMoba1 : SceneMobaBase
{
    private const int BlueTower = 212000101, RedTower = 212000102, BlueCamp = 211000101, RedCamp = 211000102;

    /// <summary>Where the ropes hang that hold both heroes back at first.</summary>
    private static readonly Vector3 BlueRopes = new(-17.4f, -0.33f, -7.348f), RedRopes = new(11.5f, 0, -7.7f);

    public static new SceneMoba1? instance;

    /// <summary>Where the other side's hero begins.</summary>
    public SceneObject? enemyBornPos;

    /// <summary>
    /// Filled by CreateScenePrefab and read again by InitTowers, which needs each unit's row.
    /// </summary>
    private readonly List<(LevelConfigBase Row, CharacterState Unit)> buildings = [];

    /// <summary>The level's opponent.</summary>
    private LevelConfigBase? rival;

    /// <summary>
    /// A level falls back on the player's own character if the first slot is empty. A match has no
    /// such fallback, so this can be null.
    /// </summary>
    private HeroData? Own => isDungeons ? Global.playHeroList[0] ?? new HeroData(GameLibrary.player) : Global.mobaMyTeam[0];

    /// <summary>Lays out the court of a level by its rows.</summary>
    public override void CreateScenePrefab(SceneObject sceneCtrl)
    {
        // OwnType and InitScene both read this flag to tell a level from a match.
        Global.isFB = true;
        SortRows(RowsOf<MobaLevelConfigNode>(static row => row.sceneid == GameLibrary.dungeonId));
        // Without rows nothing is put up, and rival stays as it was.
        if (levelConfig is not [var first, ..])
        {
            GameDebug.LogError($"levelConfig table did not find id {GameLibrary.dungeonId}", DebugLevel.None);
            return;
        }

        CreatePlayer(first.modelPos, sceneCtrl).Object.Angles = new Vector3(0, first.modelRot, 0);
        // The last row with a model wins; ChooseHeroes later makes the opponent from it.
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
        // Each side's company walks to the other side's camp, so the camps have to be found before
        // this. Without that camp the route is empty.
        foreach (var place in CreateSpawn(Object))
            place.autos = (place.groupIndex == Blue ? CampRed : CampBlue) is { } goal ? [goal.Object] : [];

        // The comparison reads as (type == Tower) == isTower, so false finds the first building of
        // that side that is no tower. Without a match the list gives an empty pair, whose Unit is
        // null.
        CharacterState? Find(bool isTower, uint side) =>
            buildings.Find(building => building.Row.type == Tower == isTower && building.Row.groupIndex == side).Unit;
    }

    protected override SceneType OwnType => Global.isFB ? SceneType.Dungeons_MB1 : SceneType.MB1;

    public override void InitScene()
    {
        instance = this;
        isDungeons = Global.isFB;
        if (isDungeons)
            ReadTask(0);
        // InitTowers reads matchingLevel and both hero methods read the data lists, so this has to
        // come first.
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
        base.InitScene();
    }

    /// <summary>A level ends with its time.</summary>
    public override void Timing()
    {
        base.Timing();
        // Reaching endTime exactly already counts as a defeat; a match is not ended here.
        if (isDungeons && currntTime >= GameLibrary.endTime)
            ShowResult(false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!isDungeons)
            return;
        LookForLead();
        KeepPace(herosBlue.OfType<CharacterState>());
    }

    protected override void OnDestroyed()
    {
        // Another scene may have taken the place by now, and its entry must stay.
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    private void ChooseHeroes()
    {
        // Without own data neither list is set here, nor the level for the towers.
        if (Own is not { } own)
            return;
        (own.groupIndex, own.state, own.memberId) = (Blue, Modestatus.Player, 0);
        own.fakeMobaPlayerName = playerData.GetInstance().selfData.playeName;
        (matchingLevel, matchingCombat) = (own.lvl, own.fc);
        herosDataBlue = [own];
        // A level's opponent is made from its row, a match's comes from the enemy team. The cast
        // cuts off any fraction of the level, while lvlRate takes the row's value uncast.
        var other = rival is { } row
            ? new MonsterData(row.modelID, (int)row.modellvl) { lvlRate = row.modellvl } : Global.mobaEnemyTeam[0];
        if (other is null)
            return;
        (other.groupIndex, other.state, other.memberId) = (Red, Modestatus.NpcPlayer, 0);
        if (string.IsNullOrEmpty(other.fakeMobaPlayerName))
            other.fakeMobaPlayerName = UICreateRole.GetRandomName();
        herosDataRed = [other];
    }

    private void InitTowers()
    {
        foreach (var (row, unit) in buildings)
            InitTower(unit, row);
        // A match has no rows, so its buildings get fixed ids, the level of the player's hero and
        // the fight value they already carry. All four have to be in place.
        if (!isDungeons)
        {
            foreach (var (unit, id, side) in (ReadOnlySpan<(CharacterState?, int, uint)>)
                [(TowerBlue, BlueTower, Blue), (TowerRed, RedTower, Red), (CampBlue, BlueCamp, Blue), (CampRed, RedCamp, Red)])
                InitTowerInfo(unit!, new MonsterData(id, matchingLevel) { groupIndex = side, fight = unit!.fight });
        }

        foreach (var unit in (CharacterState?[])[TowerBlue, TowerRed, CampBlue, CampRed])
            AddTower(unit);
        Guard(CampBlue, TowerBlue);
        Guard(CampRed, TowerRed);
        // The blue tower is not needed for what follows, but without the other three no camp's
        // fall is tied to a result.
        if (TowerRed == null || CampRed == null || CampBlue == null)
            return;
        (TowerRed.priority, CampRed.priority) = (MobaAIPlayerPriority.TowerLow, MobaAIPlayerPriority.CampLow);
        if (isDungeons)
        {
            CallLater(PutStack, FirstStack);
            // PutStack asks Besieged, which names the camp once the tower is dead. So the crates
            // move on to the base without waiting for the timer.
            TowerRed.OnDead += _ => PutStack();
        }

        CampRed.OnDead += _ => ShowResult(true);
        CampBlue.OnDead += _ => ShowResult(false);
    }

    /// <summary>
    /// Only the group is read from data; the hero itself is made from the lists that ChooseHeroes
    /// filled.
    /// </summary>
    protected override CharacterState? CreateHero(CharacterData data) => data.groupIndex == Blue ? CreateHero() : CreateRival();

    private CharacterState? CreateHero()
    {
        if (herosDataBlue is not [HeroData data, ..] || CreateMainHero(data, null, true) is not { } hero)
            return null;
        // Without a start place the hero stays where CreateMainHero put it.
        if (matesPos is [var start, ..])
            (hero.Object.Position, hero.Object.Angles) = (start.Position, start.Angles);
        (hero.IsPlayer, hero.priority) = (true, MobaAIPlayerPriority.FriendHeroHigh);
        // The lists are replaced, not added to, so a hero created again does not stand beside its
        // former self.
        players = [hero];
        herosBlue = [hero];
        PrepareHero(hero);
        return hero;
    }

    private CharacterState? CreateRival()
    {
        // The rival needs both its start place and its data; if either is missing, herosRed is
        // left untouched.
        if (enemyBornPos == null || herosDataRed is not [var data, ..] || CreateBattleHero(data, enemyBornPos) is not { } hero)
            return null;
        hero.priority = MobaAIPlayerPriority.FriendHeroLow;
        AddHeroAIBySceneType(hero);
        herosRed = [hero];
        PrepareHero(hero);
        return hero;
    }
}
