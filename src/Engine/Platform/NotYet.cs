using System.Collections.Concurrent;

namespace Harbour.Engine;

/// <summary>Marks a neighbour that isn't built: says so once in the log, and does nothing.</summary>
public static class NotYet
{
    private static readonly ConcurrentDictionary<string, bool> Said = new();

    public static void Built(string what)
    {
        if (Said.TryAdd(what, true))
            Log.Warning($"Not built yet: {what}");
    }

    /// <summary>The same for what has to answer: it gives a neutral value.</summary>
    public static T Built<T>(string what, T instead)
    {
        Built(what);
        return instead;
    }
}
