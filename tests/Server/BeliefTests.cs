/*
 * Sends the server claims that time, place or strength rule out, and checks that they earn
 * nothing. Almost everything goes through Tell, which either moves the town's clock or sends one
 * request, and which takes an empty log for acceptance. The clock stands still unless a step moves
 * it, so each test decides exactly how long a fight or a walk has lasted. The main theory compares
 * the player's stored documents before and after a claim; the other tests look at damage, a full
 * disk, the heath, friendships and wounds.
 */
using System.Text.Json.Nodes;
using Harbour.Tests;
using Microsoft.Data.Sqlite;

namespace Harbour.Server.Tests;

/// <summary>What a changed game could tell, though it can't have happened. The server believes none of it.</summary>
public sealed class BeliefTests : IDisposable
{
    /// <summary>
    /// Rowan is the hero in Team, so the fights that are started with it depend on the level given
    /// to her in the constructor.
    /// </summary>
    private const int Rowan = 201001000, Skerry = 201000900;
    private const long Friend = 901;
    private const string Team = """{"1":201001000}""";

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly Peer peer;
    private readonly long player;

    public BeliefTests()
    {
        // Set before anybody enters, so that the login and all that follows are reckoned from one
        // known instant.
        town.Clock.Now = new DateTimeOffset(2026, 3, 2, 12, 0, 0, TimeSpan.Zero); // a Monday
        peer = town.Enter("Rowan");
        peer.FightsLast = 0;
        player = (long)peer.Ask(1003)["playerId"]!;
        // Puts the player far enough along for the preparing steps to be accepted. A claim must
        // fail because it is impossible, not because a level is locked or something to pay with is
        // missing.
        town.Server.Do(player, static turn =>
        {
            turn.Ledger.Give([[Thing.AccountExperience, 30000], [Thing.SweepVoucher, 9], [Thing.Diamonds, 5000], [Thing.LampOil, 9]]);
            turn.Of<Roster>().Heroes[Rowan] = new Hero { Level = 40, Star = 3, Grade = 5 };
            turn.Of<Roster>().Heroes[Skerry] = new Hero();
            // Fills levels 101 to 119 with three stars each; 120 is left out.
            for (var level = 101; level < 120; level++)
                turn.Of<Progress>().Stars[level] = [1, 1, 1];
            Friends.Befriend(turn, Friend);
            turn.Of<Errand>().Begin(547); // something to dig up on the heath
            turn.Of<Errand>().IsAccepted = true;
            turn.Of<Board>().Day = turn.Today;
            turn.Of<Board>().List = [new Bounty { Id = 27, Stars = 1, State = TaskState.Accepted }, new Bounty { Id = 21, Stars = 1, State = TaskState.Offered }]; // letters to the heath and in town
        });
        peer.Listen();
    }

