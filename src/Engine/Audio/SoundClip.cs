using System.Buffers.Binary;

namespace Harbour.Engine;

/// <summary>A sound or a piece of music, shared by all that play it.</summary>
public sealed class SoundClip : Asset
{
    /// <summary>Ending of a sound's file in the pack.</summary>
    internal const string Format = ".qoa";

    private const int HeaderLength = 12;

    private SoundClip(byte[] data, float seconds)
    {
        Data = data;
        Seconds = seconds;
    }

    public float Seconds { get; }

    /// <summary>The file as it is: the device makes it audible.</summary>
    internal byte[] Data { get; }

    /// <summary>The length stands at the beginning: all samples, then channels and samples a second.</summary>
    internal static SoundClip Read(byte[] data, string path)
    {
        if (data.Length < HeaderLength || !data.AsSpan(0, 4).SequenceEqual("qoaf"u8))
            throw new InvalidDataException("this is no sound");
        var samples = BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(4));
        var rate = BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(8)) & 0xFFFFFF;
        return new SoundClip(data, samples / (float)Math.Max(1, rate));
    }
}
