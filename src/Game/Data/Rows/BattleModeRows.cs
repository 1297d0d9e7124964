using System.Numerics;

namespace Harbour.Game;

/// <summary>Something placed in a level: 1 a hero's start, 2 monsters, 3 a tower, 4 a building, 5 a home base.</summary>
public abstract class LevelConfigBase : QvDataNodeBase
{
    public int sceneid, modelID, groupIndex, type;
    public Vector3 modelPos;
    public float modellvl, startTime, intervals, fight;
    public float modelRot; // degrees
    public JsonMap item;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        item = (JsonMap)jd!;
        sceneid = row.ToInt("sceneid");
        modelPos = row.Vector("modelPos");
        modelRot = row.Float("modelRot");
        modelID = row.ToInt("modelID");
        modellvl = row.Float("modellvl");
        startTime = row.Float("startTime");
        intervals = row.Float("intervals");
        groupIndex = row.ToInt("groupIndex");
        type = row.ToInt("type");
        fight = row.Float("fight", 0);
    }
}

/// <summary>A thing placed in a duel.</summary>
public sealed class MobaLevelConfigNode : LevelConfigBase;

/// <summary>A thing placed in a level with capture points.</summary>
public sealed class TPLevelConfigNode : LevelConfigBase;

/// <summary>A thing placed in a tower defence level, with the ways from it.</summary>
public sealed class TDLevelConfigNode : LevelConfigBase
{
    public Vector3[] auto;

    public override void parseJson(object? jd)
    {
        base.parseJson(jd);
        var row = new Cells(jd);
        auto = Array.ConvertAll(row.Values("auto"), static value => Cells.FullVector("auto", value));
    }
}

/// <summary>A thing placed in the three-against-three arena.</summary>
public sealed class Moba3SceneConfigNode : LevelConfigBase
{
    public int route; // 1 left, 2 right lane
    public string des; // name of the building's object

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        item = (JsonMap)jd!;
        modelPos = row.Vector("modelPos");
        modelRot = row.Float("modelRot");
        modelID = row.ToInt("modelID");
        modellvl = row.ToInt("modellvl");
        startTime = row.Float("startTime");
        intervals = row.Float("intervals");
        groupIndex = row.ToInt("groupIndex");
        type = row.ToInt("type");
        route = row.ToInt("route");
        des = row.Text("des");
        fight = row.Float("fight", 0);
    }
}

/// <summary>Way points of the three-against-three arena.</summary>
public sealed class Moba3v3NaviNode : QvDataNodeBase
{
    public Vector3 naviPoint0, naviPoint1, naviPoint2, naviPoint3;
    public JsonMap item;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        item = (JsonMap)jd!;
        naviPoint0 = row.Vector("NaviPoints0");
        naviPoint1 = row.Vector("NaviPoints1");
        naviPoint2 = row.Vector("NaviPoints2");
        naviPoint3 = row.Vector("NaviPoints3");
    }
}

/// <summary>A stretch of a story level: start, air wall and who is escorted.</summary>
public sealed class LevelConfigNode : QvDataNodeBase
{
    public int levelID, airWallType, npcID;
    public Vector3 playerPos, airWallPos, colliderSize, airWallSize, npcStarPointPos;
    public float playerRot, airWallRot, npclvl;
    public Vector3[] playerWayPointPos, npcWayPointPos;
    public int airWallID; // the rows of AirWallConfig that guard it

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        levelID = row.ToInt("levelID");
        playerPos = row.Vector("playerPos");
        playerRot = row.Float("playerRot");
        airWallType = row.ToInt("airWallType");
        airWallID = row.ToInt("airWallID");
        airWallPos = row.Vector("airWallPos");
        airWallRot = row.Float("airWallRot");
        colliderSize = row.Has("colliderSize") ? row.Vector("colliderSize") : default;
        airWallSize = row.Vector("airWallSize");
        playerWayPointPos = row.Vectors("playerWayPointPos");
        npcStarPointPos = row.Vector("npcStarPointPos");
        npcWayPointPos = row.Vectors("npcWayPointPos");
        npcID = row.ToInt("npcId");
        npclvl = row.Float("npcLvl");
    }
}

