namespace Harbour.Server;

/// <summary>The heroes of a player: who they are, how strong they are, and who fights where.</summary>
internal sealed class Heroes : Feature
{
    /// <summary>Power counts that of so many heroes.</summary>
    private const int Strongest = 6;
    private const int Places = 7;

    /// <summary>In line-ups of two rows the sixth number tells how they stand: three in front, or two.</summary>
    private const int RowsPlace = 6;

    /// <summary>The game shows each new hero, and tokens for those whom the player had; or nobody.</summary>
    private const int ShowAll = 2;
    private const int ShowNone = 1;

    /// <summary>
    /// Line-ups by the number with which the game stores them, under the names that the login record has for them.
    /// </summary>
    private static readonly Dictionary<int, string> Modes = new()
    {
        [1] = "fightHero", [3] = "ed1FightHero", [4] = "ed2FightHero", [5] = "ed3FightHero", [6] = "ed4FightHero",
        [7] = "ed5FightHero", [9] = "throneFightHero", [10] = "expeditionFightHero", [12] = "miniFightHero",
    };

    /// <summary>Only heroines carry heavy goods.</summary>
    private const int ForWomen = 5, Woman = 2;

    /// <summary>Those that stand in a formation.</summary>
    private static readonly Dictionary<int, string> FormedModes = new() { [2] = "adFightHero", [8] = "arenaFightHero" };

    /// <summary>The game keeps these line-ups for itself: friends, breakwater and guests.</summary>
    private static readonly int[] PassingModes = [11, 13, 14];

    /// <summary>The attributes that the game asks for when it shows an outfit, by their place.</summary>
    private static readonly Dictionary<string, int> BaseAttributes = new()
    {
        ["hp"] = 0, ["attack"] = 2, ["magic"] = 3, ["armor"] = 4, ["magic_resist"] = 5, ["hp_addition"] = 37,
        ["attack_addition"] = 39, ["magic_addition"] = 40, ["armor_addition"] = 41, ["magic_resist_addition"] = 42,
    };

    public override void Answer(Answers on)
    {
        on.Message(Ask.Heroes, static call => call.Reply["item"] =
            call.Of<Roster>().Heroes.Keys.Select(id => Describe(call, id)).ToArray());
        on.Message(Ask.HeroPower, static call => call.Reply.Add(Power(call, call.Asked.Int("heroId"))));
        on.Message(Ask.HeroAttributes, static call =>
        {
            var (id, _) = Of(call, call.Asked.Int("arg1"));
            call.Reply.Add(Attributes(call, id));
        });
        on.Message(Ask.HeroBaseAttributes, static call =>
        {
            var (id, _) = Of(call, call.Asked.Int("heroId"));
            var attributes = HeroStrength.Of(call, id).Attributes;
            call.Reply["heroId"] = id;
            foreach (var (name, place) in BaseAttributes)
                call.Reply[name] = attributes[place];
        });
        on.Message(Ask.FightAttributes, static call => call.Reply["mh"] = FightAttributes(call, call.Asked.Numbers("arg1")));
        on.Message(Ask.LineUp, StoreLineUp);
        on.Message(Ask.CallHero, Call);
    }

    public override void Begin(Turn turn)
    {
        var first = turn.Of<Role>().Hero;
        Join(turn, first);
        foreach (var (mode, name) in Modes)
            turn.Of<Roster>().LineUps[name] = mode == ForWomen && HeroRow.Of(turn.Tables, first).Sex != Woman ? [] : [first];
    }

    public override void Login(Turn turn, Body record)
    {
        var roster = turn.Of<Roster>();
        record["topFC"] = TopPower(turn);
        record["heroSkinId"] = roster.Heroes.GetValueOrDefault(turn.Of<Role>().Hero)?.Outfit ?? 0;

        // Empty places too: the game may still hold those of another player.
        foreach (var mode in Modes.Values.Concat(FormedModes.Values.Where(roster.LineUps.ContainsKey)))
        {
            var heroes = roster.LineUps.GetValueOrDefault(mode, []);
            var places = new Body();
            for (var place = 0; place < Places; place++)
                places[$"{place + 1}"] = heroes.ElementAtOrDefault(place) is var hero
                    && (roster.Heroes.ContainsKey(hero) || TellsRows(place + 1, hero)) ? hero : 0;
            if (roster.Formations.TryGetValue(mode, out var formation))
                places["formation_type"] = formation;
            record[mode] = places;
        }
    }

    /// <summary>One of the player's heroes, or a refusal.</summary>
    public static (int Id, Hero Hero) Of(Turn turn, int id) =>
        (id, turn.Of<Roster>().Heroes.GetValueOrDefault(id) ?? throw new Refusal("hero_missing"));

    /// <summary>
    /// A card brings its hero; whoever has that hero already gets tokens. Returns those, if that is all there was.
    /// </summary>
    public static (int Thing, long Count)? Welcome(Turn turn, int card, long count, bool isShown = true)
    {
        var id = turn.Tables.Row<Card>("item", card).TargetId;
        var isNew = Join(turn, id);
        var row = HeroRow.Of(turn.Tables, id);
        var tokens = (isNew ? count - 1 : count) * HeroGrowth.Costs(turn.Tables, row).ConvertStoneNum;
        turn.Ledger.Give(row.SoulGem, tokens);
        if (!isNew && !isShown)
            return (row.SoulGem, tokens);
        turn.Tell(Say.NewHeroes, new Body
        {
            ["ret"] = 0, ["types"] = isShown ? ShowAll : ShowNone, ["topfc"] = TopPower(turn),
            ["heros"] = new[] { new Body { ["heroId"] = id, ["fc"] = HeroStrength.Of(turn, id).Power, ["runesPageId"] = 1 } },
        });
        return isNew ? null : (row.SoulGem, tokens);
    }

