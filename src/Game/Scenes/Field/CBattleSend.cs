using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Asks the server about battles.</summary>
public sealed class CBattleSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Asks for the attributes with which heroes fight.</summary>
    public void SendGetHerosBattleAttr(long[] heroIds) => NotYet.Built("CBattleSend.SendGetHerosBattleAttr");
}
