/*
 * Checks SDKMgr, which stands between the game and a publisher's own software. Start picks a
 * channel and puts an SDKMgr into the scene; the tests then call it as the publisher would and
 * look at the web requests, the global notch values or the calls made to the publisher.
 * WebServices and Facade take the place of the two outer sides, so nothing leaves the test.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

/// <summary>What the publisher is told, and what it tells the game.</summary>
public sealed class PublisherTests : IDisposable
{
    private readonly WebServices web = new();
    private readonly Host host;
    private readonly Facade facade = new();

    public PublisherTests()
    {
        Statics.Cover(typeof(serverMgr).Assembly);
        host = new Host();
        Web.Use(web);
        PublisherFacades.Open = _ => facade;
    }

    public void Dispose()
    {
        Web.Use(null);
        host.Dispose();
    }

    /// <summary>
    /// The message is cut at each bar, and the channel decides which parts are sent. Channel 15
    /// takes the third part as sid and the second as token; 16 also needs a fourth for the age. If
    /// a needed part is missing or empty, no login is sent at all.
    /// </summary>
    [Theory]
    [InlineData(2, "tok", "sid=tok&passwd=harbour")]
    [InlineData(13, "tok", "account=tok&passwd=harbour")]
    [InlineData(10, "sub|tok|u", "sid=tok&passwd=harbour&mc_type=sub")]
    [InlineData(15, "sub|tok|u", "sid=u&token=tok")]
    [InlineData(16, "a|tok|u|17", "sid=u&token=tok&age=17")]
    [InlineData(16, "a|tok|u", null)]
    [InlineData(15, "sub||u", null)]
    [InlineData(12, "tok", null)]
    public void Each_channel_proves_its_players_in_its_own_way(int channel, string message, string? form)
    {
        Start(channel);
        ServiceKeys.PublisherLogin = "harbour";
        // Channels may ask either address, so both answer; the refusal ends the login after its
        // first request.
        web.Answers["login"] = web.Answers["extendaccount"] = """{"ret":3,"desc":"no"}""";
        SDKMgr.Instance!.LoginCallBack(message);
        host.Run(1);
        // Other requests may have been made as well; the udid field marks the logins.
        var logins = web.Asked.Where(a => a.Form.Contains("udid")).ToArray();
        if (form == null)
            Assert.Empty(logins);
        else
            Assert.StartsWith(form + "&types=1&cv=1.0.1&udid=", Assert.Single(logins).Form);
    }

    [Fact]
    public void The_newest_front_is_the_only_one()
    {
        Start(15);
        var old = SDKMgr.Instance;
        Start(15);
        // The variable still holds a reference, so Assert.Null would fail; the engine's == tells
        // that the component is gone.
        Assert.True(old == null);
        Assert.NotNull(SDKMgr.Instance);
        // One call for each Start: replacing the front doesn't start the old one again.
        Assert.Equal(2, facade.Calls.Count(c => c == "InitSDK"));
    }

    /// <summary>
    /// Of 30 and 20 the width is 20; an empty size means no notch and width 0.
    /// </summary>
    [Theory]
    [InlineData("30|20", true, 20)]
    [InlineData("", false, 0)]
    public void The_smaller_number_is_the_notchs(string size, bool hasNotch, float width)
    {
        Start(15);
        SDKMgr.Instance!.ScreenAdaptation(size);
        Assert.Equal((hasNotch, width), (Global.isLiuHai, Global.liuHaiWith));
    }

    private void Start(int channel)
    {
        // The channel is set before the component exists, so it finds the right one from its first
        // frame. The short run then lets it start before a test calls it.
        DataDefine.platformType = (PLATFOEMTYPE)channel;
        new SceneObject("SDKMgr").AddComponent<SDKMgr>();
        host.Run(0.1f);
    }

    /// <summary>
    /// Keeps the names of the calls in order and drops their arguments.
    /// </summary>
    private sealed class Facade : IPublisherFacade
    {
        public List<string> Calls { get; } = [];

        public void Call(string method, params object?[] arguments) => Calls.Add(method);
    }
}
