/*
 * Writes a score out as chords and notes, timed in beats from the start of the piece. Performance
 * first lists the chords of all sections in order, then sends one PartWriter per part through the
 * same sections, since a word's pitch can depend on the chord at its beat and on the next one. In
 * the writer, Write takes the bars, Share divides a bar's time among its words, and Play turns a
 * word into notes. The sounding notes and the chord voicing carry over from bar to bar and from
 * section to section.
 */
namespace Harbour.Pack;

/// <summary>A note with its place in the music, in beats. A tune is written in degrees, other notes follow the chord.</summary>
internal sealed record ScoreNote(ScorePart Part, double Beat, int Pitch, float Force, char Drum, bool IsTune, int Line)
{
    public double Beats { get; set; }

    public double End => Beat + Beats;
}

/// <summary>A chord and the beat at which it begins.</summary>
internal readonly record struct ChordChange(double Beat, Chord Chord);

/// <summary>All notes and chords of a score, written out.</summary>
internal sealed class Performance
{
    public Performance(string file, Score score)
    {
        Score = score;
        var beat = 0.0;
        foreach (var (_, section) in score.Order)
        {
            foreach (var bar in section.Chords)
            {
                // Names share the bar evenly: two in a bar of 4 beats begin at 0 and 2. A bar
                // without names adds no change, so the chord before it goes on.
                var names = bar.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                SoundText.At(file, bar.Line, () =>
                {
                    foreach (var (i, name) in names.Index())
                        Chords.Add(new ChordChange(beat + score["beats"] * i / names.Length, section.Key.Chord(name)));
                });
                beat += score["beats"];
            }
        }

        foreach (var part in score.Parts)
        {
            var writer = new PartWriter(this, part);
            beat = 0;
            foreach (var (_, section) in score.Order)
            {
                // A part without a line here adds nothing, but beat still moves on, which keeps
                // its later sections in time with the chords.
                if (section.Lines.TryGetValue(part.Name, out var line))
                    writer.Write(file, section, line, beat);
                beat += section.Chords.Count * score["beats"];
            }
        }
    }

    public Score Score { get; }

    public List<ChordChange> Chords { get; } = [];

    public List<ScoreNote> Notes { get; } = [];
}

/// <summary>Turns one part's bars into notes, section after section.</summary>
internal sealed class PartWriter(Performance performance, ScorePart part)
{
    private readonly Score score = performance.Score;
    /// <summary>
    /// The notes of the last word, the same objects as in Notes, so that "-" can lengthen them
    /// there. Empty after a rest.
    /// </summary>
    private readonly List<ScoreNote> sounding = [];
    private int[] voicing = [];
    private Chord? voiced;
    private ScoreSection section = null!;
    private double start;
    private int line;

    public void Write(string file, ScoreSection section, List<ScoreBar> bars, double start)
    {
        (this.section, this.start) = (section, start);
        for (var i = 0; i < section.Chords.Count; i++)
        {
            // A line shorter than its section starts over: 2 bars under 8 are played four times.
            var bar = bars[i % bars.Count];
            line = bar.Line;
            var words = bar.Text.Replace("[", " [ ").Replace("]", " ] ").Split(' ', StringSplitOptions.RemoveEmptyEntries);
            SoundText.At(file, bar.Line, () => Share(new Queue<string>(words), start + i * score["beats"], score["beats"]));
        }
    }

    /// <summary>The words of a bar, or of a bracket in it, share its time evenly.</summary>
    private void Share(Queue<string> words, double from, double beats)
    {
        // Only the outer brackets are taken off; inner ones stay in their slot for the next call.
        // In 4 beats, "1 [2 3]" gives the slots "1" and "2 3", so 1 lasts two beats, 2 and 3 one
        // each.
        var slots = new List<Queue<string>>();
        var depth = 0;
        while (words.TryDequeue(out var word))
        {
            if (word == "]" && --depth == 0)
                continue;
            if (depth < 0)
                break;
            if (depth == 0)
                slots.Add(new Queue<string>());
            if (word != "[" || depth++ > 0)
                slots[^1].Enqueue(word);
        }

        // Depth below 0 means a "]" too many, above 0 a "[" that was never closed.
        if (depth != 0 || slots.Any(slot => slot.Count == 0))
            throw new FormatException("A bracket is empty, or has no partner");
        foreach (var (i, slot) in slots.Index())
        {
            if (slot.Count > 1)
                Share(slot, from + beats * i / slots.Count, beats / slots.Count);
            else
                Play(slot.Dequeue(), from + beats * i / slots.Count, beats / slots.Count);
        }
    }

