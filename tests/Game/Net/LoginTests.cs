/*
 * Sends the server's answers around the login to a running InGame and checks the player data, the
 * scene, the requests and the log. The subclasses run the same tests in memory and over sockets.
 * Login is the short way to send a login record. What a record leaves behind lies in singletons
 * and static fields such as playerData, Global and GameLibrary, so the tests read it there.
 */
using System.Numerics;

namespace Harbour.Game.Tests;

public sealed class MemoryLoginTests() : LoginTests(false);

public sealed class SocketLoginTests() : LoginTests(true);

/// <summary>What the server says around the login, and what the game makes of it.</summary>
public abstract class LoginTests(bool overSockets) : IDisposable
{
    private readonly InGame game = new(overSockets);

    public void Dispose()
    {
        game.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void The_record_of_the_login_fills_the_player()
    {
        // The record mixes good values with ones that do not fit. The negative expsPool ends up as
        // 0, and buyThew is stored in two places, which must agree.
        Login("""
            {"ret":0,"login_key":5,"playerId":42,"account":5000000001,"name":"Rowan","level":3,"heroId":201001500,"topFC":2.5,
             "expsPool":-5,"gold":900,"thew":80,"buyThew":2,"unionId":7,"unionName":"","unionPosition":4,"sysTime":1000,
             "rechargeList":{"6":2,"30":"often"},
             "fightHero":{"1":101,"2":102,"9":109,"formation_type":1},"adFightHero":{"formation_type":0,"1":5}}
            """);
        var player = playerData.GetInstance();
        var role = player.selfData;
        Assert.Equal((5, 42u, 5000000001, "Rowan", 3), (role.login_key, role.playerId, role.accountId, role.playeName, role.level));
        Assert.Equal((2, 0L, -1, 0), (role.FightLv, role.expPool, role.foreverCard, role.fRecharge));
        Assert.Equal((900L, 80, 2, 2), (player.baginfo.gold, player.baginfo.strength, player.baginfo.todayBuyStrengthCount, player.actionData.energyBuyTimes));
        Assert.Equal((201001500, 1000u), (GameLibrary.mainPlayer, Auxiliary.GetNowTime()));
        // "often" is no number, so the count for 30 becomes 0 and its entry stays.
        Assert.Equal([2, 0], role.chargeItemInfo.Values);
        // A union id of 7 with an empty name does not count as membership, and the position 4 is
        // then ignored too.
        Assert.Equal((false, SocietyStatus.Null), (SocietyManager.Single().isJoinSociety, SocietyManager.Single().societyStatus));
        // Heroes go to the slot one below their key. Key 9 lies outside the slots and
        // formation_type is no slot, so neither may appear among the heroes. The second array
        // takes the same heroes but has seven places.
        Assert.Equal([101, 102, 0, 0, 0, 0], Global.minifightHero);
        Assert.Equal([101, 102, 0, 0, 0, 0, 0], Global.throneFightHero);
        // With formation 0 there is no line-up to keep, so hero 5 is left out.
        Assert.Equal(0, Global.ArenaDefenTeamInfo.formationId);
        Assert.Empty(Global.ArenaDefenTeamInfo.standPoint);
    }

    [Theory]
    [InlineData(MessageID.login_check_account_ret)]
    [InlineData(MessageID.login_create_player_ret)]
    [InlineData(MessageID.login_player_login_ret)]
    public void A_refused_login_stores_nothing_and_says_why(uint step)
    {
        game.Wire.Send(Wire.Frame(step, """{"ret":7,"playerId":5,"name":"Nobody"}"""));
        Assert.Equal((0u, ""), (Global.SelectedServer!.playerId, playerData.GetInstance().selfData.playeName));
        Assert.True(InGame.IsOpen(UIPanelID.UITooltips));
        // A record without ret counts as refused, so a missing result must not be taken for 0.
        Login("""{"name":"Nobody"}""");
        Assert.Equal("", playerData.GetInstance().selfData.playeName);
    }

    [Fact]
    public void The_key_to_the_game_stays_out_of_the_log()
    {
        using var log = new LogLines();
        DataDefine.isPrintDebugInfo = DebugLevel.jsonData;
        // The space before the number matters: the key has to be hidden however the JSON is
        // spaced. The name shows that the record itself was logged.
        Login("""{"ret":0,"login_key": 48151623,"name":"Rowan"}""");
        var line = Assert.Single(log.Errors, static l => l.Contains("Rowan"));
        Assert.DoesNotContain("48151623", line);
    }

    /// <summary>
    /// Maps 20000 and 20999 load no scene here but still move the player. Map 30001 changes the map
    /// id and leaves the position alone.
    /// </summary>
    [Theory]
    [InlineData(20000, "")]
    [InlineData(20100, "LGhuangyuan")]
    [InlineData(20300, "Shiguangsenlin_YW")]
    [InlineData(30001, "", false)]
    [InlineData(20999, "")]
    public void The_server_moves_the_player_to_another_map(int map, string scene, bool setsPlace = true)
    {
        // A known position is needed to tell a place that was set from one left untouched.
        playerData.GetInstance().selfData.SetPos(0, 0, 0);
        game.Wire.Send(Wire.Frame(MessageID.player_enter_scene_ret, $$"""{"ret":0,"si":{{map}},"px":1,"py":2,"pz":3.5,"max_hp":90}"""));
        var role = playerData.GetInstance().selfData;
        Assert.Equal((map, scene), (role.mapID, SceneManage.Instance.LoadScenceName));
        Assert.Equal(setsPlace ? new Vector3(1, 2, 3.5f) : Vector3.Zero, role.GetPos());
    }

    [Fact]
    public void A_change_of_scene_names_the_map_that_the_player_is_on()
    {
        playerData.GetInstance().selfData.mapID = 20100;
        // The first argument is 0, yet "fr" goes out as 20100: the map left behind is taken from
        // selfData.mapID.
        ClientSendDataMgr.GetSingle().GetLoginSend().SendChengeScene(0, 20000, 2);
        var (_, body) = Assert.Single(game.Wire.Requests());
        Assert.Equal((20100, 20000, 2), (body["fr"], body["to"], body["fl"]));
    }

    [Fact]
    public void The_servers_clock_comes_with_each_ping()
    {
        InGame.Walk.Ping();
        var (_, ping) = Assert.Single(game.Wire.Requests());
        // The order of the keys is checked as well as their names.
        Assert.Equal(["msgid", "key", "ch", "cl"], ping.Keys);
        game.Wire.Send(Wire.Frame(MessageID.player_ping_ret, """{"time":1700000000}"""));
        Assert.Equal(1700000000u, Auxiliary.GetNowTime());
    }

    /// <summary>
    /// A Chinese character counts as two and the limit is 14, so seven of them fit and eight do
    /// not. "7" is also too short, but its fault is that of a number, so that check comes before
    /// the one for length.
    /// </summary>
    [Theory]
    [InlineData("", 100362)]
    [InlineData("7", 100363)]
    [InlineData("Two words", 100364)]
    [InlineData("A", 100365)]
    [InlineData("一二三四五六七", 0)]
    [InlineData("一二三四五六七八", 100366)]
    [InlineData("FourteenSigns1", 0)]
    [InlineData("FifteenLetters1", 100366)]
    public void Names_keep_the_rules(string name, int fault) => Assert.Equal(fault, UICreateName.FaultOf(name));

    private void Login(string record) => game.Wire.Send(Wire.Frame(MessageID.login_player_login_ret, record));
}
