namespace Harbour.Game;

/// <summary>Asks the server about friends.</summary>
public sealed class CFriendSend(ClientSendDataMgr mgr) : CSendBase(mgr);
