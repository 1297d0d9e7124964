/*
 * Tests how sound is made from text: scores become notes, effect texts become samples, and a list
 * of names becomes clips in a built pack. The score tests start from one shared waltz and change a
 * phrase of it or build on it. The effect tests read a short text, render it in memory and hand
 * the samples to the rules and meters. Those rules and meters are tested as well, with tones and
 * faults whose right answer is known beforehand. Only the test of names writes to disk, in a
 * folder that it removes itself, so no test depends on another.
 */
using System.Numerics;
using Harbour.Engine;
using Raylib_cs;

namespace Harbour.Pack.Tests;

public sealed class SoundTests
{
    private const string Waltz = """
        title Test
        tempo 60
        beats 3
        key D major
        part tune flute octave 4 vol 0
        part warm strings octave 3 vol -6
        part bass bass octave 2 vol -4
        section one mf
        chords I | IV V/7 V
        tune 1 [2 3'] - | b7+5, . .
        warm *
        bass R - W
        section two like one f
        tune 5 - -
        order one two
        """;

    [Fact]
    public void A_score_becomes_notes()
    {
        var performance = new Performance("a.score", Score.Read("a.score", Waltz));
        // Picks notes by the name after "part", not by the instrument, and leaves out a note that
        // starts at the limit itself.
        IEnumerable<ScoreNote> NotesOf(string part, double until) =>
            performance.Notes.Where(note => note.Part.Name == part && note.Beat < until);
        // Writes a note as start:pitch x length. The 3' gives "1.5:78x1.5": F sharp 4 is 66 and
        // the mark lifts it by 12, while its half of the bracket's beat grows by the beat held
        // after it.
        string[] Notes(string part, double until) =>
            [.. NotesOf(part, until).Select(note => $"{note.Beat:0.##}:{note.Pitch}x{note.Beats:0.##}")];

        // D4 is 62. A hold lengthens the note before it; a bracket shares one word's time.
        Assert.Equal(["0:62x1", "1:64x0.5", "1.5:78x1.5", "3:72x1", "3:57x1", "6:69x3", "9:69x3"], Notes("tune", 12));
        // D2 is 38. W leads into the next bass from the side the line comes from; a chord's bass may stand after a slash.
        Assert.Equal(["0:38x2", "2:42x1", "3:43x2", "5:37x1"], Notes("bass", 6));
        // All tones of a chord, again whenever it changes, each voice a step or two from where it was.
        var chords = NotesOf("warm", 6).CountBy(note => note.Beat).Select(at => (at.Key, at.Value));
        // Each pair is a beat and the number of tones that start there. V/7 and V share their
        // tones, yet the change at beat 5 strikes all three again.
        Assert.Equal([(0, 3), (3, 3), (4, 3), (5, 3)], chords);
        // Two sections of two bars with three beats make 12 beats, and at tempo 60 a beat lasts
        // one second.
        Assert.Equal(12, performance.Score.Seconds(performance.Score.Beats));
    }

    [Theory]
    [InlineData("tempo 60", "tempo fast", 2, "no number")]
    [InlineData("D major", "D happy", 4, "lydian")]
    [InlineData("bass bass", "bass bas", 7, "bas")]
    [InlineData("| IV V/7 V", "| IV Q", 9, "no chord")]
    [InlineData("[2 3']", "[2 3'", 10, "bracket")]
    [InlineData("b7+5,", "b8", 10, "b8")]
    [InlineData("order one two", "order one three", 15, "three")]
    [InlineData("tune 5 - -", "tone 5 - -", 14, "tone 5 - -")]
    public void A_mistake_in_a_score_is_found_at_its_line(string good, string bad, int line, string says)
    {
        // Replace changes each place where the phrase stands and does nothing if it is missing, so
        // a phrase must stand exactly once in the waltz for its case to mean anything.
        var text = Waltz.Replace(good, bad);
        // Reading and performing are both inside the call, so a mistake counts whichever of the
        // two finds it.
        var mistake = Assert.Throws<SourceException>(() => new Performance("a.score", Score.Read("a.score", text)));
        Assert.Equal(("a.score", line), (mistake.File, mistake.Line));
        Assert.Contains(says, mistake.Message);
    }

