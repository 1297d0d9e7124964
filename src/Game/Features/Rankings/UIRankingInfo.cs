namespace Harbour.Game;

/// <summary>The ranking lists, by the number that the server knows them by.</summary>
public enum RankingTabBtnType
{
    None = -1,

    /// <summary>The three lists of large guests together; shows the first of them.</summary>
    BattleOfTheGods = 0,
    Arena = 10,
    Qualifying = 20,
    Level = 30,
    HeroInjury = 40,
    HeroStars = 50,
    SkinCount = 60,
    AdventureStar = 70,
    CorruptAncientTrees = 81,
    CavalryCommander = 82,
    ConfusedBelievers = 83,
    IceTower = 90,
    EndlessPractice = 100,
    Pet = 110,
    Mount = 120,
    Achievement = 130,
    Activity_Gold = 140,
}

/// <summary>A player's place on a ranking list, and what earned it.</summary>
public sealed class UIRankingInfo
{
    public long playerId;

    /// <summary>From 1; 0 is not on the list.</summary>
    public int ranking;
    public int heroId;
    public long heroSkinId;
    public string playerName = "";
    public string societyName = "";
    public string societyIconName = "";
    public int dangrading;
    public int teamLevel;
    public int injuryCount;

    /// <summary>Power of the team that defends a place on the Gladiators' Stage.</summary>
    public int strength;

    /// <summary>Likes received.</summary>
    public int popularity;

    /// <summary>This player has liked them already.</summary>
    public bool isPraise;
    public int heroStartsCount;
    public int skinCount;
    public int riskStarsCount;
    public int damageCount;
    public int currentDepth;
    public int clearanceCount;
    public string clearanceTime = "";
    public int petCount;
    public int mountCount;
    public int achievementLevel;
    public int achievementExp;
    public int currType;

    /// <summary>A row of <see cref="GrandNode"/>.</summary>
    public long grade;

    /// <summary>Reads a row of the list that the server calls <paramref name="type"/>.</summary>
    public static UIRankingInfo Read(JsonMap? row, int type)
    {
        var info = ReadResult(row, type);
        info.playerId = AscertainUtil.TryGetLong(row, "playerId", 0);
        info.heroId = AscertainUtil.TryGetInt(row, "heroId", 0);
        info.heroSkinId = AscertainUtil.TryGetInt(row, "heroSkinId", 0);
        info.playerName = AscertainUtil.TryGetString(row, "name", "");
        info.societyIconName = AscertainUtil.TryGetString(row, "societyIcon", "");
        info.teamLevel = AscertainUtil.TryGetInt(row, "teamLevel", 0);
        return info;
    }

    /// <summary>Reads the player's own row: who they are, the game knows.</summary>
    public static UIRankingInfo ReadOwn(JsonMap row, int type)
    {
        var (info, self) = (ReadResult(row, type), playerData.GetInstance().selfData);
        info.playerId = self.playerId;
        info.heroId = (int)self.heroId;
        info.heroSkinId = self.playerSkinId;
        info.playerName = self.playeName;
        info.teamLevel = self.level;
        return info;
    }

    private static UIRankingInfo ReadResult(JsonMap? row, int type) => new()
    {
        currType = type,
        ranking = AscertainUtil.TryGetInt(row, "ranking", 0),
        societyName = AscertainUtil.TryGetString(row, "societyName", ""),
        dangrading = AscertainUtil.TryGetInt(row, "dangrading", 0),
        injuryCount = AscertainUtil.TryGetInt(row, "injuryCount", 0),
        strength = AscertainUtil.TryGetInt(row, "strength", 0),
        popularity = AscertainUtil.TryGetInt(row, "popularity", 0),
        isPraise = AscertainUtil.TryGetInt(row, "isPraise", 0) == 1,
        heroStartsCount = AscertainUtil.TryGetInt(row, "heroStarsCount", 0),
        skinCount = AscertainUtil.TryGetInt(row, "skinCount", 0),
        riskStarsCount = AscertainUtil.TryGetInt(row, "starsCount", 0),
        damageCount = AscertainUtil.TryGetInt(row, "damage", 0),
        currentDepth = AscertainUtil.TryGetInt(row, "currentDepth", 0),
        clearanceCount = AscertainUtil.TryGetInt(row, "clearance", 0),
        clearanceTime = AscertainUtil.TryGetString(row, "clearanceTime", ""),
        petCount = AscertainUtil.TryGetInt(row, "petCount", 0),
        mountCount = AscertainUtil.TryGetInt(row, "mountCount", 0),
        achievementLevel = AscertainUtil.TryGetInt(row, "achievementLevel", 0),
        achievementExp = AscertainUtil.TryGetInt(row, "achievementExp", 0),
        grade = AscertainUtil.TryGetInt(row, "grade", 0),
    };
}
