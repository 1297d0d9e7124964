namespace Harbour.Game;

/// <summary>Asks the server about teams.</summary>
public sealed class TeamSend(ClientSendDataMgr mgr) : CSendBase(mgr);
