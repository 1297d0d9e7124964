/*
 * Plays expeditions through the requests a game would send: Sail begins one or asks how it stands,
 * Fight and End begin and finish a fight at a gate, and the chest and the way back have requests
 * of their own. The tests depend on the order of these calls, since the day's try, the wounds and
 * the pay all change along the way. The tables in Charts are small enough that each expected
 * number can be worked out from them.
 */
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>An expedition as a game asks for it: one a day, gate after gate, and wounds stay.</summary>
public sealed class BeyondTheChartTests : IDisposable
{
    private const int Chart = 40102, OtherChart = 40112;
    private const int Rowan = 201001000, Hedda = 201001400;
    /// <summary>
    /// The server's answers in ret. Those from 201 on match the rows that Charts adds to
    /// serverCode.
    /// </summary>
    private const int NotFound = 16, Locked = 201, NoTries = 202, Wrong = 210, Over = 11101, UnderWay = 11102, WrongChoice = 11;

    /// <summary>
    /// Chart 40102 has two gates with 4 shells each and a chest with 10, so 18 in all. Chart 40112
    /// asks for level 30, which a new player hasn't reached. The winds on offer are 7, 8 and 9; 5
    /// belongs to the chart itself.
    /// </summary>
    private const string Charts = """
        INSERT INTO serverCode VALUES (201, 'locked'), (202, 'no_tries_left'), (210, 'line_up_wrong'), (11101, 'expedition_over'), (11102, 'expedition_under_way');
        INSERT INTO unlockFunction (id, released, unlock_system_type) VALUES (18, 1, 1);
        CREATE TABLE expedition (id INTEGER PRIMARY KEY, transcript_id INTEGER, type_level INTEGER, lower_limit REAL, upper_limit REAL, limit_add REAL, power_limit TEXT, prop TEXT, gold_reward_min INTEGER, gold_reward_max INTEGER, skill_id TEXT);
        INSERT INTO expedition VALUES
            (1, 40102, 1, 0.6, 0.7, 0, '[10, 100]', '[[114000900, 4]]', 30, 30, '[7, 8, 9]'), (2, 40102, 1, 0.6, 0.7, 0, '[10, 100000]', '[[114000900, 4]]', 30, 30, '[7, 8, 9]'),
            (3, 40102, 2, 0.6, 0.7, 0, '[10, 100]', '[[114000900, 10]]', 30, 30, '[7, 8, 9]'), (4, 40112, 1, 0.6, 0.7, 0, '[10, 100]', '[]', 30, 30, '[7]');
        CREATE TABLE dungeons (map_id INTEGER PRIMARY KEY, pass_lv INTEGER, buff TEXT);
        INSERT INTO dungeons VALUES (40102, 1, '[5]'), (40112, 30, '[5]');
        CREATE TABLE server_people (id INTEGER PRIMARY KEY, name TEXT, hero INTEGER, hours TEXT, heroes TEXT);
        INSERT INTO server_people VALUES (901, 'hello', 201001000, '[]', '[201001000, 201001400, 1, 1, 1]'), (902, 'hello', 201001000, '[]', '[201001000, 201001400, 1, 1, 1]');
        INSERT INTO HeroPbData VALUES (201001400, 1, '[901001400]', '[10, 0, 2, 1, 1]');
        INSERT INTO HeroAttrData VALUES (201001401, 100, 20);
        """;

    private readonly Town town = new(more: Charts);
    private readonly long player;
    private readonly Peer peer;

    public BeyondTheChartTests()
    {
        peer = town.Enter("Rowan");
        var login = peer.Ask(1003);
        (player, peer.LoginKey) = ((long)login["playerId"]!, (long)login["login_key"]!);
        // A second hero is needed because Rowan falls at the first gate and somebody else has to
        // go on.
        town.Server.Do(player, static turn => Heroes.Join(turn, Hedda));
    }

    private int Shells => (int)town.Stored<Belongings>(player).Things.GetValueOrDefault(Thing.FarShells);

