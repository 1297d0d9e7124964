namespace Harbour.Game;

/// <summary>Asks the server about the lottery's offer of the week.</summary>
public sealed class CLotterHotSend(ClientSendDataMgr mgr) : CSendBase(mgr);
