using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about chat.</summary>
public sealed class ChatHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int HighestVip = 99, NotSent = 101950, VoiceCame = 101951;

    private static ChatModel Lines => ChatModel.Instance;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_server_chat_msg_notify, HaveNewChatResult);
        RegistHandle(MessageID.common_player_chat_msg_ret, SendChatInfoResult);
        RegistHandle(MessageID.player_friend_chat_message_ret, PlayerFriendChatMessageRet);
        RegistHandle(MessageID.common_server_chat_friend_msg_notify_push, PlayerFriendChatContentMessageRet);
        RegistHandle(MessageID.chat_content_list_ret, GetLastChatContentMessageRet);
    }

    /// <summary>Files a line that somebody has just said; no, when the player doesn't want to hear from them.</summary>
    public static bool ParseChatContent(JsonMap map)
    {
        if (Read(map) is not { } line)
            return false;
        var isBigHorn = AscertainUtil.TryGetInt(map, "hn", 0) == (int)UseHorbType.Big;
        if (isBigHorn && line.Type == (int)ChatType.WorldChat)
        {
            playerData.GetInstance().horbData.mBigHorbData = new BigHorbData
            {
                horbPlayerID = line.Id, iconNameId = line.HeadId, playerName = line.NickName, vipLevel = line.Vip,
                sendTime = line.SpeakingTime, chatText = line.ChatContent,
            };
        }

        // A call through the big horn is no line of the chat: nobody has to wait after it.
        if (!isBigHorn && line.ChatContent.Length > 0)
            Lines.AddChatInfoToList(line);
        if (!isBigHorn)
            Lines.BeginWait((ChatType)line.Type);

        DataHelp.isTime = true;
        if (Game.Instance is { } game)
            game.ChevkTime();
        return true;
    }

    private static bool HaveNewChatResult(CReadPacket packet) => packet.data is { } line && ParseChatContent(line);

    /// <summary>
    /// What the world and the player's guild have said lately. It is no news: nobody has to wait because of it, and what is known
    /// isn't shown twice.
    /// </summary>
    private static bool GetLastChatContentMessageRet(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var newest = Lines.worldChatList.LastOrDefault()?.SpeakingTime;
        Lines.ClearWorldChatData();
        Lines.worldChatDataChange = true;
        foreach (var map in packet.data?.GetValueOrDefault("content") as JsonMap[] ?? [])
        {
            if (Read(map) is not { ChatContent.Length: > 0 } line)
                continue;
            if (line.Type != (int)ChatType.WorldChat && Lines.societyChatList.Exists(IsSame))
                continue;
            // the bar may have let go of it
            var isOld = line.Type == (int)ChatType.WorldChat && newest is { } last && line.SpeakingTime <= last;
            if (isOld || Lines.chatList.Exists(IsSame))
                Lines.AddChatData((ChatType)line.Type, line);
            else
                Lines.AddChatInfoToList(line);

            bool IsSame(ChatData known) =>
                (known.Id, known.SpeakingTime, known.ChatContent) == (line.Id, line.SpeakingTime, line.ChatContent);
        }

        return true;
    }

    /// <summary>The player's line went out, or they are told why not.</summary>
    private static bool SendChatInfoResult(CReadPacket packet) => Succeeded(packet);

    private static bool PlayerFriendChatMessageRet(CReadPacket packet)
    {
        if (AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0)
        {
            Control.Tip(NotSent);
            return false;
        }

        var friends = playerData.GetInstance().friendListData;
        friends.sendMessageType = AscertainUtil.TryGetInt(packet.data, "ctp", friends.sendMessageType);
        return true;
    }

    private static bool PlayerFriendChatContentMessageRet(CReadPacket packet)
    {
        if (packet.data is not { } line || !line.ContainsKey("pn") || !line.ContainsKey("c"))
            return false;
        Global.AnalysisFriendMessageByDic(line);
        return true;
    }

    /// <summary>A line as the server tells it; none from whom the player has shut out.</summary>
    private static ChatData? Read(JsonMap map)
    {
        var line = new ChatData { Id = AscertainUtil.TryGetLong(map, "pid", 0), ContentType = (int)ChatContentType.TextContent };
        if (Global.FriendMgrModel.blackList.ContainsKey(line.Id))
            return null;
        var vip = AscertainUtil.TryGetInt(map, "pv", 0);
        line.AccountId = AscertainUtil.TryGetLong(map, "aid", 0);
        line.HeadId = AscertainUtil.TryGetLong(map, "pp", 0);
        line.Vip = vip > HighestVip ? 1 : vip;
        line.NickName = AscertainUtil.TryGetString(map, "pn", "");
        line.ChatContent = AscertainUtil.TryGetString(map, "c", "");
        line.SpokenAt(AscertainUtil.TryGetLong(map, "ct", 0));
        if (AscertainUtil.TryGetString(map, "gvid", "") is { Length: > 0 } voice)
            AddVoice(line, voice, map);
        if (map.ContainsKey("tp"))
            (line.Type, line.UseHornType) = (AscertainUtil.TryGetInt(map, "tp", 0), AscertainUtil.TryGetInt(map, "hn", 0));

        // Only the game's own news have colours.
        if ((ChatType)line.Type is ChatType.SystemChat or ChatType.Personage)
            line.ChatContent = ChatText.Plain(line.ChatContent);
        line.ShareType = AscertainUtil.TryGetInt(map, "sr", 0);
        return line;
    }

    private static void AddVoice(ChatData line, string file, JsonMap map)
    {
        var said = AscertainUtil.TryGetString(map, "gvte", "");
        (line.gvFileId, line.gvFileTime) = (file, AscertainUtil.TryGetFloat(map, "gvti", 0));
        OutLog.LogErr($"{TI18N.GetLang(VoiceCame)}{file}&&seconds:{line.gvFileTime}&&text:{said}");
        line.ContentType = (int)ChatContentType.VoiceContent;
        if (said.Length > 0)
            (line.ContentType, line.gvFileText, line.ChatContent) = ((int)ChatContentType.GVContent, said, said);
    }
}
