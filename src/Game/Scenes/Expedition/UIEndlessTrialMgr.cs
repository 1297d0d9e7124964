namespace Harbour.Game;

/// <summary>Takes the server's messages about the endless trial.</summary>
public sealed class UIEndlessTrialMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Asks how far the player is; the answer opens the trial's panel.</summary>
    public void RequestData() => CityWays.TellNotOpen("UIEndlessTrialMgr.RequestData");

    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_endless_trial_list_ret, MessageID.common_init_endless_trial_ret,
        MessageID.common_start_endless_trial_ret, MessageID.common_draw_endless_first_reward_ret);
}
