namespace Harbour.Server;

/// <summary>
/// What a player owns that the tables no longer know. Put aside, it disturbs nobody; it is back as soon as its row is.
/// </summary>
internal sealed class Retired : ISaved
{
    public static string Name => "retired";

    public Dictionary<int, Hero> People { get; set; } = [];

    public Dictionary<int, long> Things { get; set; } = [];

    /// <summary>Compares what the player owns with the tables, before any feature looks at it.</summary>
    public static void Sort(Turn turn)
    {
        var (aside, roster, things, tables) = (turn.Of<Retired>(), turn.Of<Roster>(), turn.Of<Belongings>().Things, turn.Tables);
        Move(aside.People, roster.Heroes, IsHero);
        Move(aside.Things, things, IsThing);
        var (heroes, rest) = (Move(roster.Heroes, aside.People, id => !IsHero(id)),
            Move(things, aside.Things, id => !IsThing(id)));
        if (heroes.Length + rest.Length > 0)
            turn.Server.Log($"Player {turn.Player} owns what the tables don't know, which was put aside: {string.Join(", ", heroes.Concat(rest))}");
        if (roster.Heroes.ContainsKey(turn.Of<Role>().Hero))
            return;

        // Somebody must stand for the player.
        if (roster.Heroes.Count == 0)
            Heroes.Join(turn, Players.FirstHeroes[0]);
        turn.Of<Role>().Hero = roster.Heroes.Keys.First();

        bool IsHero(int id) => tables.Rows<HeroRow>("HeroPbData").ContainsKey(id);
        bool IsThing(int id) => Money.Of(id) != null || id == Thing.HeroExperience || Goods.Find(tables, id) != null
            || tables.Rows<Goods>("item").Count == 0;
    }

    private static int[] Move<T>(IDictionary<int, T> from, IDictionary<int, T> to, Predicate<int> isMeant)
    {
        int[] moved = [.. from.Keys.Where(id => isMeant(id) && !to.ContainsKey(id))];
        foreach (var id in moved)
        {
            to.Add(id, from[id]);
            from.Remove(id);
        }

        return moved;
    }
}