    /// <summary>
    /// Each row holds a description for failure messages, the steps that must be accepted first,
    /// and the claim that must not be. Single quotes stand for double ones, and RIVAL for a
    /// neighbour who is known only at run time; Tell replaces both. With no steps, the claim is
    /// impossible from the start.
    /// </summary>
    public static TheoryData<string, string[], string> Claims { get; } = new()
    {
        { "a level is won as soon as it is entered", [$"9730 {{'arg2':101,'arg3':{Team}}}"], "9732 {'arg2':101,'arg3':2,'arg4':[1,1,1]}" },
        { "an elite level is won after the day's last sweeps", [$"9730 {{'arg2':102,'arg3':{Team}}}", "9734 {'arg2':102,'arg4':3}", "pass 60"], "9732 {'arg2':102,'arg3':2,'arg4':[1,1,1]}" },
        { "supplies are fetched as soon as somebody sets off", [$"9736 {{'arg1':30101,'arg2':{Team}}}"], "9738 {'arg1':30101,'arg3':2,'arg5':9}" },
        {
            "supplies are fetched after the day's last sweep",
            [$"9736 {{'arg1':30101,'arg2':{Team}}}", "pass 60", "9738 {'arg1':30101,'arg3':2,'arg5':9}", $"9736 {{'arg1':30101,'arg2':{Team}}}", "9739 {'arg2':30101,'arg3':1}", "pass 60"],
            "9738 {'arg1':30101,'arg3':2,'arg5':9}"
        },
        { "an expedition is a supply run", [], $"9736 {{'arg1':40101,'arg2':{Team}}}" },
        { "a large guest is a supply run", [$"9841 {{'arg1':20101,'arg2':{Team}}}", "9842 {'arg1':20101}", "pass 60"], "9738 {'arg1':20101,'arg3':2,'arg5':9}" },
        { "a large guest is left before they were met", [$"9841 {{'arg1':20101,'arg2':{Team}}}"], "9843 {'arg1':20101,'arg2':1}" },
        {
            "the guild's guest is a supply run",
            ["9778 {'arg1':'Breakers','arg2':'','arg3':''}", $"36865 {{'hero':{Team}}}", "pass 60"], "9738 {'arg1':20401,'arg3':2,'arg5':9}"
        },
        { "a match is won as it begins", ["9600 {'arg1':1,'arg2':[201001000]}", "9601 {}"], "9603 {'arg1':1}" },
        { "a duel on the stage is won as it begins", [$"9616 {{}}", $"9617 {{'arg1':RIVAL,'arg2':{Team}}}"], "9619 {'arg1':RIVAL,'arg2':1,'arg3':''}" },
        { "a floor is won as it is entered", ["9624 {}", $"9625 {{'arg1':1,'arg2':{Team}}}"], "9626 {'arg1':1,'arg2':1,'records':''}" },
        { "a gate is won as the fight begins", ["9824 {'dungeon_id':40102}", $"9826 {{'arg1':1,'arg2':{Team}}}"], "9827 {'arg1':1,'arg2':1,'arg3':{},'arg4':{}}" },
        { "a wave is held as it comes", [$"10001 {{'arg1':1,'arg2':{Team}}}"], "10003 {'arg1':1,'arg2':1,'arg3':{}}" },
        { "the next wave is held with the first", [$"10001 {{'arg1':1,'arg2':{Team}}}", "pass 20", "10003 {'arg1':1,'arg2':1,'arg3':{}}"], "10003 {'arg1':2,'arg2':1,'arg3':{}}" },
        { "a friend is beaten at once", [$"9528 {{'arg1':901,'arg2':{Team}}}"], "9529 {'destId':901,'win':1}" },
        { "foes are calmed from the town", ["8490 {'monsterId':202011600}"], "8490 {'monsterId':202011600}" },
        { "something that grows on the heath is gathered in town", [], "8489 {'itemId':112010800}" },
        { "many things are gathered with one pair of hands", ["8489 {'itemId':112010700}", "8489 {'itemId':112010700}"], "8489 {'itemId':112010700}" },
        { "something that nobody knows is gathered", [], "8489 {'itemId':7}" },
        { "something is dug up on the heath from the town", [], "8543 {'eventParam1':3002010006}" },
        { "a letter is handed over on the heath from the town", [], "8480 {'arg1':2,'npcId':0}" },
        { "a letter is handed over as soon as it is taken", ["8529 {'arg1':0,'arg2':2}", "8529 {'arg1':1,'arg2':1}"], "8480 {'arg1':2,'npcId':0}" },
    };

    /// <summary>Refused, and nothing that is stored of the player has changed.</summary>
    [Theory]
    [MemberData(nameof(Claims))]
    public void What_can_not_have_happened_changes_nothing(string what, string[] before, string claim)
    {
        // A refused preparation would make the refusal of the claim meaningless, so it fails the
        // test at once.
        foreach (var step in before)
            Assert.True(Tell(step), $"{what}: {step} is refused");
        for (var i = 0; i < 3; i++)
            town.Server.Pass(); // what neighbours do meanwhile, and say to it, is another matter
        // Taken after the steps and the rounds above, so that only the claim can account for a
        // difference.
        var stored = Stored();
        // Tell comes first, so the claim is sent in any case. An empty log counts against the
        // server only if the request is one whose reply is awaited; for the others the comparison
        // of stored documents decides alone.
        Assert.False(Tell(claim) && Replies.IsAwaited(int.Parse(claim[..claim.IndexOf(' ')])), $"{what} is believed");
        Assert.Equal(stored, Stored());
        // An exception would fill the log too and pass for a refusal. Tell clears the log before
        // each request, so what is found here was written since the claim was sent.
        Assert.DoesNotContain(town.Log, static line => line.Contains("Exception", StringComparison.Ordinal));
    }

