using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the first levels explain in the midst of a fight, each thing once: where it first happens to a player who steers.</summary>
[PerAccount]
internal static class FirstTimes
{
    /// <summary>After each lesson one plays for a while: what would have come then is told the next time that it happens.</summary>
    private const float Pause = 20;

    private static HashSet<string> told = [];
    private static float saidAt = float.MinValue;

    /// <param name="text">The key of the words.</param>
    public static void Tell(string text)
    {
        if (!StoryRules.ExplainsFirstTimes || !CharacterManager.IsSteered || Time.Seconds - saidAt is >= 0 and < Pause
            || SceneUIManager.instance.Alive()?.Hint.Alive() is not null || !told.Add(text))
            return;
        saidAt = Time.Seconds;
        CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang(text));
    }

    /// <summary>Says something in every fight and each time, until the player has done it.</summary>
    public static SceneObject? Remind(string lesson, string words, float seconds) =>
        CharacterManager.IsSteered && !told.Contains(lesson) ? SceneUIManager.instance.Alive()?.ShowHint(words, seconds) : null;

    /// <summary>The player has done it.</summary>
    public static void Learn(string lesson) => told.Add(lesson);
}
