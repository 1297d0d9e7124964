using System.Collections.Concurrent;
using System.Text;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>What all benches share: the sources, the results so far, and where new files wait for the end of the run.</summary>
internal sealed class PackShelf(PackSources sources, string output, string waiting)
{
    /// <summary>Begins an input that is the content of an earlier result.</summary>
    public const string ResultMark = "result:";

    /// <summary>Begins an input that is only whether there is such a result.</summary>
    public const string PathMark = "path:";

    /// <summary>Begins an input that is only whether there is such a source file.</summary>
    public const string FileMark = "file:";

    /// <summary>Begins an input that is the lines of a file with a word in them.</summary>
    public const string LinesMark = "lines:";

    /// <summary>Begins an input that is what some descriptions say under some headings.</summary>
    public const string BookMark = "book:";

    /// <summary>Stands between the parts of an input: no path, word or heading has it in it.</summary>
    public const string Apart = DescriptionBook.Remark;

    private readonly ConcurrentDictionary<string, Lazy<DescriptionBook>> books = [];
    private readonly Dictionary<string, (PackResource Made, string Place)> results = [];
    private readonly HashSet<string> names = [];
    private readonly HashSet<string> stored = new(StringComparer.Ordinal);

    public PackSources Sources { get; } = sources;

    /// <summary>Tells later steps of an item's results. Called between steps only.</summary>
    public void Offer(PackRecord record, bool isNew)
    {
        foreach (var made in record.Resources)
            results.TryAdd(Resources.KeyOf(made.Path), (made, Path.Combine(isNew ? waiting : output, made.File)));
        names.UnionWith(record.Names.Keys.Select(Resources.KeyOf));
    }

    public bool Has(string path) => Resources.KeyOf(path) is var key && (results.ContainsKey(key) || names.Contains(key));

    public byte[]? Read(string path) =>
        results.TryGetValue(Resources.KeyOf(path), out var result) ? File.ReadAllBytes(result.Place) : null;

    /// <summary>The hash of what an item gets when it asks for this now; "-" stands for nothing.</summary>
    public string Answer(string input)
    {
        if (input.StartsWith(ResultMark, StringComparison.Ordinal))
            return results.TryGetValue(Resources.KeyOf(input[ResultMark.Length..]), out var result) ? result.Made.Hash : "-";
        if (input.StartsWith(PathMark, StringComparison.Ordinal))
            return Has(input[PathMark.Length..]) ? "+" : "-";
        if (input.StartsWith(FileMark, StringComparison.Ordinal))
            return Sources.Exists(input[FileMark.Length..]) ? "+" : "-";
        if (input.StartsWith(LinesMark, StringComparison.Ordinal) && input[LinesMark.Length..].Split(Apart) is [var file, var word])
            return Sources.Exists(file) ? HashOf(Lines(file, word).Select(static line => line.Text)) : "-";
        if (input.StartsWith(BookMark, StringComparison.Ordinal))
            return Says(input[BookMark.Length..].Split(Apart));
        if (!input.Contains('*'))
            return Sources.Hash(input) ?? "-";
        return HashOf(Named(input));
    }

    public IReadOnlyList<(int Number, string Text)> Lines(string file, string word) =>
        [.. Sources.Lines(file).Where(line => line.Text.Contains(word, StringComparison.Ordinal))];

    /// <summary>What some files say, read once for all items. A mistake in one of them is told to each that asks.</summary>
    public DescriptionBook Book(string files) => books.GetOrAdd(files, _ => new Lazy<DescriptionBook>(() =>
    {
        var book = new DescriptionBook();
        foreach (var file in files.Split(' ').SelectMany(Named))
            book.Add(file, Sources.Text(file));
        return book;
    })).Value;

    /// <summary>A file, or those that "folder/*.txt" names.</summary>
    private IReadOnlyList<string> Named(string files) => files.Contains('*') && files.LastIndexOf('/') is var end
        ? Sources.Files(files[..end], files[(end + 1)..]) : [files];

    private string Says(string[] bookAndHeadings)
    {
        try
        {
            var book = Book(bookAndHeadings[0]);
            return HashOf(bookAndHeadings.Skip(1).Select(heading => book.TextOf(heading) ?? "-"));
        }
        catch (SourceException)
        {
            return "?"; // whoever asks for the book will tell
        }
    }

    private static string HashOf(IEnumerable<string> texts) => PackSources.HashOf(Encoding.UTF8.GetBytes(string.Join('\n', texts)));

    public PackResource Store(string path, string file, ReadOnlySpan<byte> bytes)
    {
        lock (stored)
        {
            if (!stored.Add(file))
                throw new InvalidOperationException($"\"{file}\" is made twice");
        }

        var place = new FileInfo(Path.Combine(waiting, file));
        place.Directory!.Create();
        File.WriteAllBytes(place.FullName, bytes);
        return new PackResource(path, file, place.LastWriteTimeUtc.Ticks, bytes.Length, PackSources.HashOf(bytes));
    }
}
