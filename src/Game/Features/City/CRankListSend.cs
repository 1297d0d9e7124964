namespace Harbour.Game;

/// <summary>Asks the server about the ranking lists.</summary>
public sealed class CRankListSend(ClientSendDataMgr mgr) : CSendBase(mgr);
