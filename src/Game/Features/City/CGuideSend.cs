namespace Harbour.Game;

/// <summary>Asks the server about the guide for newcomers.</summary>
public sealed class CGuideSend(ClientSendDataMgr mgr) : CSendBase(mgr);
