namespace Harbour.Game;

/// <summary>Asks the server about the mail box.</summary>
public sealed class CMailSend(ClientSendDataMgr mgr) : CSendBase(mgr);
