/*
 * Checks when recorded points of play are uploaded and what each upload holds. Record hands points
 * to BuriedPointMgr, host.Run lets game time pass, and WebServices stands in for the network and
 * remembers the requests. Sent decodes the latest of them back into points. Points wait for a
 * logged-in player, then go out at once or gathered, depending on isUnify.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

public sealed class BuriedPointTests : IDisposable
{
    private readonly WebServices web = new();
    private readonly Host host;

    public BuriedPointTests()
    {
        Statics.Cover(typeof(serverMgr).Assembly);
        host = new Host();
        Web.Use(web);
        web.Answers["upload"] = "";
    }

    public void Dispose()
    {
        Web.Use(null);
        host.Dispose();
    }

    [Fact]
    public void Points_wait_for_the_player_and_then_come_together()
    {
        Record(ModuleInstructType.OpenGame, "hello");
        Record(ModuleInstructType.StartGameBtn, isUnify: false);
        // Eleven seconds are longer than the ten after which gathered points go out below, so it
        // is the missing player that holds these back.
        host.Run(11);
        Assert.Equal(0, web.Count("upload"));

        LogIn();
        host.Run(0.1f);
        var sent = Sent();
        Assert.Equal(["OpenGame", "StartGameBtn"], sent.Select(p => p["op"]));
        Assert.All(sent, p => Assert.Equal("77", p["player_id"]));
        // The order of the fields is compared too, not just their presence.
        Assert.Equal(["imei", "player_id", "op_module", "op", "op_time", "m_model", "diamond", "level", "json_data", "remark"], sent[0].Keys);
        Assert.Equal((null, "hello", null), (sent[0]["json_data"], sent[0]["remark"], sent[1]["remark"]));

        Record(ModuleInstructType.ChargeBtn);
        Record(ModuleInstructType.StoreBtn);
        // With isUnify false this point goes out by itself at once, while the two before it stay
        // behind until their ten seconds are over.
        Record(ModuleInstructType.Backstage, isUnify: false);
        host.Run(0.1f);
        Assert.Equal(["Backstage"], Sent().Select(p => p["op"]));
        host.Run(10);
        Assert.Equal(["ChargeBtn", "StoreBtn"], Sent().Select(p => p["op"]));
        Assert.Equal(3, web.Count("upload"));
    }

    [Fact]
    public void A_full_batch_and_the_last_point_dont_wait()
    {
        Record(ModuleInstructType.OpenGame);
        // CloseGame doesn't wait for a player: two uploads are made though nobody has logged in.
        Record(ModuleInstructType.CloseGame, isUnify: false);
        host.Run(0.1f);
        Assert.Equal(2, web.Count("upload"));

        LogIn();
        host.Run(0.1f);
        // Reaching DATAUPPER sends the batch within 0.1 seconds instead of ten, and in a single
        // upload.
        for (var i = 0; i < BuriedVariable.DATAUPPER; i++)
            Record(ModuleInstructType.CombatBtn);
        host.Run(0.1f);
        Assert.Equal(BuriedVariable.DATAUPPER, Sent().Length);
    }

    private static void Record(ModuleInstructType what, string? remark = null, bool isUnify = true) =>
        BuriedPointMgr.BuriedPointCall(ModuleType.Basic, what, isUnify, remark);

    private static void LogIn()
    {
        playerData.GetInstance().selfData.playerId = 77;
        Global.SelectedServer = new ServerData { areaId = 1 };
    }

    /// <summary>The points of the last upload.</summary>
    private JsonMap[] Sent()
    {
        // The form is split before it is decoded, so an escaped & or = inside a value can't cut
        // it. A plus becomes a space first, because a real plus arrives as %2B and must outlast
        // that step.
        var form = web.Asked[^1].Form.Split('&').Select(f => f.Split('=')).ToDictionary(f => f[0], f => Uri.UnescapeDataString(f[1].Replace('+', ' ')));
        return [.. Json.Values(Json.Read(form["data"]))!.Cast<JsonMap>()];
    }
}