    [Theory]
    [InlineData("kind loud", "interface")]
    [InlineData("flute H4", "\"H\"")]
    [InlineData("flute", "no notes")]
    [InlineData("tone round 200", "triangle")]
    [InlineData("noise 200 colour 4", "hertz")]
    [InlineData("voice a%a 200", "%")]
    [InlineData("drum y", "no drum")]
    [InlineData("noise 200 q", "no number")]
    [InlineData("like test", "like itself")]
    public void A_mistake_in_an_effect_is_found_at_its_line(string line, string says)
    {
        var mistake = Assert.Throws<SourceException>(() => ReadEffect($"noise 500\n{line}"));
        Assert.Contains(says, mistake.Message);
        Assert.Equal(2, mistake.Line);
    }

    [Theory]
    [InlineData("kind interface\nroom 0.5 20\ncelesta D5 A5 each 0.05 vol 0\nnoise 2000>800 for 0.1 vol -12")]
    [InlineData("kind hit\ndrum k vol 0\nnoise 900 for 0.1 drive 10 vol -3")]
    [InlineData("kind voice\nvoice hxa 120>180 for 0.4 vol 0\nlike other\npitch 0.9")]
    [InlineData("kind ambience\nloop 2\nnoise 500 drift 40 vol 0")]
    public void Effects_keep_the_rules_and_come_out_the_same_each_time(string text)
    {
        var effect = ReadEffect(text);
        var sound = effect.Render();
        Assert.Empty(SoundRules.BrokenByEffect(sound, effect.Loudness, effect.Loops));
        // The text is read and rendered a second time from nothing, and the written bytes must
        // match. Noise or drift that took chance from outside the text would fail here.
        Assert.Equal(Qoa.Write(sound, effect.IsMono), Qoa.Write(ReadEffect(text).Render(), effect.IsMono));
    }

    [Fact]
    public void A_mix_places_its_effects_in_time_and_loudness()
    {
        // The second effect starts 0.5 seconds after the first and 6 decibels below it, which is
        // about half as loud. Pitch 1.25 divides times by 1.25: the start moves to 0.4 and each
        // 0.1 of noise shrinks to 0.08, so all ends near 0.48.
        const string names = "Sound/a/b hop+hey~.5^-6 1.25 as hit";
        var mix = SoundNames.Read(names, effect => effect is "hop" or "hey").Mixes["Sound/a/b"];
        // Both names lead to the same noise, so a difference between the two places can come only
        // from the mix.
        var sound = SoundEffect.Read("test", "test.sfx", mix.Text, name => (name + ".sfx", "kind voice\nnoise 500 for 0.1")).Render();
        Assert.Equal(-20, Meter.Loudest(sound), 0.5);
        // The highest sample, whatever its sign, among the 3000 from that moment on. The slice
        // throws if the sound ends sooner.
        float Level(double from) => sound.Left[(int)(from * Signal.Rate)..][..3000].Max(MathF.Abs);
        // The pitch shortens all of it.
        Assert.InRange(Level(0.4) / Level(0), 0.35f, 0.75f);
        Assert.True(Level(0.2) < 0.01f && sound.Seconds < 0.5f);
    }

    [Fact]
    public void A_score_may_be_another_one_in_other_clothes()
    {
        // Tempo, instrument and order are replaced, the rest comes from the waltz. Section two
        // alone lasts two bars of three beats, hence 6.
        var score = Score.Read("b.score", "like a\ntempo 90\npart tune harp vol -3\norder two", _ => ("a.score", Waltz));
        Assert.Equal(["harp", "strings", "bass"], score.Parts.Select(part => part.Instrument));
        Assert.Equal((90, 6), (score["tempo"], score.Beats));
    }

