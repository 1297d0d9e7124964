/*
 * Handles the server's answers about story levels, supply runs, duels and trials, and returns from
 * each handler whether the answer was accepted. An entry answer brings the heroes' values, after
 * which GoToBattle asks for the move to the battle map; the start answer sets the fight's times
 * and lets the scene's clock run. A settlement answer stores gold, experience and goods in the
 * static GameLibrary and only then tells the scene. That order matters, since GameLibrary carries
 * the results from here to the rest of the game.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Takes the server's messages about levels. This file has fights, from the way in to what they bring; the chapter map, sweeps
/// and the rest lie beside it.
/// </summary>
public sealed partial class CBattleHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Fights take place on this map of the server's.</summary>

    private static playerData Player => playerData.GetInstance();

    /// <summary>
    /// Ties each message to its handler. Answers that need no more than a check for success go
    /// straight to Succeeded, and player_relay_ret is accepted unread.
    /// </summary>
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_worldmap_list_ret, GetQueryWorldMapResultHandle);
        RegistHandle(MessageID.pve_dungeon_list_ret, GetQueryDungeonListResultHandle);
        RegistHandle(MessageID.pve_into_dungeon_ret, GetIntoDungeonResultHandle);
        RegistHandle(MessageID.pve_start_dungeon_fight_ret, GetStartFightResultHandle);
        RegistHandle(MessageID.pve_dungeon_settlement_ret, GetFightSettlementResultHandle);
        RegistHandle(MessageID.pve_draw_dungeon_box_reward_ret, GetDrawDungeonBoxRewardResultHandle);
        RegistHandle(MessageID.pve_flash_dungeon_ret, GetFlashDungeonFightResultHandle);
        RegistHandle(MessageID.pve_reset_elite_dungeon_ret, Succeeded);
        RegistHandle(MessageID.common_buy_someone_ret, Succeeded);
        RegistHandle(MessageID.sync_dungeon_process_ret, ChapterProgressHandle);
        RegistHandle(MessageID.pve_into_eventdungeon_ret, GetIntoEventDungeonResultHandle);
        RegistHandle(MessageID.pve_eventdungeon_settlement_ret, GetEventFightSettlementResultHandle);
        RegistHandle(MessageID.pve_eventdungeon_flash_ret, GetEventFlashDungeonFightResultHandle);
        RegistHandle(MessageID.common_specified_hero_attrib_ret, GetHerosAttrResultHandle);
        RegistHandle(MessageID.pve_init_moba_fight_ret, PvERet);
        RegistHandle(MessageID.player_relay_ret, static _ => true);
        RegistHandle(MessageID.pve_query_arena_list_ret, GetQueryArenaListResultHandle);
        RegistHandle(MessageID.pve_init_arena_fight_ret, GetInitArenaFightResultHandle);
        RegistHandle(MessageID.pve_start_arena_fight_ret, Succeeded);
        RegistHandle(MessageID.pve_arena_settlement_ret, GetArenaSettlementResultHandle);
        RegistHandle(MessageID.pve_arena_reload_cd_ret, GetArenaReloadCDResultHandle);
        RegistHandle(MessageID.common_endless_trial_settlement_ret, GetEndlessTrialSettlementHandle);
    }

    /// <summary>
    /// Missing data, a missing key or a value that is no array gives an empty sequence, and entries
    /// that aren't maps are dropped, so callers can loop without checks.
    /// </summary>
    private static IEnumerable<JsonMap> Maps(JsonMap? data, string key) =>
        (data?.GetValueOrDefault(key) as Array)?.OfType<JsonMap>() ?? [];

    /// <summary>The player may enter a level of the story.</summary>
    private static bool GetIntoDungeonResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
        {
            OfferEnergy(packet.data, 101953);
            return false;
        }

        // An answer that succeeded but names no heroes still stops the entry, so no fight starts
        // with old values.
        if (!TakeHeroes(packet.data))
            return false;
        // The kind of scene follows from the chosen level; without StartLoadData the former kind
        // stays.
        if (StartLoadData.GetInstance() is { } scenes)
            Global.mCurSceneType = scenes.GetSceneTypeBySceneId(GameLibrary.dungeonId);
        GoToBattle();
        return true;
    }

    /// <summary>The player may fetch supplies.</summary>
    private static bool GetIntoEventDungeonResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet) || !TakeHeroes(packet.data))
            return false;
        // A supply run without a scene doesn't start, yet the answer counts as accepted.
        if (SceneManage.Instance.GetSceneID(GameLibrary.chooseFB) != EnumSceneID.Null)
            GoToBattle();
        return true;
    }

    /// <summary>Heroes fight with what the server says they are.</summary>
    private static bool TakeHeroes(JsonMap? data)
    {
        // Only a missing or null "hero" is a failure. A value that is there but is no map passes,
        // and replaces nobody. The keys are the heroes' ids as text, so "12" becomes 12.
        if (data?.GetValueOrDefault("hero") is not { } heroes)
            return false;
        foreach (var (id, hero) in heroes as JsonMap ?? [])
            Player.ReplaceHeroData(FerrowUtil.StringToLong(id), hero);
        return true;
    }

    /// <summary>The level's scene follows once the server has moved the player.</summary>
    private static void GoToBattle()
    {
        UnsettledFight.Forget();
        Global.isLevelGranted = true;
        if (StoryRules.IsFirstTwo && !GameLibrary.LevelIsPass(GameLibrary.dungeonId))
            GameLibrary.autoMode = false; // what nobody has won yet begins in the player's hands
        SceneManage.Instance.SceneType = EnumSceneType.Dungeons;
        ClientSendDataMgr.GetSingle().GetLoginSend()
            .SendChengeScene(Player.selfData.mapID, ServerMaps.Battle, ServerMaps.ByChoice);
    }

    /// <summary>The server's clock runs.</summary>
    private static bool GetStartFightResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        GameLibrary.starTime = AscertainUtil.TryGetLong(packet.data, "st", 0);
        GameLibrary.endTime = AscertainUtil.TryGetLong(packet.data, "et", 0);
        // An answer that arrives after the fight has ended, or when no scene is alive, still
        // stores the times but starts no clock.
        if (SceneBaseManager.instance.Alive() is { isDungeonsEnd: false } battle)
        {
            battle.RunTime();
            // Only a story level takes "lost"; other scenes just run.
            if (battle is SceneDungeons level)
                level.StandBy(AscertainUtil.TryGetInt(packet.data, "lost", 0));
        }

        return true;
    }

    /// <summary>What a level of the story has brought.</summary>
    private static bool GetFightSettlementResultHandle(CReadPacket packet)
    {
        // When IsSettled says no, the answer is merely checked for success: nothing is dispatched,
        // no reward is stored and the scene isn't told.
        if (!UnsettledFight.IsSettled(packet))
            return Succeeded(packet);
        // Sent before the check for success, so listeners hear of refusals too.
        MessageMediator.Dispatch(MessageMediatType.pve_dungeon_settlement_ret, packet);
        if (!Succeeded(packet))
            return false;
        // An accepted answer without "item" ends here: GameLibrary keeps what it held, and the
        // scene isn't told.
        if (packet.data?.ContainsKey("item") != true)
            return true;
        StoryWay.Won(GameLibrary.dungeonId);
        // A defeat is answered with an empty list; only a victory brings gold.
        if (packet.data.ContainsKey("gold"))
        {
            UIPostcard.NoteVictory(GameLibrary.dungeonId);
            Bells.NoteVictory(GameLibrary.dungeonId);
        }

        BestTimes.TakeVictory(packet.data);
        GameLibrary.receiveGolds = AscertainUtil.TryGetInt(packet.data, "gold", 0);
        TakeExperience(packet.data);
        // Here goods come as maps with "id" and "at"; TakeGoods wants pairs, as the supply runs
        // send them.
        TakeGoods(Maps(packet.data, "item")
            .Select(static item => (AscertainUtil.TryGetInt(item, "id", 0), AscertainUtil.TryGetInt(item, "at", 0))));
        // Comes last, when gold, experience and goods are already in GameLibrary for the scene to
        // read.
        SceneBaseManager.instance.Alive()?.OnFightMessageBack();
        return true;
    }

    private static bool GetEventFightSettlementResultHandle(CReadPacket packet)
    {
        if (!UnsettledFight.IsSettled(packet))
            return Succeeded(packet);
        MessageMediator.Dispatch(MessageMediatType.pve_eventdungeon_settlement_ret, packet);
        if (!Succeeded(packet))
            return false;
        if (packet.data?.ContainsKey("item") != true)
            return true;
        // Without "gold" the earlier value stays, whereas a story level's handler sets 0.
        GameLibrary.receiveGolds = packet.data.ContainsKey("gold") ? AscertainUtil.TryGetInt(packet.data, "gold", 0)
            : GameLibrary.receiveGolds;
        TakeExperience(packet.data);
        // Goods come as arrays of id and count. With [[101, 2], [101, 3], [5]] the last is dropped
        // for want of a count, and 101 ends up with 5.
        TakeGoods((AscertainUtil.TryGetTwoIntArray(packet.data, "item", null) ?? [])
            .Where(static pair => pair is { Length: > 1 }).Select(static pair => (pair![0], pair[1])));
        // The server sends the new total, which replaces the old strength and isn't added to it.
        if (packet.data.ContainsKey("thew"))
            Player.baginfo.strength = AscertainUtil.TryGetInt(packet.data, "thew", 0);
        SceneBaseManager.instance.Alive()?.OnEventFightMessageBack();
        return true;
    }

    /// <summary>A wave is held, which shows nothing; or the run on the breakwater is over.</summary>
    private static bool GetEndlessTrialSettlementHandle(CReadPacket packet)
    {
        MessageMediator.Dispatch(MessageMediatType.common_endless_trial_settlement_ret, packet);
        // The hero list is asked for whether or not the settlement succeeded.
        MessageController.Instance.Send(MessageID.common_player_hero_list_req, C2SMessageType.Active);
        var isTold = Succeeded(packet);
        // A refusal gives an empty list, which is still passed on below, so the result panel of a
        // finished run opens in that case too.
        var brought = isTold ? EndlessTrialResultData.Read(packet.data!) : [];
        // Only a scene that is alive and has ended shows the result; a running one, or none, hands
        // the goods to the battle panel.
        if (SceneEndlessTrial.instance.Alive() is { isEnd: true })
            UIEndlessTrialResultMgr.Instance.Show(brought);
        else
            UIEndlessTrialBattleMgr.Instance.Take([.. brought]);
        return isTold;
    }

    /// <summary>
    /// Null means that the server named no experience, which stays distinct from a told 0.
    /// </summary>
    private static void TakeExperience(JsonMap data) =>
        GameLibrary.receiveExperience = data.ContainsKey("exp") ? AscertainUtil.TryGetInt(data, "exp", 0) : null;

    /// <summary>The same thing may come several times.</summary>
    private static void TakeGoods(IEnumerable<(int Id, int Count)> things)
    {
        // Starts afresh for each fight, so goods of the one before don't pile up; within one
        // answer, counts of the same id are added.
        GameLibrary.receiveGoods = [];
        foreach (var (id, count) in things)
            GameLibrary.receiveGoods[id] = GameLibrary.receiveGoods.GetValueOrDefault(id) + count;
    }

    /// <summary>Attributes of heroes, in the order in which the game counts them.</summary>
    private static bool GetHerosAttrResultHandle(CReadPacket packet)
    {
        // A missing "ret" counts as success here, because the default is 0. In PvERet the default
        // is -1, so there it counts as a failure.
        if (packet.data == null || AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0)
            return false;
        // The id is read from within each hero's map, not from its key as in TakeHeroes.
        foreach (var told in (packet.data.GetValueOrDefault("mh") as JsonMap ?? []).Values.OfType<JsonMap>())
            Player.ReplaceHeroData(AscertainUtil.TryGetLong(told, "id", 0), told);
        return true;
    }

    /// <summary>A duel against towers begins.</summary>
    private static bool PvERet(CReadPacket packet)
    {
        if (packet.data == null || AscertainUtil.TryGetInt(packet.data, "ret", -1) != 0)
        {
            Control.HideGUI(false);
            Control.Tip(101952);
            return false;
        }

        // Other values of "types" load no scene, but the answer is still accepted.
        EnumSceneID? scene = AscertainUtil.TryGetInt(packet.data, "types", 0) switch
        {
            3 => EnumSceneID.PVP_Moba3v3_2,
            1 => EnumSceneID.PVP_Moba,
            _ => null,
        };
        if (scene is { } next)
        {
            SceneManage.Instance.SceneType = EnumSceneType.Jingjichang;
            SceneManage.Instance.ChangeScene(next, 3, false, null, null);
        }

        if (CharacterManager.player.Alive() is { } unit)
            Player.selfData.SetPos(unit.LocalPosition);
        return true;
    }
}
