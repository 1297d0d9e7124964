namespace Harbour.Game;

/// <summary>Tells the server about the guide through the town.</summary>
public sealed class CGuideSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>The step that ends a guide.</summary>
    public const int End = 99;

    private const int ScriptWord = 830, TypeWord = 831;

    /// <summary>The present step is done; <see cref="End"/> ends the guide.</summary>
    public void SendGuidStep(int step)
    {
        var (guide, words) = (playerData.GetInstance().guideData, playerData.GetInstance().infodata);
        if (guide.scripId == 0)
        {
            guide.scripId = GuideManager.GetBitValue(words[ScriptWord], 0, 16);
            guide.typeId = GuideManager.GetBitValue(words[TypeWord], 0, 16);
            guide.stepId = GuideManager.GetBitValue(words[TypeWord], 17, 16);
        }

        if (step == End)
            guide.stepId = End;
        PackNormalKvpAndSend(MessageID.s_player_guide_info_req,
            new JsonMap { ["sp"] = guide.stepId, ["sd"] = guide.scripId, ["td"] = guide.typeId }, C2SMessageType.Active);
        if (step == End)
            (guide.scripId, guide.typeId, guide.stepId) = (0, 0, 0);
    }

    /// <summary>Asks for the first step of the guide that has just begun.</summary>
    public void SendGuidAskEvent() => PackNormalKvpAndSend(MessageID.guide_ask_for_event_req,
        playerData.GetInstance().guideData.uId is not 0 and var key ? new JsonMap { ["arg1"] = key } : [], C2SMessageType.Active);
}

public sealed partial class ClientSendDataMgr
{
    public CGuideSend GetGuideSend() => Of<CGuideSend>();
}
