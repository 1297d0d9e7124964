namespace Harbour.Game;

/// <summary>Where the server has the player be. Fights take place on maps of their own, whichever scene shows them.</summary>
internal static class ServerMaps
{
    public const int City = 20000, SaltHeath = 20100;

    /// <summary>Levels and guests; two teams that fight by themselves; matches of the Sand Courts.</summary>
    public const int Battle = 30000, Arena = 30001, Match = 40000;

    /// <summary>How one comes there, as the server is told.</summary>
    public const int ByGate = 1, ByChoice = 2;
}
