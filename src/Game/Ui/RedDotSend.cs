namespace Harbour.Game;

/// <summary>Asks the server about red dots.</summary>
public sealed class RedDotSend(ClientSendDataMgr mgr) : CSendBase(mgr);
