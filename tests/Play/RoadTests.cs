/*
 * Plays the game against its server from the login to the town, disturbs it there or on the way,
 * and checks who the player is and where they stand afterwards. Each test starts with Begin and
 * the Newcomer script, whole or cut off at a named step; Return is the script for a player who
 * already has a role. The disturbances are a restart, a logout, another account, a second
 * connection, a lost one and a server that doesn't answer. Steps of the player go through Play,
 * while what comes from outside is done directly on the server, the connection or the publisher's
 * SDKMgr.
 */
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The road from the first start into the city, and back into it whatever happens. Game and server run as they ship.</summary>
public sealed class RoadTests : Journey
{
    /// <summary>Diamonds for the first day on which the game is shared.</summary>
    private const int ForSharing = 10;

    [Fact]
    public void A_player_comes_back_after_the_game_and_its_server_were_started_again()
    {
        Begin();
        Play(Newcomer);
        // Kept beyond the restart, so that id and name can be compared with what the server sends
        // the second time.
        var role = playerData.GetInstance().selfData;
        Assert.Equal(201001500, GameLibrary.mainPlayer);
        Assert.NotEqual("", role.playeName);
        // Taken before the purchase, as the base of the sum checked after the restart.
        var diamonds = playerData.GetInstance().baginfo.diamond;
        Global.Pay(3, 5, 500, "500 diamonds?");
        Play("see HintBox/Label Buy 500 diamonds for $5?\npass 0.5\ntap HintBox/EnsureBtn\npass 1");
        // The key is the 3 that Pay was given first, as text.
        Assert.Equal(1, role.chargeItemInfo["3"]);
        ShotScreenMgr.Instance.Shot();
        ShotScreenMgr.Instance.Share(ShareChannel.FaceBook);
        Play("pass 0.5");
        SDKMgr.Instance!.Share((int)ShareChannel.FaceBook, "harbour.png");
        Play("pass 0.5");
        Assert.True(WelfareModel.Instance.issharetoday);

        End();
        Begin();
        Play(Return);
        Assert.Equal((role.playerId, role.playeName), (playerData.GetInstance().selfData.playerId, playerData.GetInstance().selfData.playeName));
        // Share was called twice, but the reward counts once: from 100 diamonds the player must
        // come to 100 + 500 + 10 = 610. Reading it after the restart shows that the server has
        // kept it.
        Assert.Equal(diamonds + 500 + ForSharing, playerData.GetInstance().baginfo.diamond);
        Assert.Equal(201001500, GameLibrary.mainPlayer);
    }

    [Fact]
    public void Who_logs_out_in_the_city_stands_at_the_login_as_nobody_and_finds_the_way_back()
    {
        Begin();
        Play(Newcomer);
        var before = playerData.GetInstance().selfData;
        Game.Game.Instance!.ReLogin();
        SceneManage.Instance.ChangeScene(EnumSceneID.UI_Login, 0, false, null, null);
        Assert.True(Host.RunUntil(static () => World.Current.SceneName == "UI_Login", 20));
        // Nobody means id 0 and an empty name.
        Assert.Equal((0u, ""), (playerData.GetInstance().selfData.playerId, playerData.GetInstance().selfData.playeName));

        Play(Return);
        var after = playerData.GetInstance().selfData;
        // The logout has to put a new object in place, not empty the old one. Only then does the
        // old one still hold the first id and name, and the comparison below isn't one of an
        // object with itself.
        Assert.NotSame(before, after);
        Assert.Equal((before.playerId, before.playeName), (after.playerId, after.playeName));
        // Going through the login scene a second time mustn't bring a second Game along.
        Assert.Single(World.FindComponents<Game.Game>());
    }

    [Fact]
    public void Another_account_takes_over_in_the_middle_of_the_game()
    {
        Begin();
        Play(Newcomer);
        var account = serverMgr.GetInstance().GetMobile();
        var name = playerData.GetInstance().selfData.playeName;
        // Gives the first player possessions that the second must not turn out to have.
        Server.Do(playerData.GetInstance().selfData.playerId, static turn => turn.Ledger.Give([[114000100, 777], [107002000, 1]]));
        Host.Run(1);
        SDKMgr.Instance!.SwitchAccount("desktop|another-secret|somebody-else");
        // The switch itself leads to the choice of servers. That's why only the rest of Newcomer
        // is played below, from its first tap there.
        Play("wait UISelectServer/StartGameBtn 20");
        Assert.Equal(account + 1, serverMgr.GetInstance().GetMobile());
        // An id of 0 says that the new account has no role on this server yet.
        Assert.Equal(0u, Global.SelectedServer!.playerId);

        // Nothing of the first player is left.
        Play(Newcomer[Newcomer.IndexOf("tap UISelectServer", StringComparison.Ordinal)..]);
        var other = playerData.GetInstance();
        Assert.NotEqual(name, other.selfData.playeName);
        Assert.Equal((0L, 1), (other.baginfo.gold, other.herodataList.Count));
        Play("tap Ways/BagBtn\nwait BagSysPanel\npass 1");
        // Looks through the labels of the whole scene, with the bag open, for any that still shows
        // the first name.
        Assert.DoesNotContain(World.FindComponents<Label>(), label => label.Text.Contains(name, StringComparison.Ordinal));
    }

