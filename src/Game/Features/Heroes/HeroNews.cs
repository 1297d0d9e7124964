using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Which heroes can grow right now, or be called. The same answers light the way to the heroes, their cards, and the tabs of
/// their pages. Of those who are here only the team's count, and everybody's stars.
/// </summary>
public static class HeroNews
{
    public const int StarFunction = 50, GradeFunction = 51;

    private static playerData Player => playerData.GetInstance();

    /// <summary>So many times the price of a star, and gold lies about.</summary>
    public const int FullPurse = 10;

    /// <summary>Notes who has news. Returns whether anybody has.</summary>
    public static bool Look()
    {
        foreach (var row in DatasManager.Instance.GetDatas<HeroPbData>() ?? [])
            RedPointManager.Instance.CheckSysRPointShow(EnumRedPoint.RD_HERO, null, (int)row.ID, HasNews(row), null);
        return RedPointManager.Instance.JudgeSysIsExistInDic(EnumRedPoint.RD_HERO);
    }

    /// <summary>What shines on the pages of a hero who is here: what also lights the card.</summary>
    public static (bool Level, bool Star, bool Grade) Of(HeroData hero)
    {
        var fights = Global.minifightHero.Contains((int)hero.id) || Global.fightHero.Contains((int)hero.id);
        return (fights && CanLevelUp(hero), CanGainStar(hero), fights && CanRiseInGrade(hero));
    }

    /// <summary>What heroes can be given: gathered experience, and what the flasks of the bag hold.</summary>
    public static long Experience => Player.selfData.expPool
        + GoodsDataOperation.Instance.GetItemListByItmeType(ItemType.ExpProp)
            .Sum(static flask => (long)flask.Node.exp_gain * flask.Count);

    private static bool CanLevelUp(HeroData hero) => hero.lvl < Player.selfData.level
        && Tables.Row<HeroUpGradeNode>(hero.lvl) is { } level && Experience >= level.exp;

    /// <param name="purse">How many times its price the player has to have.</param>
    public static bool CanGainStar(HeroData hero, int purse = 1) =>
        CityWays.IsOpen(StarFunction) && hero.star < GameLibrary.HeroStar && hero.node is { } row
        && Tables.Row<UpgradeRarityConsumeNode>(row.rarity) is { stone_num_star: { } stones, gold_num_star: { } gold }
        && Player.baginfo.gold >= purse * (long)gold.ElementAtOrDefault(hero.star)
        && Player.GetItemCountById(row.soulGem) >= stones.ElementAtOrDefault(hero.star);

    private static bool CanRiseInGrade(HeroData hero) => PriceOfGrade(hero, hero.grade, hero.lvl) <= Player.baginfo.gold;

    /// <summary>The gold for a hero's grade after this one; null while a level or a material is missing for it.</summary>
    /// <param name="spoken">Materials that others of the team will have used by then. Theirs come to it.</param>
    internal static long? PriceOfGrade(HeroData hero, int from, int level, Dictionary<long, int>? spoken = null)
    {
        if (!CityWays.IsOpen(GradeFunction) || playerData.GetHeroAttriNode(hero.id, from) is not { next_grade: > 0 } grade
            || Tables.Row<HeroAttrNode>(grade.next_grade) is not { } next || level < next.break_lv)
            return null;
        for (var i = 0; i < (next.material?.GetLength(0) ?? 0); i++)
        {
            if (Player.GetItemCountById(next.material![i, 0]) - (spoken?.GetValueOrDefault(next.material[i, 0]) ?? 0) < next.material[i, 1])
                return null;
        }

        for (var i = 0; spoken != null && i < (next.material?.GetLength(0) ?? 0); i++)
            spoken[next.material![i, 0]] = spoken.GetValueOrDefault(next.material[i, 0]) + (int)next.material[i, 1];
        return next.break_gold;
    }

    /// <summary>What shines on their card.</summary>
    private static bool HasNews(HeroPbData row) => Player.GetHeroDataByID(row.ID) is { } hero
        ? Of(hero) is not (false, false, false)
        : CanBeCalled(row);

    /// <summary>The rarest hero who isn't here yet, and for whom there are tokens enough.</summary>
    public static HeroPbData? Callable => (DatasManager.Instance.GetDatas<HeroPbData>() ?? [])
        .Where(static row => Player.GetHeroDataByID(row.ID) is null && CanBeCalled(row))
        .MaxBy(static row => row.rarity);

    /// <summary>Somebody can come, or gain a star: that is the player's to decide. Levels, grades and gear the team takes by itself (<see cref="NextStep.TakeAll"/>).</summary>
    internal static bool AsksPlayer => Callable != null || Player.herodataList.Exists(static hero => CanGainStar(hero));

    private static bool CanBeCalled(HeroPbData row) =>
        row.released == 1 && Tables.Row<UpgradeRarityConsumeNode>(row.rarity) is { call_stone_num: > 0 and var needed }
            && Player.GetItemCountById(row.soulGem) >= needed;
}
