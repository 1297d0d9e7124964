namespace Harbour.Game;

/// <summary>Asks the server about the lotteries.</summary>
public sealed class CLotterySend(ClientSendDataMgr mgr) : CSendBase(mgr);
