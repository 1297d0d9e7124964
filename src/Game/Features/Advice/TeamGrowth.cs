/*
 * Reckons the team's growth in the constructor, step by step: gear, levels, grades, then
 * strengthening. Each step writes into the heroes' attribute arrays and takes from the same gold
 * and experience, so the order settles who gets what is left. Gain is read from the arrays at the
 * end.
 */
namespace Harbour.Game;

/// <summary>What the whole team can gain before a fight: reckoned beforehand, just as <see cref="NextStep.TakeAll"/> goes about it.</summary>
internal sealed class TeamGrowth
{
    /// <summary>
    /// Both are shared by the whole team, so that what one hero takes is counted for the next.
    /// </summary>
    private readonly Dictionary<long, int> drunk = [], used = [];
    /// <summary>
    /// Gold and experience planned so far, and what remains in the pool.
    /// </summary>
    private long gold, eaten, pool = Player.selfData.expPool;

    public TeamGrowth()
    {
        var team = GearFinds.Team.Select(static hero => (Hero: hero, After: hero.Apart().finalAttrs)).ToArray();
        foreach (var find in GearFinds.Look())
            GearFinds.Swap(find.Piece.Node, find.Hero, Array.Find(team, hero => hero.Hero == find.Hero).After);
        // Levels come first because the grade and strengthening steps are reckoned with the level
        // reached.
        var levels = Array.ConvertAll(team, hero => Feed(hero.Hero, hero.After));
        LeadsLevel = levels.FirstOrDefault();
        // All grades are paid before any strengthening, which gets only the gold left over.
        foreach (var ((hero, after), level) in team.Zip(levels))
            Promote(hero, level, after);
        foreach (var ((hero, after), level) in team.Zip(levels))
            gold += IntensifyModel.Strengthen(hero, level, Player.baginfo.gold - gold, after);
        Gain = FightGain.OfTeam(team);
    }

    private static playerData Player => playerData.GetInstance();

    public FightGain Gain { get; }

    /// <summary>To it whoever leads comes.</summary>
    public int LeadsLevel { get; }

    /// <summary>Returns the level that the hero comes to.</summary>
    private int Feed(HeroData hero, float[] after)
    {
        var (missing, reached) = (0L, hero.lvl);
        // With 100 experience and levels costing 30, 40 and 50, the hero gains two: 70 fits, 120
        // doesn't.
        for (; reached < Player.selfData.level && Tables.Row<HeroUpGradeNode>(reached) is { } level && eaten + missing + level.exp <= HeroNews.Experience; reached++)
            missing += level.exp;
        FightGain.AddLevels(hero, reached - hero.lvl, after);
        foreach (var (flask, count) in HeroUpgrade.Bowls(missing - pool, flask => drunk.GetValueOrDefault(flask.Id)))
        {
            drunk[flask.Id] = drunk.GetValueOrDefault(flask.Id) + count;
            pool += count * (long)flask.Node.exp_gain;
        }

        (pool, eaten) = (pool - missing, eaten + missing);
        return reached;
    }

    private void Promote(HeroData hero, int level, float[] after)
    {
        for (var grade = hero.grade; HeroNews.PriceOfGrade(hero, grade, level, used) is { } price && gold + price <= Player.baginfo.gold; grade++)
        {
            gold += price;
            FightGain.AddGrade(hero, grade, after);
        }
    }
}
