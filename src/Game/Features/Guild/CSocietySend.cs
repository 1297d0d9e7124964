namespace Harbour.Game;

/// <summary>Asks the server about the guild.</summary>
public sealed class CSocietySend(ClientSendDataMgr mgr) : CSendBase(mgr);
