using System.Numerics;

namespace Harbour.Game;

/// <summary>A level that a player enters: a dungeon, a boss, an arena.</summary>
public sealed class SceneNode : QvDataNodeBase
{
    public int SceneId, playerCount, released, exp, pass_cost, drop_double, pass_lv, grown_lv, fighting_capacity, drop, first_prize,
        gold, diamond, elite_id, needAnimation;
    public string SceneName, Info, bossHint, star_describe1, star_describe2, star_describe3, animationName;
    public long boss;
    public float model_size, addview, below, camera_Yoffset, camera_Zoffset, camera_Range, animationTime, flatAngle,
        verticalAngle,
        disToPlayer;
    public string? icon_name, sceneEntryBg, camp_icon; // the last: what is defended there, if that isn't a tent
    public double[]? treasure_box, star_parameter1, star_parameter2, star_parameter3;
    public bool tweenObj, canRotateCamera;
    public int[]? buff;
    public string MapName; // the engine's scene
    public string Config; // its template under Prefab/SceneCtrls/
    public string accessName;
    public int Type; // 1 ordinary, 2 elite, others the other modes
    public int game_type; // who runs it: 1 dungeon, 2 duel, 3 capture points, 4 escort, 5 tower defence, 8 gold run
    public int bigmap_id; // its chapter
    public int power_cost; // energy
    public float time_limit; // seconds
    public string? mapEditData; // its stage data under mapData/
    public Vector3 offsetToPlayer = new(0, 3, 3); // of the camera
    public float attack_correct = 1;
    public float defense_correct = 1;
    // what theirs count on auto and beside a player who steers, and the player's own then, in the first two chapters also on
    // auto; only in the story
    public float[]? friends;
    // what, and from which wave on, in pairs: a skill's place, from 1, or one of the two orders to friends (SkillLesson)
    public int[]? teaches;
    public List<string> star_describe = [];
    public bool isOpened; // set by the panels that list levels

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        SceneId = row.ToInt("map_id");
        SceneName = row.ToLang("name");
        MapName = row.ToText("map_name");
        Config = row.ToText("config");
        accessName = row.TryLang("name_access");
        Info = row.ToLang("info");
        bossHint = row.ToLang("hint");
        playerCount = row.ToInt("players", 0);
        Type = row.ToInt("type");
        game_type = row.ToInt("game_type");
        bigmap_id = row.ToInt("bigmap_id");
        released = row.ToInt("released");
        exp = row.ToInt("exp");
        power_cost = row.ToInt("power_cost");
        pass_cost = row.ToInt("pass_cost");
        drop_double = row.ToInt("drop_double");
        time_limit = row.ToInt("time_limit");
        pass_lv = row.ToInt("pass_lv");
        grown_lv = row.ToInt("grown_lv", pass_lv);
        fighting_capacity = row.ToInt("fighting_capacity");
        boss = row.Long("boss_show");
        model_size = row.Float("model_size");
        icon_name = row.Text("icon_name", null);
        mapEditData = row.ToText("MapConfigDataPath", null);
        sceneEntryBg = row.Text("boss_background", null);
        offsetToPlayer = Offset(row.Find("offsetToPlayer") as string);
        drop = row.ToInt("drop");
        first_prize = row.ToInt("first_prize");
        gold = row.ToInt("gold");
        diamond = row.ToInt("diamond");
        elite_id = row.ToInt("elite_id");
        treasure_box = Widened(row["treasure_box"]);
        star_describe1 = row.ToLang("star1_describe");
        star_parameter1 = Widened(row["star1_parameter"]);
        star_describe2 = row.ToLang("star2_describe");
        star_parameter2 = Widened(row["star2_parameter"]);
        star_describe3 = row.ToLang("star3_describe");
        star_parameter3 = Widened(row["star3_parameter"]);
        camp_icon = row.TryTextIfThere("camp_icon");
        animationName = row.Lang("animation_name");
        // who waits at the end
        star_describe = [.. new[] { star_describe1, star_describe2,
            star_describe3 }.Select(about => about.Replace("[G]", animationName))];
        needAnimation = row.Int("boss_animation");
        addview = row.Float("addview", 0);
        below = row.Float("below", 0);
        attack_correct = row.Float("attack_correct", attack_correct);
        defense_correct = row.Float("defense_correct", defense_correct);
        camera_Yoffset = row.TryFloat("camera_Yoffset");
        camera_Zoffset = row.TryFloat("camera_Zoffset");
        camera_Range = row.TryFloat("camera_Range");
        animationTime = row.TryFloat("animationTime");
        flatAngle = row.TryFloat("flatAngle");
        verticalAngle = row.TryFloat("verticalAngle");
        disToPlayer = row.TryFloat("disToPlayer");
        tweenObj = row.TryInt("tweenObj") != 0;
        canRotateCamera = row.TryInt("cameraLock") == 1;
        buff = row["buff"] as int[];
        friends = row.NumbersIfThere<float>("friends");
        teaches = row.TryIntsIfThere("teaches");
    }

    /// <summary>How the level's guest enters: shown by a camera, though they come for the heroes by themselves.</summary>
    public const int ShownAndMeets = 4;

    /// <summary>Large guests, who are shown as well, wait until they are met; all others come for the heroes.</summary>
    public bool BossMeets => needAnimation is 0 or ShownAndMeets;

    private static double[]? Widened(object? value) =>
        value is int[] numbers ? Array.ConvertAll(numbers, static n => (double)n) : null;

    /// <summary>Three numbers parted by commas.</summary>
    private Vector3 Offset(string? text)
    {
        if (text?.Split(',') is not { Length: >= 3 } parts)
            return offsetToPlayer;
        return Json.TryNumber<float>(parts[0], out var x) && Json.TryNumber<float>(parts[1], out var y)
            && Json.TryNumber<float>(parts[2], out var z)
                ? new Vector3(x, y, z)
                : new Vector3(0, 3, 3);
    }
}

