namespace Harbour.Game;

/// <summary>The lists of the friends panel.</summary>
public sealed partial class FriendListData
{
    /// <summary>What the last line between friends held, as the server counts it.</summary>
    public int sendMessageType;
}
