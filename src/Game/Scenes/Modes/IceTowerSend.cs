namespace Harbour.Game;

/// <summary>Asks the server about the tower climb.</summary>
public sealed class IceTowerSend(ClientSendDataMgr mgr) : CSendBase(mgr);
