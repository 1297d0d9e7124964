/*
 * Turns a map of values into a JSON frame and hands it to the sending manager.
 * PackNormalKvpAndSend adds the common fields, PacketDictAndSend serialises and records the
 * request, and SendPacket checks the connection and raises an Evt_SendMessage. The pool of these
 * events is static, so all senders share it.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Builds and sends the requests of one feature.</summary>
public abstract class CSendBase(ClientSendDataMgr mgr)
{
    private static Queue<Evt_SendMessage> evt_SendMessagesPool = [];

    protected readonly ClientSendDataMgr m_Parent = mgr;

    /// <summary>Sends a request without values of its own.</summary>
    public void NormalSend(uint msgId, C2SMessageType c2sType) => PackNormalKvpAndSend(msgId, [], c2sType);

    /// <summary>
    /// Adds what every request carries, and sends it. A request may name another player than the one logged in.
    /// </summary>
    public void PackNormalKvpAndSend(uint msgId, JsonMap dict, C2SMessageType c2sType)
    {
        // Changes the caller's map: msgid and account overwrite what is there, while TryAdd keeps
        // a playerId that the caller has set.
        dict["msgid"] = msgId;
        dict.TryAdd("playerId", playerData.GetInstance().selfData.playerId);
        dict["account"] = Oremond.serverMgr.GetInstance().GetMobile();
        PacketDictAndSend(msgId, dict, c2sType);
    }

    /// <summary>Sends the values as they are.</summary>
    public void PacketDictAndSend(uint msgID, JsonMap map, C2SMessageType c2sType)
    {
        // The closing 0 counts as body, so the text itself may take at most MAX_PACKET_SIZE - 9
        // bytes in UTF-8.
        var packet = new CWritePacket(msgID);
        if (!packet.WriteString(Jsontext.WriteData(map).Append('\0').ToString()))
            Log.Error($"Request {msgID} is too large to be sent");
        RecordRequest(msgID);
        SendPacket(packet, c2sType);
    }

    /// <summary>
    /// Without a connection nothing is sent, and OnRequestLost decides by the type whether the
    /// event is still raised. The event is therefore no proof that the packet left.
    /// </summary>
    public void SendPacket(CPacket packet, C2SMessageType type)
    {
        var id = packet.GetPacketID();
        if (ClientNetMgr.GetSingle().IsConnect())
        {
            if (type == C2SMessageType.ActiveWait)
                ShowServerWait();
            // Starts the silence clock unless it already runs; ClientNetMgr closes the connection
            // once more than 20 seconds and 90 frames pass with nothing received.
            if (type == C2SMessageType.Ping)
                ClientNetMgr.GetSingle().ExpectAnswer();
            m_Parent.SendPacket(packet);
            if (DataDefine.isPrintDebugInfo == DebugLevel.Message)
            {
                GameDebug.LogError($"Send msgid:{packet.GetLogPacketID()}||{id}  Sender: {GetType().Name} Time:{Time.RealSeconds}",
                    DebugLevel.Message);
            }
        }
        else if (!ReloadGame.Instance.OnRequestLost(type))
        {
            return;
        }

        var sent = GetMessageEvent(id, type);
        EventManager.Instance.Trigger(sent);
        // Returned only after Trigger, so a request sent from within it gets another object. A
        // listener that keeps the event sees it overwritten by a later request.
        evt_SendMessagesPool.Enqueue(sent);
    }

    public static Evt_SendMessage GetMessageEvent(uint msgId, C2SMessageType type)
    {
        var e = evt_SendMessagesPool.TryDequeue(out var spare) ? spare : new Evt_SendMessage();
        e.Reset(msgId, type);
        return e;
    }

    /// <summary>
    /// Shows nothing in the login and loading scenes, while IsBeside holds, or without a current
    /// screen.
    /// </summary>
    private static void ShowServerWait()
    {
        if (!MessageController.IsBeside && SceneManage.Instance.SceneID is not (EnumSceneID.UI_Login or EnumSceneID.UILoading))
            PlayerScreen.Current?.Wait();
    }

    /// <summary>Writes the request into the player's record file, where that is switched on.</summary>
    private static void RecordRequest(uint msgID)
    {
        if (!Global.IsRecord || Global.SelectedServer == null)
            return;
        var role = playerData.GetInstance().selfData;
        // Falls back to the id in digits when the message has no entry or no description.
        var description = Game.recordNodeDic.GetValueOrDefault(msgID)?.desc_req ?? msgID.ToString();
        Game.SaveFile($"Area = {Global.SelectedServer.name}\tPlayerName = {role.playeName}\t\tPlayerId = {role.playerId}\t"
            + $"PlayerLv = {role.level}\tMessageDes = {description}\ttime = {Time.UtcNow}\r\n");
    }
}

/// <summary>Sends requests that no feature's sender builds.</summary>
public sealed class CSendMessage(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void SendAllMessage(uint msgId, JsonMap dict, C2SMessageType c2sType) => PackNormalKvpAndSend(msgId, dict, c2sType);

    public void SendAllMessage(uint msgId, C2SMessageType c2sType) => NormalSend(msgId, c2sType);
}

public sealed partial class ClientSendDataMgr
{
    public CSendMessage GetMessageSend() => Of<CSendMessage>();
}
