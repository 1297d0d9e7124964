namespace Harbour.Server;

/// <summary>
/// What the guild has on its shelf. One drink works at a time, for an hour or two. The day's first one is free.
/// </summary>
internal sealed class Drinks : Feature
{
    public override void Answer(Answers on)
    {
        on.Message(Ask.Drinks, static call =>
        {
            var (shelf, cup) = (ShelfOf(call), CupOf(call));
            call.Reply["data"] = shelf.AlcoholId.Select(drink =>
                new Body { ["alcohol_id"] = drink, ["expire"] = Current(call) == drink ? cup.Since : 0 }).ToArray();
            call.Reply["alcohol_count"] = cup.Count;
        });
        on.Message(Ask.Drink, static call =>
        {
            var (shelf, cup, drink) = (ShelfOf(call), CupOf(call), call.Asked.Int("alcohol_id"));
            if (!shelf.AlcoholId.Contains(drink))
                throw new Refusal("wrong_choice");
            call.Ledger.Pay(Thing.Diamonds, shelf.PriceAfter(cup.Count));
            (cup.Drink, cup.Since, cup.Count) = (drink, call.Now, cup.Count + 1);
            call.Reply["alcohol"] = new Body { ["alcohol_id"] = drink, ["expires"] = cup.Since };
            call.Reply["alcohol_count"] = cup.Count;
            Runes.TellStrength(call, call.Of<Roster>().Heroes.Keys);
            WearOffLater(call);
            GuildTalk.Mention(call, "drink");
        });
    }

    public override void Enter(Turn turn) => WearOffLater(turn);

    public override void Strengthen(Turn turn, int hero, double[] attributes)
    {
        if (Current(turn) is not 0 and var drink
            && turn.Tables.Numbers("server_drinks", HeroStrength.Names).GetValueOrDefault(drink) is { } given)
        {
            for (var i = 0; i < given.Length; i++)
                attributes[i] += given[i];
        }
    }

    /// <summary>The part of a level's gold that comes on top.</summary>
    public static double MoreGold(Turn turn) => EffectOf(turn)?.Gold ?? 0;

    /// <summary>The part of what heroes learn that comes on top.</summary>
    public static double MoreLearned(Turn turn) => EffectOf(turn)?.HeroExp ?? 0;

    private static Effect? EffectOf(Turn turn) =>
        Current(turn) is not 0 and var drink ? turn.Tables.Rows<Effect>("server_drinks").GetValueOrDefault(drink) : null;

    /// <summary>The drink that still works, or 0.</summary>
    private static int Current(Turn turn)
    {
        var cup = turn.Of<Cup>();
        return cup.Drink != 0 && EndOf(turn, cup) > turn.Now ? cup.Drink : 0;
    }

    private static long EndOf(Turn turn, Cup cup) =>
        cup.Since + (turn.Tables.Rows<Row>("guild_alcohol").GetValueOrDefault(cup.Drink)?.ConTime ?? 0);

    /// <summary>Heroes are as strong as before once it is over.</summary>
    private static void WearOffLater(Turn turn)
    {
        if (Current(turn) != 0)
            turn.Server.Later(turn.Player, EndOf(turn, turn.Of<Cup>()) - turn.Now, WearOff);
    }

    private static void WearOff(Turn turn)
    {
        if (Current(turn) != 0)
            return;
        turn.Tell(Say.HeroAttributes, Heroes.Attributes(turn, turn.Of<Roster>().Heroes.Keys));
        turn.Tell(Say.HeroPower, Heroes.Power(turn, turn.Of<Role>().Hero));
    }

    private static Shelf ShelfOf(Turn turn) => turn.Tables.Row<Shelf>("guild", Guilds.Need(turn).House.Level);

    private static Cup CupOf(Turn turn)
    {
        var cup = turn.Of<Cup>();
        if (cup.Day != turn.Today)
            (cup.Day, cup.Count) = (turn.Today, 0);
        return cup;
    }

    /// <param name="AlcoholId">The drinks that such a guild has.</param>
    /// <param name="Expense">Prices: after how many drinks they begin and end (0: never), and what comes last.</param>
    private sealed record Shelf(int[] AlcoholId, int[][] Expense)
    {
        public int PriceAfter(int drinks) =>
            drinks == 0 ? 0 : Expense.LastOrDefault(row => row[0] <= drinks && (row[1] == 0 || row[1] >= drinks))?[3] ?? 0;
    }

    private sealed record Row(int ConTime);

    private sealed record Effect(double Gold, double HeroExp);
}

/// <summary>What the player drinks.</summary>
internal sealed class Cup : ISaved
{
    public static string Name => "drink";

    public int Drink { get; set; }

    /// <summary>In seconds since 1970.</summary>
    public long Since { get; set; }

    /// <summary>Drinks on that day.</summary>
    public int Day { get; set; }

    public int Count { get; set; }
}
