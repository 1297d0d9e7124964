namespace Harbour.Game;

/// <summary>Asks the server about the sovereign's welfare.</summary>
public sealed class SovereignWelfareSend(ClientSendDataMgr mgr) : CSendBase(mgr);
