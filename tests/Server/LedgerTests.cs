/*
 * Checks how the ledger gives, pays and counts a player's things, and what the game hears of it.
 * Tests either speak as a game, through a peer, or run a turn inside the server with
 * town.Server.Do and then let the peer listen for the news. The clock belongs to the town, so
 * energy grows by setting it and not by waiting. Each test has a town of its own, so no player
 * carries anything over.
 */
namespace Harbour.Server.Tests;

public sealed class LedgerTests : IDisposable
{
    private const int Broth = 102010100;

    private readonly Town town = new();

    [Fact]
    public void A_gift_is_told_to_the_game_and_given_once()
    {
        var peer = town.Enter("Rowan");
        var player = (long)peer.Ask(1003)["playerId"]!;
        Assert.Equal(0, (int)town.Page($"/api/use-code?cdkey=egg&playerId={player}&area=1", $"session={peer.Session}")["code"]!);

        peer.Listen();
        // The order of the messages matters here: the second (261) holds the totals and the third
        // (1290) the things.
        var (totals, things) = (peer.Heard[1].Body, peer.Heard[2].Body["item"]![0]!);
        Assert.Equal([1314, 261, 1290, 3017], peer.Heard.Select(message => message.Id));
        Assert.Equal((player, 500), ((long)totals["ky"]!, (int)totals["gd"]!));

        // Two levels are gained, with their energy.
        Assert.Equal((3, 1, 140), ((int)totals["plv"]!, (int)totals["ep"]!, (int)totals["vt"]!));
        Assert.Equal(4 | 16 | 256, (int)totals["fg"]!);
        Assert.Equal((Broth, 3), ((int)things["id"]!, (int)things["at"]!));

        // The same code in capitals counts as used: it is refused, no news goes out, and the broth
        // stays at 3.
        Assert.Equal(12, (int)town.Page($"/api/use-code?cdkey=EGG&playerId={player}&area=1", $"session={peer.Session}")["code"]!);
        peer.Listen();
        Assert.Empty(peer.Heard);
        Assert.Equal(3, (int)peer.Ask(9473)["item"]!.AsArray().Single()!["at"]!);
    }

    [Fact]
    public void New_things_and_a_new_day_light_badges_until_the_player_has_looked()
    {
        var peer = town.Enter("Rowan");
        var player = (long)peer.Ask(1003)["playerId"]!;
        town.Server.Do(player, turn => turn.Ledger.Give([[Broth, 2], [Thing.Gold, 5]]));
        peer.Listen();
        // Gold was given in the same turn, but Single() shows that only the broth lit the badge.
        // One more of a thing already held, as below, lights none.
        Assert.Equal($"{Broth}", (string)peer.Heard.Single(message => message.Id == 3017).Body["info"]!["130000"]!["add"]!.AsArray().Single()!);
        town.Server.Do(player, turn => turn.Ledger.Give(Broth, 1));
        peer.Listen();
        Assert.DoesNotContain(peer.Heard, message => message.Id == 3017);

        var now = town.Clock.Now.ToUnixTimeSeconds();
        var badges = peer.Ask(3016);
        Assert.Equal((now, 0), ((long)badges["time"]!, (long)badges["info"]!["80000"]!["time"]!));
        Assert.Single(badges["info"]!["130000"]!["add"]!.AsArray());
        foreach (var function in new[] { 80000, 130000, 7 })
            peer.Connection.Send(Peer.Frame(3018, $$"""{"funcId":{{function}},"id":0}"""));
        // 3018 is sent without waiting for a reply, and the 7 among the functions must not keep
        // the next question from being answered.
        peer.Listen();
        badges = peer.Ask(3016);
        Assert.Equal((now, null), ((long)badges["info"]!["80000"]!["time"]!, badges["info"]!["130000"]!["add"]));
    }

    [Fact]
    public void A_cost_that_can_t_be_paid_changes_nothing()
    {
        var player = PlayerWith((Thing.Gold, 100), (Broth, 2));
        // The broth alone could be paid, but the gold is one short. Paying the full 2 and 100
        // afterwards works only if the refused attempt took nothing.
        Assert.Throws<Refusal>(() => town.Server.Do(player, turn => turn.Ledger.Pay([[Broth, 2], [Thing.Gold, 101]])));
        // A negative cost would otherwise be a gift of 5 gold.
        Assert.Throws<Refusal>(() => town.Server.Do(player, turn => turn.Ledger.Pay(Thing.Gold, -5)));
        town.Server.Do(player, turn => turn.Ledger.Pay([[Broth, 2], [Thing.Gold, 100]]));
        town.Server.Do(player, turn => Assert.Equal((0, 0), (turn.Ledger.Count(Broth), turn.Ledger.Count(Thing.Gold))));
    }

