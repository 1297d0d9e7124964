/*
 * Checks how the game client pairs requests with replies, and what becomes of them when the
 * connection fails. The abstract class holds the tests, and the two sealed classes only pass a
 * flag, so each test runs once in memory and once over TCP. A test builds a Wire first, because
 * that starts the fresh game behind the singletons used afterwards. Requests leave through
 * MessageController and are read back with Requests, while replies go in as raw frames through
 * Send.
 */
namespace Harbour.Game.Tests;

public sealed class MemoryReplyTests() : ReplyTests(false);

public sealed class SocketReplyTests() : ReplyTests(true);

public abstract class ReplyTests(bool overSockets)
{
    /// <summary>
    /// A waiting Ask is settled by Answer. Elsewhere the two serve simply as known ids, so some
    /// tests send Answer as a request or register a handler for Ask.
    /// </summary>
    private const uint Ask = MessageID.common_backpack_list_req;
    private const uint Answer = MessageID.common_backpack_list_ret;

    [Fact]
    public void Requests_say_who_asks_and_leave_in_order()
    {
        using var wire = new Wire(overSockets);
        playerData.GetInstance().selfData.playerId = 7;
        MessageController.Instance.Send(Ask, C2SMessageType.Active);
        MessageController.Instance.Send(Answer, new JsonMap { ["id"] = 5L }, C2SMessageType.Active);
        var requests = wire.Requests();
        Assert.Equal([Ask, Answer], requests.Select(r => r.Id));
        Assert.Equal("""{"msgid":9473,"playerId":7,"account":0}""", Jsontext.WriteData(requests[0].Body).ToString());
        // The caller's own keys stay in front, and msgid, playerId and account are appended after
        // them.
        Assert.Equal(["id", "msgid", "playerId", "account"], requests[1].Body.Keys);
    }

    [Fact]
    public void Login_names_the_role_that_it_asks_for_and_a_change_of_scene_the_map_it_leaves()
    {
        using var wire = new Wire(overSockets);
        var login = ClientSendDataMgr.GetSingle().GetLoginSend();
        login.SendPlayerLogin(42, 201000200, 1, 1);
        login.SendCreateRole("霜", 201000200, "no area");
        login.SendChengeScene(0, 30000, 2);
        var bodies = wire.Requests().ConvertAll(r => r.Body);
        // The login carries the role passed in, 42. The account goes through Convert because the
        // test fixes its value, not its numeric type.
        Assert.Equal((42, 0L), (bodies[0]["playerId"], Convert.ToInt64(bodies[0]["account"])));
        // An area that is not a number, here "no area", is sent as 0.
        Assert.Equal(("霜", 0), (bodies[1]["name"], bodies[1]["areaId"]));
        Assert.NotEqual("", bodies[1]["udid"]);
        // The 20000 is not among the arguments of SendChengeScene, so the client supplies the map
        // it leaves by itself.
        Assert.Equal((20000, 30000), (bodies[2]["fr"], bodies[2]["to"]));
    }

    [Fact]
    public void Every_waiting_request_needs_its_own_reply()
    {
        using var wire = new Wire(overSockets);
        wire.Listen(Answer);
        var replies = MessageController.Instance;
        replies.Send(Ask, C2SMessageType.Active);
        // Only ActiveWait makes the client wait, and the wait is looked up by the id of the reply,
        // not of the request.
        Assert.False(replies.IsAwaited(Answer));
        replies.Send(Ask, C2SMessageType.ActiveWait);
        replies.Send(Ask, C2SMessageType.ActiveWait);
        wire.Send(Wire.Frame(Answer, "{}"));
        // Waits are counted and not just flagged: two requests are open, the first reply leaves
        // one, and the second leaves none.
        Assert.True(replies.IsAwaited(Answer));
        wire.Send(Wire.Frame(Answer, "{}"));
        Assert.False(replies.IsAwaited(Answer));
    }

