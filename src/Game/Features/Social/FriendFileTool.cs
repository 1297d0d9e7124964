using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps what was said among friends.</summary>
public static partial class FriendFileTool
{
    /// <summary>Adds a line to the player's log.</summary>
    public static void SaveFriendInfo(FriendChatData data) => NotYet.Built("FriendFileTool.SaveFriendInfo");

    /// <summary>Loads the player's own conversations.</summary>
    public static void InitFriendChatInfo() => NotYet.Built("FriendFileTool.InitFriendChatInfo");
}