    [Fact]
    public void Energy_grows_back_up_to_its_limit()
    {
        var player = PlayerWith();
        town.Server.Do(player, turn => turn.Ledger.Pay(Thing.Energy, 20));
        Wait(minutes: 9);
        // One energy takes 6 minutes and the limit is 120. After 9 minutes 100 has become 101, and
        // 19 more take 114 minutes less the 3 already gone, which is 111.
        Expect(101, fullAfter: 111); // one more is half done
        town.Server.Do(player, turn => turn.Ledger.Pay(Thing.Energy, 1));
        // Paying keeps the half that is done: 20 are lacking, so 120 minutes less 3.
        Expect(100, fullAfter: 117);
        Wait(minutes: 3);
        Expect(101, fullAfter: 114);
        Wait(minutes: 500);
        town.Server.Do(player, turn => Assert.Equal(120, turn.Ledger.Energy));
        // A gift may go beyond the limit; the 150 then neither grows nor shrinks.
        town.Server.Do(player, turn => turn.Ledger.Give(Thing.Energy, 30));
        Wait(minutes: 60);
        town.Server.Do(player, turn => Assert.Equal(150, turn.Ledger.Energy));

        // A clock that was a day ahead holds nothing up when it is set right.
        Wait(minutes: 24 * 60);
        town.Server.Do(player, turn => turn.Ledger.Pay(Thing.Energy, 50));
        Wait(minutes: -24 * 60);
        Expect(100, fullAfter: 120);
        Wait(minutes: 6);
        Expect(101, fullAfter: 114);

        void Wait(int minutes) => town.Clock.Now += TimeSpan.FromMinutes(minutes);

        void Expect(int energy, int fullAfter) => town.Server.Do(player, turn =>
            Assert.Equal((energy, fullAfter * 60), (turn.Ledger.Energy, turn.Ledger.EnergyFullTime - turn.Now)));
    }

    [Fact]
    public void A_settlement_reported_again_gets_the_first_reply_and_pays_nothing()
    {
        var player = PlayerWith();
        var settled = 0;
        Assert.Equal("7", Settle("run 1"));
        Assert.Equal("7", Settle("run 1"));
        Assert.Equal("14", Settle("run 2"));
        town.Kill();
        // Gold stands at 14 by now, so a 7 can only be the stored first reply, and it has to
        // outlive the server.
        Assert.Equal("7", Settle("run 1"));
        Assert.Equal(2, settled);

        string Settle(string run)
        {
            // A new session for every report, so that nothing can be remembered there.
            var session = new Session(town.Server, _ => { }, () => { }) { Player = player };
            var call = new Call(town.Server, session, new Asked("{}"u8));
            town.Server.Store.Together(() =>
            {
                call.Once(run, () =>
                {
                    settled++;
                    call.Ledger.Give(Thing.Gold, 7);
                    // Counted after the gift, so run 1 replies 7 and run 2 replies 14.
                    call.Reply["gold"] = call.Ledger.Count(Thing.Gold);
                });
                call.Save();
            });
            return call.Reply["gold"].ToString();
        }
    }

    [Fact]
    public void The_gift_of_a_function_waits_until_its_task_is_done()
    {
        var peer = town.Enter("Rowan");
        Assert.Equal([1, 0], peer.Ask(12804)["data"]!.AsArray().Select(entry => (int)entry!["state"]!));
        Assert.Equal(15, (int)peer.Ask(12805, """{"id":9}""")["ret"]!);
        Assert.Equal(2, (int)peer.Ask(12805, """{"id":8}""")["state"]!);
        Assert.Equal((261, 30), (peer.Heard[0].Id, (int)peer.Heard[0].Body["dd"]!)); // the new total comes before the reply
        Assert.NotEqual(0, (int)peer.Ask(12805, """{"id":8}""")["ret"]!);
    }

    public void Dispose() => town.Dispose();

    private long PlayerWith(params (int Thing, int Count)[] things)
    {
        var player = (long)town.Enter("Rowan").Ask(1003)["playerId"]!;
        town.Server.Do(player, turn => Array.ForEach(things, thing => turn.Ledger.Give(thing.Thing, thing.Count)));
        return player;
    }
}
