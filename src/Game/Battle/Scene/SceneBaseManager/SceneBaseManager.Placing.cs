/*
 * Builds a battle level from table rows. CreateScenePrefab picks the rows of the current dungeon,
 * takes the player's start and way points from the first, and then lets each row put up its wall
 * or boss entrance. Guarded walls and boss entrances look up a second table by airWallID for the
 * monsters that belong to them, and each becomes a SpawnMonster place whose model is loaded into
 * enemyModel ahead of time. Traps come last, from a table of their own. Missing rows or prefabs
 * are mostly passed over, so a gap in the tables leaves something out of the level and doesn't
 * stop the rest.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Lays out a level from its rows: where the player begins, walls and who stands behind them, the boss's entrance, traps.
public partial class SceneBaseManager
{
    private const string Controllers = "Prefab/SceneCtrls/";
    internal const string Entrances = "Effect/Prefabs/Monster/Boss/";
    private const string TrapLooks = "Effect/scene_effect/";

    /// <summary>Kinds of rows that close a level's sections.</summary>
    private const int GuardedWall = 1, BossEntrance = 2, PlainWall = 3;

    /// <summary>The first wall; some guests flee to it.</summary>
    public SceneObject? airWallPos;
    /// <summary>
    /// Replaced as a whole by CreateScenePrefab; it stays as it was if that returns before reading
    /// the table.
    /// </summary>
    public List<LevelConfigNode> curlevelConfig = [];

    /// <summary>Makes the battle's own objects below the scene's controller.</summary>
    public virtual void CreateScenePrefab(SceneObject sceneCtrl)
    {
        if (sceneCtrl == null || GameLibrary.dungeonId > LevelNumbers.Guests)
            return;
        Global.isFB = true;
        // One row stands for one section, so a level with three walls has three rows.
        curlevelConfig = RowsOf<LevelConfigNode>(static row => row.levelID == GameLibrary.dungeonId);
        if (curlevelConfig is not [var first, ..])
        {
            GameDebug.LogError($"levelConfig table did not find id {GameLibrary.dungeonId}", DebugLevel.None);
            return;
        }

        // Start, way points and cart are read from the first row alone; what later rows say about
        // them is ignored.
        var hub = CreatePlayer(first.playerPos, sceneCtrl);
        hub.Object.Angles = new Vector3(0, first.playerRot, 0);
        hub.autos = CreateAutoPoint(first.playerWayPointPos, hub.Object);
        if (Kind.WaitsForCart || LevelNumbers.IsFirstNight(GameLibrary.dungeonId))
            CreateNPC(first, sceneCtrl);
        foreach (var row in curlevelConfig)
            CreateAirWall(row, sceneCtrl);
        CreateSceneTrap();
    }

    public static SceneObject CreateGO(string name, Vector3 pos, float rot, SceneObject? parent) =>
        new(name, parent) { LocalPosition = pos, LocalAngles = new Vector3(0, rot, 0) };

    public static CharacterManager CreatePlayer(Vector3 pos, SceneObject? parent) =>
        CreateGO("Character", pos, 0, parent).AddComponent<CharacterManager>();

    /// <summary>
    /// Points are placed relative to their parent and keep the order of the row; null gives an
    /// empty array.
    /// </summary>
    public static SceneObject[] CreateAutoPoint(Vector3[]? pos, SceneObject parent) => Array.ConvertAll(pos ?? [], place =>
    {
        var point = CreateGO("AutoPoint", place, 0, parent);
        point.Tag = "AutoPoint";
        return point;
    });

    /// <summary>Where the escorted cart begins, and its way.</summary>
    public static void CreateNPC(LevelConfigNode config, SceneObject parent) =>
        CreateAutoPoint(config.npcWayPointPos, CreateGO("BullockCarts", config.npcStarPointPos, 0, parent));

    /// <summary>A place from which monsters come.</summary>
    public SceneObject CreateSpawn(Vector3 pos, float rot, int id, float lvl, int dis, int dialog, SceneObject parent, string name,
        float startTime, float intervals)
    {
        var place = CreateGO(name, pos, rot, parent);
        // The level is kept twice: 12.7 stays 12.7 in lvlRate, while monsterLevel is cut to 12.
        var spawn = place.AddComponent<SpawnMonster>();
        (spawn.spawnDialogid, spawn.spawnQueue, spawn.distance) = (dialog, id, dis);
        (spawn.lvlRate, spawn.monsterLevel) = (lvl, (int)lvl);
        (spawn.spawnTimer, spawn.interval) = (startTime, intervals);
        ResModelAndEffect(id);
        return place;
    }

    /// <summary>Loads a monster's model and arrival ahead.</summary>
    public void ResModelAndEffect(int id)
    {
        // A monster without a row or a model node loads nothing, but its place has been made all
        // the same.
        if (Tables.Row<MonsterAttrNode>(id) is not { modelNode: { } model } row)
            return;
        Keep(row.icon_name, model.respath);
        Keep(row.effect_sign, "Effect/Prefabs/monster/" + row.effect_sign);

        void Keep(string? name, string path)
        {
            // The first template under a name stays. Checking the key first spares a second load
            // when many places share a monster, and keeps Add from throwing on a duplicate.
            if (!string.IsNullOrEmpty(name) && !enemyModel.ContainsKey(name) && Resources.Exists(path)
                && ResourceManager.Instance.LoadPrefab(path) is { } template)
                enemyModel.Add(name, template);
        }
    }

    /// <summary>
    /// Gives a new list on each call, empty when the table has no rows, so callers needn't check
    /// for null.
    /// </summary>
    protected static List<T> RowsOf<T>(Func<T, bool> isWanted) where T : QvDataNodeBase, new() =>
        QvDataNodeTable<T>.GetSingleton().DataNodeList is { } rows ? [.. rows.Values.Where(isWanted)] : [];

    /// <summary>Lays down what closes a section. A scripted level has its own.</summary>
    protected void CreateAirWall(LevelConfigNode row, SceneObject parent)
    {
        if (m_MapEditorMode)
            return;
        switch (row.airWallType)
        {
            case GuardedWall:
                var wall = MakeWall("AirWall", Controllers, row, parent);
                SetSize(wall, row);
                // The first match wins, as later walls find the field filled. In a fight guide the
                // boss entrance takes this role instead.
                if (!Global.isFightGuide && airWallPos == null)
                    airWallPos = wall;
                CreatSpawnMonster(row.airWallID, wall);
                break;
            case BossEntrance:
                var entrance = MakeWall("BossChuChangCollider", Entrances, row, parent);
                bossChuChang = entrance.GetComponent<BossChuChang>();
                // The boss hangs on this component: an entrance without it gets no boss place.
                if (bossChuChang != null)
                    (bossChuChang.bossobj, bossChuChang.isWarning) = (CreateBoss(row.airWallID, parent), true);
                if (Global.isFightGuide && airWallPos == null)
                    airWallPos = entrance;
                break;
            case PlainWall:
                // Neither sized by SetSize nor given monsters.
                MakeWall("AirWall", Controllers, row, parent);
                break;
        }
    }

    private static SceneObject MakeWall(string name, string path, LevelConfigNode row, SceneObject parent)
    {
        // Without a prefab a bare object takes its place, so what belongs below the wall still has
        // a parent.
        var wall = Resource.CreatPrefabs(name, parent, row.airWallPos, path) ?? CreateGO(name, row.airWallPos, 0, parent);
        wall.LocalScale = Vector3.One;
        // The row's size goes to this child alone. The wall itself keeps scale one, or the spawn
        // places below it would be moved and stretched too.
        if (wall.Find("AirWall2") is { } seen)
            seen.LocalScale = row.airWallSize;
        wall.LocalAngles = new Vector3(0, row.airWallRot, 0);
        return wall;
    }

    private void SetSize(SceneObject wall, LevelConfigNode row)
    {
        // With a cart the wall is hidden and blocks no path, but it must have a collider, which is
        // then sized below as a trigger.
        if (Kind.WaitsForCart)
        {
            if (wall.Find("AirWall2/Animation") is { } seen)
                seen.Active = false;
            wall.GetOrAddComponent<BoxCollider>();
        }

        if (wall.GetComponent<BoxCollider>() is { } body)
            (body.Size, body.IsTrigger) = (row.colliderSize, true);
        // The trigger holds nobody up; the obstacle is what closes the way for navigation.
        if (wall.GetComponent<NavigationObstacle>() is { } obstacle)
            (obstacle.Size, obstacle.Enabled) = (row.colliderSize, !Kind.WaitsForCart);
    }

    private void CreatSpawnMonster(int airWallID, SceneObject wall)
    {
        if (airWallID == 0 || m_MapEditorMode)
            return;
        foreach (var row in GuestsOf(airWallID))
            CreateSpawn(row, wall, "Spawn");
        // Comes after the loop, when the spawn places already exist below the wall.
        if (!Kind.WaitsForCart && wall.GetComponent<EffectBlock>() is { } block)
            block.LoadSpawnMonster();
    }

    private SceneObject? CreateBoss(int airWallID, SceneObject parent)
    {
        // The last row counts: of three rows for this ID, the third is the boss. With none, the
        // entrance is left without one.
        if (GuestsOf(airWallID) is not [.., var row])
            return null;
        var boss = CreateSpawn(row, parent, "Boss");
        // NextFight reads this tag: seeing the boss's place doesn't count there as having a fight
        // in sight.
        boss.Tag = "Boss";
        return boss;
    }

    private static List<AirWallConfig> GuestsOf(int airWallID) => RowsOf<AirWallConfig>(row => row.airWallID == airWallID);

    private SceneObject CreateSpawn(AirWallConfig row, SceneObject parent, string name) => CreateSpawn(
        row.monsterPos, row.monsterRot, row.monsterID, row.monsterlvl, row.monsterDis, row.dialogId, parent, name, 0, 0);

    private void CreateSceneTrap()
    {
        foreach (var trap in RowsOf<TrapConfigNode>(static row => row.dungeonID == GameLibrary.dungeonId))
            CreatTrapGameObject(trap);
    }

    private void CreatTrapGameObject(TrapConfigNode trap)
    {
        if (Tables.Row<TrapAttrNode>(trap.trapID) is not { } kind)
            return;
        // Traps hang below this manager's own object, not below the scene's controller as walls
        // do.
        var place = CreateGO(kind.prefabName, trap.trapPos, 0, Object);
        // The script is tried once the look is there. If either fails the place is removed, so no
        // empty trap stays behind.
        if (Resource.CreatPrefabs(kind.prefabName, place, Vector3.Zero, TrapLooks) == null || TrapBaseScript.Make(kind.types, place) is not { } made)
        {
            place.Destroy();
            return;
        }

        // For example "trap_fire" becomes "fire".
        made.Signal = kind.prefabName.Replace("trap_", "", StringComparison.Ordinal);
        place.LocalScale = new Vector3(trap.trapSize);
        place.LocalAngles = trap.yRotate;
        var body = place.AddComponent<ColliderDetect>();
        body.AddBoxCollider(true, kind.triggerPos, kind.triggerSize);
        // Init comes last, as it is handed the finished trigger body.
        made.Init(body, [.. BuffsOf(trap)], trap.cdTime, trap.duringTime, trap.buffValue, trap.delayTime);
    }

    private static IEnumerable<(long Id, float Seconds)> BuffsOf(TrapConfigNode trap)
    {
        foreach (var pair in trap.addBuff ?? [])
        {
            // An entry of 12 and 3.5 gives Id 12 for 3.5 seconds. Values past the second are
            // ignored, and entries that are too short or not numeric are skipped.
            if (pair is Array { Length: > 1 } buff && Json.TryNumber<long>(buff.GetValue(0), out var id)
                && Json.TryNumber<float>(buff.GetValue(1), out var seconds))
                yield return (id, seconds);
        }
    }
}
