namespace Harbour.Pack;

/// <summary>
/// What Chinese texts say in traditional signs and in the words of Taiwan and Hong Kong: content/traditional.tsv, a line each
/// that begins with the simplified text. A line that begins with a text's key is for that text alone, where other languages put
/// their words in another order.
/// </summary>
internal sealed class Traditional
{
    /// <summary>What the language is called beside those of <see cref="GameTexts.Languages"/>.</summary>
    public const string Language = "hant";

    public const string File = "traditional.tsv";

    private readonly Dictionary<string, string> texts = [];

    public Traditional(PackBench bench)
    {
        foreach (var line in bench.Exists(File) ? bench.Text(File).Split('\n').Skip(1) : [])
        {
            if (line.TrimEnd('\r').Split('\t') is [var simplified, var traditional])
                texts[simplified] = traditional;
        }
    }

    /// <summary>The text, or the simplified one while nobody has written it.</summary>
    public string Find(string key, string simplified)
    {
        var said = texts.GetValueOrDefault(key) ?? texts.GetValueOrDefault(simplified.Replace("\n", "\\n")) ?? simplified;
        return simplified.Contains('\n') ? said.Replace("\\n", "\n") : said;
    }
}
