namespace Harbour.Game;

/// <summary>Asks the server about achievements.</summary>
public sealed class UIAchieveSend(ClientSendDataMgr mgr) : CSendBase(mgr);
