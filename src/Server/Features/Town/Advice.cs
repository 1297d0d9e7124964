namespace Harbour.Server;

/// <summary>
/// Where a player can grow: each way with how far they have come on it, measured by the most that they can reach at their level.
/// </summary>
internal sealed class Advice : Feature
{
    /// <summary>Heroes of whom it is told: the strongest, as many as a line-up has.</summary>
    private const int Crew = 6;

    /// <summary>What can be reached is at least this: nobody has learned nothing at the beginning.</summary>
    private const double Least = 1;

    public override void Answer(Answers on) => on.Message(Ask.Advice, static call =>
    {
        var tabs = new Body();
        foreach (var tab in call.Tables.Rows<Row>("stronger").Where(static row => row.Value.Released == 1)
            .GroupBy(static row => row.Value.Types))
        {
            tabs[$"{tab.Key}"] = tab.Select(row => new Body
            {
                ["id"] = row.Key, ["ul"] = Functions.IsOpen(call, row.Value.UnlockSystem) ? 1 : 0,
                ["va"] = Rate(call, (int)row.Key),
            }).ToArray();
        }

        call.Reply["item"] = tabs;
    });

    /// <summary>In percent; 0 for what can't be measured.</summary>
    private static double Rate(Turn turn, int advice)
    {
        var heroes = turn.Of<Roster>().Heroes;
        if (heroes.Count == 0)
            return 0;
        var (tables, level) = (turn.Tables, turn.Ledger.Level);
        var crew = heroes.OrderByDescending(hero => HeroStrength.Of(turn, hero.Key).Power).Take(Crew).ToArray();
        return advice switch
        {
            1 => Share(crew.Average(hero => Gear.ShareOfBest(turn, hero.Key, level)), 1),
            2 => Share(crew.Average(static hero => hero.Value.Places.Average(static place => place.Level)), level),
            3 => Share(crew.Sum(hero => HeroRow.Of(tables, hero.Key).Destiny(hero.Value)),
                crew.Sum(hero => HeroRow.Of(tables, hero.Key)
                    .Destiny(new Hero { Grade = HeroGrowth.TopGrade(tables, hero.Key, level), Star = HeroGrowth.TopStar }))),
            4 => Share(crew.Sum(static hero => hero.Value.Grade), crew.Sum(hero => HeroGrowth.TopGrade(tables, hero.Key, level))),
            5 => Share(crew.Average(static hero => hero.Value.Star), HeroGrowth.TopStar),
            6 => Share(turn.Of<RuneBook>().Pages.Values.Max(static page => page.Sites.Count),
                turn.Tables.Rows<Site>("runeOpen").Values.Count(site => site.OpeningLevel <= turn.Ledger.Level)),
            _ => 0,
        };
    }

    private static double Share(double has, double most) => Math.Round(100 * Math.Min(1, has / Math.Max(Least, most)), 2);

    private sealed record Row(int Types, int UnlockSystem, int Released);

    private sealed record Site(int OpeningLevel);
}

/// <summary>What somebody of an account's level usually has.</summary>
internal sealed record Standard(int HeroLv, int HeroStar, int HeroGrade, int EquipmentLv)
{
    public static Standard? Of(Tables tables, int level) => tables.Rows<Standard>("arena_robot").GetValueOrDefault(level);
}
