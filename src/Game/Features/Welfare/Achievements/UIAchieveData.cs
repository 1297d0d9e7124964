using Harbour.Engine;

namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly UIAchieveData uiAchieveData = new();
}

/// <summary>The player's achievements, as the server told them last.</summary>
[PerAccount]
public sealed class UIAchieveData
{
    /// <summary>The achievement level, and levels whose reward was taken.</summary>
    public static int jindu_level;
    public static int[] achvLvReward = [];

    private int allServiceRanking;

    /// <summary>Those whose reward waits, and those whose reward was taken.</summary>
    public int[] achvComp { get; private set; } = [];

    public int[] achvReward { get; private set; } = [];

    /// <summary>Those under way that the overview shows.</summary>
    public int[] achvCompWill { get; private set; } = [];

    /// <summary>How far the player is, by achievement.</summary>
    public Dictionary<long, int> AllId_dic { get; } = [];

    /// <summary>Points of each kind, from 1 on, and of all.</summary>
    public Dictionary<int, int> achieveing { get; } = [];

    public int jindu_hand { get; private set; }

    /// <summary>Points since the level was reached.</summary>
    public int jindu_level_sli { get; private set; }

    /// <summary>Told the new place among all.</summary>
    public Action<int>? allServiceRankAction { get; set; }

    /// <summary>The player's place among all; 0 without one.</summary>
    public int AllServiceRanking
    {
        get => allServiceRanking;
        set
        {
            if (value == allServiceRanking)
                return;
            allServiceRanking = value;
            allServiceRankAction?.Invoke(value);
        }
    }

    /// <summary>All achievements in the order of their table.</summary>
    public static IEnumerable<AchieveAllNode> Rows => Tables.Rows<AchieveAllNode>();

    public static IEnumerable<Achieve_rewardNode> Levels => Tables.Rows<Achieve_rewardNode>();

    public int ProgressOf(AchieveAllNode row) => AllId_dic.GetValueOrDefault(row.achievements_id);

    /// <summary>Takes what the server says of all achievements, or of one kind.</summary>
    internal void Take(JsonMap reply)
    {
        achvReward = GetData(reply, "achvRewardId");
        if (reply.GetValueOrDefault("achvInfo") is JsonMap all)
        {
            AllServiceRanking = AscertainUtil.TryGetInt(all, "achvRank", 0);
            foreach (var kind in Rows.Select(static row => row.type).Distinct())
                achieveing[kind] = AscertainUtil.TryGetInt(all, $"achvPointsType{kind}", 0);
            jindu_hand = AscertainUtil.TryGetInt(all, "achvPointsTotal", 0);
            jindu_level = AscertainUtil.TryGetInt(all, "achievementLevel", 0);
            jindu_level_sli = AscertainUtil.TryGetInt(all, "achievementExps", 0);
            achvLvReward = all.GetValueOrDefault("achvLvReward") as int[] ?? [];
            achvComp = GetData(all, "achvIdComplete");
            var near = reply.GetValueOrDefault("achvCompWillInfo") as JsonMap ?? [];
            achvCompWill = [.. near.Keys.Select(FerrowUtil.StringToInt)];
            foreach (var id in near.Keys)
                AllId_dic[FerrowUtil.StringToInt(id)] = AscertainUtil.TryGetInt(near, id, 0);
        }
        else if (reply.GetValueOrDefault("achvInfo") is JsonMap[] kind)
        {
            // Those of other kinds stay as the overview told them.
            var ids = new HashSet<long>();
            foreach (var row in kind)
            {
                var id = AscertainUtil.TryGetLong(row, "achievementId", 0);
                ids.Add(id);
                AllId_dic[id] = AscertainUtil.TryGetInt(row.GetValueOrDefault("conditionState") as JsonMap, "N", 0);
            }

            achvComp = [.. achvComp.Where(id => !ids.Contains(id)), .. GetData(reply, "completeId")];
        }
    }

    /// <summary>Numbers that come as texts; without the key there are none.</summary>
    private static int[] GetData(JsonMap data, string key) =>
        data.GetValueOrDefault(key) is string[] texts ? Array.ConvertAll(texts, FerrowUtil.StringToInt) : [];
}