    [Fact]
    public void Nobody_strikes_harder_than_their_heroes_can()
    {
        Tell($"9841 {{'arg1':20101,'arg2':{Team}}}");
        Tell("9842 {'arg1':20101}");
        Tell("pass 5");
        // Two billion still fits into an int, so the number itself can be read and has to be cut
        // down by judgement. After five seconds of fighting, at most a tenth of the guest may be
        // gone.
        Tell("9846 {'arg1':20100,'damage':2000000000}");
        Assert.InRange(town.Stored<GuestBook>(player).Visits[20100].Left, 0.9, 1);

        Tell($"9730 {{'arg2':101,'arg3':{Team}}}");
        Tell("pass 30");
        Tell("9732 {'arg2':101,'arg3':2,'arg4':[1,1,1],'damageMax':2000000000}");
        // The lower bound shows that the victory did count, the upper one that the claimed damage
        // was not taken as told.
        Assert.InRange(town.Stored<Fame>(player).Damage, 1, 1_000_000);
    }

    /// <summary>The disk had no room for the victory. There is some again when the next fight has already begun.</summary>
    [Theory]
    [InlineData("9730 {'arg2':103,'arg3':TEAM}")]
    [InlineData("9625 {'arg1':1,'arg2':TEAM}")]
    [InlineData("10001 {'arg1':1,'arg2':TEAM}")]
    public void A_victory_that_found_no_room_is_believed_although_the_next_fight_has_begun(string next)
    {
        const string victory = "9732 {'arg2':101,'arg3':2,'arg4':[1,1,1]}";
        // Twenty seconds make the victory believable, so that only the full disk can stand in its
        // way.
        Assert.True(Tell($"9730 {{'arg2':101,'arg3':{Team}}}") && Tell("pass 20"));
        var (store, gold) = (town.Server.Store, Gold());
        // Forbids the database to grow beyond its present pages. Those may still have free space,
        // which is why FillLastPage has to use it up before the victory is told.
        store.One<long>($"PRAGMA max_page_count = {store.One<long>("PRAGMA page_count")}");
        Assert.Throws<SqliteException>(FillLastPage);
        // The victory can't be stored now, so it must be refused rather than paid.
        Assert.False(Tell(victory));
        store.One<long>("PRAGMA max_page_count = 1000000");
        Assert.True(Tell(next.Replace("TEAM", Team, StringComparison.Ordinal)), town.Log.FirstOrDefault());
        // Beginning the next fight pays nothing by itself, so the gold that comes below is the
        // victory's.
        Assert.Equal(gold, Gold());
        Assert.True(Tell(victory), town.Log.FirstOrDefault());
        var paid = Gold();
        // The same victory told again is accepted but not paid twice, as the next line shows.
        Assert.True(paid > gold && Tell(victory));
        Assert.Equal(paid, Gold());

        void FillLastPage()
        {
            // Has no end of its own: it writes under a new number each time until SQLite throws,
            // which the caller expects.
            for (var i = 0; ; i++)
                store.KeepReply(i, "fills the last page", []);
        }

        // Opens a new Turn for each reading, so that no count comes from one opened before the
        // victory.
        long Gold() => new Turn(town.Server, player).Ledger.Count(Thing.Gold);
    }

    [Fact]
    public void On_the_heath_nobody_is_everywhere_at_once_or_strikes_without_end()
    {
        // FOE is replaced by the key of each foe in turn. The place is the one around which Foes
        // looks.
        const string there = "8449 {'px':72,'pz':36.5}", blow = "8497 {'tk':FOE,'hp':2000000000}";
        town.Server.Do(player, static turn => turn.Of<Roster>().Heroes[Rowan] = new Hero { Level = 20 }); // too weak for all who stand there
        Tell("8226 {'fr':20000,'to':20100}");
        Tell("8448 {}");
        Tell("pass 1");
        Tell(there);
        // One second is too short for the way, so nobody who stands there may be shown yet. After
        // ten more the same step is believed.
        Assert.Empty(Foes());
        Tell("pass 10");
        Tell(there);
        var foes = Foes();
        StrikeAll();
        // The clock stands still during the fifty rounds, so the number of blows must not matter:
        // all foes but one are paid for. The last falls only after fifteen more seconds.
        Assert.Equal(foes.Length - 1, town.Stored<Wandering>(player).Paid);
        Tell("pass 15");
        StrikeAll();
        Assert.Equal(foes.Length, town.Stored<Wandering>(player).Paid);

        void StrikeAll()
        {
            for (var i = 0; i < 50; i++)
                Array.ForEach(foes, foe => Tell(blow.Replace("FOE", $"{foe}", StringComparison.Ordinal)));
        }

        // Those whom one reaches from there.
        long[] Foes() => [.. peer.Heard.Where(static message => message.Id == Say.OthersCame).SelectMany(static message => message.Body["al"]!.AsArray())
            .Where(static one => one!["lv"] is not null && Math.Abs((double)one["px"]! - 72) < 8 && Math.Abs((double)one["pz"]! - 36.5) < 12).Select(static one => (long)one!["ky"]!)];
    }

