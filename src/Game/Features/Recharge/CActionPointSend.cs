namespace Harbour.Game;

/// <summary>Asks the server about energy.</summary>
public sealed class CActionPointSend(ClientSendDataMgr mgr) : CSendBase(mgr);
