using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Harbour.Game;

/// <summary>
/// One frame of the game protocol: its whole length and its message id, four bytes each with the highest first, then the text
/// of a JSON object in UTF-8, closed by a 0.
/// </summary>
public class CPacket(uint id = 0, int length = 0)
{
    public const int HeaderSize = 8;

    protected uint m_nPacketID = id;
    protected int m_nPacketLen = length;
    protected MemoryStream? stream;

    public uint GetPacketID() => m_nPacketID;

    public int GetPacketLen() => m_nPacketLen;

    /// <summary>A copy of all bytes of the frame.</summary>
    public byte[] GetPacketByte() => stream?.ToArray() ?? [];

    /// <summary>The id as it stands in log lines.</summary>
    public string GetLogPacketID() => "|0x" + m_nPacketID.ToString("x");
}

/// <summary>A frame on its way to the server. A write that doesn't fit is refused and writes nothing.</summary>
public sealed class CWritePacket : CPacket
{
    public CWritePacket(uint mID) : base(mID) => stream = new MemoryStream();

    /// <summary>Writes the header and the text as the whole body.</summary>
    public bool WriteString(string? strValue)
    {
        if (string.IsNullOrEmpty(strValue))
            return false;
        var body = Encoding.UTF8.GetBytes(strValue);
        return WriteBlob(body, body.Length);
    }

    /// <summary>Writes the header and the first bytes of the list as the whole body.</summary>
    public bool WriteBlob(byte[]? bBlobList, int nBlobLength)
    {
        if (bBlobList == null || nBlobLength <= 0 || nBlobLength > DataDefine.MAX_PACKET_SIZE - HeaderSize)
            return false;
        Span<byte> header = stackalloc byte[HeaderSize];
        BinaryPrimitives.WriteInt32BigEndian(header, nBlobLength + HeaderSize);
        BinaryPrimitives.WriteUInt32BigEndian(header[4..], m_nPacketID);
        stream!.Write(header);
        stream.Write(bBlobList, 0, nBlobLength);
        m_nPacketLen += nBlobLength + HeaderSize;
        return true;
    }

    public bool WriteInt(int value) => Append(value);

    public bool WriteShort(short value) => Append(value);

    /// <summary>Corrects the counted length; writes nothing.</summary>
    public void ChangeLength(int delta) => m_nPacketLen += delta;

    private bool Append<T>(T value) where T : IBinaryInteger<T>
    {
        var size = value.GetByteCount();
        if (m_nPacketLen + size > DataDefine.MAX_PACKET_SIZE)
            return false;
        Span<byte> bytes = stackalloc byte[size];
        value.WriteBigEndian(bytes);
        stream!.Write(bytes);
        m_nPacketLen += size;
        return true;
    }
}
