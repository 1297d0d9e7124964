namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly PlayerInfoDataTips playerInfoDataTips = new();
}

/// <summary>What the server told about the player whose card is shown.</summary>
public sealed class PlayerInfoDataTips
{
    public long playerId;
    public long accountId;

    /// <summary>The icon of the hero's usual look.</summary>
    public string iconId = "";
    public long heroId;
    public long skinId;
    public int rarity;
    public long unionId;
    public string name = "";
    public int lv;
    public string unionName = "";
    public int isFriend;
    public int battlesType;
    public int sunFight;
    public int rank;

    /// <summary>What the town says of them.</summary>
    public string about = "";
    public List<RankItemTipsData> rankItemTipsOneList = [];
    public List<RankItemTipsData> rankItemTipsTwoList = [];
    public RankItemTipsData? rankItemTipsSneak;
}

/// <summary>A hero in another player's line-up.</summary>
public sealed class RankItemTipsData
{
    /// <summary>The place in the line-up, from 1; 0 for an empty one.</summary>
    public int id;
    
    /// <summary>The hero.</summary>
    public long iconId;
    public int lv;
    public int star;
    public int grade;
    public int fight;
}
