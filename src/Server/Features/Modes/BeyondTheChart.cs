namespace Harbour.Server;

/// <summary>Where a player's expedition stands.</summary>
internal sealed class Voyage : ISaved
{
    public static string Name => "voyage";

    /// <summary>The chart that is being sailed; 0 at home.</summary>
    public int Chart { get; set; }

    /// <summary>Who stands at the gates; nobody at those with a chest.</summary>
    public List<Rival?> Gates { get; set; } = [];

    /// <summary>The day on which those at the gates were last measured by the player's heroes.</summary>
    public int Measured { get; set; }

    /// <summary>Gates that lie behind the player.</summary>
    public int Passed { get; set; }

    /// <summary>What health own heroes have left; who isn't here has all.</summary>
    public Dictionary<int, int> Health { get; set; } = [];

    /// <summary>The same for those at the next gate.</summary>
    public Dictionary<int, int> TheirHealth { get; set; } = [];

    /// <summary>Winds that blow for the player, and those of which one may be chosen.</summary>
    public List<int> Winds { get; set; } = [];

    public int[] Offered { get; set; } = [];

    /// <summary>The last fight, and its heroes as long as nobody has told how it ended.</summary>
    public int Fight { get; set; }

    public int[] Team { get; set; } = [];

    /// <summary>This expedition has had its first fight, which takes one of the day's expeditions.</summary>
    public bool HasFought { get; set; }

    /// <summary>The day on which the last expedition had its first fight.</summary>
    public int Day { get; set; }
}

/// <summary>Who waits at a gate.</summary>
/// <param name="Level">As high as their heroes are raised.</param>
internal sealed record Rival(long Person, int Level);

/// <summary>
/// Beyond the Chart: gate after gate, each held by a neighbour or with a chest behind it. Wounds stay, but whoever stands
/// recovers a little on the way, and at a chest everybody rests, the fallen, too. The expedition goes on where it stood until the
/// last gate, or until nobody is left or the player turns back.
/// </summary>
internal sealed class BeyondTheChart : Feature
{
    public const int Function = 18;
    private const int ChestGate = 2, RivalGate = 1;
    private const int InRows = 5, FormPlace = 6, HiddenPlace = 7, Places = 7;
    private const int ThreeInFront = 1, TwoInFront = 2;
    private const int Won = 1;

    /// <summary>Winds change before the first gate, and behind these; then so many are offered.</summary>
    private const int WindsEvery = 5, WindsOffered = 3;

