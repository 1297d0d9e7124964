/*
 * Plays made-up clips through the engine into a wave file and compares its samples with the tone
 * that went in. The constructor starts a host that writes to a temporary folder and makes this
 * object the source of resources, so that loading a clip ends in Find. A test plays, lets the host
 * run, and then calls Heard, which closes the host; nothing can be played after that.
 */
using System.Buffers.Binary;
using Harbour.Engine;

namespace Harbour.Pack.Tests;

/// <summary>What the pack writes, as the game plays it.</summary>
[Collection("What Resources reads from")]
public sealed class HeardTests : IResourceSource, IDisposable
{
    private const int Rate = 44100;

    private readonly string folder = Directory.CreateTempSubdirectory("heard").FullName;
    private readonly Host host;
    private readonly SoundSource source;

    public HeardTests()
    {
        host = new Host(null, new SoundRoom(Path.Combine(folder, "heard.wav")));
        // The source is set for the whole process, which is why the class stands in a collection:
        // xunit runs the tests of one collection one after another.
        Resources.Use(this);
        source = new SceneObject("Bell").AddComponent<SoundSource>();
    }

    public void Dispose()
    {
        host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A low tone that goes round without a seam every tenth of a second.</summary>
    public Func<byte[]>? Find(string key) => () =>
    {
        // 4410 samples hold 11 full waves of 110 Hz, so the end meets the beginning. The long one
        // lasts 2 s, more than the test runs.
        var sound = new StereoSound(Rate / 10 * (key == "long" ? 20 : 1));
        for (var i = 0; i < sound.Length; i++)
            (sound.Left[i], sound.Right[i]) = (0.8f * Wave(i), 0.4f * Wave(i));
        return Qoa.Write(sound, mono: false);
    };

    [Fact]
    public void A_clip_is_heard_as_it_was_made_and_loops_without_a_gap()
    {
        (source.Clip, source.Loops) = (Resources.Load<SoundClip>("short"), true);
        source.Play();
        host.Run(1);
        var heard = Heard();
        Assert.Equal(2 * Rate, heard.Length);
        // Wave(0) is 0, so the first sample that sounds belongs to moment 1; halving turns the
        // index into a moment and 1 is taken off.
        var begin = Array.FindIndex(heard, static sample => sample != 0) / 2 - 1;
        // The output may be quieter than the clip by some factor, which is measured at the peak.
        var share = heard.Max() / 0.8f;
        for (var i = 0; i < Rate * 9 / 10; i++)
        {
            Assert.Equal(share * 0.8f * Wave(i), heard[2 * (begin + i)], 0.03f);
            Assert.Equal(share * 0.4f * Wave(i), heard[2 * (begin + i) + 1], 0.03f);
        }
    }

    [Fact]
    public void Neither_a_crowd_nor_a_sudden_end_cracks()
    {
        var clip = Resources.Load<SoundClip>("long");
        for (var i = 0; i < 12; i++)
            source.PlayOnce(clip);
        // 0.505 s are 55.55 waves, so the source is switched off in the middle of a swing and not
        // at a zero.
        host.Run(0.505f);
        source.Object.Active = false;
        host.Run(0.5f);
        var heard = Heard();
        Assert.InRange(heard.Max(MathF.Abs), 0.85f, 0.95f);
        Assert.InRange(heard[^2000..].Max(MathF.Abs), 0, 0.001f);

        // The tone itself bends by 0.0003 from one moment to the next.
        for (var i = Rate / 5; i + 4 < heard.Length; i += 2)
            Assert.InRange(MathF.Abs(heard[i] - 2 * heard[i + 2] + heard[i + 4]), 0, 0.01f);
    }

    private static float Wave(int moment) => MathF.Sin(moment * 2 * MathF.PI * 110 / Rate);

    private float[] Heard()
    {
        // The host is closed before its file is read; Dispose closes it once more.
        host.Dispose();
        var samples = File.ReadAllBytes(Path.Combine(folder, "heard.wav")).AsSpan(44);
        var heard = new float[samples.Length / 2];
        for (var i = 0; i < heard.Length; i++)
            heard[i] = BinaryPrimitives.ReadInt16LittleEndian(samples[(2 * i)..]) / 32767f;
        return heard;
    }
}
