namespace Harbour.Server;

/// <summary>How high a player has climbed in the lighthouse.</summary>
internal sealed class Climb : ISaved
{
    public static string Name => "lighthouse";

    /// <summary>The highest floor that was won; 0 for none.</summary>
    public int Floor { get; set; }

    /// <summary>The last fight, and its floor as long as nobody has told how it ended.</summary>
    public int Number { get; set; }

    public int Fighting { get; set; }

    /// <summary>When it began, and how long the fight for the highest floor took.</summary>
    public long Began { get; set; }

    public long Seconds { get; set; }

    /// <summary>Who fights there.</summary>
    public int[] Team { get; set; } = [];

    /// <summary>The day on which the rent was last collected.</summary>
    public int RentDay { get; set; }

    /// <summary>The lamp that everybody finds at the door was taken.</summary>
    public bool HasLamp { get; set; }

    /// <summary>Floors whose sleeper has paid for being woken.</summary>
    public HashSet<int> Gifts { get; set; } = [];

    /// <summary>The latest victories, the newest first.</summary>
    public List<WonFloor> Won { get; set; } = [];
}

/// <summary>How the player got past a floor.</summary>
/// <param name="Heroes">Hero, level, stars, grade and outfit of each.</param>
/// <param name="Record">Where the fight can be watched; empty if nowhere.</param>
internal sealed record WonFloor(int Floor, int Number, long Time, int Power, int[][] Heroes, string Record, int Watched = 0);

/// <summary>A floor of the lighthouse.</summary>
internal sealed record FloorRow(
    int HeroLv, int HeroStar, int HeroGrade, int[] HeroId, long[][]? FirstAward, long[][]? DayAward,
    long[][]? FirstClearanceAward, long Gold, long Diamond, int MonsterFormation)
{
    public Standard Raised => new(HeroLv, HeroStar, HeroGrade, 0);

    public static IReadOnlyDictionary<long, FloorRow> All(Tables tables) => tables.Rows<FloorRow>("frozenTower");
}

/// <summary>
/// The Lighthouse of Many Floors: one fight a floor, and what was climbed stays climbed. Each try burns oil; the highest floor
/// pays rent every day.
/// </summary>
internal sealed class Lighthouse : Feature
{
    public const int Function = 40;
    private const int Activity = 11;
    private const int Places = 5;
    private const int OilWon = 6, FirstOil = 5;
    private const int Won = 1;
    private const int MostWatched = 2;
    /// <summary>The formation with three in front, and how the court is told of it.</summary>
    private const int SeaWall = 2, ThreeInFront = 1, TwoInFront = 2;
    private const int OwnRecords = 20, Records = 10;

    /// <summary>How a reward of the first time stands.</summary>
    private enum Gift
    {
        Ready,
        Waits,
        Taken,
    }

    public override void Answer(Answers on)
    {
        on.Message(Ask.Lighthouse, static call =>
        {
            CheckOpen(call);
            var climb = call.Of<Climb>();
            if (!climb.HasLamp)
                call.Ledger.Give(Thing.LampOil, FirstOil);
            climb.HasLamp = true;
            (call.Reply["bft"], call.Reply["bht"]) = (climb.Floor, climb.Floor > 0 && climb.RentDay != call.Today ? 0 : 1);
            (call.Reply["bat"], call.Reply["next_refresh"]) =
                (call.Ledger.Count(Thing.LampOil),
                    (int)(TimeSpan.FromDays(1) - call.Server.Time.GetLocalNow().TimeOfDay).TotalSeconds);
        });
        on.Message(Ask.EnterFloor, Enter);
        on.Message(Ask.EndFloor, End);
        on.Message(Ask.CollectRent, static call =>
        {
            var (climb, today) = (call.Of<Climb>(), call.Today);
            if (climb.Floor == 0)
                throw new Refusal("not_finished");
            if (climb.RentDay == today)
                throw new Refusal("already_taken");
            climb.RentDay = today;
            call.Ledger.Give(FloorRow.All(call.Tables)[climb.Floor].DayAward ?? []);
        });
        on.Message(Ask.FloorGifts, static call =>
        {
            call.Reply["floor"] = call.Of<Climb>().Floor;
            call.Reply["list"] = FloorRow.All(call.Tables)
                .Where(static floor => floor.Value.FirstClearanceAward is { Length: > 0 })
                .Select(floor => new Body { ["id"] = floor.Key, ["btnStatus"] = (int)GiftOf(call, (int)floor.Key) }).ToArray();
        });
        on.Message(Ask.TakeFloorGift, static call =>
        {
            var floor = call.Asked.Int("arg1");
            if (FloorRow.All(call.Tables).GetValueOrDefault(floor)?.FirstClearanceAward is not { Length: > 0 } gift)
                throw new Refusal("not_found");
            if (GiftOf(call, floor) != Gift.Ready)
                throw new Refusal(GiftOf(call, floor) == Gift.Taken ? "already_taken" : "not_finished");
            call.Of<Climb>().Gifts.Add(floor);
            call.Ledger.Give(gift);
            call.Reply["floor"] = floor;
        });
        on.Message(Ask.FloorRecords, ListRecords);
        on.Message(Ask.WatchFloor, static call =>
        {
            var won = call.Of<Climb>().Won;
            if (won.FindIndex(floor => floor.Number == call.Asked.Int("id") && floor.Record.Length > 0) is >= 0 and var at)
                won[at] = won[at] with { Watched = won[at].Watched + 1 };
        });
    }

