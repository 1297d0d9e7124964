/*
 * Reads an indented text into a tree of lines. Read keeps a stack of open levels and adds each
 * line to the list on top. Each line remembers its file and number, so that Mistake can point at
 * it, and splits its words only when they are first asked for.
 */
namespace Harbour.Pack;

/// <summary>A line of a stage text, and the lines that stand indented below it.</summary>
internal sealed class StageLine(string file, int number, string text)
{
    private string[]? words;

    public string Text => text;

    public List<StageLine> Below { get; } = [];

    /// <summary>A text in quotation marks counts as one word.</summary>
    public string[] Words => words ??= WordsOf(text);

    /// <summary>The same line as words and keys with their numbers.</summary>
    public DescriptionLine Description => new(text, file, number);

    public static List<StageLine> Read(string file, string text)
    {
        var top = new List<StageLine>();
        var levels = new Stack<(int Indent, List<StageLine> Lines)>([(0, top)]);
        var number = 0;
        foreach (var raw in text.AsSpan().EnumerateLines())
        {
            number++;
            var remark = raw.IndexOf("//");
            var whole = (remark < 0 ? raw : raw[..remark]).TrimEnd().ToString();
            if (whole.Length == 0)
                continue;
            var line = new StageLine(file, number, whole.TrimStart(' '));
            var indent = whole.Length - line.Text.Length;
            // Only a step back can end between two levels: after indents 0 and 4, an indent of 2
            // pops the 4 and is still deeper than 0.
            var isBack = indent < levels.Peek().Indent;
            while (indent < levels.Peek().Indent)
                levels.Pop();
            var (level, lines) = levels.Peek();
            if (indent > level && (isBack || lines.Count == 0))
                throw line.Mistake("this line stands between two levels");
            if (indent > level)
                levels.Push((indent, lines[^1].Below));
            levels.Peek().Lines.Add(line);
        }

        return top;
    }

    public SourceException Mistake(string message) => new(file, number, message);

    /// <summary>
    /// Parts at odd places stood between quotation marks: log "the end" gives two words, log and
    /// the end.
    /// </summary>
    private static string[] WordsOf(string text) => [.. text.Split('"')
        .SelectMany(static (part, i) => i % 2 == 1 ? [part] : part.Split(' ', StringSplitOptions.RemoveEmptyEntries))];
}