    [Fact]
    public void A_present_lights_the_bag_until_the_player_has_looked()
    {
        Begin();
        Play(Newcomer);
        var bag = UI_Setting.GetInstance()!.bagBtn.Object.Find("RedDot")!;
        Assert.True(bag.ActiveInTree);
        Play("tap Ways/BagBtn\nwait BagSysPanel\npass 1\ntap BagSysPanel/BackBtn\ngone BagSysPanel");
        Assert.False(bag.Active);
        // The code is redeemed by a web request, past the game's own panels, so the light has to
        // come on through what the server tells the game.
        var present = $"api/use-code?cdkey=MARKETDAY&playerId={playerData.GetInstance().selfData.playerId}&area=1";
        Web.PostForm(ServiceHosts.Common.Api + present, [new("session", AccountService.Session)]);
        Assert.True(Host.RunUntil(() => bag.ActiveInTree, 2));
        ClientSendDataMgr.GetSingle().GetRedDotSend().SendRedDotInfoRequest();
        Play("pass 1\ntap Ways/BagBtn\npass 1");
        Assert.False(bag.Active);
        // Asks the server once more after the player has looked. If it hadn't noted that, its
        // answer would light the bag again.
        ClientSendDataMgr.GetSingle().GetRedDotSend().SendRedDotInfoRequest();
        Host.Run(1);
        Assert.False(bag.Active);
    }

    [Fact]
    public void A_lost_connection_comes_back_by_itself()
    {
        Begin();
        Play(Newcomer);
        Line.Dispose();
        // Opened while the line is down, so the panel's request can't be answered at first. The
        // row awaited at the end shows that the list arrives after all.
        Control.ShowGUI(UIPanelID.UIRankPanel, EnumOpenUIType.Fullscreen, false, [(int)RankingTabBtnType.Arena]);
        Assert.True(Host.RunUntil(static () => ReloadTips.Instance.objPanle != null, 12));
        Assert.True(Host.RunUntil(static () => ReloadTips.Instance.objPanle == null, 5));
        Host.Run(1);
        Assert.True(ClientNetMgr.GetSingle().IsConnect());
        Play("wait UIRankPanel/View/Content/1/PlayerName");
        Assert.Equal((EnumObjectState.Ready, "UI_MajorCity01"), (Game.Game.Instance!.State, World.Current.SceneName));
    }

    [Fact]
    public void Who_plays_elsewhere_too_reads_so_and_stands_at_the_login()
    {
        Begin();
        Play(Newcomer);
        // A second connection beside the game's own. It enters with the login_key of the player
        // who is already in, which to the server is the same player elsewhere.
        using var elsewhere = ClientNetMgr.GetSingle().Open("", 0)!;
        var enter = new CWritePacket(MessageID.c2g_player_enter_game_req);
        // The text ends with a zero character, which has to be written along with it.
        enter.WriteString($$"""{"login_key":{{playerData.GetInstance().selfData.login_key}}}""" + '\0');
        elsewhere.Send(enter.GetPacketByte());
        // A lost connection otherwise comes back by itself. The two passes of 12 leave time for
        // that, and the checks below show that it doesn't happen here.
        Play($"see UIPromptBox {TI18N.GetLang(101860)}\npass 12\ntap UIPromptBox/EnsureBtn\nwait UILogin 30\npass 12");
        Assert.False(ClientNetMgr.GetSingle().IsConnect());
        Assert.Equal(0u, playerData.GetInstance().selfData.playerId);
    }

    [Fact]
    public void A_player_without_a_hero_can_go_back_to_the_servers()
    {
        Begin();
        var steps = Newcomer;
        // Stops just before the step named. If Newcomer no longer contains it, IndexOf gives -1
        // and the cut throws, so a changed script is noticed here.
        Play(steps[..steps.IndexOf("see UICreateRole", StringComparison.Ordinal)]);
        Play("tap UICreateRole/BackBtn\ngone UICreateRole\nwait UISelectServer\npass 0.5\ntap UISelectServer/StartGameBtn\nwait UICreateRole 20");
    }

    [Fact]
    public void A_refused_name_is_changed_and_tried_again_at_once()
    {
        Begin();
        var steps = Newcomer;
        Play(steps[..steps.IndexOf("tap UICreateName", StringComparison.Ordinal)]);
        // Takes a forbidden word from the game's own table, so the test holds whatever words are
        // in it.
        UICreateName.Instance!.nicknameInput.text = QvDataNodeTable<NastyWordsNode>.GetSingleton().DataNodeList!.Values.First().word;
        // The panel stays open after the refusal, so the second name goes into the same field.
        Play("tap UICreateName/ConfirmBtn\nsee UITooltips This name isn't allowed\npass 1");
        UICreateName.Instance.nicknameInput.text = "Marigold";
        Play("tap UICreateName/ConfirmBtn\nwait MajorCityDefaultPanle 30");
        Assert.Equal("Marigold", playerData.GetInstance().selfData.playeName);
    }

    [Fact]
    public void A_server_that_falls_silent_during_the_login_leads_back_to_it()
    {
        Begin();
        var steps = Newcomer;
        Play(steps[..steps.IndexOf("tap UICreateName", StringComparison.Ordinal)]);
        // Connections opened from now on have another end at which nobody answers. Opening
        // succeeds, so the game has to notice the silence by itself.
        ClientNetMgr.GetSingle().Open = static (_, _) => MemoryTransport.Pair().Client;
        // By the end of the 10.5 the game must have given up waiting and shown its message, or
        // there is no button to tap.
        Play("tap UICreateName/ConfirmBtn\npass 10.5\ntap UIPopUp/EnsureBtn\nwait UILogin 30");
        Assert.False(ClientNetMgr.GetSingle().IsConnect());
    }
}
