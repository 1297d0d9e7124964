/*
 * Works out which gifts of three tables a player may take, and hands them out. No stored flag says
 * that a gift waits: LoginState, LevelState and SettlingState work it out anew from the ids in
 * Unwrapped and from the player's visits, level or chapters. A request for one gift passes that
 * state to Take, which refuses or notes the id, and only then does the ledger pay. Enter sends the
 * settling gifts and notes in told what they depended on; After sends them again when that has
 * changed.
 */
namespace Harbour.Server;

/// <summary>
/// Gifts that wait until they are taken, each once: for the first days on which the player came, for settling in, and for levels.
/// </summary>
internal sealed class WelcomeGifts : Feature
{
    /// <summary>
    /// What has opened gifts for settling in, as each player's game knows it: the end of the first chapter, and the day.
    /// </summary>
    private readonly Dictionary<long, (bool, int)> told = [];

    /// <summary>So long the gifts for settling in can be taken.</summary>
    private const int Settling = 30;

    private enum State
    {
        /// <summary>
        /// Waits is 0 and Taken 1 from here on. The game gets these numbers as st and state, so
        /// their order is part of the replies.
        /// </summary>
        NotYet = -1,
        Waits,
        Taken,
    }

    public override void Answer(Answers on)
    {
        on.Message(Ask.LoginGifts, static call =>
        {
            call.Reply["day"] = Visits.Of(call).Count;
            call.Reply["rewards"] = call.Tables.Rows<LoginRow>("newbieReward")
                .Select(row => new Body { ["id"] = row.Key, ["st"] = (int)LoginState(call, row.Key) }).ToArray();
        });
        on.Message(Ask.TakeLoginGift, static call =>
        {
            var day = call.Asked.Int("id");
            var row = call.Tables.Row<LoginRow>("newbieReward", day);
            Take(LoginState(call, day), call.Of<Unwrapped>().Days, day);
            call.Ledger.Give(row.Item);
            call.Reply["id"] = day;
        });
        on.Message(Ask.TakeLoginGifts, static call =>
        {
            // Fixed before the loop adds to Days, and known to wait, so the loop needs no Take.
            // With a count of 3 and day 1 taken, the gifts of days 2 and 3 are given and the reply
            // is 2.
            var waiting = call.Tables.Rows<LoginRow>("newbieReward").Where(row => LoginState(call, row.Key) == State.Waits)
                .ToArray();
            if (waiting.Length == 0)
                throw new Refusal("not_finished");
            foreach (var (day, row) in waiting)
            {
                call.Of<Unwrapped>().Days.Add((int)day);
                call.Ledger.Give(row.Item);
            }

            call.Reply["newbieReward"] = waiting.Length;
        });
        on.Message(Ask.SettlingGifts, static call => call.Reply.Add(Settle(call)));
        on.Message(Ask.TakeSettlingGift, static call =>
        {
            var id = call.Asked.Int("id");
            var row = call.Tables.Row<SettlingRow>("Noob66Data", id);
            Take(SettlingState(call, id, row), call.Of<Unwrapped>().Settling, id);
            call.Ledger.Give(call.Tables.Row<Loot>("LootData", row.AwardId).Show);
            call.Reply["data"] = new Body { ["id"] = id };
        });
        on.Message(Ask.LevelGifts, static call => call.Reply["rewards"] = call.Tables.Rows<LevelRow>("upgradeReward")
            .Select(row => new Body { ["id"] = row.Key, ["st"] = (int)LevelState(call, row.Key, row.Value) }).ToArray());
        on.Message(Ask.TakeLevelGift, static call =>
        {
            var id = call.Asked.Int("id");
            var row = call.Tables.Row<LevelRow>("upgradeReward", id);
            Take(LevelState(call, id, row), call.Of<Unwrapped>().Levels, id);
            call.Ledger.Give(Thing.Gold, row.Gold);
            call.Ledger.Give(Thing.Diamonds, row.Diamond);
            call.Ledger.Give(Thing.Energy, row.Power);
            call.Ledger.Give(row.Item);
            call.Reply["id"] = id;
        });
    }

    /// <summary>Without asking, the game doesn't know that there are gifts for settling in.</summary>
    public override void Enter(Turn turn)
    {
        told[turn.Player] = (HasSettled(turn), Visits.DayOf(turn));
        turn.Tell(Say.SettlingGifts, Settle(turn));
    }

