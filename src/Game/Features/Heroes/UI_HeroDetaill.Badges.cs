using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// Whether a hero can grow right now.
public sealed partial class UI_HeroDetaill
{
    private const int StarFunction = 50;
    private const int GradeFunction = 51;

    /// <summary>The badges lie over the tabs: level, stars, grade.</summary>
    private SceneObject redObj;
    private SceneObject[] redArr = [];

    /// <summary>Shows on the tabs what the hero can gain.</summary>
    public void ShowRedPoint()
    {
        var own = Global.selectHero is { isHas: true } selected ? Player.GetHeroDataByID(selected.id) : null;
        redObj.Active = own != null;
        if (own == null)
            return;
        bool level = CanLevelUp(own), grade = CanRiseInGrade(own);
        redArr[0].Active = level;
        redArr[1].Active = FunctionLevel(StarFunction) <= Player.selfData.level && CanGainStar(own);
        redArr[2].Active = grade;
        if (!level && !grade)
            RedPointManager.Instance.CheckSysRPointShow(EnumRedPoint.RD_HERO, null, (int)own.id, false, FreshBadges);
    }

    /// <summary>Takes the other heroes off the list of those who can grow if they no longer can.</summary>
    public void FreshHerosRPoint()
    {
        foreach (var id in (RedPointManager.Instance.GetChildObjListByKey(EnumRedPoint.RD_HERO) ?? []).Distinct().ToArray())
        {
            if (id == hd?.id)
                continue;
            if (Player.GetHeroDataByID(id) is not { } hero)
                GameDebug.LogError("获取英雄失败！！！" + id, DebugLevel.None);
            else if (!CanLevelUp(hero) && !CanGainStar(hero) && !HasBetterGear(hero))
                RedPointManager.Instance.CheckSysRPointShow(EnumRedPoint.RD_HERO, null, id, false, null);
        }

        FreshBadges();
    }

    private static void FreshBadges() => RedPointManager.Instance.FreshPerObjRPointState(EnumRedPoint.RD_HERO);

    private static int FunctionLevel(int function) =>
        QvDataNodeTable<UnLockFunctionNode>.GetSingleton().FindDataByType(function)?.condition_parameter ?? 0;

    /// <summary>The experience is there, or lies in the bag.</summary>
    private static bool CanLevelUp(HeroData hero)
    {
        if (hero.lvl >= Player.selfData.level || QvDataNodeTable<HeroUpGradeNode>.GetSingleton().FindDataByType(hero.lvl) is not { } level)
            return false;
        if (Player.selfData.expPool >= level.exp)
            return true;
        var flasks = GoodsDataOperation.Instance.GetItemListByItmeType(ItemType.ExpProp);
        return flasks.Count > 0 && flasks.Sum(static flask => (long)flask.Node.exp_gain * flask.Count) >= level.exp;
    }

    private static bool CanGainStar(HeroData hero)
    {
        // Only who could pay the star after the next one is told.
        var at = hero.star + 1;
        return at < GameLibrary.HeroStar && hero.node is { } row
            && QvDataNodeTable<UpgradeRarityConsumeNode>.GetSingleton().FindDataByType(row.rarity) is { stone_num_star: { } stones, gold_num_star: { } gold }
            && Player.baginfo.gold >= gold[at] && Player.GetItemCountById(row.soulGem) >= stones[at];
    }

    private static bool CanRiseInGrade(HeroData hero)
    {
        if (!CityWays.IsOpen(GradeFunction) || playerData.GetHeroAttriNode(hero.id, hero.grade) is not { next_grade: > 0 } grade
            || QvDataNodeTable<HeroAttrNode>.GetSingleton().FindDataByType(grade.next_grade) is not { } next
            || hero.lvl < next.break_lv || Player.baginfo.gold < next.break_gold)
            return false;
        for (var i = 0; i < (next.material?.GetLength(0) ?? 0); i++)
        {
            if (Player.GetItemCountById(next.material![i, 0]) < next.material[i, 1])
                return false;
        }

        return true;
    }

    private static bool HasBetterGear(HeroData hero) =>
        hero.equipSite.Count > 0 && hero.equipSite.Values.All(position => position.grade == hero.grade + 1)
        && hero.lvl >= (playerData.GetHeroAttriNode(hero.id, hero.grade)?.break_lv ?? 0);
}
