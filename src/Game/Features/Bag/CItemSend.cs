namespace Harbour.Game;

/// <summary>Asks the server about the bag and its items.</summary>
public sealed class CItemSend(ClientSendDataMgr mgr) : CSendBase(mgr);
