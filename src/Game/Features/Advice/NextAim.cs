using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is worth having next on a way to grow, and the way to what it still takes.</summary>
internal sealed record NextAim(string Words, float Share, Action Go)
{
    private const int Grades = 4, Stars = 5;

    /// <summary>None on ways on which nothing is missing, or that have no next thing.</summary>
    public static NextAim? Of(int way) => way switch { Grades => Best(Grade), Stars => Best(Star), _ => null };

    /// <summary>Of all who fight, whoever is nearest to it.</summary>
    private static NextAim? Best(Func<HeroData, NextAim?> next) => NextStep.Team.Select(next).OfType<NextAim>().MaxBy(static aim => aim.Share);

    private static NextAim? Star(HeroData hero)
    {
        if (!CityWays.IsOpen(HeroNews.StarFunction) || hero.star >= GameLibrary.HeroStar || hero.node is not { } row
            || Tables.Row<UpgradeRarityConsumeNode>(row.rarity)?.stone_num_star?.ElementAtOrDefault(hero.star) is not (> 0 and var needed))
            return null;
        var has = playerData.GetInstance().GetItemCountById(row.soulGem);
        return has < needed ? new(Tell("AimStar", hero, has, needed, hero.star + 1), has / (float)needed, () => Find(row.soulGem))
            : new(Tell(HeroNews.CanGainStar(hero) ? "AimStarReady" : "AimStarGold", hero, hero.star + 1), 1, () => NextStep.Go(NextStep.Kind.Star, hero));
    }

    /// <summary>Of what the next grade takes, the thing of which most is missing is told.</summary>
    private static NextAim? Grade(HeroData hero)
    {
        if (!CityWays.IsOpen(HeroNews.GradeFunction) || playerData.GetHeroAttriNode(hero.id, hero.grade) is not { next_grade: > 0 } grade
            || Tables.Row<HeroAttrNode>(grade.next_grade) is not { } next)
            return null;
        if (hero.lvl < next.break_lv)
            return new(Tell("AimGradeLevel", hero, next.break_lv), hero.lvl / (float)next.break_lv / 2, () => NextStep.Go(NextStep.Kind.Level, hero));
        var (thing, has, needed) = Enumerable.Range(0, next.material?.GetLength(0) ?? 0)
            .Select(i => (Thing: next.material![i, 0], Has: playerData.GetInstance().GetItemCountById(next.material[i, 0]), Needed: (int)next.material[i, 1]))
            .DefaultIfEmpty().MinBy(static part => part.Has / (float)Math.Max(1, part.Needed));
        return has < needed ? new(Tell("AimGrade", hero, has, needed, new ItemData(thing).Node.name ?? ""), has / (float)needed, () => Find(thing))
            : new(Tell(HeroNews.Of(hero).Grade ? "AimGradeReady" : "AimGradeGold", hero), 1, () => NextStep.Go(NextStep.Kind.Grade, hero));
    }

    private static void Find(long thing) => CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel, thing);

    private static string Tell(string text, HeroData hero, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(text), [hero.node?.name() ?? "", .. values]);
}
