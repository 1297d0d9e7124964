using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the first levels explain in the midst of a fight, each thing once: where it first happens to a player who steers.</summary>
[PerAccount]
internal static class FirstTimes
{
    private const int LastLevel = 109;

    private static HashSet<string> told = [];

    /// <param name="text">The key of the words.</param>
    public static void Tell(string text)
    {
        if (GameLibrary.dungeonId <= LastLevel && CharacterManager.IsSteered && told.Add(text))
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang(text));
    }
}
