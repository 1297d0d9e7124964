namespace Harbour.Game;

/// <summary>Asks the server about the heroes and their growth.</summary>
public sealed class CHeroSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>The player leaves the game.</summary>
    public void SendQuitGame() => PackNormalKvpAndSend(MessageID.login_player_quit_game_notify, [], C2SMessageType.Active);
}
