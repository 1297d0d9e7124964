namespace Harbour.Server;

/// <summary>
/// Small tasks that show the player what there is to do: two new ones after each victory. On days on which the story waits, a small tale goes on by
/// one of them. What requests say about a player's deeds is counted here, too.
/// </summary>
internal sealed class SideTasks : Feature
{
    private const int NewOnes = 2;
    private const int FirstFight = 10101;

    /// <summary>The first task that somebody offers: nothing else asks for attention before it is taken.</summary>
    private const int Beginning = 502;

    /// <summary>The level that the broom is shown with: it wants all stars.</summary>
    private const int FirstLevel = 101;

    private const int HeroLevels = 9, GearCombined = 13, RunesPlaced = 14, Enchanted = 47, PowderCombined = 55, Forged = 56;

    /// <summary>Kinds of things. So much powder becomes a stone.</summary>
    private const int Gear = 101, Broths = 105, Runes = 106, Powders = 119, Stones = 120, StoneDrawings = 121, GearDrawings = 122, PowderOfStone = 8;

    /// <summary>Requests that are a deed, and the deed that each is.</summary>
    private static readonly Dictionary<int, int> Requests = new()
    {
        [Ask.HeroStar] = Deeds.HeroStars, [Ask.HeroGrade] = Deeds.HeroGrades, [Ask.HeroLevel] = 9, [Ask.WearGear] = 11, [Ask.StrengthenGear] = 12, [Ask.CombineGear] = 13,
        [Ask.CombineAllGear] = 13, [Ask.PutRuneIn] = 14, [Ask.HeroPassive] = Deeds.SkillLevels, [Ask.HatchPets] = 16, [Ask.Ride] = 17, [Ask.FeedPet] = 18,
        [Ask.BuyThing] = Deeds.Purchases, [Ask.BuyInMall] = Deeds.Purchases, [Ask.BuyGood] = Deeds.Purchases,
        [Ask.Enchant] = Enchanted, [Ask.UseThing] = 49, [Ask.MainHero] = 52, [Ask.CombinePowder] = PowderCombined, [Ask.CombineAllPowder] = PowderCombined,
        [Ask.ForgeGear] = Forged, [Ask.ForgeStone] = Forged, [Ask.Rankings] = 57,
    };

    /// <summary>Deeds that the features count themselves.</summary>
    private static readonly int[] CountedElsewhere =
    [
        Deeds.Victories, Deeds.Stars, Deeds.HeroesCalled, Deeds.EliteVictories, Deeds.Chapters, Deeds.SuppliesFetched, Deeds.Guests, Deeds.Bounties,
        Deeds.DailyTasks, Deeds.EnergySpent, Deeds.MainTasks, Deeds.Calmed, Deeds.Gathered, Deeds.WonTogether, Deeds.Team, Deeds.Sweeps,
        Deeds.Calls, Deeds.RareCalls, Deeds.GoldChanged, Deeds.Talks, Deeds.StageFights, Deeds.StageVictories,
        Deeds.Floors, Deeds.Waves, Deeds.Gates,
        Deeds.AchievementsTaken, Deeds.DaysSigned, Deeds.Meals,
        Deeds.Friends, Deeds.EnergyGiven, Deeds.Donations, Deeds.WholeVictories, Deeds.Records,
    ];

    /// <summary>What the player has: it counts, however long ago it was done.</summary>
    private static readonly int[] Lasting = [7, 8, 11, 14, 16, 17, Deeds.Friends, Deeds.WonTogether, Deeds.Team];

    public override void Answer(Answers on)
    {
        on.Message(Ask.SideTasks, static call =>
        {
            Offer(call);
            call.Reply.Add(Describe(call));
        });
        on.Message(Ask.TakeSideReward, static call =>
        {
            var (id, known) = (call.Asked.Int("arg1"), call.Of<SideWork>());
            if (!known.Offered.TryGetValue(id, out var task))
                throw new Refusal("not_found");
            if (IsDone(call, id, task))
            {
                known.Offered.Remove(id);
                known.Taken.Add(id);
                Rewards.Give(call, id);
            }
            else
            {
                // The player wants to find the way alone.
                task.IsLeft = true;
            }

            call.TellAfterwards(Say.SideTasks, Describe(call));
        });
    }

    /// <summary>Whether the server knows when this was done: nobody is asked for what can't be done yet.</summary>
    public static bool IsCounted(int deed) => CountedElsewhere.Contains(deed) || Requests.ContainsValue(deed);

