namespace Harbour.Pack;

/// <summary>
/// The pictures, sounds, models and effects that rows may name: what the other steps made, and what an author's list says is
/// still to be made.
/// </summary>
internal sealed class NamedThings
{
    private const string Awaited = "tables/awaited.txt";

    private readonly PackBench bench;
    private readonly HashSet<string> pictures;
    private readonly Dictionary<string, int> awaited = [];
    private readonly HashSet<string> missed = [];

    public NamedThings(PackBench bench)
    {
        this.bench = bench;
        pictures = bench.Result(NameStep.PictureNames) is { } names ? [.. PackSources.TextOf(names).Split('\n')] : [];
        foreach (var (_, line, body) in bench.Exists(Awaited) ? TableList.Entries(bench.Text(Awaited)) : [])
        {
            foreach (var name in TableList.Numbers(body))
                awaited.TryAdd(name, line);
        }
    }

    /// <summary>What a row names and nobody has made or promised; null when all is well.</summary>
    public string? Missing(TableColumn column, string name)
    {
        var isPicture = column.LeadsTo == TableColumn.Pictures;
        string[] places = isPicture ? [name] : column.LeadsTo.Replace("*", name).Split('|');
        if (isPicture ? pictures.Contains(name) : places.Any(bench.HasResult))
            return null;
        missed.Add(places[0]);
        return awaited.ContainsKey(places[0]) ? null : places[0];
    }

    /// <summary>Names the promises that were kept, or that no row waits for any more.</summary>
    public void CheckAwaited()
    {
        foreach (var (thing, line) in awaited.Where(a => !missed.Contains(a.Key)))
            bench.Mistake(Awaited, line, $"Nothing waits for \"{thing}\" any more: strike it out");
    }
}
