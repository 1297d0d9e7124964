using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What people wanted to say when the player was already on the way, and what else there was to tell. It stands on the card of the next level, to be read there.</summary>
[PerAccount]
internal static class Unsaid
{
    /// <summary>The colour of names.</summary>
    private const string Name = "[F0C878]", End = "[-]";

    private static readonly List<string> lines = [];

    /// <summary>All of it, a line for each of them; empty when everything was heard.</summary>
    public static string Text => string.Join('\n', lines);

    /// <summary>Another talk begins.</summary>
    public static void Forget() => lines.Clear();

    /// <summary>Somebody wasn't heard out.</summary>
    private static void Keep(PlotLinesNode line) => Keep(Speaker.Of(line.speakerType, FerrowUtil.StringToLong(line.speakerID))?.Name ?? "", Speaker.Read(line.Content));

    /// <summary>Something that would have had its own moment.</summary>
    public static void Keep(string what, string words) => lines.Add($"{Name}{what}{FerrowUtil.Colon}{End}{words}");

    /// <summary>Neither they nor those who would have spoken after them.</summary>
    public static void KeepFrom(int line)
    {
        while (QvDataNodeTable<PlotLinesNode>.GetSingleton().FindDataByType(line) is { } row)
        {
            Keep(row);
            line = row.nextplot;
        }
    }
}
