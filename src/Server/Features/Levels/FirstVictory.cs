namespace Harbour.Server;

/// <summary>
/// The first victory of a day in each mode teaches the account as much as a few levels of the story, without their energy: who
/// would rather do something else than the story gets on, too.
/// </summary>
internal static class FirstVictory
{
    private const int News = 20023;

    /// <summary>
    /// The player has won there. The heroes of that fight learn what the story would have taught them. Gives what the account has
    /// learned.
    /// </summary>
    public static int Count(Turn turn, Mode mode)
    {
        var today = turn.Of<VictoriesOfDay>();
        if (today.Day != turn.Today)
            (today.Day, today.Modes) = (turn.Today, []);
        var levels = turn.Tables.Rows<AccountLevel>("playerLevelUp");
        if (!today.Modes.Add(mode) || levels.GetValueOrDefault(turn.Ledger.Level) is not { ServerFirstVictory: > 0 } level)
            return 0;
        var team = turn.Of<Belief>().Team;
        HeroGrowth.Learn(turn, [.. team],
            HeroGrowth.Needed(turn.Tables, turn.Ledger.Level) * level.ServerFirstVictory / level.Exp);
        turn.Tell(Say.HeroAttributes, Heroes.Attributes(turn, team.Where(turn.Of<Roster>().Heroes.ContainsKey)));
        if (!levels.ContainsKey(turn.Ledger.Level + 1))
            return 0; // an account at the top has nothing more to learn
        turn.Ledger.Give(Thing.AccountExperience, level.ServerFirstVictory);
        turn.Tell(Say.News, new Body { ["code"] = News, ["count"] = level.ServerFirstVictory });
        return level.ServerFirstVictory;
    }

    /// <summary>
    /// What the account learns from a level of the story that is new to it, once a day brings few of them: more than a dozen
    /// known ones would teach.
    /// </summary>
    public static int InStory(Turn turn) =>
        turn.Tables.Rows<AccountLevel>("playerLevelUp").GetValueOrDefault(turn.Ledger.Level)?.ServerNewLevel ?? 0;

    private sealed record AccountLevel(int Exp, int ServerFirstVictory, int ServerNewLevel);
}

/// <summary>What one can win at besides the story. Stored by number: new ones go to the end.</summary>
internal enum Mode { Stage, Courts, Supplies, Lighthouse, Breakwater, Chart, Guests }

/// <summary>Where the player has won today.</summary>
internal sealed class VictoriesOfDay : ISaved
{
    public static string Name => "firstvictories";

    public int Day { get; set; }

    public HashSet<Mode> Modes { get; set; } = [];
}
