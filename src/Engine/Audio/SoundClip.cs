using System.Buffers.Binary;

namespace Harbour.Engine;

/// <summary>A sound or a piece of music, shared by all that play it.</summary>
public sealed class SoundClip : Asset
{
    private const int HeaderLength = 12;

    /// <summary>Longer clips are streamed. Endless ones must be this long: only a stream begins again without a gap.</summary>
    private const float LongSeconds = 3.95f;

    private SoundClip(float seconds) => Seconds = seconds;

    public float Seconds { get; }

    /// <summary>The packed sound; empty when it is streamed.</summary>
    internal byte[] Data { get; private init; } = [];

    /// <summary>The file from which the sound is streamed.</summary>
    internal string? File { get; private init; }

    internal static SoundClip Read(byte[] data, string path) => new(SecondsOf(data)) { Data = data };

    /// <summary>A long clip that stays in its file, of which only the beginning is read; null for a short one.</summary>
    internal static SoundClip? Stream(string file)
    {
        Span<byte> head = stackalloc byte[HeaderLength];
        using var stream = System.IO.File.OpenRead(file);
        var seconds = SecondsOf(head[..stream.ReadAtLeast(head, HeaderLength, throwOnEndOfStream: false)]);
        return seconds > LongSeconds ? new SoundClip(seconds) { File = file } : null;
    }

    /// <summary>The length stands at the beginning: all samples, then channels and samples a second.</summary>
    private static float SecondsOf(ReadOnlySpan<byte> data)
    {
        if (data.Length < HeaderLength || !data.StartsWith("qoaf"u8))
            throw new InvalidDataException("this is no sound");
        var samples = BinaryPrimitives.ReadUInt32BigEndian(data[4..]);
        var rate = BinaryPrimitives.ReadUInt32BigEndian(data[8..]) & 0xFFFFFF;
        return samples / (float)Math.Max(1, rate);
    }
}
