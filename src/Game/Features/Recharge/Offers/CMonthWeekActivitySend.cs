namespace Harbour.Game;

/// <summary>Asks the server about the month's, week's and day's purchase events.</summary>
public sealed class CMonthWeekActivitySend(ClientSendDataMgr mgr) : CSendBase(mgr);
