namespace Harbour.Game;

/// <summary>Takes the server's messages about the rewards of the first seven days.</summary>
public sealed class UISevenDayHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.server_open_recharge_list_ret, MessageID.server_open_recharge_reward_ret,
        MessageID.server_open_consumption_list_ret, MessageID.server_open_consumption_reward_ret);
}
