namespace Harbour.Server;

/// <summary>Thanks players who show the game to others, once a day.</summary>
internal sealed class Sharing : Feature
{
    public override void Answer(Answers on)
    {
        on.Message(Ask.Shared, call =>
        {
            var shared = call.Of<Shared>();
            call.Reply["isshare"] = shared.Day == call.Today ? 1 : 0;
            call.Reply["count"] = shared.Count;
        });
        on.Message(Ask.Share, call =>
        {
            var shared = call.Of<Shared>();
            if (shared.Day == call.Today)
                return;
            var gifts = call.Tables.Rows<Gift>("shareRewards");
            call.Ledger.Give(gifts[shared.Count % gifts.Count + 1].Rewards);
            (shared.Day, shared.Count) = (call.Today, shared.Count + 1);
        });
    }

    private sealed record Gift(long[][] Rewards);

    private sealed class Shared : ISaved
    {
        public static string Name => "sharing";

        /// <summary>Days on which the game was shared.</summary>
        public int Count { get; set; }

        /// <summary>The last of them.</summary>
        public long Day { get; set; }
    }
}
