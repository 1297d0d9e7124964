using System.Numerics;

namespace Harbour.Game;

/// <summary>A kind of trap: 1 sand, 2 falling rocks, 3 arrows.</summary>
public sealed class TrapAttrNode : QvDataNodeBase
{
    public int trap_id, types;
    public Vector3 triggerPos, triggerSize;
    public string prefabName; // under Effect/scene_effect/
    public JsonMap item;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        item = (JsonMap)jd!;
        trap_id = row.TryInt("trap_id");
        types = row.TryInt("types");
        prefabName = row.TryText("prefab");
        triggerPos = row.TryVector("triggerPos");
        triggerSize = row.TryVector("triggerSize");
    }
}

/// <summary>A trap placed in a dungeon.</summary>
public sealed class TrapConfigNode : QvDataNodeBase
{
    public int id, dungeonID;
    public Vector3 trapPos;
    public float trapSize;
    public int trapID; // its kind
    public int buffValue; // base value of its buffs
    public Vector3 yRotate; // degrees
    public object?[]? addBuff; // lists of [buff, seconds] for whoever walks in
    public float cdTime; // seconds between two active periods
    public float duringTime; // seconds it is active
    public float delayTime; // seconds before it first acts

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryInt("id");
        dungeonID = row.TryInt("dungeonID");
        trapID = row.TryInt("trapID");
        buffValue = row.TryInt("buffValue");
        trapPos = row.TryVector("trapPos");
        yRotate = row.TryVector("yRotate");
        trapSize = row.TryFloat("trapSize");
        addBuff = Json.Values(row.Find("buff_id"));
        cdTime = row.TryFloat("cd");
        duringTime = row.TryFloat("duringTime");
        delayTime = row.TryFloat("delayTime");
    }
}

/// <summary>The treasure monsters of a dungeon.</summary>
public sealed class BoxMonsterNode : QvDataNodeBase
{
    public int sceneId;
    public List<BoxEnemyData> enemyDataList;
    public float startTime; // seconds before the first come
    public float refreshTime; // seconds between them
    public string? playerSpeak; // said by the player when one dies
    public string? boxMonsterSpeak; // said by the one that dies

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        sceneId = row.ToInt("id", 0);
        startTime = row.Float("begintime", 0);
        refreshTime = row.Float("refreshtime", 0);
        playerSpeak = row.Lang("playerspeak", null);
        boxMonsterSpeak = row.Text("itemspeak", null);
        enemyDataList = PlacedEnemyData.Read<BoxEnemyData>(row);
    }
}

/// <summary>What a monster says, and when.</summary>
public sealed class MonsterDialogNode : QvDataNodeBase
{
    public int[]? triggerType; // first: 1 at its start, 2 when its target is near, 3 when it is hit
    public int playType; // 0 all at once, 1 a random line, 2 line after line
    public string? content; // lines parted by |

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        triggerType = row.Find("trigger_type") as int[];
        playType = row.Int("play_type", 0);
        content = row.Lang("content", null);
    }
}

/// <summary>What a guest does in the midst of his fight, after which it is another one.</summary>
public enum BossTurnKind
{
    None = 0,

    /// <summary>He goes to pieces: somebody has to calm each of them.</summary>
    FallsApart = 1,

    /// <summary>He hides among others who look alike.</summary>
    Hides = 2,

    /// <summary>He listens while others sing for him.</summary>
    Listens = 3,

    /// <summary>He shoots from above, where only his own balls reach him.</summary>
    Climbs = 4,

    /// <summary>She calls the hours of a clock on which everybody stands: all of it strikes but the one she calls.</summary>
    CallsHours = 5,

    /// <summary>He calls for help, and whom the player has calmed before comes, too: each blow sends one of them into his muzzle.</summary>
    Musters = 6,

    /// <summary>He draws himself up for a blow that somebody has to break off.</summary>
    WindsUp = 7,

    /// <summary>At a quarter of his health he gives all he has: whoever gets away from it ends him with one blow.</summary>
    TakesHisStand = 8,

    /// <summary>He throws sugar, and whoever strikes it in time sends it back into his cup.</summary>
    Serves = 10,

    /// <summary>It hails, and he is the only umbrella.</summary>
    Shelters = 11,

