using PB_Datas;

namespace Harbour.Game;

/// <summary>One of the things on a tray, who of the team it suits best, and what it does for them.</summary>
/// <param name="Piece">The thing.</param>
/// <param name="Hero">Who would wear it.</param>
/// <param name="Gain">In one short line.</param>
/// <param name="Before">What they take off for it, and what that did.</param>
/// <param name="Old">That thing; null where it did nothing special.</param>
/// <param name="IsWorn">They can wear it at once, and have nothing better there.</param>
public sealed record GearOption(ItemData Piece, HeroData Hero, string Gain, string Before, ItemData? Old, bool IsWorn);

/// <summary>Trays of gear, from which the player takes one piece. Those that are left for later lie in the bag.</summary>
public static class GearChoice
{
    private const long Trays = 111009, PerFamily = 1000;

    /// <summary>The tray from which nothing was taken yet; null when there is none.</summary>
    public static long? Waiting => playerData.GetInstance().baginfo.itemlist.Find(static stack => stack.Count > 0 && IsTray(stack.Id))?.Id;

    internal static bool IsChosen(ItemNodeState piece) => GearDeeds.IsChosen(piece);

    public static bool IsTray(long thing) => thing / PerFamily == Trays;

    /// <summary>What lies there.</summary>
    internal static IEnumerable<ItemData> PiecesOf(long tray) =>
        Tables.Row<ItemGiftsNode>(tray) is { } row ? Enumerable.Range(0, row.item_random.GetLength(0)).Select(i => new ItemData(row.item_random[i, 0])) : [];

    /// <summary>The level whose first victory brings a tray.</summary>
    internal static SceneNode? LevelOf(long tray) => QvDataNodeTable<SceneNode>.GetSingleton().DataNodeList?.Values
        .FirstOrDefault(level => level.first_prize != 0 && DatasManager.Instance.GetData<LootData>(level.first_prize)?.show.Exists(thing => thing.value is [var id, ..] && id == tray) == true);

    /// <param name="tray">Where the pieces lie.</param>
    /// <param name="worn">Where all of them are the player's: the one that they want to wear themselves. Friends get the others.</param>
    public static List<GearOption> Look(long tray, long worn = 0)
    {
        var options = new List<GearOption>();
        foreach (var piece in PiecesOf(tray).OrderBy(piece => piece.Id != worn))
        {
            var (place, taken) = (piece.Node.place, worn != 0 ? options.Where(other => other.Piece.Node.place == piece.Node.place).Select(static other => other.Hero).ToArray() : []);
            if (WearerOf(piece, taken) is not { } hero)
                continue;
            var old = OldOf(hero, place);
            var before = old == null ? "" : $"[F0C878]{string.Format(TI18N.GetLang("GearChoiceInstead"), old.Name)}[-]  {GearDeeds.Describe(old.Node)}";
            options.Add(new GearOption(piece, hero, GearDeeds.Describe(piece.Node), before, old, !taken.Contains(hero) && CanWear(hero, piece.Node)));
        }

        return options;
    }

    /// <summary>What they wear there: one sees it go. Nobody misses plain things, and a sword stays in hand, whatever hangs at the hip.</summary>
    private static ItemData? OldOf(HeroData hero, int place) =>
        hero.equipSite.GetValueOrDefault(place) is { EquipId: > 0 and var id } && new ItemData(id) is var old && IsChosen(old.Node) ? old : null;

    /// <summary>The hero whom one plays, in whose hands it does something; who can't wear it yet, or has something better there, leaves it to whoever has the poorest.</summary>
    private static HeroData? WearerOf(ItemData piece, HeroData[] taken) => GearFinds.Team
        .OrderBy(taken.Contains).ThenBy(hero => hero.lvl < piece.Node.props_lv).ThenBy(hero => LevelOfWorn(hero, piece.Node.place) >= piece.Node.props_lv)
        .ThenBy(static hero => hero != GearFinds.Team.First()).ThenBy(hero => LevelOfWorn(hero, piece.Node.place)).FirstOrDefault();

    private static bool CanWear(HeroData hero, ItemNodeState piece) => hero.lvl >= piece.props_lv && LevelOfWorn(hero, piece.place) <= piece.props_lv;

    private static int LevelOfWorn(HeroData hero, int place) =>
        hero.equipSite.GetValueOrDefault(place) is { EquipId: > 0 and var worn } ? new ItemData(worn).Node.props_lv : 0;
}
