namespace Harbour.Pack;

/// <summary>One line of the cast: who plays what, and how.</summary>
internal sealed record ScorePart(string Name, string Instrument, IReadOnlyDictionary<string, float> Settings)
{
    public static readonly IReadOnlyDictionary<string, float> Usual = new Dictionary<string, float>
    {
        ["octave"] = 4, ["vol"] = -6, ["pan"] = 0, ["room"] = 25, ["hold"] = 100, ["echo"] = 0, ["chorus"] = 0, ["spread"] = 0,
    };

    /// <summary>The first degree's octave, in semitones.</summary>
    public int Home => 12 * ((int)this["octave"] + 1);

    public bool IsDrums => Instrument == "drums";

    public float this[string name] => Settings.GetValueOrDefault(name, Usual[name]);
}

/// <summary>What stands between two bar lines, and in which line of the text.</summary>
internal readonly record struct ScoreBar(string Text, int Line);

/// <summary>A stretch of music: chords bar by bar, and what each part does in them.</summary>
internal sealed class ScoreSection(Key key)
{
    public Key Key { get; set; } = key;

    /// <summary>Force at the beginning and at the end.</summary>
    public (float From, float To) Force { get; set; } = (0.6f, 0.6f);

    public List<ScoreBar> Chords { get; init; } = [];

    public Dictionary<string, List<ScoreBar>> Lines { get; init; } = [];

    /// <summary>The bars of a part, or the chords.</summary>
    public List<ScoreBar> LineOf(string name)
    {
        if (name == "chords")
            return Chords;
        if (!Lines.TryGetValue(name, out var line))
            Lines.Add(name, line = []);
        return line;
    }
}

/// <summary>A piece of music as text: a cast, sections, and their order. content/sounds/README.md explains the form.</summary>
internal sealed class Score
{
    private static readonly Dictionary<string, float> Marks = new()
    {
        ["pp"] = 0.3f, ["p"] = 0.4f, ["mp"] = 0.5f, ["mf"] = 0.6f, ["f"] = 0.74f, ["ff"] = 0.9f,
    };

    private readonly Dictionary<string, float> settings = new()
    {
        ["tempo"] = 100, ["beats"] = 4, ["swing"] = 0, ["room"] = 1.8f, ["slowing"] = 0, ["loud"] = -26,
    };

    private readonly Dictionary<string, ScoreSection> sections = [];

    public string Title { get; private set; } = "";

    public bool Loops { get; private set; } = true;

    public List<ScorePart> Parts { get; } = [];

    /// <summary>The sections as they are played, by name.</summary>
    public IReadOnlyList<(string Name, ScoreSection Section)> Order { get; private set; } = [];

    /// <summary>Beats from beginning to end.</summary>
    public double Beats => Order.Sum(entry => entry.Section.Chords.Count) * this["beats"];

    public float this[string name] => settings[name];

    /// <summary>Reads a score, and first the one that it is like.</summary>
    /// <param name="file">Where the text comes from.</param>
    /// <param name="text">Its lines.</param>
    /// <param name="open">Gives the file and text of another score.</param>
    public static Score Read(string file, string text, Func<string, (string File, string Text)>? open = null)
    {
        var score = new Score();
        score.Add(file, text, open);
        return score.Order.Count > 0 ? score : throw new SourceException(file, 0, "The order of the sections is missing");
    }

    private void Add(string file, string text, Func<string, (string File, string Text)>? open)
    {
        var score = this;
        var key = new Key(0, [0, 2, 4, 5, 7, 9, 11]);
        ScoreSection? section = null;
        var anew = new HashSet<string>();
        SoundText.Read(file, text, (number, words) =>
        {
            switch (words)
            {
                case ["title", ..]:
                    score.Title = string.Join(' ', words[1..]);
                    break;
                case ["like", var model] when open is not null && score.Parts.Count == 0:
                    // The same piece in other clothes: parts given anew replace those of the same name.
                    var other = open(model);
                    score.Add(other.File, other.Text, null);
                    break;
                case ["once"]:
                    (score.Loops, score.settings["loud"]) = (false, -20);
                    break;
                case ["key", ..] when section is not null:
                    section.Key = Key.Parse(words.AsSpan(1));
                    break;
                case ["key", ..]:
                    key = Key.Parse(words.AsSpan(1));
                    break;
                case ["part", var name, var instrument, ..]:
                    if (instrument != "drums")
                        SoundText.Choose(Band.Players, instrument);
                    var part = new ScorePart(name, instrument, SoundText.Settings(words.AsSpan(3), ScorePart.Usual));
                    var old = score.Parts.FindIndex(other => other.Name == name);
                    if (old < 0)
                        score.Parts.Add(part);
                    else
                        score.Parts[old] = part;
                    break;
                case ["section", var name, ..]:
                    score.sections[name] = section = score.ReadSection(words[2..], key);
                    anew.Clear();
                    break;
                case ["order", ..]:
                    score.Order = [.. words[1..].Select(name => (name, SoundText.Choose(score.sections, name)))];
                    break;
                case [var name, var value] when score.settings.ContainsKey(name):
                    score.settings[name] = SoundText.Number(value);
                    break;
                case [var name, .. var rest] when section is not null && score.HasLine(name):
                    var line = section.LineOf(name);
                    if (anew.Add(name))
                        line.Clear();
                    line.AddRange(string.Join(' ', rest).Trim('|', ' ').Split('|').Select(bar => new ScoreBar(bar, number)));
                    break;
                default:
                    throw new FormatException($"\"{string.Join(' ', words)}\" means nothing here");
            }
        });
    }

    /// <summary>Seconds at a beat: swing moves the second half of each beat, a slowing ending stretches the last bars.</summary>
    public double Seconds(double beat)
    {
        double whole = Math.Floor(beat), part = beat - whole, late = 0.5 + this["swing"];
        part = part < 0.5 ? part * late / 0.5 : late + (part - 0.5) * (1 - late) / 0.5;
        var tail = Math.Max(0, beat - (Beats - 1.5 * this["beats"])) / this["beats"];
        return (whole + part + this["slowing"] * tail * tail) * 60 / this["tempo"];
    }

    private bool HasLine(string name) => name == "chords" || Parts.Any(part => part.Name == name);

    /// <summary>"like gate f" starts as a copy of gate; a line given anew replaces the copied one.</summary>
    private ScoreSection ReadSection(string[] words, Key key)
    {
        var section = new ScoreSection(key);
        if (words is ["like", var name, ..])
        {
            var model = SoundText.Choose(sections, name);
            section = new ScoreSection(model.Key)
            {
                Force = model.Force,
                Chords = [.. model.Chords],
                Lines = model.Lines.ToDictionary(line => line.Key, line => line.Value.ToList()),
            };
            words = words[2..];
        }

        if (words.Length > 0)
        {
            var ends = words[0].Split('<', '>');
            section.Force = (SoundText.Choose(Marks, ends[0]), SoundText.Choose(Marks, ends[^1]));
        }

        return section;
    }
}
