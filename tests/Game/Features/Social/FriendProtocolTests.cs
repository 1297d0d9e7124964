/*
 * Checks how the server's messages about friends change FriendMgrModel, and how talks pass between
 * memory and the player's chat file. Send delivers a framed message through Wire to the registered
 * handlers; Player and Friend build the JSON it carries, and Say wraps one line of a talk. A line
 * from somebody else waits unread in memory and reaches the file once it is read.
 * InitFriendChatInfo reads the file back, which is how the tests see what was kept.
 */
namespace Harbour.Game.Tests;

/// <summary>What the game makes of the server's messages about friends, and the file in which their talks are kept.</summary>
public sealed class FriendProtocolTests : IDisposable
{
    private readonly string home = Directory.CreateTempSubdirectory("friends").FullName;
    private readonly Wire wire;

    public FriendProtocolTests()
    {
        wire = new Wire(home: home);
        CHandleMgr.GetSingle().RegistAllHandle();
        playerData.GetInstance().selfData.playerId = 7;
    }

    private static FriendMgrModel Known => Global.FriendMgrModel;

    /// <summary>
    /// The file belongs to one player: the 7 is the playerId set in the constructor.
    /// </summary>
    private string Log => Path.Combine(home, "friendChat7.txt");

    public void Dispose()
    {
        wire.Dispose();
        Directory.Delete(home, true);
    }

    [Fact]
    public void A_list_is_taken_whole_or_not_at_all_and_what_it_leaves_out_stays()
    {
        Send(MessageID.common_player_friend_list_ret, $$"""{"ret":0,"friend":[{{Friend(1)}}],"black":[{"info":{{Player(2)}}}],"fightmax":10,"bqt":4}""");
        // An empty friend list clears the friends, but black is absent here, so the blacklist
        // stays.
        Send(MessageID.common_player_friend_list_ret, $$"""{"ret":0,"friend":[],"bqt":3}""");
        Assert.Equal((0, 1, 3), (Known.friendList.Count, Known.blackList.Count, Known.todayStrengthCollectedCount));
        // The friend entry lacks fields such as canget, so the message is refused whole. The empty
        // black list before it and the bqt of 9 must not be applied either.
        Send(MessageID.common_player_friend_list_ret, $$"""{"ret":0,"black":[],"friend":[{"info":{{Player(3)}}}],"bqt":9}""");
        Assert.Equal((1, 3), (Known.blackList.Count, Known.todayStrengthCollectedCount));
    }

    [Fact]
    public void A_refused_farewell_keeps_the_friend()
    {
        Send(MessageID.common_add_friend_notify, $$"""{"types":1,"info":{{Player(5)}}}""");
        // A ret other than 0 means refusal, so friend 5 stays.
        Send(MessageID.common_delete_friend_ret, """{"ret":5,"destId":5,"types":1}""");
        Assert.True(Known.friendList.ContainsKey(5));
        Send(MessageID.common_delete_friend_ret, """{"ret":0,"destId":5,"types":1}""");
        Assert.Empty(Known.friendList);
    }

    [Fact]
    public void Energy_is_collected_from_those_who_gave_it()
    {
        Send(MessageID.common_player_friend_list_ret, $$"""{"ret":0,"friend":[{{Friend(1)}},{{Friend(2)}}],"bqt":1}""");
        // The reply names friend 1 alone, so 2 can still be collected from. Closeness and the
        // day's count are taken from the reply, not worked out.
        Send(MessageID.common_friend_quick_action_ret, """{"ret":0,"types":1,"destId":0,"bqt":0,"operlist":[{"friendId":1,"friendrel":6}]}""");
        Assert.Equal((false, true, 6, 0), (Known.friendList[1].canGet, Known.friendList[2].canGet, Known.friendList[1].friendCloseValue, Known.todayStrengthCollectedCount));
        // Types 2 is the sending side: it clears canSend for both friends named, and works without
        // a bqt.
        Send(MessageID.common_friend_quick_action_ret, """{"ret":0,"types":2,"destId":0,"operlist":[{"friendId":1,"friendrel":8},{"friendId":2,"friendrel":2}]}""");
        Assert.DoesNotContain(Known.friendList.Values, static friend => friend.canSend);
    }

    [Fact]
    public void What_was_read_is_kept_also_when_the_file_is_damaged()
    {
        // Once parsed, this text holds quotes, a line break and something that looks like a
        // record, which would spoil the file if written raw.
        Say(from: 1, to: 7, "a \\\"quoted\\\" [ff0000]line\\n{\\\"id\\\":9}");
        // An unread line is not written yet; the reply below, which clears the offline talk with
        // 1, moves it to the file.
        Assert.False(File.Exists(Log));
        Send(MessageID.common_delete_offlinechat_ret, """{"ret":0,"destId":1}""");
        Say(from: 7, to: 1, "mine");
        Say(from: 7, to: 2, "yours");
        // Leaves half a record with no line end, as a broken write would. Lines before it must
        // still load, and the one added after the next reading must not be lost in the torn end.
        File.AppendAllText(Log, "{\"id\":1,\"tId\":7,\"chatCon");
        FriendFileTool.Instance.InitFriendChatInfo();
        Say(from: 7, to: 2, "again");
        FriendFileTool.Instance.InitFriendChatInfo();
        Assert.Equal(["a \"quoted\" [ff0000]line\n{\"id\":9}", "mine"], Global.chatDataOldDic[1].Select(static line => line.chatContent));
        Assert.Equal(["yours", "again"], Global.chatDataOldDic[2].Select(static line => line.chatContent));

        // Memory and file are cleared separately; reading again shows that the file has truly let
        // go of friend 1 and kept 2.
        Global.chatDataOldDic.Remove(1);
        FriendFileTool.Instance.DeleteChatInfo(1);
        FriendFileTool.Instance.InitFriendChatInfo();
        Assert.Equal([2L], Global.chatDataOldDic.Keys);
    }

    private static string Player(int id) => $$"""{"playerId":{{id}},"account":{{id}},"vip":0,"name":"A","level":3,"heroId":0,"heroSkin":0,"online":1,"afc":5,"unionname":""}""";

    /// <summary>
    /// Both canget and cansend start at 1, so a test can watch them being cleared.
    /// </summary>
    private static string Friend(int id) => $$"""{"info":{{Player(id)}},"canget":1,"cansend":1,"relation":0,"daily":0,"fight":0}""";

    /// <summary>
    /// The text goes into the JSON as it stands, so the caller must escape it.
    /// </summary>
    private void Say(int from, int to, string text) =>
        Send(MessageID.common_server_chat_friend_msg_notify_push, $$"""{"pid":{{from}},"tid":{{to}},"aid":0,"pp":0,"pv":0,"pn":"A","c":"{{text}}","ct":5,"tp":3}""");

    private void Send(uint id, string body) => wire.Send(Wire.Frame(id, body));
}