    /// <summary>He runs after whoever has taken his cake.</summary>
    Chases = 12,

    /// <summary>He has taken one of the player's skills, and eats whatever he is given.</summary>
    Confiscates = 13,

    /// <summary>He has mopped the floor, and nobody is to step on it.</summary>
    Mops = 15,

    /// <summary>He is full of bath water: each blow makes a leak.</summary>
    RunsDry = 16,

    /// <summary>He wishes for the tide, and floats once it has come.</summary>
    Floats = 17,

    /// <summary>He toasts bread over the fire, and one has to strike it while it is golden.</summary>
    Toasts = 18,

    /// <summary>She writes on the board, and looks round now and then: one has to creep up to her.</summary>
    TurnsHerBack = 20,

    /// <summary>He has dug himself in: everybody has to pull at his chain.</summary>
    DigsIn = 21,

    /// <summary>His thread has caught on a post: whoever runs round it has him wind himself up.</summary>
    RunsOutOfThread = 22,

    /// <summary>She has never floated: one has to fill a pool for her.</summary>
    LongsForWater = 23,

    /// <summary>He is a door: whoever knocks may walk through him.</summary>
    Opens = 25,

    /// <summary>He mustn't sneeze, and has to: one gets behind something.</summary>
    HasToSneeze = 26,

    /// <summary>He holds on to the player's hero: each blow swings him round.</summary>
    HoldsOn = 27,

    /// <summary>He flies at any light, whatever stands in between: one sends it to the far side of the lamp.</summary>
    WantsTheLight = 28,

    /// <summary>He bowls with himself: one has to lead him into the pins.</summary>
    Bowls = 30,

    /// <summary>She never looks back: only behind her blows count.</summary>
    LooksAhead = 31,

    /// <summary>He calls an hour for each blow, and there is no thirteenth.</summary>
    StrikesThirteen = 40,

    /// <summary>For him it is always twenty to: one turns the clock until he is right.</summary>
    IsAlwaysRight = 41,

    /// <summary>He rings, and one presses his button.</summary>
    Snoozes = 42,

    /// <summary>Each blow winds him up further, until he runs down.</summary>
    IsOverwound = 43,

    /// <summary>He goes where the player's hero was two seconds ago: one comes up behind him.</summary>
    IsLate = 44,

    /// <summary>He plays hide-and-seek, and is a wardrobe.</summary>
    PlaysHideAndSeek = 45,

    /// <summary>He asks for a minute: one sits down with him.</summary>
    WantsAMinute = 46,

    /// <summary>He beats time, and whoever dances sets the pace.</summary>
    LosesTime = 47,

    /// <summary>A shadow with nobody before it: one leads it into the sun, until noon.</summary>
    GoesByTheSun = 48,
}

/// <summary>Whom a guest shows an act; rows have its number.</summary>
public enum BossActFor
{
    Everybody,
    Auto,
    Player,
}

/// <summary>What changes in a level's last fight once its guest has lost so much. What came before goes on.</summary>
public sealed class BossActNode : QvDataNodeBase
{
    public int level;
    public int below; // percent of the guest's health; 100 from the beginning
    public string says;
    public float plain, warned; // how much harder than other guests he strikes, without and with a warning; 0 as before
    public float takes; // of the player's hero's health, the least that each of his marks costs; 0 as before
    public bool isFair; // and no more than that, of what the hero has left: nobody falls to marks alone
    public float hurry; // share by which his tricks are ready sooner
    public float every; // seconds from one row of marks to the next
    public Mark[] marks;
    public int[][] brings; // lists of [monster, count]
    public float lasts; // seconds that this part of the fight takes at least, until the next one
    public float grows; // so many times as large he is from now on; 0 as before
    public BossTurnKind turn; // what turns the fight round now
    public string? lays; // a model that shows on the ground where to go, as long as his marks lie there; or the table onto which all that he has piled up comes down
    public string? drops; // a model that comes down on each of his marks
    public string? shoots; // a model that he fires at each of his marks
    public int wave; // not beside him, but from afar while this wave and those after it are fought; 0 beside him
    public string? sends; // a model that comes along such a mark
    // so high he goes along with his marks, to where the first of them lies: on the ground if it is next to nothing, 0 if he
    // stays
    public float leaps;
    public bool isRound; // his blows close upon each other, and then he comes himself
    public int rolls; // so often he turns over on that way
    public BossActFor hands; // who meets it
    public string? who; // whose turn it is when earlier guests come to help; his own if there is nobody

