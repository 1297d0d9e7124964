using System.Text.RegularExpressions;

namespace Harbour.Pack;

/// <summary>
/// A column of a table: what stands in it, and where it leads. A number leads to a table, a text to a picture or a resource.
/// </summary>
/// <param name="MayBeMissing">A row without it leaves it out; else it gets the kind's default.</param>
internal sealed record TableColumn(string Name, CellKind Kind, string LeadsTo, bool MayBeMissing)
{
    /// <summary>Columns with this mark are for the local server alone.</summary>
    public const string ServerMark = "server_";

    /// <summary>Where the names of pictures lead.</summary>
    public const string Pictures = "pictures";

    /// <summary>The column names something that other steps make: a picture, or what lies at a path with the text in place of its *.</summary>
    public bool NamesThings => LeadsTo == Pictures || LeadsTo.Contains('*');
}

/// <summary>What the authors declared of a table.</summary>
internal sealed record TableDeclaration(string Name, int Line, IReadOnlyDictionary<string, TableColumn> Columns, IReadOnlySet<string> Rules)
{
    /// <summary>Ids go from 1 without a gap.</summary>
    public const string Dense = "dense";

    /// <summary>The game also reads the table by itself, as a resource of its own.</summary>
    public const string Alone = "alone";

    public bool IsForServer => Name.StartsWith(TableColumn.ServerMark, StringComparison.Ordinal);
}

/// <summary>Reads the authors' two lists: the tables with their columns, and the rows that the game's code asks for by number.</summary>
internal sealed partial class TableList
{
    public const string Columns = "tables/columns.txt";
    public const string Called = "tables/called.txt";

    private static readonly HashSet<string> Rules = [TableDeclaration.Dense, TableDeclaration.Alone];

    private readonly Dictionary<string, string[]> groups = [];

    public TableList(string text)
    {
        foreach (Match group in GroupLine().Matches(text))
            groups.Add(group.Groups[1].Value, group.Groups[2].Value.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        foreach (var (names, line, body) in Entries(text))
        {
            foreach (var name in names)
                Tables.Add(name, Read(name, line, body));
        }
    }

    /// <summary>All tables, in the order of the list.</summary>
    public OrderedDictionary<string, TableDeclaration> Tables { get; } = [];

    /// <summary>The tables that a name stands for: itself, or those of a group.</summary>
    public IEnumerable<string> Behind(string name) => groups.GetValueOrDefault(name) ?? [name];

    /// <summary>Names, then what follows their colon over as many indented lines as it takes.</summary>
    public static IEnumerable<(string[] Names, int Line, string Body)> Entries(string text)
    {
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length;)
        {
            var line = i;
            var entry = EntryStart().Match(lines[i++]);
            if (!entry.Success)
                continue;
            var body = entry.Groups[2].Value;
            for (; i < lines.Length && lines[i].StartsWith(' '); i++)
                body += lines[i];
            yield return (entry.Groups[1].Value.Split(", "), line + 1, body);
        }
    }

    /// <summary>Numbers and names; 5-9 is a range, 100-1200/100 goes in steps.</summary>
    public static IEnumerable<string> Numbers(string body)
    {
        foreach (var word in body.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var range = NumberRange().Match(word);
            if (!range.Success)
            {
                yield return word;
                continue;
            }

            var step = range.Groups[3].Success ? long.Parse(range.Groups[3].Value) : 1;
            for (var number = long.Parse(range.Groups[1].Value); number <= long.Parse(range.Groups[2].Value); number += step)
                yield return number.ToString();
        }
    }

    private static TableDeclaration Read(string table, int line, string body)
    {
        var columns = new Dictionary<string, TableColumn>();
        var rules = new HashSet<string>();
        foreach (var part in body.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            var words = Words().Matches(part).Select(word => word.Value.Trim('"')).ToArray();
            if (words.Length == 1 && Rules.Contains(words[0]))
            {
                rules.Add(words[0]);
                continue;
            }

            var (kind, target) = words[0].Split('>') is [var first, var second] ? (first, second) : (words[0], "");
            if (!CellKind.All.TryGetValue(kind, out var known))
                throw new SourceException(Columns, line, $"{table}: there is no kind of column \"{kind}\"");
            foreach (var word in words.Skip(1))
            {
                var name = word.TrimEnd('?');
                foreach (var one in name.Contains('#') ? Enumerable.Range(1, 9).Select(place => name.Replace("#", place.ToString())) : [name])
                    columns.Add(one, new TableColumn(one, known, target, word.EndsWith('?')));
            }
        }

        return new TableDeclaration(table, line, columns, rules);
    }

    [GeneratedRegex(@"^(\w[\w, ]*):(.*)$")]
    private static partial Regex EntryStart();

    [GeneratedRegex(@"^(\w+) = (.*)$", RegexOptions.Multiline)]
    private static partial Regex GroupLine();

    [GeneratedRegex(@"^(\d+)-(\d+)(?:/(\d+))?$")]
    private static partial Regex NumberRange();

    [GeneratedRegex("\"[^\"]+\"|\\S+")]
    private static partial Regex Words();
}
