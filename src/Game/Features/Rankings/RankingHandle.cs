namespace Harbour.Game;

/// <summary>Takes the server's messages about the ranking lists.</summary>
public sealed class RankingHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_ranklist_ret, OnCommon_ranklist_retHandle);
        RegistHandle(MessageID.common_rank_player_praise_ret, OnCommon_rank_player_praise_retHandle);
    }

    private static bool OnCommon_ranklist_retHandle(CReadPacket packet)
    {
        var panel = UIRankingPanelCtrl.Instance;
        if (panel != null)
            panel.praiseCount = packet.GetInt("praiseCount");
        if (!Succeeded(packet))
            return false;
        var type = packet.GetInt("typeId");
        var rows = (packet.data?.GetValueOrDefault("rInfo") as Array ?? Array.Empty<JsonMap>()).Cast<object?>()
            .Select(row => UIRankingInfo.Read(row as JsonMap, type)).ToList();
        var own = packet.data?.GetValueOrDefault("myRank") is JsonMap map ? UIRankingInfo.ReadOwn(map, type) : null;
        if (own is { achievementLevel: not 0 })
            UIAchieveData.jindu_level = own.achievementLevel;

        // The player may have gone on to another list meanwhile.
        if (panel == null || type != (int)panel.currType)
            return true;
        panel.ChangeItemValue(rows);
        panel.ShowSelfInfo(own);
        return true;
    }

    /// <summary>A like that the server refused is taken back: the list shows how things stand.</summary>
    private static bool OnCommon_rank_player_praise_retHandle(CReadPacket packet)
    {
        if (Succeeded(packet))
            return true;
        if (UIRankingPanelCtrl.Instance is { } panel)
            ClientSendDataMgr.GetSingle().GetRankListSend().SendRankList((int)panel.currType);
        return false;
    }
}
