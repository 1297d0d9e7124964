namespace Harbour.Server;

/// <summary>
/// Heroes beyond the best six learn from what those tell at supper: they follow at some distance, in level and grade. So who has
/// just answered the bell can go along at once, and raising one of them is a choice and no debt.
/// </summary>
internal sealed class Followers : Feature
{
    private const int Team = 6;
    private const int Share = 4, Of = 5;

    public override void After(Call call, int request)
    {
        if (!call.Touched<Roster>() || call.Of<Roster>().Heroes is not { Count: > Team } heroes)
            return;
        var level = heroes.Values.Select(static hero => hero.Level).OrderDescending().ElementAt(Team - 1) * Share / Of;
        var grade = heroes.Values.Select(static hero => hero.Grade).OrderDescending().ElementAt(Team - 1) - 1;
        var risen = heroes.Where(hero => Raise(call, hero.Key, hero.Value, level, grade)).Select(static hero => hero.Key)
            .ToArray();
        if (risen.Length == 0)
            return;
        call.TellAfterwards(Say.HeroAttributes, Heroes.Attributes(call, risen));
        call.TellAfterwards(Say.HeroPower, Heroes.Power(call, risen[0]));
    }

    /// <summary>Nobody has a grade for which their level is too low.</summary>
    private static bool Raise(Turn turn, int id, Hero hero, int level, int grade)
    {
        var before = (hero.Level, hero.Grade);
        if (hero.Level < level)
            (hero.Level, hero.Experience) = (level, 0);
        while (hero.Grade < grade && HeroGrowth.GradeAfter(turn.Tables, id, hero) is { } next && hero.Level >= next.Level)
            hero.Grade = next.Grade;
        return before != (hero.Level, hero.Grade);
    }
}
