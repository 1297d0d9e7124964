using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The one connection to a game server. Everything happens inside the frame: what has arrived is cut, read and handed to its
/// handler there. Nothing of a closed connection reaches the next one.
/// </summary>
public sealed class ClientNetMgr
{
    private static readonly TimeSpan ConnectLimit = TimeSpan.FromSeconds(2);

    /// <summary>Two periods of the ping.</summary>
    private const float SilenceSeconds = 20;

    private static ClientNetMgr? m_Singleton;

    private readonly byte[] m_byteDataList = new byte[DataDefine.MAX_PACKET_SIZE];
    private ITransport? transport;
    private string _currentIp = "";
    private int _currentPort;

    /// <summary>A machine that slept, or had no time for the game, gets so many frames to bring what it held back.</summary>
    private const int FramesToAnswer = 90;

    /// <summary>When the first ping left that nothing has followed; none: below 0.</summary>
    private float unansweredSince = -1;
    private int unansweredFrame;

    /// <summary>Opens the connections; none if the address can't be reached. Runs without sockets put their own here.</summary>
    public Func<string, int, ITransport?> Open { get; set; } = static (ip, port) => TcpTransport.Connect(ip, port, ConnectLimit);

    private bool IsSilent => unansweredSince >= 0 && Time.RealSeconds - unansweredSince > SilenceSeconds
        && Time.Frame - unansweredFrame > FramesToAnswer;

    public static ClientNetMgr GetSingle() => m_Singleton ??= new ClientNetMgr();

    public bool IsConnect() => transport is { IsOpen: true };

    /// <summary>
    /// Connects in place of any connection there is. False: already connected to that address, or it can't be reached.
    /// </summary>
    public bool StartConnect(string strIp, int nPort)
    {
        if (strIp == _currentIp && nPort == _currentPort && IsConnect())
            return false;
        Close();
        _currentIp = strIp;
        _currentPort = nPort;
        unansweredSince = -1;
        transport = strIp.Length == 0 ? null : Open(strIp, nPort);
        return IsConnect();
    }

    /// <summary>Forgets the address, so that the next connect to it opens a new connection.</summary>
    public void ResetConnectValue()
    {
        _currentIp = "";
        _currentPort = 0;
    }

    public void Close()
    {
        transport?.Dispose();
        transport = null;
        CHandleMgr.GetSingle().Clear(0);
        CHandleMgr.GetSingle().m_CReadPacketQueue.Clear();
        ClientSendDataMgr.GetSingle().Clear();
        MessageController.Instance.GiveUpWaiting();
    }

    /// <summary>Once a frame: sends what waits, and handles everything that has arrived.</summary>
    public void Update()
    {
        Exchange();

        // Only now: after a long frame the reply may have been there already.
        MessageController.Instance.CheckPatience();
    }

    private void Exchange()
    {
        if (transport is not { } current)
            return;
        SendWaiting();
        var isReadable = true;
        while (isReadable && current == transport && current.Receive(m_byteDataList) is > 0 and var count)
        {
            unansweredSince = -1;
            isReadable = CHandleMgr.GetSingle().ReceiveByte(m_byteDataList, count);
            DisposeMessage();
        }

        // A handler may have connected elsewhere meanwhile.
        if (current != transport)
            return;
        var end = !isReadable ? "sent a frame of impossible length"
            : !current.IsOpen ? "has closed the connection"
            : IsSilent ? "doesn't answer any more"
            : null;
        if (end == null)
            return;
        Log.Info("The game server " + end);
        Close();
    }

    /// <summary>A ping has left: something must come back.</summary>
    internal void ExpectAnswer()
    {
        if (unansweredSince < 0)
            (unansweredSince, unansweredFrame) = (Time.RealSeconds, Time.Frame);
    }

    internal void SendWaiting()
    {
        if (transport != null)
            ClientSendDataMgr.GetSingle().SendDataFromList(transport);
    }

    /// <summary>Hands every queued message to whoever waits for it, in the order of arrival.</summary>
    public void DisposeMessage()
    {
        var queue = CHandleMgr.GetSingle().m_CReadPacketQueue;
        if (queue.Count > 0)
            Control.Hide(UIPanelID.UIWaitForSever);
        while (queue.TryDequeue(out var packet))
        {
            try
            {
                Dispatch(packet);
            }
            catch (Exception e)
            {
                // One message that can't be handled doesn't cost the player the next ones.
                Log.Exception(e);
            }
        }
    }

    private static void Dispatch(CReadPacket packet)
    {
        var id = packet.GetMessageID();
        if (DataDefine.isPrintDebugInfo == DebugLevel.Message)
            GameDebug.Log("接收" + id + packet.GetLogMessageID(), DebugLevel.Message);
        var replies = MessageController.Instance;
        replies.OnRecieveMessage(id);
        if (packet.data != null && packet.data.TryGetValue("serial", out var serial) && serial is int call)
            replies.OnRpcMessage(call, packet);
        if (CHandleMgr.GetSingle().GetHandle(id) is { } handle && handle(packet))
            replies.MReceiveMessage(id);
    }
}
