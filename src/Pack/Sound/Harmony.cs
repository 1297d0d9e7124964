namespace Harbour.Pack;

/// <summary>A chord: its tones above C, and its bass.</summary>
internal sealed record Chord(string Name, int[] Tones, int Bass)
{
    /// <summary>The lowest pitch of a tone that isn't below a floor.</summary>
    public static int Above(int tone, int floor) => floor + ((tone - floor) % 12 + 12) % 12;

    /// <summary>Places the chord's tones so that each voice moves as little as it can from the chord before.</summary>
    public int[] Lead(int[] before, int centre, bool spread)
    {
        int[] tones = Tones.Length > 4 ? [.. Tones.Where((_, i) => i != 2)] : Tones;
        return Enumerable.Range(centre - 12, 16)
            .Where(lowest => tones.Any(tone => (tone - lowest) % 12 == 0))
            .Select(lowest =>
            {
                int[] voices = [.. tones.Select(tone => Above(tone, lowest)).Order()];
                return spread ? [.. voices.Select((voice, i) => i == 1 ? voice + 12 : voice).Order()] : voices;
            })
            .MinBy(voices => Effort(voices, before, centre))!;
    }

    /// <summary>What speaks against a placing: far from the part's home, muddy depths, harsh neighbours, long ways.</summary>
    private static double Effort(int[] voices, int[] before, int centre)
    {
        var far = 0.35 * Math.Abs(voices.Average() - centre);
        var muddy = voices.Zip(voices.Skip(1)).Count(pair => pair.Second - pair.First < 3 && voices[0] < 57);
        var harsh = voices.Sum(low => voices.Count(high => high - low is 1 or 13));
        var moved = before.Length == 0 ? 0
            : voices.Average(voice => before.Min(old => Math.Abs(old - voice))) + 0.3 * Math.Abs(voices[^1] - before[^1]);
        return far + 1.5 * muddy + 6 * harsh + moved;
    }
}

/// <summary>A key: where the first degree sits and how the scale climbs.</summary>
internal sealed record Key(int Tonic, int[] Steps)
{
    private static readonly Dictionary<string, int[]> Modes = new()
    {
        ["major"] = [0, 2, 4, 5, 7, 9, 11],
        ["minor"] = [0, 2, 3, 5, 7, 8, 10],
        ["dorian"] = [0, 2, 3, 5, 7, 9, 10],
        ["lydian"] = [0, 2, 4, 6, 7, 9, 11],
        ["mixolydian"] = [0, 2, 4, 5, 7, 9, 10],
        ["phrygian"] = [0, 1, 3, 5, 7, 8, 10],
    };

    private static readonly string[] Numerals = ["I", "II", "III", "IV", "V", "VI", "VII"];

    /// <summary>What stands after a numeral: another third, another fifth, more tones.</summary>
    private static readonly Dictionary<string, (int? Third, int? Fifth, int[] More)> Colours = new()
    {
        [""] = (null, null, []),
        ["6"] = (null, null, [9]),
        ["7"] = (null, null, [10]),
        ["M7"] = (null, null, [11]),
        ["9"] = (null, null, [10, 14]),
        ["add9"] = (null, null, [14]),
        ["sus2"] = (2, null, []),
        ["sus4"] = (5, null, []),
        ["7sus4"] = (5, null, [10]),
        ["o"] = (3, 6, []),
        ["o7"] = (3, 6, [9]),
        ["h7"] = (3, 6, [10]),
        ["+"] = (4, 8, []),
    };

    /// <summary>Reads a key such as "D major".</summary>
    public static Key Parse(ReadOnlySpan<string> words) => words is [var letter, var mode]
        ? new Key(Letter(letter), SoundText.Choose(Modes, mode))
        : throw new FormatException("A key is a letter and a mode, such as D major");

    /// <summary>Semitones above C of a letter with its marks, such as F# or Eb.</summary>
    public static int Letter(string name)
    {
        var semitone = name.Length == 0 || name[0] == ' ' ? -1 : "C D EF G A B".IndexOf(name[0]);
        return semitone >= 0 ? semitone + Marks(name[1..]) : throw new FormatException($"\"{name}\" is no note");
    }

    /// <summary>Semitones above C of a degree such as 1, #4 or b7.</summary>
    public int Degree(string text) => text.Length > 0 && text[^1] is >= '1' and <= '7'
        ? Tonic + Steps[text[^1] - '1'] + Marks(text[..^1])
        : throw new FormatException($"\"{text}\" is no degree of a key");

    /// <summary>Reads a chord: large numerals have a major third, small ones a minor; after a slash stands the bass.</summary>
    public Chord Chord(string name)
    {
        var halves = name.Split('/');
        var body = halves[0];
        var marks = body.TakeWhile(letter => letter is 'b' or '#').Count();
        var end = marks + body.Skip(marks).TakeWhile(letter => "IViv".Contains(letter)).Count();
        var step = Array.IndexOf(Numerals, body[marks..end].ToUpperInvariant());
        if (step < 0 || !Colours.TryGetValue(body[end..], out var colour))
            throw new FormatException($"\"{name}\" is no chord");
        var root = Tonic + Steps[step] + Marks(body[..marks]);
        int[] tones = [0, colour.Third ?? (char.IsUpper(body[marks]) ? 4 : 3), colour.Fifth ?? 7, .. colour.More];
        return new Chord(name, [.. tones.Select(tone => root + tone)], halves.Length == 1 ? root : Degree(halves[1]));
    }

    /// <summary>The scale step that leads into the next bass note, from the side the line comes from.</summary>
    public int Approach(int from, int to)
    {
        var side = from <= to ? -1 : 1;
        return Steps.Any(step => (to + side - Tonic - step) % 12 == 0) ? to + side : to + 2 * side;
    }

    private static int Marks(string marks) => marks.All(mark => mark is '#' or 'b')
        ? marks.Count(mark => mark == '#') - marks.Count(mark => mark == 'b')
        : throw new FormatException($"\"{marks}\" is no sharp or flat");
}
