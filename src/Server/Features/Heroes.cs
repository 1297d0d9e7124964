namespace Harbour.Server;

/// <summary>A hero as a player has raised it.</summary>
internal sealed class Hero
{
    public int Level { get; set; } = 1;

    /// <summary>Gathered since the last level.</summary>
    public int Experience { get; set; }

    public int Grade { get; set; } = 1;

    public int Star { get; set; } = 1;

    public int Destiny { get; set; }

    public int Outfit { get; set; }

    public List<int> Outfits { get; set; } = [];
}

/// <summary>The heroes whom a player has called, by their number.</summary>
internal sealed class Roster : ISaved
{
    public static string Name => "heroes";

    public OrderedDictionary<int, Hero> Heroes { get; set; } = [];

    /// <summary>Line-ups by the name that the login record has for them: heroes by place.</summary>
    public Dictionary<string, int[]> LineUps { get; set; } = [];
}

/// <summary>The heroes of a player, and how strong they are.</summary>
internal sealed class Heroes : Feature
{
    private const int Places = 6;

    /// <summary>Whoever fights in each mode, as the login record calls it.</summary>
    private static readonly string[] Modes =
    [
        "fightHero", "miniFightHero", "throneFightHero", "expeditionFightHero", "ed1FightHero", "ed2FightHero",
        "ed3FightHero", "ed4FightHero", "ed5FightHero",
    ];

    public override void Answer(Answers on)
    {
        on.Message(Ask.Heroes, call => call.Reply["item"] =
            call.Of<Roster>().Heroes.Select(hero => Describe(call, hero.Key, hero.Value)).ToArray());
        on.Message(Ask.HeroPower, call =>
        {
            call.Reply["heroId"] = call.Asked.Long("heroId");
            call.Reply["heros"] = call.Of<Roster>().Heroes.Select(hero =>
                new Body { ["heroId"] = hero.Key, ["fc"] = HeroStrength.Of(call.Tables, hero.Key, hero.Value).Power }).ToArray();
            call.Reply["topFC"] = TopPower(call);
        });
    }

    public override void Begin(Turn turn)
    {
        var first = turn.Of<Role>().Hero;
        Add(turn, first);
        foreach (var mode in Modes)
            turn.Of<Roster>().LineUps[mode] = [first];
    }

    public override void Login(Turn turn, Body record)
    {
        record["topFC"] = TopPower(turn);
        record["heroSkinId"] = turn.Of<Roster>().Heroes.GetValueOrDefault(turn.Of<Role>().Hero)?.Outfit ?? 0;

        // Empty places too: the game may still hold those of another player.
        foreach (var mode in Modes)
        {
            var heroes = turn.Of<Roster>().LineUps.GetValueOrDefault(mode, []);
            var places = new Body();
            for (var place = 0; place < Places; place++)
                places[(place + 1).ToString()] = heroes.ElementAtOrDefault(place);
            record[mode] = places;
        }
    }

    /// <summary>A new hero joins. Whoever has it already keeps it as it is.</summary>
    public static void Add(Turn turn, int id)
    {
        var row = turn.Tables.Row<HeroRow>("HeroPbData", id);
        var outfit = row.SkinId?.FirstOrDefault() ?? 0;
        var hero = new Hero { Star = Math.Max(1, row.InitStar), Outfit = outfit, Outfits = [outfit] };
        if (turn.Of<Roster>().Heroes.TryAdd(id, hero))
            turn.Of<Deeds>()[Deeds.HeroesCalled]++;
    }

    public static int HealthOf(Turn turn, int id) =>
        turn.Of<Roster>().Heroes.TryGetValue(id, out var hero) ? (int)HeroStrength.Of(turn.Tables, id, hero).Attributes[0] : 0;

    /// <summary>The strongest hero's power.</summary>
    private static double TopPower(Turn turn) =>
        turn.Of<Roster>().Heroes.Select(hero => HeroStrength.Of(turn.Tables, hero.Key, hero.Value).Power).DefaultIfEmpty().Max();

    private static Body Describe(Turn turn, int id, Hero hero)
    {
        var strength = HeroStrength.Of(turn.Tables, id, hero);
        return new Body
        {
            ["id"] = id,
            ["lv"] = hero.Level,
            ["fc"] = strength.Power,
            ["grade"] = hero.Grade,
            ["star"] = hero.Star,
            ["skinId"] = hero.Outfit,
            ["skins"] = hero.Outfits.ToArray(),
            ["fate"] = hero.Destiny,
            ["exps"] = hero.Experience,
            ["maxExps"] = turn.Tables.Rows<HeroLevel>("heroLevelUp").GetValueOrDefault(hero.Level)?.Exp ?? 0,
            ["attr"] = strength.Attributes,
        };
    }

    private sealed record HeroRow(int InitStar, int[]? SkinId);

    private sealed record HeroLevel(int Exp);
}
