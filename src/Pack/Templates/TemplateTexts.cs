using System.Text;

namespace Harbour.Pack;

/// <summary>
/// Files the texts that stand in a template under the keys that the game looks up: the panel's name, "LC", and the label's
/// name. Labels of one name with different texts get their path instead, and a number when even that is the same.
/// </summary>
internal sealed class TemplateTexts
{
    private readonly Dictionary<Node, string> keys = [];
    private readonly SortedDictionary<string, string[]> rows = new(StringComparer.Ordinal);
    private readonly List<string> untranslated = [];

    public TemplateTexts(Node root, Look look)
    {
        var labels = root.All().Where(n => n.Kind == "Label" && n["en"] is { Length: > 0 }).ToArray();
        foreach (var group in labels.GroupBy(l => l.Name))
        {
            var isOne = group.Select(l => l["en"]).Distinct().Count() == 1;
            foreach (var label in group)
            {
                string[] words = [.. TemplateReader.Languages.Select(l => label[l] ?? look.Translate(label["en"]!, l) ?? label["en"]!)];
                var key = KeyFor($"{root.Name}LC{(isOne ? label.Name : PathOf(label, root))}", words);
                if (label["en"]!.Any(char.IsAsciiLetter) && (label["zh"] is not { Length: > 0 } || look.Translate(label["en"]!, "vi") is null))
                    untranslated.Add(label["en"]!);
                keys[label] = key;
                rows[key] = words;
            }
        }
    }

    public bool IsEmpty => rows.Count == 0;

    /// <summary>English that some players will read in place of their own language.</summary>
    public IEnumerable<string> Untranslated => untranslated;

    public string? KeyOf(Node label) => keys.GetValueOrDefault(label) ?? (label["key"] is { Length: > 0 } key ? key : null);

    /// <summary>One line a key, with the text in all languages.</summary>
    public string Write()
    {
        var text = new StringBuilder();
        foreach (var (key, words) in rows)
            text.Append(key).Append('\t').AppendJoin('\t', words.Select(w => w.Replace("\n", "\\n"))).Append('\n');
        return text.ToString();
    }

    /// <summary>The key itself unless it stands for other words already.</summary>
    private string KeyFor(string key, string[] words)
    {
        var free = key;
        for (var number = 2; rows.TryGetValue(free, out var others) && !others.SequenceEqual(words); number++)
            free = $"{key}#{number}";
        return free;
    }

    private static string PathOf(Node node, Node root)
    {
        var names = new Stack<string>();
        for (var at = node; at is not null && at != root; at = at.Parent)
            names.Push(at.Name);
        return string.Join('/', names);
    }
}
