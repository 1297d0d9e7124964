using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A member's position in a guild.</summary>
public enum SocietyStatus { Null = 0, Member = 1, VicePresident = 3, President = 5 }

/// <summary>A guild's guest: who she is, and how much health she has.</summary>
public sealed class SocietyBossState
{
    public long bossid;
    public int level;
    public double maxhp, curhp;
}

/// <summary>What is known about guilds, the player's own first.</summary>
[PerAccount]
public sealed partial class SocietyManager
{
    private static SocietyManager? instance;

    public bool isJoinSociety;
    public long mySocityID;
    public string societyName = "";
    public SocietyStatus societyStatus;

    /// <summary>The experience that heroes could take before an item last added to it.</summary>
    public long beforeExpCount;

    /// <summary>Envelopes that nobody has opened for the player yet, by their number.</summary>
    public List<long> RedPackIdList = [];

    /// <summary>What the guild does together, at its hours.</summary>
    public List<ActivityopentimeNode> SocietyActivityList = [];

    /// <summary>The guild's guest, as the server last told of her.</summary>
    public SocietyBossState SocietyBossData = new();

    /// <summary>Who of the guild has done most to her.</summary>
    public List<SocieytBossDps> SocietyBossDps = [];

    public static SocietyManager Single() => instance ??= new SocietyManager();
}
