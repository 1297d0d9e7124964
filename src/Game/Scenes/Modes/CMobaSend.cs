namespace Harbour.Game;

/// <summary>Asks the server about team battles.</summary>
public sealed class CMobaSend(ClientSendDataMgr mgr) : CSendBase(mgr);
