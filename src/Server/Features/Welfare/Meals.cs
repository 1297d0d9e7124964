/*
 * Gives energy for the meal whose hours match the server's local time, and keeps which meals were
 * eaten. The code reaches that record through Plates, which empties it on a new day; read directly
 * with Of, it could still hold an earlier day's meals.
 */
namespace Harbour.Server;

/// <summary>Three free meals a day, each in its hours.</summary>
internal sealed class Meals : Feature
{
    public override void Answer(Answers on)
    {
        on.Message(Ask.Eat, static call =>
        {
            var (plates, hour) = (Plates(call), call.Server.Time.GetLocalNow().TimeOfDay.TotalHours);
            // Both ends of the hours count: a meal from 12 to 14 is still given at 14:00 sharp,
            // but not a second later. Where no row matches, the default pair has a null Value, so
            // the pattern fails.
            if (RowsOf(call).FirstOrDefault(row => hour >= row.Value.StartTime && hour <= row.Value.EndTime)
                is not { Value: { } meal, Key: var id })
                throw new Refusal("not_open");
            if (!plates.Eaten.Add((int)id))
                throw new Refusal("already_taken");
            call.Ledger.Give(Thing.Energy, meal.PhysicalPower);
            call.Of<Deeds>()[Deeds.Meals]++;
            call.Reply["index"] = (int)id;
        });
    }

    public override void Wait(Turn turn, Body waiting) => waiting.Add(Waiting(Plates(turn)));

    /// <summary>Today's meals as bits.</summary>
    public static int Eaten(Turn turn) => Plates(turn).Eaten.Sum(static meal => 1 << meal - 1);

    private static IEnumerable<KeyValuePair<long, Row>> RowsOf(Turn turn) =>
        turn.Tables.Rows<Row>("meal").Where(static row => row.Value.Released == 1);

    private static EmptyPlates Plates(Turn turn)
    {
        var (plates, today) = (turn.Of<EmptyPlates>(), turn.Today);
        if (plates.Day != today)
            (plates.Day, plates.Eaten) = (today, []);
        return plates;
    }

    /// <summary>
    /// The highest meal number eaten today, or 0 when there was none, as Max of an empty set of int
    /// is 0.
    /// </summary>
    private static Body Waiting(EmptyPlates plates) => new() { ["70200"] = new Body { ["conf_id"] = plates.Eaten.Max } };

    private sealed class EmptyPlates : ISaved
    {
        public static string Name => "meals";

        public int Day { get; set; }

        /// <summary>Meals of that day, by their number.</summary>
        public SortedSet<int> Eaten { get; set; } = [];
    }

    /// <param name="StartTime">Hours of the day.</param>
    private sealed record Row(int StartTime, int EndTime, int PhysicalPower, int Released);
}
