namespace Harbour.Game;

/// <summary>Takes the server's messages about the daily sign-in, gift codes and sharing.</summary>
public sealed class UISign_inHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_exchange_cdkey_item_ret, MessageID.common_everyday_sign_list_ret,
        MessageID.common_everyday_sign_ret, MessageID.common_everyday_sign_reward_ret,
        MessageID.common_everyday_sign_again_ret, MessageID.query_game_share_info_ret, MessageID.game_share_ret);
}
