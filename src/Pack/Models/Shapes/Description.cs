using System.Globalization;
using System.Numerics;
using System.Text;

namespace Harbour.Pack;

/// <summary>
/// One line of a description: words, then keys with their numbers ("box main at 0,1,0 size .2,.3,.2"). A key may have several
/// rows of numbers. Every mistake names file and line.
/// </summary>
public sealed class DescriptionLine
{
    private readonly string file;
    private readonly int number;
    private readonly Dictionary<string, float[][]> values = [];
    private readonly List<string> words = [];

    public DescriptionLine(string text, string file = "", int number = 0)
    {
        (this.file, this.number) = (file, number);
        var rows = new List<float[]>();
        string? key = null;
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (word[0] is '-' or '.' or (>= '0' and <= '9'))
            {
                rows.Add(Numbers(word));
                continue;
            }

            Close();
            key = word;
        }

        Close();

        void Close()
        {
            if (key is not null && rows.Count > 0)
                values[key] = [.. rows];
            else if (key is not null)
                words.Add(key);
            rows.Clear();
        }
    }

    /// <summary>Words without numbers, in order. The first says what the line is.</summary>
    public IReadOnlyList<string> Words => words;

    /// <summary>The first word; empty when the line only holds keys.</summary>
    public string Kind => words.Count > 0 ? words[0] : "";

    public string Word(int index) => index < words.Count ? words[index] : throw Mistake($"word {index + 1} is missing");

    public bool Has(string key) => values.ContainsKey(key);

    /// <summary>This word stands behind the first.</summary>
    public bool Says(string word) => words.IndexOf(word, Math.Min(1, words.Count)) > 0;

    public float[][] Rows(string key, int least = 1) =>
        values.TryGetValue(key, out var rows) && rows.All(row => row.Length >= least)
            ? rows
            : throw Mistake($"\"{key}\" needs rows of {least} numbers");

    public float Number(string key, float or = 0) => values.TryGetValue(key, out var rows) ? rows[0][0] : or;

    public Vector2 Pair(string key, float x, float y) => values.TryGetValue(key, out var rows)
        ? new(rows[0][0], rows[0][^1]) : new(x, y);

    /// <summary>Three numbers; one stands for all three, a missing third is 0.</summary>
    public Vector3 Vector(string key, Vector3 or = default) => values.TryGetValue(key, out var rows) ? VectorOf(rows[0]) : or;

    public static Vector3 VectorOf(float[] row) => row.Length == 1
        ? new(row[0]) : new(row[0], row[1], row.Length > 2 ? row[2] : 0);

    /// <summary>Pairs of names such as "main:dark".</summary>
    public Dictionary<string, string> Swaps()
    {
        var swaps = new Dictionary<string, string>();
        foreach (var word in words)
        {
            if (word.IndexOf(':') is > 0 and var colon)
                swaps[word[..colon]] = word[(colon + 1)..];
        }

        return swaps;
    }

    public SourceException Mistake(string message) => new(file, number, message);

    private float[] Numbers(string word)
    {
        var parts = word.Split(',');
        var row = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            if (!float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out row[i]))
                throw Mistake($"\"{parts[i]}\" in \"{word}\" is no number");
        }

        return row;
    }
}

/// <summary>
/// Everything that description files say, by heading ("unit knight", "pose run"). Under a heading stand indented lines; after
/// ";" follows another line with the same first word, after "//" a remark.
/// </summary>
/// <param name="common">What many books share: a heading that stands nowhere here may stand there.</param>
/// <param name="asks">Told of each heading that is looked for there.</param>
public sealed class DescriptionBook(DescriptionBook? common = null, Action<string>? asks = null)
{
    /// <summary>Begins a remark, so no heading has it in it.</summary>
    internal const string Remark = "//";

    private static readonly HashSet<string> Kinds =
        ["unit", "piece", "pose", "clip", "palette", "effect", "tones", "theme", "theme-tones", "scene", "dress"];

    private readonly Dictionary<string, Section> sections = [];

    public IEnumerable<string> Headings => sections.Keys;

    /// <summary>Reads a file and adds what it says.</summary>
    public void Add(string file, string text)
    {
        Section? section = null;
        var number = 0;
        foreach (var raw in text.AsSpan().EnumerateLines())
        {
            number++;
            var end = raw.IndexOf(Remark);
            var line = (end < 0 ? raw : raw[..end]).TrimEnd().ToString();
            if (line.Length == 0)
                continue;
            if (line[0] != ' ')
            {
                if (SectionOf(line) is { } other)
                    throw new SourceException(file, number, $"\"{line}\" stands in {other.File}:{other.Number} already");
                if (!Kinds.Contains(line.Split(' ')[0]))
                    throw new SourceException(file, number, $"\"{line}\" is no heading: one begins with {string.Join(", ", Kinds)}");
                sections.Add(line, section = new Section(file, number));
                continue;
            }

            if (section is null)
                throw new SourceException(file, number, "a heading must come before this line");
            section.Text.Append(line).Append('\n');
            var lines = section.Lines;
            var parts = line.Split(';');
            lines.Add(new DescriptionLine(parts[0], file, number));
            var first = lines[^1].Kind;
            foreach (var part in parts.AsSpan(1))
                lines.Add(new DescriptionLine(first + " " + part, file, number));
        }
    }

    public bool Has(string heading) => SectionOf(heading) is not null;

    /// <summary>The lines under a heading, or none.</summary>
    public IReadOnlyList<DescriptionLine> Find(string heading) => SectionOf(heading)?.Lines ?? [];

    /// <summary>The lines under a heading that another line asks for.</summary>
    public IReadOnlyList<DescriptionLine> Get(string heading, DescriptionLine? asker = null)
    {
        if (SectionOf(heading) is { } section)
            return section.Lines;
        var message = $"there is no \"{heading}\"";
        throw asker?.Mistake(message) ?? new SourceException("", 0, message);
    }

    /// <summary>What stands under the heading, remarks aside; null when there is no such heading.</summary>
    internal string? TextOf(string heading) => SectionOf(heading)?.Text.ToString();

    private Section? SectionOf(string heading)
    {
        if (sections.TryGetValue(heading, out var section) || common is null)
            return section;
        asks?.Invoke(heading);
        return common.SectionOf(heading);
    }

    private sealed record Section(string File, int Number)
    {
        public List<DescriptionLine> Lines { get; } = [];

        public StringBuilder Text { get; } = new();
    }
}
