namespace Harbour.Game;

/// <summary>Asks the server about the mail box.</summary>
public sealed class CMailSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Asks for the letters below those that are here; for the newest when there are none.</summary>
    public void SendGetMailList(C2SMessageType c2sType) =>
        SendAbout(MessageID.common_player_mail_list_req, playerData.GetInstance().mailData.NextReqMailId, c2sType);

    /// <summary>Asks for the newest letters, whatever is here already.</summary>
    public void SendGetNewestMails(C2SMessageType c2sType) => SendAbout(MessageID.common_player_mail_list_req, 0, c2sType);

    public void SendGetSingleMailInfo(long mailID, C2SMessageType c2sType) =>
        SendAbout(MessageID.common_read_mail_req, mailID, c2sType);

    public void SendGetSingleMailGoods(long mailID, C2SMessageType c2sType) =>
        SendAbout(MessageID.common_distill_mail_item_req, mailID, c2sType);

    public void SendDeleteSingleMail(long mailID, C2SMessageType c2sType) =>
        SendAbout(MessageID.common_delete_mail_req, mailID, c2sType);

    public void SendGetNewMailCount(C2SMessageType c2sType) => NormalSend(MessageID.common_new_mail_count_req, c2sType);

    /// <param name="type">1 takes out what is inside, 2 deletes.</param>
    public void SendBatchChangeMailState(long[] idList, int type, C2SMessageType c2sType) =>
        PackNormalKvpAndSend(MessageID.common_change_mail_newf_req, new JsonMap { ["arg1"] = idList, ["type"] = type }, c2sType);

    private void SendAbout(uint message, long mail, C2SMessageType type) =>
        PackNormalKvpAndSend(message, new JsonMap { ["arg1"] = mail }, type);
}

public sealed partial class ClientSendDataMgr
{
    public CMailSend GetMailSend() => Of<CMailSend>();
}
