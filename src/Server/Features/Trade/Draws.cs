namespace Harbour.Server;

/// <summary>
/// Draws whose outcome is luck: heroes, eggs, runes. Rows of "AltarLotteryData" say what they cost, "server_draws" how often one
/// is free and what comes along, "server_pools" what can be in them.
/// </summary>
internal sealed class Draws : ISaved
{

    public static string Name => "draws";

    /// <summary>By the draw's number.</summary>
    public Dictionary<int, Past> Made { get; set; } = [];

    /// <summary>Seconds until the next free draw, and how many are left of those that a day has.</summary>
    public static (long Wait, int Left, int Most) Free(Turn turn, int draw)
    {
        var (row, past) = (turn.Tables.Row<Offer>("server_draws", draw),
            turn.Of<Draws>().Made.GetValueOrDefault(draw) ?? new Past());
        var used = past.FreeDay == turn.Today ? past.FreeToday : 0;
        return (past.LastFree == 0 ? 0 : Math.Max(0, past.LastFree + row.Wait - turn.Now), Math.Max(0, row.Free - used),
            row.Free);
    }

    /// <summary>Pays for a draw, or takes a free one; gives what comes of it and says what that was.</summary>
    /// <param name="featured">Of groups that feature something, only these things come.</param>
    public static List<Drawn> Make(Turn turn, int draw, bool isFree, params int[] featured)
    {
        var (row, made) = (turn.Tables.Row<Offer>("server_draws", draw), turn.Of<Draws>().Made);
        var before = made.Where(past => turn.Tables.Row<Offer>("server_draws", past.Key).Pool == row.Pool)
            .Sum(static past => past.Value.Count);
        var past = made.TryGetValue(draw, out var known) ? known : made[draw] = new Past();
        if (isFree)
            TakeFree(turn, draw, past);
        else
            Pay(turn, turn.Tables.Row<Price>("AltarLotteryData", draw), row.Times);

        var things = new List<Drawn>();
        for (var i = 0; i < row.Times; i++)
        {
            past.Count++;
            var thing = ++before == 1 && row.First != 0 ? [row.First, 1]
                : Draw(turn, before % 10 == 0 && row.Tenth != 0 ? row.Tenth : row.Pool, featured);
            things.Add(Give(turn, (int)thing[0], thing[1]));
        }

        turn.Ledger.Give(Gift(turn, draw));
        return things;
    }

    /// <summary>What comes along with a draw, whatever it brings.</summary>
    public static long[][] Gift(Turn turn, int draw) =>
        turn.Tables.Row<Offer>("server_draws", draw) is { Gift: [var thing, var count], Times: var times }
        ? [[thing, count * times]] : [];

    public static int Count(Turn turn, int draw) => turn.Of<Draws>().Made.GetValueOrDefault(draw)?.Count ?? 0;

    /// <summary>One thing of a pool, which nobody gets yet.</summary>
    public static long[] FromPool(Turn turn, int pool) => Draw(turn, pool, []);

    /// <summary>Everything that a pool features.</summary>
    public static int[][] Featured(Turn turn, int draw)
    {
        var pool = turn.Tables.Row<Offer>("server_draws", draw).Pool;
        return [.. GroupsOf(turn, pool).Where(static group => group.Featured != 0)
            .Select(static group => group.Gives.Select(static gift => (int)gift[0]).ToArray())];
    }

    /// <summary>The game reveals drawn heroes itself, one after the other, so it isn't told to.</summary>
    private static Drawn Give(Turn turn, int thing, long count)
    {
        if (Thing.KindOf(thing) == Thing.HeroCards)
            return new(thing, count, Heroes.Welcome(turn, thing, count, isShown: false));
        turn.Ledger.Give(thing, count);
        return new(thing, count);
    }

    /// <summary>Only runes cost gold, and chalk goes first: each piece pays for one of them.</summary>
    private static void Pay(Turn turn, Price price, int times)
    {
        var chalk = price.BuyType == Thing.Gold ? Math.Min(times, turn.Ledger.Count(Thing.CarvingChalk)) : 0;
        turn.Ledger.Pay(Thing.CarvingChalk, chalk);
        turn.Ledger.Pay(price.BuyType, price.BuyConsume * (times - chalk) / times);
    }

    private static void TakeFree(Turn turn, int draw, Past past)
    {
        var (wait, left, _) = Free(turn, draw);
        if (left == 0)
            throw new Refusal("no_tries_left");
        if (wait > 0)
            throw new Refusal("too_early");
        var today = turn.Today;
        (past.FreeToday, past.FreeDay, past.LastFree) = (past.FreeDay == today ? past.FreeToday + 1 : 1, today, turn.Now);
    }

    /// <summary>A group of the pool by its chance, then any of what it gives.</summary>
    private static long[] Draw(Turn turn, int pool, int[] featured)
    {
        var groups = GroupsOf(turn, pool);
        var (chance, ticket) = (turn.Server.Chance, turn.Server.Chance.NextDouble() * groups.Sum(static group => group.Chance));
        var drawn = groups.Find(group => (ticket -= group.Chance) < 0) ?? groups[^1];
        var gives = drawn.Featured == 0 ? drawn.Gives : Array.FindAll(drawn.Gives, gift => featured.Contains((int)gift[0]));
        return gives[chance.Next(gives.Length)];
    }

    private static List<Group> GroupsOf(Turn turn, int pool) =>
        [.. turn.Tables.Rows<Group>("server_pools").Values.Where(group => group.Pool == pool)];

    /// <summary>What a player has drawn of one kind so far.</summary>
    internal sealed class Past
    {
        public int Count { get; set; }

        public int FreeToday { get; set; }

        /// <summary>The day for which that counts.</summary>
        public long FreeDay { get; set; }

        public long LastFree { get; set; }
    }

    /// <param name="Times">How many things it brings.</param>
    /// <param name="Free">Free ones a day, <paramref name="Wait"/> seconds apart.</param>
    /// <param name="First">What the first ever from this pool brings for sure.</param>
    /// <param name="Tenth">The pool of every tenth.</param>
    private sealed record Offer(int Pool, int Times, int[]? Gift, int Free, long Wait, int First, int Tenth);

    private sealed record Price(int BuyType, int BuyConsume);

    /// <param name="Featured">1: only what is featured comes.</param>
    private sealed record Group(int Pool, double Chance, long[][] Gives, int Featured);
}

/// <summary>One thing that was drawn.</summary>
/// <param name="Instead">The tokens that came because the player has that hero already, and how many; null for everything
/// else.</param>
internal sealed record Drawn(int Thing, long Count, (int Thing, long Count)? Instead = null);
