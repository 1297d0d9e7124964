using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Functions on texts: parts of them, tests, and what players may type.</summary>
public static partial class StringUtil
{
    /// <summary>The text with a part of it in small letters.</summary>
    public static string ToLower(string text, int index, int count) =>
        string.Concat(text.AsSpan(0, index), text.Substring(index, count).ToLowerInvariant(), text.AsSpan(index + count));

    /// <summary>The text with a part of it in capitals.</summary>
    public static string ToUpper(string text, int index, int count) =>
        string.Concat(text.AsSpan(0, index), text.Substring(index, count).ToUpperInvariant(), text.AsSpan(index + count));

    /// <summary>Between both ends, neither included. What is no number counts as 0.</summary>
    public static bool IsIn(string a, string start, string end) =>
        IsIn(a, FerrowUtil.StringToInt(start), FerrowUtil.StringToInt(end));

    public static bool IsIn(string a, int start, int end) => IsIn(FerrowUtil.StringToInt(a), start, end);

    public static bool IsIn(int a, int start, int end) => start < a && a < end;

    /// <summary>Four numbers up to 255 with dots between.</summary>
    public static bool ValidationIsIPAddress(string text) => IPAddress().IsMatch(text);

    /// <summary>True when a web address stands somewhere in the text.</summary>
    public static bool ValidationIsUrl(string text) => Url().IsMatch(text);

    public static bool ValidationIsEmail(string text) => Email().IsMatch(text);

    /// <summary>What is wrong with an account name, for the player to read; null when nothing is.</summary>
    public static string? ValidationIsUserAccount(string account, int start, int end)
    {
        if (!IsIn(account.Length, start, end))
            return TI18N.GetLang(102137);
        return AccountStart().IsMatch(account) ? null : TI18N.GetLang(102138);
    }

    /// <summary>What is wrong with a password, for the player to read; null when nothing is.</summary>
    public static string? ValidationPWDString(string password, int start, int end)
    {
        if (!IsIn(password.Length, start, end))
            return TI18N.GetLang(102139);
        return PasswordStart().IsMatch(password) ? null : TI18N.GetLang(102140);
    }

    /// <summary>Replaces a part of the text, wherever else it stands too. The part is told by its start and length.</summary>
    public static string StrReplace(string text, string newText, int index, int endIndex)
    {
        var cut = SubString(text, endIndex, index);
        return cut.Length == 0 ? text : text.Replace(cut, newText, StringComparison.Ordinal);
    }

    /// <summary>Removes a part of the text, told by its start and length.</summary>
    public static string StrRemove(string text, int index, int endIndex) =>
        index >= text.Length ? text : text.Remove(index, Math.Min(endIndex, text.Length - index));

    public static string StrConcat(string text, string newText, string separator) => text + separator + newText;

    /// <summary>True when there is nothing but white space.</summary>
    public static bool IsEmpty(string text) => string.IsNullOrWhiteSpace(text);

    /// <summary>Digits with at most one dot, and a sign before them.</summary>
    public static bool IsNumeric(string? text) => !string.IsNullOrEmpty(text) && Numeric().IsMatch(text);

    /// <summary>Digits, and a sign before them.</summary>
    public static bool IsInt(string? text) => !string.IsNullOrEmpty(text) && Whole().IsMatch(text);

    /// <summary>Digits with at most one dot.</summary>
    public static bool IsUnsign(string? text) => !string.IsNullOrEmpty(text) && Unsigned().IsMatch(text);

    /// <summary>Keys and values by turns from "a=1;b=2;"; none when they aren't pairs.</summary>
    public static string[] Params2Array(string? param)
    {
        var text = param?.Trim() ?? "";
        if (text.Length <= 2)
            return [];
        if (text.EndsWith(';'))
            text = text[..^1];
        var pieces = text.Split('=', ';');
        return pieces.Length % 2 == 0 ? pieces : [];
    }

    /// <summary>The text from a place on, with at most so many characters.</summary>
    public static string SubString(string text, int maxNum, int index = 0) =>
        index >= text.Length ? "" : text.Substring(index, Math.Min(maxNum, text.Length - index));

    /// <summary>The number of characters without white space.</summary>
    public static int GetStrLength(string text) => text.Count(static c => !char.IsWhiteSpace(c));

    public static string[] SplitString(string text, char separator) => text.Length == 0 ? [] : text.Split(separator);

    /// <summary>What stands before and after the first separator. Without one: false and two empty texts.</summary>
    public static bool KeyValue(string text, out string key, out string value, char separator)
    {
        var at = text.IndexOf(separator);
        (key, value) = at < 0 ? ("", "") : (text[..at], text[(at + 1)..]);
        return at >= 0;
    }

    /// <summary>The numbers of all points, each followed by a comma.</summary>
    public static string PathToString(IEnumerable<Vector3> points)
    {
        var text = new StringBuilder();
        foreach (var point in points)
            text.Append($"{NumberText.Of(point.X)},{NumberText.Of(point.Y)},{NumberText.Of(point.Z)},");
        return text.ToString();
    }

    /// <summary>Letters and digits of any script and "_", at least one.</summary>
    public static bool IsLegal(string? text) =>
        !string.IsNullOrEmpty(text) && text.All(static c => char.IsLetterOrDigit(c) || c == '_');

    /// <summary>The length in bytes as the server counts it.</summary>
    public static int GetStringLength(string text) => Encoding.UTF8.GetByteCount(text);

    public static string BuildStringOptimized(params string?[] texts) => string.Concat(texts);

    /// <summary>The text with the letters A to Z in small.</summary>
    public static string BuildStringToLower(string text) => string.Create(text.Length, text, static (to, from) =>
    {
        for (var i = 0; i < to.Length; i++)
            to[i] = char.IsAsciiLetterUpper(from[i]) ? (char)(from[i] + 32) : from[i];
    });

    [GeneratedRegex(@"^(?:(25[0-5]|2[0-4]\d|[0-1]\d{2}|[1-9]?\d)(\.(?!\z)|\z)){4}\z")]
    private static partial Regex IPAddress();

    [GeneratedRegex(@"http(s)?://([\w-]+\.)+[\w-]+(/[\w- ./?%&=]*)?")]
    private static partial Regex Url();

    [GeneratedRegex(@"^\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*\z")]
    private static partial Regex Email();

    [GeneratedRegex(@"^[0-9.@]")]
    private static partial Regex AccountStart();

    [GeneratedRegex(@"^[a-zA-Z0-9.@]")]
    private static partial Regex PasswordStart();

    [GeneratedRegex(@"^[+-]?\d*[.]?\d*\z")]
    private static partial Regex Numeric();

    [GeneratedRegex(@"^[+-]?\d*\z")]
    private static partial Regex Whole();

    [GeneratedRegex(@"^\d*[.]?\d*\z")]
    private static partial Regex Unsigned();
}
