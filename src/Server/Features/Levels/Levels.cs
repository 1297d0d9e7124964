namespace Harbour.Server;

/// <summary>
/// Lets players into levels, runs the clock there, and pays for how it ended: once, however often the game tells it.
/// </summary>
internal sealed class Levels : Feature
{
    public const int TriesOfElite = 3;
    public const int EliteFunction = 10;
    private const int SweepFunction = 23;
    private const int SweepsFunction = 26;
    private const int MostSweeps = 10;
    private const int StarsOfLevel = 3;

    /// <summary>How the game calls a victory.</summary>
    private const int Won = 2;

    public override void Answer(Answers on)
    {
        on.Message(Ask.EnterLevel, static call =>
        {
            var level = call.Asked.Int("arg2");
            Check(call, level, 1);
            Begin(call, level, "arg3");
        });
        on.Message(Ask.LevelLoaded, static call => FightAt(call, call.Asked.Int("arg2")));
        on.Message(Ask.StartFight, static call => Start(call, call.Asked.Int("arg2")));
        on.Message(Ask.EndFight,
            static call => End(call, call.Asked.Int("arg2"), call.Asked.Int("arg3") == Won, static (turn, level, fight) =>
        {
            if (LevelRow.Of(turn.Tables, level).Type is not (LevelRow.Ordinary or LevelRow.Elite))
                throw new Refusal("wrong_choice"); // supplies and guests pay elsewhere, and only so often
            CheckTries(turn, level, 1);
            var hadStar = turn.Of<Progress>().Stars.GetValueOrDefault(level)?[^1] == 1;
            var isFirst = Win(turn, level, turn.Asked.Numbers("arg4"));
            turn.Of<Deeds>().AtLeast(Deeds.WonTogether, fight.Team.Length);
            turn.Of<Progress>().Winners = fight.Team;
            Rankings.Note(turn, LevelRow.Of(turn.Tables, level));
            if (turn.Asked.Int("clock") is > 0 and var seconds)
                (turn.Reply["time"], turn.Reply["ahead"]) = BestTimes.Note(turn, level, seconds);
            var (gold, experience, things) = Spoils.Pay(turn, level, fight.Team, isFirst);
            foreach (var piece in hadStar ? [] : Trays.LeftAt(turn, level))
            {
                turn.Ledger.Give(piece, 1);
                things[piece] = things.GetValueOrDefault(piece) + 1;
            }

            (turn.Reply["gold"], turn.Reply["exp"]) = (gold, experience);
            turn.Reply["item"] = Spoils.Describe(things);
        }));
        on.Message(Ask.Sweep, Sweep);
        on.Message(Ask.ResetElite, ResetElite);
    }

    /// <summary>A fight begins: the heroes of the line-up are told with all that they are.</summary>
    public static void Begin(Call call, int level, string lineUp)
    {
        var team = call.Asked.Pairs(lineUp).Where(static place => place.Value != 0).Select(static place => (int)place.Value)
            .ToArray();
        if (team.Length == 0)
            throw new Refusal("line_up_empty");
        if (team.Distinct().Count() != team.Length || !team.All(call.Of<Roster>().Heroes.ContainsKey))
            throw new Refusal("line_up_wrong");
        var progress = call.Of<Progress>();
        (progress.Before, progress.Fight) =
            (progress.Fight, new Fight { Number = progress.Fight.Number + 1, Level = level, Team = team });
        Belief.Begin(call, $"level {level}", team);
        call.Reply["hero"] = Heroes.Describe(call, team);
    }

    /// <summary>Settles a fight. A loss costs and brings nothing.</summary>
    public static void End(Call call, int level, bool isWon, Action<Call, int, Fight> pay)
    {
        var progress = call.Of<Progress>();
        var fight = level != 0 && progress.Fight.Level != level && progress.Before.Level == level ? progress.Before
            : FightAt(call, level);
        call.Once($"fight {fight.Number}", () =>
        {
            call.Reply["item"] = Array.Empty<Body>();
            if (!isWon)
            {
                var kind = call.Tables.Rows<LevelRow>("dungeons").GetValueOrDefault(level)?.Type;
                if (kind is LevelRow.Ordinary or LevelRow.Elite)
                    progress.Defeats[level] = progress.Defeats.GetValueOrDefault(level) + 1;
                if (kind == LevelRow.Ordinary && !progress.Stars.ContainsKey(level))
                    progress.DayOfDefeat = call.Today;
                return;
            }

            Belief.CheckVictory(call, $"level {level}", LevelRow.Of(call.Tables, level).TimeLimit);
            pay(call, level, fight);
            call.TellAfterwards(Say.HeroAttributes, Heroes.Attributes(call, fight.Team));
        });
    }

    /// <summary>The fight that the player was let into; a refusal when it is another one.</summary>
    private static Fight FightAt(Turn turn, int level) =>
        turn.Of<Progress>().Fight is { Level: not 0 } fight && fight.Level == level ? fight : throw new Refusal("too_late");

    /// <summary>Whoever comes back after the connection was lost finds the clock as it is.</summary>
    private static void Start(Call call, int level)
    {
        var fight = FightAt(call, level);
        if (fight.Began == 0)
            fight.Began = call.Now;
        call.Reply["st"] = fight.Began;
        call.Reply["et"] = fight.Began + LevelRow.Of(call.Tables, level).TimeLimit;
        call.Reply["lost"] = call.Of<Progress>().Defeats.GetValueOrDefault(level);
    }

