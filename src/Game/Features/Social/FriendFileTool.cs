using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps what was said among friends.</summary>
public static partial class FriendFileTool
{
    /// <summary>Loads the player's own conversations.</summary>
    public static void InitFriendChatInfo() => NotYet.Built("FriendFileTool.InitFriendChatInfo");
}
