using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about everything that moves on the shared maps.</summary>
public sealed partial class WalkHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int FirstLevel = 100;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.player_ping_ret, PingBackHandle);
        RegistHandle(MessageID.s_loadfinish, ServerLoadFinish);
        RegistHandle(MessageID.c_update_player_info, UpdateMoneyInfo);
        RegistHandle(MessageID.S_player_load_scene_finiReq, LoadFinishReq);
        RegistHandle(MessageID.PlayerdungeonFightInSceneSlotRet, PlayerdungeonFightInSceneRet);
        RegistHandle(MessageID.add_walk_object, AddOtherPlayerHandle);
        RegistHandle(MessageID.delete_walk_object, DeleteOtherPlayerHandle);
        RegistHandle(MessageID.c_update_map_element_info, ScenceMapWalkHandle);
        RegistHandle(MessageID.c_lose_blood_ret, HpHandle);
        RegistHandle(MessageID.c_someone_dead_ret, DeadHandle);
        RegistHandle(MessageID.c_monster_attack_ret, MonsterAttackHandle);
        RegistHandle(MessageID.c_player_revive_ret, ReVive);
        RegistHandle(MessageID.c_target_zero_blood_push, C_target_zero_blood_push);
        RegistHandle(MessageID.c_player_attack_ret, MonsterAttackHandle);
        RegistHandle(MessageID.c_update_player_sync_info, OtherPlayerWalkHandle);
    }

    /// <summary>
    /// The player stands on a battle map, in a level that a row describes. A team's visit has a clock of its own, as have gates
    /// beyond the chart.
    /// </summary>
    private static bool IsInLevel =>
        GameLibrary.dungeonId >= FirstLevel && playerData.GetInstance().selfData.mapID is ServerMaps.Battle or ServerMaps.Match
        && World.Current.SceneName != GameLibrary.TeamBoss && Global.mCurSceneType != SceneType.Expedition;

    private static bool PingBackHandle(CReadPacket packet)
    {
        PingUtil.OnAnswered();
        if (packet.data?.ContainsKey("time") == true)
            Auxiliary.SetServerTime(packet.GetLong("time"));
        if (UI_Setting.GetInstance() is { } menu)
            menu.SetPingLb(PingUtil.GetPingTime());
        return true;
    }

    /// <summary>The server has the player's record ready: from now on it answers what maps ask.</summary>
    private static bool ServerLoadFinish(CReadPacket packet)
    {
        GameLibrary.serverInit = true;
        return true;
    }

    /// <summary>The server knows that the scene has loaded. Whoever comes back into a fight goes on there.</summary>
    private static bool LoadFinishReq(CReadPacket packet)
    {
        UnsettledFight.TellAgain();
        if (IsInLevel)
        {
            ClientSendDataMgr.GetSingle().GetBattleSend().SendPlayerDungeonSlotReq(
                GameLibrary.mapId, GameLibrary.dungeonId, GameLibrary.dungeonType, Global.playHeroList);
        }

        return true;
    }

    private static bool PlayerdungeonFightInSceneRet(CReadPacket packet)
    {
        if (IsInLevel)
            ClientSendDataMgr.GetSingle().GetBattleSend().SendStartFight(GameLibrary.mapId, GameLibrary.dungeonId);
        return true;
    }
}
