namespace Harbour.Game;

/// <summary>Asks the server about the guild.</summary>
public sealed class CSocietySend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>
    /// For most of what is asked about the player's own guild: its number, and what else belongs to the request.
    /// </summary>
    public static void Ask(uint request, JsonMap? more = null, C2SMessageType kind = C2SMessageType.ActiveWait)
    {
        var values = new JsonMap { ["arg1"] = SocietyManager.Single().mySocityID };
        foreach (var (key, value) in more ?? [])
            values[key] = value;
        MessageController.Instance.Send(request, values, kind);
    }

    public void SendExitSociety(C2SMessageType type) => PackNormalKvpAndSend(MessageID.union_exits_someone_req, [], type);
}

public sealed partial class ClientSendDataMgr
{
    public CSocietySend GetSocietySend() => Of<CSocietySend>();
}
