namespace Harbour.Server;

/// <summary>A thing by its row, whichever of the item tables it stands in.</summary>
/// <param name="Types">Its kind, as the game numbers them.</param>
/// <param name="Piles">The most that a player can have; 0 sets no limit.</param>
/// <param name="TargetId">What its fragments become.</param>
/// <param name="ItemFixed">What a chest always holds: things and counts.</param>
/// <param name="ItemRandom">One of these is in the chest too: thing, count, weight.</param>
/// <param name="Item">A parcel holds <paramref name="ExtractionQuantity"/> different ones of these: thing, count, weight.</param>
internal sealed record Goods(
    int Types, int Sprice, int Piles, int[]? Cprice, int ExpGain, int PowerAdd, int TargetId, int SyntheticQuantity, int SkinId,
    long[][]? ItemFixed, long[][]? ItemRandom, long[][]? Item, int ExtractionQuantity)
{
    public const int MaterialPiece = 3;
    public const int Broth = 5;
    public const int Rune = 8;
    public const int Drink = 9;
    public const int Chest = 11;
    public const int Horn = 13;
    public const int LogPage = 17;
    public const int Outfit = 18;
    public const int Fragment = 29;

    /// <summary>In the order of the game: of two rows with one id the first holds.</summary>
    private static readonly string[] Places =
    [
        "item_gifts", "item", "item_petPassivity", "material", "enchant_material", "item_debris", "equipment", "rune",
        "skin_card", "gift", "enchant", "drawing",
    ];

    /// <summary>All that may be in it.</summary>
    public IEnumerable<long[]> Possible => [.. ItemFixed ?? [], .. ItemRandom ?? [], .. Item ?? []];

    /// <summary>The thing, or a refusal: there is none with that number.</summary>
    public static Goods Of(Tables tables, int thing) => Find(tables, thing) ?? throw new Refusal("not_found");

    public static Goods? Find(Tables tables, int thing) =>
        Places.Select(place => tables.Rows<Goods>(place).GetValueOrDefault(thing)).FirstOrDefault(static goods => goods != null);

    /// <summary>Opens one, and says what was in it.</summary>
    public IEnumerable<long[]> Open(Random chance)
    {
        foreach (var thing in ItemFixed ?? [])
            yield return thing;
        foreach (var thing in Draw(ItemRandom, 1, chance).Concat(Draw(Item, ExtractionQuantity, chance)))
            yield return thing;
    }

    /// <summary>Draws different entries, each as likely as its weight says.</summary>
    private static IEnumerable<long[]> Draw(long[][]? entries, int count, Random chance)
    {
        var left = (entries ?? []).ToList();
        for (; count > 0 && left.Count > 0; count--)
        {
            var ticket = chance.NextInt64(Math.Max(1, left.Sum(static entry => entry[2])));
            var at = left.FindIndex(entry => (ticket -= entry[2]) < 0);
            yield return left[Math.Max(at, 0)];
            left.RemoveAt(Math.Max(at, 0));
        }
    }
}
