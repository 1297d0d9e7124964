namespace Harbour.Game;

/// <summary>The channel of a chat line.</summary>
public enum ChatType { SystemChat, WorldChat, SocietyChat, PrivateChat, NearbyChat, TroopsChat, Personage }

/// <summary>What a chat line holds, or why there is none.</summary>
public enum ChatContentType
{
    TextContent = 1,
    NotSpeak = 2,
    NotSpeakFast = 3,
    NotTeam = 4,
    NotSociety = 5,
    SpeakTimesLimit = 6,
    NotPrivateTarget = 7,
    PrivateTargetNotOnLine = 8,
    NoCharacter = 9,

    /// <summary>A voice without its text.</summary>
    VoiceContent = 10,

    /// <summary>A voice and its text.</summary>
    GVContent = 11,
}

/// <summary>One line between two players. It is written into their log in this order.</summary>
public sealed class FriendChatData
{
    public long id;
    public long tId;
    public long accountId;
    public string nickName = "";

    /// <summary>Picture of who speaks: a hero.</summary>
    public long headId;
    public int vip;

    /// <summary>Seconds since 1970, and the same as local time.</summary>
    public long speakingTime;
    public string time = "";
    public ChatType type;
    public bool isSelf;
    public string chatContent = "";
    public ChatContentType contentType;

    // A voice: its file, its seconds, and what was said.
    public string? gvFileId;
    public float gvFileTime;
    public string? gvFileText;
}
