namespace Harbour.Game;

/// <summary>Takes the server's messages about rewards for newcomers.</summary>
public sealed class CNewplayerRewardHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_newbie_reward_ret);
}
