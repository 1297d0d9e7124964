/*
 * Registers the mail messages as not built, so no answer about mail is read or stored here; a real
 * handler would replace its entry in this list.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about the mail box.</summary>
public sealed class CMailHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_player_mail_list_ret, MessageID.common_read_mail_ret, MessageID.common_distill_mail_item_ret,
        MessageID.common_delete_mail_ret, MessageID.common_new_mail_count_ret, MessageID.common_change_mail_newf_ret,
        MessageID.common_have_new_mail_notify);
}
