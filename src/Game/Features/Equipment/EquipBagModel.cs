using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Pieces of equipment: one that a hero wears, or all of a kind that nobody does.</summary>
public sealed class EquipBagItemData(long id) : ItemData(id)
{
    /// <summary>Who wears it; 0 for nobody.</summary>
    public long heroId;

    public EquipBagItemData()
        : this(0)
    {
    }
}

/// <summary>The player's equipment, as the server last listed it.</summary>
[PerAccount]
public sealed class EquipBagModel : Singleton<EquipBagModel>
{
    private const int FirstName = 101918;
    private const int NamedSites = 8;

    public List<EquipBagItemData> bagItems = [];

    /// <summary>The name of a position.</summary>
    public string GetInfo(int index) => index is >= 1 and <= NamedSites ? TI18N.GetLang(FirstName + index) : "";

    /// <summary>How many pieces nobody wears; with any hero, how many there are in all.</summary>
    public int GetCountById(long id, long hero) =>
        (Unworn(id)?.Count ?? 0) + (hero == 0 ? 0 : bagItems.Count(item => item.Id == id && item.heroId != 0));

    /// <summary>One piece is gone: what a hero wore, or with 0 one that nobody did.</summary>
    public void RemoveEquip(long id, int hero)
    {
        if (hero == 0 && Unworn(id) is { Count: > 1 } pieces)
            pieces.Count--;
        else if (bagItems.Find(item => item.Id == id && item.heroId == hero) is { } piece)
            bagItems.Remove(piece);
    }

    /// <summary>
    /// Takes over what the server lists: an entry for each hero who wears such a piece, then one for all the others.
    /// </summary>
    internal static List<EquipBagItemData> Read(object? list, bool isCountOfAll) =>
        [.. (list as Array ?? Array.Empty<object>()).OfType<JsonMap>().SelectMany(told => Pieces(told, isCountOfAll))];

    private static IEnumerable<EquipBagItemData> Pieces(JsonMap told, bool isCountOfAll)
    {
        var id = AscertainUtil.TryGetLong(told, "id", 0);
        var wearers = AscertainUtil.TryGetIntArr(told, "hero", null) ?? [];
        foreach (var hero in wearers)
            yield return Piece(id, 1, hero);
        var rest = AscertainUtil.TryGetInt(told, "cnt", 0) - (isCountOfAll ? wearers.Length : 0);
        if (rest > 0)
            yield return Piece(id, rest, 0);
    }

    private static EquipBagItemData Piece(long id, int count, long hero)
    {
        var piece = new EquipBagItemData(id) { Count = count, heroId = hero };
        piece.Describe = Instance.GetInfo(piece.Node.place);
        return piece;
    }

    private EquipBagItemData? Unworn(long id) => bagItems.Find(item => item.Id == id && item.heroId == 0);
}
