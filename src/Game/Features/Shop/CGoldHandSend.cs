namespace Harbour.Game;

/// <summary>Asks the server about diamonds turned into gold.</summary>
public sealed class CGoldHandSend(ClientSendDataMgr mgr) : CSendBase(mgr);
