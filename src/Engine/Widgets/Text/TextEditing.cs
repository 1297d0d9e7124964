using System.Globalization;

namespace Harbour.Engine;

/// <summary>A text with a caret and a selection, and what typing does to it.</summary>
internal sealed class TextEditing
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>Where the selection began; at the caret when nothing is selected.</summary>
    public int Anchor { get; private set; }

    public int Start => Math.Min(Caret, Anchor);

    public int End => Math.Max(Caret, Anchor);

    public string Selected => Text[Start..End];

    /// <summary>Another text, with the caret at its end.</summary>
    public void Reset(string text) => (Text, Caret, Anchor) = (text, text.Length, text.Length);

    public void Select(int anchor, int caret) =>
        (Anchor, Caret) = (Math.Clamp(anchor, 0, Text.Length), Math.Clamp(caret, 0, Text.Length));

    public void SelectWord(int at) =>
        Select(at == Text.Length || !IsWordStart(at) ? Next(at, -1, byWord: true) : at, Next(at, 1, byWord: true));

    /// <summary>Puts the caret somewhere, and drags the selection along or drops it.</summary>
    public void MoveTo(int place, bool selects) => Select(selects ? Anchor : place, place);

    /// <summary>One letter or word on. Without selecting, a selection first shrinks to its end on that side.</summary>
    public void Move(int way, bool byWord, bool selects)
    {
        if (Start < End && !selects && !byWord)
            MoveTo(way < 0 ? Start : End, selects: false);
        else
            MoveTo(Next(Caret, way, byWord), selects);
    }

    /// <summary>Writes in the selection's place, as much as the limit allows; 0 for any length.</summary>
    public void Write(string letters, int limit)
    {
        var room = limit > 0 ? Math.Max(0, limit - (Text.Length - Selected.Length)) : letters.Length;
        letters = Cut(letters, room);
        var caret = Start + letters.Length;
        Text = string.Concat(Text.AsSpan(0, Start), letters, Text.AsSpan(End));
        Select(caret, caret);
    }

    /// <summary>Takes away the selection, else a letter or word beside the caret.</summary>
    public void Erase(int way, bool byWord)
    {
        if (Start == End)
            MoveTo(Next(Caret, way, byWord), selects: true);
        Write("", 0);
    }

    /// <summary>The beginning of a text, without half a character at its end.</summary>
    public static string Cut(string text, int length)
    {
        if (text.Length <= length)
            return text;
        return text[..(length > 0 && char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];
    }

    /// <summary>The next place at which a caret can stand.</summary>
    public int Next(int from, int way, bool byWord)
    {
        int[] places = [.. StringInfo.ParseCombiningCharacters(Text), Text.Length];
        do
            from = way > 0 ? Array.Find(places, p => p > from) is var next and > 0 ? next : Text.Length
                : Array.FindLast(places, p => p < from);
        while (byWord && from > 0 && from < Text.Length && !IsWordStart(from));
        return from;
    }

    private bool IsWordStart(int at) => !char.IsWhiteSpace(Text[at]) && (at == 0 || char.IsWhiteSpace(Text[at - 1]));
}
