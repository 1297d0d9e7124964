/*
 * Writes what RedPointManager's tables hold onto the RedPoint objects that a panel hands in. The
 * InitLocal methods come first: they give a point its kind and layer, and SetServerRedPointData
 * passes over points that lack either. SetSingleRedPointData needs only a check id and derives the
 * rest from it, while hero dots are matched by hero id.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Brings the red points of a panel in line with what is known.</summary>
public sealed class RedPointControl : Singleton<RedPointControl>
{
    private const int Nobody = -1;

    /// <summary>
    /// Gives a panel's red points their first state. In town they carry their ids already; elsewhere they get those of the layer,
    /// in the order of the table.
    /// </summary>
    public void InitLocalRedPointData(List<RedPoint>? rList, EnumMainRedPoint eRPoint, EnumRedPointLayer layer, int upRPointID)
    {
        if (rList is null || Select(eRPoint, layer, upRPointID) is not { Count: > 0 } rows)
            return;
        if (IsTown(eRPoint, layer))
        {
            foreach (var point in rList.Where(static p => p != null))
                InitInTown(point, rows);
            return;
        }

        // Pairs by position and stops at the shorter side: with five points and three rows, the
        // last two points stay as they were. All start hidden, whatever their row says.
        foreach (var (point, id) in rList.Zip(rows.Keys))
        {
            // An empty slot ends the handing out, so later points get no id; in town such slots
            // are merely skipped.
            if (point == null)
                return;
            point.Init(eRPoint, layer, id, false);
        }
    }

    public void InitLocalSingleRedPointData(RedPoint? rPoint, EnumMainRedPoint eRPoint, EnumRedPointLayer layer, int upRPointID)
    {
        if (rPoint == null || Select(eRPoint, layer, upRPointID) is not { Count: > 0 } rows)
            return;
        if (IsTown(eRPoint, layer))
            InitInTown(rPoint, rows);
        else
            rPoint.Init(eRPoint, layer, rows.Keys.First(), false);
    }

    /// <summary>Shows what the server says.</summary>
    public void SetServerRedPointData(List<RedPoint>? rList)
    {
        foreach (var point in rList ?? [])
        {
            if (point != null && point.RPointEnum != EnumMainRedPoint.None && point.LayerEnum != EnumRedPointLayer.None)
                point.IsShow = RedPointManager.Instance.IsShowRedPoint(point.CheckID);
        }
    }

    public void SetSingleServerRedPointData(List<RedPoint>? rList, int id) => SetServerRedPointData(rList);

    /// <summary>Shows what the server says about a red point that knows its id and nothing else.</summary>
    public void SetSingleRedPointData(RedPoint? rPoint)
    {
        if (rPoint == null || rPoint.CheckID == Nobody)
            return;
        var manager = RedPointManager.Instance;
        var layer = RedPointManager.GetRedPointLayer(rPoint.CheckID);
        // Ids of the first layer are all filed under RD_City. A deeper id names its main entry by
        // the quotient: 11 gives RD_HERO.
        var main = layer == EnumRedPointLayer.Layer1 ? EnumMainRedPoint.RD_City
            : (EnumMainRedPoint)(rPoint.CheckID / RedPointManager.ValueLayer1);
        // An id that the table lacks leaves the point untouched, neither hidden nor given a kind.
        if (RedPointManager.GetLayerData(main, layer, manager.MainRedPointList, Nobody).TryGetValue(rPoint.CheckID, out var flag))
            rPoint.Init(main, layer, rPoint.CheckID, flag != 0);
    }

    public void SetHeroRedPointData(RedPoint? rPoint, long id)
    {
        // A dot that now belongs to another hero, or a hero without an entry, keeps its present
        // state.
        if (rPoint != null && rPoint.HeroID == id && RedPointManager.Instance.HeroRedPointList.ContainsKey(id))
            rPoint.IsShow = RedPointManager.Instance.IsShowHeroRedPoint(id);
    }

    public RedPoint? GetRedPointObj(List<RedPoint>? rList, int id) => rList?.Find(p => p != null && p.CheckID == id);

    private static bool IsTown(EnumMainRedPoint eRPoint, EnumRedPointLayer layer) =>
        eRPoint == EnumMainRedPoint.RD_City && layer == EnumRedPointLayer.Layer1;

    private static void InitInTown(RedPoint point, OrderedDictionary<int, int> rows)
    {
        // The point's own id picks the row, so order in the list doesn't matter, and a state other
        // than 0 shows it at once.
        if (rows.TryGetValue(point.CheckID, out var state))
            point.Init(EnumMainRedPoint.RD_City, EnumRedPointLayer.Layer1, point.CheckID, state != 0);
    }

    private static OrderedDictionary<int, int>? Select(EnumMainRedPoint eRPoint, EnumRedPointLayer layer, int upRPointID) =>
        eRPoint == EnumMainRedPoint.None ? null
        : RedPointManager.GetLayerData(eRPoint, layer, RedPointManager.Instance.LocalRedPointData, upRPointID);
}
