namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly FriendListData friendListData = new();
}

/// <summary>What panels remember about friends.</summary>
public sealed class FriendListData
{
    /// <summary>The player on the card that was opened last.</summary>
    public long destId;

    /// <summary>What the last line between friends held, as the server counts it.</summary>
    public int sendMessageType;

    /// <summary>Friendly fights of today.</summary>
    public int fridePlayCount;
}
