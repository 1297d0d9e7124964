namespace Harbour.Game;

/// <summary>Asks the server about the expedition and the endless trial.</summary>
public sealed class CMapSend(ClientSendDataMgr mgr) : CSendBase(mgr);
