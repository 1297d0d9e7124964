namespace Harbour.Server;

/// <summary>What draws can bring. A pool has groups, each with its chance; a group gives one of its things.</summary>
internal static class Pools
{
    /// <summary>Draws a thing and its count.</summary>
    public static long[] Draw(Turn turn, int pool)
    {
        var (groups, chance) = (turn.Tables.Rows<Group>("server_pools").Values.Where(group => group.Pool == pool).ToArray(), turn.Server.Chance);
        var ticket = chance.NextDouble() * groups.Sum(static group => group.Chance);
        var drawn = groups.FirstOrDefault(group => (ticket -= group.Chance) < 0) ?? groups[^1];
        return drawn.Gives[chance.Next(drawn.Gives.Length)];
    }

    private sealed record Group(int Pool, double Chance, long[][] Gives);
}
