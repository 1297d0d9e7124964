namespace Harbour.Game;

/// <summary>Asks the server about the rewards of the first seven days.</summary>
public sealed class UIsevenSend(ClientSendDataMgr mgr) : CSendBase(mgr);
