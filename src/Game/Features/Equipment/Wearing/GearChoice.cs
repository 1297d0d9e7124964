namespace Harbour.Game;

/// <summary>One of the things on a tray, who of the team it suits best, and what it does for them.</summary>
/// <param name="Piece">The thing.</param>
/// <param name="Hero">Who would wear it.</param>
/// <param name="Gain">In one short line.</param>
/// <param name="Before">What they lose by it: what the thing did that they have chosen before; else nothing.</param>
public sealed record GearOption(ItemData Piece, HeroData Hero, string Gain, string Before)
{
    /// <summary>They can wear it at once, and have nothing better there.</summary>
    public bool IsWorn => Hero.lvl >= Piece.Node.props_lv && GearChoice.LevelOfWorn(Hero, Piece.Node.place) <= Piece.Node.props_lv;
}

/// <summary>Trays of gear, from which the player takes one piece. Those that are left for later lie in the bag.</summary>
public static class GearChoice
{
    private const long Trays = 111009, PerFamily = 1000;

    /// <summary>Whose trade makes most of what a piece gives.</summary>
    private static readonly Dictionary<AttrType, HeroDescribe[]> BestFor = new()
    {
        [AttrType.critical_rate] = [HeroDescribe.Striker, HeroDescribe.Assassin, HeroDescribe.Mage],
        [AttrType.physical_sucking_rate] = [HeroDescribe.Warrior, HeroDescribe.Assassin, HeroDescribe.Auxiliary],
        [AttrType.skill_hurt] = [HeroDescribe.Mage, HeroDescribe.Striker, HeroDescribe.Warrior],
        [AttrType.dodge_rate] = [HeroDescribe.Assassin, HeroDescribe.Auxiliary, HeroDescribe.Striker],
        [AttrType.physical_rebound] = [HeroDescribe.Tank, HeroDescribe.Warrior],
        [AttrType.movement_speedadd] = [HeroDescribe.Warrior, HeroDescribe.Tank, HeroDescribe.Assassin],
        [AttrType.reduce_cd] = [HeroDescribe.Mage, HeroDescribe.Auxiliary, HeroDescribe.Striker],
        [AttrType.hp_regain] = [HeroDescribe.Tank, HeroDescribe.Warrior],
        [AttrType.speed_addition] = [HeroDescribe.Assassin, HeroDescribe.Striker, HeroDescribe.Warrior],
        [AttrType.hp] = [HeroDescribe.Tank, HeroDescribe.Warrior],
    };

    /// <summary>The tray from which nothing was taken yet; null when there is none.</summary>
    public static long? Waiting => playerData.GetInstance().baginfo.itemlist.Find(static stack => stack.Count > 0 && IsTray(stack.Id))?.Id;

    internal static bool IsChosen(ItemNodeState piece) => GearDeeds.IsChosen(piece);

    public static bool IsTray(long thing) => thing / PerFamily == Trays;

    public static List<GearOption> Look(long tray)
    {
        var options = new List<GearOption>();
        if (QvDataNodeTable<ItemGiftsNode>.GetSingleton().FindDataByType(tray) is not { } row)
            return options;
        for (var i = 0; i < row.item_random.GetLength(0); i++)
        {
            var piece = new ItemData(row.item_random[i, 0]);
            if (WearerOf(piece, BestFor[GearDeeds.KindOf(piece.Node)], options) is { } hero)
                options.Add(new GearOption(piece, hero, GearDeeds.Describe(piece.Node), TellBefore(hero, piece.Node.place)));
        }

        return options;
    }

    private static string TellBefore(HeroData hero, int place) =>
        hero.equipSite.GetValueOrDefault(place) is { EquipId: > 0 and var id } && new ItemData(id) is var worn && IsChosen(worn.Node)
            ? string.Format(TI18N.GetLang("GearChoiceInstead"), worn.Name) : "";

    /// <summary>
    /// Whoever can wear it and has nothing as good there; of these the hero whom one plays, in whose hands it does something. Then if possible somebody else for
    /// each piece, whose trade makes most of it, then who has the poorest.
    /// </summary>
    private static HeroData? WearerOf(ItemData piece, HeroDescribe[] best, List<GearOption> others) => GearFinds.Team
        .OrderBy(hero => hero.lvl < piece.Node.props_lv).ThenBy(hero => LevelOfWorn(hero, piece.Node.place) >= piece.Node.props_lv)
        .ThenBy(static hero => hero != GearFinds.Team.First())
        .ThenBy(hero => others.Exists(other => other.Hero == hero))
        .ThenBy(hero => Array.FindIndex(best, trade => FormationUtil.HeroIsType(hero, trade)) is >= 0 and var at ? at : best.Length)
        .ThenBy(hero => LevelOfWorn(hero, piece.Node.place)).FirstOrDefault();

    internal static int LevelOfWorn(HeroData hero, int place) =>
        hero.equipSite.GetValueOrDefault(place) is { EquipId: > 0 and var worn } ? new ItemData(worn).Node.props_lv : 0;
}