    [Fact]
    public void A_friend_who_comes_back_gives_nothing_twice()
    {
        // Three duels are won in each of two friendships, six in all, yet only one letter may come
        // of them. Ending the friendship and beginning it anew must not reset what was already
        // given.
        for (var friendship = 0; friendship < 2; friendship++)
        {
            for (var duel = 0; duel < 3; duel++)
                Assert.True(Tell($"9528 {{'arg1':901,'arg2':{Team}}}") && Tell("pass 20") && Tell("9529 {'destId':901,'win':1}"));
            Assert.True(Tell("9524 {'destId':901,'types':1}"));
            town.Server.Do(player, static turn => Friends.Befriend(turn, Friend));
        }

        Assert.Single(town.Stored<Letters>(player).Held, static letter => letter.Occasion == "duel_button");
    }

    [Fact]
    public void A_wound_in_town_is_nobodys_end()
    {
        Tell("8448 {}");
        // int.MinValue has no positive counterpart in an int, and Math.Abs throws on it; the
        // number after it is the lowest that can be negated. Each wound and the request after it
        // must be accepted.
        foreach (var health in (int[])[int.MinValue, int.MinValue + 1, int.MaxValue])
            Assert.True(Tell($"8497 {{'tk':{player},'hp':{health}}}") && Tell("8501 {'rt':1}"));
        Assert.DoesNotContain(town.Log, static line => line.Contains("Exception", StringComparison.Ordinal));
    }

    /// <summary>
    /// A doubled slash or capital letters in the path must end in the same 404 as the plain
    /// spelling.
    /// </summary>
    [Theory]
    [InlineData("/res/server.db")]
    [InlineData("/res//SERVER.DB")]
    [InlineData("/res/index.txt")]
    public void The_servers_tables_are_for_nobody_else(string path) => Assert.Equal(404, town.Server.Answer(new PageRequest(path, "", "")).Status);

    public void Dispose() => town.Dispose();

    /// <summary>A request and its values, or "pass" and how many seconds. False when it was refused.</summary>
    private bool Tell(string step)
    {
        // Splits at the first space, so a step needs one: "pass 20" gives "pass" and "20". As each
        // single quote becomes a double one, values can't contain an apostrophe.
        var (what, values) = (step[..step.IndexOf(' ')], step[(step.IndexOf(' ') + 1)..].Replace('\'', '"'));
        if (what == "pass")
        {
            town.Clock.Now = town.Clock.Now.AddSeconds(int.Parse(values));
            return true;
        }

        // Emptied before sending, because the result below rests on nothing but what this one
        // request adds.
        town.Log.Clear();
        peer.Connection.Send(Peer.Frame(int.Parse(what), values.Replace("RIVAL", $"{Rival}", StringComparison.Ordinal)));
        peer.Listen();
        return town.Log.Count == 0;
    }

    /// <summary>The neighbour who stands just above the player.</summary>
    private long Rival => new Turn(town.Server, player) is var turn && turn.Of<StageRecord>().Above is > 0 and var above ? Rankings.NeighboursOnStage(turn)[above - 1] : 0;

    /// <summary>
    /// Runs the names and texts of the player's documents together in order of name, so that equal
    /// contents give equal strings. What is stored outside that table isn't compared.
    /// </summary>
    private string Stored() => town.Server.Store.One<string>("SELECT group_concat(name || CAST(text AS TEXT)) FROM (SELECT * FROM documents WHERE player = $0 ORDER BY name)", player)!;
}
