/*
 * Keeps the relation lists in Global.FriendMgrModel in step with the server and tells the open
 * friend views about changes. RegistAllHandle ties each message id to a handler. Eighteen go
 * through Take, which checks for data and refusal, runs the handler and updates the badges; two
 * get the raw packet and check it themselves. Handlers change the model first and the views
 * second, so a closed view misses nothing in the model. Unread chat lines in Global.chatDataNewDic
 * are kept in step with the lists as well.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about friends: who they are, who wants to be one, and who is shut out.</summary>
public sealed partial class CFriendHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    // The relations as the server numbers them.
    private const int Friend = 1, BlackList = 2, Stranger = 3, Invitee = 4, Inviter = 5;

    private const int NobodyFound = 101958, Asked = 101959, AskedAll = 101960;

    private static FriendMgrModel Model => Global.FriendMgrModel;

    /// <summary>
    /// Gives null while the contacts are closed, so calls through it are skipped and only the model
    /// changes.
    /// </summary>
    private static UiContectPanelCtrl? Contacts => Open(UIFriendPanelMgr.Instance?.contectPanelCtrl);

    private static AddFriendCtrl? AddView => Open(UIFriendPanelMgr.Instance?.addFriendPanelCtrl);

    public override void RegistAllHandle()
    {
        Take(MessageID.common_player_friend_list_ret, FriendsListResult1);
        Take(MessageID.common_recommended_friend_list_ret, FriendsRecommendResult1);
        Take(MessageID.common_search_friend_ret, FriendsSearchResult1);
        // This handler also wants refusals, because they carry the count of collections left.
        Take(MessageID.common_friend_quick_action_ret, GetOrGivePower, isRefusedToo: true);
        RegistHandle(MessageID.common_query_player_info_ret, commonQueryPlayerInfoRet);
        Take(MessageID.common_allow_add_friend_ret, AgreeOrRefuseResult1);
        Take(MessageID.common_add_friend_ret, FriendsAddtResult1);
        Take(MessageID.common_add_friend_notify, FriendsAddtNotify);
        Take(MessageID.common_delete_friend_ret, FriendsDeleteResult1);
        Take(MessageID.common_del_friend_notify, FriendsDeleteNotify);
        Take(MessageID.common_sendjitui_notify, PowerNotify);
        Take(MessageID.common_friend_function_list_ret, FriendPkInfo);
        Take(MessageID.common_delete_offlinechat_ret, DeleteOfflineNotification);
        Take(MessageID.common_follow_list_ret, Common_follow_list_ret);
        Take(MessageID.common_follow_msg_list_ret, Common_follow_msg_list_ret);
        Take(MessageID.common_follow_ret, Common_follow_ret);
        Take(MessageID.common_friend_stranger_ret, AddStranger);
        Take(MessageID.common_friend_notify_push, Common_friend_notify_push);
        RegistHandle(MessageID.common_init_friend_fight_ret, FriendPk);
        Take(MessageID.common_friend_fight_settlement_ret, FriendPkResult);
    }

    /// <summary>The list of a relation; none for a number that isn't one.</summary>
    public static OrderedDictionary<long, FriendModel>? ListOf(int type) => type switch
    {
        Friend => Model.friendList,
        BlackList => Model.blackList,
        Stranger => Model.strangerList,
        Invitee => Model.inviteeList,
        Inviter => Model.inviterList,
        _ => null,
    };

    /// <summary>A view that the player has before them, or none.</summary>
    private static T? Open<T>(T? view) where T : Component => view.Alive() is { IsActiveAndEnabled: true } open ? open : null;

    /// <summary>Lets an open view show itself anew.</summary>
    private static void Refresh(Component? view)
    {
        // Turning the component off and on again makes it run its enabling code, which is what
        // shows it anew. The pair is assigned from left to right, so it ends up on.
        if (Open(view) is { } open)
            (open.Enabled, open.Enabled) = (false, true);
    }

    /// <summary>A player as the server tells of one. The entry of a friend says more.</summary>
    /// <exception cref="FormatException">Something is missing without which nobody could be shown.</exception>
    private static FriendModel PlayerDate(JsonMap? data, JsonMap? data1 = null)
    {
        // The exception is meant for Take, which logs it and drops the message. Callers should
        // therefore read all players before they change a list.
        if (data == null)
            throw new FormatException("解析消息有问题");
        var player = new FriendModel
        {
            friendId = AscertainUtil.TryGetLong(data, "playerId", 0),
            friendAccountId = AscertainUtil.TryGetLong(data, "account", 0), vipLevel = AscertainUtil.TryGetByte(data, "vip", 0),
            friendName = AscertainUtil.TryGetString(data, "name", ""), friendLevel = AscertainUtil.TryGetInt(data, "level", 0),
            friendHeroId = AscertainUtil.TryGetInt(data, "heroId", 0),
            friendSkinId = AscertainUtil.TryGetInt(data, "heroSkin", 0), isOnLine = IsSet(data, "online"),
            fightValue = AscertainUtil.TryGetInt(data, "afc", 0), societyName = AscertainUtil.TryGetString(data, "unionname", ""),
        };
        // Without the friend's own entry the gift flags, closeness and fight counts keep their
        // defaults.
        if (data1 == null)
            return player;
        (player.canGet, player.canSend) = (IsSet(data1, "canget"), IsSet(data1, "cansend"));
        player.friendCloseValue = AscertainUtil.TryGetInt(data1, "relation", 0);
        player.daily = AscertainUtil.TryGetInt(data1, "daily", 0);
        player.fightCount = AscertainUtil.TryGetInt(data1, "fight", 0);
        return player;

        // These flags are required: a missing key throws, while other missing fields become 0 or
        // empty. Only the text "1" counts as set.
        static bool IsSet(JsonMap map, string key) =>
            map.TryGetValue(key, out var value) ? Json.TextOf(value) == "1" : throw new FormatException("解析消息有问题");
    }

    /// <summary>
    /// A missing key or a value that isn't a list gives an empty sequence, and entries that aren't
    /// maps are left out.
    /// </summary>
    private static IEnumerable<JsonMap> Maps(JsonMap data, string key) =>
        Json.Values(data.GetValueOrDefault(key))?.OfType<JsonMap>() ?? [];

    /// <summary>
    /// The list is built at once, so a bad entry throws here and not later, halfway through a
    /// change.
    /// </summary>
    private static List<FriendModel> Players(JsonMap data, string key) =>
        [.. Maps(data, key).Select(static player => PlayerDate(player))];

    /// <summary>
    /// Takes a message: when the server refused what was asked for, the player reads why, and nothing else happens. Afterwards
    /// the badges are right again. A message that can't be understood changes nothing more.
    /// </summary>
    private void Take(uint message, Func<JsonMap, bool> handle, bool isRefusedToo = false) => RegistHandle(message, packet =>
    {
        if (packet.data is not { } data)
            return false;
        try
        {
            // "ret" is checked only if it is there, since notifications may come without it. A
            // refusal counts as taken, and leaves the badges alone.
            if (!isRefusedToo && data.ContainsKey("ret") && !Succeeded(packet))
                return true;
            var isTaken = handle(data);
            // The badges are updated even if the handler returned false, but not after an
            // exception.
            Global.ShowOrHideFriendRedTip();
            return isTaken;
        }
        catch (FormatException exception)
        {
            Log.Error($"{message}有问题: {exception.Message}");
            return false;
        }
    });

    private static bool FriendsListResult1(JsonMap data)
    {
        // All relations are read before any is stored. A bad entry in the last one thus leaves
        // every list of the model as it was, instead of mixing old and new.
        var read = new List<(int Type, OrderedDictionary<long, FriendModel> People)>();
        foreach (var (key, type) in (ReadOnlySpan<(string, int)>)[("friend", Friend), ("inviter", Inviter), ("black", BlackList),
            ("stranger", Stranger), ("invitee", Invitee)])
        {
            // A relation that wasn't sent keeps its present list; an empty array replaces it with
            // an empty one.
            if (data.GetValueOrDefault(key) is not Array)
                continue;
            var people = new OrderedDictionary<long, FriendModel>();
            // For friends the entry itself is passed along too, as it holds the gift flags beside
            // "info". If an id comes twice, the later entry wins.
            foreach (var player in Maps(data, key)
                .Select(entry => PlayerDate(entry.GetValueOrDefault("info") as JsonMap, type == Friend ? entry : null)))
                people[player.friendId] = player;
            read.Add((type, people));
        }

        foreach (var (type, people) in read)
        {
            switch (type)
            {
                case Friend: Model.friendList = people; break;
                case BlackList: Model.blackList = people; break;
                case Stranger: Model.strangerList = people; break;
                case Invitee: Model.inviteeList = people; break;
                case Inviter: Model.inviterList = people; break;
            }
        }

        // Unlike the counts below, which keep their value when missing, fightMax falls to 0.
        Model.fightMax = AscertainUtil.TryGetInt(data, "fightmax", 0);
        if (data.GetValueOrDefault("offlinechat") is Array)
        {
            // These are all lines that wait, also those that came before the connection was lost.
            Global.chatDataNewDic.Clear();
            foreach (var line in Maps(data, "offlinechat").SelectMany(static said => Maps(said, "chatlist")))
                Global.AnalysisFriendMessageByDic(line);
        }

        Model.todayStrengthCollectedCount = AscertainUtil.TryGetInt(data, "bqt", Model.todayStrengthCollectedCount);
        // One number sets both counts, so right after this message they are equal.
        Model.todayPkHaveCount = Model.allPkCount = AscertainUtil.TryGetInt(data, "bat", Model.todayPkHaveCount);
        return true;
    }

    private static bool FriendsRecommendResult1(JsonMap data)
    {
        var players = Players(data, "item");
        AddView?.CreatePrefab(players);
        return true;
    }

    private static bool FriendsSearchResult1(JsonMap data)
    {
        // Nobody found is told by the missing key; an "item" that is there but empty shows an
        // empty result without the tip.
        if (!data.ContainsKey("item"))
        {
            Control.Tip(NobodyFound);
            return true;
        }

        var players = Players(data, "item");
        // Two views can search. The one for adding friends goes first, and the contacts take the
        // result only while their blackObj is active.
        if (AddView is { } view)
            view.CreatePrefab(players);
        else if (Contacts is { blackObj.Active: true } contacts)
            contacts.ShowBlackItem(players);
        return true;
    }

    private static bool FriendsAddtResult1(JsonMap data)
    {
        var type = AscertainUtil.TryGetInt(data, "types", 0);
        // Type 1 goes to inviterList and not to friendList: the other player has been asked but
        // hasn't agreed yet. Types other than 1 and 2 are ignored.
        var list = type == Friend ? Model.inviterList : type == BlackList ? Model.blackList : null;
        if (list == null)
            return true;
        if (data.GetValueOrDefault("info") is JsonMap info)
        {
            var player = PlayerDate(info);
            list[player.friendId] = player;
            if (type == Friend && Contacts != null)
                Control.Tip(Asked);
        }

        // Shutting somebody out ends here, so "infolist" below serves only requests for
        // friendship.
        if (type == BlackList)
        {
            Contacts?.OnBlackListed();
            return true;
        }

        if (!data.ContainsKey("infolist"))
            return true;
        // Asking several players at once brings them in "infolist"; ids already in the list are
        // overwritten.
        foreach (var player in Players(data, "infolist"))
            list[player.friendId] = player;
        if (AddView is { } view)
        {
            Control.Tip(AskedAll);
            view.ShowOthers();
        }

        return true;
    }

    private static bool FriendsAddtNotify(JsonMap data)
    {
        // The player is read before the type is looked at, so a message without "info" is an error
        // even for an unknown type.
        var (type, player) = (AscertainUtil.TryGetInt(data, "types", 0), PlayerDate(data.GetValueOrDefault("info") as JsonMap));
        if (ListOf(type) is not { } list)
            return true;
        // TryAdd leaves a known entry as it is and returns false, so a repeated message doesn't
        // play the sound again.
        if (list.TryAdd(player.friendId, player) && type == Friend)
            AudioController.Instance.PlayUISound("badge", false, true);
        Contacts?.ChangeFriendState(GroupOf(type));
        if (type == Invitee)
            Refresh(UIFriendPanelMgr.Instance?.friendApplyCtrl);
        return true;
    }

    private static bool FriendsDeleteResult1(JsonMap data)
    {
        // The answer to the player's own deletion tells the contacts first, then shares the rest
        // with the notification of being deleted.
        Contacts?.OnDeleted();
        return FriendsDeleteNotify(data);
    }

    private static bool FriendsDeleteNotify(JsonMap data)
    {
        var type = AscertainUtil.TryGetInt(data, "types", 0);
        if (ListOf(type) is not { } list)
            return true;
        var id = AscertainUtil.TryGetLong(data, "destId", 0);
        list.Remove(id);
        // Waiting lines are kept while the player is still a friend or a stranger. Deleting a
        // friend who is also in strangerList therefore loses none.
        if (!Model.friendList.ContainsKey(id) && !Model.strangerList.ContainsKey(id))
            Global.chatDataNewDic.Remove(id); // nobody is left to be answered
        Contacts?.ChangeFriendState(GroupOf(type));
        return true;
    }

    /// <summary>The group of the contacts that shows a relation.</summary>
    private static byte GroupOf(int type) => type switch { Friend => 0, BlackList => 2, _ => 1 };

    private static bool AgreeOrRefuseResult1(JsonMap data)
    {
        const int Accepted = 1;
        var id = AscertainUtil.TryGetLong(data, "destId", 0);
        // The player is looked up before the removal below, which would lose the entry. The same
        // FriendModel moves over, and a friend who is already listed isn't replaced.
        if (AscertainUtil.TryGetInt(data, "types", 0) == Accepted && Model.inviteeList.TryGetValue(id, out var player))
            Model.friendList.TryAdd(id, player);
        // An id of 0 stands for all requests and empties the list; any other id removes that one,
        // whether it was accepted or refused.
        if (id == 0)
            Model.inviteeList.Clear();
        else
            Model.inviteeList.Remove(id);
        Refresh(UIFriendPanelMgr.Instance?.friendApplyCtrl);
        return true;
    }

    private static bool AddStranger(JsonMap data)
    {
        if (data.GetValueOrDefault("info") is not JsonMap info)
            return false;
        // The key is the message's destId, not the id inside "info". Somebody already in the list
        // keeps the old entry.
        Model.strangerList.TryAdd(AscertainUtil.TryGetLong(data, "destId", 0), PlayerDate(info));
        return true;
    }

    /// <summary>What somebody wrote was read: it belongs to the conversation, and to its file.</summary>
    private static bool DeleteOfflineNotification(JsonMap data)
    {
        var id = AscertainUtil.TryGetLong(data, "destId", 0);
        // The lines are taken out and handed over in one step. A second message for the same id
        // finds nothing and returns, so no line is added or saved twice.
        if (!Global.chatDataNewDic.Remove(id, out var lines))
            return true;
        // New lines go behind those already seen, which keeps their order. Without an earlier
        // conversation the list itself becomes the conversation.
        if (Global.chatDataOldDic.TryGetValue(id, out var seen))
            seen.AddRange(lines);
        else
            Global.chatDataOldDic[id] = lines;
        lines.ForEach(FriendFileTool.Instance.SaveFriendInfo);
        // The red mark is asked for after the lines have left chatDataNewDic, so that they no
        // longer count as waiting.
        Contacts?.IsShowRed();
        return true;
    }
}
