/*
 * Checks the order in which guild members are listed and how the time since their last visit is
 * worded. The sorting reads the player's id and the member list from singletons, which the test
 * fills first, while the wording depends on its argument alone. The Host is created for each test
 * and disposed after it.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>How the guild's members are listed.</summary>
public sealed class GuildMemberTests : IDisposable
{
    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_player_stands_first_then_who_is_there_and_nobody_gets_lost()
    {
        playerData.GetInstance().selfData.playerId = 3;
        SocietyManager.Single().societyMemberlist = [Member(1, false), Member(2, true), Member(3, false), Member(4, true)];
        // Player 3 leads although absent, followed by 2 and 4, who are there, and then 1. The
        // index is renumbered from 1.
        Assert.Equal([(3, 1), (2, 2), (4, 3), (1, 4)], UIHaveJoinSocietyPanel.SortMemberDataList().Select(static member => (member.playerId, member.index)));
        // The sort must not take the player out of the shared list itself.
        Assert.Equal(4, SocietyManager.Single().societyMemberlist.Count);
    }

    /// <summary>
    /// Months count as 30 days: 2591999 is one second short of 30 days, and 31103999 one second
    /// short of twelve such months. Only the leading number is checked, not the unit's name.
    /// </summary>
    [Theory]
    [InlineData(59, "59")]
    [InlineData(3599, "59")]
    [InlineData(3600, "1")]
    [InlineData(86399, "23")]
    [InlineData(2591999, "29")]
    [InlineData(31103999, "11")]
    [InlineData(-5, "0")] // the clocks of game and server differ a little
    public void Absence_is_told_in_the_largest_unit_that_fits(long seconds, string told) => Assert.StartsWith(told, SocietyTexts.ReturnTime(seconds));

    private static SocietyMemberData Member(long id, bool isThere) => new() { playerId = id, state = isThere };
}
