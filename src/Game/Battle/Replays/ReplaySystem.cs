using System.Text;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A battle that is recorded, or watched again. Records say who walked, struck, cast and fell when; what blows do is worked out
/// anew. The scene moves it on.
/// </summary>
[PerAccount]
public sealed partial class ReplaySystem
{
    private const int ChunkSize = 100;

    /// <summary>None while nothing is recorded or watched.</summary>
    public static ReplaySystem? Instance;

    /// <summary>The name under which the next record is sent.</summary>
    public static string fileName = "";

    /// <summary>A battle is recorded; one is watched again; its clock runs.</summary>
    public bool isRecordMode, isReplayMode, isReplaying;

    /// <summary>The scene of this battle is still to come.</summary>
    public bool isAwaited;

    public RecordAllData allData = new();
    public ReplayConvert convert = new();

    /// <summary>The units that are recorded, by their names there.</summary>
    public Dictionary<string, ReplayElementBase> elementDict = [];

    /// <summary>Runs once, when everything has been shown.</summary>
    public Action? onReplayEnd;

    /// <summary>Who is watched: records don't tell names.</summary>
    public (string Name, int Level, int Face) opponent = ("", 0, 0);

    private readonly StringBuilder finished = new();

    /// <summary>What was told of units who hadn't come yet.</summary>
    private readonly List<RecordData> early = [];
    private float? startTime;
    private int index;

    /// <summary>Begins anew: whatever was recorded or watched before is over.</summary>
    public static ReplaySystem Create() => Instance = new ReplaySystem();

    /// <summary>A battle between these teams begins, and will be recorded.</summary>
    /// <param name="formation">How the own team stands; the other one tells it itself.</param>
    public static void Record(OpenSourceType type, JsonMap own, long formation, JsonMap theirs)
    {
        own["formation_type"] = formation;
        Create().RecordInit((int)type, own, theirs);
        fileName = $"{playerData.GetInstance().selfData.playerId}_{Auxiliary.GetNowTime()}.json";
    }

    public static void DestroyThis() => Instance = null;

    /// <summary>A battle between these teams will be recorded.</summary>
    public void RecordInit(int type, JsonMap ownHeroDict, JsonMap enemyHeroDict)
    {
        (isRecordMode, isAwaited) = (true, true);
        allData = new RecordAllData { init = new RecordInitData { ty = type, oh = ownHeroDict, eh = enemyHeroDict } };
    }

    /// <summary>The fight begins: from now on things are written down, or shown.</summary>
    public void Start() => (startTime, isReplaying, isAwaited, index) = (Time.Seconds, isReplayMode, false, 0);

    /// <summary>Writes down what happens to a unit. Before the fight nothing does.</summary>
    public void RecordBattle(string replayId, RecordType type, Action<RecordData> fill)
    {
        if (!isRecordMode || startTime is not { } start)
            return;
        var record = new RecordData(Time.Seconds - start, replayId, type);
        fill(record);
        allData.dataList.Add(record);
        if (allData.dataList.Count < ChunkSize)
            return;
        finished.Append(Jsontext.WriteData(allData.dataList)).Append('|');
        allData.dataList.Clear();
    }

    /// <summary>The whole record. Nothing is written down afterwards.</summary>
    public string GetRecordData()
    {
        isRecordMode = false;
        return finished.Append(Jsontext.WriteData(allData.dataList)).Append('&').Append(Jsontext.WriteData(allData.init))
            .ToString();
    }

    /// <summary>Lets happen what is due.</summary>
    public void Replay()
    {
        if (!isReplaying || startTime is not { } start)
            return;
        for (; index < allData.dataList.Count && allData.dataList[index].ti <= Time.Seconds - start; index++)
        {
            var record = allData.dataList[index];
            if (elementDict.GetValueOrDefault(record.id).Alive() is { } unit)
                unit.Show(record);
            else
                early.Add(record);
        }

        if (index < allData.dataList.Count)
            return;
        isReplaying = false;
        onReplayEnd?.Invoke();
    }

    /// <summary>A unit takes part. In a window it may come a moment later than it did, and catches up.</summary>
    internal void Join(ReplayElementBase unit)
    {
        elementDict[unit.replayId] = unit;
        foreach (var record in early)
        {
            if (record.id == unit.replayId)
                unit.Show(record);
        }
    }
}

/// <summary>Turns records into what battles use.</summary>
public sealed class ReplayConvert
{
    /// <summary>A unit's name in a record: its hero, its side, its number there.</summary>
    public static string GetReplayIdByIds(long id, uint groupIndex, int numberIndex) =>
        string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{id}_{groupIndex}_{numberIndex}");

    /// <summary>Heroes by their seats; what else a team tells is no hero.</summary>
    public HeroData?[] GetHerosDataByDict(JsonMap records, int length)
    {
        var heroes = new HeroData?[length];
        for (var seat = 0; seat < length; seat++)
        {
            if (records.GetValueOrDefault(Json.TextOf(seat + 1)) is JsonMap { Count: > 0 } hero)
                heroes[seat] = new HeroData(hero);
        }

        return heroes;
    }
}
