using Harbour.Engine;

namespace Harbour.Game;

// The pages of level and grade each tell their own part of a hero's attributes. Beside them stands what all parts come to.
public sealed partial class UI_HeroDetaill
{
    private const int LevelTab = 1, GradeTab = 4;

    /// <summary>Whose health the plate shows: that of the same hero counts up.</summary>
    private long healthOf;

    private bool TellsOfHealth => _index is LevelTab or GradeTab && hd is { isHas: true };

    /// <summary>Gear, outfits and bonds may have changed it meanwhile.</summary>
    private void AskHealth()
    {
        if (TellsOfHealth && hd is { } hero)
            MessageController.Instance.Send(MessageID.common_query_hero_attrib_req, new JsonMap { ["arg1"] = hero.id },
                C2SMessageType.Active);
    }

    /// <summary>Health as it is, and as the next level or grade makes it.</summary>
    private void ShowHealth(bool isCounting)
    {
        if (Object.Find("AllHealth") is not { } plate)
            return;
        plate.Active = TellsOfHealth && !UI_Setting.IsQuiet;
        if (!plate.Active || hd is not { } hero)
            return;
        isCounting &= healthOf == hero.id;
        healthOf = hero.id;
        var gain = _index != LevelTab ? GainOfGrade(hero) : HeroUpgrade.IsAtTop(hero) ? 0
            : hero.node?.GetStarGrowUpRate(0, hero.star) ?? 0;
        Show("Now", 0);
        Show("Next", gain);
        plate.Find("Arrow")!.Active = plate.Find("Next")!.Active = gain > 0;

        void Show(string label, float more)
        {
            float[] told = [.. hero.finalAttrs];
            told[(int)AttrType.hp] += more;
            CountUp.Show(plate.Find<Label>(label), (long)Math.Floor(Formula.GetFinelattr(told, hero.buffAttrs, AttrType.hp)),
                isCounting);
        }
    }

    private static float GainOfGrade(HeroData hero) =>
        playerData.GetHeroAttriNode(hero.id, hero.grade) is { next_grade: not 0 } now
        && playerData.GetHeroAttriNode(hero.id, hero.grade + 1) is { } next
            ? next.hp - now.hp : 0;
}
