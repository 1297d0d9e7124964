namespace Harbour.Game;

/// <summary>Asks the server about purchases and VIP.</summary>
public sealed class CRechargeSend(ClientSendDataMgr mgr) : CSendBase(mgr);
