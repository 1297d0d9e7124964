using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What other people wrote, made fit for a label: it stands there as they wrote it and does nothing. Emoticons are the only thing
/// in it that is more than its letters.
/// </summary>
public static partial class ChatText
{
    private const int MostLetters = 200, MostInName = 24;

    /// <summary>Emoticons that players can choose; others are the badges of channels.</summary>
    private const int Face = 2;

    /// <summary>Takes no room.</summary>
    private const char Joiner = '\u2060';

    // Letters of no width that run one way.
    private const char ToTheRight = '\u200E', ToTheLeft = '\u200F';

    /// <summary>More marks on one letter would be drawn over the lines above and below.</summary>
    private const int MostMarks = 3;

    /// <summary>
    /// What a line of the chat says. News are the game's own words, with colours; names in them were made fit before.
    /// </summary>
    public static string Of(ChatData line) =>
        (ChatType)line.Type is ChatType.SystemChat or ChatType.Personage ? line.ChatContent : Plain(line.ChatContent);

    /// <summary>A message. What it ends with stays at its end, also among words that run the other way.</summary>
    public static string Plain(string? written)
    {
        var text = WithFaces(written);
        return text.FirstOrDefault(char.IsLetter) is not '\0' and var letter
            && (letter is >= '\u0590' and < '\u0900') != Mirroring.TextRTL
            ? text + (Mirroring.TextRTL ? ToTheRight : ToTheLeft) : text;
    }

    private static string WithFaces(string? written) =>
        Emoticon().Replace(Label.Escape(Clean(written, MostLetters)), static code =>
        EmotionData.FindFace(code.Value) is { type: Face } ? code.Value : "{" + Joiner + code.Value[1..]);

    /// <summary>A name: without emoticons, too.</summary>
    public static string Name(string? written) =>
        Label.Escape(Clean(written, MostInName)).Replace("{", "{" + Joiner, StringComparison.Ordinal);

    /// <summary>
    /// One line without what can't be seen: control characters, and those that turn the direction of what follows.
    /// </summary>
    private static string Clean(string? written, int most)
    {
        var (text, marks, letters) = (new StringBuilder(), 0, 0);
        foreach (var letter in (written ?? "").EnumerateRunes())
        {
            switch (Rune.GetUnicodeCategory(letter))
            {
                case UnicodeCategory.Control or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator:
                    text.Append(' ');
                    continue;
                case UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark when ++marks > MostMarks:
                case UnicodeCategory.Format when letter.Value is not (0x200C or 0x200D):
                    continue;
                case not (UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark):
                    marks = 0;
                    break;
            }

            if (++letters > most)
                return text.Append('…').ToString();
            text.Append(letter.ToString());
        }

        return text.ToString();
    }

    [GeneratedRegex(@"\{[0-9]+\}")]
    private static partial Regex Emoticon();
}
