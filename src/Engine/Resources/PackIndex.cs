namespace Harbour.Engine;

/// <summary>The content pack's folder as a source of resources. Its index maps paths to files; several may share one.</summary>
public sealed class PackIndex : IResourceSource
{
    /// <summary>Lines of a path in lower case and its file, apart by a tab. Missing while the pack is being changed.</summary>
    public const string FileName = "index.txt";

    /// <summary>Files that couldn't be read, a line each. The next run of the pack makes them anew.</summary>
    public const string BrokenFiles = ".broken";

    private readonly string folder;
    private readonly Dictionary<string, string> files = new(StringComparer.Ordinal);

    /// <summary>Reads the index of the pack in a folder, and fails when there is no whole pack.</summary>
    public PackIndex(string folder)
    {
        this.folder = folder;
        foreach (var line in File.ReadLines(Path.Combine(folder, FileName)))
        {
            var tab = line.IndexOf('\t');
            files.Add(line[..tab], line[(tab + 1)..]);
        }
    }

    /// <summary>All paths, in lower case and a fixed order.</summary>
    public IReadOnlyCollection<string> Paths => files.Keys;

    /// <summary>The file of a path, for what is opened in place, such as streamed music. Null when there is none.</summary>
    public string? FileOf(string path) =>
        files.TryGetValue(Resources.KeyOf(path), out var file) ? Path.Combine(folder, file) : null;

    /// <summary>Notes that a resource's file is damaged, so that it is made anew before the next start.</summary>
    internal bool MarkBroken(string path) => files.TryGetValue(Resources.KeyOf(path), out var file) && MarkBroken(folder, file);

    /// <summary>The same for any file in a pack's folder.</summary>
    public static bool MarkBroken(string folder, string file)
    {
        try
        {
            File.AppendAllText(Path.Combine(folder, BrokenFiles), file + "\n");
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public Func<byte[]>? Find(string key) => FileOf(key) is { } file ? () => File.ReadAllBytes(file) : null;
}
