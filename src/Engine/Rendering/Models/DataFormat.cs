/*
 * Packs data into a byte array: four plain bytes that tell the kind, then everything else
 * compressed with Brotli. File hands a writer to its caller, whose calls to the Write methods fix
 * the order of the fields. Open checks the kind and unpacks the rest, over which a DataReader then
 * goes from front to back. Nothing in the data names a field or its type, so reads must follow the
 * order and types of the writes exactly.
 */
using System.IO.Compression;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Harbour.Engine;

/// <summary>Writes the parts from which model and place files are made.</summary>
internal static class DataFormat
{
    public static byte[] File(uint kind, Action<BinaryWriter> write)
    {
        using var bytes = new MemoryStream();
        bytes.Write(BitConverter.GetBytes(kind));
        // Both must be closed before the bytes are taken, or the end of the compressed data would
        // be missing.
        using (var small = new BrotliStream(bytes, CompressionLevel.Optimal, leaveOpen: true))
        using (var writer = new BinaryWriter(small, Encoding.UTF8))
            write(writer);
        return bytes.ToArray();
    }

    /// <summary>What a file holds behind its head.</summary>
    /// <param name="file">The whole file.</param>
    /// <param name="kind">The number with which such files begin; it changes with the format.</param>
    public static byte[] Open(byte[] file, uint kind)
    {
        if (file.Length < 4 || BitConverter.ToUInt32(file) != kind)
            throw new InvalidDataException("the file is of another kind or version");
        using var small = new BrotliStream(new MemoryStream(file, 4, file.Length - 4), CompressionMode.Decompress);
        // Three times the packed size is only a first guess; the stream grows if more comes out.
        using var bytes = new MemoryStream(file.Length * 3);
        small.CopyTo(bytes);
        return bytes.ToArray();
    }

    public static void Write(BinaryWriter to, Vector3 value)
    {
        to.Write(value.X);
        to.Write(value.Y);
        to.Write(value.Z);
    }

    /// <summary>
    /// Writes the number of elements, not of bytes, then their raw memory: changing the fields of T
    /// changes the format.
    /// </summary>
    public static void Write<T>(BinaryWriter to, ReadOnlySpan<T> values) where T : unmanaged
    {
        to.Write(values.Length);
        to.Write(MemoryMarshal.AsBytes(values));
    }

    public static void Write<T>(BinaryWriter to, IReadOnlyCollection<T> values, Action<T> write)
    {
        to.Write(values.Count);
        foreach (var value in values)
            write(value);
    }
}

/// <summary>Reads what <see cref="DataFormat"/> wrote. A damaged file is refused and never read past its end.</summary>
internal ref struct DataReader(ReadOnlySpan<byte> bytes)
{
    /// <summary>
    /// What is still unread. Only Take moves it on, and a copy of the reader goes on by itself from
    /// there.
    /// </summary>
    private ReadOnlySpan<byte> left = bytes;

    public int Int() => Value<int>();

    public float Float() => Value<float>();

    public bool Bool() => Value<byte>() != 0;

    public Vector3 Vector() => Value<Vector3>();

    public T Value<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));

    public T[] Array<T>() where T : unmanaged
    {
        var count = Count(Unsafe.SizeOf<T>());
        return MemoryMarshal.Cast<byte, T>(Take(count * Unsafe.SizeOf<T>())).ToArray();
    }

    /// <summary>How many parts follow.</summary>
    public int Count(int leastSize = 1)
    {
        // Multiplied as long, so that a huge count can't overflow and pass; Array relies on this
        // for its own product.
        var count = Int();
        if (count < 0 || (long)count * leastSize > left.Length)
            throw new InvalidDataException("the file is damaged");
        return count;
    }

    public string Text()
    {
        // The length comes in groups of seven bits, lowest first, and a set high bit means another
        // follows: 0xAC, 0x02 gives 44 + 2 * 128 = 300 bytes.
        int length = 0, shift = 0;
        byte part;
        do
        {
            part = Value<byte>();
            length |= (part & 0x7F) << shift;
            shift += 7;
        }
        while ((part & 0x80) != 0 && shift < 28);
        return Encoding.UTF8.GetString(Take(length));
    }

    public ReadOnlySpan<byte> Bytes(int count) => Take(count);

    private ReadOnlySpan<byte> Take(int size)
    {
        if (size < 0 || size > left.Length)
            throw new InvalidDataException("the file is damaged");
        var taken = left[..size];
        left = left[size..];
        return taken;
    }
}
