/*
 * Runs the game's login, registration, server list, queue and payment panels without a real web
 * service. WebServices hands out the JSON a test puts in Answers and records each request in
 * Asked, so tests can check both what the player sees and what was sent. The constructor builds
 * the host, scene and driver; a test then sets its platform and answers, calls Begin if it needs
 * the SDKMgr, and sends script lines through Play. Because Web.Use swaps a shared service, Dispose
 * has to put it back.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The road from the first picture to the server that will be entered, with the web services played by the test.</summary>
public sealed class LoginTests : IDisposable
{
    /// <summary>
    /// Only Nine Bells has is_role set, and its playerId and heroId differ (5 and 7), so a test can
    /// tell which of the two was taken.
    /// </summary>
    private const string Servers = """
        {"ret":0,"new":{"name":"Silver Harbour","areaId":1,"state":2,"loginIp":"none"},
         "host":[{"name":"Silver Harbour","areaId":1,"state":2,"state_style":"green","group":1,"loginIp":"none"},
                 {"name":"Lantern Quay","areaId":2,"state":0,"state_style":"gray","group":1},
                 {"name":"Nine Bells","areaId":3,"state":2,"state_style":"green","group":2,"is_role":1,"playerId":5,"playerName":"Rowan","heroId":7}],
         "host_rec":[{"name":"Lantern Quay","areaId":2,"state":0,"state_style":"gray","state_mark":"New"}],
         "state":[{"state":2,"state_mark":"Open","state_style":"green"}]}
        """;

    private readonly InputDevice hands = new();
    private readonly WebServices web = new();
    private readonly Host host;
    private readonly Driver player;

    /// <summary>
    /// Web.Use comes before the scene and StartLoadData, so that their requests reach the played
    /// services from the start.
    /// </summary>
    public LoginTests()
    {
        host = TestGame.Start(hands, new TouchRouter());
        Web.Use(web);
        World.Current.ChangeScene("UI_Login", null);
        UiRoot.Make();
        new SceneObject("StartLoadData").AddComponent<StartLoadData>();
        player = new Driver(hands, host.Frame, null);
        web.Answers["gamenotice"] = "{}";
        web.Answers["serverlist"] = Servers;
    }

    public void Dispose()
    {
        // The web services are set statically and would otherwise stay in place for whichever test
        // runs next.
        Web.Use(null);
        host.Dispose();
    }

    [Fact]
    public void The_publishers_player_is_two_taps_from_the_game_and_the_same_each_time()
    {
        web.Answers["extendaccount"] = """{"ret":0,"account":5000000001,"actime":"2026-03-05 08:07:06"}""";
        Begin();
        Play("gone UILogin/Account", "tap UILogin/ThirdLoginBtn", "see UISelectServer/ServerName Silver Harbour", "gone UILogin");
        // The creation time is the reply's actime squeezed to twelve digits: two each for year,
        // month, day, hour, minute and second.
        Assert.Equal((5000000001, "260305080706"), (serverMgr.GetInstance().GetMobile(), serverMgr.GetInstance().GetCreateAccountTime()));
        // A second login in the same session must send the same address and form as the first, so
        // sid and token can't be drawn anew for each request.
        SDKMgr.Instance!.Login();
        host.Run(0.2f);
        var logins = web.Asked.Where(a => a.Address.Contains("extendaccount")).ToArray();
        Assert.Equal(2, logins.Length);
        Assert.Equal(logins[0], logins[1]);
        Assert.EndsWith("api/extendaccount", logins[0].Address);
        Assert.Matches("^sid=[0-9a-f]{16}&token=[0-9a-f]{32}&types=1&cv=1.0.1&udid=.*&mc=1010$", logins[0].Form);
    }

    [Fact]
    public void A_name_and_a_password_lead_to_the_servers_unless_they_are_refused()
    {
        // Set before Begin creates the SDKMgr; in the tests that choose this platform, the login
        // panel is then opened by hand.
        DataDefine.platformType = PLATFOEMTYPE.PellamyEditor;
        web.Answers["login"] = """{"ret":-9502}""";
        Begin();
        Control.ShowGUI(UIPanelID.UILogin, EnumOpenUIType.HalfOrChild, false, null);
        host.Run(0.5f);
        var panel = Control.GetUI<UILogin>(UIPanelID.UILogin)!;
        Play("see UILogin/PassWord Password", "tap UILogin/LoginBtn", "see UIPromptBox/Label Please enter your account name", "pass 0.4", "tap UIPromptBox/EnsureBtn", "gone UIPromptBox");
        // The name is checked before anything is sent, so the first tap causes no login request.
        Assert.Equal(0, web.Count("login"));
        (panel.account.text, panel.passWord.text) = ("Harbour12", "Open&Sesame=1");
        Play("pass 0.4", "tap UILogin/LoginBtn", "pass 0.5");
        Assert.Equal("", serverMgr.GetInstance().GetAccount());
        // The fields still hold the name and password, so only the changed answer makes the same
        // tap succeed.
        web.Answers["login"] = """{"ret":0,"account":12}""";
        Play("tap UILogin/LoginBtn", "see UISelectServer/ServerName Silver Harbour");
        // The name and password come from the panel's fields, while the 12 comes from account in
        // the reply.
        Assert.Equal(("Harbour12", "Open&Sesame=1", 12L),
            (serverMgr.GetInstance().GetAccount(), serverMgr.GetInstance().GetPassword(), serverMgr.GetInstance().GetMobile()));
        Play("pass 0.5", "tap UISelectServer/BackBtn", "see UILogin/Account Harbour12", "gone UISelectServer");
        Assert.All(web.Asked, a => Assert.DoesNotContain("Sesame", a.Address));
        // The & and = in the password are escaped as %26 and %3D; unescaped, they would break the
        // form into wrong fields. The check above it keeps the password out of every address.
        Assert.Contains("passwd=Open%26Sesame%3D1", web.Asked.Last(a => a.Address.EndsWith("login")).Form);
    }

    [Fact]
    public void A_service_that_is_away_leaves_the_player_where_they_can_try_again()
    {
        DataDefine.platformType = PLATFOEMTYPE.PellamyEditor;
        Begin();
        Control.ShowGUI(UIPanelID.UILogin, EnumOpenUIType.HalfOrChild, false, null);
        Play("pass 0.5", "tap UILogin/QuickLoginBtn", "pass 8");
        // No answer for reg has been set by this test yet, and a single tap leads to 11 requests
        // by the end of the 8 seconds. The button must still work afterwards, which the next tap
        // shows.
        Assert.Equal(11, web.Count("reg"));
        web.Answers["reg"] = """{"ret":0,"account":12}""";
        Play("tap UILogin/QuickLoginBtn", "see UISelectServer/ServerName Silver Harbour");
        Assert.Matches("^[A-Z0-9]{12}$", serverMgr.GetInstance().GetAccount());
    }

    /// <summary>
    /// The five refused pairs are a name without a digit, a name with a space, a password of four
    /// letters, a password ending in an exclamation mark, and a password equal to the name. The
    /// accepted pair has 16 characters in each field.
    /// </summary>
    [Theory]
    [InlineData("Harbour", "Password1")]
    [InlineData("Harbour 12", "Password1")]
    [InlineData("Harbour12", "Pass")]
    [InlineData("Harbour12", "Password!")]
    [InlineData("Harbour12", "Harbour12")]
    [InlineData("Harbour12Harbour", "Password1Passwor", true)]
    public void A_new_account_keeps_the_rules(string name, string password, bool isGood = false)
    {
        DataDefine.platformType = PLATFOEMTYPE.PellamyEditor;
        web.Answers["reg"] = """{"ret":0,"account":12}""";
        Begin();
        Control.ShowGUI(UIPanelID.UILogin, EnumOpenUIType.HalfOrChild, false, null);
        Play("pass 0.5", "tap UILogin/RegisterBtn", "gone UILogin", "pass 0.5");
        var panel = Control.GetUI<UIRegister>(UIPanelID.UIRegister)!;
        (panel.account.text, panel.password.text) = (name, password);
        Play("tap UIRegister/CommitBtn", isGood ? "see UISelectServer/ServerName Silver Harbour" : "wait UIPromptBox");
        // A refused pair must be stopped in the panel, so reg is asked once for the good pair and
        // not at all for the others.
        Assert.Equal(isGood ? 1 : 0, web.Count("reg"));
    }

    [Fact]
    public void Another_server_is_chosen_from_the_list()
    {
        Begin();
        // Asks for the server list directly, which skips the login panel.
        StartLoadData.GetInstance()!.ServerList();
        Play("tap UISelectServer/ChangeArea", "gone UISelectServer", "see UIServerList Lantern Quay", "pass 0.4",
            "tap HaveCharacter", "see UIServerList Nine Bells", "pass 0.4", "tap Server", "gone UIServerList", "see UISelectServer/ServerName Nine Bells");
        // The player number is taken from heroId, 7, and not from playerId, which is 5 in the same
        // entry.
        Assert.Equal((7L, "Rowan"), (GameLibrary.player, GameLibrary.nickName));
    }

    [Fact]
    public void The_queue_counts_down_and_can_be_left()
    {
        new SceneObject("Game").AddComponent<Game.Game>();
        Global.SelectedServer = new ServerData { name = "Silver Harbour" };
        // The arguments are the place in the queue and the seconds to wait. The clock drops
        // fractions: 2.5 shows as 00:00:02, one second later 1.5 shows as 00:00:01, and two more
        // seconds run past the end, where it stays at zero.
        Control.ShowGUI(UIPanelID.UIServerQueue, EnumOpenUIType.HalfOrChild, false, [128, 2.5f]);
        Play("see UIServerQueue/HintLabel [Silver Harbour] is full", "see UIServerQueue/Label2 Your place in the queue: 128.",
            "see UIServerQueue/Label 00:00:02", "pass 1", "see UIServerQueue/Label 00:00:01", "pass 2", "see UIServerQueue/Label 00:00:00");
        // Opened again while the panel is still up, so new values must replace the place and the
        // clock that has run out.
        Control.ShowGUI(UIPanelID.UIServerQueue, EnumOpenUIType.HalfOrChild, false, [127, 60f]);
        Play("see UIServerQueue/Label2 127", "see UIServerQueue/Label 00:00:59", "tap UIServerQueue/EnsureBtn", "gone UIServerQueue");
    }

    [Fact]
    public void Many_servers_are_shown_in_pages_the_newest_first()
    {
        // No entry has a playerId yet, which is why the panel speaks of recommended servers at
        // first. Index 4 is Server 5, and the full stop keeps Server 2 from matching inside Server
        // 20 or 21.
        serverMgr.GetInstance().serverlist = [.. Enumerable.Range(1, 21).Select(i => new ServerData { name = $"Server {i}.", state = i % 2 + 1 })];
        Global.SelectedServer = serverMgr.GetInstance().serverlist[4];
        new SceneObject("Game").AddComponent<Game.Game>();
        var panel = Resources.Load<SceneObject>("Prefab/UIPanel/UIServerListPaged")!.Copy(UiRoot.Current!.Object);
        Control.AddPanleID(UIPanelID.UIServerList, panel);
        Play("see UIServerListPaged/RecentlyLoginBtn Server 5.", "see UIServerListPaged/LastEnter Recommended servers", "see ServerAllList Server 2.");
        // Twenty-one servers make three pages, with the range as the last word of each label. The
        // page open at first is 1-10, the one that holds the selected Server 5.
        Assert.Equal(["21-30", "11-20", "1-10"], Texts("ServerList").Select(t => t.Split(' ')[^1]));
        Assert.Equal(10, Texts("ServerAllList").Count(t => t.Length > 0));

        var pages = panel.GetComponentsBelow<UIServerItemList>();
        // The top page covers 21-30 but holds one server, so exactly one label may be left from
        // the ten shown before.
        pages[0].button.onClick!();
        Assert.Equal(["Server 21."], Texts("ServerAllList"));
        pages[1].button.onClick!();
        Assert.Equal(["Server 20.", "Server 19."], Texts("ServerAllList").Take(2));

        // A playerId marks Server 3, at index 2, as one where the player has a character. Hide and
        // Show make the panel read the list again.
        serverMgr.GetInstance().serverlist[2].playerId = 7;
        panel.GetComponent<UIServerList>()!.Hide();
        panel.GetComponent<UIServerList>()!.Show();
        Play("see UIServerListPaged/LastEnter Your servers", "see RoleList Server 3.", "pass 0.5", "tap RoleList/0/ServerBtn", "see UISelectServer/ServerName Server 3.");

        List<string> Texts(string list) => [.. panel.FindDeep(list)!.GetComponentsBelow<Label>().Select(l => l.Text)];
    }

    /// <summary>
    /// Each row gives the button tapped, the reply to the order, the number of orders expected and
    /// whether the sale goes ahead. A yes with ret 4 sends an order but still sells nothing.
    /// </summary>
    [Theory]
    [InlineData("EnsureBtn", """{"ret":0}""", 1, true)]
    [InlineData("EnsureBtn", """{"ret":4}""", 1, false)]
    [InlineData("CancelBtn", """{"ret":0}""", 0, false)]
    public void Nothing_is_bought_without_a_yes(string answer, string reply, int orders, bool isSold)
    {
        web.Answers["order"] = reply;
        Begin();
        var sold = false;
        // Listens before Pay is called, and |= keeps the result true once the message has been
        // seen, whatever messages follow.
        EventManager.Instance.AddListener<Evt_SendMessage>(e => sold |= e.MessageId == MessageID.common_start_rechange_req);
        SDKMgr.Instance!.Pay("Or1", 5, 60, "a purse of diamonds", """{"productId":1}""", "");
        Play("see HintBox/Label Buy a purse of diamonds for $5?", "pass 0.4", $"tap HintBox/{answer}", "gone HintBox");
        host.Run(0.3f);
        Assert.Equal((orders, isSold), (web.Count("order"), sold));
        // A refused order and a cancelled question end in the same notice.
        if (!isSold)
            Play("see UITooltips The payment did not go through");
    }

    /// <summary>
    /// Creates the SDKMgr and gives it half a second to start. Whatever it reads on starting, such
    /// as the platform, has to be set before this call.
    /// </summary>
    private void Begin()
    {
        new SceneObject("SDKMgr").AddComponent<SDKMgr>();
        host.Run(0.5f);
    }

    /// <summary>
    /// Each argument is one script line; joined by line breaks, they run in order as a single
    /// script.
    /// </summary>
    private void Play(params string[] lines) => player.Play(DriveScript.Read(string.Join('\n', lines)));
}
