namespace Harbour.Game;

/// <summary>Takes the server's messages about gift bags for a limited time.</summary>
public sealed class TimeLimitBagHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Asks what is on offer.</summary>
    public static void RequestTimeLimitBag() => CityWays.TellNotOpen("TimeLimitBagHandle.RequestTimeLimitBag");

    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.condition_reward_ret, MessageID.condition_reward_list_ret);
}
