/*
 * Writes and reads a compact binary layout that carries no field names or types, so a reader must
 * ask for the same parts in the same order as they were written. `File` puts the kind number first
 * and lets a callback add the rest; the `DataReader` constructor consumes that number before
 * anything else. Every read then ends in `Take`, which moves `left` forward.
 */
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
        using var writer = new BinaryWriter(bytes, Encoding.UTF8);
        writer.Write(kind);
        write(writer);
        writer.Flush();
        return bytes.ToArray();
    }

    public static void Write(BinaryWriter to, Vector3 value)
    {
        // Three floats in this order match the memory layout of `Vector3`, which `Vector` reads
        // back in one piece.
        to.Write(value.X);
        to.Write(value.Y);
        to.Write(value.Z);
    }

    public static void Write<T>(BinaryWriter to, ReadOnlySpan<T> values) where T : unmanaged
    {
        // Counts elements, not bytes; `Array` multiplies by the element size again.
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
internal ref struct DataReader
{
    private ReadOnlySpan<byte> left;

    /// <param name="file">The whole file.</param>
    /// <param name="kind">The number with which such files begin; it changes with the format.</param>
    public DataReader(ReadOnlySpan<byte> file, uint kind)
    {
        left = file;
        if (file.Length < 4 || Value<uint>() != kind)
            throw new InvalidDataException("the file is of another kind or version");
    }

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
        // Multiplying as long keeps a huge count from wrapping: 0x40000000 elements of 4 bytes
        // would be 0 as an int. Passing this check also means that the product in `Array` fits an
        // int.
        var count = Int();
        if (count < 0 || (long)count * leastSize > left.Length)
            throw new InvalidDataException("the file is damaged");
        return count;
    }

    public string Text()
    {
        int length = 0, shift = 0;
        byte part;
        do
        {
            // Decodes the length prefix of `BinaryWriter` strings, seven bits per byte, lowest
            // first: 0xAC 0x02 gives 44 + (2 << 7) = 300 bytes.
            part = Value<byte>();
            length |= (part & 0x7F) << shift;
            shift += 7;
        }
        while ((part & 0x80) != 0 && shift < 28);
        return Encoding.UTF8.GetString(Take(length));
    }

    private ReadOnlySpan<byte> Take(int size)
    {
        if (size < 0 || size > left.Length)
            throw new InvalidDataException("the file is damaged");
        var taken = left[..size];
        left = left[size..];
        return taken;
    }
}