    /// <summary>Shares of all their health that heroes get back on the way to the next gate, and at a chest.</summary>
    private const float OnTheWay = 0.35f, AtAChest = 1;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Charts, static call =>
        {
            CheckOpen(call);
            (call.Reply["rtm"], call.Reply["dungeon_id"]) = (Left(call), call.Of<Voyage>().Chart);
        });
        on.Message(Ask.Voyage, static call =>
        {
            CheckOpen(call);
            Sail(call, call.Asked.Int("dungeon_id"));
            Describe(call);
        });
        on.Message(Ask.LookAtGate, static call =>
        {
            var (voyage, rival) = NextRival(call);
            var (now, most) = (new Body(), new Body());
            foreach (var hero in call.Of<Roster>().Heroes.Keys.Where(voyage.Health.ContainsKey))
                (now[$"{hero}"], most[$"{hero}"]) = (voyage.Health[hero], MostHealth(call, hero));
            (call.Reply["mh"], call.Reply["maxMh"], call.Reply["gt"]) = (now, most, voyage.Passed + 1);
            (call.Reply["tHero"], call.Reply["pln"]) = (DescribeTeam(call, voyage, rival), FormOf(rival));
        });
        on.Message(Ask.AnotherRival, static call =>
        {
            var (voyage, rival) = NextRival(call);
            call.Ledger.Pay(Thing.FarShells, call.Tables.Row<Prices>("buyReset", 1).ExpeditionaryRefresh);
            voyage.TheirHealth = [];
            voyage.Gates[voyage.Passed] = rival = Find(call, GatesOf(call, voyage.Chart)[voyage.Passed], voyage.Gates);
            var gate = DescribeGate(call, rival);
            gate["hero"] = DescribeTeam(call, voyage, rival);
            (call.Reply["gt"], call.Reply["tar"], call.Reply["pln"]) = (voyage.Passed + 1, gate, FormOf(rival));
        });
        on.Message(Ask.FightAtGate, Begin);
        on.Message(Ask.EndAtGate, End);
        on.Message(Ask.OpenGateChest, static call =>
        {
            var voyage = Running(call);
            if (call.Asked.Int("arg1") != voyage.Passed + 1 || voyage.Passed >= voyage.Gates.Count
                || voyage.Gates[voyage.Passed] != null)
                throw new Refusal("not_found");
            var things = GatesOf(call, voyage.Chart)[voyage.Passed].Things(call);
            Pass(call, voyage, things);
            call.Reply["item"] = Found(things);
            call.Reply["is_end"] = IsOver(call, voyage);
        });
        on.Message(Ask.ChooseWind, static call =>
        {
            var (voyage, wind) = (Running(call), call.Asked.Int("skill_id"));
            if (!voyage.Offered.Contains(wind))
                throw new Refusal("wrong_choice");
            voyage.Winds.Add(wind);
            voyage.Offered = [];
            call.Reply["curr_skills"] = voyage.Winds.ToArray();
        });
        on.Message(Ask.TurnBack, static call =>
        {
            var voyage = Running(call);
            (voyage.Chart, voyage.Gates, voyage.Team) = (0, [], []);
            call.Reply["rtm"] = Left(call);
        });
    }

    private static void CheckOpen(Turn turn)
    {
        if (!Functions.IsOpen(turn, Function))
            throw new Refusal("not_open");
    }

    /// <summary>One expedition a day.</summary>
    private static int Left(Turn turn) => turn.Of<Voyage>().Day == turn.Today ? 0 : 1;

    public static (int Left, int Most) Today(Turn turn) => (turn.Of<Voyage>().Chart != 0 ? Supplies.UnderWay : Left(turn), 1);

    private static Voyage Running(Turn turn) =>
        turn.Of<Voyage>() is { Chart: not 0 } voyage ? voyage : throw new Refusal("expedition_over");

    /// <summary>The one at the gate that the game asks about, which has to be the next.</summary>
    private static (Voyage Voyage, Rival Rival) NextRival(Call call)
    {
        var voyage = Running(call);
        return call.Asked.Int("arg1") == voyage.Passed + 1 && voyage.Gates.ElementAtOrDefault(voyage.Passed) is { } rival
            ? (voyage, rival) : throw new Refusal("not_found");
    }

    private static GateRow[] GatesOf(Turn turn, int chart) =>
        [.. turn.Tables.Rows<GateRow>("expedition").Where(gate => gate.Value.TranscriptId == chart)
            .OrderBy(static gate => gate.Key).Select(static gate => gate.Value)];

    /// <summary>The last gate is passed, or nobody can go on.</summary>
    private static int IsOver(Turn turn, Voyage voyage) =>
        voyage.Passed >= voyage.Gates.Count
        || turn.Of<Roster>().Heroes.Keys.All(hero => voyage.Health.GetValueOrDefault(hero, 1) == 0) ? 1 : 0;

    /// <summary>Goes on with the expedition, or begins one.</summary>
    private static void Sail(Call call, int chart)
    {
        var voyage = call.Of<Voyage>();
        if (voyage.Chart != 0)
        {
            if (chart != 0 && chart != voyage.Chart)
                throw new Refusal("expedition_under_way");
            GrowAlong(call, voyage);
            return;
        }

        if (GatesOf(call, chart) is not { Length: > 0 } gates)
            throw new Refusal(chart == 0 ? "expedition_over" : "not_found");
        var row = call.Tables.Row<ChartRow>("dungeons", chart);
        if (call.Ledger.Level < row.PassLv)
            throw new Refusal("locked");
        if (Left(call) == 0)
            throw new Refusal("no_tries_left");
        (voyage.Chart, voyage.Passed, voyage.HasFought, voyage.Team, voyage.Measured) = (chart, 0, false, [], call.Today);
        (voyage.Health, voyage.TheirHealth, voyage.Winds, voyage.Gates) = ([], [], [.. row.Buff ?? []], []);
        foreach (var gate in gates)
            voyage.Gates.Add(gate.TypeLevel == ChestGate ? null : Find(call, gate, voyage.Gates));
        OfferWinds(call, voyage);
    }

    /// <summary>
    /// A neighbour whom the player hasn't met on this expedition, with a team as strong as the gate wants it beside the player's.
    /// </summary>
    private static Rival Find(Turn turn, GateRow gate, List<Rival?> known)
    {
        var (people, chance) = (Person.All(turn.Tables), turn.Server.Chance);
        var free = people.Where(person =>
            person.Value.Heroes is { Length: >= InRows } && !known.Exists(rival => rival?.Person == person.Key)).ToArray();
        var (id, someone) = free[chance.Next(free.Length)];
        return new Rival(id, LevelAt(turn, gate, someone));
    }

    /// <summary>An expedition may rest for weeks. Whoever still waits has trained meanwhile, as the player has.</summary>
    private static void GrowAlong(Turn turn, Voyage voyage)
    {
        if (voyage.Measured == turn.Today)
            return;
        voyage.Measured = turn.Today;
        var gates = GatesOf(turn, voyage.Chart);
        for (var gate = voyage.Passed; gate < voyage.Gates.Count; gate++)
        {
            if (voyage.Gates[gate] is { } rival)
                voyage.Gates[gate] = rival with { Level =
                    Math.Max(rival.Level, LevelAt(turn, gates[gate], Person.Of(turn.Tables, rival.Person))) };
        }
    }

    /// <summary>The level at which somebody's team is as strong as the gate wants it.</summary>
    private static int LevelAt(Turn turn, GateRow gate, Person someone)
    {
        var size = SizeOfTeam(turn);
        var own = turn.Of<Roster>().Heroes.Keys.Select(hero => HeroStrength.Of(turn, hero).Power).OrderDescending().Take(size)
            .Sum();
        var wanted = Math.Clamp(own, gate.PowerLimit[0], gate.PowerLimit[1])
            * (gate.LowerLimit + gate.LimitAdd + (gate.UpperLimit - gate.LowerLimit) * turn.Server.Chance.NextDouble());
        var (low, high) = (1, Person.MostLevel);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (PowerOf(turn, someone, middle) < wanted)
                low = middle + 1;
            else
                high = middle;
        }

        return low;
    }

    /// <summary>Nobody brings more heroes than the player has.</summary>
    private static int SizeOfTeam(Turn turn) => Math.Min(InRows + 1, turn.Of<Roster>().Heroes.Count);

    private static Standard Raised(Turn turn, int level) => Standard.Of(turn.Tables, level) ?? new Standard(level, 1, 1, 0);

    private static double PowerOf(Turn turn, Person person, int level) =>
        (person.Heroes ?? []).Take(SizeOfTeam(turn)).Sum(hero => HeroStrength.Of(turn.Tables, hero, Raised(turn, level)).Power);

    private static int FormOf(Rival rival) => rival.Person % 2 == 0 ? ThreeInFront : TwoInFront;

    private static int MostHealth(Turn turn, int hero) => (int)HeroStrength.Of(turn, hero).Attributes[0];

    private static void Describe(Call call)
    {
        var voyage = call.Of<Voyage>();
        (call.Reply["ngt"], call.Reply["is_end"], call.Reply["rtm"]) = (voyage.Passed, IsOver(call, voyage), Left(call));
        (call.Reply["sel_flag"], call.Reply["select_skills"], call.Reply["curr_skills"]) =
            (voyage.Offered.Length > 0 ? 1 : 0, voyage.Offered, voyage.Winds.ToArray());
        call.Reply["tar"] = voyage.Gates.Select(rival =>
            rival is null ? new Body { ["type"] = ChestGate } : DescribeGate(call, rival)).ToArray();
    }

    private static Body DescribeGate(Turn turn, Rival rival)
    {
        var person = Person.Of(turn.Tables, rival.Person);
        return new Body
        {
            ["pid"] = (int)rival.Person, ["skId"] = HeroRow.Of(turn.Tables, person.Hero).SkinId?.FirstOrDefault() ?? 0,
            ["pnm"] = turn.Tables.Text(person.Name, turn.Server.Language),
            ["plv"] = rival.Level, ["pfc"] = (int)PowerOf(turn, person, rival.Level), ["type"] = RivalGate,
            ["grade"] = Raised(turn, rival.Level).HeroGrade,
        };
    }

    /// <summary>By their places: five in two rows, and at the last one somebody who hides.</summary>
    private static Body[] DescribeTeam(Turn turn, Voyage voyage, Rival rival)
    {
        var (team, raised) = (Enumerable.Range(0, Places).Select(static _ => new Body()).ToArray(), Raised(turn, rival.Level));
        foreach (var (at, hero) in (Person.Of(turn.Tables, rival.Person).Heroes ?? []).Take(SizeOfTeam(turn)).Index())
        {
            var strength = HeroStrength.Of(turn.Tables, hero, raised);
            var one = team[at < InRows ? at : HiddenPlace - 1];
            (one["hid"], one["hlv"], one["hgrd"], one["hstr"], one["hattr"]) =
                (hero, raised.HeroLv, raised.HeroGrade, raised.HeroStar, strength.Attributes);
            one["cehp"] = voyage.TheirHealth.GetValueOrDefault(hero, (int)strength.Attributes[0]);
        }

        return team;
    }

    private static void Begin(Call call)
    {
        var (voyage, _) = NextRival(call);
        var (roster, places) = (call.Of<Roster>(),
            call.Asked.Pairs("arg2").Where(static place => place is { Key: >= 1 and <= Places, Value: not 0 })
                .ToDictionary(static place => (int)place.Key, static place => (int)place.Value));
        places.Remove(FormPlace, out var form);
        if (!places.Keys.Any(static place => place <= InRows))
            throw new Refusal("line_up_empty");
        if (places.Values.Distinct().Count() != places.Count
            || !places.Values.All(hero => roster.Heroes.ContainsKey(hero) && voyage.Health.GetValueOrDefault(hero, 1) > 0))
            throw new Refusal("line_up_wrong");
        if (!voyage.HasFought)
            (voyage.HasFought, voyage.Day) = (true, call.Today);
        (voyage.Fight, voyage.Team) = (voyage.Fight + 1, [.. places.Values]);
        Belief.Begin(call, "gate", places.Values);
        var team = new Body { [$"{FormPlace}"] = form };
        foreach (var (place, hero) in places)
        {
            var told = Heroes.Describe(call, hero);
            told["cehp"] = voyage.Health.GetValueOrDefault(hero, -1);
            team[$"{place}"] = told;
        }

        call.Reply["mh"] = team;
    }

    /// <summary>Everybody keeps the health they have left, won or lost.</summary>
    private static void End(Call call) => call.Once($"voyage {call.Of<Voyage>().Fight}", () =>
    {
        var (voyage, rival) = NextRival(call);
        if (voyage.Team.Length == 0)
            throw new Refusal("too_late");
        foreach (var (hero, left) in call.Asked.Pairs("arg4").Where(told => voyage.Team.Contains((int)told.Key)))
            voyage.Health[(int)hero] = (int)Math.Clamp(left, 0, MostHealth(call, (int)hero));
        voyage.Team = [];
        if (call.Asked.Int("arg2") == Won)
        {
            Belief.CheckVictory(call, "gate");
            var things = GatesOf(call, voyage.Chart)[voyage.Passed].Things(call);
            Pass(call, voyage, things);
            call.Reply["item"] = Found(things);
            FirstVictory.Count(call, Mode.Chart);
        }
        else
        {
            var theirs = Person.Of(call.Tables, rival.Person).Heroes ?? [];
            foreach (var (hero, left) in call.Asked.Pairs("arg3").Where(told => theirs.Contains((int)told.Key)))
                voyage.TheirHealth[(int)hero] = (int)Math.Clamp(left, 0, int.MaxValue);
        }

        call.Reply["is_end"] = IsOver(call, voyage);
    });

    private static Body[] Found(long[][] things) =>
        [.. things.Select(static thing => new Body { ["id"] = thing[0], ["num"] = thing[1] })];

    private static void Pass(Call call, Voyage voyage, long[][] things)
    {
        var isChest = voyage.Gates[voyage.Passed] == null;
        foreach (var (hero, left) in voyage.Health.Where(one =>
            call.Of<Roster>().Heroes.ContainsKey(one.Key) && (isChest || one.Value > 0)).ToArray())
        {
            var most = MostHealth(call, hero);
            voyage.Health[hero] = Math.Min(most, left + (int)(most * (isChest ? AtAChest : OnTheWay)));
        }

        call.Ledger.Give(things);
        call.Of<Deeds>()[Deeds.Gates]++;
        (voyage.Passed, voyage.TheirHealth) = (voyage.Passed + 1, []);
        if (voyage.Passed < voyage.Gates.Count && voyage.Passed % WindsEvery == 0)
            OfferWinds(call, voyage);
    }

    private static void OfferWinds(Turn turn, Voyage voyage)
    {
        var winds = GatesOf(turn, voyage.Chart)[voyage.Passed].SkillId.Except(voyage.Winds).ToArray();
        turn.Server.Chance.Shuffle(winds);
        voyage.Offered = [.. winds.Take(WindsOffered)];
    }

    /// <param name="LowerLimit">How strong who stands there is at least, beside the player; and at most.</param>
    /// <param name="LimitAdd">What harder charts add to both.</param>
    /// <param name="PowerLimit">Players count as at least and at most so strong.</param>
    /// <param name="SkillId">Winds that may blow from there.</param>
    private sealed record GateRow(
        int TranscriptId, int TypeLevel, double LowerLimit, double UpperLimit, double LimitAdd, int[] PowerLimit, long[][]? Prop,
        int GoldRewardMin, int GoldRewardMax, int[] SkillId)
    {
        public long[][] Things(Turn turn) =>
            [.. Prop ?? [], [Thing.Gold, turn.Ledger.AsEarned(turn.Server.Chance.Next(GoldRewardMin, GoldRewardMax + 1))]];
    }

    private sealed record ChartRow(int PassLv, int[]? Buff);

    private sealed record Prices(int ExpeditionaryRefresh);
}
