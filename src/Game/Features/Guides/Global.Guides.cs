namespace Harbour.Game;

// What guides leave for each other.
public static partial class Global
{
    /// <summary>Guides not to be shown.</summary>
    public static OrderedDictionary<int, bool> SkipGuide = [];

    public static Action? _LianxuDengluStartGuide;
    public static bool isSublineGuide = true;
}
