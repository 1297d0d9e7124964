namespace Harbour.Server;

/// <summary>A player's rune pages. One copy of a rune serves on all pages; the bag holds those that none uses.</summary>
internal sealed class RuneBook : ISaved
{
    private const int FirstPage = 1;

    public static string Name => "runes";

    /// <summary>The pages that are open, by their number.</summary>
    public SortedDictionary<int, RunePage> Pages { get; set; } = new() { [FirstPage] = new RunePage() };

    /// <summary>The page on the screen.</summary>
    public int Current { get; set; } = FirstPage;

    /// <summary>So many sites are open because the player paid for them.</summary>
    public int SitesBought { get; set; }

    /// <summary>Which page a hero uses, by the hero's number. The others use the first.</summary>
    public Dictionary<int, int> Readers { get; set; } = [];

    public int PageOf(int hero) => Readers.GetValueOrDefault(hero, FirstPage);

    /// <summary>How many copies are in use: as many as the page needs that has most of them.</summary>
    public int Used(int rune) => Pages.Values.Max(page => page.Count(rune));
}

/// <summary>A page of runes.</summary>
internal sealed class RunePage
{
    /// <summary>As the player calls it; empty for none of their own.</summary>
    public string Name { get; set; } = "";

    /// <summary>Runes by the number of their site.</summary>
    public SortedDictionary<int, int> Sites { get; set; } = [];

    public int Count(int rune) => Sites.Values.Count(mounted => mounted == rune);
}

/// <param name="Cprice">Prices by money.</param>
/// <param name="Sprice">The dust that remains of it.</param>
internal sealed record Rune(int Colour, int PropsLv, int Sprice, int[]? Cprice)
{
    public static Rune Of(Tables tables, int id) => tables.Row<Rune>("rune", id);
}
