using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the first levels explain in the midst of a fight, each thing once: where it first happens to a player who steers.</summary>
[PerAccount]
internal static class FirstTimes
{
    /// <summary>After each lesson one plays for a while: what would have come then is told the next time that it happens.</summary>
    private const float Pause = 20;

    private const int Often = 4;
    private const float ReadSeconds = 4;

    private static HashSet<string> told = [];
    private static Dictionary<string, int> reminded = [];
    private static float saidAt = float.MinValue;

    /// <param name="text">The key of the words.</param>
    public static void Tell(string text)
    {
        if (!StoryRules.ExplainsFirstTimes || !CharacterManager.IsSteered || Time.Seconds - saidAt is >= 0 and < Pause
            || SceneUIManager.IsHintRead || !told.Add(text))
            return;
        saidAt = Time.Seconds;
        CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang(text));
    }

    /// <summary>Says something again, until the player has done it or has read it often enough.</summary>
    public static SceneObject? Remind(string lesson, string words, float seconds)
    {
        if (!CharacterManager.IsSteered || told.Contains(lesson) || SceneUIManager.instance.Alive()?.ShowHint(words, seconds) is not { } hint)
            return null;
        reminded[lesson] = reminded.GetValueOrDefault(lesson) + 1;
        if (reminded[lesson] >= Often)
            Learn(lesson);
        return hint;
    }

    /// <summary>The same with the words that are called like the lesson.</summary>
    public static void Remind(string lesson) => Remind(lesson, TI18N.GetLang(lesson), ReadSeconds);

    /// <summary>The player has done it.</summary>
    public static void Learn(string lesson) => told.Add(lesson);
}
