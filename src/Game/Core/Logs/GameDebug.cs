using System.Diagnostics;
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a debug line is about; a build prints the lines of one level.</summary>
public enum DebugLevel
{
    None, Message, System, PlayerInPut, Exception, Test, ReloadGame, jsonData, ConfigurationTable, Battle, Task,
}

/// <summary>
/// The game's debug lines. Only those of the level in <see cref="DataDefine.isPrintDebugInfo"/> are printed: none in a
/// player's build. May be called from any thread.
/// </summary>
public static class GameDebug
{
    /// <summary>What is kept of each kind of line, in characters: the latest.</summary>
    private const int MostKept = 100_000;

    private static readonly Lock Keeping = new();

    /// <summary>The latest printed errors, a line each.</summary>
    public static string logError { get; private set; } = "";

    /// <summary>The latest printed warnings, a line each.</summary>
    public static string logWarning { get; private set; } = "";

    public static void Log(object? message, DebugLevel level)
    {
        if (IsPrinted(level))
            Engine.Log.Info(TextOf(message));
    }

    public static void Log(object? message, EngineObject? context, DebugLevel level) => Log(With(message, context, level), level);

    public static void LogFormat(string format, DebugLevel level, params object?[] args)
    {
        if (IsPrinted(level))
            Engine.Log.Info(string.Format(CultureInfo.InvariantCulture, format, args));
    }

    public static void LogWarning(object? message, DebugLevel level)
    {
        if (!IsPrinted(level))
            return;
        Engine.Log.Warning(TextOf(message));
        lock (Keeping)
            logWarning = Kept(logWarning, TextOf(message));
    }

    public static void LogWarning(object? message, EngineObject? context, DebugLevel level) =>
        LogWarning(With(message, context, level), level);

    /// <summary>Prints the message with the calls that led to it.</summary>
    public static void LogError(object? message, DebugLevel level)
    {
        if (!IsPrinted(level))
            return;
        var text = TextOf(message) + new StackTrace(1, fNeedFileInfo: true);
        Engine.Log.Error(text);
        lock (Keeping)
            logError = Kept(logError, text);
    }

    public static void LogError(object? message, EngineObject? context, DebugLevel level)
    {
        if (IsPrinted(level))
            Engine.Log.Error(With(message, context, level));
    }

    public static void LogException(Exception exception, DebugLevel level)
    {
        if (IsPrinted(level))
            Engine.Log.Exception(exception);
    }

    public static void LogException(Exception exception, EngineObject? context, DebugLevel level) =>
        LogException(exception, level);

    private static bool IsPrinted(DebugLevel level) => level != DebugLevel.None && level == DataDefine.isPrintDebugInfo;

    private static string TextOf(object? message) => Convert.ToString(message, CultureInfo.InvariantCulture) ?? "";

    /// <summary>The message and whom it is about; costs nothing when it isn't printed.</summary>
    private static string With(object? message, EngineObject? context, DebugLevel level) =>
        IsPrinted(level) && context != null ? $"{message} [{context}]" : TextOf(message);

    private static string Kept(string lines, string line)
    {
        lines += line + "\r\n";
        return lines.Length > MostKept ? lines[^MostKept..] : lines;
    }
}
