/*
 * Follows a player whose connection is lost until they are back in the game or at the login. The
 * tests hang up, let a ping notice the loss and pass time, since the reconnect is driven by frames
 * and waits. They then play the server's answer to the enter request and check the requests that
 * follow. ReloadGame, ReloadTips, MessageController and SceneManage are shared singletons, and the
 * subclasses run it all in memory and over sockets.
 */
namespace Harbour.Game.Tests;

public sealed class MemoryReconnectTests() : ReconnectTests(false);

public sealed class SocketReconnectTests() : ReconnectTests(true);

public abstract class ReconnectTests(bool overSockets)
{
    private const uint Enter = MessageID.c2g_player_enter_game_req;
    private const uint Entered = MessageID.g2c_player_enter_game_ret;
    private const uint ChangeScene = MessageID.s_player_change_scene;
    private const uint Position = MessageID.player_load_scene_finished;

    [Fact]
    public void A_lost_player_is_back_with_nothing_of_the_old_connection()
    {
        using var game = new InGame(overSockets);
        game.Wire.Listen(MessageID.common_backpack_list_ret);
        // This request is still waiting for its reply when the line breaks; the one sent after
        // HangUp has not gone out at all. The two are treated differently below.
        MessageController.Instance.Send(MessageID.common_backpack_list_req, C2SMessageType.ActiveWait);
        game.Wire.HangUp();
        MessageController.Instance.Send(MessageID.common_mission_complete_list_req, C2SMessageType.Active);
        InGame.Walk.Ping();
        game.Pass(0.1f);
        Assert.True(InGame.IsOpen(UIPanelID.ReloadEnterGame));
        Assert.NotNull(ReloadTips.Instance.objPanle);

        // After this wait the enter request goes out alone: the held request must not overtake it,
        // as the server does not know the player on the new connection yet.
        game.Pass(1.2f);
        var (id, body) = Assert.Single(game.Wire.Requests());
        Assert.Equal((Enter, 77), (id, body["login_key"]));

        game.Wire.Send(Wire.Frame(Entered, """{"ret":0}"""));
        // Reading Asked uses up the requests, so the answer is kept in a variable for the checks
        // that follow.
        var asked = game.Asked;
        // The request held back during the break goes first, then the game asks for its own data
        // again. The position comes last.
        Assert.Equal([MessageID.common_mission_complete_list_req, MessageID.common_ask_branch_mission_req], asked[..2]);
        Assert.Contains(MessageID.common_backpack_list_req, asked);
        Assert.Equal(Position, asked[^1]);
        Assert.Equal((EnumObjectState.Ready, false, true), (Game.Instance!.State, ReloadGame.Instance.Reload, InGame.Walk.ping));
        game.Pass(0.1f);
        Assert.False(InGame.IsOpen(UIPanelID.ReloadEnterGame));
        // The old wait must be gone, or the game would go on waiting for a reply that belonged to
        // the lost connection.
        Assert.False(MessageController.Instance.IsAwaited(MessageID.common_backpack_list_ret));
        Assert.Empty(game.Wire.Handled);
    }

    /// <summary>
    /// A player in the field map reports the position along with the change of map; in the other
    /// scenes no position is sent at this point.
    /// </summary>
    [Theory]
    [InlineData(EnumSceneID.LGhuangyuan, EnumSceneType.LGhuangyuan, 20100, true)]
    [InlineData(EnumSceneID.DaYing_KM1, EnumSceneType.Dungeons, 30000, false)]
    [InlineData(EnumSceneID.Juedouchang, EnumSceneType.Juedouchang, 30001, false)]
    [InlineData(EnumSceneID.PVP_1V1, EnumSceneType.Jingjichang, 40000, false)]
    public void Elsewhere_the_player_asks_for_the_map_they_were_on(EnumSceneID scene, EnumSceneType type, int map, bool isField)
    {
        using var game = new InGame(overSockets, scene);
        SceneManage.Instance.SceneType = type;
        game.Wire.HangUp();
        InGame.Walk.Ping();
        game.Pass(1.3f);
        // Throws away the enter request, so that the list read below begins with the change of
        // map.
        game.Wire.Requests();
        game.Wire.Send(Wire.Frame(Entered, """{"ret":0}"""));
        var requests = game.Wire.Requests();
        Assert.Equal((ChangeScene, map), (requests[0].Id, requests[0].Body["to"]));
        Assert.Equal(isField, requests.Exists(static r => r.Id == Position));
    }