    public override void After(Call call, int request)
    {
        if (Requests.TryGetValue(request, out var deed))
            call.Of<Deeds>()[deed]++;
        if (request == Ask.LineUp)
            call.Of<Deeds>().AtLeast(Deeds.Team, call.Of<Roster>().LineUps.Values.Max(static heroes => heroes.Count(static hero => hero != 0)));
        if (!call.Touched<Deeds>() && request != Ask.EndFight || request is Ask.SideTasks or Ask.TakeSideReward)
            return;
        var isNew = Offer(call);
        var known = call.Of<SideWork>();
        foreach (var (id, task) in known.Offered)
        {
            if (task.IsTold || !IsDone(call, id, task))
                continue;
            isNew = task.IsTold = true;
        }

        if (isNew)
            call.TellAfterwards(Say.SideTasks, Describe(call));
    }

    /// <summary>Offers a task now, also one that was done.</summary>
    public static void JumpTo(Turn turn, int task)
    {
        var (row, known) = (turn.Tables.Row<Row>("sub_line", task), turn.Of<SideWork>());
        known.Taken.Remove(task);
        known.Offered[task] = new SideTask { Before = Lasting.Contains(row.Deed) ? 0 : turn.Of<Deeds>()[row.Deed], Order = known.Taken.Count + known.Offered.Count + 1 };
        turn.Tell(Say.SideTasks, Describe(turn));
    }

    /// <summary>Puts new tasks on the list, as many as a victory brings. Returns whether there are any.</summary>
    private static bool Offer(Turn turn)
    {
        var (errand, known, deeds) = (turn.Of<Errand>(), turn.Of<SideWork>(), turn.Of<Deeds>());
        if (errand.Task == TaskRow.First || errand.Task == Beginning && errand.StateOf(turn, TaskRow.Current(turn)!) == TaskState.Offered)
            return false;
        var rows = turn.Tables.Rows<Row>("sub_line");
        var goesOn = TellOn(turn, rows);
        var victories = deeds[Deeds.Victories] + deeds[Deeds.EliteVictories];
        var isFirst = known.Offered.Count + known.Taken.Count == 0;
        if (!isFirst && victories <= known.Victories)
            return goesOn;
        var next = rows.Where(row => (!isFirst || row.Key == FirstFight) && IsDue(row.Key, row.Value)).Take(NewOnes).ToArray();
        known.Victories = victories;
        foreach (var (id, row) in next)
            Put(turn, (int)id, row);
        return goesOn || next.Length > 0;

        bool IsDue(long id, Row row) => !row.IsTale && !known.Offered.ContainsKey((int)id) && !known.Taken.Contains((int)id)
            && row.ServerLevel <= turn.Ledger.Level && IsCounted(row.Deed) && (IsPossible(turn, row) || WasFoundAlone(id, row));

        bool WasFoundAlone(long id, Row row) => IsFirstOfDeed(turn, id, row) && deeds[row.Deed] >= row.ServerCount[1];
    }

    /// <summary>It shows something new. Who has found it alone has done it, and is never led there again.</summary>
    private static bool IsFirstOfDeed(Turn turn, long id, Row row) => turn.Tables.Rows<Row>("sub_line").Where(other => other.Value.Deed == row.Deed).Min(static other => other.Key) == id;

    private static void Put(Turn turn, int id, Row row)
    {
        var known = turn.Of<SideWork>();
        known.Offered[id] = new SideTask
        {
            Before = Lasting.Contains(row.Deed) || IsFirstOfDeed(turn, id, row) ? 0 : turn.Of<Deeds>()[row.Deed], Order = known.Taken.Count + known.Offered.Count + 1,
        };
        turn.Of<Progress>().DayOfNews = turn.Today;
    }

    /// <summary>
    /// A quiet day has the next part of a small tale. While one waits its tale stands still, and another goes on that leads somewhere else: so who
    /// leaves a place alone still hears something new.
    /// </summary>
    private static bool TellOn(Turn turn, IReadOnlyDictionary<long, Row> rows)
    {
        if (!Story.IsQuiet(turn))
            return false;
        var known = turn.Of<SideWork>();
        var places = known.Offered.Keys.Select(id => rows.GetValueOrDefault(id)).Where(static row => row is { IsTale: true }).Select(static row => row!.Deed).ToArray();
        var (id, part) = rows.Where(row => row.Value.IsTale && !known.Taken.Contains((int)row.Key)).GroupBy(static row => row.Value.Tale).Select(static tale => tale.First())
            .FirstOrDefault(next => next.Value.ServerLevel <= turn.Ledger.Level && !places.Contains(next.Value.Deed));
        if (part is null)
            return false;
        Put(turn, (int)id, part);
        return true;
    }

