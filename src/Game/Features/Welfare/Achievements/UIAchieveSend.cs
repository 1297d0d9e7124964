namespace Harbour.Game;

/// <summary>Asks the server about achievements.</summary>
public sealed class UIAchieveSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <param name="types">A kind from 1 on; 0 for the overview.</param>
    public void SendGetUIAchieveList(C2SMessageType c2sType, int types) =>
        PackNormalKvpAndSend(MessageID.common_player_achievement_req, new JsonMap { ["typeId"] = types }, c2sType);
}

public sealed partial class ClientSendDataMgr
{
    public UIAchieveSend GetAchieveSend() => Of<UIAchieveSend>();
}
