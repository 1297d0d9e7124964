namespace Harbour.Game;

/// <summary>Takes the server's messages about rewards for a chapter's stars.</summary>
public sealed class UIRewardHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>What the last reward for a chapter said; 0 leads back to the map.</summary>
    public static int times = 1;

    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_dungeons_broken_getting_reward_ret);
}
