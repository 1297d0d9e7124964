using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What people wanted to say when the player was already on the way. It stands on the card of the next level, to be read there.</summary>
[PerAccount]
internal static class Unsaid
{
    /// <summary>The colour of names.</summary>
    private const string Name = "[F0C878]", End = "[-]";

    private static readonly List<string> lines = [];

    /// <summary>What people say when a task is done.</summary>
    private const int WhenDone = 3;

    /// <summary>All of it, a line for each of them; empty when everything was heard.</summary>
    public static string Text => string.Join('\n', lines);

    /// <summary>What somebody waits to say about a task that is done: whoever goes to the next level without it reads it there.</summary>
    public static string Of(int task)
    {
        var rows = QvDataNodeTable<PlotLinesNode>.GetSingleton();
        var told = new List<string>();
        for (var row = rows.DataNodeList?.Values.FirstOrDefault(line => line.taskID == task && line.place == WhenDone);
             row is not null; row = rows.FindDataByType(row.nextplot))
            told.Add(Tell(row));
        return string.Join('\n', told);
    }

    /// <summary>Another talk begins.</summary>
    public static void Forget() => lines.Clear();

    /// <summary>Somebody wasn't heard out.</summary>
    private static void Keep(PlotLinesNode line) => lines.Add(Tell(line));

    private static string Tell(PlotLinesNode line) => Tell(Speaker.Of(line.speakerType, FerrowUtil.StringToLong(line.speakerID))?.Name ?? "", Speaker.Read(line.Content));

    private static string Tell(string what, string words) => $"{Name}{what}{FerrowUtil.Colon}{End}{words}";

    /// <summary>Those who would have spoken after this line: what was on the screen isn't said twice.</summary>
    public static void KeepAfter(int line)
    {
        var rows = QvDataNodeTable<PlotLinesNode>.GetSingleton();
        for (var row = rows.FindDataByType(rows.FindDataByType(line)?.nextplot ?? 0); row is not null; row = rows.FindDataByType(row.nextplot))
            Keep(row);
    }
}
