namespace Harbour.Server;

/// <summary>What heroes wear, and the places where they wear it.</summary>
internal sealed class Gear : Feature
{
    private const int TakeOff = 0;
    private const int PutOn = 1;

    private const int OneLevel = 1;
    private const int AllPlaces = 3;

    /// <summary>Functions that open by level: strengthening, and its two ways to do much at once.</summary>
    private const int Strengthening = 76;
    private const int Several = 81;
    private const int All = 82;

    /// <summary>Less than one part in so many of the hero's power is no reason to change.</summary>
    private const int Least = 200;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Gear, static call => call.Reply.Add(List(call, call.Asked.Int("type"))));
        on.Message(Ask.WearGear, Wear);
        on.Message(Ask.StrengthenGear, Strengthen);
        on.Message(Ask.Enchant, Enchant);
    }

    public override void Strengthen(Turn turn, int hero, double[] attributes) => GearStrength.Add(turn, hero, attributes);

    public override void Wait(Turn turn, Body waiting) => waiting[$"{Badges.Gear}"] = WhoNeeds(turn);

    /// <summary>The place where a hero wears a piece, or a refusal.</summary>
    public static GearPlace WhereWorn(Turn turn, int hero, int piece) =>
        Array.Find(Heroes.Of(turn, hero).Hero.Places, place => piece != 0 && place.Worn == piece)
        ?? throw new Refusal("gear_missing");

    /// <summary>
    /// What heroes wear has changed, that of the first one at the player's wish: tells who wears what before the reply, and how
    /// strong they are after it.
    /// </summary>
    public static void Tell(Call call, params IEnumerable<int> heroes)
    {
        call.Tell(Say.Gear, List(call, 0));
        TellStrength(call, heroes);
    }

    /// <summary>
    /// Those who fight for the player, alone or three at once, for whom something better lies in the bag. An empty list wouldn't
    /// arrive: 0 is nobody.
    /// </summary>
    private static int[] WhoNeeds(Turn turn)
    {
        var (rows, roster) = (turn.Tables.Rows<Piece>("equipment"), turn.Of<Roster>());
        var free = turn.Of<Belongings>().Things.Keys.Select(thing => rows.GetValueOrDefault(thing)).OfType<Piece>().ToArray();
        return [.. roster.LineUps.GetValueOrDefault("fightHero", []).Union(roster.LineUps.GetValueOrDefault("miniFightHero", []))
            .Where(id => roster.Heroes.ContainsKey(id) && free.Any(piece =>
            Suits(turn, id, piece) && piece.BreakLv <= roster.Heroes[id].Level
            && IsBetter(turn, id, piece, rows.GetValueOrDefault(roster.Heroes[id].Places[piece.Place - 1].Worn))))
                .DefaultIfEmpty()];
    }

    /// <summary>
    /// What the player has chosen from a tray, and only that fits everybody, makes way for something twice as strong.
    /// </summary>
    private static bool IsBetter(Turn turn, int id, Piece piece, Piece? worn)
    {
        if (worn == null)
            return true;
        var (power, now) = (HeroStrength.PowerOf(turn.Tables, piece.PropsId), HeroStrength.PowerOf(turn.Tables, worn.PropsId));
        return piece.BreakLv > worn.BreakLv && (worn.ProfessionLimit is not [0] || power >= 2 * now)
            && (power - now) * Least >= HeroStrength.Of(turn, id).Power;
    }

    /// <summary>How near a hero's gear is to the best that they could wear at this level, from 0 to 1.</summary>
    public static double ShareOfBest(Turn turn, int id, int level)
    {
        var (rows, places) = (turn.Tables.Rows<Piece>("equipment"), turn.Of<Roster>().Heroes[id].Places);
        var best = rows.Values.Where(piece => piece.BreakLv <= level && Suits(turn, id, piece))
            .ToLookup(static piece => piece.Place, static piece => piece.BreakLv);
        return places.Index().Average(place => rows.GetValueOrDefault(place.Item.Worn) is { } worn
            ? Math.Min(1, worn.BreakLv / (double)Math.Max(1, best[place.Index + 1].DefaultIfEmpty().Max())) : 0);
    }

    private static bool Suits(Turn turn, int id, Piece piece)
    {
        var trades = turn.Tables.Row<Wearer>("HeroPbData", id).Describe ?? [];
        return (piece.ProfessionLimit ?? []).Any(trade => trade == 0 || trades.Contains(trade));
    }

    /// <summary>The power of all heroes goes under the name of the first one, who is on the screen.</summary>
    private static void TellStrength(Call call, params IEnumerable<int> heroes)
    {
        foreach (var hero in heroes)
            call.TellAfterwards(Say.HeroAttributes, Heroes.Attributes(call, hero));
        call.TellAfterwards(Say.HeroPower, Heroes.Power(call, heroes.First()));
    }

    /// <summary>All gear, in the bag and worn.</summary>
    private static Body List(Turn turn, int type)
    {
        var wearers = turn.Of<Roster>().Heroes
            .SelectMany(static hero =>
                hero.Value.Places.Where(static place => place.Worn != 0).Select(place => (place.Worn, Hero: hero.Key)))
            .ToLookup(static worn => worn.Worn, static worn => worn.Hero);
        var things = turn.Of<Belongings>().Things;
        return new Body
        {
            ["ret"] = 0,
            ["type"] = type,
            ["lst"] = things.Keys.Where(static thing => Thing.KindOf(thing) == Thing.Gear)
                .Union(wearers.Select(static worn => worn.Key))
                .Select(piece => new Body
                {
                    ["id"] = piece,
                    ["cnt"] = things.GetValueOrDefault(piece) + wearers[piece].Count(),
                    ["hero"] = wearers[piece].ToArray(),
                }).ToArray(),
        };
    }

    private static GearPlace PlaceOf(Hero hero, int number) =>
        hero.Places.ElementAtOrDefault(number - 1) ?? throw new Refusal("wrong_choice");

    private static void Wear(Call call)
    {
        var (id, hero) = Heroes.Of(call, call.Asked.Int("heroId"));
        var (piece, number, former) = (call.Asked.Int("equipId"), call.Asked.Int("posId"), call.Asked.Int("unloadHeroId"));
        var place = PlaceOf(hero, number);
        var before = place.Worn;
        switch (call.Asked.Int("types", -1))
        {
            case TakeOff when before == 0 || before != piece:
                throw new Refusal("gear_missing");
            case TakeOff:
                former = 0;
                place.Worn = 0;
                break;
            case PutOn when before == piece || former == id:
                throw new Refusal("nothing_to_do");
            case PutOn:
                Check(call, id, hero, piece, number);
                if (former != 0)
                    WhereWorn(call, former, piece).Worn = 0;
                else if (call.Ledger.Count(piece) == 0)
                    throw new Refusal("gear_missing");
                else
                    call.Ledger.Pay(piece, 1);
                place.Worn = piece;
                break;
            default:
                throw new Refusal("wrong_choice");
        }

        if (before != 0)
            call.Ledger.PutBack(before);
        (call.Reply["ho"], call.Reply["pos"], call.Reply["eId"]) = (id, number, piece);
        (call.Reply["types"], call.Reply["unloadHeroId"], call.Reply["unloadEquipId"]) =
            (call.Asked.Int("types"), former, before);
        Tell(call, former == 0 ? [id] : [id, former]);
    }

    /// <summary>Refuses what a hero can't wear there.</summary>
    private static void Check(Turn turn, int id, Hero hero, int piece, int number)
    {
        var row = turn.Tables.Rows<Piece>("equipment").GetValueOrDefault(piece) ?? throw new Refusal("gear_missing");
        if (row.Place != number)
            throw new Refusal("wrong_choice");
        if (!Suits(turn, id, row))
            throw new Refusal("gear_wrong_hero");
        if (hero.Level < row.BreakLv)
            throw new Refusal("gear_hero_level");
    }

    private static void Strengthen(Call call)
    {
        var (id, hero) = Heroes.Of(call, call.Asked.Int("heroId"));
        var before = Array.ConvertAll(hero.Places, static place => place.Level);
        if (!Functions.IsOpen(call, Strengthening))
            throw new Refusal("locked");
        switch (call.Asked.Int("types"))
        {
            case OneLevel:
                Raise(call, hero, PlaceOf(hero, call.Asked.Int("posId")));
                break;
            case AllPlaces when !Functions.IsOpen(call, Several) && !Functions.IsOpen(call, All):
                throw new Refusal("locked");
            case AllPlaces:
                do
                    Raise(call, hero, Weakest(hero));
                while (CanRaise(call, hero, Weakest(hero)));
                break;
            default:
                throw new Refusal("wrong_choice");
        }

        call.Reply["ho"] = id;
        call.Reply["lst"] = hero.Places.Index().Where(place => place.Item.Level != before[place.Index])
            .Select(static place => new Body { ["pos"] = place.Index + 1, ["clv"] = place.Item.Level }).ToArray();
        TellStrength(call, id);
    }

    private static GearPlace Weakest(Hero hero) => hero.Places.MinBy(static place => place.Level)!;

    private static void Raise(Call call, Hero hero, GearPlace place)
    {
        if (place.Level >= hero.Level || CostOf(call, place) is not { } cost)
            throw new Refusal("gear_capped");
        call.Ledger.Pay(cost);
        place.Level++;
    }

    private static bool CanRaise(Turn turn, Hero hero, GearPlace place) =>
        place.Level < hero.Level && CostOf(turn, place) is { } cost
        && cost.All(part => turn.Ledger.Count((int)part[0]) >= part[1]);

    /// <summary>What the next level takes; null at the top.</summary>
    private static long[][]? CostOf(Turn turn, GearPlace place) =>
        turn.Tables.Rows<Step>("upgradeEquipmentConsume").GetValueOrDefault(place.Level + 1) is { } step
            ? [[Thing.Gold, step.Consume], .. step.BreakItem ?? []]
            : null;

    /// <summary>Sets a stone into a place. The one that was there goes back into the bag.</summary>
    private static void Enchant(Call call)
    {
        var (id, hero) = Heroes.Of(call, call.Asked.Int("heroId"));
        var (number, stone) = (call.Asked.Int("posId"), call.Asked.Int("stoneId"));
        var place = PlaceOf(hero, number);
        if (call.Tables.Rows<Stone>("enchant").GetValueOrDefault(stone) is not { } row || row.Place != number)
            throw new Refusal("wrong_choice");
        if (place.Stone == stone)
            throw new Refusal("nothing_to_do");
        if (place.Stone != 0 && !call.Ledger.HasRoom(place.Stone, 1))
            throw new Refusal("stack_full");
        call.Ledger.Pay(stone, 1);
        call.Ledger.Pay(Thing.Gold, row.InlayCost);
        if (place.Stone != 0)
            call.Ledger.PutBack(place.Stone);
        place.Stone = stone;
        (call.Reply["ho"], call.Reply["pos"], call.Reply["etp"]) = (id, number, stone);
        TellStrength(call, id);
    }

    /// <param name="BreakLv">The hero's level that it takes.</param>
    private sealed record Piece(int PropsId, int Place, int BreakLv, int[]? ProfessionLimit);

    /// <param name="Describe">What the hero does, as gear asks for it.</param>
    private sealed record Wearer(int[]? Describe);

    private sealed record Step(long Consume, long[][]? BreakItem);

    private sealed record Stone(int Place, int InlayCost);
}
