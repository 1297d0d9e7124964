using System.Text;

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

    /// <summary>For which headings of which common books the item has asked.</summary>
    private readonly Dictionary<string, SortedSet<string>> asked = [];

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

    /// <summary>
    /// The lines of a file that have a word in them, and their numbers. Other lines may change without the item being made again.
    /// </summary>
    public IReadOnlyList<(int Number, string Text)> Lines(string file, string word)
    {
        Remember($"{PackShelf.LinesMark}{file}{PackShelf.Apart}{word}");
        return shelf.Lines(file, word);
    }

    /// <summary>
    /// A new book that goes on from what these descriptions say. The item is made again when something changes under a heading for
    /// which it has asked, not when anything in those files does.
    /// </summary>
    /// <param name="files">Files, or all of a folder: "units/kit/*.txt".</param>
    public DescriptionBook Book(params string[] files)
    {
        var name = string.Join(' ', files);
        if (!asked.TryGetValue(name, out var headings))
            asked.Add(name, headings = new SortedSet<string>(StringComparer.Ordinal));
        return new DescriptionBook(shelf.Book(name), heading => headings.Add(heading));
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

    /// <summary>The item is made: now it is known for which headings it asks.</summary>
    internal void Close()
    {
        foreach (var (book, headings) in asked)
            Remember(PackShelf.BookMark + string.Join(PackShelf.Apart, headings.Prepend(book)));
    }

    private void Remember(string input) => record.Inputs[input] = shelf.Answer(input);

    private static void Check(string path)
    {
        if (path.Split('/').Any(part => part is "" or "." or "..") || path.AsSpan().IndexOfAny("\\\t\n") >= 0)
            throw new InvalidOperationException($"\"{path}\" is no path for a resource");
    }
}
