namespace Harbour.Game;

/// <summary>Asks the server about the heroes' skills.</summary>
public sealed class CHeroSkillSend(ClientSendDataMgr mgr) : CSendBase(mgr);
