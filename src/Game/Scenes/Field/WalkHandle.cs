namespace Harbour.Game;

/// <summary>Takes the server's messages about everything that moves on the shared maps.</summary>
public sealed class WalkHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.player_ping_ret, MessageID.S_player_load_scene_finiReq, MessageID.delete_walk_object,
        MessageID.add_walk_object, MessageID.c_update_player_info, MessageID.c_update_map_element_info,
        MessageID.s_loadfinish, MessageID.c_update_player_sync_info, MessageID.c_player_attack_ret,
        MessageID.c_lose_blood_ret, MessageID.c_someone_dead_ret, MessageID.c_monster_attack_ret,
        MessageID.c_player_revive_ret, MessageID.c_target_zero_blood_push, MessageID.PlayerdungeonFightInSceneSlotRet);
}
