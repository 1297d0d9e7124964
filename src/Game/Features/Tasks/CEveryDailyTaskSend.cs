namespace Harbour.Game;

/// <summary>Asks the server about daily tasks.</summary>
public sealed class CEveryDailyTaskSend(ClientSendDataMgr mgr) : CSendBase(mgr);
