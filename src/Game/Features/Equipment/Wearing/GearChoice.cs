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

    /// <summary>Heroes recover a fifth of it each second; the text tells of ten seconds.</summary>
    private const int Fifths = 2;

    /// <summary>What a piece may do besides, the text that tells it, and whose trade makes most of it.</summary>
    private static readonly (AttrType Does, string Text, HeroDescribe[] Best)[] Gains =
    [
        (AttrType.critical_rate, "GearChoiceCritical", [HeroDescribe.Striker, HeroDescribe.Assassin, HeroDescribe.Mage]),
        (AttrType.physical_sucking_rate, "GearChoiceDrain", [HeroDescribe.Warrior, HeroDescribe.Assassin, HeroDescribe.Auxiliary]),
        (AttrType.skill_hurt, "GearChoiceSkill", [HeroDescribe.Mage, HeroDescribe.Striker, HeroDescribe.Warrior]),
        (AttrType.dodge_rate, "GearChoiceDodge", [HeroDescribe.Assassin, HeroDescribe.Auxiliary, HeroDescribe.Striker]),
        (AttrType.physical_rebound, "GearChoiceRebound", [HeroDescribe.Tank, HeroDescribe.Warrior]),
        (AttrType.movement_speedadd, "GearChoiceFast", [HeroDescribe.Warrior, HeroDescribe.Tank, HeroDescribe.Assassin]),
        (AttrType.reduce_cd, "GearChoiceReady", [HeroDescribe.Mage, HeroDescribe.Auxiliary, HeroDescribe.Striker]),
        (AttrType.hp_regain, "GearChoiceMend", [HeroDescribe.Tank, HeroDescribe.Warrior]),
        (AttrType.speed_addition, "GearChoiceTempo", [HeroDescribe.Assassin, HeroDescribe.Striker, HeroDescribe.Warrior]),
        (AttrType.hp, "GearChoiceHealth", [HeroDescribe.Tank, HeroDescribe.Warrior]),
    ];

    /// <summary>The tray from which nothing was taken yet; null when there is none.</summary>
    public static long? Waiting => playerData.GetInstance().baginfo.itemlist.Find(static stack => stack.Count > 0 && IsTray(stack.Id))?.Id;

    /// <summary>Only what lay on a tray fits everybody.</summary>
    internal static bool IsChosen(ItemNodeState piece) => piece.profession_limit is [0];

    public static bool IsTray(long thing) => thing / PerFamily == Trays;

    public static List<GearOption> Look(long tray)
    {
        var options = new List<GearOption>();
        if (QvDataNodeTable<ItemGiftsNode>.GetSingleton().FindDataByType(tray) is not { } row)
            return options;
        for (var i = 0; i < row.item_random.GetLength(0); i++)
        {
            var piece = new ItemData(row.item_random[i, 0]);
            var (does, text, best) = GainOf(piece);
            if (WearerOf(piece, best, options) is { } hero)
                options.Add(new GearOption(piece, hero, string.Format(TI18N.GetLang(text), hero.node?.name(), AmountOf(piece, does)), TellBefore(hero, piece.Node.place)));
        }

        return options;
    }

    private static (AttrType Does, string Text, HeroDescribe[] Best) GainOf(ItemData piece) => Gains.First(gain => ValueOf(piece, gain.Does) > 0);

    private static string AmountOf(ItemData piece, AttrType does)
    {
        var value = ValueOf(piece, does) * (does == AttrType.hp_regain ? Fifths : 1);
        return does == AttrType.hp ? FerrowUtil.Amount((long)value) : $"{MathF.Round(value * 100)}";
    }

    private static string TellBefore(HeroData hero, int place)
    {
        if (hero.equipSite.GetValueOrDefault(place) is not { EquipId: > 0 and var id } || new ItemData(id) is not { } worn || !IsChosen(worn.Node))
            return "";
        var (does, text, _) = GainOf(worn);
        return string.Format(TI18N.GetLang("GearChoiceInstead"), string.Format(TI18N.GetLang(text + "Before"), AmountOf(worn, does)));
    }

    private static float ValueOf(ItemData piece, AttrType type) => piece.Node.propertylist?.ElementAtOrDefault((int)type) ?? 0;

    /// <summary>Whoever can wear it and has nothing as good there, if possible somebody else for each piece; of these, whose trade makes most of it, then who has the poorest.</summary>
    private static HeroData? WearerOf(ItemData piece, HeroDescribe[] best, List<GearOption> others) => GearFinds.Team
        .OrderBy(hero => hero.lvl < piece.Node.props_lv).ThenBy(hero => LevelOfWorn(hero, piece.Node.place) >= piece.Node.props_lv)
        .ThenBy(hero => others.Exists(other => other.Hero == hero))
        .ThenBy(hero => Array.FindIndex(best, trade => FormationUtil.HeroIsType(hero, trade)) is >= 0 and var at ? at : best.Length)
        .ThenBy(hero => LevelOfWorn(hero, piece.Node.place)).FirstOrDefault();

    internal static int LevelOfWorn(HeroData hero, int place) =>
        hero.equipSite.GetValueOrDefault(place) is { EquipId: > 0 and var worn } ? new ItemData(worn).Node.props_lv : 0;
}
