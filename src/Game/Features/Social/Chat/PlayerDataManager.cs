using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Another player at whom this one looks.</summary>
public sealed class PlayerLookData
{
    public long playerId;
    public long playerAId;
    public string playerName = "";
    public bool isLook;
    public bool isFriend = true;
    public bool isPrivate = true;
}

/// <summary>To whom the player talks, and whether they may.</summary>
[PerAccount]
public sealed class PlayerDataManager
{
    private static PlayerDataManager? instance;

    public PlayerLookData? playerLookdata = new();

    /// <summary>Where the next line goes.</summary>
    public ChatType selectChatChannel = ChatType.WorldChat;

    /// <summary>The chat window shows the field to write in, and not why there is none.</summary>
    public bool playerCanSpeak;

    public bool isHaveTeam => TeamModle.Instance.IsInTeam;

    /// <summary>The player is in a guild.</summary>
    public bool isHaveSociety;

    // Who a private line goes to.
    public bool isHavePrivateTarget;
    public string chatingPlayerNickName = "";
    public long privateChatPlayerId;
    public long privateChatPlayerAId;

    public static PlayerDataManager Single() => instance ??= new PlayerDataManager();

    /// <summary>Parameters for the panel about the player who is looked at.</summary>
    public object?[]? GetObjectArr(bool alreadyOpen) => playerLookdata == null ? null : [alreadyOpen, playerLookdata];
}
