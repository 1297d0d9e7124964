using System.Buffers.Binary;

namespace Harbour.Engine;

/// <summary>A sound or a piece of music, shared by all that play it.</summary>
public sealed class SoundClip : Asset
{
    /// <summary>Ending of a sound's file in the pack.</summary>
    internal const string Format = ".qoa";

    private const int HeaderLength = 12;

    /// <summary>Longer clips are streamed.</summary>
    private const float LongSeconds = 10;

    private SoundClip(float seconds) => Seconds = seconds;

    public float Seconds { get; }

    /// <summary>The packed sound; empty when it is streamed.</summary>
    internal byte[] Data { get; private init; } = [];

    /// <summary>The file from which the sound is streamed.</summary>
    internal string? File { get; private init; }

    /// <summary>The length stands at the beginning: all samples, then channels and samples a second.</summary>
    internal static SoundClip Read(byte[] data, string path)
    {
        if (data.Length < HeaderLength || !data.AsSpan(0, 4).SequenceEqual("qoaf"u8))
            throw new InvalidDataException("this is no sound");
        var samples = BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(4));
        var rate = BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(8)) & 0xFFFFFF;
        var seconds = samples / (float)Math.Max(1, rate);
        return seconds > LongSeconds && Resources.FileOf(path) is { } file
            ? new SoundClip(seconds) { File = file }
            : new SoundClip(seconds) { Data = data };
    }
}
