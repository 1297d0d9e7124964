namespace Harbour.Game;

/// <summary>
/// Finds banned words in what a player typed, also with blanks or signs between their letters, and masks them. Words are
/// written in small letters and half width in the table.
/// </summary>
public sealed class FilterWord(string dictionaryPath = "")
{
    /// <summary>The words by their first character; each is kept without it.</summary>
    private readonly Dictionary<char, List<string>> MEMORYLEXICON = [];

    /// <summary>The text to filter.</summary>
    public string SourctText { get; set; } = "";

    public string DictionaryPath { get; set; } = dictionaryPath;

    /// <summary>What was found so far.</summary>
    public List<string> IllegalWords { get; } = [];

    /// <summary>Full-width characters in half width, capitals as small letters.</summary>
    public static string ToDBC(string text) => string.Create(text.Length, text, static (to, from) =>
    {
        for (var i = 0; i < to.Length; i++)
        {
            to[i] = char.ToLowerInvariant(from[i] switch
            {
                '\u3000' => ' ',
                >= '\uFF01' and <= '\uFF5E' and var wide => (char)(wide - 65248),
                var other => other,
            });
        }
    });

    /// <summary>The text with each banned word masked.</summary>
    public string Filter(char mask)
    {
        LoadDictionary();
        var normal = ToDBC(SourctText);
        var masked = SourctText.ToCharArray();
        for (var cursor = 0; cursor < SourctText.Length; cursor++)
        {
            foreach (var rest in MEMORYLEXICON.GetValueOrDefault(normal[cursor], []))
            {
                if (LengthAt(cursor, rest) is not { } length)
                    continue;
                IllegalWords.Add(new string(masked, cursor, length));
                Array.Fill(masked, mask, cursor, length);
                cursor += length - 1;
            }
        }

        return new string(masked);
    }

    /// <summary>Letters, digits and Chinese characters; anything else may stand between the letters of a word.</summary>
    private static bool IsPartOfWords(char c) => char.IsAsciiLetterOrDigit(c) || c is >= '\u4E00' and <= '\u9FA5';

    /// <summary>In ascending order a word comes before longer ones that begin with it.</summary>
    private void LoadDictionary()
    {
        MEMORYLEXICON.Clear();
        var rows = QvDataNodeTable<NastyWordsNode>.GetSingleton().DataNodeList?.Values.Select(static row => row.word) ?? [];
        foreach (var word in rows.Where(static w => w.Length > 0).Distinct().Order(StringComparer.Ordinal))
        {
            if (!MEMORYLEXICON.TryGetValue(word[0], out var group))
                MEMORYLEXICON.Add(word[0], group = []);
            group.Add(word[1..]);
        }
    }

    /// <summary>
    /// How far a word reaches whose first character stands at the cursor, or null. A word that the text's end cuts off counts
    /// once a second character fits.
    /// </summary>
    private int? LengthAt(int cursor, string rest)
    {
        var next = cursor + 1;
        var fits = rest.Length == 0;
        foreach (var character in rest)
        {
            while (next < SourctText.Length && !IsPartOfWords(SourctText[next]))
                next++;
            if (next >= SourctText.Length)
                break;
            if (SourctText[next] != character)
                return null;
            fits = true;
            next++;
        }

        return fits ? next - cursor : null;
    }
}
