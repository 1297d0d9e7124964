namespace Harbour.Game;

/// <summary>Takes the server's messages about the month's, week's and day's purchase events.</summary>
public sealed class MonthWeekActivityHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_surprise_event_every_month_recharge_get_reward_ret,
        MessageID.common_surprise_event_every_day_recharge_get_reward_ret,
        MessageID.common_surprise_event_every_week_recharge_get_reward_ret,
        MessageID.common_surprise_event_recharge_time_left_ret,
        MessageID.common_surprise_event_recharge_product_recharge_state_ret);
}
