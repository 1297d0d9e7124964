using System.Collections.Concurrent;
using System.IO.Enumeration;
using System.Security.Cryptography;

namespace Harbour.Pack;

/// <summary>The content folder as it was when the run began. Files go by their path in it, with "/".</summary>
public sealed class PackSources
{
    private readonly string folder;
    private readonly SortedDictionary<string, SourceFile> files = new(StringComparer.Ordinal);
    private readonly ConcurrentDictionary<string, (int Number, string Text)[]> lines = [];

    /// <param name="folder">The content folder.</param>
    /// <param name="known">Hashes from the last run: a file whose time and size stayed isn't read to know its hash.</param>
    internal PackSources(string folder, IReadOnlyDictionary<string, SourceStamp> known)
    {
        this.folder = Path.GetFullPath(folder);
        if (!Directory.Exists(folder))
            throw new DirectoryNotFoundException($"There is no content folder at {this.folder}");
        var all = new EnumerationOptions { RecurseSubdirectories = true };
        foreach (var info in new DirectoryInfo(this.folder).EnumerateFiles("*", all))
        {
            var path = Path.GetRelativePath(this.folder, info.FullName).Replace('\\', '/');
            var (time, size) = (info.LastWriteTimeUtc.Ticks, info.Length);
            var hash = known.TryGetValue(path, out var stamp) && stamp.Time == time && stamp.Size == size ? stamp.Hash : null;
            files.Add(path, new SourceFile(time, size) { Hash = hash });
        }
    }

    internal IEnumerable<KeyValuePair<string, SourceStamp>> Stamps =>
        from file in files
        where file.Value.Hash is not null
        select KeyValuePair.Create(file.Key, new SourceStamp(file.Value.Time, file.Value.Size, file.Value.Hash!));

    /// <summary>Files of a folder and the folders in it whose name fits a pattern such as "*.sfx", in a fixed order.</summary>
    public IReadOnlyList<string> Files(string folder, string pattern = "*") =>
        [.. files.Keys.Where(path => path.StartsWith(folder + "/", StringComparison.Ordinal)
            && FileSystemName.MatchesSimpleExpression(pattern, path.AsSpan(path.LastIndexOf('/') + 1), ignoreCase: false))];

    public bool Exists(string file) => files.ContainsKey(file);

    public byte[] Bytes(string file)
    {
        if (!files.TryGetValue(file, out var source))
            throw new SourceException(file, 0, "There is no such file");
        var bytes = File.ReadAllBytes(Path.Combine(folder, file));
        source.Hash = HashOf(bytes);
        return bytes;
    }

    public string Text(string file) => TextOf(Bytes(file));

    /// <summary>The lines of a long list in which many look for theirs, from 1.</summary>
    public IReadOnlyList<(int Number, string Text)> Lines(string file) =>
        lines.GetOrAdd(file, name => [.. Text(name).Split('\n').Index().Select(static line => (line.Index + 1, line.Item))]);

    internal string? Hash(string file)
    {
        if (files.TryGetValue(file, out var source) && source.Hash is null)
            Bytes(file);
        return source?.Hash;
    }

    internal static string TextOf(byte[] bytes) => new StreamReader(new MemoryStream(bytes)).ReadToEnd();

    internal static string HashOf(ReadOnlySpan<byte> bytes) => Convert.ToHexString(SHA256.HashData(bytes).AsSpan(0, 12));

    private sealed class SourceFile(long time, long size)
    {
        public long Time { get; } = time;

        public long Size { get; } = size;

        public string? Hash { get; set; }
    }
}

/// <summary>What tells cheaply whether a file changed, and the hash that tells surely.</summary>
internal readonly record struct SourceStamp(long Time, long Size, string Hash);
