namespace Harbour.Game;

/// <summary>Asks the server about battles.</summary>
public sealed class CBattleSend(ClientSendDataMgr mgr) : CSendBase(mgr);
