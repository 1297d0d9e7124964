namespace Harbour.Server;

/// <summary>How neighbours talk: each line comes from somebody, on an occasion, and isn't heard again for long.</summary>
internal static class Voices
{
    // What is theirs alone is said far more often than what anybody could say.
    private const int OwnWeight = 30, TemperWeight = 5, CommonWeight = 1;

    /// <summary>What somebody says on an occasion, in the player's language; "" when they have nothing to say.</summary>
    /// <param name="occasion">A `when` of the table: "hello", "level" ...</param>
    /// <param name="about">What it is about: a name, a number.</param>
    public static string Say(Turn turn, long who, string occasion, string about = "")
    {
        var (said, lines) = (turn.Of<Talk>().Said, LinesOf(turn, who, occasion));
        if (lines.Count == 0)
            return "";
        var fresh = lines.Where(row => !said.Contains(row.Key)).ToList();

        // When all is said, what was said longest ago comes again.
        var chosen = fresh.Count > 0 ? Choose(turn, fresh) : lines.MinBy(row => said.LastIndexOf(row.Key));
        turn.Of<Talk>().Remember(chosen.Key);
        return Fill(turn, chosen.Value.Text, about);
    }

    /// <summary>
    /// Somebody of those who has something new to say on an occasion, and their words. Unasked, nobody repeats what was just
    /// said: 0 for nobody.
    /// </summary>
    public static (long Who, string Text) Remark(Turn turn, IEnumerable<long> people, string occasion, string about = "")
    {
        var said = turn.Of<Talk>().Said;
        var able = people.Where(who => LinesOf(turn, who, occasion).Exists(row => !said.Contains(row.Key)));
        return Somebody(turn, able, occasion) is not 0 and var who ? (who, Say(turn, who, occasion, about)) : (0, "");
    }

    /// <summary>A text of the tables in the player's language; {0} is the player, {1} what it is about.</summary>
    public static string Fill(Turn turn, string text, string about = "") => turn.Tables.Text(text, turn.Server.Language)
        .Replace("{1}", about, StringComparison.Ordinal).Replace("{0}", turn.Of<Role>().PlayerName, StringComparison.Ordinal);

    /// <summary>What somebody's message is about, as an occasion for <see cref="Say"/>.</summary>
    public static string Hear(Tables tables, string message)
    {
        var words = Words(message);
        if (string.IsNullOrWhiteSpace(words))
            return message.Contains('{', StringComparison.Ordinal) ? "face" : "other";
        return tables.Rows<Topic>("server_hears").Values
            .FirstOrDefault(row => row.Heard.Any(word => words.Contains(word, StringComparison.Ordinal)))?.When ?? "other";
    }

    /// <summary>What somebody answers to a message about that. Not every temper has something to say about everything.</summary>
    public static string Answer(Turn turn, long who, string about) =>
        Say(turn, who, about) is { Length: > 0 } line ? line : Say(turn, who, "other");

    /// <summary>Who is awake and about.</summary>
    public static List<long> Awake(Turn turn)
    {
        var hour = turn.Server.Time.GetLocalNow().Hour;
        return [.. Person.All(turn.Tables).Where(row => row.Value.IsAbout(hour)).Select(static row => row.Key)];
    }

    /// <summary>Somebody of those: whoever spoke last only when there is nobody else. 0 for nobody.</summary>
    /// <param name="occasion">What they shall have something to say about.</param>
    public static long Somebody(Turn turn, IEnumerable<long> people, string occasion = "other")
    {
        var able = people.Where(who => LinesOf(turn, who, occasion).Count > 0).ToList();
        if (able.Count > 1)
            able.Remove(turn.Of<Talk>().LastSpeaker);
        return able.Count == 0 ? 0 : able[turn.Server.Whims.Next(able.Count)];
    }

    /// <summary>The neighbour whom a message names first; 0 for nobody.</summary>
    public static long Named(Turn turn, string message)
    {
        var words = Words(message);
        return Person.All(turn.Tables).Select(row => (row.Key, At: words.IndexOf(Name(row.Value), StringComparison.Ordinal)))
            .Where(static found => found.At >= 0).OrderBy(static found => found.At).Select(static found => found.Key)
            .FirstOrDefault();

        string Name(Person who)
        {
            // Chinese puts no spaces between words.
            var name = Words(turn.Tables.Text(who.Name, turn.Server.Language)).Trim();
            return name.Any(static letter => letter > '\u2e80') ? name : $" {name} ";
        }
    }

