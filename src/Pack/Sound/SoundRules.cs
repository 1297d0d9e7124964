/*
 * Checks finished sounds against numeric limits, and performed notes against rules of harmony,
 * yielding one sentence for each breach and nothing where all holds. Music and effects add their
 * own checks to a shared set, which is handed the loudness already measured because the two use
 * different meters. The methods that yield are lazy: measuring happens while the caller
 * enumerates, and again on a second pass, so the sound or performance must not change in between.
 */
namespace Harbour.Pack;

/// <summary>The rules that every sound keeps. Each broken one is a sentence that says what is wrong.</summary>
internal static class SoundRules
{
    public static IEnumerable<string> BrokenByMusic(StereoSound sound, float loudness, bool loops)
    {
        var (shortest, longest) = loops ? (60, 150) : (4, 8);
        if (sound.Seconds < shortest || sound.Seconds > longest)
            yield return $"It lasts {sound.Seconds:0.0} seconds, not {shortest} to {longest}";
        foreach (var broken in BrokenByAll(sound, Meter.Loudness(sound), loudness, loops))
            yield return broken;
        if (!loops)
            yield break;
        // Bands start at 62.5 hertz and double, so octave 6 is 4000 hertz; from there up the
        // limits are lopsided, since 5 dB too much is reported but 9 dB too little is not.
        foreach (var (octave, apart) in Meter.Balance(sound).Index())
            if (octave < 6 ? Math.Abs(apart) > 6 : apart is < -10 or > 4)
                yield return $"Around {62.5 * (1 << octave):0} hertz it is {apart:+0;-0} dB off the pleasant curve";
    }

    public static IEnumerable<string> BrokenByEffect(StereoSound sound, float loudness, bool loops)
    {
        foreach (var broken in BrokenByAll(sound, loops ? Meter.Loudness(sound) : Meter.Loudest(sound), loudness, loops))
            yield return broken;
        if (Meter.Sharpness(sound) is var sharp and > 0.5f)
            yield return $"It is shrill: {sharp:0%} of it lies between 2500 and 7000 hertz";
    }

    private static IEnumerable<string> BrokenByAll(StereoSound sound, float found, float loudness, bool loops)
    {
        // Negated rather than written as >= 0.5 so that a NaN measurement, which fails every
        // comparison, is reported too.
        if (!(Math.Abs(found - loudness) < 0.5f))
            yield return $"Its loudness is {found:0.0} LUFS, not {loudness:0.0}";
        if (Meter.Peak(sound) is var peak and > -1)
            yield return $"It peaks at {peak:0.0} dB, above -1";
        if (Meter.Offset(sound) is var offset and >= 0.001f)
            yield return $"Its middle is off zero by {offset:0.0000}";
        if (loops && Meter.Seam(sound) is var seam and >= 1.5f)
            yield return $"It clicks where it begins again: the curve bends {seam:0.0} times as sharply as nearby";
        if (!loops && Meter.Edge(sound) is var edge and >= 0.01f)
            yield return $"It clicks at an end: it jumps by {edge:0.000}";
    }
}

/// <summary>What a musician would mark in a score: each remark with its line.</summary>
internal static class HarmonyRules
{
    /// <summary>Octave of the part that carries the harmony.</summary>
    private const int BassOctave = 2;

    public static IEnumerable<(int Line, string Remark)> Broken(Performance performance)
    {
        // RunsWith takes the first or last match, so it relies on this order by beat.
        var bass = performance.Notes.Where(note => note.Part["octave"] == BassOctave).OrderBy(note => note.Beat).ToArray();
        // Pairs each tune note with the one listed just before it, so the result depends on the
        // order of Notes.
        foreach (var (last, note) in performance.Notes.Zip(performance.Notes.Skip(1)).Where(pair => pair.Second.IsTune))
        {
            // Needs chords in rising order and one at or before the note, or Last throws; the
            // margin absorbs rounding in beats.
            var chord = performance.Chords.Last(change => change.Beat <= note.Beat + 1e-6).Chord;
            var isLong = note.Beats >= 1.5 && note.Beat % 1 == 0;
            // A remainder of 0 ignores octaves: tone 52 against pitch 76 gives -24, which counts
            // as inside.
            if (isLong && chord.Tones.Append(chord.Bass).All(tone => (tone - note.Pitch) % 12 != 0))
                yield return (note.Line, $"A long note of {note.Part.Name} lies outside {chord.Name}");
            if (performance.Notes.Any(other => RubsAgainst(note, other)))
                yield return (note.Line, $"{note.Part.Name} rubs against a neighbour over {chord.Name}");
            // A rest longer than 0.01 beats, or a change of part, breaks the run.
            if (last.Part == note.Part && last.End >= note.Beat - 0.01 && RunsWith(bass, last, note))
                yield return (note.Line, $"{note.Part.Name} runs in parallel with the bass into {chord.Name}");
        }
    }

    private static bool RubsAgainst(ScoreNote note, ScoreNote other) =>
        Math.Abs(other.Pitch - note.Pitch) is 1 or 13 && other.Drum == '\0'
        && Math.Min(other.End, note.End) - Math.Max(other.Beat, note.Beat) > 1;

    /// <summary>Whether tune and bass move alike from one fifth or octave to the next: two voices sound like one.</summary>
    private static bool RunsWith(ScoreNote[] bass, ScoreNote last, ScoreNote note)
    {
        if (bass.FirstOrDefault(low => low.Beat == note.Beat) is not { } low)
            return false;
        // Without an earlier bass note the bass counts as unmoved, which makes the product below 0
        // and the answer false.
        var before = bass.LastOrDefault(low => low.Beat < note.Beat)?.Pitch ?? low.Pitch;
        var apart = (note.Pitch - low.Pitch) % 12;
        // Bass 36 to 38 under tune 55 to 57 is 19 semitones both times, so 7 and 7, and 2 * 2 > 0:
        // parallel fifths.
        return apart is 0 or 7 && apart == (last.Pitch - before) % 12 && (note.Pitch - last.Pitch) * (low.Pitch - before) > 0;
    }
}
