using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The lines of all chat channels, and of the bar that shows the newest of them. Each line that somebody says in the world or the
/// guild lets the player wait a little before they write there.
/// </summary>
[PerAccount]
public sealed partial class ChatModel : Singleton<ChatModel>
{
    private const int WorldWaitRow = 15;
    private const int WaitBefore = 101912, WaitAfter = 101913, OneMoment = 101914;

    /// <summary>The game's tips, by why the player can't write.</summary>
    private static readonly Dictionary<ChatContentType, int> Tips = new()
    {
        [ChatContentType.SpeakTimesLimit] = 101915, [ChatContentType.NotPrivateTarget] = 101916,
        [ChatContentType.PrivateTargetNotOnLine] = 101917, [ChatContentType.NoCharacter] = 101918,
    };

    public float speakTimer;
    public float startTime;
    public bool isSpeakTime = true;

    /// <summary>Seconds that the player waits in the world channel; negative until they were looked up.</summary>
    public float speakRateLimit = -1;

    public float societySpeakTimer;
    public float societyStartTime;
    public bool societyisSpeakTime = true;
    public float societySpeakRateLimit = 5;

    /// <summary>There are lines that aren't saved yet.</summary>
    public bool isHaveNewChatData;

    // How many lines each channel keeps: -1 for the usual number, 0 for all.
    public int worldChatListShowCount = -1;
    public int societyChatListShowCount = -1;
    public int privateChatListShowCount = -1;
    public int nearbyChatListShowCount = -1;
    public int troopsChatListShowCount = -1;
    public int systemChatListShowCount = -1;
    public int chatListShowCount = -1;

    public int chatlimiCount = 20;
    public int mainChatlimiCount = 10;

    // The window hasn't shown them yet.
    public bool worldChatDataChange = true;
    public bool systemChatDataChange = true;

    public List<ChatData> worldChatList = [];
    public List<ChatData> societyChatList = [];
    public List<ChatData> privateChatList = [];
    public List<ChatData> nearbyChatList = [];
    public List<ChatData> troopsChatList = [];
    public List<ChatData> systemChatList = [];

    /// <summary>The newest lines of all channels by their time.</summary>
    public List<ChatData> chatList = [];

    public int WorldChatListShowCount => CountOf(ref worldChatListShowCount);

    public int SocietyChatListShowCount => CountOf(ref societyChatListShowCount);

    public int PrivateChatListShowCount => CountOf(ref privateChatListShowCount);

    public int NearbyChatListShowCount => CountOf(ref nearbyChatListShowCount);

    public int TroopsChatListShowCount => CountOf(ref troopsChatListShowCount);

    public int SystemChatListShowCount => CountOf(ref systemChatListShowCount);

    public int ChatListShowCount => chatListShowCount < 0 ? chatListShowCount = mainChatlimiCount : chatListShowCount;

    /// <summary>The player may write to the world.</summary>
    public bool IsSpeakTime
    {
        get => isSpeakTime || SpeakTimer > WorldWait && (IsSpeakTime = true);
        set
        {
            if (value != isSpeakTime)
                (isSpeakTime, startTime) = (value, value ? 0 : Time.RealSeconds);
        }
    }

    /// <summary>Seconds since somebody spoke to the world.</summary>
    public float SpeakTimer
    {
        get => speakTimer = startTime > 0 ? Time.RealSeconds - startTime : 0;
        set => speakTimer = value;
    }

    /// <summary>The player may write to the guild.</summary>
    public bool SocietyIsSpeakTime
    {
        get => societyisSpeakTime || SocietySpeakTimer > societySpeakRateLimit && (SocietyIsSpeakTime = true);
        set
        {
            if (value != societyisSpeakTime)
                (societyisSpeakTime, societyStartTime) = (value, value ? 0 : Time.RealSeconds);
        }
    }

    public float SocietySpeakTimer
    {
        get => societySpeakTimer = societyStartTime > 0 ? Time.RealSeconds - societyStartTime : 0;
        set => societySpeakTimer = value;
    }

    private float WorldWait
    {
        get
        {
            if (speakRateLimit < 0)
                speakRateLimit = Tables.Row<ParameterNode>(WorldWaitRow)?.parameter_value ?? 0;
            return speakRateLimit;
        }
    }

