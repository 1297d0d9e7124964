namespace Harbour.Game;

/// <summary>Asks the server about the daily sign-in.</summary>
public sealed class UISign_inSend(ClientSendDataMgr mgr) : CSendBase(mgr);
