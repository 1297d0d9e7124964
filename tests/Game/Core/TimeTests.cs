/*
 * Checks how times are shown and counted: clock texts, the server's clock, countdowns of events
 * and spans told in words. Auxiliary holds the server's time, which moves on as the host runs and
 * serves as "now" for the day checks and for past times. A test that depends on the date therefore
 * sets the server time first. Other cases pass "now" in as text and need no clock.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public class TimeTests : IDisposable
{
    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Hours do not turn into days, so 360,000 seconds are "100:00:00", and a negative time shows
    /// zeros.
    /// </summary>
    [Theory]
    [InlineData(-1, "00:00:00")]
    [InlineData(5, "00:00:05")]
    [InlineData(3661, "01:01:01")]
    [InlineData(360_000, "100:00:00")]
    public void Durations_are_shown_as_clocks(long seconds, string clock)
    {
        Assert.Equal(clock, TimeManager.Instance.GetTimeClockText(seconds));
        // The extra 999 milliseconds must not reach the next second; for -1 they leave -1
        // millisecond, which shows zeros too.
        Assert.Equal(clock, TimeManager.Instance.GetMilliTimeClockText(seconds * 1000 + 999));
        Assert.Equal(clock, FerrowUtil.ToFomatTime(seconds, 0));
    }

    [Fact]
    public void The_servers_clock_goes_on_from_what_it_last_said()
    {
        Assert.Equal((uint)new DateTimeOffset(Time.UtcNow).ToUnixTimeSeconds(), Auxiliary.GetNowTime());
        // The later call replaces the earlier one, so three seconds on the clock says 5003.
        Auxiliary.SetServerTime(1000);
        Auxiliary.SetServerTime(5000);
        host.Run(3);
        Assert.Equal(5003u, Auxiliary.GetNowTime());
    }

    [Fact]
    public void Days_are_counted_from_the_servers_now()
    {
        var now = new DateTime(2026, 3, 10, 15, 0, 0, DateTimeKind.Local);
        // The half second shows that times are compared by whole seconds: 15:00:00 still counts as
        // now.
        Auxiliary.SetServerTime(new DateTimeOffset(now).ToUnixTimeSeconds() + 0.5);
        var times = TimeManager.Instance;
        // With isRetDay the result is in whole days, negative for a date ahead: midnight of the
        // 13th is two days and nine hours away, hence -2. Without it, the result is -1 for a past
        // time, 0 for now and 1 for a coming one.
        Assert.Equal(0, times.CheckTimeIsNowadays("260310", isyMd: true, isRetDay: true));
        Assert.Equal(-1, times.CheckTimeIsNowadays("260310", isyMd: true, isRetDay: false));
        Assert.Equal(1, times.CheckTimeIsNowadays("260310150001", isyMd: false, isRetDay: false));
        Assert.Equal(0, times.CheckTimeIsNowadays("260310150000", isyMd: false, isRetDay: false));
        Assert.Equal(-2, times.CheckTimeIsNowadays("260313", isyMd: true, isRetDay: true));
        Assert.Throws<FormatException>(() => times.CheckTimeNowadays("2026-03-10", isyMd: true));
        Assert.Equal("2026.03.10 15:00:00", times.GetAllTimeClockText(Auxiliary.GetNowTime()));
    }

    /// <summary>
    /// Seven days from March 1 end at 23:59:59 on March 7. From 10:20:30 on March 2 that leaves 5
    /// days and 13:39:29, written without a gap. The last second still counts as on, with zeros
    /// left.
    /// </summary>
    [Theory]
    [InlineData("2026-03-02 10:20:30", true, "513:39:29")]
    [InlineData("2026-03-07 23:59:59", true, "00:00:00")]
    [InlineData("2026-03-08 00:00:00", false, "")]
    [InlineData("2026-02-28 23:00:00", false, "")]
    [InlineData("", false, "")]
    public void Events_count_down_to_the_end_of_their_last_day(string now, bool isOn, string left)
    {
        Assert.Equal(left, FerrowUtil.DateToCountDown(now, 20260301, out var isCountDown, 7));
        Assert.Equal(isOn, isCountDown);
    }

    [Fact]
    public void Dates_of_the_server_give_the_days_and_seconds_between()
    {
        Assert.Equal(2, FerrowUtil.GetCountDownByTwoDay(260227, 260301));
        Assert.Equal(0, FerrowUtil.GetCountDownByTwoDay(260301, 260227));
        Assert.Equal(0, FerrowUtil.GetCountDownByTwoDay(0, 260227));
        // This countdown runs to midnight itself, so one minute into a single day 86,340 seconds
        // are left.
        Assert.Equal(86400 - 60, FerrowUtil.DateToLongCountDown("2026-03-01 00:01:00", 20260301, 1));
    }

    /// <summary>
    /// A unit gives way once it is exceeded: 60 seconds stay 60, and 61 become 1 minute. 65 days
    /// make 2 months and 800 days 2 years.
    /// </summary>
    [Theory]
    [InlineData(60, 60)]
    [InlineData(61, 1)]
    [InlineData(3600 * 5, 5)]
    [InlineData(86400 * 3, 3)]
    [InlineData(86400 * 65, 2)]
    [InlineData(86400 * 800, 2)]
    public void Past_times_are_told_in_their_largest_unit(long ago, int number)
    {
        var told = FerrowUtil.GetTimeDayBeforByTimestamp(Auxiliary.GetNowTime() - ago);
        Assert.Equal(number.ToString(CultureInfo.InvariantCulture), told);
    }

    /// <summary>
    /// The forms between slashes are for one, two, few and many. One and two drop the number; 103
    /// takes the form for few because of its last two digits, 03.
    /// </summary>
    [Theory]
    [InlineData(1, "منذ شهر")]
    [InlineData(2, "منذ شهرين")]
    [InlineData(9, "منذ 9 أشهر")]
    [InlineData(12, "منذ 12 شهرًا")]
    [InlineData(103, "منذ 103 أشهر")]
    public void Words_take_the_form_of_their_number(int number, string told) =>
        Assert.Equal(told, FerrowUtil.Bent($"منذ {number} شهر/شهرين/أشهر/شهرًا", number));

    /// <summary>
    /// The expected digits are those of both units run together: 90,061 seconds are 1 day and 01
    /// hour, "101". A zero second unit is left out, so 3605 gives "1", and 65 seconds asked for in
    /// days still give 1 minute 05.
    /// </summary>
    [Theory]
    [InlineData(90061, TimeType.All, "101")]
    [InlineData(90061, TimeType.Day, "1")]
    [InlineData(93600, TimeType.Hour, "2")]
    [InlineData(3605, TimeType.All, "1")]
    [InlineData(4200, TimeType.All, "110")]
    [InlineData(65, TimeType.All, "105")]
    [InlineData(65, TimeType.Day, "105")]
    [InlineData(0, TimeType.All, "")]
    public void Durations_are_told_in_two_units_at_most(long seconds, TimeType type, string numbers) =>
        Assert.Equal(numbers, string.Concat(DataUtil.GetTimeString(seconds, type).Where(char.IsAsciiDigit)));
}
