namespace Harbour.Game;

/// <summary>Asks the server about forged sets and enchantments.</summary>
public sealed class CSmithSend(ClientSendDataMgr mgr) : CSendBase(mgr);
