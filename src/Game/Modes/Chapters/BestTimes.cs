using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How fast the player has won levels of the story, and which neighbour is next to be overtaken there.</summary>
[PerAccount]
internal static class BestTimes
{
    private static Dictionary<int, (int Seconds, int Place, int Next, string Who)> known = [];

    /// <summary>The victory that was just told of: its seconds, the best before (0 for none), the place among neighbours.</summary>
    private static (int Seconds, int Before, int Place) last;

    public static void Take(JsonMap? told)
    {
        foreach (var (level, value) in told ?? [])
        {
            if (value is JsonMap best && AscertainUtil.TryGetIntArr(best, "own", null) is [var seconds, var place, var next, ..])
                known[FerrowUtil.StringToInt(level)] = (seconds, place, next, AscertainUtil.TryGetString(best, "next", ""));
        }
    }

    public static void TakeVictory(JsonMap? told) => last = AscertainUtil.TryGetIntArr(told, "time", null) is [var seconds, var before, var place, ..] ? (seconds, before, place) : default;

    /// <summary>For the level's page; empty for who hasn't won there yet.</summary>
    public static string Of(int level) => !known.TryGetValue(level, out var best) ? ""
        : best.Next == 0 ? Tell("BestTimeFirst", Clock(best.Seconds)) : Tell("BestTime", Clock(best.Seconds), best.Who, Clock(best.Next));

    /// <summary>The level had been won before: one came back for its time, or a star.</summary>
    public static bool IsAgain => last.Before > 0;

    /// <summary>For the result; empty where the server hasn't told. Who overtakes the neighbour whom the level's page has named hears so.</summary>
    public static string OfVictory => last.Seconds == 0 ? ""
        : known.TryGetValue(GameLibrary.dungeonId, out var best) && last.Seconds < best.Next ? Tell("TimeOvertaken", Taken, best.Who)
        : last.Before == 0 || last.Seconds < last.Before ? Tell("TimeRecord", Taken, last.Place) : Tell("TimeTaken", Taken, Clock(last.Before));

    /// <summary>The time of the fight that was just won, and what of it is for hits.</summary>
    private static string Taken => SceneBaseManager.instance.Alive() is { Hits: > 0 and var hits }
        ? Tell("TimeHits", Clock(last.Seconds), hits, hits * SceneBaseManager.SecondsPerHit) : Clock(last.Seconds);

    private static string Tell(string text, params object[] values) => string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(text), values);

    private static string Clock(int seconds) => string.Create(CultureInfo.InvariantCulture, $"{seconds / 60}:{seconds % 60:00}");
}
