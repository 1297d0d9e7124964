using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the first levels explain in the midst of a fight, each thing once: where it first happens to a player who steers.</summary>
[PerAccount]
public static class FirstTimes
{
    /// <summary>After each lesson one plays for a while: what would have come then is told the next time that it happens.</summary>
    private const float Pause = 20;

    private const int Often = 4;
    private const float ReadSeconds = 3.5f, StillSeen = 2.2f;

    private static HashSet<string> told = [];
    private static Dictionary<string, int> reminded = [];
    private static Dictionary<string, int> spoken = [];
    private static HashSet<string> done = [];
    private static float seenAt;
    private static CharacterState? seenIn;
    private static (string Lesson, FightLine? Line, float At) last = ("", null, float.MinValue);

    /// <summary>Nobody large has come yet: what one does with small foes isn't said over his marks.</summary>
    public static bool IsBeforeGuest => !GameLibrary.isBossChuChang && !(GameLibrary.bossBlood.Alive()?.Boss).IsStanding();

    /// <param name="text">The key of the words.</param>
    /// <param name="holds">Whether it is still so.</param>
    public static void Tell(string text, Func<bool>? holds = null)
    {
        if (!StoryRules.ExplainsFirstTimes || !CharacterManager.IsSteered || Time.Seconds - last.At is >= 0 and < Pause)
            return;
        if (last.Line is { Shown: 0 })
            told.Remove(last.Lesson); // others had more to say
        if (told.Add(text))
            last = (text, FightWords.Hint(TI18N.GetLang(text), ReadSeconds, holds), Time.Seconds);
    }

    /// <summary>What there is to do about something that is in the picture just now: it is called in each frame in which that is so. It stands where all deeds do, goes with a tick as soon as the player has done it
    /// (<see cref="Learn"/>), and without one soon after nothing of it is to be seen any more, or as soon as who it is about can't do it any more.</summary>
    public static void Ask(string lesson, CharacterState who)
    {
        if (!StoryRules.ExplainsFirstTimes || !CharacterManager.IsSteered || told.Contains(lesson))
            return;
        (seenAt, seenIn) = (Time.Seconds, who);
        if (Time.Seconds - last.At is >= 0 and < Pause)
            return;
        last = (lesson, null, Time.Seconds);
        DeedLine.Begin(new ShortDeed(TI18N.GetLang(lesson), Pause, () => Time.Seconds - seenAt is >= 0 and < StillSeen && seenIn.Alive() is { isDie: false, Invincible: false },
            isDone: () => done.Contains(lesson)));
        if ((reminded[lesson] = reminded.GetValueOrDefault(lesson) + 1) >= Often)
            told.Add(lesson);
    }

    /// <summary>Says something again, until the player has done it or has read it often enough.</summary>
    public static FightLine? Remind(string lesson, string words, float seconds, Func<bool>? holds = null)
    {
        if (!CharacterManager.IsSteered || told.Contains(lesson) || FightWords.Warn(words, seconds, () => !told.Contains(lesson) && holds?.Invoke() != false) is not { } line)
            return null;
        reminded[lesson] = reminded.GetValueOrDefault(lesson) + 1;
        if (reminded[lesson] > Often)
            Learn(lesson);
        return line;
    }

    /// <summary>The same with the words that are called like the lesson.</summary>
    public static void Remind(string lesson, Func<bool>? holds = null) => Remind(lesson, TI18N.GetLang(lesson), ReadSeconds, holds);

    /// <summary>What somebody calls out is good once, or a few times: this is one of them.</summary>
    public static bool IsNew(string words, int often = 1) => (reminded[words] = reminded.GetValueOrDefault(words) + 1) <= often;

    /// <summary>What is often called out has several words: KEY, KEY_2, KEY_3 and so on. Each time it is the next ones; whoever begins to play in a later level doesn't begin with the first.</summary>
    public static string Another(string key)
    {
        var all = 1;
        while (TI18N.GetLang($"{key}_{all + 1}").Length > 0)
            all++;
        var turn = spoken[key] = spoken.TryGetValue(key, out var last) ? last + 1 : GameLibrary.dungeonId / 2;
        return TI18N.GetLang(turn % all == 0 ? key : $"{key}_{turn % all + 1}");
    }

    /// <summary>The player hasn't done it yet.</summary>
    public static bool Wants(string lesson) => CharacterManager.IsSteered && !done.Contains(lesson);

    /// <summary>It has just gone wrong: whoever knew it is told again, until they have done it once more.</summary>
    public static void Refresh(string lesson) => done.Remove(lesson);

    /// <summary>The player has done it.</summary>
    public static void Learn(string lesson)
    {
        told.Add(lesson);
        done.Add(lesson);
    }
}
