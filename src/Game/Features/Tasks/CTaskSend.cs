namespace Harbour.Game;

/// <summary>Asks the server about tasks and dialogues.</summary>
public sealed class CTaskSend(ClientSendDataMgr mgr) : CSendBase(mgr);