    [Fact]
    public void Wounds_stay_gates_are_paid_once_and_the_last_one_is_the_end()
    {
        // One try is still left after setting out, as only the first fight uses it up.
        Assert.Equal((0, 0, 1), Where(Sail(Chart)));
        // 5 is already the chart's own and not among the three on offer, so it can't be chosen.
        Assert.Equal(WrongChoice, Code(Ask.ChooseWind, """{"skill_id":5}"""));
        Assert.Equal(8, (int)peer.Ask(Ask.ChooseWind, """{"skill_id":8}""")["curr_skills"]![1]!);
        // That chart is locked as well, but an expedition under way is reported first.
        Assert.Equal(UnderWay, (int)Sail(OtherChart)["ret"]!);

        // Lost: those at the gate keep their wounds, too.
        Assert.Equal(0, Fight(1, Rowan));
        var theirs = (int)peer.Ask(Ask.LookAtGate, """{"arg1":1}""")["tHero"]![0]!["hid"]!;
        End(1, 2, $$"""{"{{theirs}}":5}""", $$"""{"{{Rowan}}":0}""");
        var gate = peer.Ask(Ask.LookAtGate, """{"arg1":1}""");
        Assert.Equal((5, 0), ((int)gate["tHero"]![0]!["cehp"]!, (int)gate["mh"]![$"{Rowan}"]!));
        // Rowan was left with 0 health, so a line-up with her alone is refused.
        Assert.Equal(Wrong, Fight(1, Rowan));

        // Won, and told twice. A third of her health is back at the next gate.
        Assert.Equal(0, Fight(1, Hedda));
        // The second report claims 1 health instead of 7, yet has to get the very same reply and
        // change nothing.
        Assert.Equal(End(1, 1, "{}", $$"""{"{{Hedda}}":7}""").ToJsonString(), End(1, 1, "{}", $$"""{"{{Hedda}}":1}""").ToJsonString());
        // 4 shells show that the gate was paid once. The 45 are the 7 from the first report and 38
        // regained.
        Assert.Equal((4, 45), (Shells, (int)peer.Ask(Ask.LookAtGate, """{"arg1":2}""")["mh"]![$"{Hedda}"]!));
        Assert.Equal((1, 0, 0), Where(Sail(0)));
        // The chest comes third and gate 2 hasn't been passed yet.
        Assert.Equal(NotFound, Code(Ask.OpenGateChest, """{"arg1":3}"""));
        Fight(2, Hedda);
        Assert.Equal(0, (int)End(2, 1, "{}", $$"""{"{{Hedda}}":3}""")["is_end"]!);
        // The chest is opened before Shells is read, since a tuple is evaluated from left to
        // right: 4 + 4 + 10 = 18.
        Assert.Equal((1, 18), ((int)peer.Ask(Ask.OpenGateChest, """{"arg1":3}""")["is_end"]!, Shells));

        Assert.Equal(0, (int)peer.Ask(Ask.TurnBack)["rtm"]!);
        // Turning back twice finds nothing to leave, and the try for this day is gone.
        Assert.Equal((Over, NoTries), (Code(Ask.TurnBack, "{}"), (int)Sail(Chart)["ret"]!));
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal((0, 0, 1), Where(Sail(Chart)));
        // The new expedition starts without the wounds of the last one.
        Assert.Empty(peer.Ask(Ask.LookAtGate, """{"arg1":1}""")["mh"]!.AsObject());
    }

    [Fact]
    public void Who_turns_back_before_the_first_fight_may_go_again_and_nobody_goes_too_early()
    {
        Assert.Equal(Locked, (int)Sail(OtherChart)["ret"]!);
        Sail(Chart);
        // No fight has begun, so the try is given back; after the fight below it isn't.
        Assert.Equal(1, (int)peer.Ask(Ask.TurnBack)["rtm"]!);
        Sail(Chart);
        Fight(1, Rowan);
        Assert.Equal(0, (int)peer.Ask(Ask.TurnBack)["rtm"]!);
    }

    [Fact]
    public void Whoever_waits_for_weeks_grows_along_with_the_player()
    {
        var before = LevelAtGate(Sail(Chart), 2);
        // Raises the heroes behind the server's back while the expedition is under way.
        town.Server.Do(player, static turn =>
        {
            foreach (var hero in turn.Of<Roster>().Heroes.Values)
                hero.Level = 40;
        });
        // Stronger heroes alone change nothing at the gates; it takes the twenty days as well.
        Assert.Equal(before, LevelAtGate(Sail(0), 2));
        town.Clock.Now += TimeSpan.FromDays(20);
        var after = LevelAtGate(Sail(0), 2);
        Assert.True(after > before, $"level {before}, then {after}");
        // Asking again without time passing must not raise the level a second time.
        Assert.Equal(after, LevelAtGate(Sail(0), 2));
    }

    public void Dispose() => town.Dispose();

    /// <summary>Gates passed, whether it is over, and expeditions left today.</summary>
    private static (int Passed, int IsOver, int Left) Where(JsonNode told) => ((int)told["ngt"]!, (int)told["is_end"]!, (int)told["rtm"]!);

    /// <summary>
    /// Gates are counted from 1, the array from 0.
    /// </summary>
    private static int LevelAtGate(JsonNode told, int gate) => (int)told["tar"]![gate - 1]!["plv"]!;

    private int Code(int request, string asked) => (int)peer.Ask(request, asked)["ret"]!;

    /// <summary>
    /// With chart 0 it begins nothing and tells how the present expedition stands.
    /// </summary>
    private JsonNode Sail(int chart) => peer.Ask(Ask.Voyage, $$"""{"dungeon_id":{{chart}}}""");

    /// <summary>
    /// Puts the hero alone in place 1, with her id as text, and 0 in the other places.
    /// </summary>
    private int Fight(int gate, int hero) => Code(Ask.FightAtGate, $$$"""{"arg1":{{{gate}}},"arg2":{"1":"{{{hero}}}","2":"0","6":"1","7":"0"}}""");

    /// <summary>
    /// An outcome of 1 is a victory and 2 a defeat. Both sides are JSON objects from a hero's id to
    /// the health left.
    /// </summary>
    private JsonNode End(int gate, int outcome, string theirs, string own) => peer.Ask(Ask.EndAtGate, $$"""{"arg1":{{gate}},"arg2":{{outcome}},"arg3":{{theirs}},"arg4":{{own}}}""");
}
