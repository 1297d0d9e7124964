/*
 * Works out what a task asks of the player and keeps it in the fields that suit the task's kind.
 * parseJson of the same class sets requiretype, then calls ReadGoal, which fills the fields for
 * that kind and leaves the other goal fields at 0, null or empty. Places later chooses by the same
 * requiretype, so it hands back the pair that ReadGoal filled. For those who join in a level
 * parseJson calls ReadHelpers, which shares ReadPairs with the goals that are counted by id.
 */
namespace Harbour.Game;

// What a task asks for, who joins the player for it in a level, and the names by which the task screens read it.
public partial class TaskDataNode
{
    /// <summary>
    /// ReadGoal sets it for kinds 1 and 2 only, so look at requiretype before taking it for a
    /// person or a level.
    /// </summary>
    public long opt1; // the person to talk to, or the level
    public long opt2; // the thing to use
    /// <summary>
    /// Filled by parseJson, not ReadGoal: opt3 only when setup1 is 2, opt4 only when setup2 is 2.
    /// With a setup of 1 or 3 the helpers are in the dictionaries below.
    /// </summary>
    public long opt3, opt4; // who joins at the first and at the second moment
    public long[]? opt5; // where to gather
    /// <summary>
    /// ReadGoal fills it for kind 8, Items in TaskKind, as well as for Kill.
    /// </summary>
    public OrderedDictionary<long, int> idAndcountDic = []; // monsters to beat
    public OrderedDictionary<long, int> setup1IDAndLevelDic = [], setup2IDAndLevelDic = []; // heroes who join, with their levels
    /// <summary>
    /// Built once at the end of parseJson from place1 and place2; setting Place1 or Place2
    /// afterwards doesn't change it.
    /// </summary>
    public int[] placeArr;
    /// <summary>
    /// Ids and counts belong together by name, waBaoId with waBaoCount and so on. A row fills one
    /// such pair at most, since it has a single requiretype.
    /// </summary>
    public long[]? waBaoId, pinTuId, xiuLiId, diaoYuId, fangPaoId, dianRanId, mieHuoId;
    public int[]? waBaoCount, pinTuCount, xiuLiCount, diaoYuCount, fangPaoCount, dianRanCount, mieHuoCount;

    /// <summary>
    /// The properties down to Reward_prop can only be read; the later ones also write straight
    /// through to their field. Arrays and dictionaries are handed out themselves, not as copies.
    /// </summary>
    public int Taskid => taskid;
    public byte Type => tasktype;
    public byte Requiretype => requiretype;
    public int Level => level;
    public int Prepose => prepose;
    public int Follow => follow;
    public long Acceptnpc => acceptnpc;
    public long Finishnpc => finishnpc;
    public string Taskname => taskname;
    public string Require => require;
    public string Taskinfo => taskinfo;
    public int[,] Reward_prop => reward_prop;
    public long Opt1 { get => opt1; set => opt1 = value; }
    public long Opt2 { get => opt2; set => opt2 = value; }
    public long Opt3 { get => opt3; set => opt3 = value; }
    public long Opt4 { get => opt4; set => opt4 = value; }
    public long[]? Opt5 { get => opt5; set => opt5 = value; }
    public OrderedDictionary<long, int> IdAndcountDic { get => idAndcountDic; set => idAndcountDic = value; }
    public int Lines { get => lines; set => lines = value; }
    public int Place1 { get => place1; set => place1 = value; }
    public int Condition1 { get => condition1; set => condition1 = value; }
    public int Place2 { get => place2; set => place2 = value; }
    public int Condition2 { get => condition2; set => condition2 = value; }
    public int Setup1 { get => setup1; set => setup1 = value; }
    public int Setup2 { get => setup2; set => setup2 = value; }
    public OrderedDictionary<long, int> Setup1IDAndLevelDic { get => setup1IDAndLevelDic; set => setup1IDAndLevelDic = value; }
    public OrderedDictionary<long, int> Setup2IDAndLevelDic { get => setup2IDAndLevelDic; set => setup2IDAndLevelDic = value; }
    public int[] PlaceArr { get => placeArr; set => placeArr = value; }
    public int MapID { get => mapID; set => mapID = value; }
    public int Task_effects { get => task_effects; set => task_effects = value; }
    public long[]? WaBaoId { get => waBaoId; set => waBaoId = value; }
    public long[]? PinTuId { get => pinTuId; set => pinTuId = value; }
    public long[]? XiuLiId { get => xiuLiId; set => xiuLiId = value; }
    public long[]? DiaoYuId { get => diaoYuId; set => diaoYuId = value; }
    public long[]? FangPaoId { get => fangPaoId; set => fangPaoId = value; }
    public long[]? DianRanId { get => dianRanId; set => dianRanId = value; }
    public long[]? MieHuoId { get => mieHuoId; set => mieHuoId = value; }
    public int[]? WaBaoCount { get => waBaoCount; set => waBaoCount = value; }
    public int[]? PinTuCount { get => pinTuCount; set => pinTuCount = value; }
    public int[]? XiuLiCount { get => xiuLiCount; set => xiuLiCount = value; }
    public int[]? DiaoYuCount { get => diaoYuCount; set => diaoYuCount = value; }
    public int[]? FangPaoCount { get => fangPaoCount; set => fangPaoCount = value; }
    public int[]? DianRanCount { get => dianRanCount; set => dianRanCount = value; }
    public int[]? MieHuoCount { get => mieHuoCount; set => mieHuoCount = value; }