/// <summary>The camera and music of a scene, by the scene's number plus 1.</summary>
public sealed class SceneCameraConfigNode : QvDataNodeBase
{
    public int SceneID;
    public float flatAngle, verticalAngle, disToPlayer;
    public string backgroundMusic;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        SceneID = row.TryInt("sn");
        flatAngle = row.TryFloat("flatAngle");
        verticalAngle = row.TryFloat("verticalAngle");
        disToPlayer = row.TryFloat("disToPlayer");
        backgroundMusic = row.TryText("backgroundMusic");
    }
}

/// <summary>A piece of music.</summary>
public sealed class MusicNode : QvDataNodeBase
{
    public int type;
    public string? MusicName;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        type = row.TryIntIfThere("music_type");
        MusicName = row.TryTextIfThere("music_name");
    }
}

/// <summary>A picture of the loading screen with its texts and their places.</summary>
public sealed class Loading_ConfigurationNode : QvDataNodeBase
{
    public int id, profession, released;
    public string nuii, atlas, artwork, trait, hero_name, hero_name_small, describe_hero, font_color;
    public int[]? trait_site, logo_site, segment, name_site, name_small_site, describe_site, profession_site;
    public string? logo;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.ToInt("id");
        nuii = row.Text("nuii");
        atlas = row.Text("atlas");
        artwork = row.Text("artwork");
        trait = row.Text("trait");
        trait_site = row["trait_site"] as int[];
        logo = row["logo"] == null ? null : row.Text("logo");
        logo_site = row["logo_site"] as int[];
        segment = row["segment"] as int[];
        hero_name = row.Lang("hero_name");
        name_site = row["name_site"] as int[];
        hero_name_small = row.Lang("hero_name_small");
        name_small_site = row["name_small_site"] as int[];
        describe_hero = row.Lang("describe_hero");
        describe_site = row["describe_site"] as int[];
        profession = row.ToInt("profession");
        profession_site = row["profession_site"] as int[];
        font_color = row.Text("font_color");
        released = row.ToInt("released");
    }
}

