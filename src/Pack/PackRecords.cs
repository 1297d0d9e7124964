using System.Globalization;
using System.Text;

namespace Harbour.Pack;

/// <summary>A resource that an item made, and how its file looked when it was written.</summary>
/// <param name="Path">The path by which the game asks for it.</param>
/// <param name="File">Its file in the pack. Several paths may share one.</param>
internal sealed record PackResource(string Path, string File, long Time, long Size, string Hash);

/// <summary>How an item was made the last time: from what, and what came of it.</summary>
internal sealed record PackRecord(string Step, string Item, string Code)
{
    /// <summary>Everything the item asked for, with the hash of the answer.</summary>
    public Dictionary<string, string> Inputs { get; } = new(StringComparer.Ordinal);

    public List<PackResource> Resources { get; } = [];

    /// <summary>Further paths of resources, by path.</summary>
    public Dictionary<string, string> Names { get; } = new(StringComparer.Ordinal);
}

/// <summary>The memory of the last run, kept beside the pack as lines of words apart by tabs.</summary>
internal sealed class PackRecords
{
    private const string Header = "pack records 1";

    public Dictionary<string, SourceStamp> Sources { get; } = new(StringComparer.Ordinal);

    public Dictionary<(string Step, string Item), PackRecord> Items { get; } = [];

    /// <summary>Reads the records; missing or unreadable ones are none, and everything is made anew.</summary>
    public static PackRecords Read(string file)
    {
        var records = new PackRecords();
        try
        {
            using var lines = File.ReadLines(file).GetEnumerator();
            if (!lines.MoveNext() || lines.Current != Header)
                return records;
            PackRecord? item = null;
            while (lines.MoveNext())
            {
                var words = lines.Current.Split('\t');
                switch (words[0])
                {
                    case "source":
                        records.Sources.Add(words[1], new SourceStamp(Number(words[2]), Number(words[3]), words[4]));
                        break;
                    case "item":
                        item = new PackRecord(words[1], words[2], words[3]);
                        records.Items.Add((item.Step, item.Item), item);
                        break;
                    case "from":
                        item!.Inputs.Add(words[1], words[2]);
                        break;
                    case "made":
                        item!.Resources.Add(new PackResource(words[1], words[2], Number(words[3]), Number(words[4]), words[5]));
                        break;
                    case "name":
                        item!.Names.Add(words[1], words[2]);
                        break;
                }
            }

            return records;
        }
        catch (Exception fault) when (fault is IOException or FormatException or IndexOutOfRangeException or ArgumentException)
        {
            return new PackRecords();
        }
    }

    public string Write()
    {
        var text = new StringBuilder(Header).Append('\n');
        foreach (var (path, stamp) in Sources.OrderBy(source => source.Key, StringComparer.Ordinal))
            Line("source", path, stamp.Time, stamp.Size, stamp.Hash);
        foreach (var (_, item) in Items.OrderBy(item => item.Key.Step + '\t' + item.Key.Item, StringComparer.Ordinal))
        {
            Line("item", item.Step, item.Item, item.Code);
            foreach (var (input, hash) in item.Inputs)
                Line("from", input, hash);
            foreach (var made in item.Resources)
                Line("made", made.Path, made.File, made.Time, made.Size, made.Hash);
            foreach (var (name, target) in item.Names)
                Line("name", name, target);
        }

        return text.ToString();

        void Line(params ReadOnlySpan<object> words) => text.AppendJoin('\t', words).Append('\n');
    }

    private static long Number(string text) => long.Parse(text, CultureInfo.InvariantCulture);
}
