/*
 * Checks three pure rules of the guild screens: the sort order of envelopes, who had the most luck
 * with one, and the seconds until a daily opening. The tests call the comparer and the static
 * methods directly with made-up values, so they need neither a running game nor any clean-up.
 */
namespace Harbour.Game.Tests;

/// <summary>What the game shows of a guild's activities: order, luck, hours.</summary>
public sealed class GuildActivityTests
{
    [Fact]
    public void Envelopes_to_open_come_first_and_of_them_those_that_stay_longest()
    {
        List<RedPack> packs = [.. new[] { (1, 50), (0, 10), (3, 90), (0, 40) }.Select(static pack => new RedPack { redPackstate = (CollectState)pack.Item1, DissapearTime = pack.Item2 })];
        packs.Sort(new RedPackComparer());
        // State 0 comes first, with the longer time ahead. The others do not follow that rule, as
        // 50 stands before 90.
        Assert.Equal([40, 10, 50, 90], packs.Select(static pack => pack.DissapearTime));
    }

    /// <summary>
    /// With equal amounts the earlier time wins, and if the times are equal too, the later entry in
    /// the list.
    /// </summary>
    [Theory]
    [InlineData(5, 10, 8, 20, 1)]
    [InlineData(8, 10, 5, 20, 0)]
    [InlineData(8, 10, 8, 20, 0)]
    [InlineData(8, 10, 8, 10, 1)]
    public void The_luckiest_has_most_or_was_first(int one, int at, int other, int then, int luckiest) => Assert.Equal(luckiest, RedPackTip.Luckiest(
        [new() { getnum = one, getTime = at }, new() { getnum = other, getTime = then, index = 1 }])!.index);

    /// <summary>
    /// -1 means open now. The end itself is already closed: at 21:00 the wait is 23 hours, until
    /// 20:00 the next day.
    /// </summary>
    [Theory]
    [InlineData("2000", "2100", "19:30", 1800)]
    [InlineData("2000", "2100", "20:15", -1)]
    [InlineData("2000", "2100", "21:00", 23 * 3600)]
    [InlineData("2000", "2130", "21:29:59", -1)]
    [InlineData("2000", "2130", "22:10", 21 * 3600 + 3000)]
    [InlineData("0000", "2400", "23:59:59", -1)]
    public void The_guest_receives_at_her_hours(string begin, string end, string now, int seconds) =>
        Assert.Equal(seconds, UISocietyBossPanel.SecondsUntil(begin, end, TimeSpan.Parse(now, System.Globalization.CultureInfo.InvariantCulture)));
}
