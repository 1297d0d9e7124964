using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is known about the guest of a team of players, who fights there, and how it ended.</summary>
[PerAccount]
public sealed class TeamBossManager
{
    /// <summary>So many come along beside the player at most, and each brings so many heroes.</summary>
    public const int MostOthers = 5, HeroesOfOne = 3;

    private static TeamBossManager? instance;

    public TeamBossData TeamBossdata { get; } = new();

    /// <summary>Everybody's heroes, by player and hero.</summary>
    public Dictionary<(long Player, long Hero), HeroData> HerosData { get; } = [];

    /// <summary>The heroes of the others: a row for each player, who fights first in the first column.</summary>
    public HeroData?[,] otherheroattr = new HeroData?[MostOthers, HeroesOfOne];

    public bool IsWin;

    /// <summary>Damage and names of the players by their number, and damage of each hero.</summary>
    public OrderedDictionary<string, long> allplayerDps = [];
    public OrderedDictionary<(string Player, string Hero), long> allheroDps = [];
    public Dictionary<string, string> allplayerName = [];

    /// <summary>What the victory brings: diamonds, and things.</summary>
    public int zuanshicount;
    public List<awardData> award = [];

    /// <summary>Who changed heroes, and who left last.</summary>
    public long changeplayerid, changeheroid, playerexitid;

    public static TeamBossManager Single() => instance ??= new TeamBossManager();

    public readonly record struct awardData(long id, int count);

    /// <summary>The guest, as the server knows it.</summary>
    public sealed class TeamBossData
    {
        public long bossid;
        public int bosslv;
        public double bossmaxhp, bosscurhp;
    }
}
