/*
 * Plays the part of a game client against a whole server, from the first page to the city, and
 * checks what it is told on the way. Pages give out a session, message 8704 shows that session on
 * a connection, 1001 creates a player where there is none, and 529 enters the game with the
 * login_key from the player's record. Town.Enter takes these steps at once and hands back a Peer
 * that knows its Session and LoginKey. Time stands still unless a test moves town.Clock, and
 * Town.Kill with a new connection stands for a server that went down.
 */
using System.Diagnostics;

namespace Harbour.Server.Tests;

public sealed class RoadTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each fact and each row of a theory, so every case begins with
    /// an empty town, where the first player gets the id 100001.
    /// </summary>
    private readonly Town town = new();

    /// <summary>
    /// Follows the way step by step, without Town.Enter, as each answer holds what the next request
    /// needs: the account for the server list, the session for 8704, the login_key for 529. A
    /// change in the order of these requests has to be made here and in Town.Enter.
    /// </summary>
    [Fact]
    public void A_new_account_reaches_the_city()
    {
        Assert.Equal("1.0.1", ((string)town.Page("/res/version.txt")["1010"]!["ver"]![0]!).Split('\t')[1]);
        Assert.Equal("退潮了。", (string)town.Page("/api/gamenotice?mc=1010&lang=chinese")["1"]!["notice"]!);
        var account = town.Page("/api/reg", "mobile=Postman7&passwd=openthegate");
        Assert.Equal("2026-03-01 12:00:00", (string)account["actime"]!);
        var list = town.Page($"/api/serverlist?account={account["account"]}");
        Assert.Equal(0, (int)list["new"]!["playerId"]!);
        Assert.NotEqual((int)list["host"]![0]!["port"]!, (int)list["host"]![0]!["loginPort"]!);

        var login = town.Connect();
        // The playerId 0 says that the account has no player yet, which is why 1001 follows. In a
        // raw string with two dollar signs only doubled braces are filled in, so the single ones
        // stay JSON.
        var check = login.Ask(8704, $$"""{"msgid":8704,"mid":1010,"session":"{{account["session"]}}"}""");
        Assert.Equal((0, 0), ((int)check["ret"]!, (int)check["playerId"]!));
        var record = login.Ask(1001, """{"msgid":1001,"tt":3,"name":"Rowan","heroId":201001000,"areaId":1}""");
        Assert.Equal(("Rowan", 201001000), ((string)record["name"]!, (int)record["heroId"]!));
        Assert.Equal((1, 120), ((int)record["level"]!, (int)record["thew"]!));
        Assert.Equal(201001000, (int)record["fightHero"]!["1"]!);

        var game = town.Connect();
        var entered = game.Ask(529, $$"""{"login_key":{{record["login_key"]}},"serial":3}""");
        // Heard holds what came in with the latest Ask, the reply included, so its first entry
        // shows that 264 arrives ahead of anything else. The serial is handed back as it was sent.
        Assert.Equal((0, 264, 3), ((int)entered["ret"]!, game.Heard[0].Id, (int)entered["serial"]!));
        var city = game.Ask(8226, """{"fr":0,"to":20000,"fl":2}""");
        Assert.Equal((20000, 32, 25), ((int)city["si"]!, (int)city["px"]!, (int)city["pz"]!));
        // The whole list is compared: the reply comes first, then 32, and nothing is left over
        // from entering.
        Assert.Equal([8226, 32], game.Heard.Select(message => message.Id));
        Assert.Equal(0, (int)game.Ask(8448)["ret"]!);
        Assert.Equal(town.Clock.Now.ToUnixTimeSeconds(), (long)game.Ask(8211, """{"ch":1,"cl":2}""")["time"]!);

        var hero = game.Ask(9488)["item"]![0]!;
        Assert.Equal(110, (double)hero["attr"]![0]!);
        // The sum is 27.5 + 90 + 5 = 122.5, and Math.Round takes a half to the even neighbour, so
        // 122 is expected. A server that rounds halves up would tell 123 and fail here.
        Assert.Equal(Math.Round((110 * 0.25) + (20 * 4.5) + (1 * 5)), (double)hero["fc"]!);
        foreach (var request in new[] { 9473, 9808, 9521, 13330, 12804, 8483, 8482, 8534, 10534, 8532, 8533, 3001 })
            Assert.Equal(0, (int)game.Ask(request)["ret"]!);
        // A request that no feature answers leaves a line in the log, so an empty log shows that
        // nothing on the way was refused unnoticed.
        Assert.Empty(town.Log);
    }

    /// <summary>
    /// The account that Town.Enter made is Rowan00000, and signing in with a small r shows that
    /// case doesn't matter. Since the player exists, 8704 answers with the record itself, and 1003
    /// finds the same player with an empty body, because the connection is already tied to the
    /// account.
    /// </summary>
    [Fact]
    public void A_player_who_comes_back_is_known()
    {
        town.Enter("Rowan");
        town.Kill();
        var account = town.Page("/api/login", "account=rowan00000&passwd=openthegate");
        Assert.Equal("Rowan", (string)town.Page($"/api/serverlist?account={account["account"]}")["last"]!["playerName"]!);
        var peer = town.Connect();
        var check = peer.Ask(8704, $$"""{"session":"{{account["session"]}}"}""");
        Assert.Equal(("Rowan", 201001000), ((string)check["name"]!, (int)check["heroId"]!));
        Assert.Equal((long)check["playerId"]!, (long)peer.Ask(1003, "{}")["playerId"]!);
    }

    /// <summary>
    /// The order is taken while the product is in the tables, and the product goes before the
    /// player comes back. Entering must still succeed then, with 0 diamonds, and the purchase has
    /// to stay on record until the row is there again and brings its 500.
    /// </summary>
    [Fact]
    public void Who_has_paid_for_what_is_sold_no_more_comes_in_and_gets_it_once_it_is_back()
    {
        // Table name and values stand together so that the very row that is deleted can be put
        // back.
        const string Product = "recharge VALUES (3, 1, 500, '[[102010100, 2]]')";
        var peer = town.Enter("Rowan");
        var player = town.Server.Playing.Keys.Single();
        Assert.Equal(0, (int)town.Page("/platsdk/order", $$"""order=Or1&info={"productId":3,"playerId":{{player}}}&session={{peer.Session}}""")["ret"]!);
        town.Change("DELETE FROM recharge WHERE id = 3");
        Assert.Equal((0, 0), Return());
        town.Change("INSERT INTO " + Product);
        // Return enters on a new connection and then reads the stored diamonds. The order inside
        // its tuple matters: elements are evaluated from left to right, so what entering hands out
        // is already counted.
        Assert.Equal((0, 500), Return());

        (int, long) Return() => ((int)town.Connect().Ask(529, $$"""{"login_key":{{peer.LoginKey}}}""")["ret"]!,
            town.Stored<Belongings>(player).Things.GetValueOrDefault(Thing.Diamonds));
    }

    /// <summary>
    /// Rowan's connection enters with Hilke's key while Hilke is still connected. Afterwards a
    /// single player may be left in Playing, and it has to be Hilke: the connection lets go of its
    /// former player before it takes the new one.
    /// </summary>
    [Fact]
    public void One_connection_is_one_player()
    {
        var (first, second) = (town.Enter("Rowan"), town.Enter("Hilke"));
        first.Ask(529, $$"""{"login_key":{{second.LoginKey}}}""");
        Assert.Equal("Hilke", town.Stored<Role>(Assert.Single(town.Server.Playing).Key).PlayerName);
    }

    /// <summary>
    /// Both actions fall due at the same moment, the failing one registered first. Pass has to
    /// catch its exception, note it once in the log and go on to the second.
    /// </summary>
    [Fact]
    public void What_fails_with_time_keeps_nothing_else_from_happening()
    {
        town.Enter("Rowan");
        var (player, happened) = (Assert.Single(town.Server.Playing).Key, false);
        town.Server.Later(player, 1, static _ => throw new InvalidOperationException("the clock has stopped"));
        town.Server.Later(player, 1, _ => happened = true);
        // Moving the clock runs nothing by itself; what is due happens in Pass.
        town.Clock.Now += TimeSpan.FromSeconds(2);
        town.Server.Pass();
        Assert.True(happened);
        Assert.Contains("the clock has stopped", Assert.Single(town.Log));
    }

    /// <summary>
    /// The key alone is enough after Kill, without page or session, so it has to outlive the
    /// server's memory. The second request shows that the connection really plays and wasn't just
    /// greeted.
    /// </summary>
    [Fact]
    public void A_lost_connection_is_taken_up_with_the_same_key_also_on_a_new_server()
    {
        var peer = town.Enter("Rowan");
        town.Kill();
        var again = town.Connect();
        Assert.Equal(0, (int)again.Ask(529, $$"""{"login_key":{{peer.LoginKey}}}""")["ret"]!);
        Assert.Equal(0, (int)again.Ask(9488)["ret"]!);
    }

    /// <summary>
    /// The gifts are made while the player is connected, but the connection closes before anything
    /// is read. On entering again the totals must be told as they stand, 700 gold and not a
    /// difference, since a client that missed a message couldn't add it up.
    /// </summary>
    [Fact]
    public void Who_comes_back_hears_all_totals_also_those_whose_message_was_lost()
    {
        const int Broth = 102010100;
        var peer = town.Enter("Rowan");
        town.Server.Do(100001, static turn => turn.Ledger.Give([[Thing.Gold, 700], [Broth, 2], [Thing.HeroExperience, 30]]));
        peer.Connection.Dispose();
        var again = town.Connect();
        again.Ask(529, $$"""{"login_key":{{peer.LoginKey}}}""");
        // Ids may repeat among the messages, hence a lookup. Single then fails both when a total
        // is missing and when it is told twice.
        var told = again.Heard.ToLookup(static message => message.Id, static message => message.Body);
        Assert.Equal((700, 0, 120, 1), ((int)told[261].Single()["gd"]!, (int)told[261].Single()["dd"]!, (int)told[261].Single()["vt"]!, (int)told[261].Single()["plv"]!));
        Assert.Equal((Broth, 2), ((int)told[1281].Single()["item"]![0]!["id"]!, (int)told[1281].Single()["item"]![0]!["at"]!));
        Assert.Equal(30, (int)told[1283].Single()["expsPool"]!);
    }

    /// <summary>
    /// A hero that the tables don't know is set in three places, and the level is put beyond what
    /// they hold. What the client hears falls back to something valid, while the stored values have
    /// to survive untouched: writing the fallback over them would lose the hero for good.
    /// </summary>
    [Fact]
    public void What_the_tables_no_longer_know_is_put_aside_until_they_know_it_again()
    {
        const int Lost = 201999000;
        var peer = town.Enter("Rowan");
        town.Server.Do(100001, static turn =>
        {
            var roster = turn.Of<Roster>();
            (turn.Of<Role>().Hero, turn.Of<Belongings>().Level, roster.LineUps["fightHero"]) = (Lost, 99, [Lost]);
            roster.Heroes[Lost] = new Hero { Level = 7 };
        });
        var record = peer.Ask(1003);
        // The hero falls back to the one the player began with, level 99 is told as 3, and the
        // place in the line-up is empty, told as 0.
        Assert.Equal((201001000, 3, 0), ((int)record["heroId"]!, (int)record["level"]!, (int)record["fightHero"]!["1"]!));
        Assert.Single(peer.Ask(9488)["item"]!.AsArray());
        Assert.Contains($"{Lost}", Assert.Single(town.Log));

        town.Change($"INSERT INTO HeroPbData VALUES ({Lost}, 1, '[901001000]', '[10, 0, 2, 1, 1]')");
        peer = town.Connect();
        peer.Ask(8704, $$"""{"session":"{{(string)town.Page("/api/login", "account=Rowan00000&passwd=openthegate")["session"]!}}"}""");
        // The stored level is still 99, though 3 was told before. Once the row exists, the line-up
        // and the hero's level 7 are back as well.
        Assert.Equal(99, town.Stored<Belongings>(100001).Level);
        Assert.Equal(Lost, (int)peer.Ask(1003)["fightHero"]!["1"]!);
        Assert.Equal(7, town.Stored<Roster>(100001).Heroes[Lost].Level);
    }

    /// <summary>
    /// Compares two rates measured on the same machine instead of setting a fixed limit, so a slow
    /// computer doesn't fail the test. If 2000 answers a second come alone, more than 500 must come
    /// while eight wrong passwords are checked.
    /// </summary>
    [Fact]
    public void Checking_passwords_holds_up_nobody_who_plays()
    {
        var peer = town.Enter("Rowan");
        // Rate returns when its task has ended, so the quiet measurement is over before the first
        // password is sent.
        var alone = Rate(Task.Delay(200));
        var beside = Rate(Task.Run(() =>
        {
            for (var i = 0; i < 8; i++)
                town.Page("/api/login", "account=Rowan00000&passwd=wrong");
        }));
        Assert.True(beside > alone / 4, $"{beside:f0} answers in a second, {alone:f0} when nobody signs in");

        // Asks one request after the other until the task is done and divides the answers by the
        // seconds that really went by, as the last answer may come after the end of the task.
        double Rate(Task other)
        {
            var (start, answers) = (Stopwatch.GetTimestamp(), 0);
            for (; !other.IsCompleted; answers++)
                peer.Ask(8211);
            return answers / Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
    }

    /// <summary>
    /// The older connection is told with message 22 before it is closed, so its client can learn
    /// why. Listen has to come first, since nothing was asked on that connection.
    /// </summary>
    [Fact]
    public void Whoever_enters_elsewhere_ends_the_older_connection()
    {
        var older = town.Enter("Rowan");
        var newer = town.Connect();
        newer.Ask(529, $$"""{"login_key":{{older.LoginKey}}}""");
        older.Listen();
        Assert.Equal((22, 1), (older.Heard[0].Id, (int)older.Heard[0].Body["typ"]!));
        Assert.False(older.Connection.IsOpen);
        Assert.Equal(0, (int)newer.Ask(9488)["ret"]!);
    }

    /// <summary>
    /// An unknown account and a wrong password get the same code 9. Rowan is entered beforehand, so
    /// that the second and third rows fail for the password and not for a missing account. Five
    /// letters are too few for a name as for a password, while the eight of Postman7 are enough in
    /// other tests.
    /// </summary>
    [Theory]
    [InlineData("/api/login", "account=Nobody00&passwd=openthegate", 9)]
    [InlineData("/api/login", "account=Rowan00000&passwd=openthegat", 9)]
    [InlineData("/api/login?account=Rowan00000&passwd=openthegate", "", 9)] // passwords don't belong into an address
    [InlineData("/api/reg", "mobile=Short&passwd=openthegate", -9501)]
    [InlineData("/api/reg", "mobile=Longenough&passwd=short", -9501)]
    [InlineData("/api/use-code?cdkey=NOTHING", "", 13)]
    public void Pages_refuse(string address, string posted, int code)
    {
        town.Enter("Rowan");
        Assert.Equal(code, (int)town.Page(address, posted)["ret"]!);
    }

    /// <summary>
    /// The account belongs to mc, sid and token together. The same three find it again, another
    /// token is refused, and a sid that equals somebody's token under another mc leads to a
    /// different account. Without mc there is no account at all.
    /// </summary>
    [Fact]
    public void A_publishers_player_keeps_its_account_and_nobody_else_gets_it()
    {
        const string Page = "/api/extendaccount";
        var first = (long)town.Page(Page, "mc=1010&sid=a1&token=0123456789")["account"]!;
        Assert.Equal(first, (long)town.Page(Page, "mc=1010&sid=a1&token=0123456789")["account"]!);
        Assert.Equal(9, (int)town.Page(Page, "mc=1010&sid=a1&token=9876543210")["ret"]!);
        Assert.NotEqual(first, (long)town.Page(Page, "mc=1003&sid=0123456789")["account"]!); // the token alone
        Assert.Equal(-9501, (int)town.Page(Page + "?sid=0123456789")["ret"]!);
    }

    /// <summary>
    /// Code 7 means that the name is taken, 8 that it is not allowed, 11 that the hero can't be
    /// chosen. Names are compared without regard to case or width, so both spellings in the first
    /// rows collide with Rowan.
    /// </summary>
    [Theory]
    [InlineData("rowan", 201001000, 7)]
    [InlineData("Ｒｏｗａｎ", 201001000, 7)] // wide letters
    [InlineData("Barnacles", 201001000, 8)]
    [InlineData("[ff0000]Tam", 201001000, 8)]
    [InlineData("\u202eTam", 201001000, 8)] // turns the words behind it round
    [InlineData("Tam", 201009900, 11)]
    public void A_player_needs_a_name_of_its_own_and_a_hero(string name, int hero, int code)
    {
        town.Enter("Rowan");
        var session = town.Page("/api/reg", "mobile=Another1&passwd=openthegate")["session"]!;
        var peer = town.Connect();
        peer.Ask(8704, $$"""{"session":"{{session}}"}""");
        Assert.Equal(code, (int)peer.Ask(1001, $$"""{"name":"{{name}}","heroId":{{hero}}}""")["ret"]!);
        // A refusal must neither use up the session nor leave half a player behind: the same
        // connection can still create one.
        Assert.Equal(0, (int)peer.Ask(1001, """{"name":"Ada","heroId":201001000}""")["ret"]!);
    }

    /// <summary>
    /// Code 6 answers whoever has not signed in. Ids such as 100001 are easy to name, so an id in a
    /// body or an address must not count as proof, even while its owner is playing.
    /// </summary>
    [Fact]
    public void Nobody_enters_without_signing_in_even_while_the_account_is_signed_in()
    {
        var owner = town.Enter("Rowan");
        var peer = town.Connect();
        Assert.Equal(6, (int)peer.Ask(8704, """{"account":100001}""")["ret"]!);
        Assert.Equal(6, (int)town.Page("/api/use-code?cdkey=EGG&playerId=100001")["ret"]!);
        Assert.Equal(6, (int)town.Page("/platsdk/order", """order=1&info={"productId":3,"playerId":100001}""")["ret"]!);
        // Here the session is valid, and the order is refused for its number of 101 characters. It
        // has to be tried before the clock moves, as two days later the session has run out.
        Assert.NotEqual(0, (int)town.Page("/platsdk/order", $$"""order={{new string('7', 101)}}&info={"productId":3,"playerId":100001}&session={{owner.Session}}""")["ret"]!);
        town.Clock.Now += TimeSpan.FromDays(2);
        Assert.Equal(6, (int)peer.Ask(8704, $$"""{"session":"{{owner.Session}}"}""")["ret"]!);
        Assert.Equal(6, (int)peer.Ask(8704, "no JSON")["ret"]!);
        Assert.Equal(6, (int)peer.Ask(1003, """{"playerId":100001}""")["ret"]!);
        Assert.Equal(6, (int)peer.Ask(529, """{"login_key":0}""")["ret"]!);
        Assert.Equal(6, (int)peer.Ask(9473)["ret"]!);
    }

    /// <summary>
    /// With one place taken by Rowan, those who sign in get 1026 with their position, and 512 once
    /// it is their turn.
    /// </summary>
    [Fact]
    public void A_full_server_lets_players_wait_in_order()
    {
        using var small = new Town(places: 1);
        var first = small.Enter("Rowan");
        var waiting = new[] { "Waiting1", "Impatient", "Waiting2" }.Select(name =>
        {
            var session = small.Page("/api/reg", $"mobile={name}&passwd=openthegate")["session"];
            var peer = small.Connect();
            // Send and Listen stand in for Ask, because the message that arrives is the position
            // in the queue.
            peer.Connection.Send(Peer.Frame(8704, $$"""{"session":"{{session}}"}"""));
            peer.Listen();
            return peer;
        }).ToArray();
        Assert.Equal([(1026, 1), (1026, 2), (1026, 3)], waiting.Select(peer => (peer.Heard.Single().Id, (int)peer.Heard[0].Body["pos"]!)));

        // Who gives up lets those behind move on.
        waiting[1].Connection.Dispose();
        // From here on index 0 is Waiting1 and index 1 is Waiting2. Everybody listens after each
        // change, so that Heard holds the news of that step alone.
        waiting = [waiting[0], waiting[2]];
        Array.ForEach(waiting, peer => peer.Listen());
        Assert.Equal((1026, 2), (waiting[1].Heard.Single().Id, (int)waiting[1].Heard[0].Body["pos"]!));

        first.Connection.Dispose();
        Array.ForEach(waiting, peer => peer.Listen());
        Assert.Equal(512, waiting[0].Heard.Single().Id);
        Assert.Equal((1026, 1), (waiting[1].Heard.Single().Id, (int)waiting[1].Heard[0].Body["pos"]!));

        // The place is kept for a minute.
        waiting[0].Connection.Dispose();
        waiting[1].Listen();
        Assert.Empty(waiting[1].Heard);
        small.Clock.Now += TimeSpan.FromMinutes(2);
        waiting[1].Listen();
        Assert.Equal(512, waiting[1].Heard.Single().Id);
    }

    /// <summary>
    /// Each call comes on a new connection with the same session, as from a client whose reply got
    /// lost. The same name gives back the player that was made, while another name gets no
    /// playerId, as the account already has its player.
    /// </summary>
    [Fact]
    public void A_player_whose_creation_was_never_heard_of_is_created_once()
    {
        var session = town.Page("/api/reg", "mobile=Postman7&passwd=openthegate")["session"]!;
        Assert.Equal(Create("Ada"), Create("Ada"));
        Assert.Null(Create("Eda"));

        int? Create(string name)
        {
            var peer = town.Connect();
            peer.Ask(8704, $$"""{"session":"{{session}}"}""");
            return (int?)peer.Ask(1001, $$"""{"name":"{{name}}","heroId":201001000}""")["playerId"];
        }
    }

    /// <summary>
    /// The raw strings keep the backslash, so the server's JSON reader meets the escape itself,
    /// once in a value and once in a name. 1e400 is valid JSON, but beyond the largest double of
    /// about 1.8e308, and an array is valid JSON, but no object.
    /// </summary>
    [Theory]
    [InlineData("""{"serial":"\ud800"}""")] // half a character
    [InlineData("""{"\ud800":1}""")]
    [InlineData("""{"to":1e400}""")]
    [InlineData("[1,2]")]
    [InlineData("no JSON")]
    public void Unreadable_requests_are_refused_and_the_connection_lives_on(string body)
    {
        var peer = town.Enter("Rowan");
        Assert.NotEqual(0, (int)peer.Ask(8226, body)["ret"]!);
        Assert.Equal(0, (int)peer.Ask(9488)["ret"]!);
    }

    [Fact]
    public void A_request_of_no_feature_is_refused_at_once_and_noted()
    {
        var peer = town.Enter("Rowan");
        Assert.Equal(5, (int)peer.Ask(9999)["ret"]!);
        Assert.Equal("request 9999: not_open", Assert.Single(town.Log));
    }

    public void Dispose() => town.Dispose();
}
