using System.Globalization;

namespace Harbour.Pack;

/// <summary>Reads the texts of sounds: one thing a line, words apart by spaces, remarks after two strokes.</summary>
internal static class SoundText
{
    /// <summary>Hands over each line's number and words. What can't be read becomes a mistake at that line.</summary>
    public static void Read(string file, string text, Action<int, string[]> read)
    {
        foreach (var (index, line) in text.Split('\n').Index())
        {
            var words = line.Split("//")[0].Split((char[])[' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length > 0)
                At(file, index + 1, () => read(index + 1, words));
        }
    }

    /// <summary>Does something with what a line said, and blames the line if that can't be understood.</summary>
    public static void At(string file, int line, Action act)
    {
        try
        {
            act();
        }
        catch (FormatException mistake)
        {
            throw new SourceException(file, line, mistake.Message);
        }
    }

    public static float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number : throw new FormatException($"\"{text}\" is no number");

    public static float Positive(string text) =>
        Number(text) is > 0 and var number ? number : throw new FormatException($"{text} isn't above 0");

    /// <summary>What a name stands for, or a mistake that names the choices.</summary>
    public static T Choose<T>(IReadOnlyDictionary<string, T> choices, string name) =>
        choices.TryGetValue(name, out var found) ? found
            : throw new FormatException($"\"{name}\" is unknown here; there are {string.Join(", ", choices.Keys)}");

    /// <summary>Reads pairs of a name and a number over the usual values.</summary>
    public static Dictionary<string, float> Settings(ReadOnlySpan<string> words, IReadOnlyDictionary<string, float> usual)
    {
        var settings = new Dictionary<string, float>();
        for (var i = 0; i < words.Length; i += 2)
        {
            Choose(usual, words[i]);
            if (i + 1 == words.Length)
                throw new FormatException($"\"{words[i]}\" has no number");
            settings[words[i]] = Number(words[i + 1]);
        }

        return settings;
    }
}
