using System.Text;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Where one item is made: it reads sources and earlier results here and puts down what it makes. Everything that it asks
/// for is remembered, also what it didn't find, so that the item is made again exactly when an answer changes.
/// </summary>
public sealed class PackBench
{
    private readonly PackShelf shelf;
    private readonly PackRecord record;
    private readonly List<SourceException> mistakes = [];
    private readonly List<string> notes = [];

    internal PackBench(PackShelf shelf, PackRecord record) => (this.shelf, this.record) = (shelf, record);

    internal IReadOnlyList<SourceException> Mistakes => mistakes;

    internal IReadOnlyList<string> Notes => notes;

    /// <summary>A mistake was noted: what the item makes from here on is thrown away.</summary>
    public bool IsBroken => mistakes.Count > 0;

    /// <summary>Whether there is such a source file.</summary>
    public bool Exists(string file)
    {
        Remember(PackShelf.FileMark + file);
        return shelf.Sources.Exists(file);
    }

    public byte[] Bytes(string file)
    {
        var bytes = shelf.Sources.Bytes(file);
        Remember(file);
        return bytes;
    }

    public string Text(string file) => PackSources.TextOf(Bytes(file));

    /// <summary>Source files of a folder and the folders in it, such as "*.sfx".</summary>
    public IReadOnlyList<string> Files(string folder, string pattern = "*")
    {
        Remember($"{folder}/{pattern}");
        return shelf.Sources.Files(folder, pattern);
    }

    /// <summary>What an earlier step made at a path, or null.</summary>
    public byte[]? Result(string path)
    {
        Remember(PackShelf.ResultMark + path);
        return shelf.Read(path);
    }

    /// <summary>Whether an earlier step made something at a path.</summary>
    public bool HasResult(string path)
    {
        Remember(PackShelf.PathMark + path);
        return shelf.Has(path);
    }

    /// <summary>Puts a resource into the pack, at the path by which the game asks for it.</summary>
    /// <param name="path">Without extension.</param>
    /// <param name="extension">Tells its kind, such as ".png".</param>
    /// <param name="bytes">What it holds.</param>
    public void Write(string path, string extension, ReadOnlySpan<byte> bytes)
    {
        Check(path);
        record.Resources.Add(shelf.Store(path, path + extension, bytes));
    }

    public void Write(string path, string extension, string text) => Write(path, extension, Encoding.UTF8.GetBytes(text));

    /// <summary>Lets a further path lead to a resource, of this step or another.</summary>
    public void Name(string path, string resource)
    {
        Check(path);
        if (!record.Names.TryAdd(path, resource))
            throw new InvalidOperationException($"\"{path}\" is named twice");
    }

    /// <summary>Notes a mistake and lets the item go on, so that one run shows them all. The item counts as broken.</summary>
    public void Mistake(string file, int line, string message) => mistakes.Add(new SourceException(file, line, message));

    /// <summary>Tells whoever makes the pack what is still to be done. It doesn't break the item.</summary>
    public void Note(string file, string message) => notes.Add($"{file}: {message}");

    private void Remember(string input) => record.Inputs[input] = shelf.Answer(input);

    private static void Check(string path)
    {
        if (path.Split('/').Any(part => part is "" or "." or "..") || path.AsSpan().IndexOfAny("\\\t\n") >= 0)
            throw new InvalidOperationException($"\"{path}\" is no path for a resource");
    }
}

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
