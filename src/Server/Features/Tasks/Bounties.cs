/*
 * Keeps a board of up to five bounties for each player, saved in Board. Nearly all paths reach it
 * through Today, which starts the new day, drops what no longer fits and draws new offers, so even
 * describing the board can change it. The player accepts, gives up, pays off or hands in a bounty
 * through Do, while Gather, Calm and Deliver report work from the field and lead to Count. At most
 * one bounty is out of the Offered state at a time, because accepting requires all others to be
 * still on offer.
 */
namespace Harbour.Server;

/// <summary>Small favours for neighbours: a list of some, of which a few can be taken each day.</summary>
internal sealed class Bounties : Feature
{
    /// <summary>How the game tells that something was gathered or handed over for a bounty.</summary>
    public const int Task = 1;
    public const int Letter = 2;

    private const int Function = 34;
    private const int Listed = 5;
    private const int MostOfDay = 5;
    private const int Cells = 11;

    /// <summary>How often each number of stars comes, in hundredths.</summary>
    private static readonly int[] Stars = [30, 30, 20, 14, 6];

    private enum Wish
    {
        Accept = 1,
        GiveUp = 2,
        Finish = 3,
        HandIn = 4,
    }

    public override void Answer(Answers on)
    {
        on.Message(Ask.Bounties, static call => call.Reply.Add(Describe(call)));
        on.Message(Ask.NewBounties, static call =>
        {
            var board = Today(call);
            // A redraw empties the whole list, so a bounty that is accepted, or done but not
            // handed in, would be lost with it.
            if (board.List.Exists(static bounty => bounty.State != TaskState.Offered))
                throw new Refusal("not_finished");
            var prices = call.Tables.Row<Prices>("buyReset", 1).BuyReward;
            // Redrawn goes in before it is raised: the first redraw of a day passes 0, the second
            // 1.
            call.Ledger.PayAgain(prices, board.Redrawn);
            board.Redrawn++;
            // Describe below calls Today, which fills the empty list again if the function is
            // open.
            board.List.Clear();
            call.Tell(Say.Bounties, Describe(call));
        });
        on.Message(Ask.Bounty, static call =>
        {
            var board = Today(call);
            // The game names a bounty by its place in the list, not by its Id. A place outside the
            // list, also a negative one, gives null and is refused.
            var bounty = board.List.ElementAtOrDefault(call.Asked.Int("arg1")) ?? throw new Refusal("not_found");
            Do(call, board, bounty, (Wish)call.Asked.Int("arg2"));
            call.Tell(Say.Bounties, Describe(call));
        });
    }

    /// <summary>Something was gathered for the bounty at this place of the list.</summary>
    public static void Gather(Turn turn, int at, long thing)
    {
        // The target of a gathering bounty is a place, so the thing is compared with what that
        // place holds. The `is var place` part always matches and only names the place for the
        // lines below.
        if (Today(turn).List.ElementAtOrDefault(at) is not { State: TaskState.Accepted } bounty || RowOf(turn, bounty) is not { Kind: TaskKind.Gather } row
            || FindPlace.Of(turn.Tables, row.TaskTarget) is var place && place.Thing != thing)
            return;
        Belief.CheckWork(turn, Handiwork.GatherForBounty, place.MapId);
        Count(turn, bounty, row);
    }

    public static void Calm(Turn turn, long monster)
    {
        // Count calls Today again while this loop walks the same list, so nothing on that path may
        // add or remove bounties once Today has settled the list here.
        foreach (var bounty in Today(turn).List)
        {
            if (RowOf(turn, bounty) is { Kind: TaskKind.Calm } row && row.TaskTarget == monster)
                Count(turn, bounty, row);
        }
    }

    /// <summary>The letter has arrived.</summary>
    public static void Deliver(Turn turn)
    {
        foreach (var bounty in Today(turn).List)
        {
            // Count would pass over a bounty that isn't accepted, but the check of the work comes
            // before it and must run for an accepted one only.
            if (bounty.State != TaskState.Accepted || RowOf(turn, bounty) is not { Kind: TaskKind.Bring } row)
                continue;
            Belief.CheckWork(turn, Handiwork.HandOverForBounty, row.MapId);
            Count(turn, bounty, row);
        }
    }

    private static void Count(Turn turn, Bounty bounty, Row row)
    {
        if (bounty.State != TaskState.Accepted)
            return;
        bounty.Done++;
        // With a Require of 3 the third call turns the state to Done, and later calls stop at the
        // check above.
        if (bounty.Done >= row.Require)
            bounty.State = TaskState.Done;
        turn.Tell(Say.Bounties, Describe(turn));
    }

