using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Asks the server about login, role creation and changing scene.</summary>
public sealed class CLoginSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void SendChengeScene(int fromScenceid, int toScenceid, int flag) => NotYet.Built("CLoginSend.SendChengeScene");
}
