namespace Harbour.Game;

/// <summary>Asks the server about titles.</summary>
public sealed class CTitleSend(ClientSendDataMgr mgr) : CSendBase(mgr);
