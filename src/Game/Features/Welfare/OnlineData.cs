using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The gifts for minutes played today: which came last, and how long it is until the next.</summary>
[PerAccount]
public sealed class OnlineData : Singleton<OnlineData>
{
    /// <summary>All gifts of the day were taken.</summary>
    public const int AllTaken = -1;

    private const long Never = 10000;

    /// <summary>The gift that was taken last; 0 is none today.</summary>
    public static int currRewardId;

    private static string timeStringKey = "";
    private static uint lastPlayerId;

    /// <summary>Seconds played since the last gift.</summary>
    public static long CurrOnlineTime => Global.onlineTimer + GetTimeOffset();

    /// <summary>Seconds of today that were saved.</summary>
    public static int GetTimeOffset()
    {
        var player = playerData.GetInstance().selfData.playerId;
        if (timeStringKey.Length == 0 || lastPlayerId != player)
            (timeStringKey, lastPlayerId) = ("TodayRecordOnlineTime" + player, player);
        return Settings.Get(timeStringKey, 0);
    }

    /// <summary>Seconds until the next gift; below 0 it waits.</summary>
    public long GetCountDown()
    {
        var gifts = QvDataNodeTable<OnlineRewardNode>.GetSingleton().DataNodeList;
        return gifts != null && currRewardId >= 0 && currRewardId < gifts.Count
            ? gifts.GetAt(currRewardId).Value.online_time * 60 - CurrOnlineTime
            : Never;
    }
}

/// <summary>Which gifts for time played can be taken, and which were.</summary>
public sealed class OnlineRewardInfo(bool bCanTake, int nRewardID, int nRemainTime, int nRewardBits)
{
    private const int Gifts = 5;

    public bool CanTakeReward = bCanTake;
    public int RewardID = nRewardID;
    public int RemainTime = nRemainTime;

    /// <summary>Taken, by place.</summary>
    public List<bool> OnlineRewards = [.. Enumerable.Range(0, Gifts).Select(i => (nRewardBits >> i & 1) != 0)];

    public float TimeCountDown;
}
