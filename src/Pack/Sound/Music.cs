/*
 * Turns a written-out score into one finished stereo sound. Render has Play write each part into a
 * buffer that the parts use in turn, then adds it to the mix and, by its room setting, to a send
 * that the room answers once for all of them. Loudness is set per part in Play, and again for the
 * whole at the end.
 */
using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>Plays a score: every part for itself, balanced by measured loudness, then the room and the master.</summary>
internal static class Music
{
    public static StereoSound Render(Performance performance)
    {
        var score = performance.Score;
        var loop = (int)(score.Seconds(score.Beats) * Rate);
        var length = loop + (int)((2.5 + score["room"] * 1.3) * Rate);
        StereoSound mix = new(length), send = new(length), played = new(length);
        foreach (var part in score.Parts)
        {
            played.Clear();
            Play(performance, part, played);
            mix.Add(played, 1, part["pan"] / 100);
            send.Add(played, part["room"] / 100, part["pan"] / 100);
        }

        Room.Answer(send, mix, score["room"]);
        mix.Cut(28, keepAbove: true);
        if (!score.Loops)
            return Master.Finish(Master.Trim(mix), score["loud"], Meter.Loudness);
        // A loop has to last exactly its beats, so it isn't trimmed: a shorter end would break the
        // time where it meets the beginning.
        var sound = new StereoSound(loop);
        sound.Add(mix, 1);
        return Master.Finish(sound, score["loud"], Meter.Loudness);
    }

    private static void Play(Performance performance, ScorePart part, StereoSound sound)
    {
        var score = performance.Score;
        var chance = new Noise(Seed(score.Title + part.Name));
        foreach (var note in performance.Notes.Where(note => note.Part == part))
        {
            // Nobody plays like a clock: a few thousandths of a second and a little force.
            var start = Math.Max(0, score.Seconds(note.Beat) + chance.Next() * 0.006);
            var held = (score.Seconds(note.End) - score.Seconds(note.Beat)) * part["hold"] / 100;
            var force = Math.Clamp(note.Force * (1 + 0.07f * chance.Next()), 0.05f, 1);
            var instrument = part.IsDrums ? Band.DrumOf(note.Drum) : Band.Players[part.Instrument];
            var seed = Seed(part.Name) + (uint)(note.Beat * 96) * 31 + (uint)note.Pitch;
            instrument.Play(new Note(start, instrument.RingsOut ? 9 : held, note.Pitch, force, seed), sound);
        }

        if (part["chorus"] > 0)
            Room.Repeat(sound, 0.018f, 0.004f, part["chorus"] / 100);
        // 45 / tempo is three quarters of a beat in seconds: 0.375 at tempo 120.
        if (part["echo"] > 0)
            Room.Repeat(sound, 45 / score["tempo"], 0, part["echo"] / 100);
        // Measured after chorus and echo, so that they count too: vol 0 aims at -20 LUFS, however
        // loud the instrument is by itself.
        sound.Amplify(Gain(part["vol"] - 20 - Meter.Loudness(sound)));
    }
}
