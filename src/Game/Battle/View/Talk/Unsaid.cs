using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What people wanted to say when the player was already on the way. It stands on the card of the next level, to be read there.</summary>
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
    public static void Keep(PlotLinesNode line)
    {
        var who = Speaker.Of(line.speakerType, FerrowUtil.StringToLong(line.speakerID))?.Name ?? "";
        lines.Add($"{Name}{who}{FerrowUtil.Colon}{End}{Speaker.Read(line.Content)}");
    }

    /// <summary>Nor were those who would have spoken after them.</summary>
    public static void KeepFrom(int line)
    {
        while (QvDataNodeTable<PlotLinesNode>.GetSingleton().FindDataByType(line) is { } row)
        {
            Keep(row);
            line = row.nextplot;
        }
    }
}
