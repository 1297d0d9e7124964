namespace Harbour.Game;

/// <summary>Takes the server's messages about the guide for newcomers.</summary>
public sealed class CGuideHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.c_player_buffer_specified_part, MessageID.c_player_guide_info_ret,
        MessageID.c_player_manipulate_specified_UI);
}
