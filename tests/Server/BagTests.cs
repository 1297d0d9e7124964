/*
 * Checks what requests do to a player's bag: selling, using, combining and shouting. The
 * constructor enters one player in a town with a few extra tables and hands out fixed amounts, and
 * the tests' expected numbers follow from those amounts and rows. A test sends its request through
 * the peer, then compares the reply, the messages heard or the counts read back through the
 * ledger. xUnit builds a new instance for each case, so nothing carries over.
 */
namespace Harbour.Server.Tests;

public sealed class BagTests : IDisposable
{
    private const int Broth = 105010100;
    private const int Chest = 111000100;
    private const int Fragment = 103041100;
    private const int Axe = 101041100;
    private const int Rune = 108010100;
    private const int Ribbon = 118002010;

    /// <summary>
    /// Expected numbers come from these rows: a broth sells for 10 and gives 500 experience, 20
    /// fragments make one axe, and a chest holds 500 gold for certain plus a broth or an axe at 75
    /// to 25. Whoever changes a row must rework the tests.
    /// </summary>
    private const string Things = """
        INSERT INTO serverCode VALUES (101, 'not_enough_things'), (102, 'wrong_amount'), (103, 'cant_sell'), (104, 'nothing_to_do'),
            (105, 'cant_use'), (106, 'hero_missing'), (107, 'cant_combine'), (108, 'not_enough_diamonds');
        CREATE TABLE item (props_id INTEGER PRIMARY KEY, types INTEGER, sprice INTEGER, piles INTEGER, exp_gain INTEGER, cprice TEXT);
        INSERT INTO item VALUES (105010100, 5, 10, 999, 500, NULL), (113000200, 13, 0, 999, 0, '[0, 30]');
        CREATE TABLE item_gifts (id INTEGER PRIMARY KEY, types INTEGER, piles INTEGER, item_fixed TEXT, item_random TEXT);
        INSERT INTO item_gifts VALUES (111000100, 11, 999, '[[114000100, 500]]', '[[105010100, 1, 75], [101041100, 1, 25]]');
        CREATE TABLE item_debris (props_id INTEGER PRIMARY KEY, types INTEGER, sprice INTEGER, target_id INTEGER, synthetic_quantity INTEGER);
        INSERT INTO item_debris VALUES (103041100, 29, 24, 101041100, 20);
        CREATE TABLE equipment (props_id INTEGER PRIMARY KEY, types INTEGER, piles INTEGER);
        INSERT INTO equipment VALUES (101041100, 1, 999);
        CREATE TABLE rune (props_id INTEGER PRIMARY KEY, types INTEGER, sprice INTEGER);
        INSERT INTO rune VALUES (108010100, 8, 1);
        CREATE TABLE skin_card (props_id INTEGER PRIMARY KEY, types INTEGER, skin_id INTEGER);
        INSERT INTO skin_card VALUES (118002010, 18, 901002010);
        CREATE TABLE SkinData (ID INTEGER PRIMARY KEY, heroId INTEGER);
        INSERT INTO SkinData VALUES (901002010, 201002000);
        """;

    private readonly Town town = new(more: Things);
    private readonly Peer peer;
    private readonly long player;

    public BagTests()
    {
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
        Give([Broth, 5], [Chest, 300], [Fragment, 45], [Rune, 4], [Ribbon, 2], [Thing.Diamonds, 45]);
    }

    [Fact]
    public void What_is_sold_leaves_the_bag_before_the_reply()
    {
        var reply = peer.Ask(9474, $"{{\"arg1\":[[{Broth},3],[{Rune},4]]}}");
        // The comparison is exact and in order, so a message too many or out of place fails here.
        Assert.Equal([261, 1290, 1282], peer.Heard.Select(static message => message.Id));
        // 3 broths at 10 make 30 gold; the 4 runes bring 4 rune dust instead.
        Assert.Equal(30, (int)reply["gold"]!);
        Assert.Equal((2, 0, 4), (Count(Broth), Count(Rune), Count(Thing.RuneDust)));
    }

