using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Tells open panels which replies have arrived, and shows that the game waits while a reply is outstanding that the player
/// waits for.
/// </summary>
public sealed class MessageController : Singleton<MessageController>
{
    /// <summary>After so many seconds the player waits no longer for a reply.</summary>
    private const float PatienceSeconds = 15;

    private readonly OrderedDictionary<uint, List<UIPanelID>> dicData = [];
    private readonly List<uint> messageList = [];
    private readonly List<uint> requestList = [];
    private readonly Dictionary<int, TaskCompletionSource<CReadPacket>> requestCallback = [];
    private int RpcId;
    private bool isblock;
    private float lastRequestTime;
    private ReceiveMessage? _receiveMessage;

    public MessageController() => EventManager.Instance.AddListener<Evt_SendMessage>(OnSendEvent);

    public delegate void ReceiveMessage(uint messageID);

    /// <summary>What is called after a handler took a message.</summary>
    public ReceiveMessage MReceiveMessage => _receiveMessage ??= ReceiveMessageList;

    /// <summary>While true, messages are handled, but panels hear of them only afterwards.</summary>
    public bool Isblock
    {
        get => isblock;
        set
        {
            isblock = value;
            if (!value)
                Update();
        }
    }

    public void Send(uint messageID, JsonMap newpacket, C2SMessageType type) =>
        ClientSendDataMgr.GetSingle().GetMessageSend().SendAllMessage(messageID, newpacket, type);

    public void Send(uint messageID, C2SMessageType type) => Send(messageID, [], type);

    /// <summary>Sends a request and gives its reply. The call is cancelled when the connection ends or nothing answers.</summary>
    public Task<CReadPacket> RpcCall(uint messageID, JsonMap? newpacket = null)
    {
        var call = new TaskCompletionSource<CReadPacket>();
        requestCallback[++RpcId] = call;
        newpacket ??= [];
        newpacket["serial"] = RpcId;
        lastRequestTime = Time.RealSeconds;
        Send(messageID, newpacket, C2SMessageType.ActiveWait);
        if (!ClientNetMgr.GetSingle().IsConnect())
            GiveUpWaiting();
        return call.Task;
    }

    /// <summary>Sends a request whose reply has a handler. Where none will come any more, the player can go on.</summary>
    public async void Send(uint messageID, JsonMap newpacket, Action lost)
    {
        try
        {
            await RpcCall(messageID, newpacket);
        }
        catch (TaskCanceledException)
        {
            lost();
        }
    }

    public void OnRpcMessage(int rpcId, CReadPacket packet)
    {
        if (requestCallback.Remove(rpcId, out var call))
            call.SetResult(packet);
    }

    /// <summary>Remembers the reply that a request waits for. A request that found no connection gets none.</summary>
    public void OnSendEvent(Evt_SendMessage e)
    {
        if (e.SendType != C2SMessageType.ActiveWait || !MessageID.Map.TryGetValue(e.MessageId, out var reply)
            || !ClientNetMgr.GetSingle().IsConnect())
            return;
        if (!dicData.ContainsKey(reply) && CHandleMgr.GetSingle().GetHandle(reply) == null)
            return;
        requestList.Add(reply);
        lastRequestTime = Time.RealSeconds;
        ShowWaitPanel(true);
    }

    public void OnRecieveMessage(uint messageID)
    {
        if (requestList.Remove(messageID) && requestList.Count == 0)
            ShowWaitPanel(false);
    }

    /// <summary>Somebody waits for this message, whether or not it has a handler.</summary>
    public bool IsAwaited(uint messageID) => requestCallback.Count > 0 || requestList.Contains(messageID);

    /// <summary>Once a frame: nobody waits for ever.</summary>
    public void CheckPatience()
    {
        if ((requestList.Count > 0 || requestCallback.Count > 0) && Time.RealSeconds - lastRequestTime > PatienceSeconds)
            GiveUpWaiting();
    }

    /// <summary>No outstanding reply will come any more.</summary>
    public void GiveUpWaiting()
    {
        if (requestList.Count > 0)
            ShowWaitPanel(false);
        requestList.Clear();
        var calls = requestCallback.Values.ToArray();
        requestCallback.Clear();
        foreach (var call in calls)
            call.SetCanceled();
    }

    /// <summary>What is sent just now goes on beside what the player does: it takes no touches from them.</summary>
    internal static bool IsBeside { get; set; }

    public void ShowWaitPanel(bool show)
    {
        if (show && IsBeside)
            return;
        if (show)
            Control.ShowGUI(UIPanelID.UIWaitForResponse);
        else
            Control.Hide(UIPanelID.UIWaitForResponse);
    }

    /// <summary>The panel wants to hear of the message while it is open.</summary>
    public void RegistMessageID(uint messageID, UIPanelID uiKey)
    {
        if (!dicData.TryGetValue(messageID, out var panels))
            dicData.Add(messageID, panels = []);
        if (!panels.Contains(uiKey))
            panels.Add(uiKey);
    }

    public void RemoveKey(uint messageID, UIPanelID ID)
    {
        if (dicData.TryGetValue(messageID, out var panels) && panels.Remove(ID) && panels.Count == 0)
            dicData.Remove(messageID);
    }

    public void ReceiveMessageList(uint messageID)
    {
        messageList.Add(messageID);
        if (!isblock)
            Update();
    }

    /// <summary>Tells the panels of everything that has collected. One of them may hold the rest back again.</summary>
    public void Update()
    {
        while (messageList.Count > 0 && !isblock)
        {
            var messageID = messageList[0];
            messageList.RemoveAt(0);
            ReceiveHandle(messageID);
        }
    }

    public void ReceiveHandle(uint messageID)
    {
        if (!dicData.TryGetValue(messageID, out var panels))
            return;

        // Panels may come and go while they are told.
        foreach (var id in panels.ToArray())
        {
            var panel = Control.GetUI<GUIBase>(id);
            if (panel == null || !panel.HasBegun)
                continue;
            panel.ReceiveData(messageID);
            GameDebug.Log($"UI面板{id}消息{messageID}", DebugLevel.Message);
        }
    }

    /// <summary>Forgets which panels listen, and what they haven't heard yet.</summary>
    public void Clear()
    {
        dicData.Clear();
        messageList.Clear();
    }
}