/// <summary>A chapter of the chapter map.</summary>
public sealed class MapNode : QvDataNodeBase
{
    public string bg_color;
    public int system_id, MapId;
    public string? MapName, chapter_describes, elite_chapter_describes, backgroundPic, elite_backgroundPic,
        ordinary_bg_texture, elite_bg_texture;
    public long[] elite;
    public int[][]? chapter_reward, elite_chapter_reward, ordinary_reward;
    public string? map_name; // its language key
    public long[] ordinary; // its levels
    public int[] is_opened;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        bg_color = row.ToText("bg_color");
        system_id = row.ToInt("system_id", 0);
        MapId = row.ToInt("bigmap_id", 0);
        MapName = row.ToLang("name", null);
        map_name = row.ToText("name", null);
        chapter_describes = row.ToLang("chapter_describes", null);
        elite_chapter_describes = row.ToLang("elite_chapter_describes", null);
        backgroundPic = row.ToText("backgroundPic", null);
        elite_backgroundPic = row.ToText("elite_backgroundPic", null);
        ordinary_bg_texture = row.ToText("ordinary_bg_texture", null);
        elite_bg_texture = row.ToText("elite_bg_texture", null);
        ordinary = Ids(row, "ordinary");
        elite = Ids(row, "elite");
        is_opened = row.Ints("is_opened");
        chapter_reward = row["chapter_reward"] as int[][];
        elite_chapter_reward = row["elite_chapter_reward"] as int[][];
        ordinary_reward = row["ordinary_reward"] as int[][];
    }

    private static long[] Ids(Cells row, string column) => row[column] is int[] or object?[] and not string[]
        ? row.Numbers<long>(column)!
        : throw new BadCellException(column, "is no list of levels");
}

/// <summary>A map on which players meet.</summary>
public sealed class MapInfoNode : QvDataNodeBase
{
    public float Xmin, Zmin;
    public uint key; // the map's id
    public string MapName; // the engine's scene
    public int map_info; // its row of ScenceElementFileIndexTable

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        key = row.UInt("key");
        MapName = row.Text("MapName");
        Xmin = row.Float("Xmin");
        Zmin = row.Float("Zmin");
        map_info = row.Int("map_info");
    }
}

/// <summary>Where the elements of a map are listed, and how its small map is drawn.</summary>
public sealed class ScenceElementFileIndexTableNode : QvDataNodeBase
{
    public int key;
    public Vector3 rot, scale;
    public Vector2 borderMax;
    public string filename; // the table of its elements
    public string MiniMapId; // under Prefab/miniMap/
    public Vector3 pos; // of the small map's camera, like the next
    public Vector2 borderMin; // how far that camera goes

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        key = row.Int("key");
        filename = row.Text("filename");
        MiniMapId = row.Text("MiniMapId");
        pos = new Vector3(row.Float("posX"), row.Float("posY"), row.Float("posZ"));
        rot = new Vector3(row.Float("rotX"), row.Float("rotY"), row.Float("rotZ"));
        scale = new Vector3(row.Float("scaX"), row.Float("scaY"), row.Float("scaZ"));
        borderMin = new Vector2(row.Float("borderMinX"), row.Float("borderMinY"));
        borderMax = new Vector2(row.Float("borderMaxX"), row.Float("borderMaxY"));
    }
}

/// <summary>A thing placed on a map: a person, a way out, a place to gather.</summary>
public sealed class SceneMapNode : QvDataNodeBase
{
    public int ID, type;
    public Vector3 pos;
    public float rotation;
    public long type_id; // its row in the table of its kind
    public int weekday; // the only day on which it is there, Monday first; 0 always
    public int level; // of a foe, at least

    public override void parseJson(object? jd)
    {
        if (Cells.None(jd))
            return;
        var row = new Cells(jd);
        ID = row.TryInt("key");
        type = row.TryInt("type");
        type_id = row.TryLong("type_id");
        pos = new Vector3(row.TryFloat("x"), row.TryFloat("y"), row.TryFloat("z"));
        rotation = row.TryFloatIfThere("rotation");
        weekday = row.TryIntIfThere("weekday");
        level = row.TryIntIfThere("level");
    }
}

/// <summary>A way from one map to another.</summary>
public sealed class TransferTableNode : QvDataNodeBase
{
    public string model;
    public Vector3 pos, toPos;
    public float rotateY;
    public int scene; // the map it stands on
    public int toscence; // the map it leads to
    public string name;
    public string caption; // that map's name for players

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        model = row.Text("modle");
        scene = row.Int("scene");
        pos = new Vector3(row.Float("posX"), row.Float("posY"), row.Float("posZ"));
        toscence = row.Int("toscene");
        name = row.TryText("toMap");
        caption = row.TryLang("caption");
        toPos = new Vector3(row.Float("toX"), row.Float("toY"), row.Float("toZ"));
        rotateY = row.TryFloat("yRotation");
    }
}