    /// <summary>
    /// Selling 3 and 3 broths in one request fails because 6 are wanted and 5 held, though either
    /// line alone could be met. Likewise 3 combinations need 60 fragments, and there are 45.
    /// </summary>
    [Theory]
    [InlineData(9474, "{\"arg1\":[[105010100,6]]}", 101)]
    [InlineData(9474, "{\"arg1\":[[105010100,3],[105010100,3]]}", 101)]
    [InlineData(9474, "{\"arg1\":[[105010100,-3]]}", 102)]
    [InlineData(9474, "{\"arg1\":[[111000100,1]]}", 103)]
    [InlineData(9474, "{\"arg1\":\"all\"}", 104)]
    [InlineData(9475, "{\"arg1\":105010100,\"arg3\":0}", 102)]
    [InlineData(9475, "{\"arg1\":103041100,\"arg3\":1}", 105)]
    [InlineData(9475, "{\"arg1\":118002010,\"arg3\":1}", 106)]
    [InlineData(9475, "{\"arg1\":7,\"arg3\":1}", 16)]
    [InlineData(9485, "{\"arg1\":3}", 11)]
    [InlineData(10528, "{\"debrisId\":103041100,\"count\":3}", 101)]
    [InlineData(10528, "{\"debrisId\":103041100,\"count\":0}", 102)]
    [InlineData(10528, "{\"debrisId\":105010100,\"count\":1}", 107)]
    public void A_refusal_says_why_and_changes_nothing(int request, string asked, int reason)
    {
        var before = peer.Ask(9473).ToJsonString();
        Assert.Equal(reason, (int)peer.Ask(request, asked)["ret"]!);
        // Only the reply may arrive: news of changed things would mean that something was touched.
        Assert.Single(peer.Heard);
        Assert.Equal(before, peer.Ask(9473).ToJsonString());
    }

    [Fact]
    public void Broth_feeds_heroes_and_fragments_become_whole()
    {
        Assert.Equal(1000, (int)peer.Ask(9475, $"{{\"arg1\":{Broth},\"arg2\":\"\",\"arg3\":2}}")["expsPool"]!);
        var made = peer.Ask(10528, $"{{\"debrisId\":{Fragment},\"count\":2}}");
        Assert.Equal((Axe, 2), ((int)made["itemId"]!, (int)made["count"]!));
        // 5 - 2 broths, 45 - 2 × 20 fragments, and the 2 axes made of them.
        Assert.Equal((3, 5, 2), (Count(Broth), Count(Fragment), Count(Axe)));
    }

    [Fact]
    public void Chests_whose_things_have_no_room_stay_closed()
    {
        // 5 and 998 would make 1003, but the pile ends at 999. A broth among the 300 draws then
        // has no room, and the whole request must fail without using up a single chest.
        Give([Broth, 998]);
        var refused = peer.Ask(9475, $"{{\"arg1\":{Chest},\"arg3\":300}}");
        Assert.NotEqual(0, (int)refused["ret"]!);
        Assert.Equal((300, 999), (Count(Chest), Count(Broth)));
    }

    [Fact]
    public void Chests_hold_what_is_sure_and_one_thing_by_its_weight()
    {
        // ToDictionary throws on a repeated id, so the reply has to add up equal things over all
        // 300 chests.
        var found = peer.Ask(9475, $"{{\"arg1\":{Chest},\"arg3\":300}}")["item"]!.AsArray()
            .ToDictionary(static thing => (int)thing!["id"]!, static thing => (int)thing!["at"]!);
        Assert.Equal(300 * 500, found[Thing.Gold]);
        Assert.Equal(300, found[Broth] + found[Axe]);
        // 75% of 300 is 225 with a standard deviation of 7.5, so both bounds lie more than three
        // deviations away.
        Assert.InRange(found[Broth], 200, 250);
        Assert.Equal((0, 5 + found[Broth]), (Count(Chest), Count(Broth)));
    }

    [Fact]
    public void A_shout_without_a_horn_costs_diamonds()
    {
        Assert.Equal(0, (int)peer.Ask(9485, """{"arg1":1}""")["ret"]!);
        // 30 of the 45 diamonds are gone, and the 15 left can't pay for the second shout.
        Assert.Equal(15, Count(Thing.Diamonds));
        Assert.Equal(108, (int)peer.Ask(9485, """{"arg1":1}""")["ret"]!);
    }

    public void Dispose() => town.Dispose();

    private void Give(params long[][] things)
    {
        town.Server.Do(player, turn => turn.Ledger.Give(things));
        // Reads what the gift made the server send, so that it isn't left for the next request.
        peer.Listen();
    }

    private int Count(int thing)
    {
        // The lambda fills this captured variable, which works only because Do has run it by the
        // time it returns.
        var count = 0L;
        town.Server.Do(player, turn => count = turn.Ledger.Count(thing));
        return (int)count;
    }
}
