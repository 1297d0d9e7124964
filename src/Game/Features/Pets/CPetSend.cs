namespace Harbour.Game;

/// <summary>Asks the server about pets and mounts.</summary>
public sealed class CPetSend(ClientSendDataMgr mgr) : CSendBase(mgr);
