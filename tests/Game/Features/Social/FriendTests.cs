/*
 * Checks how Global files single lines of friends' talks, without the wire between.
 * AnalysisFriendMessageByDic puts a line under the other person: unread ones into chatDataNewDic,
 * the player's own into chatDataOldDic. From these talks GetHistoryList orders the recent
 * contacts.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class FriendTests : IDisposable
{
    private readonly Screen screen = new();

    public FriendTests() => playerData.GetInstance().selfData.playerId = 7;

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Without gvid a line is text. With it, an empty gvte makes it a voice line that shows c, and
    /// a filled one replaces c. A pv of 150 becomes 1, 99 stays 99, and a missing one is 0.
    /// </summary>
    [Theory]
    [InlineData("""{"pid":9,"tid":7,"pn":"Rowan","c":"Hello [b]","pv":150,"tp":3,"ct":1000}""", 9, ChatContentType.TextContent, "Hello [b]", 1)]
    [InlineData("""{"pid":9,"tid":7,"pv":99,"gvid":"v1","gvti":2.5,"gvte":"","c":"x"}""", 9, ChatContentType.VoiceContent, "x", 99)]
    [InlineData("""{"pid":9,"tid":7,"gvid":"v1","gvte":"said","tp":9}""", 9, ChatContentType.GVContent, "said", 0)]
    public void Lines_of_others_wait_unread(string json, long partner, ChatContentType kind, string text, int vip)
    {
        Global.AnalysisFriendMessageByDic((JsonMap)Jsontext.ReadeData(json)!);
        var line = Assert.Single(Global.chatDataNewDic[partner]);
        Assert.Equal((kind, text, vip, false), (line.contentType, line.chatContent, line.vip, line.isSelf));
        Assert.Empty(Global.chatDataOldDic);
        // Unread lines belong to the account, so they must go with it.
        Statics.ResetAccount();
        Assert.Empty(Global.chatDataNewDic);
    }

    [Fact]
    public void Own_lines_are_filed_under_whom_they_went_to_and_lead_the_recent_contacts()
    {
        var friends = Global.FriendMgrModel;
        foreach (var id in new[] { 8, 9, 10 })
            friends.friendList.Add(id, new FriendModel { friendId = id });
        friends.strangerList.Add(11, new FriendModel { friendId = 11 });
        Tell(from: 7, to: 8, at: 100);
        Tell(from: 9, to: 7, at: 200);
        Tell(from: 10, to: 7, at: 300);
        Tell(from: 10, to: 7, at: 400);
        // An own line needs no reading, so it is filed as old at once.
        Assert.True(Global.chatDataOldDic[8][0].isSelf);
        // Friend 10, last heard at 400, comes before 8 at 100; stranger 11 follows without any
        // line.
        Assert.Equal([10L, 8L, 11L], friends.GetHistoryList().Select(f => f.friendId));

        static void Tell(int from, int to, int at) =>
            Global.AnalysisFriendMessageByDic(new JsonMap { ["pid"] = from, ["tid"] = to, ["pn"] = "", ["c"] = "", ["ct"] = at, ["tp"] = 3 });
    }
}
