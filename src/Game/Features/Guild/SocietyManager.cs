using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A member's position in a guild.</summary>
public enum SocietyStatus { Null = 0, Member = 1, VicePresident = 3, President = 5 }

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

    public static SocietyManager Single() => instance ??= new SocietyManager();
}
