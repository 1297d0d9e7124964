/*
 * Checks the friend system from the game's side: requests go in through peer.Ask, Later lets time
 * pass and returns the messages that came, and results are read from the 9521 lists or from
 * town.Stored. The SQL rows fix ten people, their order and the limits, so that exact ids and
 * amounts can be expected. Steps within a test build on each other, because clock, friends and
 * unread lines carry over.
 */
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>Friends among the neighbours, as a game asks for them.</summary>
public sealed class FriendTests : TownTests
{
    private const int Already = 41, Self = 42, Full = 43, Given = 44, Blocked = 45;
    /// <summary>
    /// Values of types that name a list. Message 1340 adds an entry to that list, 1341 takes one
    /// out, and request 9524 uses the same values to say where to remove somebody.
    /// </summary>
    private const int Friend = 1, Black = 2, Asker = 4, Asked = 5;
    private const int Energy = 114001100;

    /// <summary>
    /// The tests lean on these numbers. People are suggested by rising ahead, max_friend 5 makes a
    /// sixth friend one too many, and the intimacy rows split at 3. Names and titles are keys into
    /// texts, so 'oona' reaches the game as Oona.
    /// </summary>
    private const string Rows = """
        INSERT INTO serverCode VALUES (41, 'friend_already'), (42, 'friend_self'), (43, 'friends_full'), (44, 'energy_given'), (45, 'blocked');
        ALTER TABLE playerLevelUp ADD COLUMN max_friend INTEGER DEFAULT 5;
        ALTER TABLE playerLevelUp ADD COLUMN max_blacklist INTEGER DEFAULT 5;
        ALTER TABLE playerLevelUp ADD COLUMN max_attention INTEGER DEFAULT 1;
        INSERT INTO unlockFunction VALUES (12, 1, 0, 0, NULL, NULL);
        INSERT INTO texts VALUES ('bench', 'Same Bench', ''), ('nod', 'Nodding Terms', ''), ('yes', 'Yes, {0}!', ''), ('soup', 'Soup?', ''), ('oona', 'Oona', ''), ('bertil', 'Bertil', '');
        CREATE TABLE server_people (id INTEGER PRIMARY KEY, name TEXT, voice TEXT, ahead INTEGER, hero INTEGER, heroes TEXT, hours TEXT);
        INSERT INTO server_people VALUES (901, 'oona', 'warm', 4, 201001000, '[201001000]', '[0, 24]'), (902, 'bertil', 'warm', 1, 201001000, '[201001000]', '[0, 24]'),
            (903, 'tide', 'warm', 2, 201001000, '[]', '[0, 13]'), (904, 'tide', 'warm', 3, 201001000, '[]', '[0, 24]'), (905, 'tide', 'warm', 9, 201001000, '[]', '[0, 24]'),
            (906, 'tide', 'warm', 10, 201001000, '[]', '[0, 24]'), (907, 'tide', 'warm', 11, 201001000, '[]', '[0, 24]'), (908, 'tide', 'warm', 12, 201001000, '[]', '[0, 24]'),
            (909, 'tide', 'warm', 13, 201001000, '[]', '[0, 24]'), (910, 'tide', 'warm', 14, 201001000, '[]', '[0, 24]');
        CREATE TABLE server_voices (id INTEGER PRIMARY KEY, voice TEXT, wait REAL, energy INTEGER, accepts INTEGER);
        INSERT INTO server_voices VALUES (1, 'warm', 3, 100, 10);
        CREATE TABLE server_chat (id INTEGER PRIMARY KEY, "when" TEXT, text TEXT);
        INSERT INTO server_chat VALUES (1, 'friend_new', 'yes'), (2, 'other', 'soup'), (3, 'first', 'soup'), (4, 'asks', 'soup'), (5, 'got', 'yes');
        CREATE TABLE intimacy (id INTEGER PRIMARY KEY, intimacy_min INTEGER, intimacy_max INTEGER, intimacy_title TEXT);
        INSERT INTO intimacy VALUES (1, 0, 2, 'nod'), (2, 3, 100, 'bench');
        """;

    public FriendTests() : base(new Town(more: Rows))
    {
    }

