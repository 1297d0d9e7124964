using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A battle that is recorded, or watched again.</summary>
public partial class ReplaySystem
{
    /// <summary>None while nothing is recorded or watched.</summary>
    public static ReplaySystem? Instance;

    /// <summary>A battle is watched again; one is recorded.</summary>
    public bool isReplayMode, isRecordMode;

    /// <summary>The units that are recorded, by their names there.</summary>
    public OrderedDictionary<string, ReplayElementBase> elementDict = [];

    public ReplayAscertain ascertain = new();

    public ReplayConvert convert = new();

    public ReplayRecord GetAllData = new();
}

/// <summary>Lies on a unit that is recorded, and hears what is written down.</summary>
public partial class ReplayElementBase : Component
{
    public string replayId = "";

    /// <summary>The unit has died: gets who killed it, by their name in the record.</summary>
    [NotContent] public Action<string>? onDeath;

    /// <summary>All damage that a unit did: gets its name in the record.</summary>
    [NotContent] public Action<string, int>? onRecordDamage;
}

/// <summary>Says what of a battle is written down.</summary>
public partial class ReplayAscertain
{
    public bool CanRecordDeath(CharacterState cs) => Find(cs.ReplayId)?.onDeath is not null;

    public bool CanRecordDamage(string replayId) => Find(replayId)?.onRecordDamage is not null;

    private static ReplayElementBase? Find(string replayId) =>
        ReplaySystem.Instance is { isRecordMode: true } system ? system.elementDict.GetValueOrDefault(replayId) : null;
}

/// <summary>What is known of a battle that can be watched again.</summary>
public partial class ReplayRecord
{
    /// <summary>The line-ups of both sides, by place.</summary>
    public (JsonMap oh, JsonMap eh) init = ([], []);
}

/// <summary>Turns records into what battles use.</summary>
public partial class ReplayConvert
{
    public HeroData?[] GetHerosDataByDict(JsonMap records, int length)
    {
        NotYet.Built("ReplayConvert.GetHerosDataByDict");
        return new HeroData?[length];
    }
}
