namespace Harbour.Game;

/// <summary>A line-up in its formation.</summary>
public sealed partial class TeamInfo
{
    public long formationId;
}

/// <summary>What a line-up is chosen for. The numbers are stored in tables.</summary>
public enum OpenSourceType
{
    Dungeons = 1, ArenaDefen = 2, actGold = 3, actExpe = 4, actPower = 5, actAgile = 6, actIntel = 7, City = 8, Moba = 9,
    Arena = 10, Moba3V3 = 11, Moba5V5 = 12, throneTeam = 13, expeditionTeam = 14, friendTeam = 15, endlessTrial = 16,
    worldBoss = 17, societyBoss = 18, TeamBoss = 19,
}