    /// <summary>They open with the end of the first chapter, and with each day.</summary>
    public override void After(Call call, int request)
    {
        // A day that begins while a player only walks and turns is told with their next other
        // request.
        if (request is Ask.Walk or Ask.Turn)
            return;
        var now = (HasSettled(call), Visits.DayOf(call));
        if (!told.TryGetValue(call.Player, out var before) || before == now)
            return;
        told[call.Player] = now;
        call.TellAfterwards(Say.SettlingGifts, Settle(call));
    }

    public override void Wait(Turn turn, Body waiting) => waiting.Add(Waiting(turn));

    /// <summary>
    /// Must come before the ledger gives: the refusal thrown here ends the operation while nothing
    /// is noted or paid.
    /// </summary>
    private static void Take(State state, SortedSet<int> taken, int id)
    {
        if (state != State.Waits)
            throw new Refusal(state == State.Taken ? "already_taken" : "not_finished");
        taken.Add(id);
    }

    /// <summary>
    /// Goes by the days on which the player came, not by those since the first: whoever came on
    /// days 1, 2 and 10 has a count of 3, so gifts 1 to 3 wait and gift 4 doesn't yet.
    /// </summary>
    private static State LoginState(Turn turn, long day) =>
        turn.Of<Unwrapped>().Days.Contains((int)day) ? State.Taken : Visits.Of(turn).Count >= day ? State.Waits : State.NotYet;

    private static State LevelState(Turn turn, long id, LevelRow row) =>
        turn.Of<Unwrapped>().Levels.Contains((int)id) ? State.Taken : turn.Ledger.Level >= row.NeedLv ? State.Waits
        : State.NotYet;

    private static bool HasSettled(Turn turn) => turn.Of<Deeds>()[Deeds.Chapters] > 0;

    /// <summary>
    /// Here days run on whether or not the player comes. With AcquireDay 3 and the chapter done,
    /// the gift waits from day 3 through day 30; from day 31 it is NotYet again unless it was
    /// taken.
    /// </summary>
    private static State SettlingState(Turn turn, long id, SettlingRow row) =>
        turn.Of<Unwrapped>().Settling.Contains((int)id) ? State.Taken
        : HasSettled(turn) && Visits.DayOf(turn) is var day && day >= row.AcquireDay && day <= Settling ? State.Waits
        : State.NotYet;

    /// <summary>
    /// Expires when day 31 begins, the first on which SettlingState lets nothing wait: after a
    /// first visit on 1 March, that is midnight on 31 March.
    /// </summary>
    private static Body Settle(Turn turn) => new()
    {
        ["ret"] = 0, ["pass1"] = HasSettled(turn) ? 1 : 0, ["expire_time"] = Visits.Begin(turn, Settling + 1),
        ["data"] = turn.Tables.Rows<SettlingRow>("Noob66Data").Select(row => new Body
        {
            ["id"] = row.Key, ["state"] = (int)SettlingState(turn, row.Key, row.Value),
            ["get_time"] = Visits.Begin(turn, row.Value.AcquireDay),
        }).ToArray(),
    };

    private static Body Waiting(Turn turn) => new()
    {
        ["70300"] = turn.Tables.Rows<LoginRow>("newbieReward").Keys.Where(day => LoginState(turn, day) == State.Waits)
            .Select(static day => (int)day).ToArray(),
        ["70400"] = turn.Tables.Rows<LevelRow>("upgradeReward").Where(row => LevelState(turn, row.Key, row.Value) == State.Waits)
            .Select(static row => (int)row.Key).ToArray(),
    };

    /// <summary>
    /// A set for each table, so that an id taken from one doesn't mark the same id in another as
    /// taken.
    /// </summary>
    private sealed class Unwrapped : ISaved
    {
        public static string Name => "gifts";

        public SortedSet<int> Days { get; set; } = [];

        public SortedSet<int> Settling { get; set; } = [];

        public SortedSet<int> Levels { get; set; } = [];
    }

    private sealed record LoginRow(long[][] Item);

    private sealed record SettlingRow(int AwardId, int AcquireDay);

    private sealed record LevelRow(int NeedLv, int Diamond, int Gold, int Power, long[][] Item);
}

/// <summary>What somebody gets who is promised a loot.</summary>
internal sealed record Loot(long[][] Show);