    /// <summary>Where something is to be mended, dug up and the like, and how often.</summary>
    public (long[]? Ids, int[]? Counts) Places => requiretype switch
    {
        TaskKind.Dig => (waBaoId, waBaoCount),
        TaskKind.Jigsaw => (pinTuId, pinTuCount),
        TaskKind.Mend => (xiuLiId, xiuLiCount),
        TaskKind.Fish => (diaoYuId, diaoYuCount),
        TaskKind.Fireworks => (fangPaoId, fangPaoCount),
        TaskKind.Light => (dianRanId, dianRanCount),
        TaskKind.PutOut => (mieHuoId, mieHuoCount),
        _ => default,
    };

    /// <summary>What "Tracking_index" and "target_count" hold depends on the kind of task.</summary>
    private void ReadGoal(Cells row)
    {
        // These are the numbers of TaskKind written out, so a change there has to be made here
        // too. A kind without a case, such as 4 or 10, reads nothing and raises no error.
        switch (requiretype)
        {
            case 1 or 2:
                opt1 = row.Long("Tracking_index");
                break;
            case 3:
                // The cast gives null for a list held as another type, such as int[], instead of
                // throwing.
                opt5 = row["Tracking_index"] as long[];
                break;
            case 6 or 8:
                ReadPairs(row, "Tracking_index", idAndcountDic);
                break;
            case 7 or 9:
                opt2 = row.Long("Tracking_index");
                break;
            // From here to 18 the cases differ only in their fields and log texts. A further kind
            // of this sort needs a constant in TaskKind, two fields, a case here and an arm in
            // Places.
            case 12:
                ReadPlaces(row, out waBaoId, out waBaoCount, "挖宝的次数读表    ", "读表时挖宝的次数未获取到");
                break;
            case 13:
                ReadPlaces(row, out pinTuId, out pinTuCount, "拼图的次数读表    ", "读表时拼图的次数未获取到");
                break;
            case 14:
                ReadPlaces(row, out xiuLiId, out xiuLiCount, "修理的次数读表    ", "读表时修理的次数未获取到 ");
                break;
            case 15:
                ReadPlaces(row, out diaoYuId, out diaoYuCount, "钓鱼的次数读表    ", "读表时钓鱼的次数未获取到 ");
                break;
            case 16:
                ReadPlaces(row, out fangPaoId, out fangPaoCount, "放炮的次数读表    ", "读表时放炮的次数未获取到--");
                break;
            case 17:
                ReadPlaces(row, out dianRanId, out dianRanCount, "点燃的次数读表    ", "读表时点燃的次数未获取到");
                break;
            case 18:
                ReadPlaces(row, out mieHuoId, out mieHuoCount, "灭火的次数读表    ", "读表时灭火的次数未获取到---------");
                break;
        }
    }

    /// <summary>Places on maps have ids beyond 32 bits; smaller ones are none.</summary>
    private static void ReadPlaces(Cells row, out long[]? ids, out int[]? counts, string countLine, string noCounts)
    {
        ids = row["Tracking_index"] as long[];
        counts = row["target_count"] as int[];
        // Missing counts are logged but don't stop the load, so ids can be set while counts is
        // null.
        if (counts == null)
            GameDebug.LogError(noCounts, DebugLevel.Task);
        foreach (var count in counts ?? [])
            GameDebug.Log(countLine + count, DebugLevel.Task);
    }

    private static void ReadHelpers(Cells row, string column, OrderedDictionary<long, int> levels)
    {
        // The test lets a task have a setup of 1 or 3 without a list of helpers: the dictionary
        // then stays empty and ReadPairs isn't called.
        if (Json.Values(row[column]) != null)
            ReadPairs(row, column, levels);
    }

    private static void ReadPairs(Cells row, string column, OrderedDictionary<long, int> pairs)
    {
        foreach (var pair in row.FullLists(column))
        {
            if (pair.Length < 2)
                throw new BadCellException(column, "holds an entry that is no pair");
            // A repeated id keeps its first position but takes the last number:
            // [[501,2],[502,5],[501,3]] gives 501 with 3, then 502 with 5. Numbers after the
            // second are ignored.
            pairs[pair[0]] = pair[1];
        }
    }
}