    private static void Do(Call call, Board board, Bounty bounty, Wish wish)
    {
        switch (wish, bounty.State)
        {
            case (Wish.Accept, TaskState.Offered):
                if (board.Taken >= MostOfDay)
                    throw new Refusal("limit_reached");
                // A done bounty also blocks the next one until it is handed in.
                if (board.List.Exists(static other => other.State != TaskState.Offered))
                    throw new Refusal("not_finished");
                board.Taken++;
                Belief.BeginWork(call, Handiwork.GatherForBounty, Handiwork.HandOverForBounty);
                bounty.State = TaskState.Accepted;
                break;
            // Progress is lost and Taken stays as it is, so a bounty given up still uses one of
            // the day's five.
            case (Wish.GiveUp, TaskState.Accepted):
                (bounty.State, bounty.Done) = (TaskState.Offered, 0);
                break;
            // Done is set to the full Require, so that the game shows a complete count. The reward
            // still comes only with HandIn.
            case (Wish.Finish, TaskState.Accepted):
                call.Ledger.Pay(Thing.Diamonds, call.Tables.Row<Prices>("buyReset", 1).FinishReward);
                (bounty.State, bounty.Done) = (TaskState.Done, RowOf(call, bounty)?.Require ?? 0);
                break;
            case (Wish.HandIn, TaskState.Done):
                // The gap is filled by the next call of Today, at the end of the list, so the
                // places of later bounties move up by one.
                board.List.Remove(bounty);
                call.Of<Deeds>()[Deeds.Bounties]++;
                Rewards.Give(call, bounty.Stars);
                break;
            default:
                throw new Refusal("wrong_choice");
        }
    }

    /// <summary>The board as it hangs today. A bounty that was taken yesterday stays until it is done.</summary>
    private static Board Today(Turn turn)
    {
        var (board, today) = (turn.Of<Board>(), turn.Today);
        if (board.Day != today)
        {
            (board.Day, board.Taken, board.Redrawn) = (today, 0, 0);
            board.List.RemoveAll(static bounty => bounty.State == TaskState.Offered);
        }

        // A saved bounty may name a row that the table no longer has. Without its row it has no
        // kind, target or count.
        board.List.RemoveAll(bounty => RowOf(turn, bounty) == null);
        if (!Functions.IsOpen(turn, Function))
            return board;
        // Ids already on the board are left out and each drawn one is removed, so no bounty hangs
        // twice. A short table simply gives a shorter list.
        var rest = turn.Tables.Rows<Row>("Reward_tasks").Keys.Where(id => !board.List.Exists(bounty => bounty.Id == id)).ToList();
        while (board.List.Count < Listed && rest.Count > 0)
        {
            var at = turn.Server.Chance.Next(rest.Count);
            board.List.Add(new Bounty { Id = (int)rest[at], Stars = DrawStars(turn.Server.Chance), State = TaskState.Offered });
            rest.RemoveAt(at);
        }

        return board;
    }

    private static int DrawStars(Random chance)
    {
        var ticket = chance.Next(Stars.Sum());
        // Each share is taken off the ticket until it falls below zero. Ticket 65 becomes 35, 5,
        // then -15 at index 2, which gives 3 stars.
        return 1 + Array.FindIndex(Stars, share => (ticket -= share) < 0);
    }

    private static Row? RowOf(Turn turn, Bounty bounty) => turn.Tables.Rows<Row>("Reward_tasks").GetValueOrDefault(bounty.Id);

    private static Body Describe(Turn turn)
    {
        var board = Today(turn);
        return new Body
        {
            ["ret"] = 0, ["rtms"] = MostOfDay - board.Taken, ["utms"] = board.Redrawn,
            ["misinfo"] = board.List.Select(static bounty =>
            {
                var row = new int[Cells];
                (row[1], row[4], row[5], row[10]) = (bounty.Id, (int)bounty.State, bounty.Done, bounty.Stars);
                return row;
            }).ToArray(),
        };
    }

    /// <param name="TaskTarget">The place, monster or person.</param>
    private sealed record Row(int Type, int Require, int MapId, long TaskTarget)
    {
        public TaskKind Kind => (TaskKind)Type;
    }

    private sealed record Prices(int[] BuyReward, int FinishReward);
}

/// <summary>The bounties that a player can choose from.</summary>
internal sealed class Board : ISaved
{
    public static string Name => "bounties";

    public int Day { get; set; }

    /// <summary>How many were taken today, and how often the player paid for others.</summary>
    public int Taken { get; set; }

    public int Redrawn { get; set; }

    public List<Bounty> List { get; set; } = [];
}

/// <summary>A favour for a neighbour.</summary>
internal sealed class Bounty
{
    public int Id { get; set; }

    public int Stars { get; set; }

    public TaskState State { get; set; }

    public int Done { get; set; }
}
