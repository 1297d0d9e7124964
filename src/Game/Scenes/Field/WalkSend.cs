namespace Harbour.Game;

/// <summary>Asks the server about the player's movement on the shared maps.</summary>
public sealed class WalkSend(ClientSendDataMgr mgr) : CSendBase(mgr);
