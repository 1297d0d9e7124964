/*
 * Plays the lighthouse through a test peer, against a Town to which a table of two floors has been
 * added. The constructor enters, logs in and asks for the lighthouse once, and the tests count on
 * five lamp oils from then on. A floor has to be opened with Enter before End can close it, and
 * results are read both from the replies and from what the town has stored. A test that kills the
 * town replaces the peer, while the player stays the same.
 */
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>The lighthouse as a game asks for it: floor by floor, each paid once, and rent once a day.</summary>
public sealed class LighthouseTests : IDisposable
{
    private const int Hero = 201001000;
    private const int Locked = 201, TooLate = 205, Taken = 206, NothingToDo = 207, NoOil = 211, NotFinished = 15;

    /// <summary>
    /// The amounts differ between the two floors so that a sum tells which row was paid: rent is 40
    /// on the first and 70 on the second. Only floor 2 has a first clearance award, and one lamp
    /// oil is the price of an entry.
    /// </summary>
    private const string Tower = """
        INSERT INTO serverCode VALUES (201, 'locked'), (205, 'too_late'), (206, 'already_taken'), (207, 'nothing_to_do'), (210, 'line_up_wrong'), (211, 'not_enough_things');
        INSERT INTO unlockFunction (id, released, unlock_system_type) VALUES (40, 1, 1);
        CREATE TABLE ActivityConfigData (ID INTEGER PRIMARY KEY, itemConsume TEXT);
        INSERT INTO ActivityConfigData VALUES (11, '[[124002051, 1]]');
        CREATE TABLE frozenTower (id INTEGER PRIMARY KEY, hero_lv INTEGER, hero_star INTEGER, hero_grade INTEGER, hero_id TEXT, first_award TEXT, day_award TEXT,
            first_clearance_award TEXT, gold INTEGER, diamond INTEGER, monster_formation INTEGER);
        INSERT INTO frozenTower VALUES
            (1, 3, 1, 1, '[201001000]', '[[102010100, 2]]', '[[114000100, 40]]', '[]', 100, 5, 2),
            (2, 4, 1, 1, '[201001000]', '[]', '[[114000100, 70]]', '[[114000200, 50]]', 200, 30, 1);
        """;

    private readonly Town town = new(more: Tower);
    private readonly long player;
    private Peer peer;

    public LighthouseTests()
    {
        peer = town.Enter("Rowan");
        var login = peer.Ask(1003);
        (player, peer.LoginKey) = ((long)login["playerId"]!, (long)login["login_key"]!);
        peer.Ask(Ask.Lighthouse); // a lamp stands at the door
    }

    [Fact]
    public void A_floor_is_paid_once_and_leads_to_the_next()
    {
        Assert.Equal(Locked, Enter(2));
        Assert.Equal(0, Enter(1));
        peer.FightsLast = 28;
        var paid = End(1);
        Assert.Equal(28, town.Stored<Climb>(player).Seconds);
        Assert.Equal((0, 100, 5), ((int)paid["ret"]!, (int)paid["gold"]!, (int)paid["diamond"]!));
        // Ending the same floor again must give the very same reply, and the counts below show
        // that nothing was added for it: 100 gold, not 200.
        Assert.Equal(paid.ToJsonString(), End(1).ToJsonString());
        Assert.Equal((100, 5, 2), (Count(Thing.Gold), Count(Thing.Diamonds), Count(102010100)));
        Assert.Equal(5 - 1 + 6, Count(Thing.LampOil));
        Assert.Equal(1, (int)peer.Ask(Ask.Lighthouse)["bft"]!);
        Assert.Equal(0, Enter(2));
        End(2);
        // The table ends at floor 2, so winning it leaves no third floor to enter.
        Assert.Equal(NothingToDo, Enter(3));
    }

    [Fact]
    public void Nothing_comes_of_a_lost_fight_or_of_one_that_was_left()
    {
        Enter(1);
        End(1, won: -1);
        Assert.Equal(0, (int)peer.Ask(Ask.Lighthouse)["bft"]!);
        Enter(1);
        town.Kill();
        peer = town.Connect();
        peer.Ask(8704, $$"""{"session":"{{(string)town.Page("/api/login", "account=Rowan00000&passwd=openthegate")["session"]!}}"}""");
        var login = peer.Ask(1003);
        peer.Ask(529, $$"""{"login_key":{{login["login_key"]}}}""");
        // The entry made before Kill no longer counts after the new login, so even a victory is
        // refused. Its oil stays spent: two entries leave 5 - 2 = 3, enough for three more and not
        // for a fourth.
        Assert.Equal(TooLate, (int)End(1)["ret"]!);
        Assert.Equal(0, (int)peer.Ask(Ask.Lighthouse)["bft"]!);
        Assert.Equal(5 - 2, Count(Thing.LampOil));
        Assert.Equal([0, 0, 0, NoOil], [Enter(1), Enter(1), Enter(1), Enter(1)]);
    }

    [Fact]
    public void Rent_comes_once_a_day_and_a_sleeper_pays_once()
    {
        Assert.Equal(NotFinished, (int)peer.Ask(Ask.CollectRent)["ret"]!);
        foreach (var floor in (int[])[1, 2])
        {
            // Asked before each of the two fights, so the gift of floor 2 is refused with no floor
            // won and again with only the first.
            Assert.Equal(NotFinished, (int)peer.Ask(Ask.TakeFloorGift, """{"arg1":2}""")["ret"]!);
            Enter(floor);
            End(floor);
        }

        var gold = Count(Thing.Gold);
        Assert.Equal([0, Taken], [(int)peer.Ask(Ask.CollectRent)["ret"]!, (int)peer.Ask(Ask.CollectRent)["ret"]!]);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(0, (int)peer.Ask(Ask.CollectRent)["ret"]!);
        // Two rents of 70 since the gold was counted. Rent follows the highest floor won; adding
        // up both floors would make 110 a day and 220 here.
        Assert.Equal(gold + 140, Count(Thing.Gold));

        var diamonds = Count(Thing.Diamonds);
        Assert.Equal(0, (int)peer.Ask(Ask.FloorGifts)["list"]![0]!["btnStatus"]!);
        Assert.Equal([0, Taken], [(int)peer.Ask(Ask.TakeFloorGift, """{"arg1":2}""")["ret"]!, (int)peer.Ask(Ask.TakeFloorGift, """{"arg1":2}""")["ret"]!]);
        Assert.Equal(diamonds + 50, Count(Thing.Diamonds));
    }

    public void Dispose() => town.Dispose();

    /// <summary>
    /// Three dollar signs are needed because the JSON ends in two closing braces, which would
    /// otherwise be read as the end of an inserted value.
    /// </summary>
    private int Enter(int floor) => (int)peer.Ask(Ask.EnterFloor, $$$"""{"arg1":{{{floor}}},"arg2":{"1":"{{{Hero}}}","2":"0","6":"1"}}""")["ret"]!;

    private JsonNode End(int floor, int won = 1) => peer.Ask(Ask.EndFloor, $$"""{"arg1":{{floor}},"arg2":{{won}},"records":""}""");

    private int Count(int thing) => (int)town.Stored<Belongings>(player).Things.GetValueOrDefault(thing);
}
