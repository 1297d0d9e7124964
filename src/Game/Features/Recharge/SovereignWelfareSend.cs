namespace Harbour.Game;

/// <summary>Asks the server about the sovereign's welfare.</summary>
public sealed class SovereignWelfareSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void SendGetState(GetStateTypte type) => CityWays.TellNotOpen("SovereignWelfareSend.SendGetState");
}

/// <summary>What to ask about.</summary>
public enum GetStateTypte { SovereignWelfareState = 11 }
