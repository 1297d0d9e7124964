using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Harbour.Game;

/// <summary>Bytes that grow while they are written.</summary>
public sealed class ByteBuffer
{
    private byte[] m_buffer;
    private int m_length;

    public ByteBuffer(int iniSize) => m_buffer = new byte[iniSize];

    public ByteBuffer(byte[] buffer)
    {
        m_buffer = [.. buffer];
        m_length = buffer.Length;
    }

    public byte[] buffer
    {
        get => m_buffer;
        set => m_buffer = value;
    }

    /// <summary>How many bytes are in use.</summary>
    public int length => m_length;

    public int capcity => m_buffer.Length;

    /// <summary>Makes room for more than <paramref name="size"/> bytes by doubling.</summary>
    public void ReAlloc(int size)
    {
        if (size < capcity)
            return;
        var room = Math.Max(capcity, 1);
        do
            room = checked(room * 2);
        while (room < size);
        Array.Resize(ref m_buffer, room);
    }

    public void ExpandTo(int size)
    {
        ReAlloc(size);
        m_length = Math.Max(m_length, size);
    }

    public void ReduceSize(int size) => m_length = Math.Min(m_length, size);

    public void SetLength(int size) => m_length = size;
}

/// <summary>A stream ended before what was to be read.</summary>
public sealed class ByteStreamException(string message, int width) : SystemException(message)
{
    /// <summary>The size that didn't fit.</summary>
    public int width { get; } = width;
}

/// <summary>An error in the use of a byte stream.</summary>
public sealed class ByteRunTimieException(string message) : SystemException(message);

/// <summary>Writes values one after the other, without marks: the reader must know their kinds.</summary>
public sealed class ByteOutStream(ByteBuffer buffer)
{
    private ByteBuffer m_buffer = buffer;
    private int m_offset;

    public int Offset => m_offset;

    public ByteBuffer GetBuffer() => m_buffer;

    public void Reset(ByteBuffer buffer) => (m_buffer, m_offset) = (buffer, 0);

    public void Seek(int offset) => m_offset = offset;

    public void Write(bool value) => Write(value ? (byte)1 : (byte)0);

    public void Write<T>(T value) where T : unmanaged, INumber<T> => MemoryMarshal.Write(Take(Unsafe.SizeOf<T>()), value);

    public void Write(string value)
    {
        Write(Encoding.UTF8.GetBytes(value));
        Write((byte)0);
    }

    public void Write(byte[] value) => Write(value, value.Length);

    public void Write(ByteBuffer value) => Write(value.buffer, value.length);

    /// <summary>Copies native memory.</summary>
    public void Write(IntPtr address, int count)
    {
        var bytes = new byte[count];
        Marshal.Copy(address, bytes, 0, count);
        Write(bytes);
    }

    private void Write(byte[] value, int count)
    {
        Write(count);
        value.AsSpan(0, count).CopyTo(Take(count));
    }

    private Span<byte> Take(int count)
    {
        m_buffer.ExpandTo(m_offset + count);
        m_offset += count;
        return m_buffer.buffer.AsSpan(m_offset - count, count);
    }
}

/// <summary>
/// Reads values in the order in which they were written. A read past the end fails with a <see cref="ByteStreamException"/> and
/// stays where it was.
/// </summary>
public sealed class ByteInStream(ByteBuffer buffer)
{
    private ByteBuffer m_buffer = buffer;
    private int m_offset;

    public int Offset => m_offset;

    public int ByteLeft => m_buffer.length - m_offset;

    public ByteBuffer GetBuffer() => m_buffer;

    public void Reset(ByteBuffer buffer) => (m_buffer, m_offset) = (buffer, 0);

    public void Rewind() => m_offset = 0;

    public void Skip(int size) => Take(size);

    public void Read(out bool value) => value = Take(1)[0] != 0;

    public void Read<T>(out T value) where T : unmanaged, INumber<T> => value = MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));

    public void Read(out string value) => value = Encoding.UTF8.GetString(TakeCounted(1)[..^1]);

    public void Read(out byte[] value) => value = TakeCounted(0).ToArray();

    public void Read(ByteBuffer value)
    {
        var bytes = TakeCounted(0);
        value.ReAlloc(bytes.Length);
        bytes.CopyTo(value.buffer);
        value.SetLength(bytes.Length);
    }

    /// <summary>Takes as many bytes as the count before them says, and those that close them.</summary>
    private ReadOnlySpan<byte> TakeCounted(int closing)
    {
        var start = m_offset;
        try
        {
            Read(out int count);
            return Take(checked(count + closing));
        }
        catch
        {
            m_offset = start;
            throw;
        }
    }

    private ReadOnlySpan<byte> Take(int size)
    {
        if (size < 0 || size > ByteLeft)
            throw new ByteStreamException("stream is out of range", size);
        m_offset += size;
        return m_buffer.buffer.AsSpan(m_offset - size, size);
    }
}
