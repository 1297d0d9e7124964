/*
 * Lets the game's network code talk to a LocalServer that runs in a folder of its own, and checks
 * that each side reads what the other writes. EnterTown registers an account by web pages, creates
 * a role over a first connection and enters the game over a second. Page posts to the web pages;
 * Ask sends a message and returns the reply, which its handler has put into heard. Tests look
 * there too for replies that they check in more detail.
 */
using System.Globalization;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>Game and server understand each other: each was written by itself.</summary>
public sealed class ServerTests : IDisposable
{
    private readonly string home = Directory.CreateTempSubdirectory("server").FullName;
    private readonly LocalServer server;
    private readonly Host host;
    /// <summary>
    /// The latest reply under each message id, filled by the handlers that Ask registers.
    /// </summary>
    private readonly Dictionary<uint, JsonMap> heard = [];

    public ServerTests()
    {
        Statics.Cover(typeof(ClientNetMgr).Assembly);
        server = LocalServer.Start(home, TestPack.Folder, isOnNetwork: false, seed: 1);
        host = new Host();
        server.Use();
    }

    /// <summary>
    /// The folder goes last, because the server was started on it.
    /// </summary>
    public void Dispose()
    {
        host.Dispose();
        server.Dispose();
        Directory.Delete(home, true);
    }

    /// <summary>
    /// Goes through the game's table of requests and replies; the server must name the same reply
    /// and count it as awaited.
    /// </summary>
    [Fact]
    public void They_agree_on_the_reply_to_each_request() =>
        Assert.All(MessageID.Map, static pair =>
        {
            Assert.Equal((int)pair.Value, Server.Replies.To((int)pair.Key));
            Assert.True(Server.Replies.IsAwaited((int)pair.Key));
        });

    [Theory]
    [InlineData(LanguageType.chinese, "zh")]
    [InlineData(LanguageType.english, "en")]
    [InlineData(LanguageType.vietnam, "vi")]
    [InlineData(LanguageType.arabic, "ar")]
    [InlineData(LanguageType.polish, "pl")]
    [InlineData(LanguageType.cChinese, "hant")]
    public void The_server_speaks_the_players_language(LanguageType language, string spoken)
    {
        // The language travels as the name of the game's enum value, which the server has to turn
        // into its own code.
        Page("api/gamenotice", ("lang", language.ToString()));
        Assert.Equal(spoken, server.Server.Language);
    }

    [Fact]
    public void A_new_player_is_known_to_the_game_with_hero_and_place()
    {
        EnterTown();
        // The reply looked for here is named outright, in place of the one that Map would give.
        Ask(MessageID.s_player_change_scene, new JsonMap { ["to"] = 20000 }, MessageID.player_enter_scene_ret);
        Assert.Equal(30.2f, AscertainUtil.TryGetFloat(heard[MessageID.player_enter_scene_ret], "px", 0));

        var hero = Assert.IsType<JsonMap>(Json.Values(Ask(MessageID.common_player_hero_list_req, [])["item"])!.Single());
        Assert.Equal([901001000], AscertainUtil.TryGetIntArr(hero, "skins", null)!);
        Assert.Equal(44, ((Array)hero["attr"]!).Length);
        Assert.True(AscertainUtil.TryGetFloat(hero, "fc", 0) > 100);
        Assert.NotEmpty(Json.Values(Ask(MessageID.player_function_unlock_task_list_req, [])["data"])!);
    }

    [Fact]
    public void A_pet_that_leaves_the_team_takes_along_what_it_lent()
    {
        var player = Convert.ToInt64(EnterTown()["playerId"], CultureInfo.InvariantCulture);
        server.Server.Do(player, static turn => turn.Ledger.Give([[Server.Thing.AccountExperience, 20_000], [116000100, 1]]));
        var powers = new List<float>();
        // Registered before the pet is moved, so that no message about the changed power is
        // missed.
        CHandleMgr.GetSingle().RegistHandle(MessageID.common_player_hero_fight_capacity_ret, packet =>
        {
            powers.Add(AscertainUtil.TryGetFloat(packet.data!, "topFC", 0));
            return true;
        });
        server.Server.Do(player, turn => powers.Add((float)Server.HeroStrength.Of(turn, turn.Of<Server.Role>().Hero).Power));
        Ask(MessageID.pets_perch_on_req, new JsonMap { ["petInstanceId"] = "1" });
        Ask(MessageID.pets_perch_off_req, new JsonMap { ["petInstanceId"] = "1" });
        // One value worked out by the server beforehand and one message for each move. With 100 at
        // first, the pet might raise it to 120, and taking it away must lead back to exactly 100.
        Assert.Equal(3, powers.Count);
        Assert.True(powers[1] > powers[0]);
        Assert.Equal(powers[0], powers[2]);
    }

    /// <summary>
    /// Two connections in turn, first to the login address and then to that of the game. The
    /// login_key from the first lets the player into the second. Returns the record of the new
    /// role, from which a test can take the playerId.
    /// </summary>
    private JsonMap EnterTown()
    {
        var session = Page("api/reg", ("mobile", "Postman7"), ("passwd", "openthegate"))["session"];
        var town = (JsonMap)Json.Values(Page("api/serverlist")["host"])![0]!;
        Connect(town, "loginIp", "loginPort");
        Ask(MessageID.login_check_account_req, new JsonMap { ["session"] = session });
        // A name outside the Latin letters shows that text survives the way there and back.
        var record = Ask(MessageID.login_create_player_req, new JsonMap { ["name"] = "罗恩", ["heroId"] = 201001000L });
        Assert.Equal("罗恩", record["name"]);
        Connect(town, "ip", "port");
        Ask(MessageID.c2g_player_enter_game_req, new JsonMap { ["login_key"] = record["login_key"] });
        return record;
    }

    private static void Connect(JsonMap town, string ip, string port) =>
        Assert.True(ClientNetMgr.GetSingle().StartConnect((string)town[ip]!, (int)town[port]!));

    /// <summary>
    /// The host has to run for the reply to arrive. The page must answer with a JSON object, or the
    /// cast fails.
    /// </summary>
    private JsonMap Page(string path, params (string, string)[] posted)
    {
        var fields = posted.Select(static value => KeyValuePair.Create(value.Item1, value.Item2));
        var reply = Web.PostForm(ServiceHosts.Common.Api + path, fields);
        Assert.True(host.RunUntil(() => reply.IsDone));
        return (JsonMap)Json.Read(reply.Text)!;
    }

    /// <summary>The reply, which says that all is well.</summary>
    private JsonMap Ask(uint request, JsonMap values, uint? reply = null)
    {
        var id = reply ?? MessageID.Map[request];
        // Registered before sending, so that the handler is in place when Update deals with the
        // reply.
        CHandleMgr.GetSingle().RegistHandle(id, packet =>
        {
            heard[id] = packet.data!;
            return true;
        });
        // Adds to the map that the caller passed in.
        values["msgid"] = request;
        ClientSendDataMgr.GetSingle().GetLoginSend().PacketDictAndSend(request, values, C2SMessageType.Active);
        // The host doesn't run in between: the reply has to be there within this one Update.
        ClientNetMgr.GetSingle().Update();
        Assert.Equal(0, heard[id]["ret"]);
        return heard[id];
    }
}
