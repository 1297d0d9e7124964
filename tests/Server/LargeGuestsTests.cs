/*
 * Plays one large guest through a test connection and checks what its health, the rankings and the
 * player's purse show. The constructor sets the clock to a Sunday and puts experience and three
 * heroes straight into the player's state. A test then goes through Visit, Share and End in that
 * order, while Pass moves the clock in place of waiting. Replies come over the connection, whereas
 * Diamonds reads what was stored.
 */
using System.Text.Json.Nodes;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>The large guests as a game asks for them, honest or not.</summary>
public sealed class LargeGuestsTests : IDisposable
{
    private const int Nod = 20100, Easy = 20101, Normal = 20102;
    private const int Rowan = 201001000, Skerry = 201000900, Siskin = 201001500;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly long player;
    private readonly Peer peer;

    public LargeGuestsTests()
    {
        town.Clock.Now = new DateTimeOffset(2026, 3, 1, 12, 0, 0, TimeSpan.Zero); // a Sunday
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
        town.Server.Do(player, static turn =>
        {
            turn.Ledger.Give(Thing.AccountExperience, 18500);
            foreach (var hero in (int[])[Rowan, Skerry, Siskin])
                turn.Of<Roster>().Heroes[hero] = new Hero { Level = 60, Star = 6, Grade = 10 };
        });
    }

    public void Dispose() => town.Dispose();

    [Fact]
    public void Neighbours_help_while_somebody_fights_and_only_then()
    {
        Assert.Equal(1, Share());
        Visit(Easy, Rowan);
        Assert.Equal(1, Share());
        // The player has hit nothing yet, so the 0.02 lost in these 8 seconds is the neighbours'
        // work. The player's 33660 is 0.01 of 3366000, hence 0.97, and the damage in the ranks
        // adds up to the same 0.03.
        Pass(8);
        Assert.Equal(0.98, Share(), 0.0001);
        Assert.Equal(0.97, Share(hit: 33660), 0.0001);
        var ranks = peer.Ask(9847, $$"""{"arg1":{{Nod}},"arg2":1}""");
        Assert.Equal(33660, (int)ranks["mine"]!["damage"]!);
        Assert.Equal(0.03, ranks["data"]!.AsArray().Sum(static row => (double)row!["damage"]!) / 3366000, 0.002);
        Assert.Equal(0, End(Easy));
        // After the end, neither 8 more seconds nor another hit of 33660 takes anything off.
        Pass(8);
        Assert.Equal(0.97, Share(hit: 33660), 0.0001);
    }

    [Fact]
    public void A_visit_is_paid_once_and_the_place_with_the_last_one_of_the_day()
    {
        Visit(Easy, Rowan);
        Pass(60);
        Share(hit: 100000);
        Assert.Equal(0, End(Easy));
        var first = Diamonds();
        // Ending again is still answered with 0, but the 5 diamonds stay 5.
        Assert.Equal(0, End(Easy));
        Assert.Equal((5, 5), (first, Diamonds()));
        Visit(Easy, Skerry);
        // So little is left that the hit of 100000 finishes the guest; the plain Share() after it
        // hits nothing and reads 0.
        town.Server.Do(player, static turn => turn.Of<GuestBook>().Visits[Nod].Left = 0.01); // others have been here
        Share(hit: 100000);
        Assert.Equal(0, Share());
        Assert.Equal(0, End(Easy));
        Assert.Equal(5 + 5 + 50 + 30, Diamonds()); // two visits, the first place, the last touch
        Assert.Equal(-1, (int)Guest()["state"]!);
        Assert.Equal(Normal, (int)Guest()["difficulty"]!);

        // On Monday it is wide awake again, on Tuesday elsewhere.
        Pass(24 * 3600);
        Assert.Equal(1, (int)Guest()["state"]!);
        Pass(24 * 3600);
        Assert.Equal(0, (int)Guest()["state"]!);
    }

    /// <summary>As the page of rewards has it: 12 for the first place, and this day 10 of the shared honours.</summary>
    [Fact]
    public void A_members_guild_is_paid_for_its_place_too()
    {
        const int guild = 10001, token = 114000700;
        Assert.Equal(0, (int)peer.Ask(Ask.JoinGuild, $$"""{"arg1":{{guild}}}""")["ret"]!);
        Pass(600);
        peer.Ask(9840);
        // Two heroes are needed, because one who has been there is too tired for a second visit.
        foreach (var hero in (int[])[Rowan, Skerry])
        {
            Visit(Easy, hero);
            Share(hit: 100000);
            Pass(60);
            Assert.Equal(0, End(Easy));
        }

        var guilds = peer.Ask(9847, $$"""{"arg1":{{Nod}},"arg2":2}""");
        Assert.Equal((1, 12 + 10), ((int)guilds["mine"]!["rank"]!, town.Stored<Belongings>(player).Things.GetValueOrDefault(token)));
    }

    [Fact]
    public void Who_may_not_go_is_refused()
    {
        Assert.NotEqual(0, Enter(Normal, Rowan));
        Assert.NotEqual(0, (int)peer.Ask(9736, $$$"""{"arg1":{{{Easy}}},"arg2":{"1":{{{Rowan}}}}}""")["ret"]!);
        Assert.NotEqual(0, End(Easy));
        Visit(Easy, Rowan);
        Assert.Equal(0, End(Easy));
        Assert.NotEqual(0, Enter(Easy, Rowan)); // tired
        Visit(Easy, Skerry);
        Assert.Equal(0, End(Easy));
        // Siskin is as strong as the others and has not been out, so it is the third visit that is
        // refused.
        Assert.NotEqual(0, Enter(Easy, Siskin));
    }

    private void Pass(int seconds) => town.Clock.Now = town.Clock.Now.AddSeconds(seconds);

    private JsonNode Guest() => peer.Ask(9840)["map_list"]!.AsArray().First(static guest => (int)guest!["id"]! == Nod)!;

    /// <summary>
    /// With three dollar signs a value needs three braces, which leaves the two closing braces at
    /// the end as plain JSON.
    /// </summary>
    private int Enter(int grade, int hero) => (int)peer.Ask(9841, $$$"""{"arg1":{{{grade}}},"arg2":{"1":{{{hero}}},"2":0}}""")["ret"]!;

    private void Visit(int grade, int hero)
    {
        Assert.Equal(0, Enter(grade, hero));
        Assert.Equal(0, (int)peer.Ask(9842, $$"""{"arg1":{{grade}}}""")["ret"]!);
    }

    /// <summary>
    /// Reports a hit and returns the health left, from 1 down to 0; without a hit it only looks.
    /// The casts to double keep the division from being cut to a whole number.
    /// </summary>
    private double Share(int hit = 0)
    {
        var told = peer.Ask(9846, $$"""{"arg1":{{Nod}},"damage":{{hit}}}""");
        return (double)told["hp"]! / (double)told["max_hp"]!;
    }

    private int End(int grade) => (int)peer.Ask(9843, $$"""{"arg1":{{grade}},"arg2":1,"arg3":0.0}""")["ret"]!;

    private long Diamonds() => town.Stored<Belongings>(player).Things.GetValueOrDefault(Thing.Diamonds);
}