    /// <summary>Ground on which blows will fall.</summary>
    /// <param name="After">Seconds since the first of its row.</param>
    /// <param name="Blow">Its row among the skills.</param>
    /// <param name="Count">How many lie in a ring there.</param>
    /// <param name="Far">From what they lie around to where they begin.</param>
    /// <param name="Turn">Degrees from where the row of marks began.</param>
    /// <param name="Yaw">Degrees from the way that leads outwards to the one in which it lies.</param>
    /// <param name="Wide">Half of its width, if not that of its blow.</param>
    /// <param name="Long">Its length; of a ring half of its free middle.</param>
    /// <param name="Comes">So high he goes along with it, from where he is by then; 0 if he stays.</param>
    public readonly record struct Mark(float After, long Blow, Around Around, int Count, float Far, float Turn, float Yaw = 0,
        float Wide = 0, float Long = 0, float Comes = 0)
    {
        /// <summary>He comes along the ground, through where the player's hero stands.</summary>
        public bool IsLane => Comes > 0 && Around == Around.GuestAhead;
    }

    /// <summary>What a guest does in his last stand, one after the other: each has ten seconds of its marks.</summary>
    public BossActNode[] Exchanges
    {
        get
        {
            const int seconds = 10;
            return [.. marks.GroupBy(static mark => (int)mark.After / seconds).Select(exchange =>
            {
                var one = (BossActNode)MemberwiseClone();
                one.marks = [.. exchange.Select(static mark => mark with { After = mark.After % seconds })];
                return one;
            })];
        }
    }

    /// <summary>What marks lie around.</summary>
    public enum Around
    {
        /// <summary>Each of the guest's foes, wherever they are by then.</summary>
        Foes,

        /// <summary>The guest, turned anyhow.</summary>
        Guest,

        /// <summary>The guest, turned to the player's hero as the row begins.</summary>
        GuestAhead,

        /// <summary>Where the player's hero stands as the row begins, turned away from the guest.</summary>
        Hero,

        /// <summary>The same, wherever the hero is by then.</summary>
        HeroNow,

        /// <summary>The middle of the guest's floor, turned as what is painted there.</summary>
        Floor,
    }

    public override void parseJson(object? jd)
    {
        const float tenth = 0.1f;
        var row = new Cells(jd);
        level = row.Int("level", 0);
        below = row.Int("below", 0);
        says = row.Lang("says", "") ?? "";
        plain = row.Float("plain", 0);
        warned = row.Float("warned", 0);
        takes = row.Float("takes", 0);
        isFair = row.Int("isFair", 0) != 0;
        hurry = row.Float("hurry", 0);
        every = row.Float("every", 0);
        brings = row.FullLists("brings");
        lasts = row.Float("lasts", 0);
        grows = row.Float("grows", 0);
        turn = (BossTurnKind)row.Int("turn", 0);
        lays = row.Text("lays", null);
        drops = row.Text("drops", null);
        shoots = row.Text("shoots", null);
        wave = row.Int("wave", 0);
        sends = row.Text("sends", null) is { Length: > 0 } sent ? sent : null;
        leaps = row.Float("leaps", 0);
        isRound = row.Int("isRound", 0) != 0;
        rolls = row.Int("rolls", 0);
        hands = (BossActFor)row.Int("hands", 0);
        who = row.Text("who", null) is { Length: > 0 } other ? other : null;
        marks = Array.ConvertAll(row.FullLists("marks"), static mark => mark switch
        {
            [var after, var blow, var around, var count, var far, var turn] =>
            new Mark(after * tenth, blow, (Around)around, count, far * tenth, turn),
            [var after, var blow, var around, var count, var far, var turn, var yaw, var wide, var length] =>
                new Mark(after * tenth, blow, (Around)around, count, far * tenth, turn, yaw, wide * tenth, length * tenth),
            [var after, var blow, var around, var count, var far, var turn, var yaw, var wide, var length, var comes] =>
                new Mark(after * tenth, blow, (Around)around, count, far * tenth, turn, yaw, wide * tenth, length * tenth, comes * tenth),
            _ => throw new BadCellException("marks",
                "holds an entry that isn't [tenths of a second, blow, around whom, count, tenths of a pace, degrees], with or without [degrees, tenths of a pace wide, long], and without or with how high he comes along"),
        });
    }
}