    /// <summary>Seconds before somebody answers.</summary>
    public static double Pause(Turn turn, long who) => TemperOf(turn.Tables, who).Wait + 2 * turn.Server.Whims.NextDouble();

    public static Temper TemperOf(Tables tables, long who)
    {
        var voice = PersonOf(tables, who).Voice;
        return tables.Rows<Temper>("server_voices").Values.FirstOrDefault(temper => temper.Voice == voice) ?? Temper.Usual;
    }

    /// <summary>A line of the player or of a neighbour, as the game reads it: who they are, what they say, and when.</summary>
    public static Body Describe(Turn turn, long who, string text, long at)
    {
        var body = new Body { ["pid"] = who, ["c"] = text, ["ct"] = at };
        if (who == turn.Player)
        {
            var role = turn.Of<Role>();
            (body["aid"], body["pn"], body["pv"]) = (0, role.PlayerName, 0);
            body["pp"] = turn.Of<Roster>().Heroes.GetValueOrDefault(role.Hero)?.Outfit ?? 0;
            return body;
        }

        var person = PersonOf(turn.Tables, who);
        (body["aid"], body["pn"], body["pv"]) = (who, turn.Tables.Text(person.Name, turn.Server.Language), 0);
        body["pp"] = HeroRow.Of(turn.Tables, person.Hero).SkinId?.FirstOrDefault() ?? 0;
        return body;
    }

    private static Person PersonOf(Tables tables, long who) => Person.Of(tables, who);

    private static List<KeyValuePair<long, Line>> LinesOf(Turn turn, long who, string occasion)
    {
        var (voice, level) = (PersonOf(turn.Tables, who).Voice, turn.Ledger.Level);
        return [.. turn.Tables.Rows<Line>("server_chat")
            .Where(row => row.Value.When == occasion && row.Value.Level <= level
                && (row.Value.Who == who || row.Value.Who == 0 && (row.Value.IsCommon || row.Value.Voice == voice)))];
    }

    private static KeyValuePair<long, Line> Choose(Turn turn, List<KeyValuePair<long, Line>> lines)
    {
        var weights = lines.ConvertAll(static row =>
            row.Value.Who != 0 ? OwnWeight : row.Value.IsCommon ? CommonWeight : TemperWeight);
        var at = turn.Server.Whims.Next(weights.Sum());
        var chosen = 0;
        while (at >= weights[chosen])
            at -= weights[chosen++];
        return lines[chosen];
    }

    /// <summary>
    /// Small letters with a space at both ends. Question marks stand alone, emoticons and other signs are spaces.
    /// </summary>
    private static string Words(string message)
    {
        var words = new System.Text.StringBuilder(" ");
        var isEmoticon = false;
        foreach (var letter in message.ToLowerInvariant())
        {
            isEmoticon = letter == '{' || isEmoticon && letter != '}';
            words.Append(letter is '?' or '？' or '؟' ? $" {letter} "
                : !isEmoticon && (char.IsLetterOrDigit(letter) || char.IsSurrogate(letter)) ? letter : ' ');
        }

        return words.Append(' ').ToString();
    }

    /// <param name="Who">Whose it is alone, or 0.</param>
    /// <param name="Voice">Whose temper it fits; none for everybody's.</param>
    /// <param name="Level">From which level of the player's on they know what it speaks of.</param>
    private sealed record Line(string When, long Who, string? Voice, string Text, int Level = 0)
    {
        public bool IsCommon => Who == 0 && string.IsNullOrEmpty(Voice);
    }

    /// <param name="Heard">A message with one of these words is about it.</param>
    private sealed record Topic(string When, string[] Heard);
}

/// <summary>How a temper behaves.</summary>
/// <param name="Wait">Seconds before an answer.</param>
/// <param name="Speaks">In how many cases of a hundred they answer after somebody else did; the others are chances in percent,
/// too.</param>
/// <param name="Accepts">Minutes before they accept a new friend.</param>
internal sealed record Temper(string Voice, double Wait, int Speaks, int Energy, int Joins, int Fights, int Accepts)
{
    public static readonly Temper Usual = new("", 5, 50, 60, 60, 10, 10);
}
