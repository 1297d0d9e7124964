namespace Harbour.Game;

/// <summary>Takes the server's messages about battles and messages passed between players.</summary>
public sealed class CBattleHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.player_relay_ret, MessageID.pve_init_moba_fight_ret);
}
