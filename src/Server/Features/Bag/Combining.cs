namespace Harbour.Server;

/// <summary>Five things of one colour become one of the next. It may fail; then the gold comes back.</summary>
internal sealed class Combining : Feature
{
    /// <summary>So many become one.</summary>
    public const int Five = 5;

    private const int Colours = 5;
    private const int MostKept = 3;

    /// <summary>What the game knows as a combination that failed.</summary>
    private const int Lost = -1;

    // What opens them.
    private const int GearFunction = 71;
    private const int PowderFunction = 74;

    // Digits of a thing's number: its colour, and below them the make, which begins anew with each colour.
    private const int ColourPlace = 10_000;
    private const int Makes = 100;

    private const string Gear = "equipment";
    private const string Powder = "enchant_material";

    public override void Answer(Answers on)
    {
        on.Message(Ask.CombineGear, static call => CombineFive(call, Gear));
        on.Message(Ask.CombinePowder, static call => CombineFive(call, Powder));
        on.Message(Ask.CombineAllGear,
            static call => CombineAll(call, Gear, call.Of<CombiningChoices>().GearColours, call.Of<CombiningChoices>().Kept));
        on.Message(Ask.CombineAllPowder, static call => CombineAll(call, Powder, call.Of<CombiningChoices>().PowderColours, 0));
        on.Message(Ask.GearChoices, static call => TellGear(call, "param1", "param2"));
        on.Message(Ask.PowderChoices, static call => call.Reply["param1"] = call.Of<CombiningChoices>().PowderColours);
        on.Message(Ask.KeepGearChoices, static call =>
        {
            var choices = call.Of<CombiningChoices>();
            (choices.Kept, choices.GearColours) = (Math.Clamp(call.Asked.Int("param1"), 0, MostKept), ColoursIn(call, "param2"));
            TellGear(call, "prm1", "prm2");
        });
        on.Message(Ask.KeepPowderChoices, static call =>
            call.Reply["param1"] = call.Of<CombiningChoices>().PowderColours = ColoursIn(call, "param1"));
    }

    private static void TellGear(Call call, string kept, string colours)
    {
        var choices = call.Of<CombiningChoices>();
        call.Reply[kept] = choices.Kept;
        call.Reply[colours] = choices.GearColours;
    }

    /// <summary>The game counts colours from 0 here.</summary>
    private static int[] ColoursIn(Call call, string key) =>
        [.. call.Asked.Numbers(key).Where(static colour => colour is >= 0 and < Colours).Distinct().Order()
            .Select(static colour => (int)colour)];

    /// <summary>From 1 on.</summary>
    public static int ColourOf(int thing) => thing / ColourPlace % 10;

    private static void Enter(Call call, string table)
    {
        if (!Functions.IsOpen(call, table == Gear ? GearFunction : PowderFunction))
            throw new Refusal("locked");
    }

    private static void CombineFive(Call call, string table)
    {
        Enter(call, table);
        var things = call.Asked.Numbers("props");
        if (things.Length != Five)
            throw new Refusal("refused");
        int[] five = [.. things.Select(static thing => thing is > 0 and <= int.MaxValue ? (int)thing : 0)];
        if (five.Any(thing => !call.Tables.Rows<Goods>(table).ContainsKey(thing) || ColourOf(thing) != ColourOf(five[0])))
            throw new Refusal("refused");
        var rule = RuleFor(call, ColourOf(five[0])) ?? throw new Refusal("refused");
        call.Ledger.Pay(Thing.Gold, rule.SynGold);
        if (Combine(call, table, rule, five) is { } made)
        {
            call.Reply["nId"] = made;
            call.Reply["nCnt"] = 1;
            return;
        }

        call.Ledger.Give(Thing.Gold, rule.SynGold);
        call.Reply["ret"] = Lost;
        call.Reply["restore_gold"] = rule.SynGold;
    }

    /// <summary>Begins with the best: what is made isn't combined again at once, and finds room.</summary>
    private static void CombineAll(Call call, string table, int[] colours, int kept)
    {
        Enter(call, table);
        var spare = call.Of<Belongings>().Things.Where(thing => call.Tables.Rows<Goods>(table).ContainsKey(thing.Key))
            .ToLookup(static thing => ColourOf(thing.Key), thing => (thing.Key, Count: thing.Value - kept));
        var made = new OrderedDictionary<int, int>();
        var (tries, returned) = (0, 0L);
        foreach (var colour in colours.Reverse())
        {
            if (RuleFor(call, colour + 1) is not { } rule)
                continue;
            foreach (var five in Copies(spare[colour + 1]).Chunk(Five).Where(static copies => copies.Length == Five))
            {
                tries++;
                call.Ledger.Pay(Thing.Gold, rule.SynGold);
                if (Combine(call, table, rule, five) is { } thing)
                    made[thing] = made.GetValueOrDefault(thing) + 1;
                else
                    returned += rule.SynGold;
            }
        }

        if (tries == 0)
            throw new Refusal("nothing_to_do");
        call.Ledger.Give(Thing.Gold, returned);
        call.Reply["restore_gold"] = returned;
        if (made.Count == 0)
            call.Reply["ret"] = Lost;
        call.Reply["lst"] = made.Select(static thing => new Body { ["id"] = thing.Key, ["num"] = thing.Value }).ToArray();
    }

    private static IEnumerable<int> Copies(IEnumerable<(int Thing, long Count)> spare)
    {
        foreach (var (thing, count) in spare)
        {
            for (var i = 0L; i < count; i++)
                yield return thing;
        }
    }

    /// <summary>What five of a colour cost; none when that colour or the next one isn't released.</summary>
    private static Rule? RuleFor(Turn turn, int colour)
    {
        var rules = turn.Tables.Rows<Rule>("compose");
        return rules.GetValueOrDefault(colour) is { Released: 1 } rule && rules.GetValueOrDefault(colour + 1) is { Released: 1 }
            ? rule : null;
    }

    /// <summary>Uses up the five. What comes of them is made like one of them; nothing when it fails.</summary>
    private static int? Combine(Call call, string table, Rule rule, int[] five)
    {
        foreach (var thing in five)
            call.Ledger.Pay(thing, 1);
        var chance = call.Server.Chance;
        var like = five[chance.Next(five.Length)];
        var next = like - like % Makes + ColourPlace;
        if (!call.Tables.Rows<Goods>(table).ContainsKey(next))
            throw new Refusal("cant_combine");
        if (!call.Ledger.HasRoom(next, 1))
            throw new Refusal("stack_full");
        if (chance.NextDouble() >= rule.SynProbability)
            return null;
        call.Ledger.Give(next, 1);
        return next;
    }

    private sealed record Rule(int SynGold, double SynProbability, int Released);
}

/// <summary>What a player lets the workshop combine in one go. Colours count from 0.</summary>
internal sealed class CombiningChoices : ISaved
{
    public static string Name => "combining";

    /// <summary>So many pieces of each kind of gear stay.</summary>
    public int Kept { get; set; }

    public int[] GearColours { get; set; } = [];

    public int[] PowderColours { get; set; } = [];
}