    [Fact]
    public void Each_fault_is_heard()
    {
        // This loop breaks no rule, as the next line proves, so each complaint below comes from
        // the one change made to it.
        var loop = ReadEffect("kind ambience\nloop 2\nnoise 300 vol 0").Render();
        Assert.Empty(Faults(loop));

        // A factor of 1.2 is about 1.6 decibels.
        Assert.Contains("loudness", Faults(Changed(loop, (_, sample) => sample * 1.2f)));
        Assert.Contains("peaks", Faults(Changed(loop, (i, sample) => i == 5000 ? 0.95f : sample)));
        Assert.Contains("off zero", Faults(Changed(loop, (_, sample) => sample + 0.002f)));
        // The added bump starts at 0.05 and has faded long before the end, so the last sample no
        // longer leads smoothly into the first.
        Assert.Contains("begins again", Faults(Changed(loop, (i, sample) => sample + 0.05f * MathF.Exp(-i / 500f))));
        Assert.Contains("shrill", string.Join('\n', SoundRules.BrokenByEffect(ReadEffect("kind hit\nnoise 4000 q 3").Render(), -20, false)));
        // Only the first sample is not zero, so the sound starts with a jump. It is judged as a
        // sound that doesn't loop, since a loop has no such end.
        Assert.Contains("at an end", Faults(Changed(loop, (i, _) => i == 0 ? 0.05f : 0), loops: false));

        static string Faults(StereoSound sound, bool loops = true) =>
            string.Join('\n', SoundRules.BrokenByEffect(sound, -33, loops));

        // Copies both sides before shaping them, because Shape writes into the sound it is called
        // on and the loop is used again by the next check.
        static StereoSound Changed(StereoSound sound, Func<int, float, float> change)
        {
            var changed = new StereoSound([.. sound.Left], [.. sound.Right]);
            changed.Shape(change);
            return changed;
        }
    }

    [Fact]
    public void Loudness_agrees_with_the_standard()
    {
        // A sine of 997 hertz in both channels at a tenth of full scale is -20 LUFS.
        var sound = new StereoSound(3 * Signal.Rate);
        // 997 whole waves fit into a second, so starting the count again each second makes no
        // jump, and it keeps the angle small enough for a float. A channel alone has a mean square
        // of 0.005, or -23 decibels; the two add up to -20.
        sound.Shape((i, _) => 0.1f * MathF.Sin(2 * MathF.PI * 997 * (i % Signal.Rate) / Signal.Rate));
        Assert.Equal(-20, Meter.Loudness(sound), 0.1);
        Assert.Equal(-20, Meter.Loudest(sound), 0.1);
        Assert.Equal(-20, Meter.Peak(sound), 0.1);
    }

    [Fact]
    public void Instruments_are_in_tune()
    {
        foreach (var (name, instrument) in Band.Players)
        {
            var sound = new StereoSound(Signal.Rate);
            // Pitch 69 is the A of 440 hertz, the frequency that the measurement below compares
            // with.
            instrument.Play(new Note(0, 1, 69, 0.7f, 3), sound);
            // An ensemble's players stand a little apart; alone, nobody is off.
            var cents = Cents(sound.Left, 440);
            Assert.True(Math.Abs(cents) < 8, $"{name} is off by {cents:0.0} hundredths of a semitone");
        }

        // How fast the phase moves against the right pitch, from one stretch to a later one.
        static double Cents(float[] side, double hertz)
        {
            // A tone exactly in tune shows the same phase in both stretches. At a rate of 44100,
            // for instance, 1100 samples hold about 11 waves, so a phase that gains 0.05 of a turn
            // means 0.46 percent, or nearly 8 hundredths of a semitone. The remainder keeps the
            // difference within half a turn; a tone further off than that would be misread.
            var (first, later) = (Phase(side, 2000, hertz), Phase(side, 2000 + 1100, hertz));
            var turned = Math.IEEERemainder(later - first, 2 * Math.PI);
            return 1200 * Math.Log2(1 + turned / (2 * Math.PI * hertz * 1100 / Signal.Rate));
        }

        static double Phase(float[] side, int from, double hertz)
        {
            // Sums the samples against a wave of the wanted pitch, which is one line of a Fourier
            // transform. The window fades both edges so that other partials disturb it less.
            var sum = Complex.Zero;
            for (var i = 0; i < 4000; i++)
            {
                var window = 1 - Math.Cos(2 * Math.PI * i / 4000);
                // The angle counts from the start of the sound, not of the stretch; otherwise the
                // phases of two stretches could not be compared.
                sum += Complex.FromPolarCoordinates(side[from + i] * window, -2 * Math.PI * hertz * (from + i) / Signal.Rate);
            }

            return sum.Phase;
        }
    }