/// <summary>What a thing does for whoever pushes it in a fight.</summary>
public enum PlaythingDeed
{
    /// <summary>It rolls away from the push, or sends something straight at the foes, and bowls them over.</summary>
    Rolls = 1,

    /// <summary>Something broad comes over the ground and carries them along.</summary>
    Sweeps,

    /// <summary>They come to it and forget the fight for a while.</summary>
    Calls,

    /// <summary>Something falls on them where most of them stand.</summary>
    Drops,

    /// <summary>Time stands still for them, and for nobody else.</summary>
    Stops,

    /// <summary>It is a minute ago: all skills are ready again.</summary>
    TurnsBack,
}

/// <summary>A thing of a level's place that its player can use in the fight.</summary>
public sealed class PlaythingNode : QvDataNodeBase
{
    public int level;
    public PlaythingDeed deed;
    public Vector3 at;
    public string? model, sends; // what stands there, and what comes of it, if that is something else
    // from the ground to the middle of what moves; half of how much it meets, or of the circle in which it runs while it calls
    public float high, wide;
    public bool isHis; // nobody sees it until a guest's trick asks for it
    public string? tip, cry; // what the player is told, and what the first of those says whom it meets

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        level = row.Int("level", 0);
        deed = (PlaythingDeed)row.Int("deed", 0);
        at = row.Vector("at");
        model = row.Text("model", null);
        sends = row.Text("sends", null) is { Length: > 0 } sent ? sent : null;
        high = row.Float("high", 0);
        wide = row.Float("wide", 0);
        isHis = row.Int("isHis", 0) != 0;
        tip = row.Lang("tip", null);
        cry = row.Lang("cry", null);
    }
}

/// <summary>A wave of a tower defence scene, lane by lane.</summary>
public sealed class TowerDefenceMonsterNode : QvDataNodeBase
{
    public int sceneId, waveId;
    public List<TowerDefenceMonsterData>? monsterDataLine1, monsterDataLine2, monsterDataLine3;
    public int leftTime; // seconds that the wave lasts
    public bool isByHand; // only while somebody steers, in place of the others
    public string says, answers; // what the last of them calls out as they come, and what somebody says whom they have visited

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        isByHand = row.Int("byHand", 0) != 0;
        (says, answers) = (row.Lang("says", "") ?? "", row.Lang("answers", "") ?? "");
        sceneId = row.Int("sceneid", 0);
        waveId = row.Int("wave", 0);
        leftTime = row.Int("lefttime", 0);
        monsterDataLine1 = Lane(row, "enemylocation1");
        monsterDataLine2 = Lane(row, "enemylocation2");
        monsterDataLine3 = Lane(row, "enemylocation3");
    }

    private static List<TowerDefenceMonsterData>? Lane(Cells row, string column)
    {
        if (!row.Has(column) || row.Values(column) is not { Length: > 0 } entries)
            return null;
        return [.. entries.Select(entry =>
            entry is object?[] { Length: >= 4 } cells && cells[0] is int id && cells[2] is int count
                && Json.TryNumber<float>(cells[1], out var level)
                ? new TowerDefenceMonsterData
                {
                    id = id,
                    level = level,
                    count = count,
                    attackType = Json.TextOf(cells[3]) == "normal" ? TDMonsterAttackType.Normal : TDMonsterAttackType.OnlyTower,
                }
                : throw new BadCellException(column, "holds an entry that isn't [monster, level, count, attack]"))];
    }
}

/// <summary>A special skill of tower defence.</summary>
public sealed class TDNewSkillNode : QvDataNodeBase
{
    public TDNewSkillType newSkillType;
    public float restoreHealth, physicalDamage, spellDamage;
    public int durationTime; // seconds
    public int cdTime; // seconds
    public int level; // where it is offered in place of the usual one
    public string name, about, icon; // what its card says there

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        var type = row.Text("type", "")!;
        if (type.Contains("Tower"))
        {
            newSkillType = TDNewSkillType.TowerImmunity;
            restoreHealth = row.Float("restorehealth", 0);
        }
        else if (type.Contains("Monster"))
            newSkillType = TDNewSkillType.MonstersDizziness;
        else if (type.Contains("Hero"))
        {
            newSkillType = TDNewSkillType.HeroAttackUp;
            physicalDamage = row.Float("physicaldamage", 0);
            spellDamage = row.Float("spelldamage", 0);
        }

