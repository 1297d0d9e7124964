using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A frame that waits to be sent.</summary>
public sealed class CSendData(ReadOnlySpan<byte> bytes, uint messageId)
{
    public readonly byte[] m_bDataList = bytes.ToArray();
    public readonly uint m_nMessageID = messageId;

    /// <summary>How many of the bytes have left.</summary>
    public int Sent;
}

/// <summary>
/// Holds the sender of each feature, which its own file adds here, and the frames that wait until the connection takes them.
/// </summary>
public sealed partial class ClientSendDataMgr
{
    private static ClientSendDataMgr? m_Singleton;

    private readonly Dictionary<Type, CSendBase> senders = [];
    private readonly Queue<CSendData> m_SendDataList = [];

    private ClientSendDataMgr()
    {
    }

    public static ClientSendDataMgr GetSingle() => m_Singleton ??= new ClientSendDataMgr();

    public void SendPacket(CPacket? packet)
    {
        if (packet != null)
            SendData(packet.GetPacketByte(), packet.GetPacketLen(), packet.GetPacketID());
    }

    /// <summary>Frames leave in the order in which they come, at once if the connection takes them.</summary>
    public void SendData(byte[]? bDataList, int nLength, uint nMessageID)
    {
        if (bDataList == null || nLength <= 0)
            return;
        m_SendDataList.Enqueue(new CSendData(bDataList.AsSpan(0, nLength), nMessageID));
        ClientNetMgr.GetSingle().SendWaiting();
    }

    /// <summary>Hands over as much as the connection takes now.</summary>
    public void SendDataFromList(ITransport transport)
    {
        while (m_SendDataList.TryPeek(out var next))
        {
            next.Sent += transport.Send(next.m_bDataList.AsSpan(next.Sent));
            if (next.Sent < next.m_bDataList.Length)
                return;
            m_SendDataList.Dequeue();
        }
    }

    /// <summary>Forgets what hasn't left: it was meant for a connection that is gone.</summary>
    public void Clear() => m_SendDataList.Clear();

    /// <summary>Makes a sender when it is first asked for.</summary>
    private T Of<T>() where T : CSendBase
    {
        if (!senders.TryGetValue(typeof(T), out var sender))
            senders[typeof(T)] = sender = (CSendBase)Activator.CreateInstance(typeof(T), this)!;
        return (T)sender;
    }
}
