/*
 * Checks which voices sound, how loud and from which side, without real sound files. The class is
 * itself the source of resources: the constructor registers it, and Find makes up a file header
 * whose length is read from the clip's name. Tests start clips on one source, let the host run and
 * compare what Heard reports from Sounds.Playing.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class SoundTests : IResourceSource, IDisposable
{
    private readonly Host host;
    private readonly SceneObject at;
    private readonly SoundSource source;

    public SoundTests()
    {
        host = new Host(null, new SoundRoom());
        Resources.Use(this);
        at = new SceneObject("Bell");
        source = at.AddComponent<SoundSource>();
    }

    public void Dispose() => host.Dispose();

    /// <summary>The name tells the length in seconds: "song-30".</summary>
    public Func<byte[]>? Find(string key)
    {
        // A name without a hyphen has no file, which is how "missing" gives a null clip. What
        // follows the first hyphen must be a whole number, or the parsing throws.
        if (!key.Contains('-'))
            return null;
        var data = new byte[12];
        "qoaf"u8.CopyTo(data);
        // The header of a QOA file counts samples per channel: "song-3" gives 3 * 44100 = 132300.
        // No sound data follows.
        BinaryPrimitives.WriteUInt32BigEndian(data.AsSpan(4), 44100u * uint.Parse(key[(key.IndexOf('-') + 1)..]));
        // The top byte holds the two channels, the lower three the rate.
        BinaryPrimitives.WriteUInt32BigEndian(data.AsSpan(8), 44100 | 2u << 24);
        return () => data;
    }

    [Fact]
    public void Music_goes_on_muted_and_fades_into_the_next()
    {
        (source.FadeSeconds, source.Loops, source.Mute) = (0.5f, true, true);
        Play("song-3");
        // Longer than the clip's three seconds, so it has looped, and muted it is still a voice
        // with volume 0.
        host.Run(4);
        Assert.Equal(("song-3", 0f), Assert.Single(Heard()));
        source.Mute = false;
        source.Volume = 0.6f;
        host.Frame();
        Assert.Equal(("song-3", 0.6f), Assert.Single(Heard()));

        Play("march-30");
        host.Run(0.25f);
        Assert.Equal(["song-3", "march-30"], Heard().Select(h => h.Name));
        // Halfway through the fade of 0.5 seconds each has about half of 0.6.
        Assert.All(Heard(), h => Assert.InRange(h.Volume, 0.2f, 0.4f));
        host.Run(0.4f);
        Assert.Equal(("march-30", 0.6f), Assert.Single(Heard()));
        source.Stop();
        // The source counts as stopped at once, while its voice still fades out.
        Assert.False(source.IsPlaying);
        host.Run(0.6f);
        Assert.Empty(Heard());
    }

    [Fact]
    public void Sounds_of_one_source_overlap_and_end_with_it()
    {
        source.PlayOnce(Clip("hit-1"));
        host.Run(0.5f);
        source.PlayOnce(Clip("hit-1"));
        source.PlayOnce(Clip("cry-2"));
        Assert.Equal(3, Heard().Length);
        host.Run(0.7f);
        // After 1.2 seconds the first hit, one second long, is over; the other two are 0.7 seconds
        // old.
        Assert.Equal(["hit-1", "cry-2"], Heard().Select(h => h.Name));
        at.Active = false;
        host.Run(0.1f);
        source.PlayOnce(Clip("hit-1"));
        Play("cry-2");
        Assert.Empty(Heard());
        // What was asked of the hidden source is not counted.
        Assert.Equal((2, 1), (Sounds.TimesPlayed("hit-1"), Sounds.TimesPlayed("cry-2")));
        Assert.Null(Clip("missing"));
    }

    [Theory]
    [InlineData(1, 1, 0.1f)]
    [InlineData(-12, 0.25f, -0.7f)]
    [InlineData(30, 0, 0.7f)]
    public void Sources_with_a_reach_are_heard_from_their_side(float x, float volume, float pan)
    {
        new SceneObject("Ears").AddComponent<SoundListener>();
        at.Position = new Vector3(x, 0, 0);
        source.Reach = 20;
        source.PlayOnce(Clip("hit-1"));
        // Beyond the reach of 20 there is still a voice, only with volume 0.
        var voice = Assert.Single(Sounds.Playing);
        Assert.Equal(volume, voice.Volume, 3);
        Assert.Equal(pan, voice.Pan, 0.1f);
    }

    [Fact]
    public void A_click_sounds_with_the_volume_of_the_interface()
    {
        var button = new SceneObject("Button");
        button.AddComponent<ClickSound>().Clip = "press-1";
        Operations.Send(button, "OnClick");
        // No source is set for the interface yet, so the click stays silent.
        Assert.Empty(Heard());
        (Sounds.Interface, source.Volume) = (source, 0.3f);
        Operations.Send(button, "OnClick");
        Assert.Equal(("press-1", 0.3f), Assert.Single(Heard()));
    }

    private static SoundClip? Clip(string name) => Resources.Load<SoundClip>("Sound/" + name);

    private static (string Name, float Volume)[] Heard() => [.. Sounds.Playing.Select(v => (v.Clip.Name, v.Volume))];

    private void Play(string name)
    {
        source.Clip = Clip(name);
        source.Play();
    }
}