    /// <summary>Files a line into its channel and among the newest, and shows it where the chat is open.</summary>
    public void AddChatInfoToList(ChatData line)
    {
        if (line.ChatContent.Length > 0 && line.Type is >= (int)ChatType.SystemChat and <= (int)ChatType.Personage)
            AddChatData((ChatType)line.Type, line);
        if (IsSpoken(line))
        {
            if (chatList.Count >= ChatListShowCount)
                chatList.RemoveAt(0);
            chatList = [.. chatList.Append(line).OrderBy(static l => l.SpeakingTime)];
        }

        if (line.ContentType != (int)ChatContentType.TextContent && IsSpoken(line)
            && VoiceOf(line) is not VoiceType.voiceType_None and var voice)
            AutoPlayGameVoiceControl(voice, line);
        if (UIChatPanel.Instance.Alive() is { } window)
            window.ShowUnreadChatCount(line);
        if (UIChat.Instance.Alive() is { } bar)
            bar.UpdataSingle(line);

        static bool IsSpoken(ChatData line) =>
            (ChatContentType)line.ContentType is ChatContentType.TextContent or ChatContentType.VoiceContent
            or ChatContentType.GVContent;
    }

    public void AddChatData(ChatType channel, ChatData line)
    {
        var (list, most) = channel switch
        {
            ChatType.WorldChat => (worldChatList, WorldChatListShowCount),
            ChatType.SocietyChat => (societyChatList, SocietyChatListShowCount),
            ChatType.PrivateChat => (privateChatList, PrivateChatListShowCount),
            ChatType.NearbyChat => (nearbyChatList, NearbyChatListShowCount),
            ChatType.TroopsChat => (troopsChatList, TroopsChatListShowCount),
            _ => (systemChatList, SystemChatListShowCount),
        };
        if (most != 0 && list.Count >= most)
            list.RemoveAt(0);
        list.Add(line);
        worldChatDataChange |= channel == ChatType.WorldChat;
        systemChatDataChange |= channel == ChatType.SystemChat;
        isHaveNewChatData = true;
    }

    /// <summary>A line of the player's own game for the channel that is chosen: mostly why they can't write there now.</summary>
    public void AddChatInfo(ChatContentType contentType, string inputContent)
    {
        var line = new ChatData { Type = (int)PlayerDataManager.Single().selectChatChannel, ContentType = (int)contentType };
        line.SpokenAt(Auxiliary.GetNowTime());
        if (contentType == ChatContentType.TextContent)
        {
            line.ChatContent = inputContent;
            line.NickName = playerData.GetInstance().selfData.playeName;
            line.HeadId = playerData.GetInstance().iconData.icon_id;
        }
        else
        {
            line.showType = 1;
            line.ChatContent = contentType == ChatContentType.NotSpeakFast ? WaitText((ChatType)line.Type)
                : Tips.TryGetValue(contentType, out var key) ? TI18N.GetLang(key) : "";
        }

        if (line.ChatContent.Length > 0)
        {
            if (contentType is not (ChatContentType.NotSpeakFast or ChatContentType.NoCharacter))
                AddChatInfoToList(line);
            else if (UIChatPanel.Instance.Alive() is { } window)
                window.ShowChatTip(line);
        }

        MessageController.Instance.ReceiveMessageList(MessageID.common_server_chat_msg_notify);
    }

    /// <summary>Somebody spoke: the player waits before writing there, unless they wait already.</summary>
    public void BeginWait(ChatType channel)
    {
        if (channel == ChatType.WorldChat && IsSpeakTime)
            IsSpeakTime = false;
        else if (channel == ChatType.SocietyChat && SocietyIsSpeakTime)
            SocietyIsSpeakTime = false;
    }

    public void ClearWorldChatData() => worldChatList.Clear();

    /// <summary>The badge before a line of that channel, as an emoticon's code.</summary>
    public string GetChannelLabel(ChatData line) => (ChatType)line.Type switch
    {
        ChatType.SystemChat => "{2000} ",
        ChatType.WorldChat => "{2002} ",
        ChatType.SocietyChat => "{2003} ",
        ChatType.PrivateChat => "{2004} ",
        ChatType.Personage => "{2001} ",
        _ => "",
    };

    /// <summary>The lines of the line's channel; none for those of the system.</summary>
    public List<ChatData>? GetChatDataList(ChatData line) => (ChatType)line.Type switch
    {
        ChatType.WorldChat => worldChatList,
        ChatType.SocietyChat => societyChatList,
        ChatType.PrivateChat => privateChatList,
        ChatType.NearbyChat => nearbyChatList,
        ChatType.TroopsChat => troopsChatList,
        _ => null,
    };

    private int CountOf(ref int count) => count < 0 ? count = chatlimiCount : count;

    private string WaitText(ChatType channel)
    {
        var left = channel switch
        {
            ChatType.WorldChat => (int)(WorldWait - SpeakTimer + 0.5f),
            ChatType.SocietyChat => (int)(societySpeakRateLimit - SocietySpeakTimer + 0.5f),
            _ => 0,
        };
        return left < 1 ? TI18N.GetLang(OneMoment) : $"{TI18N.GetLang(WaitBefore)}{left}{TI18N.GetLang(WaitAfter)}";
    }
}
