using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Pieces of equipment: one that a hero wears, or all of a kind that nobody does.</summary>
public sealed partial class EquipBagItemData(long id) : ItemData(id)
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
public sealed partial class EquipBagModel : Singleton<EquipBagModel>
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

    private EquipBagItemData? Unworn(long id) => bagItems.Find(item => item.Id == id && item.heroId == 0);
}
