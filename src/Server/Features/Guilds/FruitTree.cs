namespace Harbour.Server;

/// <summary>
/// The guild's tree. Each member has branches of their own: the greater the guild, the more fruit. It ripens all at once. Until
/// then a fruit can be swapped, and never becomes a lesser one. The fruit in the middle is everybody's: it grows with what the
/// guild gives that day.
/// </summary>
internal sealed class FruitTree : Feature
{
    private const int RipensIn = 8 * 3600;
    private const int Finest = 4;

    /// <summary>
    /// The place in the middle, and what the player's part of a day's gifts is: the finest kind needs that, and what the
    /// neighbours usually give.
    /// </summary>
    private const int Everybodys = 0, OwnPart = 30;

    /// <summary>So many who have given most that week are named.</summary>
    private const int Thanked = 4;

    /// <summary>The parameter that says how many swaps a day are free.</summary>
    private const int FreeSwaps = 11;

    /// <summary>How many fruits of a hundred are of each kind.</summary>
    private static readonly int[] Chances = [50, 30, 15, 5];

    public override void Answer(Answers on)
    {
        on.Message(Ask.Fruits, static call => Tell(call, Grown(call)));
        on.Message(Ask.SwapFruit, static call =>
        {
            var tree = Grown(call);
            var fruit = tree.Fruits.Find(fruit => fruit.Place == call.Asked.Int("id")) ?? throw new Refusal("not_found");
            if (tree.RipeAt <= call.Now || fruit.Kind == Finest)
                throw new Refusal("not_possible");
            if (tree.FreeSwaps < (int)call.Tables.Row<Parameter>("parameter", FreeSwaps).ParameterValue)
                tree.FreeSwaps++;
            else
                call.Ledger.PayAgain(call.Tables.Row<Prices>("buyReset", 1).FruitRefreshPay, tree.PaidSwaps++);
            fruit.Kind = Draw(call.Server.Chance, fruit.Kind);
            (call.Reply["id"], call.Reply["type"]) = (fruit.Place, fruit.Kind);
            TellSwaps(call, tree);
        });
        on.Message(Ask.PickFruits, static call =>
        {
            var tree = Grown(call);
            if (tree.RipeAt > call.Now)
                throw new Refusal("too_early");
            foreach (var fruit in tree.Fruits)
                call.Ledger.Give(call.Tables.Row<Fruits>("guild_tree", fruit.Kind).DropItem);
            tree.Fruits = [];
            GuildFlags.Tell(call);
        });
    }

    public static bool IsRipe(Turn turn) => turn.Of<Orchard>() is { Fruits.Count: > 0 } tree && tree.RipeAt <= turn.Now;

    public override void Enter(Turn turn)
    {
        if (turn.Of<Orchard>() is { Fruits.Count: > 0 } tree && tree.RipeAt > turn.Now)
            turn.Server.Later(turn.Player, tree.RipeAt - turn.Now, Ripen);
    }

    /// <summary>The player's branches as they are today. Where everything was picked, something new has begun to grow.</summary>
    private static Orchard Grown(Turn turn)
    {
        var ((_, house), tree) = (Guilds.Need(turn), turn.Of<Orchard>());
        if (tree.Day != turn.Today)
            (tree.Day, tree.FreeSwaps, tree.PaidSwaps) = (turn.Today, 0, 0);
        if (tree.Fruits.Count == 0)
            Plant(turn, house, tree);
        return tree;
    }

    /// <summary>What the guild has given today, and how much makes the finest fruit.</summary>
    private static (long Given, long Wanted) Given(Turn turn, House house) =>
        (house.Members.Values.Sum(member => member.TodayOn(turn.Today)),
            OwnPart + house.Members.Keys.Where(who => who != turn.Player).Sum(GuildGifts.UsualOf));

    private static void Plant(Turn turn, House house, Orchard tree)
    {
        tree.RipeAt = turn.Now + RipensIn;
        tree.Fruits = [.. Enumerable.Range(0, turn.Tables.Row<Level>("guild", house.Level).FruitStorageCeiling)
            .Select(place => new Fruit { Place = place, Kind = place == Everybodys ? 1 : Draw(turn.Server.Chance, 1) })];
        GuildTalk.Mention(turn, "water");
        turn.Server.Later(turn.Player, RipensIn, Ripen);
    }

    private static void Ripen(Turn turn)
    {
        if (!IsRipe(turn))
            return;
        GuildTalk.Mention(turn, "fruit");
        GuildFlags.Tell(turn);
    }

    /// <summary>A kind that is at least as fine as that one.</summary>
    private static int Draw(Random chance, int least)
    {
        var at = chance.Next(Chances.Skip(least - 1).Sum());
        var kind = least;
        while (at >= Chances[kind - 1])
            at -= Chances[kind++ - 1];
        return kind;
    }

    private static void Tell(Call call, Orchard tree)
    {
        var (given, wanted) = Given(call, Guilds.Need(call).House);
        var shared = tree.Fruits[Everybodys];
        shared.Kind = Math.Max(shared.Kind, (int)Math.Min(Finest, 1 + given * (Finest - 1) / wanted));
        call.Reply["list"] = tree.Fruits
            .Select(fruit =>
                new Body { ["id"] = fruit.Place, ["type"] = fruit.Kind,
                    ["remaintime"] = (int)Math.Max(0, tree.RipeAt - call.Now) }).ToArray();
        (call.Reply["given"], call.Reply["wanted"]) = (given, wanted);
        call.Reply["givers"] = Guilds.Need(call).House.Members.Select(member =>
            (Who: member.Key, Gave: member.Value.WeekOn(call.Today))).Where(static giver => giver.Gave > 0)
            .OrderByDescending(static giver => giver.Gave).Take(Thanked)
            .Select(giver => new Body { ["name"] = Guilds.NameOf(call, giver.Who), ["count"] = giver.Gave }).ToArray();
        TellSwaps(call, tree);
    }

    private static void TellSwaps(Call call, Orchard tree) =>
        (call.Reply["freecout"], call.Reply["diamondcount"]) = (tree.FreeSwaps, tree.PaidSwaps);

    private sealed record Level(int FruitStorageCeiling);

    private sealed record Fruits(long[][] DropItem);

    private sealed record Parameter(double ParameterValue);

    private sealed record Prices(int[] FruitRefreshPay);
}

/// <summary>The player's branches of the guild's tree.</summary>
internal sealed class Orchard : ISaved
{
    public static string Name => "tree";

    public List<Fruit> Fruits { get; set; } = [];

    /// <summary>In seconds since 1970.</summary>
    public long RipeAt { get; set; }

    /// <summary>Swaps on that day.</summary>
    public int Day { get; set; }

    public int FreeSwaps { get; set; }

    public int PaidSwaps { get; set; }
}

/// <summary>A fruit: where it hangs, and how fine it is, from 1.</summary>
internal sealed class Fruit
{
    public int Place { get; set; }

    public int Kind { get; set; }
}