    /// <summary>Nobody is told to line up heroes whom they haven't met, or to do what has to wait. The first two chapters open their elite levels together.</summary>
    private static bool IsPossible(Turn turn, Row row) => row.Deed switch
    {
        Deeds.WonTogether or Deeds.Team => turn.Of<Roster>().Heroes.Count >= row.ServerCount[1],
        Deeds.EliteVictories => turn.Of<Deeds>()[Deeds.Chapters] >= 2,
        Deeds.RareCalls => BellTower.IsRareFree(turn),
        Deeds.Sweeps => turn.Of<Progress>().Stars.GetValueOrDefault(FirstLevel) is { } stars && stars.All(static star => star == 1),
        HeroLevels => turn.Of<Belongings>().Things.Any(static thing => Thing.KindOf(thing.Key) == Broths && thing.Value > 0),
        RunesPlaced => turn.Of<Belongings>().Things.Any(static thing => Thing.KindOf(thing.Key) == Runes && thing.Value > 0),
        GearCombined => Has(turn, Gear, Combining.Five),
        Deeds.SkillLevels => turn.Of<Roster>().Heroes.Values.Any(static hero => hero.Level > 1),
        Deeds.HeroStars => HeroGrowth.CanRaiseStar(turn),
        Deeds.HeroGrades => HeroGrowth.CanRaiseGrade(turn),
        Enchanted => Has(turn, Stones, 1) || Has(turn, Powders, PowderOfStone),
        PowderCombined => Has(turn, Powders, Combining.Five),
        Deeds.Floors => turn.Of<Climb>().Floor < FloorRow.All(turn.Tables).Count,
        Forged => Has(turn, GearDrawings, 1) || Has(turn, StoneDrawings, 1),
        _ => true,
    };

    /// <summary>Whether the bag has so many of one kind and colour.</summary>
    private static bool Has(Turn turn, int kind, int count) => turn.Of<Belongings>().Things.Where(thing => Thing.KindOf(thing.Key) == kind)
        .GroupBy(static thing => Combining.ColourOf(thing.Key)).Any(same => same.Sum(static thing => thing.Value) >= count);

    private static bool IsDone(Turn turn, int id, SideTask task) => turn.Tables.Rows<Row>("sub_line").GetValueOrDefault(id) is { } row
        && turn.Of<Deeds>()[row.Deed] - task.Before >= row.ServerCount[1];

    /// <summary>
    /// The first of the list is the one that the game leads through; the newest stands on top of the tracker. What can't be done at the moment isn't on it: the last
    /// floor may have been climbed, a stone used up.
    /// </summary>
    private static Body Describe(Turn turn) => new()
    {
        ["ret"] = 0,
        ["info"] = turn.Of<SideWork>().Offered
            .Where(task => IsDone(turn, task.Key, task.Value) || turn.Tables.Rows<Row>("sub_line").GetValueOrDefault(task.Key) is { } row && IsPossible(turn, row))
            .OrderBy(static task => task.Value.IsLeft).ThenBy(static task => task.Value.Order).Select(task => new Body
        {
            ["id"] = task.Key, ["tp"] = 1, ["cnt"] = 0, ["odr"] = task.Value.Order,
            ["stt"] = (int)(IsDone(turn, task.Key, task.Value) ? TaskState.Done : TaskState.Accepted),
        }).ToArray(),
    };

    /// <param name="ServerLevel">The account's level from which it is offered.</param>
    /// <param name="ServerCount">The deed, and how often.</param>
    /// <param name="Tale">The small tale of which it is a part; 0 for none.</param>
    private sealed record Row(int ServerLevel, int[] ServerCount, int Tale)
    {
        public bool IsTale => Tale > 0;

        public int Deed => ServerCount[0];
    }
}

/// <summary>The side tasks of a player.</summary>
internal sealed class SideWork : ISaved
{
    public static string Name => "sidetasks";

    public Dictionary<int, SideTask> Offered { get; set; } = [];

    public HashSet<int> Taken { get; set; } = [];

    /// <summary>Victories when new ones were offered last.</summary>
    public int Victories { get; set; }
}

/// <summary>A side task that waits for the player.</summary>
internal sealed class SideTask
{
    /// <summary>How often its deed had been done when it was offered.</summary>
    public int Before { get; set; }

    public int Order { get; set; }

    /// <summary>The player doesn't want to be led through it.</summary>
    public bool IsLeft { get; set; }

    /// <summary>The game knows that it is done.</summary>
    public bool IsTold { get; set; }
}
