namespace Harbour.Game;

/// <summary>Takes the server's messages about the team's way into a fight.</summary>
public sealed class TeamHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.team_enter_dungeon_notify, MessageID.activity_player_info_response);
}