    [Fact]
    public async Task A_call_gets_the_reply_with_its_number()
    {
        using var wire = new Wire(overSockets);
        var first = MessageController.Instance.RpcCall(Ask);
        var second = MessageController.Instance.RpcCall(Ask, new JsonMap { ["page"] = 2 });
        // RpcCall writes a serial into the body. The test reads the numbers back from the
        // requests, so it doesn't depend on where the counting starts.
        var numbers = wire.Requests().ConvertAll(r => r.Body["serial"]);
        // The second call is answered first, and serial 99 belongs to no call. Matching by order
        // of arrival would complete the first call and fail the next assertion.
        wire.Send(Wire.Frame(60000, $$"""{"serial":{{numbers[1]}},"n":2}"""), Wire.Frame(60000, """{"serial":99}"""));
        Assert.False(first.IsCompleted);
        Assert.Equal(2, (await second).GetInt("n"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_waits_for_a_reply_that_cannot_come(bool hangUp)
    {
        using var wire = new Wire(overSockets);
        wire.Listen(Answer);
        MessageController.Instance.Send(Ask, C2SMessageType.ActiveWait);
        var call = MessageController.Instance.RpcCall(Ask);
        if (hangUp)
            wire.HangUp();
        else
            wire.Pass(16);
        // Both ways end the call and the wait. After 16 seconds without a reply the connection
        // itself stays open, whereas a hang-up closes it too.
        Assert.True(call.IsCanceled);
        Assert.False(MessageController.Instance.IsAwaited(Answer));
        Assert.Equal(!hangUp, wire.Net.IsConnect());
    }

    [Fact]
    public void A_request_without_a_connection_is_lost_for_good()
    {
        using var wire = new Wire(overSockets);
        wire.Listen(Answer);
        wire.HangUp();
        MessageController.Instance.Send(Ask, C2SMessageType.ActiveWait);
        Assert.False(MessageController.Instance.IsAwaited(Answer));
        Assert.True(MessageController.Instance.RpcCall(Ask).IsCanceled);
        wire.Net.StartConnect("game", 1);
        // Requests measures what to read by the bytes already sent, so this update must come first
        // to give a wrongly kept request its chance to leave.
        wire.Net.Update();
        Assert.Empty(wire.Requests());
    }

    [Fact]
    public void The_last_words_of_a_server_are_heard_and_what_it_left_unfinished_is_forgotten()
    {
        using var wire = new Wire(overSockets);
        wire.Listen(Answer);
        // The second frame has 16 bytes, 8 of header, 7 of JSON and a closing zero, and is cut
        // after 12. If those 12 bytes outlived the connection, the next frame would be appended to
        // them and misread.
        wire.HangUp(Wire.Frame(Answer, """{"n":1}"""), Wire.Frame(Answer, """{"n":2}""")[..12]);
        wire.Net.StartConnect("game", 1);
        wire.Send(Wire.Frame(Answer, """{"n":3}"""));
        Assert.Equal([$"{Answer}:1", $"{Answer}:3"], wire.Handled);
    }

    [Fact]
    public void A_failing_handler_costs_only_its_own_message()
    {
        using var log = new LogLines();
        using var wire = new Wire(overSockets);
        wire.Listen(Answer);
        // The failing message comes first in the same batch, so the one behind it is handled only
        // if the exception is caught per message. It must also show up as exactly one logged
        // error.
        CHandleMgr.GetSingle().RegistHandle(Ask, static _ => throw new InvalidOperationException("bag is torn"));
        wire.Send(Wire.Frame(Ask, "{}"), Wire.Frame(Answer, """{"n":1}"""));
        Assert.Equal([$"{Answer}:1"], wire.Handled);
        Assert.Contains("bag is torn", Assert.Single(log.Errors));
    }

    [Fact]
    public void A_handler_that_connects_elsewhere_leaves_the_rest_behind()
    {
        using var wire = new Wire(overSockets);
        wire.Listen(Answer);
        // The connection is replaced while its own messages are still being handed out. The whole
        // frame and the 9-byte beginning behind this one belong to the old connection and must not
        // reach the new one.
        CHandleMgr.GetSingle().RegistHandle(Ask, _ => wire.Net.StartConnect("other", 2));
        var rest = Wire.Frame(Answer, """{"n":1}""");
        wire.Send(Wire.Frame(Ask, "{}"), rest, rest[..9]);
        wire.Send(Wire.Frame(Answer, """{"n":2}"""));
        Assert.Equal([$"{Answer}:2"], wire.Handled);
    }

    [Fact]
    public void A_server_that_answers_no_ping_counts_as_lost()
    {
        using var wire = new Wire(overSockets);
        MessageController.Instance.Send(MessageID.player_ping_req, C2SMessageType.Ping);
        wire.Pass(15);
        wire.Send(Wire.Frame(MessageID.player_ping_ret, "{}"));
        MessageController.Instance.Send(MessageID.player_ping_req, C2SMessageType.Ping);
        wire.Pass(10);
        MessageController.Instance.Send(MessageID.player_ping_req, C2SMessageType.Ping);
        Assert.True(wire.Net.IsConnect());
        // A later ping doesn't restart the clock. By now the older unanswered ping is 21 seconds
        // old and the newer one 11, which is less than the 15 seconds survived above.
        wire.Pass(11);
        Assert.False(wire.Net.IsConnect());
    }

    [Fact]
    public void A_machine_that_slept_hears_the_server_out()
    {
        using var wire = new Wire(overSockets);
        wire.Listen(Answer);
        MessageController.Instance.Send(MessageID.player_ping_req, C2SMessageType.Ping);
        // An hour is missed while a ping is open. That time must not count against the server, so
        // the connection holds and the next frame is still handled.
        Harbour.Engine.Host.Current!.Miss(3600);
        wire.Pass(1);
        Assert.True(wire.Net.IsConnect());
        wire.Send(Wire.Frame(Answer, """{"n":1}"""));
        Assert.Equal([$"{Answer}:1"], wire.Handled);
    }
}