/// <summary>The monster of a spawn point.</summary>
public sealed class LevelConfigsNode : QvDataNodeBase
{
    public int monsterID;
    public float monsterlvl, scale;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        monsterID = row.ToInt("monsterID");
        monsterlvl = row.Float("monsterlvl");
        scale = row.Float("scale");
    }
}

/// <summary>A monster that guards an air wall.</summary>
public sealed class AirWallConfig : QvDataNodeBase
{
    public int airWallID, monsterID, monsterDis, dialogId;
    public float monsterlvl, monsterRot;
    public Vector3 monsterPos;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        airWallID = row.ToInt("airWallID");
        monsterID = row.ToInt("monsterID");
        monsterlvl = row.Float("monsterlvl");
        monsterRot = row.TryFloat("yRotate");
        if (row["monsterPos"] is Array)
            monsterPos = Cells.FullVector("monsterPos", row["monsterPos"]);
        monsterDis = row.Int("monsterDis");
        dialogId = row.Int("dialogId");
    }
}

/// <summary>The enemies that wait for an escort.</summary>
public sealed class EscortConfigNode : QvDataNodeBase
{
    public int sceneId;
    public List<EscortEnemyData> enemyDataList;
    public float startTime; // seconds before the first wave
    public float refreshTime; // seconds between waves

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        sceneId = row.ToInt("id", 0);
        startTime = row.Float("begintime", 0);
        refreshTime = row.Float("refreshtime", 0);
        enemyDataList = PlacedEnemyData.Read<EscortEnemyData>(row);
    }
}

/// <summary>A stage of the expedition.</summary>
public sealed class ExpeditionNode : QvDataNodeBase
{
    public int id, transcript_id, type_level, currency, cycle_index;
    public float upper_limit, lower_limit, gold_reward_min, gold_reward_max, limit_add;
    public int[]? power_limit, skill_id;
    public object?[]? prop;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.ToInt("id");
        transcript_id = row.ToInt("transcript_id");
        type_level = row.ToInt("type_level");
        upper_limit = row.ToFloat("upper_limit");
        lower_limit = row.ToFloat("lower_limit");
        power_limit = row["Power_limit"] as int[];
        prop = row["prop"] is not { } things ? null : things is int[][] lists ? lists : [things];
        currency = row.TryInt("currency");
        gold_reward_min = row.TryFloat("gold_reward_min");
        gold_reward_max = row.TryFloat("gold_reward_max");
        cycle_index = row.TryInt("cycle_index");
        limit_add = row.TryFloat("limit_add");
        skill_id = row["skill_id"] as int[];
    }
}

/// <summary>A wave of the endless trial.</summary>
public sealed class EndlessTrialConfigNode : QvDataNodeBase
{
    public int id, waveId;
    public int bossCount; // every fifth wave has one
    public List<EndlessTrialSWaveData> swaveDataList = [];

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.ToInt("id", 0);
        bossCount = row.Has("id") && id % 5 == 0 ? 1 : 0;
        waveId = row.ToInt("level", 0);
        for (var group = 1; group <= 9 && row.Has("monsterID" + group); group++)
            swaveDataList.Add(Group(row, group));
    }

    /// <summary>Monsters are told as [id, count, id, count ...], with a level for each pair.</summary>
    private static EndlessTrialSWaveData Group(Cells row, int group)
    {
        var (monsters, levels) = (row.Ints("monsterID" + group), row.Doubles("monsterlvl" + group));
        if (monsters.Length < levels.Length * 2)
            throw new BadCellException("monsterID" + group, "has fewer pairs than there are levels");
        var wave = new EndlessTrialSWaveData { time = row.ToInt("wavetime" + group) };
        for (var i = 0; i < levels.Length; i++)
        {
            for (var n = 0; n < monsters[2 * i + 1]; n++)
                wave.enemyDataList.Add(new EndlessTrialEnemyData { id = monsters[2 * i], lv = (float)levels[i] });
        }

        return wave;
    }
}

/// <summary>Where the monsters of a group stand, by their number.</summary>
public sealed class EndlessTrialPosNode : QvDataNodeBase
{
    public List<Vector3> monsterPosList = [];

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        if (row.Has("monsterPos"))
            monsterPosList = [.. row.Values("monsterPos").Select(static value => Cells.FullVector("monsterPos", value))];
    }
}

