/*
 * Hands the carnival reply ids to RegistNotBuilt; the festival's own classes read replies in
 * callbacks given to RewardClaim.Ask.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about the carnival.</summary>
public sealed class CarnivalHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.carnival_list_ret, MessageID.carnival_detail_reward_ret, MessageID.carnival_buy_discount_reward_ret,
        MessageID.carnival_target_reward_list_ret, MessageID.carnival_target_reward_ret);
}