        durationTime = row.Int("durationtime", 0);
        cdTime = row.Int("cdtime", 0);
        level = row.Int("level", 0);
        (name, about, icon) = (row.Lang("name", "") ?? "", row.Lang("about", "") ?? "", row.Text("icon", "")!);
    }
}

/// <summary>Waves of three lanes.</summary>
public sealed class TowerDefenceNode : QvDataNodeBase
{
    public int Wellen;
    public float Interval;
    public object?[]? Monster1, Monster2, Monster3;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        Wellen = row.ToInt("wellen");
        Interval = row.Float("interval");
        Monster1 = Json.Values(row["monster1"]);
        Monster2 = Json.Values(row["monster2"]);
        Monster3 = Json.Values(row["monster3"]);
    }
}

/// <summary>A floor of the tower climb.</summary>
public sealed class ThroneNode : QvDataNodeBase
{
    public string peculiarityDescribe;
    public int hero_star, hero_grade, formation, monster_formation;
    public YongYeLevelType yongYeLevelType;
    public long[,]? first_award, day_award, first_clearance_award;
    public long first_gold, first_diamond;
    public int player_lv; // the floor's number
    public int hero_lv; // of the defenders, like the next two
    public long[]? hero_id; // the defenders; the first is the floor's boss

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        peculiarityDescribe = row.TryLang("peculiarityDescribe");
        player_lv = row.Int("player_lv", 0);
        hero_lv = row.Int("hero_lv", 0);
        hero_star = row.Int("hero_star", 0);
        hero_grade = row.Int("hero_grade", 0);
        formation = row.Int("formation", 0);
        yongYeLevelType = Json.TryNumber<int>(row.Text("gateType"), out var kind) ? (YongYeLevelType)kind : 0;
        hero_id = row.Has("hero_id") ? row.Longs("hero_id") : null;
        first_award = row["first_award"] == null ? null : row.Grid("first_award");
        first_gold = row.Long("gold", 0);
        first_diamond = row.Long("diamond", 0);
        day_award = row["day_award"] == null ? null : row.Grid("day_award");
        first_clearance_award = row["first_clearance_award"] == null ? null : row.Grid("first_clearance_award");
        monster_formation = row.TryInt("monster_formation");
    }
}

/// <summary>How strong computer-led arena opponents are, by account level.</summary>
public sealed class MobaRobotNode : QvDataNodeBase
{
    public int hero_lv, hero_star, hero_grade, equipment_grade, equipment_lv;

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        hero_lv = row.Int("hero_lv", 0);
        hero_star = row.Int("hero_star", 0);
        hero_grade = row.Int("hero_grade", 0);
        equipment_grade = row.Int("equipment_grade", 0);
        equipment_lv = row.Int("equipment_lv", 0);
    }
}

/// <summary>An emoticon of the chat.</summary>
public sealed class ExpressionNode : QvDataNodeBase
{
    public int id, icon_long, icon_high;
    public string icon_atlas;
    public int type; // 2 shows it in the picker
    public string icon_name; // the first picture of an animated one
    public int facelenth; // number of pictures, 0 for a still one

    public override void parseJson(object? jd)
    {
        var row = new Cells(jd);
        id = row.TryInt("id");
        type = row.TryInt("type");
        icon_atlas = row.TryText("icon_atlas");
        icon_name = row.TryText("expression_name");
        icon_long = row.TryInt("icon_long");
        icon_high = row.TryInt("icon_wide");
        facelenth = row.TryInt("facelenth");
    }
}

/// <summary>A line players can say with one tap.</summary>
public sealed class PVPQuickTalkTipsNode : QvDataNodeBase
{
    public string? info;
    public short id; // its place in the list

    public override void parseJson(object? jd)
    {
        if (jd == null)
            return;
        var row = new Cells(jd);
        id = row.Short("id", 0);
        info = row.Lang("info", null);
    }
}
