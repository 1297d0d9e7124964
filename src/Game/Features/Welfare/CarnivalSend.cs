namespace Harbour.Game;

/// <summary>Asks the server about the carnival.</summary>
public sealed class CarnivalSend(ClientSendDataMgr mgr) : CSendBase(mgr);
