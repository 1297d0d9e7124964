using System.Globalization;

namespace Harbour.Client;

/// <summary>One line of a drive script: what the player does, to which object, and how.</summary>
public sealed record DriveStep(int Line, string Verb, string Path, string Rest);

/// <summary>A step that can't be read, or that the game didn't let happen.</summary>
public sealed class DriveException(string message) : Exception(message);

/// <summary>
/// A player's steps, one a line: tap, touch, dab, type, wait, gone, see, key, strike, hold, let, drag, press, release, pass, watch, open, say, gift, resize,
/// picture, dots, film, led, night, follow, evening, visit, haste, memory, toll, words, faces, team, leave, level. Empty lines and those that begin with # say nothing. A path with blanks stands in quotes.
/// </summary>
public static class DriveScript
{
    private static readonly string[] Verbs =
    [
        "tap", "touch", "dab", "type", "wait", "gone", "see", "key", "strike", "hold", "let", "drag", "press", "release", "pass", "watch", "open", "say", "gift", "resize",
        "picture", "dots", "film", "led", "night", "follow", "evening", "visit", "haste", "memory", "redraw", "team", "toll", "words", "faces", "crowd", "steer", "guests", "leave", "level",
    ];

    public static IReadOnlyList<DriveStep> Read(string text)
    {
        var steps = new List<DriveStep>();
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var rest = line.Trim();
            if (rest.Length == 0 || rest[0] == '#')
                continue;
            var verb = Word(ref rest);
            if (!Verbs.Contains(verb))
                throw new DriveException($"line {number}: there is no step \"{verb}\", only {string.Join(", ", Verbs)}");
            steps.Add(new DriveStep(number, verb, Word(ref rest), rest));
        }

        return steps;
    }

    /// <summary>What is played until the player leaves the game, and what after each return; a script for who has played before begins with one. What holds
    /// for the script holds for each.</summary>
    public static IReadOnlyList<DriveStep>[] Visits(IReadOnlyList<DriveStep> steps)
    {
        var (visits, rules) = (new List<List<DriveStep>> { new() }, steps.Where(static step => step.Verb is "led" or "night").ToArray());
        foreach (var step in steps)
        {
            if (step.Verb == "leave")
                visits.Add([step, .. rules]);
            else
                visits[^1].Add(step);
        }

        return [.. visits.Where(static visit => visit.Count > 0)];
    }

    /// <summary>Seconds or pixels in a step; the default when none are given.</summary>
    public static float Number(string text, float otherwise)
    {
        if (text.Length == 0)
            return otherwise;
        return float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw new DriveException($"\"{text}\" is no number");
    }

    private static string Word(ref string rest)
    {
        var quoted = rest.StartsWith('"');
        var end = quoted ? rest.IndexOf('"', 1) : rest.IndexOf(' ');
        var word = end < 0 ? rest.Trim('"') : rest[(quoted ? 1 : 0)..end];
        rest = end < 0 ? "" : rest[(end + 1)..].Trim();
        return word;
    }
}