    /// <summary>Refuses whoever can't fight in a level of the story so many times now.</summary>
    private static void Check(Turn turn, int level, int times)
    {
        var row = LevelRow.Of(turn.Tables, level);
        var chapter = turn.Tables.Row<ChapterRow>("worldMap", row.BigmapId);
        if (row.Type is not (LevelRow.Ordinary or LevelRow.Elite) || !Story.IsOpen(turn, row.BigmapId, chapter, row.Type, level))
            throw new Refusal("locked");
        if (row.IsElite && !Functions.IsOpen(turn, EliteFunction))
            throw new Refusal("not_open");
        CheckTries(turn, level, times);
        if (turn.Ledger.Energy < row.PowerCost * times)
            throw new Refusal("not_enough_energy");
    }

    /// <summary>
    /// An elite level can be won so often a day, with a fight or without: also by who was let in before the last sweeps.
    /// </summary>
    private static void CheckTries(Turn turn, int level, int times)
    {
        if (LevelRow.Of(turn.Tables, level).IsElite && turn.Of<Progress>().TriesAt(level, turn.Today).Used + times > TriesOfElite)
            throw new Refusal("no_tries_left");
    }

    /// <summary>Notes a victory in the story. Returns whether it is the first there.</summary>
    private static bool Win(Call call, int level, long[] earned)
    {
        var (progress, row, deeds) = (call.Of<Progress>(), LevelRow.Of(call.Tables, level), call.Of<Deeds>());
        var isFirst = progress.Stars.TryAdd(level, new int[StarsOfLevel]);
        if (isFirst)
        {
            Story.NoteFirst(call, level, row.IsElite);
            MainTasks.Overtake(call, level);
        }

        progress.Defeats.Remove(level);
        var stars = progress.Stars[level];
        for (var i = 0; i < StarsOfLevel; i++)
        {
            // The first star is for the victory itself.
            if (stars[i] == 1 || (i > 0 && earned.ElementAtOrDefault(i) != 1))
                continue;
            stars[i] = 1;
            deeds[Deeds.Stars]++;
        }

        if (earned.Length == StarsOfLevel && earned.Skip(1).All(static star => star == 1))
            deeds[Deeds.WholeVictories]++;
        deeds[row.IsElite ? Deeds.EliteVictories : Deeds.Victories]++;
        if (row.IsElite)
            progress.TriesAt(level, call.Today).Used++;
        if (isFirst)
            Chapters.Advance(call, row);
        return isFirst;
    }

    /// <summary>Levels with all stars can be won again without a fight.</summary>
    private static void Sweep(Call call)
    {
        var (level, times) = (call.Asked.Int("arg2"), call.Asked.Int("arg4"));
        if (times is < 1 or > MostSweeps)
            throw new Refusal("wrong_amount");
        if (!Functions.IsOpen(call, times == 1 ? SweepFunction : SweepsFunction))
            throw new Refusal("not_open");
        var progress = call.Of<Progress>();
        if (progress.Stars.GetValueOrDefault(level)?.Sum() != StarsOfLevel)
            throw new Refusal("locked");
        Check(call, level, times);
        if (LevelRow.Of(call.Tables, level).IsElite)
            progress.TriesAt(level, call.Today).Used += times;
        call.Reply["item"] = PayForSweeps(call, level, times);
    }

    /// <summary>Takes the vouchers, and pays run by run.</summary>
    public static Body[] PayForSweeps(Call call, int level, int times)
    {
        if (call.Ledger.Count(Thing.SweepVoucher) < times)
            throw new Refusal("not_enough_vouchers");
        call.Ledger.Pay(Thing.SweepVoucher, times);
        call.Of<Deeds>()[Deeds.Sweeps] += times;

        // Whoever only went to see a guest or fetched supplies learns nothing here. Older games don't tell who won.
        var progress = call.Of<Progress>();
        var team = (progress.Winners.Length > 0 ? progress.Winners : progress.Fight.Team)
            .Where(call.Of<Roster>().Heroes.ContainsKey).ToArray();
        var runs = new Body[times];
        for (var i = 0; i < times; i++)
        {
            var (gold, _, things) = Spoils.Pay(call, level, team, false);
            runs[i] = new Body { ["gold"] = gold, ["item"] = Spoils.Describe(things) };
        }

        call.TellAfterwards(Say.HeroAttributes, Heroes.Attributes(call, team));
        return runs;
    }

    private static void ResetElite(Call call)
    {
        var level = call.Asked.Int("arg2");
        if (!LevelRow.Of(call.Tables, level).IsElite)
            throw new Refusal("wrong_choice");
        var tries = call.Of<Progress>().TriesAt(level, call.Today);
        if (tries.Used < TriesOfElite)
            throw new Refusal("nothing_to_do");
        if (tries.Resets >= Purchases.VipOf<Rank>(call).ResetElite)
            throw new Refusal("limit_reached");
        call.Ledger.PayAgain(call.Tables.Row<Prices>("buyReset", 1).ResetStage, tries.Resets);
        (tries.Used, tries.Resets) = (0, tries.Resets + 1);
    }

    private sealed record Rank(int ResetElite);

    private sealed record Prices(int[] ResetStage);
}
