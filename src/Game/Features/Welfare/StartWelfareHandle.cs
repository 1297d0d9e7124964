namespace Harbour.Game;

/// <summary>Takes the server's messages about rewards for the first login days.</summary>
public sealed class StartWelfareHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_open_newbie_login_reward_list_ret, MessageID.common_open_login_reward_ret);
}