    [Fact]
    public void The_first_three_say_yes_at_once_others_take_their_time_also_while_the_player_is_away()
    {
        // Eight people come per request: 902 with ahead 1, 903 with 2, 904 with 3, 901 with 4,
        // then 905 to 908 with 9 to 12. The next request begins with 909 and 910, not shown
        // before.
        var near = peer.Ask(9520)["item"]!.AsArray().Select(static who => (int)who!["playerId"]!).ToArray();
        Assert.Equal([902, 903, 904, 901, 905, 906, 907, 908], near);
        Assert.Equal([909, 910], peer.Ask(9520)["item"]!.AsArray().Select(static who => (int)who!["playerId"]!).Where(who => !near.Contains(who)).Take(2));
        Assert.Equal(0, Add(901));
        Assert.Equal([901], Known("inviter"));
        // A yes arrives as a pair in this order: 901 is added to the friends, then taken out of
        // the asked.
        Assert.Equal([(1340, Friend), (1341, Asked)], Later(4).Where(static m => m.Id is 1340 or 1341).Select(static m => (m.Id, (int)m.Body["types"]!)));
        Assert.Equal((Already, Self), (Add(901), Add(Player)));
        // With destId 0 the list counts. 901 is a friend already and 77 is nobody in
        // server_people, yet the others go through. 902 and 903 make three friends with 901, so
        // 904 has to wait.
        peer.Ask(9523, """{"destId":0,"types":1,"list":[902,903,904,901,77]}""");
        Later(4);
        Assert.Equal([901, 902, 903], Known("friend"));
        // The clock is moved by hand before Reconnect, so 904's answer falls due while the player
        // is away and must still come.
        town.Clock.Now += TimeSpan.FromMinutes(10);
        Reconnect();
        Later(4);
        Assert.Equal([901, 902, 903, 904], Known("friend"));
        Assert.Equal(0, Add(905));
        town.Clock.Now += TimeSpan.FromMinutes(10);
        Later(4);
        Assert.Equal(Full, Add(906));
    }

    [Fact]
    public void Energy_goes_to_and_fro_once_a_day_and_brings_friends_closer()
    {
        Befriend(901, 902);
        Arrive();
        var heard = Later(15 * 60);
        Assert.Equal(2, heard.Count(static message => message.Id == 1342));
        town.Server.Do(Player, static turn => turn.Ledger.Pay(Energy, 50));
        var before = town.Stored<Belongings>(Player).Energy;
        var reply = peer.Ask(9530, """{"destId":0,"types":1}""");
        Assert.Equal((8, 2), ((int)reply["bqt"]!, reply["operlist"]!.AsArray().Count));
        Assert.Equal(before + 4, town.Stored<Belongings>(Player).Energy);
        Assert.Equal(0, (int)peer.Ask(9530, """{"destId":901,"types":2}""")["ret"]!);
        Assert.Equal(Given, (int)peer.Ask(9530, """{"destId":901,"types":2}""")["ret"]!);
        Reconnect();
        var friends = peer.Ask(9521)["friend"]!.AsArray();
        // Collecting from 902 leaves a relation of 2, still in the 'nod' row. 901 was sent energy
        // as well and stands at 4, past the 3 where 'bench' begins, hence the letter below.
        // cansend is 0 for 901 because today's gift is spent.
        Assert.Equal([(0, 0, 4), (0, 1, 2)], friends.Select(static friend => ((int)friend!["canget"]!, (int)friend["cansend"]!, (int)friend["relation"]!)));

        // They are more than they were, and say so.
        Assert.Contains(town.Stored<Letters>(Player).Held, static letter => letter is { Occasion: "friend_closer", From: 901, Words: ["Same Bench"] });
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(0, (int)peer.Ask(9530, """{"destId":901,"types":2}""")["ret"]!);
    }

    [Fact]
    public void A_friend_answers_and_what_was_not_read_waits_through_a_restart()
    {
        Befriend(901);
        Later(6);
        // Marks what 901 wrote so far as read, so that offlinechat later holds just the answer.
        peer.Ask(9527, """{"destId":901}""");
        Assert.Equal(901, (int)peer.Ask(9587, """{"arg1":3,"arg2":" Hello [ff0000]you ","arg3":901}""")["tid"]!);
        Assert.Equal("Hello [ff0000]you", (string)peer.Heard.Find(static message => message.Id == 1396).Body["c"]!);
        var answer = Later(6).Single(static message => message.Id == 1396).Body;
        Assert.Equal((901, "Soup?"), ((int)answer["pid"]!, (string)answer["c"]!));
        Reconnect();
        Assert.Equal("Soup?", (string)peer.Ask(9521)["offlinechat"]![0]!["chatlist"]![0]!["c"]!);
        peer.Ask(9527, """{"destId":901}""");
        Assert.Empty(peer.Ask(9521)["offlinechat"]!.AsArray());
        Assert.NotEqual(0, (int)peer.Ask(9587, """{"arg1":3,"arg2":"  ","arg3":901}""")["ret"]!);
    }

