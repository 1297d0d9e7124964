namespace Harbour.Game;

/// <summary>The send path hands a request to the connection. The object is used again after the call: copy what you need.</summary>
public sealed class Evt_SendMessage : EventArgs
{
    public C2SMessageType SendType;
    public uint MessageId;

    public void Reset(uint messageId, C2SMessageType sendType)
    {
        MessageId = messageId;
        SendType = sendType;
    }
}
