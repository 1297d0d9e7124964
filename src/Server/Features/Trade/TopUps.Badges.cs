namespace Harbour.Server;

// What of it waits to be taken, by the numbers of the game's badges. The game lights those at 0.
internal sealed partial class TopUps
{
    /// <summary>How the game calls the two cards there.</summary>
    private const string Month = "7", Forever = "8";

    public static Body Waiting(Turn turn)
    {
        var (book, full) = (Book(turn), FullDays(turn));
        return new Body
        {
            ["100100"] = States(ProductsOf(turn, Product.Twice), id => StateOf(turn, id)),
            ["100200"] = new Body { [Month] = (int)CardState(turn, book.MonthCardUntil > turn.Now, book.MonthCardDay),
                [Forever] = ForeverState(turn) },

            // Of the days the game looks at the first, of the boxes at each.
            ["100400"] = new Body
            {
                ["recharge_time"] = book.LastTime,
                ["state"] = BonusesOf(turn, ForDays).Select((box, at) => new Body
                {
                    ["index"] = at + 1, ["rewarded"] = (int)(book.DaysTaken < full ? State.Waits : State.NotYet),
                    ["extraState"] = (int)(!book.Boxes.Contains((int)box.Key) && full >= box.Value.Condition ? State.Waits
                        : State.NotYet),
                }).ToArray(),
            },
            ["100500"] = States(ProductsOf(turn, Product.LevelParcel), id => StateOf(turn, id)),
            ["100600"] = OfSums(ForBuying),
            ["100700"] = OfSums(ForSpending),
        };

        Body OfSums(int type) => States(BonusesOf(turn, type), row => StateOf(turn, row.Key, row.Value), static row => row.Key);
    }

    private static Body States(IEnumerable<int> ids, Func<int, State> state) => States(ids, state, static id => id);

    private static Body States<T>(IEnumerable<T> rows, Func<T, State> state, Func<T, long> id)
    {
        var states = new Body();
        foreach (var row in rows)
            states[$"{id(row)}"] = (int)state(row);
        return states;
    }
}
