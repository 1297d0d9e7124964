using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Asks the server about battles.</summary>
public sealed class CBattleSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Asks for the attributes with which heroes fight.</summary>
    public void SendGetHerosBattleAttr(long[] heroIds) => NotYet.Built("CBattleSend.SendGetHerosBattleAttr");

    /// <summary>A level of the story has ended: 2 won, 9 lost.</summary>
    public void SendFightSettlement(int mapId, int dungeonId, int types, int[] star, int st) => NotYet.Built("CBattleSend.SendFightSettlement");

    /// <summary>The same for runs.</summary>
    public void SendEventFightSettlement(int dungeonId, int types, int[] star, int st) => NotYet.Built("CBattleSend.SendEventFightSettlement");
}
