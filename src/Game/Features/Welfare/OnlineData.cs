using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The gifts for minutes played today: which came last, and how long it is until the next. The server counts the minutes.
/// </summary>
[PerAccount]
public sealed class OnlineData : Singleton<OnlineData>
{
    /// <summary>The gift that was taken last; 0 is none today.</summary>
    public static int currRewardId;

    /// <summary>When the player had played for so long since the last gift.</summary>
    private static double countedAt;
    private static int played;

    public static OnlineRewardNode[] Gifts => [.. Tables.Rows<OnlineRewardNode>()];

    /// <summary>All gifts of the day were taken.</summary>
    public static bool IsOver => currRewardId >= (QvDataNodeTable<OnlineRewardNode>.GetSingleton().DataNodeList?.Count ?? 0);

    /// <summary>Takes what the server says; nothing means that the day begins.</summary>
    public static void Take(JsonMap? reply)
    {
        currRewardId = AscertainUtil.TryGetInt(reply, "rewardId", 0);
        (played, countedAt) = (AscertainUtil.TryGetInt(reply, "seconds", 0), Time.RealSeconds);
    }

    /// <summary>What is in a gift.</summary>
    public static List<ItemData> Things(OnlineRewardNode gift)
    {
        const long gold = 114000100, diamonds = 114000200;
        return [.. RewardClaim.Things(gift.goodsItem),
            .. RewardClaim.Things(new[,] { { diamonds, (long)gift.diamond }, { gold, gift.gold } })];
    }

    /// <summary>Takes the next gift and shows it; the end is told whether it came or not.</summary>
    public static void Claim(Action ended)
    {
        var things = Things(Gifts[currRewardId]);
        RewardClaim.Ask(MessageID.common_draw_online_reward_req, [], reply =>
        {
            Take(reply);
            RewardClaim.Show(things);
            ended();
        }, () =>
        {
            MessageController.Instance.Send(MessageID.common_query_online_reward_req, C2SMessageType.Active);
            ended();
        });
    }

    /// <summary>A new day: nothing was taken yet.</summary>
    internal static void BeginDay() => Take(null);

    /// <summary>Seconds until the next gift; 0 when it waits.</summary>
    public long GetCountDown() =>
        QvDataNodeTable<OnlineRewardNode>.GetSingleton().DataNodeList is { } gifts && currRewardId < gifts.Count
        ? Math.Max(0, gifts.GetAt(currRewardId).Value.online_time * 60 - played - (long)(Time.RealSeconds - countedAt))
        : 0;
}

public partial class Game
{
    static partial void BeginDay() => OnlineData.BeginDay();
}