/// <summary>What a wave of the endless trial gives.</summary>
public sealed class EndlessTrialRewardNode : QvDataNodeBase
{
    public int waveId;
    public List<EndlessTrialRewardData>? rewardDataList, firstRewardDataList;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        waveId = row.ToInt("id", 0);
        rewardDataList = Rewards(row, "reward");
        firstRewardDataList = Rewards(row, "first_reward");
    }

    private static List<EndlessTrialRewardData>? Rewards(Cells row, string column)
    {
        if (!row.Has(column) || row.FullLists(column) is not { Length: > 0 } pairs)
            return null;
        return [.. pairs.Select(pair => pair is [var id, var count, ..]
            ? new EndlessTrialRewardData { id = id, count = count }
            : throw new BadCellException(column, "holds an entry that isn't [item, count]"))];
    }
}

/// <summary>Holds nothing but its id.</summary>
public sealed class EndlessTrialBossSizeNode : QvDataNodeBase;

/// <summary>A place of a monster or hero in a world boss scene.</summary>
public sealed class WorldBossConfigNode : QvDataNodeBase
{
    public int sceneid, levlel;
    public long monsterID;
    public Vector3 modelPos;
    public float modelRot;
    public int type; // 0 a monster, 1 a hero's place
    public int isrefresh; // monsters: 1 come again later
    public JsonMap item;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        item = (JsonMap)jd!;
        sceneid = row.ToInt("sence", 0);
        monsterID = row.ToInt("monsterID", 0);
        levlel = row.ToInt("level", 0);
        if (row.Has("location"))
            modelPos = row.Vector("location");
        modelRot = row.Float("rotation", 0);
        type = row.ToInt("ishero", 0);
        isrefresh = row.ToInt("isrefresh", 0);
    }
}

/// <summary>What a world boss may give.</summary>
public sealed class WorldbossItemNode : QvDataNodeBase
{
    public int id;
    public object? reward;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryIntIfThere("id");
        reward = row.Find("reward");
    }
}

/// <summary>A place of a monster or hero in a team boss scene.</summary>
public sealed class teamBossscenesNode : QvDataNodeBase
{
    public int id, sence, ishero;
    public Vector3 modelPos;
    public float rotation;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryInt("id");
        sence = row.TryInt("sence");
        if (row.Given("location"))
            modelPos = row.Vector("location");
        rotation = row.TryFloat("rotation");
        ishero = row.TryInt("ishero");
    }
}

/// <summary>A team boss by level.</summary>
public sealed class teamBossmonsterNode : QvDataNodeBase
{
    public int level, monsterID;
    public object?[]? award_kill;
    public long[,]? awards; // lists of [item, count]

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        level = row.TryInt("level");
        monsterID = row.TryInt("monsterID");
        if (row["award_kill"] == null)
            return;
        award_kill = row.Values("award_kill");
        awards = row.Grid("award_kill");
    }
}

/// <summary>A wave of the attribute trials, for each difficulty.</summary>
public sealed class ActivityPropsNode : QvDataNodeBase
{
    /// <summary>The last wave of each kind.</summary>
    public static int LastOfPower = 1000, LastOfAgility = 2000, LastOfIntelligence = 3000;

    public object?[]? monster_simple, monster_ordinary, monster_difficult, monster_great, monster_nightmare, monster_abyss;
    public int wellen; // its number: power from 1001, agility from 2001, intelligence from 3001
    public float interval; // seconds before its monsters come

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        wellen = row.ToInt("wellen");
        CountWave();
        interval = row.Float("interval");
        monster_simple = Json.Values(row["monster_simple"]);
        monster_ordinary = Json.Values(row["monster_ordinary"]);
        monster_difficult = Json.Values(row["monster_difficult"]);
        monster_great = Json.Values(row["monster_great"]);
        monster_nightmare = Json.Values(row["monster_nightmare"]);
        monster_abyss = Json.Values(row["monster_abyss"]);
    }

    /// <summary>Loading the table again changes nothing.</summary>
    private void CountWave()
    {
        if (wellen < 2000)
            LastOfPower = Math.Max(LastOfPower, wellen);
        else if (wellen < 3000)
            LastOfAgility = Math.Max(LastOfAgility, wellen);
        else
            LastOfIntelligence = Math.Max(LastOfIntelligence, wellen);
    }
}
