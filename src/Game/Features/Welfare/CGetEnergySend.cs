namespace Harbour.Game;

/// <summary>Asks the server about energy at meal times.</summary>
public sealed class CGetEnergySend(ClientSendDataMgr mgr) : CSendBase(mgr);
