using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is known about guilds, the player's own first. The server owns all of it: what it tells is kept here.</summary>
[PerAccount]
public sealed class SocietyManager
{
    private static SocietyManager? instance;

    public bool isJoinSociety;
    public long mySocityID;
    public string societyName = "";

    // What the player has given today.
    public int goldDonateCount, diamondDonateCount, ReddiamondDonateCount;

    public SocietyStatus societyStatus;
    public SocietyData playerSocietyData = new();

    /// <summary>The page of guilds that came last, and what was searched for.</summary>
    public List<SocietyData> societyList = [], searchSocietyList = [];

    /// <summary>Guilds that the player has asked to join; none until the server told.</summary>
    public int[]? playerApplicationSocietyList;

    public List<SocietyApplicationData> SocietyApplicationList = [];
    public List<SocietyLogData> societyLogDataList = [];

    /// <summary>The guild's guest, as the server last told of her.</summary>
    public SocietyBossData SocietyBossData = new();

    /// <summary>Who of the guild has done most to her.</summary>
    public List<SocieytBossDps> SocietyBossDps = [];

    /// <summary>All members; and those that came with the guild's details.</summary>
    public List<SocietyMemberData> societyMemberlist = [], mainSocietyMemberList = [];

    /// <summary>What the guild does together, at its hours.</summary>
    public List<ActivityopentimeNode> SocietyActivityList = [];

    /// <summary>How many pages of ten the list has reached.</summary>
    public int getSocietyListIndex;

    /// <summary>What the player said last in the chat.</summary>
    public ChatData? selfChatData;

    /// <summary>The experience that heroes could take before an item last added to it.</summary>
    public long beforeExpCount;

    /// <summary>Whoever applies is let in.</summary>
    public bool autoallow;

    /// <summary>
    /// Before that time the player can neither join nor found a guild, in seconds on the server's clock; -1 until it told.
    /// </summary>
    public long CreateSocietyTime = -1;

    /// <summary>The level that names the guest's visit in lobbies.</summary>
    public int SocietySceneId = 40201;

    /// <summary>Visits to the guest that the player has made, and may make.</summary>
    public int Societycount, Societymaxcount;

    /// <summary>Envelopes that nobody has opened for the player yet, by their number.</summary>
    public List<long> RedPackIdList = [];

    /// <summary>Where guilds begin for the player: at their own, or at the list of all.</summary>
    public UIPanelID Door => isJoinSociety ? UIPanelID.UIHaveJoinSocietyPanel : UIPanelID.UINotJoinSocietyPanel;

    public static SocietyManager Single() => instance ??= new SocietyManager();

    /// <summary>The rows of what guilds do together, in their order.</summary>
    public void FindActivities()
    {
        SocietyActivityList.Clear();
        SocietyActivityList.AddRange(Tables.Rows<ActivityopentimeNode>()
            .Where(static row => row.position == 1).OrderBy(static row => row.id));
    }
}

public sealed partial class playerData
{
    private static partial string GuildName() => SocietyManager.Single().societyName;
}
