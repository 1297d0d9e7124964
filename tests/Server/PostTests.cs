/*
 * Tests the letter box through requests, with a small table of letters and one item that piles up
 * to ten. Things come in by letter at the first login, by Post.Send, or when the ledger gives more
 * than the bag can hold. Letters lists them newest first, Ask acts on one and Change on several,
 * and stored belongings show what was really taken. Reconnect checks that the outcome lasts and
 * brings letters that are due.
 */
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>Letters as a game asks for them.</summary>
public sealed class PostTests : TownTests
{
    private const int Gold = 114000100, Broth = 105010100;
    private const int Gone = 41, HoldsThings = 42, NoRoom = 43, Taken = 44;

    /// <summary>
    /// Broth piles up to 10, which the sums below depend on. The first letter alone holds things,
    /// 1000 gold and two broths, so it is the one that can't be deleted unopened.
    /// </summary>
    private const string Rows = """
        INSERT INTO serverCode VALUES (41, 'mail_missing'), (42, 'mail_holds_things'), (43, 'bag_full_for_mail'), (44, 'already_taken');
        CREATE TABLE item (props_id INTEGER PRIMARY KEY, types INTEGER, piles INTEGER);
        INSERT INTO item VALUES (105010100, 5, 10);
        CREATE TABLE server_people (id INTEGER PRIMARY KEY, name TEXT, hours TEXT);
        INSERT INTO server_people VALUES (901, 'hello', '[]');
        CREATE TABLE server_letters (id INTEGER PRIMARY KEY, "when" TEXT, sender TEXT, title TEXT, text TEXT, item TEXT);
        INSERT INTO server_letters VALUES (1, 'first_login', 'sender', 'hello', 'tide', '[[114000100, 1000], [105010100, 2]]'),
            (2, 'second_day', 'sender', 'hello', 'tide', NULL), (3, 'bag_full', 'sender', 'hello', 'tide', NULL), (4, 'away', 'sender', 'hello', 'tide', NULL),
            (5, 'friend_closer', NULL, 'hello', 'tide', NULL);
        """;

    public PostTests() : base(new Town(more: Rows))
    {
    }

    [Fact]
    public void What_is_inside_is_taken_once_and_only_an_empty_letter_can_be_deleted()
    {
        var letter = Letters().Single();
        Assert.Equal((1, 1, 1000), ((int)letter["nf"]!, (int)letter["dit"]!, (int)letter["gold"]!));
        var (id, before) = ((int)letter["idx"]!, Own(Gold));
        // Deleting comes first on purpose: the letter must still be there, with its things, for
        // the requests that follow.
        Assert.Equal(HoldsThings, Ask(9539, id));
        Assert.Equal(0, Ask(9537, id));
        Assert.Equal(0, Ask(9538, id));
        Assert.Equal(Taken, Ask(9538, id));
        Assert.Equal((before + 1000, 2), (Own(Gold), Own(Broth)));
        Reconnect();
        letter = Letters().Single();
        // Both marks have gone from 1 to 0 and stay so after a new login; only now does deletion
        // succeed, and just once.
        Assert.Equal((0, 0), ((int)letter["nf"]!, (int)letter["dit"]!));
        Assert.Equal(0, Ask(9539, id));
        Assert.Equal(Gone, Ask(9539, id));
        Assert.Empty(Letters());
    }

    [Fact]
    public void What_the_bag_has_no_room_for_waits_in_one_letter_until_there_is_room()
    {
        Do(static turn => turn.Ledger.Give(Broth, 14));
        Do(static turn => turn.Ledger.Give(Broth, 3));
        Assert.Equal(10, Own(Broth));
        var letter = Letters()[0];
        // Of 14 broths ten fit and four go into a letter; the next three join them there, which
        // makes seven.
        Assert.Equal((Broth, 7), ((int)letter["item"]![0]!["id"]!, (int)letter["item"]![0]!["at"]!));
        Assert.Equal(NoRoom, Ask(9538, (int)letter["idx"]!));
        // Leaves three in the bag, so that the seven from the letter fill it exactly to ten.
        Do(static turn => turn.Ledger.Pay(Broth, 7));
        Assert.Equal(0, Ask(9538, (int)letter["idx"]!));
        Assert.Equal(10, Own(Broth));

        // More than a bag could ever take comes in several.
        Do(static turn => turn.Ledger.Give(Broth, 24));
        // The bag is full, so all 24 are sent, split by what one pile holds: ten, ten and four.
        // The list is newest first, so the remainder leads.
        Assert.Equal([4, 10, 10], Letters().Take(3).Select(static held => (int)held["item"]![0]!["at"]!));
    }

