using System.Text.Json.Serialization;

namespace Harbour.Server;

/// <summary>How often a player has done what counts, by the numbers that the tables use for it.</summary>
internal sealed class Deeds : ISaved
{
    public const int Victories = 1;
    public const int Stars = 2;
    public const int HeroesCalled = 3;
    public const int EliteVictories = 4;
    public const int HeroStars = 7;
    public const int HeroGrades = 8;
    public const int Chapters = 10;
    public const int SkillLevels = 15;
    public const int StageFights = 19;
    public const int StageVictories = 20;
    public const int CourtVictories = 21;
    public const int Floors = 22;
    public const int Waves = 23;
    public const int Gates = 24;
    public const int SuppliesFetched = 25;
    public const int Guests = 26;
    public const int Bounties = 27;
    public const int DailyTasks = 28;
    public const int Calls = 29;
    public const int EnergySpent = 31;
    public const int Friends = 32;
    public const int Donations = 33;
    public const int Purchases = 34;
    public const int Talks = 35;
    public const int Meals = 36;
    public const int MainTasks = 37;
    public const int DaysSigned = 38;
    public const int EnergyGiven = 39;
    public const int GoldChanged = 40;
    public const int Calmed = 41;
    public const int Gathered = 42;
    public const int WonTogether = 50;
    public const int Team = 51;
    public const int RareCalls = 53;
    public const int Sweeps = 54;
    public const int AchievementsTaken = 58;
    public const int Parades = 59;

    /// <summary>Levels whose last star only a hand wins: counted from the stars themselves.</summary>
    public const int Mastered = 60;

    /// <summary>Victories with all that the three stars ask for, also again.</summary>
    public const int WholeVictories = 61;

    /// <summary>Victories in the player's best time there.</summary>
    public const int Records = 62;

    private Dictionary<int, int>? before;

    public static string Name => "deeds";

    public Dictionary<int, int> Counts { get; set; } = [];

    /// <summary>The counts before this turn changed any.</summary>
    [JsonIgnore] public Dictionary<int, int> AtFirst => before ?? Counts;

    public int this[int deed]
    {
        get => Counts.GetValueOrDefault(deed);
        set
        {
            before ??= new(Counts);
            Counts[deed] = value;
        }
    }

    /// <summary>For what counts as many as the best that the player has managed.</summary>
    public void AtLeast(int deed, int count) => this[deed] = Math.Max(this[deed], count);
}

/// <summary>Functions that open one by one, and the gift for whoever has done what leads to them.</summary>
internal sealed class Functions : Feature
{
    private const int OpensAtOnce = 0;
    private const int OpensByLevel = 1;
    private const int MostTasks = 3;

    private enum Gift
    {
        Waits,
        Ready,
        Taken,
    }

    /// <summary>What each player's game knows of every function's tasks since it has asked.</summary>
    private readonly Dictionary<long, Dictionary<long, byte[]>> told = [];

    public override void Answer(Answers on)
    {
        on.Message(Ask.UnlockTasks, call =>
        {
            told[call.Player] = [];
            call.Reply["data"] = Fresh(call);
        });
        on.Message(Ask.UnlockGift, call =>
        {
            var id = call.Asked.Int("id");
            var function = call.Tables.Row<Function>("unlockFunction", id);
            if (StateOf(call, id, function) != Gift.Ready)
                throw new Refusal(call.Of<Gifts>().Taken.Contains(id) ? "already_taken" : "not_finished");
            call.Of<Gifts>().Taken.Add(id);
            call.Ledger.Give(function.Reward ?? []);
            (call.Reply["id"], call.Reply["state"]) = (id, (int)Gift.Taken);
        });
    }

    /// <summary>The notebook goes on with every deed.</summary>
    public override void After(Call call, int request)
    {
        if (call.Touched<Deeds>() && told.ContainsKey(call.Player) && Fresh(call) is { Length: > 0 } news)
            call.TellAfterwards(Say.UnlockTasks, new Body { ["ret"] = 0, ["data"] = news });
    }

    /// <summary>Whether a function is open from the start, or the account has the level at which it opens.</summary>
    public static bool IsOpen(Turn turn, int id) =>
        turn.Tables.Rows<Function>("unlockFunction").GetValueOrDefault(id) is { UnlockSystemType: OpensAtOnce or OpensByLevel } function
        && turn.Ledger.Level >= function.ConditionParameter;

    /// <summary>The functions that the levels after this one have opened.</summary>
    public static int[] OpenedSince(Turn turn, int level) => [.. turn.Tables.Rows<Function>("unlockFunction")
        .Where(row => row.Value.UnlockSystemType == OpensByLevel && row.Value.ConditionParameter > level && row.Value.ConditionParameter <= turn.Ledger.Level)
        .Select(static row => (int)row.Key)];

    /// <summary>The functions of which the game doesn't know how far the player is. It knows it from now on.</summary>
    private Body[] Fresh(Turn turn)
    {
        var (known, fresh) = (told[turn.Player], new List<Body>());
        foreach (var (id, function) in turn.Tables.Rows<Function>("unlockFunction"))
        {
            if (function is not { Released: 1, UnlockTask: 1, UnlockSystemType: OpensByLevel })
                continue;
            var (about, before) = (Describe(turn, (int)id, function), known.GetValueOrDefault(id));
            known[id] = about.ToBytes();
            if (before == null || !known[id].AsSpan().SequenceEqual(before))
                fresh.Add(about);
        }

        return [.. fresh];
    }

    private static Body Describe(Turn turn, int id, Function function)
    {
        var about = new Body { ["id"] = id, ["state"] = (int)StateOf(turn, id, function) };
        for (var i = 0; i < MostTasks; i++)
        {
            var goal = GoalsOf(turn, function).ElementAtOrDefault(i);
            about[$"taskcompletecount{i + 1}"] = goal is [var count, var deed] ? Math.Min(count, turn.Of<Deeds>()[deed]) : 0;
        }

        return about;
    }

    private static Gift StateOf(Turn turn, int id, Function function) =>
        turn.Of<Gifts>().Taken.Contains(id) ? Gift.Taken
        : GoalsOf(turn, function).All(goal => turn.Of<Deeds>()[goal[1]] >= goal[0]) ? Gift.Ready
        : Gift.Waits;

    /// <summary>How often something has to be done, and what.</summary>
    private static IEnumerable<int[]> GoalsOf(Turn turn, Function function) =>
        (function.UnlockId ?? []).Select(id => turn.Tables.Row<Goal>("gongnengyukaiqi_renwu", id).TaskParameter);

    private sealed class Gifts : ISaved
    {
        public static string Name => "functions";

        public HashSet<int> Taken { get; set; } = [];
    }

    private sealed record Function(
        int Released, int UnlockTask, int UnlockSystemType, int ConditionParameter, int[]? UnlockId, long[][]? Reward);

    private sealed record Goal(int[] TaskParameter);
}
