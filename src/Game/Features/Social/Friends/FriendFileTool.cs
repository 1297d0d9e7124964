using System.Text.Json;
using System.Text.Json.Serialization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Keeps what was said among friends and read: a file for each player, with a line of JSON for each line. What nobody has read
/// yet waits on the server.
/// </summary>
public sealed class FriendFileTool : Singleton<FriendFileTool>
{
    private static readonly JsonSerializerOptions Form =
        new() { IncludeFields = true, Converters = { new JsonStringEnumConverter() } };

    private static string savePath => $"{GameDataSave.GetSavePath()}friendChat{playerData.GetInstance().selfData.playerId}.txt";

    /// <summary>Adds a line to the player's log.</summary>
    public void SaveFriendInfo(FriendChatData data)
    {
        try
        {
            File.AppendAllText(savePath, Write(data));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("存储好友聊天出错: " + exception.Message);
        }
    }

    /// <summary>All lines that can be read, in their order.</summary>
    public List<FriendChatData> GetFriendInfo()
    {
        try
        {
            return File.Exists(savePath) ? [.. File.ReadLines(savePath).Select(Read).OfType<FriendChatData>()] : [];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("获取好友聊天数据出错: " + exception.Message);
            return [];
        }
    }

    /// <summary>Loads the player's own conversations.</summary>
    public void InitFriendChatInfo()
    {
        Global.chatDataOldDic.Clear();
        Global.chatDataNewDic.Clear();
        CloseLastLine();
        var own = playerData.GetInstance().selfData.playerId;
        foreach (var line in GetFriendInfo())
        {
            var partner = line.tId == own ? line.id : line.tId;
            if (!Global.chatDataOldDic.TryGetValue(partner, out var conversation))
                Global.chatDataOldDic.Add(partner, conversation = []);
            conversation.Add(line);
        }
    }

    /// <summary>
    /// Writes the log anew, without a conversation that is no longer there. Until it is whole the old one stays.
    /// </summary>
    public void DeleteChatInfo(long destId)
    {
        try
        {
            var next = savePath + ".new";
            File.WriteAllText(next, string.Concat(Global.chatDataOldDic.Where(talk => talk.Key != destId)
                .SelectMany(static talk => talk.Value).Select(Write)));
            File.Move(next, savePath, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("存储好友聊天出错: " + exception.Message);
        }
    }

    /// <summary>The game ended while it wrote: the next line mustn't become part of that one.</summary>
    private void CloseLastLine()
    {
        try
        {
            if (File.Exists(savePath) && File.ReadAllText(savePath) is { Length: > 0 } all && !all.EndsWith('\n'))
                File.AppendAllText(savePath, "\n");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning("The talk with friends can't be written: " + exception.Message);
        }
    }

    private static string Write(FriendChatData line) => JsonSerializer.Serialize(line, Form) + "\n";

    /// <summary>A line that was written only in part is skipped.</summary>
    private static FriendChatData? Read(string text)
    {
        try
        {
            return text.Length == 0 ? null : JsonSerializer.Deserialize<FriendChatData>(text, Form);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
