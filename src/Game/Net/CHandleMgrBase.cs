using System.Buffers.Binary;

namespace Harbour.Game;

/// <summary>Cuts what arrives into frames and knows which handler takes which message.</summary>
public class CHandleMgrBase
{
    public readonly Queue<CReadPacket> m_CReadPacketQueue = [];
    private readonly Dictionary<uint, Handle> m_HandleDiction = [];
    protected internal readonly List<CHandleBase> m_HandleList = [];
    private readonly byte[] m_byteDataList = new byte[DataDefine.MAX_PACKET_SIZE];

    /// <summary>How many bytes of an unfinished frame wait at the start of the buffer.</summary>
    private int m_nbyteDataLength;

    /// <summary>Takes one message. False: the server refused, or no panel needs to hear of it.</summary>
    public delegate bool Handle(CReadPacket packet);

    /// <summary>Maps the message to the handler; an earlier one is replaced.</summary>
    public void RegistHandle(uint id, Handle handle) => m_HandleDiction[id] = handle;

    public Handle? GetHandle(uint id) => m_HandleDiction.GetValueOrDefault(id);

    public void AddHandleBase(CHandleBase handler) => m_HandleList.Add(handler);

    /// <summary>Lets every handler name its messages. Handlers may be added meanwhile.</summary>
    public void RegistAllHandle()
    {
        for (var i = 0; i < m_HandleList.Count; i++)
            m_HandleList[i].RegistAllHandle();
    }

    /// <summary>Forgets an unfinished frame, or keeps only its first bytes.</summary>
    public void Clear(int pos) => m_nbyteDataLength = pos;

    /// <summary>
    /// Queues every frame that is complete now. False: a length was impossible, so nothing that follows can be read.
    /// </summary>
    public bool ReceiveByte(byte[]? bytes, int count)
    {
        var rest = bytes.AsSpan(0, bytes == null ? 0 : count);
        while (!rest.IsEmpty)
        {
            // The buffer holds the largest frame, so a full one always gives a frame and room for more.
            var part = rest[..Math.Min(rest.Length, m_byteDataList.Length - m_nbyteDataLength)];
            part.CopyTo(m_byteDataList.AsSpan(m_nbyteDataLength));
            m_nbyteDataLength += part.Length;
            rest = rest[part.Length..];
            if (!CutFrames())
            {
                Clear(0);
                return false;
            }
        }

        return true;
    }

    private bool CutFrames()
    {
        var start = 0;
        while (m_nbyteDataLength - start >= CPacket.HeaderSize)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(m_byteDataList.AsSpan(start));
            if (length is < CPacket.HeaderSize or > DataDefine.MAX_PACKET_SIZE)
                return false;
            if (length > m_nbyteDataLength - start)
                break;
            Keep(new CReadPacket(m_byteDataList, start, length));
            start += length;
        }

        m_nbyteDataLength -= start;
        m_byteDataList.AsSpan(start, m_nbyteDataLength).CopyTo(m_byteDataList);
        return true;
    }

    private void Keep(CReadPacket packet)
    {
        if (GetHandle(packet.GetPacketID()) != null || MessageController.Instance.IsAwaited(packet.GetPacketID()))
        {
            packet.ReadData();
            m_CReadPacketQueue.Enqueue(packet);
        }
        else if (DataDefine.isPrintDebugInfo == DebugLevel.jsonData)
        {
            GameDebug.LogError("客户端未使用消息需检查是否有用" + packet.GetPacketID() + packet.GetLogMessageID(), DebugLevel.jsonData);
        }
    }
}
