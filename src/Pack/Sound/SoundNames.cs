using System.Text.RegularExpressions;

namespace Harbour.Pack;

/// <summary>
/// Effects that sound together as one clip, at a pitch, perhaps as loud as another kind. "thud~.3^-4" is a thud 0.3 seconds later
/// and 4 decibels quieter.
/// </summary>
internal sealed record SoundMix(IReadOnlyList<string> Effects, string Pitch, string Kind = "")
{
    /// <summary>Says all that there is to say about the clip: equal mixes are one file.</summary>
    public string Name { get; } =
        string.Join('+', Effects) + (Pitch == "1" ? "" : "@" + Pitch) + (Kind.Length > 0 ? "=" + Kind : "");

    /// <summary>The clip as the text of an effect.</summary>
    public string Text { get; } = string.Concat(Effects.Select(effect => $"like {Model(effect)}\n"))
        + $"pitch {Pitch}\n" + (Kind.Length > 0 ? $"kind {Kind}\n" : "");

    /// <summary>The name alone.</summary>
    public static string Plain(string effect) => effect.Split('~', '^')[0];

    private static string Model(string effect) => effect.Replace("~", " at ").Replace("^", " vol ");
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
        var (name, kind) = (words[0], words is [.., "as", var last] ? last : "");
        words = kind.Length > 0 ? words[..^2] : words;
        var hasPitch = words.Length > 2 && char.IsDigit(words[^1][0]);
        string[] effects = [.. (hasPitch ? words[1..^1] : words[1..]).SelectMany(word => word.Split('+'))];
        if (effects.Length == 0)
            throw new FormatException($"{name} has no effect");
        if (effects.FirstOrDefault(effect => !isEffect(SoundMix.Plain(effect))) is { } missing)
            throw new FormatException($"There is no effect {SoundMix.Plain(missing)}");
        var pitch = hasPitch ? FormattableString.Invariant($"{SoundText.Positive(words[^1]):0.##}") : "1";
        if (!mixes.TryAdd(name, new SoundMix(effects, pitch, kind)))
            throw new FormatException($"{name} is named twice");
    }

    [GeneratedRegex(@"\{(\w+)\}")]
    private static partial Regex Column();
}
