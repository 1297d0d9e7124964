namespace Harbour.Game;

/// <summary>The month's, week's and day's purchase events take their replies themselves.</summary>
public sealed class MonthWeekActivityHandle(CHandleMgr? mgr) : CHandleBase(mgr);
