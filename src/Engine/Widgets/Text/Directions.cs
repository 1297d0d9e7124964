namespace Harbour.Engine;

/// <summary>
/// Works out in which direction each character of a line runs: Arabic to the left, everything else and numbers to the
/// right. Even levels run to the right, odd ones to the left; higher ones lie inside lower ones.
/// </summary>
internal static class Directions
{
    private enum Kind : byte { Right, Left, Number, Neutral }

    /// <summary>True when the text begins in a language that runs to the left.</summary>
    public static bool RunsLeft(ReadOnlySpan<char> text)
    {
        foreach (var c in text)
        {
            var kind = KindOf(c);
            if (kind is Kind.Left or Kind.Right)
                return kind == Kind.Left;
        }

        return false;
    }

    public static void Find(ReadOnlySpan<char> text, Span<byte> levels)
    {
        levels.Clear();
        if (!ContainsLeft(text))
            return;
        var kinds = text.Length <= 512 ? stackalloc Kind[text.Length] : new Kind[text.Length];
        for (var i = 0; i < text.Length; i++)
            kinds[i] = KindOf(text[i]);
        JoinNumbers(text, kinds);

        var whole = RunsLeft(text) ? 1 : 0;
        var before = whole == 1 ? Kind.Left : Kind.Right;
        for (var i = 0; i < text.Length; i++)
        {
            if (kinds[i] == Kind.Neutral)
            {
                var end = i;
                while (end < text.Length && kinds[end] == Kind.Neutral)
                    end++;
                var after = end < text.Length ? kinds[end] : Kind.Neutral;
                if (after == Kind.Number)
                    after = before == Kind.Right ? Kind.Right : Kind.Left;
                var level = after == before ? LevelOf(before, whole) : whole;
                levels[i..end].Fill((byte)level);
                i = end - 1;
                continue;
            }

            // A number after Latin letters belongs to them.
            levels[i] = (byte)(kinds[i] == Kind.Number && before == Kind.Left ? 2 : LevelOf(kinds[i], whole));
            if (kinds[i] != Kind.Number)
                before = kinds[i];
        }
    }

    private static int LevelOf(Kind kind, int whole) => kind == Kind.Left ? 1 : whole * 2;

    /// <summary>Signs and marks inside or right at a number belong to it: "+64", "1,284,500", "86/120", "6%".</summary>
    private static void JoinNumbers(ReadOnlySpan<char> text, Span<Kind> kinds)
    {
        for (var i = 0; i < text.Length; i++)
        {
            if (kinds[i] != Kind.Neutral)
                continue;
            var (after, before) = (i + 1 < text.Length && kinds[i + 1] == Kind.Number, i > 0 && kinds[i - 1] == Kind.Number);
            if ((after && before && text[i] is ',' or '.' or '/' or ':' or '-' or '+')
                || (after && text[i] is '+' or '-' or '$' or '#') || (before && text[i] is '%' or '°'))
                kinds[i] = Kind.Number;
        }
    }

    private static bool ContainsLeft(ReadOnlySpan<char> text)
    {
        foreach (var c in text)
        {
            if (c >= 0x590 && KindOf(c) == Kind.Left)
                return true;
        }

        return false;
    }

    private static Kind KindOf(char c) => c switch
    {
        >= '0' and <= '9' or >= '\u0660' and <= '\u0669' => Kind.Number,
        '\u200E' => Kind.Right,
        >= '\u0590' and < '\u0900' or '\u200F' or >= '\uFB1D' and < '\uFE00' or >= '\uFE70' and < '\uFEFF' => Kind.Left,
        _ => char.IsLetter(c) || char.IsSurrogate(c) ? Kind.Right : Kind.Neutral,
    };
}
