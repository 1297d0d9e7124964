using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Colours of lines on the developers' screen log.</summary>
public enum DebugNetMessageColorType { black, yellow, red, green, white }

public static partial class FerrowUtil
{
    private const int LevelWord = 100734;

    /// <summary>A hero's or pet's level as the language says it.</summary>
    public static string LevelText(int level) => WithLevel(TI18N.GetLang(LevelWord), level);

    /// <summary>
    /// What is said of a level stands before it, in simplified Chinese after it; so does what begins with the traditional sign
    /// for it.
    /// </summary>
    public static string WithLevel(string? words, int level) =>
        DataDefine.languageType == LanguageType.chinese || words is ['級', ..] ? level + words : words + level;

    /// <summary>Between a name and what is told of it.</summary>
    public static string Colon => DataDefine.IsChinese ? "：" : ": ";

    /// <summary>How panels show every amount, price and power: 12,345.</summary>
    public static string Amount(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>The same for values that aren't whole, with one digit after the point.</summary>
    public static string Amount(double number) => number.ToString("#,0.#", CultureInfo.InvariantCulture);

    /// <summary>The number that such a text tells; 0 when it is none.</summary>
    public static int AmountOf(string? text) =>
        int.TryParse(text, NumberStyles.Integer | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out var number)
        ? number : 0;

    /// <summary>An amount in a few characters, cut, not rounded: 1.2K, or 12万 in Chinese.</summary>
    public static string ToFomatMomey(long momey)
    {
        var digits = momey.ToString(CultureInfo.InvariantCulture);
        if (DataDefine.languageType == LanguageType.chinese)
        {
            return momey switch
            {
                >= 100_000_000 => MoreStringFormat((momey * 1e-8).ToString("F2", CultureInfo.InvariantCulture)[..^1], "亿"),
                >= 100_000 => MoreStringFormat(digits[..^4], "万"),
                _ => digits,
            };
        }

        return momey switch
        {
            >= 1_000_000_000 => Cut(9, "B"),
            >= 1_000_000 => Cut(6, "M"),
            >= 1_000 => Cut(3, "K"),
            _ => digits,
        };

        string Cut(int places, string unit) => MoreStringFormat(digits[..^places], ".", digits[^places], unit);
    }

    /// <summary>True when there is a Chinese character.</summary>
    public static bool IsChinesLanguage(string text) => text.Any(static c => c is >= '\u4E00' and <= '\u9FBB');

    /// <summary>True when there is a character beyond ASCII.</summary>
    public static bool IsChinaString(string text) => text.Any(static c => c >= '\u0080');

    /// <summary>Whether the text keeps to a length; all but ASCII letters and digits count twice.</summary>
    public static bool strLengthLegal(string text, int length) =>
        length >= text.Sum(static c => char.IsAsciiLetterOrDigit(c) ? 1 : 2);

    /// <summary>The file name of a resource bundle.</summary>
    public static string SerializedABEctension(string name) =>
        name.EndsWith(".vorrel", StringComparison.Ordinal) ? name : name + ".vorrel";

    /// <summary>The values in their order; none when there is no map.</summary>
    public static List<TValue> GetListByDictionary<TKey, TValue>(IReadOnlyDictionary<TKey, TValue>? map) =>
        [.. map?.Values ?? []];

    /// <summary>Writes a coloured line on the developers' screen log.</summary>
    public static void DebugLog(DebugNetMessageColorType colour, string text) =>
        GameDebugLog.Log($"<color={colour}>{text}</color>");

    /// <summary>Uploads a text to the store of records. Nobody waits for it or hears whether it arrived.</summary>
    public static void HttpSendStr(string fileName, string recordData) => Web.PostText(Global.replayNetUrl, recordData);
}
