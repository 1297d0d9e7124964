namespace Harbour.Game;

/// <summary>Asks the server about crafted items.</summary>
public sealed class CCompoundSend(ClientSendDataMgr mgr) : CSendBase(mgr);