/// <summary>Where a person stands in the city.</summary>
public sealed class MajorCityNode : QvDataNodeBase
{
    public int key;
    public float x, y, z;
    public uint td, tp;

    /// <summary>The level of the story after which they are there; 0 for always.</summary>
    public int after;

    /// <summary>How large they are beside their model; 0 for as they are.</summary>
    public float size;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        key = row.Int("key");
        x = row.Float("x");
        y = row.Float("y");
        z = row.Float("z");
        td = row.UInt("type_id");
        tp = row.UInt("type");
        after = row.Int("after");
        size = row.Float("size");
    }
}

/// <summary>A person's texts.</summary>
public sealed class NPCNode : QvDataNodeBase
{
    public long npcid;
    public string npcname;
    public int modelid, mapid;
    public string[] info;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        npcid = row.Long("key");
        npcname = row.Lang("name");
        modelid = row.Int("modelid");
        mapid = row.Int("mapid");
        info = row.Lang("info").Split('|');
    }
}

/// <summary>Holds nothing but its id.</summary>
public sealed class NpcTableNode : QvDataNodeBase;

/// <summary>A placed scene element.</summary>
public sealed class ScenceNode : QvDataNodeBase
{
    public long key;
    public byte elementype;
    public float pos_x, pos_y, pos_z;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        key = row.Long("key");
        elementype = row.Byte("type");
        pos_x = row.Float("x");
        pos_y = row.Float("y");
        pos_z = row.Float("z");
    }
}

/// <summary>A route between two maps.</summary>
public sealed class RouteNode : QvDataNodeBase
{
    public long from;
    public int from_mapid, to_mapid;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        from = row.Long("from");
        from_mapid = row.Int("from_map_id");
        to_mapid = row.Int("to_map_id");
    }
}

/// <summary>A function of the game, and what opens it.</summary>
public sealed class UnLockFunctionNode : QvDataNodeBase
{
    public short id;
    public object? reward;
    public int[]? unlock_id;
    public byte released, need_check;
    public int condition_parameter, place_id, unlock_task, systemBtn_Position, guide_id;
    public string limit_tip, limit_Show;
    public string? btnname;
    public int unlock_system_type; // 0 open to all, 1 by level, others by the server's word
    public string info;
    public string system_des;
    public string map_icon;
    public string icon_name;
    public string remark;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.Short("id");
        unlock_system_type = row.ToInt("unlock_system_type");
        info = row.TryLang("info");
        system_des = row.TryLang("system_des");
        map_icon = row.TryText("map_icon");
        icon_name = row.TryText("icon_name");
        reward = row.Find("reward");
        unlock_id = row.Given("unlock_id") ? row.TryInts("unlock_id") : null;
        released = row.Byte("released");
        condition_parameter = row.ToInt("condition_parameter");
        need_check = row.Byte("need_check");
        remark = row.TryLang("remark");
        limit_tip = row.Lang("limit_tip");
        limit_Show = row.Lang("limit_show");
        place_id = row.ToInt("place_id");
        unlock_task = row.TryInt("unlock_task");
        systemBtn_Position = row.Int("systemBtn_Position", 0);
        guide_id = row.Int("guide_id", 0);
        btnname = row.Text("btnname", null);
    }
}

/// <summary>A goal shown before a function opens.</summary>
public sealed class FunctionNode : QvDataNodeBase
{
    public int[]? task_parameter;
    public string task_des;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        task_des = row.TryLang("task_des");
        task_parameter = row.TryInts("task_parameter");
    }
}

/// <summary>A hint that the city shows.</summary>
public sealed class CityhintsNode : QvDataNodeBase
{
    public int id;
    public string? des, map_icon, icon_name;
    public int[]? unlock_type, place_id, icon_size;

    public override void parseJson(object? jd)
    {
        if (Cells.None(jd))
            return;
        var row = new Cells(jd);
        id = row.Int("id", 0);
        des = row.Lang("des", null);
        unlock_type = row.Find("unlock_type") as int[];
        map_icon = row.Find("map_icon") as string;
        place_id = row.Find("place_id") as int[];
        icon_name = row.Find("icon_name") as string;
        icon_size = row.Find("icon_size") as int[];
    }
}
