/*
 * Each call to Frame takes one frame of sound from the mixer and appends it as 16-bit stereo, so
 * the file's length follows the frames and not the clock. The constructor leaves room for the
 * header, which Dispose fills in once the length is known. Until then the file has no valid header
 * for the new sound.
 */
using System.Buffers.Binary;
using System.Globalization;

namespace Harbour.Engine;

/// <summary>
/// Writes what a player would hear into a WAV file, in the game's time, and beside it, in a text file of the same name, when each
/// clip begins and how loud. A further visit is added at the end.
/// </summary>
internal sealed class SoundRecorder : IDisposable
{
    private const int HeaderLength = 44, SampleLength = 2;

    private readonly Mixer mixer;
    private readonly FileStream file;
    private readonly StreamWriter clips;
    /// <summary>
    /// Voices already written down; a looping one is thus listed once.
    /// </summary>
    private readonly HashSet<Voice> known = [];
    private readonly float[] stereo = new float[2 * Mixer.Rate * Time.FrameTicks / Time.TicksPerSecond];
    private readonly byte[] samples = new byte[2 * SampleLength * Mixer.Rate * Time.FrameTicks / Time.TicksPerSecond];

    public SoundRecorder(Mixer mixer, string path)
    {
        this.mixer = mixer;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        file = File.Open(path, FileMode.OpenOrCreate);
        // A new file starts at 44, past the header; an older one continues at its end.
        file.Position = Math.Max(HeaderLength, file.Length);
        // Moving the position doesn't lengthen the file, so a new one still counts 0 here and its
        // text starts afresh.
        clips = new StreamWriter(Path.ChangeExtension(path, ".txt"), append: file.Length > 0);
    }

    private double Seconds => (file.Position - HeaderLength) / (double)(2 * SampleLength * Mixer.Rate);

    public void Frame(List<Voice> voices)
    {
        // Drops voices that are gone, or the set would keep them all.
        known.IntersectWith(voices);
        foreach (var voice in voices)
        {
            // Runs before the samples are written, so Seconds is still this frame's beginning.
            if (known.Add(voice))
                clips.WriteLine(string.Create(CultureInfo.InvariantCulture,
                    $"{Seconds:0.00}\t{voice.Volume:0.00}\t{voice.Clip.Name}"));
        }

        mixer.Read(stereo);
        // Full scale 1 becomes 32767, and 0.5 becomes 16383.
        for (var i = 0; i < stereo.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(samples.AsSpan(SampleLength * i), (short)(stereo[i] * short.MaxValue));
        file.Write(samples);
    }

    public void Dispose()
    {
        var length = (int)(file.Length - HeaderLength);
        file.Position = 0;
        using (var header = new BinaryWriter(file))
        {
            header.Write("RIFF"u8);
            // Counts what follows the first 8 bytes: 36 of header plus the samples.
            header.Write(length + HeaderLength - 8);
            header.Write("WAVEfmt "u8);
            header.Write(16);
            header.Write((short)1);
            header.Write((short)2);
            header.Write(Mixer.Rate);
            header.Write(Mixer.Rate * 2 * SampleLength);
            header.Write((short)(2 * SampleLength));
            header.Write((short)(8 * SampleLength));
            header.Write("data"u8);
            header.Write(length);
        }

        clips.WriteLine(string.Create(CultureInfo.InvariantCulture, $"Loudest moment before the limiter: {mixer.Loudest:0.00}"));
        clips.Dispose();
    }
}