    /// <summary>Who left the game in the middle of a fight has lost it.</summary>
    public override void Login(Turn turn, Body record) => turn.Of<Climb>().Fighting = 0;

    /// <summary>Today's rent of the highest floor wasn't collected yet.</summary>
    public static bool HasRent(Turn turn) =>
        Functions.IsOpen(turn, Function) && turn.Of<Climb>() is { Floor: > 0 } climb && climb.RentDay != turn.Today;

    /// <summary>A sleeper whom the player has woken still has something for them.</summary>
    public static bool HasGift(Turn turn) => Functions.IsOpen(turn, Function) && turn.Of<Climb>() is { Floor: > 0 }
        && FloorRow.All(turn.Tables).Any(floor =>
            floor.Value.FirstClearanceAward is { Length: > 0 } && GiftOf(turn, (int)floor.Key) == Gift.Ready);

    /// <summary>A try burns oil, whatever the day.</summary>
    public static (int Left, int Most) Today(Turn turn) => ((int)turn.Ledger.Count(Thing.LampOil), 0);

    private static void CheckOpen(Turn turn)
    {
        if (!Functions.IsOpen(turn, Function))
            throw new Refusal("not_open");
    }

    private static Gift GiftOf(Turn turn, int floor) =>
        turn.Of<Climb>() is var climb && climb.Gifts.Contains(floor) ? Gift.Taken : climb.Floor >= floor ? Gift.Ready
        : Gift.Waits;

    private static void Enter(Call call)
    {
        CheckOpen(call);
        var (climb, floor) = (call.Of<Climb>(), call.Asked.Int("arg1"));
        if (floor != climb.Floor + 1)
            throw new Refusal("locked");
        if (!FloorRow.All(call.Tables).TryGetValue(floor, out var row))
            throw new Refusal("nothing_to_do");
        var team = call.Asked.Pairs("arg2").Where(static place => place is { Key: >= 1 and <= Places, Value: not 0 })
            .ToDictionary(static place => place.Key, static place => (int)place.Value);
        if (team.Count == 0)
            throw new Refusal("line_up_empty");
        if (team.Values.Distinct().Count() != team.Count || !team.Values.All(call.Of<Roster>().Heroes.ContainsKey))
            throw new Refusal("line_up_wrong");
        call.Ledger.Pay(call.Tables.Row<Price>("ActivityConfigData", Activity).ItemConsume ?? []);
        (climb.Number, climb.Fighting, climb.Began, climb.Team) = (climb.Number + 1, floor, call.Now, [.. team.Values]);
        Belief.Begin(call, "floor", team.Values);
        call.Of<Deeds>()[Deeds.Floors]++;

        var own = new Body();
        foreach (var ((_, hero), place) in Heroes.Describe(call, team.Values).Zip(team.Keys))
            own[$"{place}"] = hero;
        var theirs = new Body { ["formation_type"] = row.MonsterFormation == SeaWall ? ThreeInFront : TwoInFront };
        foreach (var (place, hero) in row.HeroId.Take(Places).Index())
            theirs[$"{place + 1}"] = HeroStrength.DescribeOther(call.Tables, hero, row.Raised);
        (call.Reply["mh"], call.Reply["dh"]) = (own, theirs);
    }