    [Fact]
    public void A_silent_server_is_asked_again_and_again()
    {
        using var game = new InGame(overSockets);
        game.Wire.HangUp();
        InGame.Walk.Ping();
        game.Pass(1.3f);
        Assert.Equal([Enter], game.Asked);
        // With no answer for 6.2 seconds the game tries once more and Count goes to 1. A
        // successful answer sets it back to 0, so a later loss starts counting afresh.
        game.Pass(6.2f);
        Assert.Equal([Enter], game.Asked);
        Assert.Equal(1, ReloadGame.Instance.Count);
        game.Wire.Send(Wire.Frame(Entered, """{"ret":0}"""));
        Assert.Equal(0, ReloadGame.Instance.Count);
    }

    [Fact]
    public void Before_the_game_nothing_reconnects()
    {
        // In this scene the player is not in the game yet, so a lost connection stays lost and the
        // state remains Ready.
        using var game = new InGame(overSockets, EnumSceneID.Selcetrole);
        game.Wire.HangUp();
        InGame.Walk.Ping();
        game.Pass(3);
        Assert.Equal((EnumObjectState.Ready, false), (Game.Instance!.State, game.Wire.Net.IsConnect()));
    }

    /// <summary>
    /// The third kick brings its own text by number and a value to put in. That value looks like a
    /// placeholder itself, and the prompt must open all the same.
    /// </summary>
    [Theory]
    [InlineData("""{"typ":1}""")]
    [InlineData("""{"typ":2}""")]
    [InlineData("""{"typ":3,"dialog":5,"hours":"[@$name]"}""")]
    public void Who_is_kicked_reads_why_and_never_comes_back_with_the_old_key(string kick)
    {
        using var game = new InGame(overSockets);
        Global.languageConfigDic = new() { ["101860"] = "Elsewhere", ["101986"] = "Ended", ["5"] = "Back in [@$hours]" };
        game.Wire.Send(Wire.Frame(MessageID.sever_kill_client_ret, kick));
        Assert.False(game.Wire.Net.IsConnect());
        // A ping and a waiting request would start a reconnect after an ordinary loss. Eight
        // seconds are longer than the waits used in the other tests, so an attempt would show by
        // now.
        InGame.Walk.Ping();
        MessageController.Instance.Send(MessageID.common_backpack_list_req, C2SMessageType.ActiveWait);
        game.Pass(8);
        Assert.True(InGame.IsOpen(UIPanelID.UIPromptBox));
        Assert.False(game.Wire.Net.IsConnect());

        // Closing the prompt is what leads to the login scene, and pinging stops with it.
        Control.HideGUI(UIPanelID.UIPromptBox);
        game.Pass(0.1f);
        Assert.Equal("UI_Login", SceneManage.Instance.LoadScenceName);
        Assert.False(InGame.Walk.ping);
    }

    [Fact]
    public void A_key_that_is_refused_leads_to_the_login()
    {
        using var game = new InGame(overSockets);
        game.Wire.HangUp();
        InGame.Walk.Ping();
        game.Pass(1.3f);
        // Here the server can be reached but refuses the key, so trying again with it would not
        // help. The player gets a prompt, and after it the login with no connection left open.
        game.Wire.Send(Wire.Frame(Entered, """{"ret":7}"""));
        game.Pass(0.1f);
        Assert.True(InGame.IsOpen(UIPanelID.UIPromptBox));
        Control.HideGUI(UIPanelID.UIPromptBox);
        game.Pass(8);
        Assert.Equal("UI_Login", SceneManage.Instance.LoadScenceName);
        Assert.False(game.Wire.Net.IsConnect());
    }

    [Fact]
    public void Without_a_network_the_game_waits_for_it()
    {
        using var game = new InGame(overSockets);
        // Replaces the check for a network, so the test can take the network away and give it
        // back.
        ReloadGame.Instance.HasWayTo = static _ => false;
        game.Wire.HangUp();
        InGame.Walk.Ping();
        game.Pass(5);
        Assert.Equal((EnumObjectState.Waiting, false), (Game.Instance!.State, game.Wire.Net.IsConnect()));
        Assert.NotNull(ReloadTips.Instance.objPanle);
        ReloadGame.Instance.HasWayTo = static _ => true;
        game.Pass(1.3f);
        // A single enter request shows that none was sent or saved up while there was no network.
        Assert.Equal([Enter], game.Asked);
    }
}
