using System.Globalization;

namespace Harbour.Game;

/// <summary>Turns the server's times into what panels show: clocks, dates, days between.</summary>
public sealed partial class TimeManager : Singleton<TimeManager>
{
    /// <summary>The local date and time of whole seconds since 1970.</summary>
    public DateTime ConvertIntDateTime(long d) => DateTimeOffset.FromUnixTimeSeconds(d).LocalDateTime;

    /// <summary>A duration as hours, minutes and seconds; the hours go on past a day.</summary>
    public string GetTimeClockText(long timeSecond) =>
        timeSecond < 1 ? "00:00:00" : $"{timeSecond / 3600:00}:{timeSecond / 60 % 60:00}:{timeSecond % 60:00}";

    /// <summary>As <see cref="GetTimeClockText"/>, for milliseconds.</summary>
    public string GetMilliTimeClockText(long timeSecond) => GetTimeClockText(timeSecond / 1000);

    /// <summary>The local date and time of whole seconds since 1970, as text.</summary>
    public string GetAllTimeClockText(long timeSecond) =>
        ConvertIntDateTime(timeSecond).ToString("yyyy.MM.dd HH:mm:ss", CultureInfo.InvariantCulture);

    public string GetGameTime(DateTime dTime) => dTime.ToString("HH:mm:ss", CultureInfo.InvariantCulture);

    /// <summary>
    /// With <paramref name="isRetDay"/> the whole days since the given time; else 1 when it is still to come, 0 now, -1 past.
    /// </summary>
    /// <exception cref="FormatException">The text isn't "yyMMdd" (<paramref name="isyMd"/>) or "yyMMddHHmmss".</exception>
    public int CheckTimeIsNowadays(string givenTime, bool isyMd, bool isRetDay)
    {
        var since = CheckTimeNowadays(givenTime, isyMd);
        return isRetDay ? since.Days : -Math.Sign(since.Ticks);
    }

    /// <summary>Time since the given one.</summary>
    /// <inheritdoc cref="CheckTimeIsNowadays"/>
    public TimeSpan CheckTimeNowadays(string givenTime, bool isyMd) => ConvertIntDateTime(Auxiliary.GetNowTime())
        - DateTime.ParseExact(givenTime, isyMd ? "yyMMdd" : "yyMMddHHmmss", CultureInfo.InvariantCulture);
}
