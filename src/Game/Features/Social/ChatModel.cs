using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The lines of all chat channels.</summary>
public sealed partial class ChatModel : Singleton<ChatModel>
{
    /// <summary>There are lines that aren't saved yet.</summary>
    public bool isHaveNewChatData;
}

/// <summary>Keeps the chat in a file.</summary>
public sealed partial class ChatSerializeDataManager : Singleton<ChatSerializeDataManager>
{
    public void SaveData(string name) => NotYet.Built("ChatSerializeDataManager.SaveData");
}
