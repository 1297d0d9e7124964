/*
 * Connects the server's messages about login, scenes, the queue, red points and arena ranks with
 * the methods that apply them. RegistAllHandle ties each message to its handler; a handler reads
 * the packet, writes to shared state such as Global and playerData, and answers with a bool,
 * mostly false when the packet was refused or lacked what it needs. A login passes through the
 * account check, the player's record and the entry into the game, and a refusal on the way frees
 * the login panels through LetTryAgain. Changes of map arrive later in EnterScene.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about login, entering the game and changing scene.</summary>
public sealed partial class CLoginHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int ForestMap = 20300;

    // Groups of red points that start unset.
    private const int CityRedPoints = 10000000;
    private const int HeroRedPoints = 11000000;

    public override void RegistAllHandle()
    {
        // A new role and a login bring the same record, so both share one handler.
        RegistHandle(MessageID.login_create_player_ret, HandleLoginOrCreatPacketData);
        RegistHandle(MessageID.login_player_login_ret, HandleLoginOrCreatPacketData);
        RegistHandle(MessageID.login_check_account_ret, BackCheckAccount);
        RegistHandle(MessageID.player_enter_scene_ret, EnterScene);
        // Nothing is done for this message and the next; the change itself is carried out by
        // EnterScene.
        RegistHandle(MessageID.s_player_change_scene, static _ => true);
        RegistHandle(MessageID.c_player_leave_scene, static _ => true);
        RegistHandle(MessageID.sever_kill_client_ret, SeverkillClient);
        RegistHandle(MessageID.common_redpoint_timer_ret, static _ => false);
        RegistHandle(MessageID.common_red_flag_label_notify, DoRedPointData);
        RegistHandle(MessageID.g2c_player_enter_game_ret, Enter_game_req);
        RegistHandle(MessageID.login_queue_pos_notify, Login_queue_pos_notify);
        RegistHandle(MessageID.common_arena_rank_mode_ret, GetArenaRankInfo);
    }

    /// <summary>Shows why the server refused; true when it did.</summary>
    private static bool IsRefused(CReadPacket packet)
    {
        // 0 means accepted. The tip is shown as a side effect, so asking twice about one packet
        // would show it twice.
        var code = packet.GetInt("ret");
        if (code != 0)
            ServerErrorCode.ShowServerErrorTip(code);
        return code != 0;
    }

    /// <summary>The login ends here: whichever panel it began on takes the next press at once.</summary>
    private static void LetTryAgain()
    {
        // The two panels are tried independently, and one that isn't there is passed over.
        if (UICreateName.Instance is { } naming)
            naming.ResetBtnState();
        if (Control.GetUI<UISelectServer>(UIPanelID.UISelectServer) is { } choice)
            choice.LetEnter();
    }

    /// <summary>The account's role on the chosen server, if it has one.</summary>
    private static bool BackCheckAccount(CReadPacket packet)
    {
        // Without a chosen server there is nothing to write the role to; then the panels are freed
        // without a tip.
        if (IsRefused(packet) || Global.SelectedServer is not { } server)
        {
            LetTryAgain();
            return false;
        }

        server.playerId = packet.GetUint32("playerId");
        server.heroId = packet.GetLong("heroId");
        server.playerName = packet.GetString("name");
        server.areaId = packet.GetInt("areaId");
        Global.latelyLoginServer = server;
        return true;
    }

    private static bool Enter_game_req(CReadPacket packet)
    {
        // IsRefused isn't used here, because how the refusal is told depends on the scene. On the
        // two login scenes a tip is enough and the player may press again; anywhere else
        // ReloadGame takes over with the reason as text.
        var code = packet.GetInt("ret");
        if (code != 0)
        {
            GameDebug.Log("登陆失败或服务器T掉返回登陆场景", DebugLevel.ReloadGame);
            if (SceneManage.Instance.SceneID is EnumSceneID.UI_Login or EnumSceneID.Selcetrole)
            {
                ServerErrorCode.ShowServerErrorTip(code);
                LetTryAgain();
            }
            else
            {
                ReloadGame.Instance.LeaveBecause(ServerErrorCode.GetText(code));
            }

            return false;
        }

        // The server's number is turned round: 0 or a missing key shows the offer, 1 doesn't. The
        // next line reads its key in the same way.
        Global.isShowFirstRecharge = AscertainUtil.TryGetInt(packet.data, "GDisFirstRecharge", 0) == 0;
        Global.isShowSov = AscertainUtil.TryGetInt(packet.data, "GDisExtremeVIP", 0) == 0;
        GameDebug.Log("登陆成功", DebugLevel.ReloadGame);
        ReloadTips.Instance.ClosePanle();
        return true;
    }

    /// <summary>The player is on another map. Battles load their scenes themselves.</summary>
    private static bool EnterScene(CReadPacket packet)
    {
        // Cleared before the answer is looked at, so a refused change doesn't leave a destination
        // behind.
        ReloadGame.Instance.Destination = 0;
        if (IsRefused(packet))
        {
            // Whoever stands at a gate may try again.
            GameLibrary.ChangeSceneBool = true;
            return false;
        }

        GameDebug.Log("EnterScence", DebugLevel.Message);
        var role = playerData.GetInstance().selfData;
        var map = packet.GetInt("si");
        // Both ends are excluded: neither the city nor the battle map reads max_hp, and the role
        // keeps the value it had.
        if (map is > ServerMaps.City and < ServerMaps.Battle)
        {
            role.maxHp = packet.GetInt("max_hp");
            GameDebug.Log("玩家生命值^^" + role.maxHp, DebugLevel.Battle);
        }

        // Set before the return below, so battles, arena and matches are recorded as the current
        // map too, though position and scene stay untouched.
        role.mapID = map;
        if (map is ServerMaps.Battle or ServerMaps.Arena or ServerMaps.Match)
            return true;
        role.SetPos(packet.GetFloat("px"), packet.GetFloat("py"), packet.GetFloat("pz"));
        // A map without a scene here gives null: the role's map and position are updated, but no
        // scene is loaded.
        EnumSceneID? scene = map switch
        {
            ServerMaps.City => EnumSceneID.UI_MajorCity01,
            ServerMaps.SaltHeath => EnumSceneID.LGhuangyuan,
            ForestMap => EnumSceneID.Shiguangsenlin_YW,
            _ => null,
        };
        // Entering the scene that is already shown only moves the role and doesn't load it again.
        if (scene is { } next && next != SceneManage.Instance.SceneID)
            SceneManage.Instance.ChangeScene(next, 3, false, null, null);
        return true;
    }

    private static bool Login_queue_pos_notify(CReadPacket packet)
    {
        // A missing position or waiting time is shown as 0.
        Control.ShowGUI(UIPanelID.UIServerQueue,
            [AscertainUtil.TryGetInt(packet.data, "pos", 0), AscertainUtil.TryGetFloat(packet.data, "waittime", 0)]);
        return true;
    }

    /// <summary>The server ends the player's game: the account is in use elsewhere, or whatever reason it names.</summary>
    private static bool SeverkillClient(CReadPacket packet)
    {
        if (packet.data is not { Count: > 0 } data)
            return false;
        // Type 3 brings the number of its text along under "dialog", and the gaps are filled from
        // the same packet. An unknown type gives an empty text, which ends below with false and
        // lets the game go on.
        var reason = packet.GetInt("typ") switch
        {
            1 => TI18N.GetLang(101860),
            2 => TI18N.GetLang(101986),
            3 => Fill(TI18N.GetLang(packet.GetInt("dialog")), data),
            _ => "",
        };
        if (reason.Length == 0)
            return false;
        ReloadGame.Instance.LeaveBecause(reason);
        return true;
    }

    private static string Fill(string text, JsonMap values)
    {
        var enricher = new StringEnricher();
        // Each name is answered with the packet's value under that key.
        enricher.RegisterStringGetter(name => Json.TextOf(values.GetValueOrDefault(name)));
        return enricher.EnrichString(text);
    }

    /// <summary>The best of the arena get statues in the main city.</summary>
    private static bool GetArenaRankInfo(CReadPacket packet)
    {
        // A missing "ret" counts as success here, but a missing or unreadable list doesn't.
        if (AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0
            || packet.data?.GetValueOrDefault("rInfo") is not { } list || Json.Values(list) is not { } players)
            return false;
        // Away from the city, or before it has statues, there is nothing to set up, and the
        // message still counts as handled.
        if (CreatePeople.instance.Alive() is not { MajorCityStatueDic: { Count: > 0 } statues })
            return true;
        foreach (var player in players.OfType<JsonMap>())
        {
            var ranking = AscertainUtil.TryGetInt(player, "ranking", 0);
            // A ranking of 0 or none ends the whole list, not just this entry; statues made before
            // it stay.
            if (ranking == 0)
                return false;
            // Ranks without a statue are passed over: with statues for 1 to 3, the fourth player
            // is skipped and the list goes on.
            if (!statues.TryGetValue(ranking, out var statue))
                continue;
            // The fields are filled before CreatStatue is called, so that it finds the new
            // player's data.
            statue.rank = ranking;
            statue.playerId = AscertainUtil.TryGetInt(player, "playerId", 0);
            statue.tempname = AscertainUtil.TryGetString(player, "name", "");
            statue.heroId = AscertainUtil.TryGetLong(player, "heroId", 0);
            statue.skinId = AscertainUtil.TryGetLong(player, "heroSkinId", 0);
            statue.CreatStatue();
        }

        return true;
    }

    private static bool DoRedPointData(CReadPacket packet)
    {
        if (packet.data is not { } data)
            return false;
        // A missing label or change is taken as 0, and the refresh below still runs.
        var id = data.ContainsKey("label_id") ? AscertainUtil.TryGetInt(data, "label_id", 0) : 0;
        var isShown = data.ContainsKey("label_change") ? AscertainUtil.TryGetInt(data, "label_change", 0) : 0;
        var points = RedPointManager.Instance;
        // The data of the named point and of both groups is set before the redraw, which is asked
        // for the named point only.
        points.RefreshRedPointData(id, isShown);
        points.RefreshRedPointData(CityRedPoints, 0);
        points.RefreshRedPointData(HeroRedPoints, 0);
        points.DoRefreshRedPoint(id);
        // The elite point also concerns the boxes on the map, which are refreshed separately.
        if (id == UIMapContainer.RedPointOfElite)
            UIMapContainer.RefreshBoxBackCityRPoint();
        return true;
    }
}
