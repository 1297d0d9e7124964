namespace Harbour.Game;

/// <summary>
/// What updates have brought. The next version is put together beside the present one, under a list that is written last; only
/// then does it take its place. Whenever that is cut off, the next start finds one of the two, whole.
/// </summary>
internal sealed class UpdateFolder(string folder)
{
    public const string List = "Version.txt";

    private readonly string present = folder.TrimEnd('/');

    /// <summary>Files of the next version that this run has fetched.</summary>
    private readonly HashSet<ABundleSources> fetched = [];

    private string Next => present + ".next";

    private string Former => present + ".former";

    /// <summary>Finishes a change that was cut off when the next version was whole already.</summary>
    public void Settle()
    {
        if (File.Exists(PathOf(Next, List)))
        {
            Delete(Former);
            if (Directory.Exists(present))
                Directory.Move(present, Former);
            Directory.Move(Next, present);
        }

        Delete(Former);
    }

    /// <summary>A text of the present version; empty when it has none.</summary>
    public string Read(string name) => File.Exists(PathOf(present, name)) ? File.ReadAllText(PathOf(present, name)) : "";

    public bool Has(string name) => File.Exists(PathOf(present, name));

    /// <summary>A file of the next version has arrived already; in an earlier run, if its tag can prove it.</summary>
    public bool HasArrived(ABundleSources file) =>
        File.Exists(PathOf(Next, file.AssetName)) && (file.IsProof || fetched.Contains(file))
        && file.Fits(File.ReadAllBytes(PathOf(Next, file.AssetName)));

    /// <summary>Drops what has arrived of the next version, unless that is whole and only waits for its place.</summary>
    public void Forget()
    {
        if (!File.Exists(PathOf(Next, List)))
            Delete(Next);
    }

    /// <summary>Takes a file of the next version.</summary>
    public void Keep(ABundleSources file, ReadOnlySpan<byte> bytes)
    {
        Write(file.AssetName, bytes);
        fetched.Add(file);
    }

    /// <summary>
    /// Replaces the present version by the next one: these files and no others. Those that haven't arrived are the same as now.
    /// </summary>
    /// <exception cref="InvalidDataException">A file is missing or isn't what was listed.</exception>
    public void Replace(IReadOnlyCollection<ABundleSources> files)
    {
        foreach (var file in files.Where(f => !HasArrived(f)))
        {
            var bytes = Has(file.AssetName) ? File.ReadAllBytes(PathOf(present, file.AssetName)) : [];
            if (!file.Fits(bytes))
                throw new InvalidDataException($"{file.AssetName} isn't what was listed");
            Write(file.AssetName, bytes);
        }

        var wanted = files.Select(f => PathOf(Next, f.AssetName)).ToHashSet();
        foreach (var left in Directory.GetFiles(Next, "*", SearchOption.AllDirectories)
            .Where(f => !wanted.Contains(f.Replace('\\', '/'))))
            File.Delete(left);

        // The list appears all at once: from then on the next version counts.
        var list = System.Text.Encoding.UTF8.GetBytes(string.Concat(files));
        Write(List + ".new", list);
        File.Move(PathOf(Next, List + ".new"), PathOf(Next, List), overwrite: true);
        Settle();
    }

    private void Write(string name, ReadOnlySpan<byte> bytes)
    {
        var path = PathOf(Next, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = File.Create(path);
        file.Write(bytes);
        file.Flush(flushToDisk: true);
    }

    private static string PathOf(string folder, string name) => folder + "/" + name;

    private static void Delete(string folder)
    {
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
    }
}
