namespace Harbour.Game;

/// <summary>Asks the server about the ranking lists.</summary>
public sealed class CRankListSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <param name="type">The <see cref="RankingTabBtnType"/>.</param>
    public void SendRankList(int type) =>
        PackNormalKvpAndSend(MessageID.common_ranklist_req, new JsonMap { ["typeId"] = type }, C2SMessageType.Active);

    /// <summary>The player likes somebody on a list.</summary>
    public void SendAreaPraiseMsg(int rankType, long playerId) => PackNormalKvpAndSend(
        MessageID.common_rank_player_praise_req, new JsonMap { ["typeId"] = rankType, ["destId"] = playerId },
        C2SMessageType.Active);
}

public sealed partial class ClientSendDataMgr
{
    public CRankListSend GetRankListSend() => Of<CRankListSend>();
}
