using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A named set of gear.</summary>
public sealed class EquipPreinstallItem
{
    private const int Places = 6;

    /// <summary>From 1.</summary>
    public int index;
    public int level;
    public string name = "";

    /// <summary>The hero for whom it is; 0 for none.</summary>
    public long heroID;

    /// <summary>What belongs to it, by place from 1.</summary>
    public OrderedDictionary<int, EquipData> equipSite = [];

    public EquipPreinstallItem()
    {
        for (var site = 1; site <= Places; site++)
            equipSite.Add(site, new EquipData { Site = site });
    }
}

/// <summary>The player's named sets of gear, as the server last told.</summary>
[PerAccount]
public sealed class EquipPreinstallModel : Singleton<EquipPreinstallModel>
{
    /// <summary>The gear below has been told since the view was opened.</summary>
    public bool isAreadyRequest;

    /// <summary>In the order of their index.</summary>
    public List<EquipPreinstallItem> equipPreinstallList = [];

    /// <summary>What can be put into a set.</summary>
    public List<EquipBagItemData> bagItems = [];

    /// <summary>A piece comes back from a set: to the hero who lent it, or to all the others of its kind.</summary>
    internal void Return(long piece, long hero, EquipPreinstallItem preset)
    {
        if (hero == preset.heroID)
        {
            if (Free(piece) is { } free)
                free.Count++;
            else
                bagItems.Add(new EquipBagItemData(piece) { Count = 1 });
        }
        else if (hero > 0)
        {
            bagItems.Add(new EquipBagItemData(piece) { Count = 1, heroId = hero });
        }
    }

    /// <summary>A piece goes into a set, from a hero or from those that nobody wears.</summary>
    internal void Take(long piece, long hero)
    {
        if (hero < 1 && Free(piece) is { Count: > 1 } free)
            free.Count--;
        else if (bagItems.Find(item => item.Id == piece && item.heroId == Math.Max(0, hero)) is { } taken)
            bagItems.Remove(taken);
    }

    private EquipBagItemData? Free(long piece) => bagItems.Find(item => item.Id == piece && item.heroId == 0);
}