    public static int HealthOf(Turn turn, int id) =>
        turn.Of<Roster>().Heroes.ContainsKey(id) ? (int)HeroStrength.Of(turn, id).Attributes[0] : 0;

    /// <summary>All that heroes are, for the game to take over.</summary>
    public static Body Attributes(Turn turn, params IEnumerable<int> heroes) =>
        new() { ["ret"] = 0, ["attr"] = Describe(turn, heroes) };

    /// <summary>Heroes by their number.</summary>
    public static Body Describe(Turn turn, IEnumerable<int> heroes)
    {
        var all = new Body();
        foreach (var id in heroes)
            all[$"{id}"] = Describe(turn, id);
        return all;
    }

    /// <summary>How strong all heroes are. One who grows can make others stronger.</summary>
    public static Body Power(Turn turn, int id) => new()
    {
        ["ret"] = 0, ["heroId"] = id, ["topFC"] = TopPower(turn),
        ["heros"] = turn.Of<Roster>().Heroes.Keys
            .Select(hero => new Body { ["heroId"] = hero, ["fc"] = HeroStrength.Of(turn, hero).Power }).ToArray(),
    };

    /// <summary>A new hero joins. Whoever has it already keeps it as it is.</summary>
    public static bool Join(Turn turn, int id)
    {
        var row = HeroRow.Of(turn.Tables, id);
        var outfit = row.SkinId?.FirstOrDefault() ?? 0;
        var hero = new Hero { Star = Math.Max(1, row.InitStar), Outfit = outfit, Outfits = [outfit] };
        if (!turn.Of<Roster>().Heroes.TryAdd(id, hero))
            return false;
        turn.Of<Deeds>()[Deeds.HeroesCalled]++;
        return true;
    }

    /// <summary>Tokens call their hero.</summary>
    private static void Call(Call call)
    {
        var id = call.Asked.Int("arg1");
        var row = HeroRow.Of(call.Tables, id);
        if (call.Of<Roster>().Heroes.ContainsKey(id))
            throw new Refusal("hero_known");
        call.Ledger.Pay(row.SoulGem, HeroGrowth.Costs(call.Tables, row).CallStoneNum);
        Join(call, id);
        call.Reply["heroId"] = id;
        call.Reply["afc"] = (int)HeroStrength.Of(call, id).Power;
        call.TellAfterwards(Say.HeroPower, Power(call, id));
    }

    private static void StoreLineUp(Call call)
    {
        var (mode, roster) = (call.Asked.Int("arg1"), call.Of<Roster>());
        var heroes = new int[Places];
        foreach (var (place, hero) in call.Asked.Pairs("arg2"))
        {
            if (place is < 1 or > Places || (hero != 0 && !TellsRows(place, hero)
                && (!roster.Heroes.ContainsKey((int)hero) || heroes.Contains((int)hero))))
                throw new Refusal("line_up_wrong");
            heroes[place - 1] = (int)hero;
        }

        if (PassingModes.Contains(mode))
            return;
        if (FormedModes.TryGetValue(mode, out var name))
            roster.Formations[name] = call.Asked.Long("arg3");
        else if (!Modes.TryGetValue(mode, out name))
            throw new Refusal("wrong_choice");
        roster.LineUps[name] = heroes;
    }

    private static bool TellsRows(long place, long number) => place == RowsPlace && number is (1 or 2);

    /// <summary>What the player's best heroes are good for together: the power that the game shows everywhere.</summary>
    public static double TopPower(Turn turn) => turn.Of<Roster>().Heroes.Keys
        .Select(id => HeroStrength.Of(turn, id).Power).OrderDescending().Take(Strongest).Sum();

    private static Body FightAttributes(Turn turn, long[] heroes)
    {
        var all = new Body();
        foreach (var id in heroes.Select(static id => (int)id).Where(turn.Of<Roster>().Heroes.ContainsKey))
            all[$"{id}"] = new Body { ["id"] = id, ["attr"] = HeroStrength.Of(turn, id).Attributes };
        return all;
    }

    /// <summary>All that a hero is.</summary>
    public static Body Describe(Turn turn, int id)
    {
        var (hero, row) = (turn.Of<Roster>().Heroes[id], HeroRow.Of(turn.Tables, id));
        var strength = HeroStrength.Of(turn, id);
        var passives = new Body();
        foreach (var passive in row.Passives(hero.Star))
            passives[$"{passive}"] = hero.Passives.GetValueOrDefault(passive, 1);
        return new Body
        {
            ["id"] = id,
            ["passiveAttr"] = passives,
            ["lv"] = hero.Level,
            ["fc"] = strength.Power,
            ["grade"] = hero.Grade,
            ["star"] = hero.Star,
            ["skinId"] = hero.Outfit,
            ["skins"] = hero.Outfits.ToArray(),
            ["fate"] = row.Destiny(hero),
            ["runesPageId"] = turn.Of<RuneBook>().PageOf(id),
            ["exps"] = hero.Experience,
            ["maxExps"] = HeroGrowth.Needed(turn.Tables, hero.Level),
            ["attr"] = strength.Attributes,
            ["equip"] = hero.Places.Select(static (place, index) => new Body
            {
                ["pos"] = index + 1, ["lv"] = place.Level, ["eId"] = place.Worn, ["etp"] = place.Stone,
            }).ToArray(),
        };
    }

    private sealed record Card(int TargetId);
}
