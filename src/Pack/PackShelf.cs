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
        if (!input.Contains('*'))
            return Sources.Hash(input) ?? "-";
        var end = input.LastIndexOf('/');
        return PackSources.HashOf(Encoding.UTF8.GetBytes(string.Join('\n', Sources.Files(input[..end], input[(end + 1)..]))));
    }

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
