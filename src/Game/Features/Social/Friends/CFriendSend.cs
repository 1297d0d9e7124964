namespace Harbour.Game;

/// <summary>Asks the server about friends.</summary>
public sealed class CFriendSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public const byte Friend = 1, BlackList = 2;
    public const byte Collect = 1, Give = 2;

    public void GetFriendsList() => NormalSend(MessageID.common_player_friend_list_req, C2SMessageType.ActiveWait);

    public void FriendsRecommendRequest() => NormalSend(MessageID.common_recommended_friend_list_req, C2SMessageType.ActiveWait);

    /// <summary>Looks for players by name or number.</summary>
    public void Search(string text) => Send(MessageID.common_search_friend_req, new JsonMap { ["destId"] = text, ["types"] = 2 });

    /// <summary>Asks somebody, or everybody of a list, to be a friend; or shuts somebody out.</summary>
    public void FriendsAdd1(long id, byte type, List<FriendModel>? model = null)
    {
        var body = About(id, type);
        if (model != null)
            body["list"] = model.ConvertAll(static player => player.friendId).ToArray();
        Send(MessageID.common_add_friend_req, body);
    }

    public void FriendsAdd(long id, long aid) =>
        Send(MessageID.common_add_friend_req, new JsonMap { ["arg1"] = id, ["arg2"] = aid });

    /// <summary>Takes somebody out of the first list that has them.</summary>
    public void FriendsDelete(long id)
    {
        if (Enumerable.Range(1, 5).FirstOrDefault(type => CFriendHandle.ListOf(type)!.ContainsKey(id)) is not 0 and var type)
            Send(MessageID.common_delete_friend_req, new JsonMap { ["destId"] = id, ["types"] = type });
        else
            GameDebug.LogError("好友类型不正确", DebugLevel.None);
    }

    /// <param name="id">0 answers everybody who asked.</param>
    /// <param name="type">1 accepts, 2 refuses.</param>
    public void FriendsAgreeOrRefuse(long id, int type) =>
        Send(MessageID.common_allow_add_friend_req, new JsonMap { ["destId"] = id, ["types"] = type });

    /// <summary>The player has read what somebody wrote.</summary>
    public void DeleteOfflineNotification(long id) =>
        Send(MessageID.common_delete_offlinechat_req, new JsonMap { ["destId"] = id });

    public void AddStranger(long destId) => Send(MessageID.common_friend_stranger_req, new JsonMap { ["destId"] = destId });

    /// <param name="types">1 collects energy, 2 gives some.</param>
    /// <param name="id">0 means all friends.</param>
    public void GetOrGivePower(byte types, long id) => Send(MessageID.common_friend_quick_action_req, About(id, types));

    public void GetPkInfo(long id) => Send(MessageID.common_friend_function_list_req, new JsonMap { ["destId"] = id });

    public void GetAttentionList() => NormalSend(MessageID.common_follow_list_req, C2SMessageType.ActiveWait);

    public void GetAttentionMessageList() => NormalSend(MessageID.common_follow_msg_list_req, C2SMessageType.ActiveWait);

    /// <param name="isAttention">1 when the player follows them already, and wants to stop.</param>
    public void Attention(long destId, byte isAttention) =>
        Send(MessageID.common_follow_req, new JsonMap { ["destId"] = destId, ["isAttention"] = isAttention });

    private static JsonMap About(long id, byte type) => new() { ["destId"] = id, ["types"] = type };

    private void Send(uint message, JsonMap body) => PackNormalKvpAndSend(message, body, C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CFriendSend GetFriendSend() => Of<CFriendSend>();
}
