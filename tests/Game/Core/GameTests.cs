/*
 * Runs the Game component against a Wire, which plays the server and moves time on, and a
 * WebServices, which answers web requests and keeps what was asked. A test sets static state, lets
 * seconds pass with wire.Pass and then looks at the messages sent, the forms posted, the stored
 * settings or the files in a temporary home. The constructor puts both ends in place before the
 * component is added, and Dispose takes them down again.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>The main behaviour with a server at the other end of the wire.</summary>
public sealed class GameTests : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor body, so the directory exists when the Wire is
    /// given it.
    /// </summary>
    private readonly string home = Directory.CreateTempSubdirectory("game").FullName;
    private readonly Wire wire;
    private readonly WebServices web = new();
    private readonly Game game;

    public GameTests()
    {
        wire = new Wire(home: home);
        Web.Use(web);
        // An empty list stands ready before the game is added, and tests about versions replace it
        // before any time passes.
        web.Answers["version.txt"] = "{}";
        game = new SceneObject("Game").AddComponent<Game>();
    }

    public void Dispose()
    {
        // The Wire was built on the home directory, so it is closed before the directory is
        // deleted.
        wire.Dispose();
        Web.Use(null);
        Directory.Delete(home, true);
    }

    [Fact]
    public void The_server_hears_every_ten_seconds_that_the_player_is_there_once_they_are_in_the_city()
    {
        wire.Pass(11);
        // Eleven seconds are longer than the interval, so the silence comes from the ping flag and
        // not from too short a wait.
        Assert.Empty(wire.Requests());
        ClientSendDataMgr.GetSingle().GetWalkSend().ping = true;
        wire.Pass(10);
        // The first ping is answered before the second is due. The extra half second in the next
        // step carries the clock clearly past the interval.
        wire.Send(Wire.Frame(MessageID.player_ping_ret, """{"ret":0}"""));
        wire.Pass(10.5f);
        Assert.Equal([MessageID.player_ping_req, MessageID.player_ping_req], wire.Requests().Select(r => r.Id));
    }

    [Fact]
    public void After_log_out_nothing_of_the_account_is_left()
    {
        // The game takes a first step before the account's state is written, so that its start
        // cannot overwrite these values.
        wire.Pass(0.1f);
        var player = playerData.GetInstance();
        player.selfData.playerId = 7;
        player.RoleMoneyHadler(MoneyType.Gold, 500);
        Global.minifightHero[0] = 201000100;
        Global.firstIntoCity = false;
        GameLibrary.mapOrdinary[100] = new() { [101] = [3] };
        GameLibrary.mainPlayer = 201000400;
        Global.LoadScenceName = "on its way";
        var items = GameLibrary.Instance();
        GameLibrary.serverInit = true;

        var farewell = new List<uint>();
        // The connection is fetched before the log-out, so the later check looks at the one the
        // player used, whatever the singleton returns afterwards.
        var connection = ClientNetMgr.GetSingle();
        game.ReLogin();
        farewell.AddRange(wire.Requests().Select(r => r.Id));

        // Exactly one message goes out, the notice of quitting, and the connection is closed after
        // it.
        Assert.Equal([MessageID.login_player_quit_game_notify], farewell);
        Assert.False(connection.IsConnect());
        Assert.NotSame(player, playerData.GetInstance());
        Assert.Equal((0u, 0L), (playerData.GetInstance().selfData.playerId, playerData.GetInstance().baginfo.gold));
        Assert.Equal((0, true, false), (Global.minifightHero[0], Global.firstIntoCity, GameLibrary.serverInit));
        Assert.Empty(GameLibrary.mapOrdinary);
        // The main hero returns to its starting value 201000200, not to zero.
        Assert.Equal(201000200, GameLibrary.mainPlayer);

        // Texts, items and the change of scene that is going on belong to the game.
        Assert.Same(items, GameLibrary.Instance());
        Assert.Equal("on its way", Global.LoadScenceName);
    }

    /// <summary>
    /// Versions are matched on the second field of a tab-separated entry under "1010": 1.0.1 may
    /// play, 1.0.2 may not. The \t stays two characters in the raw string and becomes a tab when
    /// the JSON is read. A third field that is no number and an entry that is cut short do no harm,
    /// whereas a missing "ver", another top key, broken text or no answer makes this version old.
    /// </summary>
    [Theory]
    [InlineData("""{"1010":{"download":"x","ver":["a\t1.0.1\t1.5"]}}""", false, true)]
    [InlineData("""{"1010":{"ver":["a\t1.0.1\t1.5","b\t1.0.1\t0.9"]}}""", false, false)]
    [InlineData("""{"1010":{"ver":["a\t1.0.1\tnew","a\t1.0.1"]}}""", false, false)]
    [InlineData("""{"1010":{"ver":["a\t1.0.2\t1.5"]}}""", true, false)]
    [InlineData("""{"1010":{}}""", true, false)]
    [InlineData("""{"2000":{"ver":["a\t1.0.1\t1.5"]}}""", true, false)]
    [InlineData("not json", true, false)]
    [InlineData(null, true, false)]
    public void The_list_of_versions_says_whether_this_one_may_play_and_is_up_to_date(string? list, bool isOld, bool isUpdate)
    {
        // For null the constructor's answer is removed as well, so the request finds nothing.
        if (list is null)
            web.Answers.Clear();
        else
            web.Answers["version.txt"] = list;
        wire.Pass(1);
        Assert.Equal((isOld, isUpdate), (Game.isoldversion, DataDefine.isUpdate));
    }

    [Fact]
    public void Time_online_adds_up_over_logins_and_starts_anew_each_day()
    {
        playerData.GetInstance().selfData.playerId = 7;
        wire.Pass(40);
        game.ReLogin();
        // Logging out replaced the record, so the id is set again; the settings are kept under
        // keys that end in it.
        playerData.GetInstance().selfData.playerId = 7;
        wire.Pass(31);
        // 40 and 31 seconds make 71. The stored part and the running timer are added because the
        // time may be split between them at any moment.
        Assert.InRange(Settings.Get("TodayRecordOnlineTime7", 0) + Global.onlineTimer, 68, 72);
        // A different stored date stands for the turn of the day. At most the 31 seconds of the
        // next pass may then count, and the reward reached goes back to 0.
        Settings.Set("TodayRecordOnlineDate7", "01/01");
        OnlineData.currRewardId = 3;
        wire.Pass(31);
        Assert.InRange(Settings.Get("TodayRecordOnlineTime7", 0) + Global.onlineTimer, 0, 31);
        Assert.Equal(0, OnlineData.currRewardId);
    }

    [Fact]
    public void A_new_players_record_is_uploaded_at_their_tenth_minute_from_a_file_of_its_own()
    {
        wire.Pass(0.1f);
        playerData.GetInstance().selfData.playerId = 7;
        // The name holds a path on purpose. The file on disk must still land in the home directory
        // as one ending in Quay7.txt, while the uploaded form keeps the name as it was given.
        Global.SelectedServer = new() { name = "../Quay" };
        Game.SaveFile("first steps");
        Assert.EndsWith("Quay7.txt", Assert.Single(Directory.GetFiles(home, "*.txt")));
        for (var i = 0; i < 10; i++)
            Game.SetRecordValue();
        // Ten calls bring the record to its tenth minute without sending anything; the upload
        // follows once another minute has run.
        Assert.Equal(0, web.Count("sysupload"));
        wire.Pass(62);
        var (_, form) = Assert.Single(web.Asked, a => a.Address.EndsWith("sysupload", StringComparison.Ordinal));
        Assert.Contains("first steps", form);
        // The steps come first in the form, then #### and a JSON description of the file.
        Assert.EndsWith("""####{"filename":"../Quay_maiDian_7_0","extension":"json","basename":"../Quay_maiDian_7_0.json"}""", form);

        // With the counter this far on, SaveFile adds nothing more, so the later text must be
        // missing from the file.
        Settings.Set("recordCountDown7", 33);
        Game.SetRecordValue();
        Game.SaveFile("late steps");
        Assert.DoesNotContain("late", File.ReadAllText(Directory.GetFiles(home, "*.txt").Single()));
    }

    /// <summary>
    /// Both memory and speed must suffice for High: 6000 at 2500 does, 5000 at 2500 and 16000 at
    /// 2200 do not. With 3000 the level is Low even at 4000, and an unknown speed leaves the
    /// decision to memory.
    /// </summary>
    [Theory]
    [InlineData(6000, 2500, MobileLevel.High)]
    [InlineData(5000, 2500, MobileLevel.Common)]
    [InlineData(16000, 2200, MobileLevel.Common)]
    [InlineData(3000, 4000, MobileLevel.Low)]
    [InlineData(8000, null, MobileLevel.High)]
    public void Devices_are_known_by_memory_and_speed(long megabytes, int? megahertz, MobileLevel level) =>
        Assert.Equal(level, Game.LevelOf(megabytes, megahertz));

    [Fact]
    public void Turning_to_another_window_is_recorded_and_low_memory_costs_no_panel()
    {
        wire.Pass(0.1f);
        (playerData.GetInstance().selfData.playerId, Global.SelectedServer) = (7, new() { areaId = 1 });
        // An effect from the pool and a registered panel exist side by side, so the warning can
        // show which of the two it gives up.
        var effect = EffectPool.Instance.Pool.Take("hit", SceneObject.NewTemplate("Hit"), default, Quaternion.Identity);
        var panel = new SceneObject("panel");
        Control.AddPanleID(UIPanelID.UITooltips, panel);

        Host.Current!.ChangeFocus(true);
        Host.Current.ChangeFocus(false);
        Host.Current.WarnOfLowMemory();
        wire.Pass(0.1f);
        // Gaining and then losing the focus makes one Backstage record, not two.
        Assert.Single(web.Asked, static a => a.Form.Contains("Backstage"));
        Assert.Same(panel, Control.GetUIObject(UIPanelID.UITooltips));
        Assert.True(effect == null);
    }

    [Fact]
    public void The_game_outlives_its_scene_and_the_bag_its_panel()
    {
        wire.Pass(0.1f);
        World.Current.ChangeScene("another", null);
        wire.Pass(0.1f);
        // The component must survive the change of scene, since Game.Instance still has to be the
        // one added in the constructor.
        Assert.Same(game, Game.Instance);
        Global.isEnterBagSys = true;
        game.StartBagInvoke();
        // The flag falls after five seconds: it still stands at 4.9 and is gone at 5.1.
        wire.Pass(4.9f);
        Assert.True(Global.isEnterBagSys);
        wire.Pass(0.2f);
        Assert.False(Global.isEnterBagSys);
    }
}
