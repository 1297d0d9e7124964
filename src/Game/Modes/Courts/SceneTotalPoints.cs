using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Two teams fight over a point between their towers. Who stands at it alone wins it over; while a side holds it, it scores, and
/// a hundred points win. The fallen come back. What happens at the point lies beside this file.
/// </summary>
public partial class SceneTotalPoints : HeroTeamScene
{
    private const int PointRow = 4;
    private const int ReturnSeconds = 10;

    /// <summary>Where the ropes hang that hold both sides back at first.</summary>
    private static readonly Vector3 BlueRopes = new(-17.15f, 0.462f, -7.26f), RedRopes = new(10.44f, 0, -7.51f);

    public static new SceneTotalPoints? instance;

    public SceneObject? Tower, HomeRed, HomeBlue, BlockWall, block_Red;
    public CharacterState? blue_Tower, red_Tower;

    /// <summary>The other side's heroes by their rows; null while one recovers.</summary>
    public List<CharacterState?> mEnemyHero = [];

    /// <summary>How often all of them were down at once.</summary>
    public int ememyAcedCount;

    private List<LevelConfigBase> enemyPlayerList = [], mainPlayerList = [];
    private readonly List<(LevelConfigBase Row, CharacterState Unit)> towers = [];

    /// <summary>Lays out the court by the level's rows.</summary>
    public override void CreateScenePrefab(SceneObject sceneCtrl)
    {
        Global.isFB = true;
        SortRows(RowsOf<TPLevelConfigNode>(static row => row.sceneid == GameLibrary.dungeonId));
        if (levelConfig is not [var first, ..])
        {
            GameDebug.LogError($"levelConfig table did not find id {GameLibrary.dungeonId}", DebugLevel.None);
            return;
        }

        CreatePlayer(first.modelPos, sceneCtrl);
        CreateTowns();
        enemyPlayerList = playerConfig.FindAll(static row => row.modelID != 0);
        mainPlayerList = playerConfig.FindAll(static row => row.modelID == 0);
        if (HomeBlue != null && HomeRed != null)
            CreateMap(HomeBlue.Position, HomeRed.Position);
        foreach (var place in CreateSpawn(Object))
        {
            place.OnCreatMonster += (made, _) =>
            {
                Dye(made, place.groupIndex);
                ShowOnMap(made.GetComponent<CharacterState>());
            };
        }
    }

    protected override SceneType OwnType => SceneType.TP;

    public override void InitScene()
    {
        instance = this;
        Global.isFB = true;
        ReadTask(0);
        spwanList.AddRange(Object.GetComponentsBelow<SpawnMonster>());
        foreach (var (row, tower) in towers)
        {
            InitTower(tower, row);
            ShowOnMap(tower);
        }

        CreateTeam();
        for (var i = 0; i < mCurHero.Count; i++)
        {
            PlaceReborn(mCurHero[i], i);
            ShowOnMap(mCurHero[i]);
        }

        for (var i = 0; i < enemyPlayerList.Count; i++)
            mEnemyHero.Add(CreateEnemyHero(i));
        BeginLines();
        base.InitScene();
        TellGoal();
    }

    /// <summary>All to the player's hero: those who aren't called keep their posts.</summary>
    public override void SetClump() => ForCompanions(static mind => mind.Assemble());

    public override void HeroReborn(int index)
    {
        if (!IsGameOver)
            base.HeroReborn(index);
    }

    /// <summary>All opponents were down at once.</summary>
    public override bool Condition10() => ememyAcedCount > 0;

    protected override bool ChoiceEndsAuto => false;

    protected override BasePlayerAI MindOf(CharacterState hero)
    {
        var mind = hero.Object.GetOrAddComponent<TotalFight_AI>();
        mind.heroIndex = Math.Max(0, mCurHero.IndexOf(hero));
        return mind;
    }

    protected override void OnReborn(CharacterState back) => ShowOnMap(back);

    protected override void PlaceReborn(CharacterState back, int index)
    {
        if (mainPlayerList.ElementAtOrDefault(index) is not { } row)
            return;
        (back.Object.Position, back.Object.Angles) = (row.modelPos, new Vector3(0, row.modelRot, 0));
    }

    /// <summary>The fallen return by themselves; a team that is down altogether waits for its first.</summary>
    protected override void HeroDeadHandle(CharacterState dead)
    {
        TellOf(dead);
        IconOf(dead).Alive()?.HeroDeadAutoReborn(ReturnSeconds);
        if (dead == Steered && mCurHero.FindIndex(static hero => !hero.isDie) is >= 0 and var next)
            Steer(next);
    }

    protected override void HoldClock(bool isHeld)
    {
        base.HoldClock(isHeld);
        UITowerPoint.mInstance.Alive()?.StopCD(!isHeld);
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    private static void ShowOnMap(CharacterState? unit)
    {
        if (unit != null)
            MobaMiniMap.instance.Alive()?.AddMapIconByType(unit);
    }

    private static void TellOf(CharacterState dead) =>
        SceneUIManager.instance.Alive()?.MobaKoInfo.Alive()?.KoInfosToPlay.Add(new MobaKOInfo
    {
        killDesc = Localization.Get("MobaKillCount1"), killSpName = "jisha", decedent = dead.CharData,
        killer = dead.LastAttackBy.Alive()?.CharData, ShowAid = false,
    });

    private void CreateTowns()
    {
        foreach (var row in homeConfig)
        {
            var home = CreateHome(row, Object);
            if (row.groupIndex == 1)
                HomeBlue = home;
            else
                HomeRed = home;
        }

        foreach (var row in buildingConfig)
        {
            var building = CreateBuilding(row, Object);
            if (row.type == PointRow)
                Tower = building;
            else if (building.Alive()?.GetComponent<CharacterState>() is { } unit)
                towers.Add((row, unit));
        }

        (blue_Tower, red_Tower) = (TowerOf(1), TowerOf(0));
        (BlockWall, block_Red) = (CreateRopes(BlueRopes, -180), CreateRopes(RedRopes, 0));

        CharacterState? TowerOf(int side) => towers.Find(tower => tower.Row.groupIndex == side).Unit;
    }
}
