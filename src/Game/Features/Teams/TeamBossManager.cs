using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is known about the guest of a team of players, and about how the fight ended.</summary>
[PerAccount]
public sealed class TeamBossManager
{
    private static TeamBossManager? instance;

    public double bossmaxhp, bosscurhp;
    public bool IsWin;

    /// <summary>Damage and names of the players by their number, and damage of each hero by both numbers.</summary>
    public Dictionary<string, long> allplayerDps = [], allheroDps = [];
    public Dictionary<string, string> allplayerName = [];

    /// <summary>What the victory brings: diamonds, and things.</summary>
    public int zuanshicount;
    public List<awardData> award = [];

    /// <summary>Who changed heroes, and who left last.</summary>
    public long changeplayerid, changeheroid, playerexitid;

    public static TeamBossManager Single() => instance ??= new TeamBossManager();

    public readonly record struct awardData(long id, int count);
}
