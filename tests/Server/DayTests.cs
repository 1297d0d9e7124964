using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>What can be had once a day can be had again from the player's own midnight on.</summary>
public sealed class DayTests() : TownTests(new Town(pack: TestPack.Folder))
{
    [Fact]
    public void A_day_ends_at_the_players_midnight()
    {
        town.Clock.Zone = TimeZoneInfo.CreateCustomTimeZone("east", TimeSpan.FromHours(11), "east", "east"); // 23:00 there
        Ok(Ask.Share);
        Assert.Equal(1, (int)Ok(Ask.Shared)["isshare"]!);
        town.Clock.Now += TimeSpan.FromHours(2);
        Assert.Equal(0, (int)Ok(Ask.Shared)["isshare"]!);
    }
}
