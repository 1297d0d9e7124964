namespace Harbour.Game;

/// <summary>Takes the server's messages about the heroes and their growth.</summary>
public sealed class CHeroHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_player_hero_list_ret, MessageID.common_assign_fight_hero_ret,
        MessageID.common_soulgem_exchange_hero_ret, MessageID.common_upgrade_hero_star_ret,
        MessageID.common_upgrade_hero_skill_ret, MessageID.common_upgrade_hero_level_ret,
        MessageID.common_update_hero_list_ret, MessageID.common_buy_and_use_hero_skin_ret,
        MessageID.common_change_hero_skin_ret, MessageID.common_query_hero_attrib_ret,
        MessageID.common_player_hero_fight_capacity_ret, MessageID.single_hero_base_attr_ret);
}