    /// <summary>
    /// A QOA frame holds 5120 samples of a channel. The lengths stand for a single sample, one
    /// sample more than a frame, and two frames with a rest that doesn't fill its last slice of 20.
    /// </summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(5121, true)]
    [InlineData(12345, false)]
    public unsafe void The_sound_device_reads_what_is_written(int length, bool mono)
    {
        var sound = new StereoSound(length);
        for (var i = 0; i < length; i++)
            (sound.Left[i], sound.Right[i]) = (0.6f * MathF.Sin(i * 0.05f), 0.3f * MathF.Sin(i * 0.11f));
        var wave = Raylib.LoadWaveFromMemory(".qoa", Qoa.Write(sound, mono));
        Assert.Equal((length, mono ? 1 : 2, Signal.Rate), ((int)wave.SampleCount, (int)wave.Channels, (int)wave.SampleRate));
        // This looks straight into memory that belongs to the wave, so it must not be used after
        // UnloadWave.
        var samples = new Span<short>(wave.Data, length * (mono ? 1 : 2));
        // Stereo samples alternate between the sides: number 7 is sample 3 of the right side. The
        // format loses detail, hence the wide tolerance.
        for (var i = 0; i < samples.Length; i++)
            Assert.Equal(mono ? sound.Left[i] : sound.Sides[i % 2][i / 2], samples[i] / 32767f, 0.03f);
        Raylib.UnloadWave(wave);
    }

    [Fact]
    public void Names_lead_to_clips_and_share_them()
    {
        var root = Directory.CreateTempSubdirectory("sound").FullName;
        try
        {
            var effects = Directory.CreateDirectory(Path.Combine(root, "content/sounds/effects")).FullName;
            File.WriteAllText(Path.Combine(effects, "hop.sfx"), "noise 500 for 0.05");
            File.WriteAllText(Path.Combine(effects, "hey.sfx"), "tone sine 500 for 0.05");
            var names = Path.Combine(root, "content/sounds/names.txt");
            File.WriteAllText(names, """
                Sound/UI/one hop
                for hero first pitch
                Sound/{hero}/run {first} hey {pitch}
                Anna hop 1.10
                Bert hop 1.1
                """);
            var said = new List<string>();
            var build = new PackBuild(Path.Combine(root, "content"), Path.Combine(root, "pack"), [new SoundStep()], said.Add);
            Assert.Equal(0, build.Run());
            var index = new PackIndex(Path.Combine(root, "pack"));
            Assert.Equal(index.FileOf("Sound/Effects/hop"), index.FileOf("ESound/UI/one"));
            // Two missing names would be equal as well, so this makes the next comparison count.
            // Bert shares Anna's clip because 1.10 and 1.1 are the same pitch.
            Assert.NotNull(index.FileOf("Sound/Anna/run"));
            Assert.Equal(index.FileOf("Sound/Anna/run"), index.FileOf("YSound/Bert/run"));

            // Carl asks for an effect that doesn't exist and Dora lacks her pitch. Both must be
            // reported by one run, along with the missing sound of the clip below.
            File.AppendAllText(names, "\nCarl skip 1\nDora hop");
            var kit = Directory.CreateDirectory(Path.Combine(root, "content/units/kit")).FullName;
            File.WriteAllText(Path.Combine(kit, "casts-all.txt"), "// Anna\nclip Anna-run\n  poses slash");
            Assert.Equal(1, build.Run());
            Assert.Contains(said, line => line.StartsWith("units/kit/casts-all.txt:2:") && line.Contains("Sound/Anna/struck"));
            Assert.DoesNotContain(said, line => line.Contains("no Sound/Anna/run"));
            Assert.Contains(said, line => line.StartsWith("sounds/names.txt:6:") && line.Contains("skip"));
            Assert.Contains(said, line => line.StartsWith("sounds/names.txt:7:"));
        }
        finally
        {
            Directory.Delete(root, true);
        }
    }

    /// <summary>
    /// Any effect that the text refers to is answered with the same short swing, so tests can write
    /// "like" with a name of their choice.
    /// </summary>
    private static SoundEffect ReadEffect(string text) => SoundEffect.Read("test", "test.sfx", text, name =>
        (name + ".sfx", "kind swing\nnoise 700>2200 for 0.13"));
}
