using System.Text.RegularExpressions;

namespace Harbour.Pack;

/// <summary>Effects that sound together as one clip, at a pitch.</summary>
internal sealed record SoundMix(IReadOnlyList<string> Effects, string Pitch)
{
    /// <summary>Says all that there is to say about the clip: equal mixes are one file.</summary>
    public string Name { get; } = string.Join('+', Effects) + (Pitch == "1" ? "" : "@" + Pitch);

    /// <summary>The clip as the text of an effect.</summary>
    public string Text { get; } = string.Concat(Effects.Select(effect => $"like {effect}\n")) + $"pitch {Pitch}\n";
}

/// <summary>
/// The list of names under which the game plays effects. A line is a name and its mix. "for" begins a group: columns, lines
/// that use them in braces, and a line of values for each member.
/// </summary>
internal sealed partial class SoundNames
{
    public const string File = "sounds/names.txt";

    private readonly Dictionary<string, SoundMix> mixes = [];

    private SoundNames()
    {
    }

    /// <summary>What each name plays.</summary>
    public IReadOnlyDictionary<string, SoundMix> Mixes => mixes;

    public List<SourceException> Mistakes { get; } = [];

    /// <summary>Reads the list; lines with a mistake are left out.</summary>
    /// <param name="text">The list.</param>
    /// <param name="isEffect">Whether there is an effect of a name.</param>
    public static SoundNames Read(string text, Func<string, bool> isEffect)
    {
        var names = new SoundNames();
        string[] columns = [];
        var patterns = new List<string[]>();
        SoundText.Read(File, text, (number, words) =>
        {
            try
            {
                if (words[0] == "for")
                {
                    columns = words[1..];
                    patterns.Clear();
                }
                else if (words[0].Contains('{'))
                {
                    patterns.Add(words);
                }
                else if (words[0].Contains('/'))
                {
                    names.Add(words, isEffect);
                }
                else if (words.Length != columns.Length)
                {
                    throw new FormatException($"There are {words.Length} values for {columns.Length} columns");
                }
                else
                {
                    var values = columns.Zip(words).DistinctBy(pair => pair.First).ToDictionary();
                    string Fill(string word) => Column().Replace(word, match => SoundText.Choose(values, match.Groups[1].Value));
                    foreach (var pattern in patterns)
                        names.Add(Array.ConvertAll(pattern, Fill), isEffect);
                }
            }
            catch (FormatException mistake)
            {
                names.Mistakes.Add(new SourceException(File, number, mistake.Message));
            }
        });
        return names;
    }

    private void Add(string[] words, Func<string, bool> isEffect)
    {
        var hasPitch = words.Length > 2 && char.IsDigit(words[^1][0]);
        var effects = hasPitch ? words[1..^1] : words[1..];
        if (effects.Length == 0)
            throw new FormatException($"{words[0]} has no effect");
        if (effects.FirstOrDefault(effect => !isEffect(effect)) is { } missing)
            throw new FormatException($"There is no effect {missing}");
        var pitch = hasPitch ? FormattableString.Invariant($"{SoundText.Positive(words[^1]):0.##}") : "1";
        if (!mixes.TryAdd(words[0], new SoundMix(effects, pitch)))
            throw new FormatException($"{words[0]} is named twice");
    }

    [GeneratedRegex(@"\{(\w+)\}")]
    private static partial Regex Column();
}
