namespace Harbour.Game;

/// <summary>Tells the server about the guide for newcomers.</summary>
public sealed class CGuideSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>The step that the player has reached; 99 ends the guide.</summary>
    public void SendGuidStep(int step)
    {
        var guide = playerData.GetInstance().guideData;
        PackNormalKvpAndSend(MessageID.s_player_guide_info_req,
            new JsonMap { ["sp"] = step, ["sd"] = guide.scripId, ["td"] = guide.typeId }, C2SMessageType.Active);
    }
}
