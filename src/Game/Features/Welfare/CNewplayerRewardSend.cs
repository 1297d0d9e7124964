namespace Harbour.Game;

/// <summary>Asks the server about rewards for newcomers.</summary>
public sealed class CNewplayerRewardSend(ClientSendDataMgr mgr) : CSendBase(mgr);
