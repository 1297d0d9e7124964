namespace Harbour.Server;

/// <summary>What a player owns, as it is stored: for whoever plays to find out whether game and server agree.</summary>
/// <param name="Things">Money and things by their number.</param>
public sealed record Holdings(int Level, int Experience, int Energy, int Power, IReadOnlyDictionary<int, long> Things,
    IReadOnlyDictionary<int, HeldHero> Heroes)
{
    internal static Holdings Of(Turn turn) => new(
        turn.Ledger.Level, turn.Of<Belongings>().Experience, turn.Ledger.Energy, (int)Math.Round(Server.Heroes.TopPower(turn)),
        turn.Of<Belongings>().Things,
        turn.Of<Roster>().Heroes.ToDictionary(static hero => hero.Key, static hero => new HeldHero(
            hero.Value.Level, hero.Value.Experience, hero.Value.Grade, hero.Value.Star)));
}

/// <summary>How far a hero of a player has come.</summary>
public readonly record struct HeldHero(int Level, int Experience, int Grade, int Star);
