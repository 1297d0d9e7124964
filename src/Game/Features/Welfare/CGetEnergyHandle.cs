namespace Harbour.Game;

/// <summary>Takes the server's messages about energy at meal times, level and online rewards.</summary>
public sealed class CGetEnergyHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_timeing_dining_ret, MessageID.common_player_level_reward_ret,
        MessageID.common_draw_online_reward_ret);
}
