namespace Harbour.Game;

/// <summary>Asks the server about the player's name, frame and main hero.</summary>
public sealed class CRoleSend(ClientSendDataMgr mgr) : CSendBase(mgr);
