namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly UIThroneData throneData = new();
}

/// <summary>How far the player has climbed the lighthouse, and who got past the floor that was asked about last.</summary>
public sealed class UIThroneData
{
    /// <summary>The highest floor that was won; the next one can be fought.</summary>
    public int layer;

    /// <summary>0 while the day's rent waits.</summary>
    public int receive;
    public int residueCount;

    /// <summary>Seconds until the server's new day.</summary>
    public int nextRefresh;

    /// <summary>All floors, the lowest first.</summary>
    public List<ThroneNode> list = [];

    /// <summary>The power of those who wait on the floor of the records.</summary>
    public int record_def_fc;
    public int record_type, record_Layer;
    public List<UIIceTowerRecordData> recordList = [];
}

/// <summary>How somebody got past a floor.</summary>
public sealed class UIIceTowerRecordData
{
    public const int Places = 5;

    /// <summary>Stands for a place where nobody fought.</summary>
    public const int Nobody = -1;

    public int id;

    /// <summary>In seconds since 1970.</summary>
    public long battle_time;

    /// <summary>Where the fight can be watched again.</summary>
    public string recordName = "", record_replayUrl = "";
    public int layer, power, play_count;
    public string playerName = "";
    public int[] LeftLevels = new int[Places], LeftIDs = new int[Places], LeftStars = new int[Places],
        LeftSkin_ids = new int[Places], LeftGrades = new int[Places];
    public int[] RightLevels = new int[Places], RightIDs = new int[Places], RightStars = new int[Places],
        RightSkin_ids = new int[Places];
}
