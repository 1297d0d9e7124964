namespace Harbour.Game;

/// <summary>Asks the server about the shops that refresh.</summary>
public sealed class CShopSend(ClientSendDataMgr mgr) : CSendBase(mgr);