    private void Play(string word, double beat, double beats)
    {
        var chords = performance.Chords;
        // The first chord that begins after this beat, or -1 under the last one. The margin keeps
        // rounding, as from thirds of a bar, from choosing the wrong chord.
        var change = chords.FindIndex(chord => chord.Beat > beat + 1e-6);
        if (word[0] is '*' or 'R' && change >= 0 && chords[change].Beat < beat + beats - 1e-6)
        {
            // What follows the chord follows it also where it changes under the word.
            var first = chords[change].Beat - beat;
            Play(word, beat, first);
            // The rest passes through the same test, so it's split again at a further change.
            Play(word, beat + first, beats - first);
            return;
        }

        if (word == "-")
        {
            foreach (var note in sounding)
                note.Beats += beats;
            return;
        }

        sounding.Clear();
        if (word == ".")
            return;
        // Has to come before the marks are trimmed, since "!" and "?" set the force.
        var force = Force(word, beat);
        word = word.TrimEnd('!', '?');
        var chord = chords[change < 0 ? ^1 : change - 1].Chord;
        // Each voicing is led from the one before, so words must come in order. Holds and rests
        // have returned by now and leave it as it was.
        if (chord != voiced)
            voicing = (voiced = chord).Lead(voicing, part.Home + 6, part["spread"] > 0);
        // Under the last chord, the first one counts as next, as when the piece starts over.
        var next = chords[Math.Max(change, 0)].Chord;
        if (part.IsDrums)
        {
            foreach (var drum in word)
            {
                Band.DrumOf(drum);
                Add(60, drum);
            }
        }
        else
        {
            foreach (var pitch in word == "*" ? voicing : word.Split('+').Select(tone => Pitch(tone, chord, next)))
                Add(pitch, '\0');
        }

        void Add(int pitch, char drum)
        {
            // One digit makes the whole word tune, even chord tones joined to it by "+".
            var isTune = word.Any(char.IsDigit);
            var note = new ScoreNote(part, beat, pitch, MathF.Min(force, 1), drum, isTune, line) { Beats = beats };
            sounding.Add(note);
            performance.Notes.Add(note);
        }
    }

    /// <summary>The section's loudness at this point, and a little weight on the beats that carry the bar.</summary>
    private float Force(string word, double beat)
    {
        var (from, to) = section.Force;
        // From 0.6 to 0.8 over 4 bars of 4 beats, beat 8 is half way: 0.7, then 0.742 with the
        // weight of a bar's first beat.
        var force = from + (to - from) * (float)((beat - start) / (section.Chords.Count * score["beats"]));
        force *= beat % score["beats"] == 0 ? 1.06f : beat % 1 == 0 ? 1 : 0.92f;
        return force * (word[^1] == '!' ? 1.25f : word[^1] == '?' ? 0.7f : 1);
    }

    /// <summary>
    /// Needs the voicing already led for this chord: the letters a to g count its tones and go on
    /// an octave higher, so with three tones e is the second one plus 12. A name that fits no other
    /// case is read as a degree of the key.
    /// </summary>
    private int Pitch(string tone, Chord chord, Chord next)
    {
        var name = tone.Trim('\'', ',');
        var low = Chord.Above(chord.Bass, part.Home - 4);
        var octaves = tone.Count(mark => mark == '\'') - tone.Count(mark => mark == ',');
        return 12 * octaves + name switch
        {
            "R" => low,
            "O" => low + 12,
            "F" => Chord.Above(chord.Tones[2], low),
            "W" => section.Key.Approach(low, Chord.Above(next.Bass, part.Home - 4)),
            [>= 'a' and <= 'g' and var letter] => Climb(letter - 'a'),
            _ => part.Home + section.Key.Degree(name),
        };
    }

    /// <summary>A tone of the chord, counted from its lowest on through the octaves.</summary>
    private int Climb(int step) => voicing[step % voicing.Length] + 12 * (step / voicing.Length);
}