    [Fact]
    public void Who_has_more_than_a_new_row_allows_keeps_it()
    {
        Do(static turn => turn.Ledger.Give(Broth, 9));
        town.Change("UPDATE item SET piles = 5");
        Reconnect();
        Do(static turn => turn.Ledger.Pay(Broth, 1));
        // The nine held before the limit fell to 5 aren't cut down: paying one leaves eight.
        // Nothing can be added above the limit, though, and the two given next go into a letter.
        Assert.Equal(8, Own(Broth));
        Do(static turn => turn.Ledger.Give(Broth, 2));
        Assert.Equal((8, 2), (Own(Broth), (int)Letters()[0]["item"]![0]!["at"]!));
    }

    [Fact]
    public void Many_letters_are_emptied_and_deleted_at_once_as_far_as_that_can_be()
    {
        Do(static turn => Post.Send(turn, "away", things: [[Broth, 9]]));
        Do(static turn => Post.Send(turn, "friend_closer", 901, words: "Mates"));
        var letters = Letters();
        Assert.Equal(("Welcome", "Mates"), ((string)letters[0]["tt"]!, (string)letters[0]["param"]![0]!));
        var all = string.Join(",", letters.Select(static letter => letter["idx"]));
        // Type 2 deletes and answers with the letters it could delete. Only the third holds
        // nothing.
        Assert.Equal(["3"], Change(all, 2));

        // Two broths and nine are more than the bag takes.
        Assert.Equal(["1"], Change(all, 1));
        Assert.Equal(["1"], Change(all, 2));
        Assert.Equal(["2"], Letters().Select(static letter => $"{letter["idx"]}"));
        Assert.Equal(NoRoom, (int)peer.Ask(9541, """{"arg1":[2],"type":1}""")["ret"]!);
    }

    [Fact]
    public void Letters_come_with_the_days_and_go_after_a_month_unless_something_is_inside()
    {
        town.Clock.Now += TimeSpan.FromDays(1);
        Reconnect();
        Reconnect();
        // Logging in twice on the second day brings its letter once.
        Assert.Equal(2, Letters().Count);
        town.Clock.Now += TimeSpan.FromDays(40);
        Reconnect();
        // Letter 2 was empty and has gone after 40 days, letter 1 still holds its things and
        // stays, and a new one has arrived.
        Assert.Equal([3, 1], Letters().Select(static letter => (int)letter["idx"]!));
        for (var i = 0; i < 120; i++)
            Do(static turn => Post.Send(turn, "second_day"));
        var all = Letters();
        var older = peer.Ask(9536, $$"""{"arg1":{{all[9]["idx"]}}}""");
        // A list stops at 100 letters. The number sent is a bound that isn't itself included, so
        // the older ones start just below the tenth.
        Assert.Equal((100, (int)all[9]["idx"]! - 1, 100), (all.Count, (int)older["mail"]![0]!["idx"]!, (int)older["count"]!));
    }

    private List<JsonNode> Letters() => [.. peer.Ask(9536, """{"arg1":0}""")["mail"]!.AsArray().Select(static letter => letter!)];

    private int Ask(int request, int letter) => (int)peer.Ask(request, $$"""{"arg1":{{letter}}}""")["ret"]!;

    /// <summary>
    /// Answers with the letters that were really changed, which can be fewer than were asked for.
    /// </summary>
    private string[] Change(string letters, int type) =>
        [.. peer.Ask(9541, $$"""{"arg1":[{{letters}}],"type":{{type}}}""")["ids"]!.AsArray().Select(static id => (string)id!)];

    private long Own(int thing) => town.Stored<Belongings>(Player).Things.GetValueOrDefault(thing);
}
