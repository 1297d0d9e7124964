namespace Harbour.Pack;

/// <summary>
/// What English texts say in Vietnamese, Polish and Arabic: a line each in a file called Texts.tsv, beside the content that
/// holds the English and the Chinese. One line serves every place where the text stands; "\n" begins a new line of the text.
/// </summary>
internal sealed class Translations
{
    private static readonly string[] Languages = ["vi", "pl", "ar"];

    private readonly Dictionary<string, string[]> texts = [];

    public Translations(PackBench bench, string folder)
    {
        var file = folder + "/Texts.tsv";
        foreach (var line in bench.Exists(file) ? bench.Text(file).Split('\n').Skip(1) : [])
        {
            if (line.TrimEnd('\r').Replace("\\n", "\n", StringComparison.Ordinal).Split('\t') is [var english, .. { Length: > 0 } others])
                texts[english] = others;
        }
    }

    /// <summary>The text in another language, or null while nobody has translated it.</summary>
    public string? Find(string english, string language) =>
        texts.TryGetValue(english, out var others) && Array.IndexOf(Languages, language) is >= 0 and var i && i < others.Length ? others[i] : null;
}
