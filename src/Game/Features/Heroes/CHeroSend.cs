namespace Harbour.Game;

/// <summary>Asks the server about the heroes and their growth.</summary>
public sealed class CHeroSend(ClientSendDataMgr mgr) : CSendBase(mgr);
