using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>How far a goal of the festival is.</summary>
public enum CarnivalRewardState { Goto, Reward, RewardDone }

/// <summary>A goal of the festival, as the server told it.</summary>
public sealed class CarnivalInfo(JsonMap goal)
{
    public readonly long id = AscertainUtil.TryGetLong(goal, "id", 0);
    public readonly int currentValue = AscertainUtil.TryGetInt(goal, "val", 0);
    public CarnivalRewardState state = (CarnivalRewardState)AscertainUtil.TryGetInt(goal, "status", 0);
}

/// <summary>The festival as the server told it last.</summary>
[PerAccount]
public static class CarnivalManager
{
    /// <summary>The last day that has begun, from 1 on.</summary>
    public static int CurrentDay;

    /// <summary>Seconds until it is over, when the server told them.</summary>
    public static long EndsAt;

    /// <summary>How often the bargain of the day that is shown was bought.</summary>
    public static int DicountBagStatus;

    public static Dictionary<long, CarnivalInfo> Goals = [];

    public static long RemainTime => Math.Max(0, EndsAt - Auxiliary.GetNowTime());

    /// <summary>The days in their order.</summary>
    public static List<CarnivalTarget> Days => DatasManager.Instance.GetDatas<CarnivalTarget>() ?? [];

    /// <summary>Asks how everything stands; the bargain is that of the day.</summary>
    public static void Ask(int day, Action done, Action? refused = null) =>
        RewardClaim.Ask(MessageID.carnival_list_req, new JsonMap { ["day"] = day }, reply =>
    {
        CurrentDay = AscertainUtil.TryGetInt(reply, "day", 0);
        EndsAt = Auxiliary.GetNowTime() + AscertainUtil.TryGetInt(reply, "leftTime", 0);
        DicountBagStatus = AscertainUtil.TryGetInt(reply, "discountNum", 0);
        Goals = (reply.GetValueOrDefault("list") as JsonMap[] ?? []).Select(static goal => new CarnivalInfo(goal))
            .DistinctBy(static goal => goal.id).ToDictionary(static goal => goal.id);
        done();
    }, refused);

    /// <summary>
    /// The goals on a tab of a day, both from 0 on: first what can be taken, then what is under way, then what was taken.
    /// </summary>
    public static (CarnivalTargetDetail Row, CarnivalInfo Info)[] GetWhichDayAndTabData(int day, int tab)
    {
        var kind = Days.ElementAtOrDefault(day)?.type?.value.ElementAtOrDefault(tab) ?? 0;
        return [.. (DatasManager.Instance.GetDatas<CarnivalTargetDetail>() ?? [])
            .Where(row => row.type == kind && Goals.ContainsKey(row.ID))
            .Select(static row => (row, Goals[row.ID]))
            .OrderBy(static goal =>
                goal.Item2.state switch { CarnivalRewardState.Reward => 0, CarnivalRewardState.Goto => 1, _ => 2 })];
    }
}
