using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How fast the player has won levels of the story, and which neighbour is next to be overtaken there.</summary>
[PerAccount]
internal static class BestTimes
{
    private const int AllStars = 3;

    private static Dictionary<int, (int Seconds, int Place, int Next, string Who)> known = [];

    /// <summary>The victory that was just told of: its seconds, the best before (0 for none), the place among neighbours, and who is one place ahead, with their seconds (0 for nobody).</summary>
    private static (int Seconds, int Before, int Place, int Ahead, string Who) last;

    /// <summary>Whose time the level's page had named, if it has just been beaten.</summary>
    private static string beaten = "";

    public static void Take(JsonMap? told)
    {
        foreach (var (level, value) in told ?? [])
        {
            if (value is JsonMap best && AscertainUtil.TryGetIntArr(best, "own", null) is [var seconds, var place, var next, ..])
                known[FerrowUtil.StringToInt(level)] = (seconds, place, next, AscertainUtil.TryGetString(best, "next", ""));
        }
    }

    public static void TakeVictory(JsonMap? told)
    {
        last = AscertainUtil.TryGetIntArr(told, "time", null) is [var seconds, var before, var place, var ahead, ..]
            ? (seconds, before, place, ahead, AscertainUtil.TryGetString(told, "ahead", "")) : (0, known.GetValueOrDefault(GameLibrary.dungeonId).Seconds, 0, 0, ""); // auto isn't in the race
        beaten = known.TryGetValue(GameLibrary.dungeonId, out var named) && last.Seconds > 0 && last.Seconds <= named.Next ? named.Who : "";
    }

    /// <summary>Who has won all stars of a level still has the next neighbour to beat, then themselves: the seconds, and that in words.</summary>
    public static (int Seconds, string Who)? ToBeat(int level) => GameLibrary.LevelStar(level) < AllStars || !known.TryGetValue(level, out var best) ? null
        : best.Next == 0 ? (best.Seconds, Tell("TimeToBeatOwn")) : (best.Next, Tell("TimeToBeat", best.Who));

    /// <summary>For the level's page; empty for who hasn't won there yet.</summary>
    public static string Of(int level) => !known.TryGetValue(level, out var best) ? ""
        : best.Next == 0 ? Tell("BestTimeFirst", Clock(best.Seconds)) : Tell("BestTime", Clock(best.Seconds), best.Who, Clock(best.Next));

    /// <summary>The level had been won before: one came back for its time, or a star.</summary>
    public static bool IsAgain => last.Before > 0;

    /// <summary>What is left to win there, for the chapter's page; null where that is a star, or nobody is faster.</summary>
    public static string? OnMap(int level) => known.GetValueOrDefault(level).Next > 0 && ToBeat(level) is var (seconds, who) ? $"{who}{FerrowUtil.Colon}{Clock(seconds)}" : null;

    /// <summary>For the result: the time, the player's place, who is next to be overtaken, and what is good about the time or what it has cost. Null where the server hasn't told, and for newcomers at a first victory: they look at what they have won, and meet the race on the level's page.</summary>
    public static (string Time, string Place, string Next, string Note)? OfVictory => last.Seconds == 0 || UI_Setting.IsQuiet && !IsAgain ? null
        : (Clock(last.Seconds), Tell("TimePlace", last.Place), Next, Note);

    private static bool IsBest => last.Before == 0 || last.Seconds < last.Before;

    private static string Next => !IsBest ? Tell("TimeTaken", Clock(last.Before)) : last.Ahead > 0 ? Tell("TimeAhead", last.Who, Clock(last.Ahead)) : beaten.Length > 0 ? Tell("TimeBeaten", beaten) : Tell("TimeFirst");

    private static string Note => beaten.Length > 0 && last.Ahead > 0 ? Tell("TimeBeaten", beaten) : IsAgain && IsBest ? Tell("TimeFaster", last.Before - last.Seconds)
        : SceneBaseManager.instance.Alive() is { Hits: > 0 and var hits } ? Tell("TimeHits", hits * SceneBaseManager.SecondsPerHit) : "";

    private static string Tell(string text, params object[] values) => string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(text), values);

    private static string Clock(int seconds) => string.Create(CultureInfo.InvariantCulture, $"{seconds / 60}:{seconds % 60:00}");
}

// The clock of a fight runs towards it.
public partial class SceneBaseManager
{
    internal partial (int Seconds, string Who)? Rival => BestTimes.ToBeat(GameLibrary.dungeonId);
}
