namespace Harbour.Game;

/// <summary>Takes the server's messages about the lotteries.</summary>
public sealed class CLotteryHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_lucky_gamble_ret, MessageID.common_lucky_gamble_list_ret,
        MessageID.common_refresh_lucky_gamble_ret);
}
