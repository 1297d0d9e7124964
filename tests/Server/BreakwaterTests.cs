/*
 * Plays runs of numbered waves against a town with a small table of rewards, and checks what is
 * paid and what is refused. The constructor logs a player in; the tests then set off, report waves
 * as held or end the run, and read the gold back from the store rather than from the answers. The
 * order of these calls matters, since a wave is accepted or refused by what was set off and held
 * before it. Moving the town's clock on by a day opens a new run.
 */
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>The breakwater as a game asks for it: waves are paid once each, and a run goes on where it stood.</summary>
public sealed class BreakwaterTests : IDisposable
{
    private const int Hero = 201001000;
    private const int NoTries = 202, TooLate = 205, Taken = 206, WrongChoice = 11, NotFinished = 15;

    /// <summary>
    /// Wave n pays 10 times n gold, so a sum tells which waves were paid: 30 means waves 1 and 2,
    /// 60 means 1 to 3. The 22 diamonds of wave 2 are its present, which is asked for separately.
    /// </summary>
    private const string Sea = """
        INSERT INTO serverCode VALUES (201, 'locked'), (202, 'no_tries_left'), (205, 'too_late'), (206, 'already_taken'), (210, 'line_up_wrong');
        INSERT INTO unlockFunction (id, released, unlock_system_type) VALUES (47, 1, 1);
        CREATE TABLE endlessTrials (id INTEGER PRIMARY KEY, reward TEXT, first_reward TEXT);
        INSERT INTO endlessTrials VALUES (1, '[[114000100, 10]]', '[]'), (2, '[[114000100, 20]]', '[[114000200, 22]]'), (3, '[[114000100, 30]]', '[]'), (4, '[[114000100, 40]]', '[]');
        """;

    private readonly Town town = new(more: Sea);
    private readonly long player;
    private Peer peer;

    public BreakwaterTests()
    {
        peer = town.Enter("Rowan");
        var login = peer.Ask(1003);
        (player, peer.LoginKey) = ((long)login["playerId"]!, (long)login["login_key"]!);
    }

    private int Gold => (int)town.Stored<Belongings>(player).Things.GetValueOrDefault(Thing.Gold);

    [Fact]
    public void A_run_goes_on_where_it_stood_with_the_health_that_was_left()
    {
        Assert.Equal(0, SetOff(1));
        Hold(1, 70);
        Hold(2, 0); // who fell gets up as before
        town.Kill();
        // The run has to come back from the store after the kill, so the player first needs a new
        // session and a new login key.
        peer = town.Connect();
        peer.Ask(8704, $$"""{"session":"{{(string)town.Page("/api/login", "account=Rowan00000&passwd=openthegate")["session"]!}}"}""");
        peer.Ask(529, $$"""{"login_key":{{peer.Ask(1003)["login_key"]}}}""");
        var run = peer.Ask(Ask.Breakwater);
        Assert.Equal((2, 2, 1, 70), ((int)run["bft"]!, (int)run["lmx"]!, (int)run["bat"]!, (int)run["hero"]!["1"]!["chp"]!));
        Assert.Equal(0, SetOff(3));
        Assert.Equal(0, (int)Hold(3, 50)["ret"]!);
        Assert.Equal(10 + 20 + 30, Gold);
    }

    [Fact]
    public void Waves_are_paid_once_and_none_is_skipped_that_was_never_held()
    {
        SetOff(1);
        Assert.Equal(WrongChoice, (int)Hold(2, 70)["ret"]!);
        // The same wave is reported twice with different health; the answers must match, and the
        // 30 gold below show that wave 1 was paid once.
        Assert.Equal(Hold(1, 70).ToJsonString(), Hold(1, 5).ToJsonString());
        Hold(2, 60);
        Assert.Equal(30, Gold);
        // Ending the run tells the sum of what was already paid, 10 + 20, and adds nothing to it.
        Assert.Equal(30, (int)End(3)["item"]![0]!["at"]!);
        Assert.Equal(30, Gold);
        Assert.Equal((TooLate, NoTries), ((int)Hold(3, 60)["ret"]!, SetOff(3)));

        // The next day the player's best can be reached at once, and pays for what lies before it.
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Empty(peer.Ask(Ask.Breakwater)["hero"]!.AsObject());
        Assert.Equal(0, SetOff(1));
        // On the day before, wave 2 was refused here as a first report; now that it was held once,
        // it is accepted and pays 10 + 20 on top of the 30.
        Assert.Equal(0, (int)Hold(2, 60)["ret"]!);
        Assert.Equal(60, Gold);
    }

    [Fact]
    public void A_run_begins_near_the_best_and_its_first_fight_pays_for_what_lies_before()
    {
        town.Server.Do(player, static turn => turn.Of<Watch>().Best = 12);
        Assert.Equal(2, (int)peer.Ask(Ask.Breakwater)["bft"]!);
        Assert.NotEqual(0, SetOff(1));
        // Setting off pays nothing yet. The report of wave 3 then brings the 10 and 20 of the
        // waves that were passed over along with its own 30.
        Assert.Equal((0, 0), (SetOff(3), Gold));
        Hold(3, 60);
        Assert.Equal(10 + 20 + 30, Gold);
        town.Clock.Now += TimeSpan.FromDays(1);
        peer.Ask(Ask.Breakwater);
        Assert.Equal(0, SetOff(3));
        // No wave was held on this day, yet ending the run still pays the 10 + 20 that lie before
        // wave 3.
        Assert.Equal(30, (int)End(3)["item"]![0]!["at"]!);
        Assert.Equal(60 + 30, Gold);
    }

    [Fact]
    public void A_present_waits_until_its_wave_was_held()
    {
        Assert.Equal(NotFinished, Present());
        SetOff(1);
        Hold(1, 70);
        Hold(2, 70);
        Assert.Equal((0, Taken), (Present(), Present()));
        Assert.Equal(22, town.Stored<Belongings>(player).Things[Thing.Diamonds]);
    }

    public void Dispose() => town.Dispose();

    private int SetOff(int wave) => (int)peer.Ask(Ask.ManBreakwater, $$$"""{"arg1":{{{wave}}},"arg2":{"1":{{{Hero}}},"2":0}}""")["ret"]!;

    /// <summary>
    /// Four dollar signs make four braces the mark of a value, so the three closing braces at the
    /// end can stand as plain JSON.
    /// </summary>
    private JsonNode Hold(int wave, int health) => peer.Ask(Ask.EndWave, $$$$"""{"arg1":{{{{wave}}}},"arg2":1,"arg3":{"1":{"id":{{{{Hero}}}},"chp":{{{{health}}}}}}}""");

    private JsonNode End(int wave) => peer.Ask(Ask.EndWave, $$"""{"arg1":{{wave}},"arg2":-1}""");

    private int Present() => (int)peer.Ask(Ask.TakeWavePresent, """{"arg1":2}""")["ret"]!;
}
