namespace Harbour.Game;

/// <summary>Takes the server's messages about ranked players, arena records and level gifts.</summary>
public sealed class UIRankListMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_rank_player_info_ret, MessageID.pve_arena_fight_record_ret, MessageID.common_level_reward_list_ret,
        MessageID.common_get_level_reward_ret);
}
