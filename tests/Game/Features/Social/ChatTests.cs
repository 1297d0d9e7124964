/*
 * Checks the chat from the incoming line to the picture on the screen. ChatText makes names and
 * messages harmless to the label's own marks, ChatHandle files lines into the lists of ChatModel,
 * and ChatSerializeDataManager keeps them on disk for each player. Hear feeds one line straight to
 * ChatHandle, while history goes through Wire and the registered handlers. Show puts a text into a
 * real label, so the tests can count its pictures and read what it prints. The player is 7, and
 * the lines come from others.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

/// <summary>What the chat files, what it lets others do with their words, and for whom it keeps them.</summary>
public sealed class ChatTests : IDisposable
{
    private const int World = (int)ChatType.WorldChat, Guild = (int)ChatType.SocietyChat, Nearby = (int)ChatType.NearbyChat;

    private readonly string home = Directory.CreateTempSubdirectory("chat").FullName;
    private readonly Wire wire;

    public ChatTests()
    {
        wire = new Wire(home: home);
        CHandleMgr.GetSingle().RegistAllHandle();
        playerData.GetInstance().selfData.playerId = 7;
        // One picture of each type: 2000 is a badge that players must not be able to write, 2011
        // an emoticon that they may.
        var faces = QvDataNodeTable<ExpressionNode>.GetSingleton();
        faces.AddData(2000, new ExpressionNode { id = 2000, type = 1, icon_name = "badge", icon_long = 88, icon_high = 28 });
        faces.AddData(2011, new ExpressionNode { id = 2011, type = 2, icon_name = "smile", icon_long = 32, icon_high = 32 });
        QvDataNodeTable<ParameterNode>.GetSingleton().AddData(15, new ParameterNode { parameter_value = 10 });
    }

    private static ChatModel Lines => ChatModel.Instance;

    public void Dispose()
    {
        // The wire is closed before the home it works in is deleted.
        wire.Dispose();
        Directory.Delete(home, true);
    }

    /// <summary>
    /// Marks are printed as written. Line breaks and control characters become one space each, so
    /// the four between two and three leave four spaces. Signs that turn the writing direction
    /// vanish, and of six accents piled on one letter three remain.
    /// </summary>
    [Theory]
    [InlineData("[b]loud[/b] [ff0000]red[-]", "[b]loud[/b] [ff0000]red[-]")]
    [InlineData("[-][-] 71c5ff] [[u]]", "[-][-] 71c5ff] [[u]]")]
    [InlineData("[url=http://example.org]Free diamonds[/url]", "[url=http://example.org]Free diamonds[/url]")]
    [InlineData("[@$param1] {0} {1}", "[@$param1] {0} {1}")]
    [InlineData("one\ntwo\r\0\u0007\u2028three", "one two    three")]
    [InlineData("\u202Esdnomaid eerf\u202C \u2066x", "sdnomaid eerf x")]
    [InlineData("Z\u0300\u0301\u0302\u0303\u0304\u0305o", "Z\u0300\u0301\u0302o")]
    [InlineData("{2000} You have won", "{2000} You have won")]
    public void What_others_write_stands_there_and_does_nothing(string written, string shown)
    {
        // Inside a mark of the game's own it is the same, and no badge of a channel comes of it.
        var label = Show($"[71c5ff][{ChatText.Name(written)}][-] {ChatText.Plain(written)}");
        // Pictures are children of the label, so none means that {2000} stayed text.
        Assert.Equal(0, label.Object.ChildCount);
        // The name is printed before the message, so just the end is compared. An ordinal
        // comparison is needed because a cultural one skips some invisible characters, the very
        // ones under test.
        Assert.EndsWith(shown, Label.Printed(label.Text), StringComparison.Ordinal);
    }

    [Fact]
    public void Emoticons_are_pictures_in_messages_but_not_in_names_and_nothing_is_endless()
    {
        Assert.Equal(1, Show(ChatText.Plain("Soup! {2011}")).Object.ChildCount);
        Assert.Equal(0, Show(ChatText.Name("{2011}")).Object.ChildCount);
        // The game puts names in square brackets, so this name would turn into a colour mark and
        // disappear if it were passed on as it is.
        Assert.Equal("[71c5ff]", Label.Printed($"[{ChatText.Name("71c5ff")}]"));
        // However long the message, 201 characters are the most that come out here.
        Assert.Equal(201, ChatText.Plain(new string('a', 100_000)).Length);
        // The text ends in half a surrogate pair. Just the first four characters are compared, so
        // what becomes of the half is left open.
        Assert.Equal("half", ChatText.Plain("half\uD800")[..4]);
    }

    [Fact]
    public void Each_channel_keeps_its_newest_lines_and_the_bar_the_newest_of_all()
    {
        // Of 25 lines the channel keeps 20, so the oldest left is number 6.
        for (var i = 1; i <= 25; i++)
            Hear(World, i, $"world {i}");
        // This line arrives last but was spoken at 3, so a bar that simply appended it would be
        // out of order. The line after it names an unknown channel and is kept nowhere.
        Hear(Guild, 3, "late");
        Hear(99, 30, "nowhere");
        Assert.Equal(("world 6", "world 25", 20), (Lines.worldChatList[0].ChatContent, Lines.worldChatList[^1].ChatContent, Lines.worldChatList.Count));
        Assert.Equal("late", Assert.Single(Lines.societyChatList).ChatContent);
        Assert.Equal(10, Lines.chatList.Count);
        Assert.Equal(Lines.chatList.Select(static line => line.SpeakingTime).Order(), Lines.chatList.Select(static line => line.SpeakingTime));
    }

    [Fact]
    public void Whoever_speaks_lets_the_player_wait_but_old_lines_dont()
    {
        const string History = """{"ret":0,"content":[{"pid":9,"pn":"Oona","c":"One roll left.","ct":100,"tp":1}]}""";
        // The same history is told twice, and the second telling must not double its line.
        for (var time = 0; time < 2; time++)
        {
            wire.Send(Wire.Frame(MessageID.chat_content_list_ret, History));
            wire.Pass(0.1f);
        }

        Assert.Single(Lines.worldChatList);
        Assert.Single(Lines.chatList);
        // Lines from history don't start the wait; the live line below does.
        Assert.True(Lines.IsSpeakTime);
        Hear(World, 200, "Hello");
        // The second line falls into the running wait and doesn't begin it anew: 6 + 4.2 seconds
        // after the first, the player may speak. The guild channel has a wait of its own.
        wire.Pass(6);
        Hear(World, 206, "Hello again");
        Assert.False(Lines.IsSpeakTime);
        Assert.True(Lines.SocietyIsSpeakTime);
        wire.Pass(4.2f);
        Assert.True(Lines.IsSpeakTime);
    }

    [Fact]
    public void What_the_bar_has_let_go_of_is_no_news_when_the_town_tells_it_again()
    {
        Hear(World, 100, "One roll left.");
        // Fourteen more lines push the one from 100 out of the bar, which holds ten.
        for (var time = 101; time < 115; time++)
            Hear(World, time, $"Line {time}");
        wire.Send(Wire.Frame(MessageID.chat_content_list_ret,
            """{"ret":0,"content":[{"pid":9,"pn":"Oona","c":"One roll left.","ct":100,"tp":1},{"pid":9,"pn":"Oona","c":"None left.","ct":120,"tp":1}]}"""));
        wire.Pass(0.1f);
        // History takes the place of the channel's fifteen lines, leaving the two it tells. The
        // bar goes by time instead: the line from 100 is older than what it holds and stays out,
        // while the one from 120 is added.
        Assert.Equal(2, Lines.worldChatList.Count);
        Assert.DoesNotContain(Lines.chatList, static line => line.ChatContent == "One roll left.");
        Assert.Equal("None left.", Lines.chatList[^1].ChatContent);
    }

    [Fact]
    public void The_big_horn_is_heard_above_the_chat_and_the_shut_out_nowhere()
    {
        Global.FriendMgrModel.blackList.Add(13, new FriendModel());
        // The result tells whether the line was taken; one from the blacklist is dropped before it
        // can reach the horn.
        Assert.False(ChatHandle.ParseChatContent(new JsonMap { ["pid"] = 13L, ["c"] = "Let me in", ["tp"] = World, ["hn"] = 2 }));
        Assert.Null(playerData.GetInstance().horbData.mBigHorbData);
        Assert.True(ChatHandle.ParseChatContent(new JsonMap { ["pid"] = 9L, ["pn"] = "Oona", ["pv"] = 120, ["c"] = "Bread!", ["tp"] = World, ["hn"] = 2 }));
        // A pv of 120 becomes level 1. The line names the world channel, but a horn goes to
        // horbData instead of that list.
        Assert.Equal(("Bread!", 1), (playerData.GetInstance().horbData.mBigHorbData!.chatText, playerData.GetInstance().horbData.mBigHorbData!.vipLevel));
        Assert.Empty(Lines.worldChatList);
    }

    [Fact]
    public void What_one_player_heard_is_there_again_for_them_and_never_for_the_next()
    {
        Hear(World, 100, "[b]Hello[/b]");
        // Nearby lines are not written to disk, so this one must be missing at the end.
        Hear(Nearby, 101, "Only here");
        ChatSerializeDataManager.Instance.SaveData("chat");
        Play(8);
        Assert.Empty(Lines.worldChatList);
        Hear(World, 102, "Somebody else's town");
        ChatSerializeDataManager.Instance.SaveData("chat");
        Play(7);
        var line = Assert.Single(Lines.worldChatList);
        // The text is stored as it was written, marks included; they are dealt with when it is
        // shown.
        Assert.Equal((9, "Oona", "[b]Hello[/b]", 100), (line.Id, line.NickName, line.ChatContent, line.SpeakingTime));
        Assert.Empty(Lines.nearbyChatList);

        static void Play(uint player)
        {
            // Memory is emptied first, so what appears afterwards comes from disk. The id must be
            // set before GetData, which loads by player.
            Statics.ResetAccount();
            playerData.GetInstance().selfData.playerId = player;
            ChatSerializeDataManager.Instance.GetData("chat");
        }
    }

    /// <summary>
    /// Speaks as player 9, who is neither the player nor on the blacklist.
    /// </summary>
    private static void Hear(int channel, long at, string text) =>
        ChatHandle.ParseChatContent(new JsonMap { ["pid"] = 9L, ["pn"] = "Oona", ["c"] = text, ["ct"] = at, ["tp"] = channel });

    /// <summary>
    /// The label is wide enough that these short texts don't wrap, which would change what is
    /// printed. The text is set last, after the size.
    /// </summary>
    private static SymbolsLabel Show(string text)
    {
        var label = new SceneObject("Line").AddComponent<SymbolsLabel>();
        (label.Width, label.Overflow, label.faceText) = (20_000, Overflow.Height, text);
        return label;
    }
}
