using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Knows which buttons carry a red point: those that the server names by check ids, and those that the game finds out by
/// itself. A check id is main * 1000000 + group * 10000 + item * 100.
/// </summary>
[PerAccount]
public sealed partial class RedPointManager : Singleton<RedPointManager>
{
    public const int ValueLayer1 = 1000000;
    public const int ValueLayer2 = 10000;
    public const int ValueLayer3 = 100;

    private OrderedDictionary<int, int> localRedPointData = [];

    /// <summary>The server's word on a check id has changed.</summary>
    public event Action<int>? RefreshRedPointEvent;

    public event Action<long>? RefreshHeroRedPointEvent;

    /// <summary>The server's flags by check id; above 0 is shown.</summary>
    public OrderedDictionary<int, int> MainRedPointList { get; } = [];

    public OrderedDictionary<long, int> HeroRedPointList { get; } = [];

    /// <summary>The table's check ids with their first state.</summary>
    public OrderedDictionary<int, int> LocalRedPointData =>
        localRedPointData.Count > 0 ? localRedPointData : localRedPointData = GetLocalRedPointData();

    public static EnumRedPointLayer GetRedPointLayer(int id) =>
        id % ValueLayer1 == 0 ? EnumRedPointLayer.Layer1
        : id % ValueLayer2 == 0 ? EnumRedPointLayer.Layer2
        : id % ValueLayer3 == 0 ? EnumRedPointLayer.Layer3
        : EnumRedPointLayer.None;

    public static bool IsCurrentRedPointID(int id, EnumMainRedPoint eRPoint) => (int)eRPoint == id / ValueLayer1;

    /// <summary>
    /// The entries of one layer: all main ones for the town, the groups of a main entry, or the items of a group.
    /// </summary>
    public static OrderedDictionary<int, int> GetLayerData(EnumMainRedPoint eRPoint, EnumRedPointLayer layer,
        OrderedDictionary<int, int>? data, int upRPointID)
    {
        var found = new OrderedDictionary<int, int>();
        foreach (var (id, value) in data ?? [])
        {
            if (GetRedPointLayer(id) == layer && IsIn(id))
                found.Add(id, value);
        }

        return found;

        bool IsIn(int id) => layer switch
        {
            EnumRedPointLayer.Layer1 => eRPoint == EnumMainRedPoint.RD_City,
            EnumRedPointLayer.Layer2 => IsCurrentRedPointID(id, eRPoint),
            EnumRedPointLayer.Layer3 =>
                upRPointID != -1 && IsCurrentRedPointID(id, eRPoint) && id / ValueLayer2 == upRPointID / ValueLayer2,
            _ => false,
        };
    }

    public void RefreshRedPointData(int id, int isShow) => MainRedPointList[id] = isShow;

    public bool IsShowRedPoint(int id) => MainRedPointList.GetValueOrDefault(id) > 0;

    /// <summary>Tells the open panels that a flag has changed.</summary>
    public void DoRefreshRedPoint(int checkID) => RefreshRedPointEvent?.Invoke(checkID);

    public void RefreshHeroRedPointData(long heroID, int isShow) => HeroRedPointList[heroID] = isShow;

    public bool IsShowHeroRedPoint(long id) => HeroRedPointList.GetValueOrDefault(id) > 0;

    public void DoRefreshHeroDataRedPoint(long heroID) => RefreshHeroRedPointEvent?.Invoke(heroID);

    public OrderedDictionary<int, int> GetLocalRedPointData()
    {
        var rows = new OrderedDictionary<int, int>();
        foreach (var row in Tables.Rows<RedPointNode>())
            rows[row.id] = row.state;
        return rows;
    }
}
