namespace Harbour.Server;

/// <summary>
/// Bags that are offered to a player for a week, each once: on reaching a level, or winning a level of the story. Never two
/// within some days. In the player's first days a bag only waits behind its button: nothing opens by itself.
/// </summary>
internal sealed class Bags : Feature
{
    /// <summary>How the game names the button in town.</summary>
    private const int Button = 102;

    private const int OnLevel = 1;

    private const int QuietDays = 7;

    public override void Answer(Answers on) => on.Message(Ask.Bags, static call => call.Reply["data"] = Offered(call)
        .Select(static bag => new Body { ["activity_id"] = bag.Key, ["expire_time"] = (int)bag.Value }).ToArray());

    /// <summary>The player may just have earned the next offer.</summary>
    public override void After(Call call, int request)
    {
        if (!call.Touched<Belongings>() && !call.Touched<Progress>())
            return;
        var shelf = call.Of<Offers>();
        foreach (var (id, row) in call.Tables.Rows<Row>("TimeLimitBagData"))
        {
            if (shelf.Until.ContainsKey((int)id) || call.Now < shelf.Last + row.Interval
                || !row.Condition.All(condition => IsMet(call, condition)))
                continue;
            shelf.Until[(int)id] = call.Now + row.Duration;
            shelf.Last = call.Now;
            if (Visits.DayOf(call) > QuietDays)
                call.TellAfterwards(Say.NewBag, new Body { ["ret"] = 0,
                    ["data"] = new Body { ["activity_id"] = (int)id, ["expire_time"] = (int)(call.Now + row.Duration) } });
            return;
        }
    }

    /// <summary>Whether the bag can be bought now.</summary>
    public static bool IsOffered(Turn turn, int bag) => Offered(turn).Any(offer => offer.Key == bag);

    /// <summary>The button in town, as long as there is a bag.</summary>
    public static int[][] Icon(Turn turn) =>
        Offered(turn).Select(static bag => bag.Value).DefaultIfEmpty(0).Max() is > 0 and var end ? [[Button, (int)end]] : [];

    private static IEnumerable<KeyValuePair<int, long>> Offered(Turn turn) =>
        turn.Of<Offers>().Until.Where(bag => bag.Value > turn.Now && !turn.Of<Bought>().Times.ContainsKey(bag.Key));

    private static bool IsMet(Turn turn, int[] condition) =>
        condition[0] == OnLevel ? turn.Ledger.Level >= condition[1] : turn.Of<Progress>().Stars.ContainsKey(condition[1]);

    private sealed class Offers : ISaved
    {
        public static string Name => "bags";

        /// <summary>When each offer ends; those that are over stay, as none comes twice.</summary>
        public SortedDictionary<int, long> Until { get; set; } = [];

        /// <summary>When the last offer was made.</summary>
        public long Last { get; set; }
    }

    private sealed record Row(int[][] Condition, int Duration, int Interval);
}
