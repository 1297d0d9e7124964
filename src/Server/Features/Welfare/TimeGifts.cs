namespace Harbour.Server;

/// <summary>
/// Gifts of each day for time spent in the game: one after the other, each so many minutes after the one before.
/// </summary>
internal sealed class TimeGifts : Feature
{
    /// <summary>Between two signs of life that lie further apart the player was away.</summary>
    private const int LongestPause = 60;

    /// <summary>What was played since isn't stored each second.</summary>
    private const int Step = 10;

    public override void Answer(Answers on)
    {
        on.Message(Ask.TimeGifts, static call => Describe(call, Clock(call)));
        on.Message(Ask.TakeTimeGift, static call =>
        {
            var clock = Clock(call);
            if (call.Tables.Rows<Row>("onlineReward").GetValueOrDefault(clock.Taken + 1) is not { } gift)
                throw new Refusal("already_taken");
            if (clock.Seconds < gift.OnlineTime * 60)
                throw new Refusal("not_finished");
            call.Ledger.Give(Thing.Gold, gift.Gold);
            call.Ledger.Give(Thing.Diamonds, gift.Diamond);
            call.Ledger.Give(gift.Item);
            (clock.Taken, clock.Seconds) = (clock.Taken + 1, 0);
            Describe(call, clock);
        });
    }

    public override void Enter(Turn turn) => Clock(turn).Seen = turn.Now;

    public override void After(Call call, int request)
    {
        if (request == Ask.Ping)
            Clock(call);
    }

    private static void Describe(Call call, PlayClock clock) =>
        (call.Reply["rewardId"], call.Reply["seconds"]) = (clock.Taken, clock.Seconds);

    private static PlayClock Clock(Turn turn)
    {
        var (clock, today) = (turn.Of<PlayClock>(), turn.Today);
        if (clock.Day != today)
            (clock.Day, clock.Taken, clock.Seconds, clock.Seen) = (today, 0, 0, turn.Now);
        var passed = turn.Now - clock.Seen;
        if (passed is >= 0 and < Step)
            return clock;
        clock.Seen = turn.Now;
        if (passed is > 0 and <= LongestPause)
            clock.Seconds += (int)passed;
        return clock;
    }

    private sealed class PlayClock : ISaved
    {
        public static string Name => "timegifts";

        public int Day { get; set; }

        public int Taken { get; set; }

        /// <summary>Played since the last gift, or since the day began.</summary>
        public int Seconds { get; set; }

        /// <summary>When the player was last there.</summary>
        public long Seen { get; set; }
    }

    private sealed record Row(int OnlineTime, int Diamond, int Gold, long[][] Item);
}
