namespace Harbour.Engine;

/// <summary>What kind of line was logged; the numbers are stored in log files.</summary>
public enum LogKind { Error = 0, Assertion = 1, Warning = 2, Info = 3, Exception = 4 }

/// <summary>One logged line.</summary>
public readonly record struct LogLine(LogKind Kind, string Message, string Stack);

/// <summary>The engine's log: the console, and whoever listens. May be called from any thread.</summary>
public static class Log
{
    /// <summary>Raised for every line, on the thread that logged it.</summary>
    public static event Action<LogLine>? Written;

    /// <summary>Off: lines are still raised, but not printed.</summary>
    public static bool Printing { get; set; } = true;

    /// <summary>Off: only what is wrong is printed.</summary>
    public static bool PrintsInfo { get; set; } = true;

    public static void Info(string message) => Write(LogKind.Info, message, "");

    public static void Warning(string message) => Write(LogKind.Warning, message, "");

    public static void Error(string message) => Write(LogKind.Error, message, "");

    public static void Exception(Exception exception) =>
        Write(LogKind.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.StackTrace ?? "");

    private static void Write(LogKind kind, string message, string stack)
    {
        if (Printing && (PrintsInfo || kind != LogKind.Info))
            (kind == LogKind.Info ? Console.Out : Console.Error)
                .WriteLine(stack.Length == 0 ? message : message + Environment.NewLine + stack);
        Written?.Invoke(new LogLine(kind, message, stack));
    }
}
