/*
 * Keeps each player's world, guild and system chat lines in a file and brings them back.
 * ChatSerializeDataManager finds a save or read handler by name. SaveData runs the save handler,
 * which gathers three lists of ChatModel and gives them to ChatSerializeClass to write; GetData
 * gives ChatSerializeClass the read handler, which refills those lists. Writing and reading both
 * use the player id in playerData, so it has to be set before either is called.
 */
using System.Globalization;
using System.Text;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the chat's file holds.</summary>
public sealed class ChatSerializeData : SerializeDataBase
{
    /// <summary>
    /// ReadHistoryData looks up "chatList" and "playerId" by these names, so a renamed field here
    /// needs the same change there.
    /// </summary>
    public List<ChatData> chatList = [];
    public string fileName = "";
    public long playerId;
}

/// <summary>The chat's files: each player has their own.</summary>
public sealed class ChatSerializeClass : SerializeClassBase<ChatSerializeData, ChatSerializeClass>
{
    /// <summary>
    /// Null without a host or a home folder; then nothing is written and ReadFile finds nothing.
    /// </summary>
    private readonly string? folderName = Host.Current?.Options.Home is { } home ? Path.Combine(home, "ChattingRecords") : null;

    protected override void WriteFile(ChatSerializeData data)
    {
        if (folderName == null)
            return;
        Directory.CreateDirectory(folderName);

        // A crash while writing leaves the old file.
        var (file, draft) = (FileOf(data.fileName, data.playerId), FileOf(data.fileName, data.playerId) + ".new");
        // The draft lies in the same folder as the file, so the move that follows only has to
        // rename it.
        File.WriteAllText(draft, Jsontext.WriteData(data).ToString(), new UTF8Encoding(false));
        // From the second save on the file exists, and without overwrite the move would throw.
        File.Move(draft, file, overwrite: true);
    }

    /// <summary>
    /// Gives null when there is no folder, no file or no map in it; ReadHistoryData then leaves the
    /// lists alone.
    /// </summary>
    protected override JsonMap? ReadFile(string name)
    {
        var file = folderName == null ? "" : FileOf(name, playerData.GetInstance().selfData.playerId);
        return File.Exists(file) ? Jsontext.ReadeData(File.ReadAllText(file)) as JsonMap : null;
    }

    /// <summary>
    /// Both callers check folderName first, as it must not be null here. "chat" and player 42 give
    /// "chat-42", whatever the culture.
    /// </summary>
    private string FileOf(string name, long player) =>
        Path.Combine(folderName!, string.Create(CultureInfo.InvariantCulture, $"{name}-{player}"));
}

/// <summary>
/// Keeps what was said to the world, the guild and by the system: it is there again when the player comes back.
/// </summary>
public sealed class ChatSerializeDataManager : Singleton<ChatSerializeDataManager>
{
    private const string Chat = "chat", LanguageOfChat = "chatLanguage";

    /// <summary>
    /// Registering a name again replaces its handler; a name without one is passed over silently.
    /// </summary>
    private readonly Dictionary<string, SaveHandle> m_SaveHandleDiction = [];
    private readonly Dictionary<string, LocalDataReadDelegate> m_GetHandleDiction = [];

    public ChatSerializeDataManager()
    {
        RegistSaveHandle(Chat, SaveChatData);
        RegistGetHandle(Chat, ReadHistoryData);
    }

    public delegate void SaveHandle(string name);

    public void RegistSaveHandle(string name, SaveHandle handle) => m_SaveHandleDiction[name] = handle;

    public void RegistGetHandle(string name, LocalDataReadDelegate handle) => m_GetHandleDiction[name] = handle;

    /// <summary>Saves the file of that name. What can't be written is tried again after the next minute.</summary>
    public void SaveData(string name)
    {
        if (!m_SaveHandleDiction.TryGetValue(name, out var save))
            return;
        try
        {
            save(name);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The chat can't be saved: {exception.Message}");
            ChatModel.Instance.isHaveNewChatData = true;
        }
    }

    /// <summary>
    /// A failed read is only logged. Exceptions other than the two kinds named below reach the
    /// caller.
    /// </summary>
    public void GetData(string name)
    {
        if (!m_GetHandleDiction.TryGetValue(name, out var take))
            return;
        try
        {
            ChatSerializeClass.Instance.GetData(name, take);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The chat can't be read: {exception.Message}");
        }
    }

    private static void SaveChatData(string name)
    {
        var lines = ChatModel.Instance;
        // The language is kept in the settings, not in the file; ReadHistoryData compares it with
        // the current one.
        Settings.Set(LanguageOfChat, $"{DataDefine.languageType}");
        // The lists are copied one after the other. With the usual 20 lines a channel that makes
        // at most 60.
        ChatSerializeClass.Instance.SaveData(new ChatSerializeData
        {
            fileName = name, playerId = playerData.GetInstance().selfData.playerId,
            chatList = [.. lines.worldChatList, .. lines.societyChatList, .. lines.systemChatList],
        });
    }

    private static void ReadHistoryData(JsonMap? data)
    {
        // A file without an id reads as 0. This check comes before the clearing, so a refused file
        // costs no lines.
        if (data == null || AscertainUtil.TryGetLong(data, "playerId", 0) != playerData.GetInstance().selfData.playerId)
            return;
        var lines = ChatModel.Instance;
        // Emptied first, or reading twice would double the lines.
        foreach (var list in (ReadOnlySpan<List<ChatData>>)[lines.worldChatList, lines.societyChatList, lines.systemChatList])
            list.Clear();

        // What others said before a change of language is said anew.
        var isForeign = Settings.Get(LanguageOfChat, "") is { Length: > 0 } language && language != $"{DataDefine.languageType}";
        // A missing list counts as an empty one.
        foreach (var map in data.GetValueOrDefault("chatList") as JsonMap[] ?? [])
        {
            if (isForeign && AscertainUtil.TryGetLong(map, "Id", 0) != playerData.GetInstance().selfData.playerId)
                continue;
            var line = new ChatData
            {
                Id = AscertainUtil.TryGetLong(map, "Id", 0), AccountId = AscertainUtil.TryGetLong(map, "AccountId", 0),
                HeadId = AscertainUtil.TryGetLong(map, "HeadId", 0), NickName = AscertainUtil.TryGetString(map, "NickName", ""),
                ChatContent = AscertainUtil.TryGetString(map, "ChatContent", ""), Type = AscertainUtil.TryGetInt(map, "Type", 0),
                UseHornType = AscertainUtil.TryGetInt(map, "UseHornType", 0),
                showType = AscertainUtil.TryGetInt(map, "showType", 0),
                ContentType = AscertainUtil.TryGetInt(map, "ContentType", 0),
                ShareType = AscertainUtil.TryGetInt(map, "ShareType", 0),
            };
            // The time must be set before the line is added, because AddChatInfoToList sorts by
            // it.
            line.SpokenAt(AscertainUtil.TryGetLong(map, "SpeakingTime", 0));
            // Goes the way of a new line, so the channel's limit holds here too and
            // isHaveNewChatData is set.
            lines.AddChatInfoToList(line);
        }
    }
}
