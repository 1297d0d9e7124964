namespace Harbour.Pack;

/// <summary>
/// One kind of thing that the pack holds: it names its items and makes one at a time. An item is made again only when a
/// file that it read, its recipe or the step's code changed. Items are made at the same time: a step keeps no state.
/// </summary>
public abstract class PackStep
{
    public abstract string Name { get; }

    /// <summary>Folders of this project whose code decides what the step makes. A change there makes everything anew.</summary>
    public virtual IReadOnlyList<string> Code => [Name];

    /// <summary>Raised when code outside of those folders changes what the step makes.</summary>
    public virtual int Version => 1;

    /// <summary>Steps whose results this one reads.</summary>
    public virtual IReadOnlyList<string> After => [];

    /// <summary>Called in every run, so it only looks at names, or into a short list.</summary>
    public abstract IEnumerable<PackItem> Items(PackSources sources);

    /// <summary>Makes one item. It reads and writes through the bench alone, which remembers what the item depends on.</summary>
    public abstract void Build(PackItem item, PackBench bench);
}

/// <summary>Something a step makes in one go. The name is its source file where it has just one.</summary>
/// <param name="Name">Unique in its step.</param>
/// <param name="Recipe">What else decides the result and stands in no file that the item reads.</param>
public sealed record PackItem(string Name, string Recipe = "");

/// <summary>A mistake in a source, at its file and line. Line 0 means the whole file.</summary>
public sealed class SourceException(string file, int line, string message) : Exception(WithoutPlace(message))
{
    public string File { get; } = file;

    public int Line { get; } = line;

    /// <summary>The JSON reader counts lines within a row, which would only confuse.</summary>
    private static string WithoutPlace(string message) =>
        message.IndexOf(" LineNumber: ", StringComparison.Ordinal) is > 0 and var end ? message[..end] : message;
}