    private static void End(Call call)
    {
        var (climb, floor) = (call.Of<Climb>(), call.Asked.Int("arg1"));
        call.Once($"lighthouse {climb.Number}", () =>
        {
            if (climb.Fighting == 0 || climb.Fighting != floor)
                throw new Refusal("too_late");
            climb.Fighting = 0;
            call.Reply["item"] = Array.Empty<Body>();
            if (call.Asked.Int("arg2") != Won)
                return;
            Belief.CheckVictory(call, "floor");
            (climb.Floor, climb.Seconds) = (floor, call.Now - climb.Began);
            Note(call, climb, floor);
            FirstVictory.Count(call, Mode.Lighthouse);
            var row = FloorRow.All(call.Tables)[floor];
            long[][] things = [.. row.FirstAward ?? [], [Thing.LampOil, OilWon]];
            call.Ledger.Give([.. things, [Thing.Gold, row.Gold], [Thing.Diamonds, row.Diamond]]);
            (call.Reply["gold"], call.Reply["diamond"]) = (row.Gold, row.Diamond);
            call.Reply["item"] = things.Select(static thing => new Body { ["id"] = thing[0], ["at"] = thing[1] }).ToArray();
        });
    }

    private static void Note(Call call, Climb climb, int floor)
    {
        var own = call.Of<Roster>().Heroes;
        var heroes = climb.Team.Where(own.ContainsKey).ToArray();
        climb.Won.Insert(0, new WonFloor(
            floor, climb.Number, call.Now, (int)heroes.Sum(hero => HeroStrength.Of(call, hero).Power),
            [.. heroes.Select(hero => new[] { hero, own[hero].Level, own[hero].Star, own[hero].Grade, own[hero].Outfit })],
            Replays.Read(call.Asked.Text("records"))));
        if (climb.Won.Count > OwnRecords)
            climb.Won.RemoveAt(OwnRecords);
    }

    /// <summary>Who got past a floor: the player, and neighbours who have climbed higher.</summary>
    private static void ListRecords(Call call)
    {
        var (floor, order) = (call.Asked.Int("layer"), call.Asked.Int("type"));
        if (!FloorRow.All(call.Tables).TryGetValue(floor, out var row))
            throw new Refusal("not_found");
        var all = call.Of<Climb>().Won.Where(won => won.Floor == floor)
            .Select(won => new Known(won, call.Of<Role>().PlayerName, won.Watched))
            .Concat(Rankings.WhoClimbed(call, floor).Select(who => Guess(call, floor, row, who.Id, who.Person, who.Floor)));
        (call.Reply["type"], call.Reply["layer"]) = (order, floor);
        call.Reply["def_fc"] = (int)row.HeroId.Take(Places).Sum(hero => HeroStrength.Of(call.Tables, hero, row.Raised).Power);
        call.Reply["list"] = all.OrderByDescending(known => order == MostWatched ? known.Watched : known.Won.Time).Take(Records)
            .Select(Describe).ToArray();
    }

    /// <summary>They went with what is usual a little above the floor's level, the longer ago the higher they are now.</summary>
    private static Known Guess(Turn turn, int floor, FloorRow row, long id, Person person, int highest)
    {
        const int hoursOfFloor = 7;
        var raised = Standard.Of(turn.Tables, row.HeroLv + 1) ?? row.Raised;
        var heroes = (person.Heroes ?? []).Take(Places).ToArray();
        var ago = (highest - floor) * hoursOfFloor * 3600 + (id * 977 + floor * 131) % (hoursOfFloor * 3600);
        return new Known(new WonFloor(
            floor, (int)id, turn.Now - ago, (int)heroes.Sum(hero => HeroStrength.Of(turn.Tables, hero, raised).Power),
            [.. heroes.Select(hero =>
                new[] { hero, raised.HeroLv, raised.HeroStar, raised.HeroGrade,
                    HeroRow.Of(turn.Tables, hero).SkinId?.FirstOrDefault() ?? 0 })], ""),
            turn.Tables.Text(person.Name, turn.Server.Language), (int)((id * 31 + floor * 17) % 90));
    }

    private static Body Describe(Known known)
    {
        var (won, heroes) = (known.Won, new Body());
        foreach (var (place, hero) in won.Heroes.Index())
            heroes[$"{place + 1}"] = new Body { ["id"] = hero[0], ["lvl"] = hero[1], ["star"] = hero[2], ["grade"] = hero[3],
                ["skin_id"] = hero[4] };
        return new Body
        {
            ["id"] = won.Number, ["battle_time"] = won.Time, ["records"] = won.Record, ["layer"] = won.Floor, ["fc"] = won.Power,
            ["player_count"] = known.Watched,
            ["name"] = known.Name, ["player_info"] = heroes,
        };
    }

    private sealed record Known(WonFloor Won, string Name, int Watched);

    /// <param name="ItemConsume">What a try costs.</param>
    private sealed record Price(long[][]? ItemConsume);
}
