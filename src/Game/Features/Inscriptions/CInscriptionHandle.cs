/*
 * Passes its whole set of rune and page message ids to RegistNotBuilt in one call when
 * RegistAllHandle runs; it keeps no state and has no method of its own for any single reply.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about inscriptions and their pages.</summary>
public sealed class CInscriptionHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.runes_equipped_list_ret, MessageID.runes_backpack_list_ret, MessageID.runes_unlock_site_ret,
        MessageID.runes_mount_ret, MessageID.runes_unmount_ret, MessageID.runes_page_list_ret,
        MessageID.runes_create_page_ret, MessageID.runes_edit_page_ret, MessageID.runes_change_page_ret,
        MessageID.runes_sell_ret, MessageID.runes_buy_ret, MessageID.runes_change_ret,
        MessageID.runes_current_page_info_ret, MessageID.runes_page_hero_use_ret, MessageID.common_lucky_runes_info_ret,
        MessageID.common_lucky_runes_ret);
}
