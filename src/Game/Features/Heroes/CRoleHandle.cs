namespace Harbour.Game;

/// <summary>Takes the server's messages about the player's name, frame, level and main hero.</summary>
public sealed class CRoleHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.login_change_name_ret, MessageID.login_change_photo_frame_ret, MessageID.common_hero_levelup_notify,
        MessageID.common_player_levelup_notify, MessageID.common_set_current_hero_ret);
}
