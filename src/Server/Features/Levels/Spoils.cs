namespace Harbour.Server;

/// <summary>What a won level brings: gold, things, and experience for the account and its heroes.</summary>
internal static class Spoils
{
    /// <summary>
    /// The account learns this much from each energy, and from the first victory in a level of the first chapters.
    /// </summary>
    private const int ExperienceOfEnergy = 1;
    private const int ExperienceOfFirst = 4;
    private const int Always = 100;

    /// <summary>Where gold lies on the way, so much more rolls off it: SceneGold has the purses.</summary>
    private const double RolledAway = 0.36;

    /// <summary>
    /// Pays for a victory, and takes its energy. What heroes at their limit could have learned from supplies is bottled. What
    /// comes back are gold, the account's experience, and the things beside them.
    /// </summary>
    /// <param name="gold">Where gold lies on the way: as much as was picked up.</param>
    /// <param name="finds">Where other things lie there: so many of them.</param>
    public static (long Gold, int Experience, OrderedDictionary<int, long> Things) Pay(
        Turn turn, int level, IEnumerable<int> team, bool isFirst, long? gold = null, long? finds = null)
    {
        var row = LevelRow.Of(turn.Tables, level);
        var things = new OrderedDictionary<int, long>();
        var found = Math.Clamp(gold ?? row.Gold, 0, gold is null ? row.Gold : row.Gold + (int)(row.Gold * RolledAway));
        if (row.GameType == Supplies.Parade)
            found += (long)Math.Round(found * Purchases.VipOf<Rank>(turn).GoldRoad);
        found += (long)Math.Round(found * Drinks.MoreGold(turn));
        foreach (var thing in Found(turn, row.Drop, finds).Concat(isFirst ? Found(turn, row.FirstPrize) : []))
        {
            // The gold of such a way is what lies on it.
            if (gold is null || thing[0] != Thing.Gold)
                things[(int)thing[0]] = things.GetValueOrDefault((int)thing[0]) + thing[1];
        }

        // All gold is one sum, also what a first victory brings.
        if (things.Remove(Thing.Gold, out var more))
            found += more;
        if (row.Diamond > 0)
            things[Thing.Diamonds] = things.GetValueOrDefault(Thing.Diamonds) + row.Diamond;

        // Whoever had enough on entering has won, even if some of it was spent since.
        turn.Ledger.Pay(Thing.Energy, Math.Min(row.PowerCost, turn.Ledger.Energy));
        turn.Ledger.Give(Thing.Gold, found);
        var lost = HeroGrowth.Learn(turn, [.. team], row.Exp + (int)Math.Round(row.Exp * Drinks.MoreLearned(turn)));
        if (row.Type == LevelRow.Supplies && lost > 0)
            things[Thing.SmallBroth] = things.GetValueOrDefault(Thing.SmallBroth) + 1
                + (lost - 1) / Goods.Of(turn.Tables, Thing.SmallBroth).ExpGain;
        turn.Ledger.Give(things.Select(static thing => new[] { thing.Key, thing.Value }));
        var experience = row.PowerCost * ExperienceOfEnergy
            + (!isFirst ? 0 : level < Story.DayByDayFrom ? ExperienceOfFirst : FirstVictory.InStory(turn));
        turn.Ledger.Give(Thing.AccountExperience, experience);
        turn.Of<Deeds>()[Deeds.EnergySpent] += row.PowerCost;
        return (found, experience, things);
    }

    /// <summary>Things and counts as the game reads them after a fight.</summary>
    public static Body[] Describe(OrderedDictionary<int, long> things) =>
        [.. things.Select(static thing => new Body { ["id"] = thing.Key, ["at"] = thing.Value })];

    /// <summary>
    /// Where the loot is gathered on the way, whoever brings a part of what lies there gets that part, rounded up.
    /// </summary>
    private static IEnumerable<long[]> Found(Turn turn, int loot, long? finds = null)
    {
        var row = turn.Tables.Rows<Loot>("LootData").GetValueOrDefault(loot);
        var show = (row?.Show ?? []).Where((_, at) =>
            turn.Server.Chance.NextDouble() * Always < (row!.ServerChances?.ElementAtOrDefault(at) ?? Always));
        if (row is { ServerFinds: > 0 and var all } && finds is { } brought)
            show = show.Select(thing => new[] { thing[0], (thing[1] * Math.Clamp(brought, 0, all) + all - 1) / all })
                .Where(static thing => thing[1] > 0);
        return show.ToArray();
    }

    /// <param name="GoldRoad">The part that comes on top where gold lies on the way.</param>
    private sealed record Rank(double GoldRoad);

    private sealed record Loot(long[][]? Show, double[]? ServerChances, int ServerFinds);
}
