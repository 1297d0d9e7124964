/*
 * Checks how StartLoadData turns the reply of the server list service into the lists of serverMgr
 * and the chosen server in Global. Load sets the reply, asks for the list and runs the host
 * briefly so that the answer is taken in. The replies are put together from three sample servers:
 * one with a player on it, one without, and one whose state keeps it out of sight. Bad replies are
 * covered too, by counting how often the service is asked.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

public sealed class ServerListTests : IDisposable
{
    private const string Old = """{"name":"Old","areaId":1,"state":2,"playerId":5,"heroId":7,"playerName":"Rowan","level":9}""";
    /// <summary>
    /// One port is text and the other a number, as both forms must be read.
    /// </summary>
    private const string New = """{"name":"New","areaId":2,"state":1,"ip":"1.2.3.4","port":"90","loginIp":"4.3.2.1","loginPort":91,"group":3}""";
    /// <summary>
    /// State 3 is what hides this server.
    /// </summary>
    private const string Hidden = """{"name":"Hidden","areaId":3,"state":3}""";

    private readonly WebServices web = new();
    private readonly Host host;
    private readonly StartLoadData start;

    public ServerListTests()
    {
        Statics.Cover(typeof(serverMgr).Assembly);
        host = new Host();
        Web.Use(web);
        start = new SceneObject().AddComponent<StartLoadData>();
    }

    private static serverMgr Known => serverMgr.GetInstance();

    public void Dispose()
    {
        Web.Use(null);
        host.Dispose();
    }

    /// <summary>
    /// A filled last wins, then new. With neither, Old is chosen from the host list although New
    /// stands before it. The chosen server needn't be in the host list, an empty entry is dropped,
    /// and if just a hidden one is left, nothing is chosen.
    /// </summary>
    [Theory]
    [InlineData($$"""{"ret":0,"last":{{Old}},"new":{{New}},"host":[{{New}},{{Hidden}},{}]}""", "Old", "New")]
    [InlineData($$"""{"ret":0,"last":{},"new":{{New}},"host":[{{Old}}]}""", "New", "Old")]
    [InlineData($$"""{"ret":0,"host":[{{New}},{{Old}},{{Hidden}}]}""", "Old", "New Old")]
    [InlineData($$"""{"ret":0,"host":[{{Hidden}}]}""", null, "")]
    public void The_last_server_is_chosen_and_hidden_ones_stay_hidden(string reply, string? selected, string visible)
    {
        Load(reply);
        Assert.Equal(selected, Global.SelectedServer?.name);
        Assert.Equal(visible, string.Join(' ', Known.serverlist.Select(s => s.name)));
        // The filter runs again over the full list, so what was hidden can return without a new
        // request.
        Global.ShowAllServer = true;
        Known.FilterVisibleServer();
        Assert.Equal(Known.AllServerlist, Known.serverlist);
    }

    [Fact]
    public void A_server_is_read_whole()
    {
        Load($$"""{"ret":0,"host":[{{Old}},{{New}}],"host_rec":[{{Hidden}},{{Old}}],"state":[{"state":2,"state_mark":"Open","state_style":"green"}]}""");
        var server = Known.AllServerlist[1];
        Assert.Equal(("1.2.3.4", 90, "4.3.2.1", 91, 3), (server.ip, server.port, server.loginIp, server.loginPort, server.group));
        // Hidden stands first in host_rec, yet Old is at index 0: recommended servers are filtered
        // as well.
        Assert.Equal((5u, 7L, "Rowan", 9u), (Known.serverRecommended[0].playerId, Known.serverRecommended[0].heroId,
            Known.serverRecommended[0].playerName, Known.serverRecommended[0].level));
        // ServerState is compared by its values, as this is a new object.
        Assert.Equal(new ServerState("Open", "green", 2), Assert.Single(Known.serverStates));
    }

    /// <summary>
    /// No answer, an answer that isn't JSON, and a refusal are treated alike.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("<html>")]
    [InlineData("""{"ret":7}""")]
    public void A_service_that_gives_no_list_is_asked_eleven_times(string? reply)
    {
        if (reply != null)
            web.Answers["serverlist"] = reply;
        using var log = new LogLines();
        start.ServerList();
        // Thirty seconds would leave room for more, so exactly eleven shows that the asking ends
        // by itself: one request and ten repeats.
        host.Run(30);
        Assert.Equal(11, web.Count("serverlist"));
    }

    private void Load(string reply)
    {
        // The answer must be in place before the request is made.
        web.Answers["serverlist"] = reply;
        start.ServerList();
        host.Run(0.1f);
    }
}
