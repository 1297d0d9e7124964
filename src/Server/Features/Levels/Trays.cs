namespace Harbour.Server;

/// <summary>
/// After some levels the player takes one of two pieces of gear. Whoever wins that level's third star, then or later, gets the
/// other one, too.
/// </summary>
internal static class Trays
{
    /// <summary>What was left there, once the third star is won and one piece was chosen.</summary>
    public static int[] LeftAt(Turn turn, int level)
    {
        if (turn.Of<Progress>().Stars.GetValueOrDefault(level)?[^1] != 1 || Of(turn, level) is not (> 0 and var tray)
            || turn.Ledger.Count(tray) > 0)
            return [];
        var worn = turn.Of<Roster>().Heroes.Values.SelectMany(static hero => hero.Places).Select(static place => place.Worn)
            .ToHashSet();
        return [.. (Goods.Of(turn.Tables, tray).ItemRandom ?? []).Select(static piece => (int)piece[0])
            .Where(piece => !worn.Contains(piece) && turn.Ledger.Count(piece) == 0)];
    }

    /// <summary>The level where it was won; 0 for none.</summary>
    public static int LevelOf(Turn turn, int tray) =>
        turn.Of<Progress>().Stars.Keys.FirstOrDefault(level => Of(turn, level) == tray);

    private static int Of(Turn turn, int level) =>
        (int)(turn.Tables.Rows<Prize>("LootData").GetValueOrDefault(LevelRow.Of(turn.Tables, level).FirstPrize)?.Show ?? [])
            .Select(static thing => thing[0]).FirstOrDefault(static thing => Thing.IsTray((int)thing));

    private sealed record Prize(long[][]? Show);
}
