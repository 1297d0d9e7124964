namespace Harbour.Game;

/// <summary>Takes the server's messages about pets and mounts.</summary>
public sealed class CPetHandel(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.pet_query_list_ret, MessageID.pet_change_status_ret, MessageID.pet_update_mounts_list_ret,
        MessageID.pet_set_defend_status_ret, MessageID.mount_vail_defend_status_ret, MessageID.pets_query_list_ret,
        MessageID.pets_cookie_ui_ret, MessageID.pets_buy_cookie_ret, MessageID.pets_common_info_ret,
        MessageID.pets_modify_name_ret, MessageID.pets_perch_on_ret, MessageID.pets_perch_off_ret,
        MessageID.pets_perch_leader_ret, MessageID.pets_lock_ret, MessageID.pets_eat_exp_ret, MessageID.pets_bron_ret,
        MessageID.pets_resolve_ret, MessageID.pets_awake_ret, MessageID.pets_train_up_ret, MessageID.pets_train_reborn_ret,
        MessageID.pets_train_upstar_ret, MessageID.pets_equipment_ret, MessageID.pets_star_info_ret,
        MessageID.pets_train_save_ret, MessageID.pets_resolve_preview_ret);
}