    [Fact]
    public void Whoever_writes_can_be_answered_and_whoever_is_gone_leaves_nothing_unread()
    {
        town.Server.Do(Player, static turn => Letterbox.Write(turn, 901, "other"));
        Assert.Equal([901], Known("stranger"));
        // Only the list is emptied, not the unread line. After Reconnect its writer must be a
        // stranger again, or nobody could answer.
        town.Server.Do(Player, static turn => turn.Of<Bonds>().Strangers.Clear());
        Reconnect();
        Assert.Equal([901], Known("stranger"));
        Befriend(901);
        Assert.Single(peer.Ask(9521)["offlinechat"]!.AsArray());
        peer.Ask(9524, $$"""{"destId":901,"types":{{Friend}}}""");
        Assert.Empty(peer.Ask(9521)["offlinechat"]!.AsArray());
    }

    [Fact]
    public void Whoever_is_shut_out_is_no_friend_any_more_and_hears_nothing()
    {
        Befriend(901);
        Assert.Equal(0, (int)peer.Ask(9523, """{"destId":901,"types":2}""")["ret"]!);
        Assert.Contains(peer.Heard, static message => message.Id == 1341 && (int)message.Body["types"]! == Friend);
        Assert.Equal(([], [901]), (Known("friend"), Known("black")), Same);
        Assert.Equal((Blocked, Blocked), (Add(901), (int)peer.Ask(9587, """{"arg1":3,"arg2":"Hello","arg3":901}""")["ret"]!));
        // Lifting the block does not restore the friendship: Add gives 0 here, where a friend
        // would give Already.
        Assert.Equal(0, (int)peer.Ask(9524, $$"""{"destId":901,"types":{{Black}}}""")["ret"]!);
        Assert.Equal(0, Add(901));
    }

    [Fact]
    public void Somebody_asks_each_day_and_is_answered()
    {
        Arrive();
        Assert.Contains(Later(180), static message => message.Id == 1340 && (int)message.Body["types"]! == Asker);
        Assert.Equal([902], Known("invitee"));
        peer.Ask(9526, """{"destId":0,"types":1}""");
        Assert.Equal(([902], []), (Known("friend"), Known("invitee")), Same);
    }

    [Fact]
    public void The_followed_are_in_the_news()
    {
        // isAttention 0 starts following and 1 ends it, not the other way round. 902 is refused
        // because max_attention is 1 and 901 has that place.
        Assert.Equal(0, (int)peer.Ask(13332, """{"destId":901,"isAttention":0}""")["ret"]!);
        Assert.NotEqual(0, (int)peer.Ask(13332, """{"destId":902,"isAttention":0}""")["ret"]!);
        var news = peer.Ask(13331)["list"]!.AsArray();
        Assert.NotEmpty(news);
        Assert.All(news, static item => Assert.Equal("Oona", (string)item!["param0"]!));
        peer.Ask(13332, """{"destId":901,"isAttention":1}""");
        Assert.Empty(peer.Ask(13330)["list"]!.AsArray());
    }

    /// <summary>
    /// Needed because tuples compare arrays by reference, so two lists with the same ids would
    /// count as different.
    /// </summary>
    private static bool Same((int[], int[]) a, (int[], int[]) b) => a.Item1.SequenceEqual(b.Item1) && a.Item2.SequenceEqual(b.Item2);

    private int Add(long who) => (int)peer.Ask(9523, $$"""{"destId":{{who}},"types":1}""")["ret"]!;

    /// <summary>
    /// Asks anew on each call and keeps the reply's order, so expected ids must be in that order
    /// too.
    /// </summary>
    private int[] Known(string list) => [.. peer.Ask(9521)[list]!.AsArray().Select(static entry => (int)entry!["info"]!["playerId"]!)];

    /// <summary>
    /// Makes friends directly in the player's state, without a request or the wait for a yes.
    /// </summary>
    private void Befriend(params long[] people) => town.Server.Do(Player, turn => Array.ForEach(people, who => Friends.Befriend(turn, who)));

    private void Arrive() => town.Server.Do(Player, Neighbourhood.BeginDay);
}
