using System.Globalization;
using System.Text.RegularExpressions;

namespace Harbour.Game;

public static partial class FerrowUtil
{
    private const int Minute = 60;
    private const int Hour = 60 * Minute;
    private const int Day = 24 * Hour;

    /// <summary>At least two digits.</summary>
    public static string unitFormat(long i) => i is >= 0 and <= 9 ? "0" + i : i.ToString(CultureInfo.InvariantCulture);

    /// <summary>A duration in seconds: as a clock whose hours go on past a day (0), or as days and a clock (1).</summary>
    public static string ToFomatTime(long time, byte type) => type switch
    {
        0 => time < 1 ? "00:00:00" : Clock(time / Hour, time),
        1 => time < 1 ? TI18N.GetLang(100532) : time / Day + TI18N.GetLang(100042) + "|" + Clock(time % Day / Hour, time),
        _ => "",
    };

    /// <summary>
    /// What is left of an event that began at the start of a day (yyyyMMdd) and lasts some days; before and after it the text
    /// for ended ones.
    /// </summary>
    public static string DateToCountDown(string serverTime, int startDate, out bool isCountDown, int sovereignDay)
    {
        var span = Since(startDate, serverTime) ?? TimeSpan.MinValue;
        var left = sovereignDay - span.Days - 1;
        isCountDown = span >= TimeSpan.Zero && left >= 0;
        return isCountDown
            ? $"{(left > 0 ? left + TI18N.GetLang(100042) : "")}{23 - span.Hours:00}:{59 - span.Minutes:00}:{59 - span.Seconds:00}"
            : TI18N.GetLang(100519);
    }

    /// <summary>The seconds left of such an event; below 0 once it is over.</summary>
    public static long DateToLongCountDown(string serverTime, int startDate, int sovereignDay) =>
        Since(startDate, serverTime) is { } span ? (long)sovereignDay * Day - (long)span.TotalSeconds : 0;

    /// <summary>The days from one date to another (yyMMdd each), at least 0.</summary>
    public static int GetCountDownByTwoDay(int serverDay, int lastDay) =>
        DateOf(20000000 + serverDay) is { } from && DateOf(20000000 + lastDay) is { } to ? Math.Max(0, (to - from).Days) : 0;

    /// <summary>What is left, as one reckons with it: from a day on "1 d 15 h", then a clock.</summary>
    public static string TimeLeft(long seconds) =>
        seconds < Day ? ToFomatTime(seconds, 0) : DataUtil.GetTimeString(seconds, TimeType.All).TrimEnd();

    /// <summary>So many units of time ago, by the text of that unit.</summary>
    public static string Ago(long number, int unit) => Bent(Told(unit, number.ToString(CultureInfo.InvariantCulture)), number);

    /// <summary>
    /// A text with the form of its word that goes with a number. Arabic ones have four, "شهر/شهرين/أشهر/شهرًا": for one, two, a
    /// few and more. Those for one and two say the number themselves.
    /// </summary>
    public static string Bent(string text, long number)
    {
        var form = number switch
        {
            1 => "$2",
            2 => "$3",
            _ => (number % 100) switch { >= 3 and <= 10 => "$1$4", > 10 => "$1$5", _ => "$1$2" },
        };
        return Forms().Replace(text, form);
    }

    /// <summary>A number before the text of its unit.</summary>
    public static string Count(long number, int unit) => Bent(number + TI18N.GetLang(unit), number);

    /// <summary>How long ago a time was, in its largest unit; seconds since 1970.</summary>
    public static string GetTimeDayBeforByTimestamp(long destTime)
    {
        var ago = Auxiliary.GetNowTime() - destTime;
        var word = ago >= 0 ? 101802 : 101803;
        if (ago < 1)
            return Told(word, TI18N.GetLang(101804));
        var (unit, key) = ago switch
        {
            <= Minute => (1, 100533),
            _ when ago / Minute <= 60 => (Minute, 101097),
            _ when ago / Hour <= 24 => (Hour, 101096),
            _ when ago / Day <= 30 => (Day, 100042),
            _ when ago / (30 * Day) <= 12 => (30 * Day, 100794),
            _ => (360 * Day, 100793),
        };
        return Told(word, Count(ago / unit, key).TrimEnd());
    }

    [GeneratedRegex(@"([0-9]+ )?([\p{L}\p{M}]+)/([\p{L}\p{M}]+)/([\p{L}\p{M}]+)/([\p{L}\p{M}]+)")]
    private static partial Regex Forms();

    /// <summary>A text around what it tells; that alone while there are no texts.</summary>
    private static string Told(int text, string what) =>
        TI18N.GetLang(text) is { Length: > 0 } words ? string.Format(CultureInfo.InvariantCulture, words, what) : what;

    private static string Clock(long hours, long time) =>
        StringUtil.BuildStringOptimized(unitFormat(hours), ":", unitFormat(time / Minute % 60), ":", unitFormat(time % 60));

    private static TimeSpan? Since(int startDate, string serverTime) => DateOf(startDate) is { } start
        && DateTime.TryParse(serverTime, CultureInfo.InvariantCulture, DateTimeStyles.None, out var now) ? now - start : null;

    private static DateTime? DateOf(int date) => DateTime.TryParseExact(date.ToString(CultureInfo.InvariantCulture), "yyyyMMdd",
        CultureInfo.InvariantCulture, DateTimeStyles.None, out var day) ? day : null;
}
