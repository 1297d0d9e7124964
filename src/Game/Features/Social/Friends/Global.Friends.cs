/*
 * Keeps the player's friend lists and conversations, and the red dots that depend on them. Lists
 * from another model are taken over by the FriendMgrModel setter, which raises events for those
 * that were replaced. Chat lines from the server are read by ReadLine, filed by partner as old or
 * new, passed to the contacts view if it is open, and then reflected in the dots. Waiting is the
 * one place that decides what counts as waiting, for the dots as well as for the tab that opens
 * first.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Friends, and what was said among them.
public static partial class Global
{
    // Places of the friends panel's red dots.
    private const int UnreadDot = 0;
    /// <summary>
    /// These are indexes into the panel's redObjs, so they must follow the order of that list.
    /// </summary>
    private const int ApplicationsDot = 2;
    private const int EnergyDot = 3;
    private const int UnreadTabDot = 5;

    /// <summary>Lines that were read or are the player's own, by the other player.</summary>
    public static OrderedDictionary<long, List<FriendChatData>> chatDataOldDic = [];

    /// <summary>Lines that weren't read yet, by who wrote them.</summary>
    public static OrderedDictionary<long, List<FriendChatData>> chatDataNewDic = [];

    /// <summary>
    /// The setter keeps this object and swaps only its lists, so references to the model stay
    /// valid.
    /// </summary>
    private static FriendMgrModel friendMgrModel = new();

    public static event Action? OnFriendValueChangeEvent;

    public static event Action? OnBlackValueChangeEvent;

    public static event Action? OnApplyListValueChangeEvent;

    public static event Action? OnStrangerValueChangeEvent;

    /// <summary>Taking over another model's lists tells those who show them.</summary>
    public static FriendMgrModel FriendMgrModel
    {
        get => friendMgrModel;
        set
        {
            // Replaced without a comparison, and without an event of its own.
            friendMgrModel.friendList = value.friendList;
            // Must be worked out before Takes replaces the list. Going from three applications to
            // two raises the friends event and then the applications event; going from two to
            // three raises only the latter.
            var hasFewer = value.inviteeList.Count < friendMgrModel.inviteeList.Count;
            if (Takes(ref friendMgrModel.inviteeList, value.inviteeList))
            {
                if (hasFewer)
                    OnFriendValueChangeEvent?.Invoke();
                OnApplyListValueChangeEvent?.Invoke();
            }

            if (Takes(ref friendMgrModel.strangerList, value.strangerList))
                OnStrangerValueChangeEvent?.Invoke();
            if (Takes(ref friendMgrModel.blackList, value.blackList))
                OnBlackValueChangeEvent?.Invoke();
        }
    }

    /// <summary>
    /// Files a line that the server brought: the player's own under whom it went to, others under who wrote it.
    /// </summary>
    public static void AnalysisFriendMessageByDic(JsonMap data)
    {
        // Without the key, the type from an earlier message stays.
        if (data.ContainsKey("ctp"))
            playerData.GetInstance().friendListData.sendMessageType = AscertainUtil.TryGetInt(data, "ctp", 0);
        var line = ReadLine(data);
        // If the player is 7, a line from 7 to 9 is filed under 9 in the old lines, and the answer
        // from 9 to 7 under 9 in the new ones. Both directions thus share one key.
        var partner = line.isSelf ? line.tId : line.id;
        var lines = line.isSelf ? chatDataOldDic : chatDataNewDic;
        if (!lines.TryGetValue(partner, out var conversation))
            lines.Add(partner, conversation = []);
        conversation.Add(line);
        // Only the player's own lines are saved at this point; those of others go to the unread
        // ones.
        if (line.isSelf)
            FriendFileTool.Instance.SaveFriendInfo(line);
        // A view that is closed or hidden gets nothing here, but the line is already filed.
        if (UIFriendPanelMgr.Instance?.contectPanelCtrl.Alive() is { Object.ActiveInTree: true } open)
            open.CreateChatItem(partner, line);
        // Has to follow the filing, since the dots are worked out from the dictionaries.
        ShowOrHideFriendRedTip();
    }

    /// <summary>
    /// Unread is judged by the number of conversations, not of lines, so a conversation that was
    /// read must be removed with its key. Energy counts only if some is there and the player may
    /// still collect today.
    /// </summary>
    private static (bool HasUnread, bool HasApplications, bool HasEnergy) Waiting =>
        (chatDataNewDic.Count > 0, friendMgrModel.inviteeList.Count > 0,
            friendMgrModel is { canGetCount: > 0, todayStrengthCollectedCount: > 0 });

    /// <summary>The tab of the friends panel to which its red dot leads.</summary>
    internal static int WaitingFriendTab =>
        Waiting switch { { HasUnread: true } => 0, { HasApplications: true } => 1, { HasEnergy: true } => 2, _ => 0 };

    /// <summary>Brings the red dots of chat and friends panel in line with what waits for the player.</summary>
    public static void ShowOrHideFriendRedTip()
    {
        var (hasUnread, hasApplications, hasEnergy) = Waiting;
        // && binds before ||: unread lines light the dot even in quiet mode, while applications
        // and energy do so only outside it.
        if (UIChat.Instance.Alive()?.friendBtnRed.Alive() is { } dot)
            dot.Active = hasUnread || !UI_Setting.IsQuiet && (hasApplications || hasEnergy);
        if (UIFriendPanelMgr.Instance is not { } panel)
            return;
        Show(panel, ApplicationsDot, hasApplications);
        Show(panel, EnergyDot, hasEnergy);
        Show(panel, UnreadDot, hasUnread);
        Show(panel, UnreadTabDot, hasUnread);
    }

    /// <summary>What friends of that closeness call each other.</summary>
    public static string GetFriendCloseVlaue(int value) => QvDataNodeTable<IntimacyNode>.GetSingleton().DataNodeList?.Values
        .FirstOrDefault(n => n.intimacy_min <= value && value <= n.intimacy_max)?.intimacy_title ?? "";

    private static bool Takes(ref OrderedDictionary<long, FriendModel> list, OrderedDictionary<long, FriendModel> next)
    {
        // Compares the objects, not their contents: a list that was changed in place and passed
        // again raises no event.
        if (ReferenceEquals(list, next))
            return false;
        list = next;
        return true;
    }

    private static void Show(UIFriendPanelMgr panel, int dot, bool isShown)
    {
        // A panel with fewer dots, or with a missing one, is passed over.
        if (dot < panel.redObjs.Count && panel.redObjs[dot] != null)
            panel.redObjs[dot].Active = isShown;
    }

    private static FriendChatData ReadLine(JsonMap data)
    {
        var line = new FriendChatData
        {
            id = AscertainUtil.TryGetLong(data, "pid", 0),
            tId = AscertainUtil.TryGetLong(data, "tid", 0),
            accountId = AscertainUtil.TryGetLong(data, "aid", 0),
            headId = AscertainUtil.TryGetLong(data, "pp", 0),
            nickName = AscertainUtil.TryGetString(data, "pn", ""),
            vip = AscertainUtil.TryGetInt(data, "pv", 0),
            speakingTime = AscertainUtil.TryGetLong(data, "ct", 0),
            chatContent = AscertainUtil.TryGetString(data, "c", ""),
            contentType = ChatContentType.TextContent,
        };
        // Values from 100 up are shown as 1: 130 becomes 1, while 99 stays.
        if (line.vip >= 100)
            line.vip = 1;
        line.time = TimeManager.Instance.ConvertIntDateTime(line.speakingTime)
            .ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        line.isSelf = line.id == playerData.GetInstance().selfData.playerId;
        var type = AscertainUtil.TryGetInt(data, "tp", 0);
        // A number outside the enum's range is logged, and the line keeps the default type instead
        // of being dropped.
        if (type is >= 0 and <= (int)ChatType.TroopsChat)
            line.type = (ChatType)type;
        else
            GameDebug.LogError("类型错误,类型" + type, DebugLevel.None);
        if (Text("gvid") is { Length: > 0 } voice)
            AddVoice(line, voice);
        return line;

        string? Text(string key) => Json.TextOf(data.GetValueOrDefault(key));

        void AddVoice(FriendChatData to, string file)
        {
            to.gvFileId = file;
            if (data.ContainsKey("gvti"))
                to.gvFileTime = AscertainUtil.TryGetFloat(data, "gvti", 0);
            // A recording counts as voice at first. If its words came along too, the type changes
            // to GVContent, and they replace the chat text.
            to.contentType = ChatContentType.VoiceContent;
            if (Text("gvte") is { Length: > 0 } said)
                (to.contentType, to.gvFileText, to.chatContent) = (ChatContentType.GVContent, said, said);
        }
    }
}
