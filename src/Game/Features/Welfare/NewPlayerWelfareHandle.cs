namespace Harbour.Game;

/// <summary>Takes the server's messages about the newcomer's welfare list.</summary>
public sealed class NewPlayerWelfareHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_noob_66_list_ret, MessageID.common_noob_66_award_ret);
}
