/*
 * Listens to Log.Written from OnStarted until OnDestroyed. LogToGUI puts messages and stacks into
 * the short static list behind Lines, while WriteLogToFile appends to outLog.txt in the home
 * folder, if there is one. A new instance destroys the one before it, whose handlers are then
 * taken off, so that lines aren't recorded twice.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Copies everything that is logged in a run into one file, and keeps the last errors at hand.</summary>
public sealed class OutLog : Component
{
    private const int MostLines = 20;

    /// <summary>
    /// Guards changes to mLines and the appends to the file, as lines can come from several
    /// threads.
    /// </summary>
    private static readonly Lock Gate = new();
    private static OutLog? m_singleton;
    private static List<string> mLines = [];

    private string? outpath;

    public static OutLog? GetSingleton => m_singleton;

    public static IReadOnlyList<string> Lines => mLines;

    public static void LogErr(string line)
    {
        lock (Gate)
        {
            if (mLines.Count > MostLines)
                mLines.RemoveAt(0);
            mLines.Add(line);
        }
    }

    protected override void OnStarted()
    {
        if (m_singleton != null && m_singleton != this)
            m_singleton.Object.Destroy();
        m_singleton = this;
        Object.KeepAcrossScenes();
        outpath = Host.Current?.Options.Home is { } home ? Path.Combine(home, "outLog.txt") : null;
        // A run begins without the old file. If that can't be removed, outpath becomes null and
        // lines go only to the list in memory.
        try
        {
            if (outpath != null)
                File.Delete(outpath);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            outpath = null;
        }

        // Subscribed after the old file is gone, or early lines would be deleted with it.
        Log.Written += LogToGUI;
        Log.Written += WriteLogToFile;
        LogErr("Test log");
    }

    protected override void OnDestroyed()
    {
        Log.Written -= LogToGUI;
        Log.Written -= WriteLogToFile;
    }

    private static void LogToGUI(LogLine line)
    {
        // Info lines are kept along with errors. Each takes two places in the list, one for its
        // message and one for its stack.
        if (line.Kind is not (LogKind.Error or LogKind.Info or LogKind.Exception))
            return;
        LogErr(line.Message);
        LogErr(line.Stack);
    }

    /// <summary>Any thread may log. A disk that takes no more lines mustn't cause further ones.</summary>
    private void WriteLogToFile(LogLine line)
    {
        const string Break = PlatformConfig.wordwrap;
        var text = line.Kind is LogKind.Error or LogKind.Exception
            ? Break + line.Message + Break + line.Stack.Replace("\n", Break, StringComparison.Ordinal)
            : line.Message;
        lock (Gate)
        {
            try
            {
                if (outpath != null)
                    File.AppendAllText(outpath, text + "\n");
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                outpath = null;
            }
        }
    }
}
