using System.Globalization;
using System.Text;
using Harbour.Engine;

namespace Harbour.Game;

public static partial class FerrowUtil
{
    /// <summary>The text followed by the values; the result ends before the first NUL character.</summary>
    public static string MoreStringFormat(string? text, params object?[]? values)
    {
        var joined = new StringBuilder(text);
        foreach (var value in values ?? [])
            joined.Append(value is float number ? NumberText.Of(number) : Json.TextOf(value));
        var whole = joined.ToString();
        var end = whole.IndexOf('\0');
        return end < 0 ? whole : whole[..end];
    }

    /// <summary>The number that the text tells; 0 when it is none or too large. So are the next ones.</summary>
    public static int StringToInt(string? text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static long StringToLong(string? text) =>
        long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static uint StringToUInt(string? text) =>
        uint.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static float StringToFloat(string? text) => (float)StringToDouble(text);

    public static double StringToDouble(string? text)
    {
        if (double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            return number;
        GameDebug.LogError(text + "to float error!", DebugLevel.None);
        return 0;
    }

    /// <summary>Numbers that are too large become the largest.</summary>
    public static int LongToInt(long number) => number > int.MaxValue ? int.MaxValue : unchecked((int)number);

    /// <summary>Numbers that are too large become the largest.</summary>
    public static uint LongToUInt(long number) => number > uint.MaxValue ? uint.MaxValue : unchecked((uint)number);

    /// <summary>Numbers that don't fit become 0.</summary>
    public static uint LongToUint(long number) => number is >= 0 and <= uint.MaxValue ? (uint)number : 0;

    /// <summary>Numbers below 0 become 0.</summary>
    public static uint IntToUint(int number) => (uint)Math.Max(0, number);

    /// <summary>The next lower whole number.</summary>
    public static long ToLong(float number) => (int)MathF.Floor(number);
}
