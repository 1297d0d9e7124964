namespace Harbour.Server;

/// <summary>Thanks players who show the game to others, once a day.</summary>
internal sealed class Sharing : Feature
{
    private const int SecondsPerDay = 24 * 60 * 60;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Shared, call =>
        {
            var shared = call.Of<Shared>();
            call.Reply["isshare"] = shared.Day == Today(call) ? 1 : 0;
            call.Reply["count"] = shared.Count;
        });
        on.Message(Ask.Share, call =>
        {
            var shared = call.Of<Shared>();
            if (shared.Day == Today(call))
                return;
            var gifts = call.Tables.Rows<Gift>("shareRewards");
            call.Ledger.Give(gifts[shared.Count % gifts.Count + 1].Rewards);
            (shared.Day, shared.Count) = (Today(call), shared.Count + 1);
        });
    }

    private static long Today(Turn turn) => turn.Now / SecondsPerDay;

    private sealed record Gift(long[][] Rewards);

    private sealed class Shared : ISaved
    {
        public static string Name => "sharing";

        /// <summary>Days on which the game was shared.</summary>
        public int Count { get; set; }

        /// <summary>The last of them, counted from 1970.</summary>
        public long Day { get; set; }
    }
}
