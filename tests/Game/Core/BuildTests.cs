/*
 * Checks settings and helpers that the whole game leans on: service addresses per channel,
 * purchase data, debug output, version numbers, screen fitting, object search and layers. Much of
 * this is static state that a test changes directly, so Dispose puts the build settings back and
 * empties the channel table. Tests that need a scene object or a screen get them from the Host.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public class BuildTests : IDisposable
{
    private readonly Host host = new();

    /// <summary>
    /// These settings are static and would outlast the test instance, so a test that picks a
    /// channel or debug level would otherwise change the results of those after it.
    /// </summary>
    public void Dispose()
    {
        host.Dispose();
        DataDefine.platformType = PLATFOEMTYPE.Sevrin;
        DataDefine.isOutLine = true;
        DataDefine.isPrintDebugInfo = DebugLevel.None;
        ServiceHosts.OfChannel.Clear();
    }

    [Fact]
    public void Channels_use_their_own_services_and_test_builds_those_for_tests()
    {
        // The entry alone changes nothing: until platformType names this channel, the common
        // services are used.
        ServiceHosts.OfChannel[PLATFOEMTYPE.Pardune] = new("http://own/", "http://own/records", "http://own", "http://site/");
        Assert.Equal(ServiceHosts.Common.Api + "api/login", Global.LoginUrl);

        DataDefine.platformType = PLATFOEMTYPE.Pardune;
        Assert.Equal("http://own/api/serverlist", Global.ServerListUrl);
        Assert.Equal("http://own/records", Global.replayNetUrl);
        Assert.Equal("http://own/upload", Global.GetBuriedUrl());

        // With isOutLine off, records go to the test service even though the channel has its own,
        // but the main site stays the channel's.
        DataDefine.isOutLine = false;
        Assert.Equal(ServiceHosts.Test.Records + "/index/sysupload", Global.replayNetUrl);
        Assert.Equal("http://site/", Global.MainSiteUrl);
    }

    [Fact]
    public void Every_channel_has_the_number_that_the_servers_know()
    {
        // The position is the platform's number, from 0 to 17. Numbers may repeat: platforms 0, 13
        // and 17 share 1000, and 10 and 14 share 2001. A platform added in the middle would shift
        // those behind it.
        int[] expected =
            [1000, 1002, 1001, 1003, 1004, 1005, 1006, 1007, 1008, 2000, 2001, 2003, 1009, 1000, 2001, 1010, 1011, 1000];
        Assert.Equal(expected, Enumerable.Range(0, 18).Select(Global.GetChannelMC));
    }

    [Fact]
    public void A_purchase_tells_who_buys_what()
    {
        playerData.GetInstance().selfData.playerId = 123;
        // The number is made of "Or", the player id 123, a fixed time of fourteen digits and one
        // to four further digits. The test therefore depends on a clock that stands still.
        Assert.Matches(@"^Or12320260105120000\d{1,4}$", Global.GenerateOrderNo());

        var info = Jsontext.WriteData(Global.PayInfo(7, 6.99f, 60, "gems")).ToString();
        // Compares the text itself, so the order and spelling of the fields are checked along with
        // the values.
        Assert.StartsWith("{\"productId\":7,\"rmb\":6.99,\"diamond\":60,\"productDes\":\"gems\",\"playerId\":123,", info);
        Assert.DoesNotContain("google_id", info);

        Statics.ResetAccount();
    }

    [Fact]
    public void Only_debug_lines_of_the_chosen_level_are_printed()
    {
        using var log = new LogLines();
        GameDebug.LogError("silent", DebugLevel.Battle);
        // The chosen level is still None here, and a line of level None isn't printed either,
        // although the two are equal.
        GameDebug.LogError("silent", DebugLevel.None);
        DataDefine.isPrintDebugInfo = DebugLevel.Battle;
        GameDebug.LogError("silent", DebugLevel.Task);
        GameDebug.LogError("heard", DebugLevel.Battle);
        Assert.StartsWith("heard", Assert.Single(log.Errors));
        // The kept error text names the method that logged it, here this test.
        Assert.Contains(nameof(Only_debug_lines_of_the_chosen_level_are_printed), GameDebug.logError);
    }

    [Fact]
    public void The_screen_log_keeps_the_latest_lines()
    {
        GameDebugLog.logs.Clear();
        // With the line after the loop, 103 lines are logged and 101 kept. The two oldest, "0" and
        // "1", are gone, so "2" stands first.
        for (var i = 0; i < 102; i++)
            GameDebugLog.Log("{0}", i);
        // An open brace is no valid format. Without arguments the text must be kept as it is, not
        // formatted.
        GameDebugLog.Log("{braces");
        Assert.Equal(101, GameDebugLog.logs.Count);
        Assert.Equal("2", GameDebugLog.logs[0].Msg);
        Assert.Equal("{braces", GameDebugLog.logs[^1].Msg);
    }

    [Fact]
    public void Versions_count_in_thousands()
    {
        var version = new GameVersion("1.2.3.999");
        Assert.Equal("1.2.4.0", (++version).ToString());
        Assert.Equal("1.2.0.0", GameVersion.Create("1.2").ToString());
        // Parts compare as numbers, so 10 is above 9, where a comparison of text would put it
        // below.
        Assert.True(new GameVersion("1.10") > new GameVersion("1.9.5") && version < new GameVersion("2"));
        Assert.True(GameVersion.ParseVersion("program=1.2\r\nresource=3\r\n", out var program, out var resource));
        Assert.Equal("1.2.0.0 3.0.0.0", $"{program} {resource}");
        Assert.False(GameVersion.ParseVersion("program", out _, out _));
    }

    [Fact]
    public void A_design_is_fitted_to_the_screen()
    {
        // Width and height agree on the scale: 1920 / 1280 and 1080 / 720 are both 1.5.
        var fitted = ScreenAdaptor.Fit(new Vector2(1280, 720), new Vector2(1920, 1080));
        Assert.Equal((1.5f, new Vector2(-480, -270), new Vector2(-640, -360)), fitted);

        var (rect, adaptor) = Place(new Vector2(2560, 720));
        Assert.Equal(0.5f, adaptor.Object.LocalScale.X);
        Assert.Equal(2560, rect.Width);
        // Switching off and refreshing must undo the fitting: the scale returns from 0.5 to 1 and
        // the width from 2560 to 1280.
        adaptor.isEnable = false;
        adaptor.Refersh();
        Assert.Equal((Vector3.One, 1280f), (adaptor.Object.LocalScale, rect.Width));
    }

    [Fact]
    public void Objects_are_found_in_each_childs_subtree_before_the_next_child()
    {
        var root = new SceneObject("root");
        // One "x" lies below "a", the first child, and another directly below the root. The deep
        // search goes through all of "a" first and so meets the lower one, though the other is
        // nearer to the root.
        var deep = new SceneObject("x", new SceneObject("a", root));
        var direct = new SceneObject("x", root);
        Assert.Same(deep, BrevikUtil.FindObjectRecursively(root, "x", isFindChild: true));
        Assert.Same(direct, BrevikUtil.FindObjectRecursively(root, "x", isFindChild: false));
        // An "x" is found, but it has no Sprite, so the answer is null.
        Assert.Null(BrevikUtil.FindCtrl<Sprite>(root, "x", isFindChild: true));
    }

    [Fact]
    public void Every_layer_of_the_game_exists()
    {
        // Constants are left out; the other fields get their numbers when the program runs. A -1
        // among them would mean a layer name that was not found, and two fields with one number
        // would count once.
        var fields = typeof(LayerDefine).GetFields().Where(static f => !f.IsLiteral);
        var numbers = fields.Select(static f => (int)f.GetValue(null)!).ToList();
        Assert.Equal(15, numbers.Distinct().Count());
        Assert.DoesNotContain(-1, numbers);
    }

    private static (Widget Rect, ScreenAdaptor Adaptor) Place(Vector2 design)
    {
        var at = new SceneObject("part");
        var adaptor = at.AddComponent<ScreenAdaptor>();
        (adaptor._original, adaptor._rect, adaptor.isEnable) = (design, at.AddComponent<Widget>(), true);
        // Refersh reads the design size, the widget and the switch, so these are set before the
        // call.
        adaptor.Refersh();
        return (adaptor._rect, adaptor);
    }
}
