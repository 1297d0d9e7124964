using System.Drawing;
using System.Globalization;
using System.Numerics;

namespace Harbour.Game;

/// <summary>The latest lines for the log that developers see on the screen. Main thread only.</summary>
public static class GameDebugLog
{
    private const int Most = 101;

    /// <summary>Place of the log on the screen, and how far it is scrolled.</summary>
    public static RectangleF logRect = new(0, 0, 600, 800);

    public static Vector2 logPos;

    /// <summary>The game runs inside a desktop editor.</summary>
    public static bool isEditor;

    public enum LogLevel : byte { Normal, Warning, Error, Exception }

    public static List<LogContent> logs { get; private set; } = [];

    public static void Log(string msg, params object?[] objs) => Add(LogLevel.Normal, msg, objs);

    public static void LogWarning(string msg, params object?[] objs) => Add(LogLevel.Warning, msg, objs);

    public static void LogError(string msg, params object?[] objs) => Add(LogLevel.Error, msg, objs);

    public static void LogException(Exception e)
    {
        Add(LogLevel.Exception, "{0} \n{1}", e.Message, e.StackTrace);
        Engine.Log.Exception(e);
    }

    /// <summary>Without values the text stands as it is, braces included.</summary>
    private static void Add(LogLevel level, string format, params object?[] values)
    {
        if (logs.Count >= Most)
            logs.RemoveAt(0);
        var text = values.Length == 0 ? format : string.Format(CultureInfo.InvariantCulture, format, values);
        logs.Add(new LogContent(text, level));
    }

    public sealed record LogContent(string Msg, LogLevel Level);

    /// <summary>How the lines of a level are headed; the colour as labels read it.</summary>
    public sealed record LevelSetting(string Title, string TitleColor);
}
