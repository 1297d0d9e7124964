/*
 * Plays team visits through the requests of one client, with the neighbours as team mates, from
 * gathering and getting ready to the end of the fight. Ask sends a request and returns its code,
 * Send is for reports, and Pass lets seconds go by; all three add what arrives to heard, where
 * Heard finds the latest message of a kind. What the client isn't told, such as who is ready, is
 * read from the stored Team.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>Teams as a game asks for them, and what the neighbours make of it.</summary>
public sealed class TeamTests : IDisposable
{
    private const int Create = 37120, Join = 37122, Leave = 37124, SendAway = 37126, Invite = 37128, Accept = 37130, Appoint = 37139, List = 37141,
        LineUp = 37150, Start = 37153, Damage = 37157, Ready = 37159, Candidates = 37162, Info = 37166, Hero = 37171, Entries = 37200;

    private const int Letter = 1396, Begins = 37155, Health = 37156, Ends = 37158, City = 20000;
    private const int Rowan = 201001000, Skerry = 201000900;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly long player;
    private readonly Peer peer;
    /// <summary>
    /// Everything that came in through Ask, Send and Pass, in order. Peer.Heard is replaced each
    /// time, so a message would be lost if it weren't collected here.
    /// </summary>
    private readonly List<(int Id, JsonNode Body)> heard = [];

    /// <summary>
    /// The clock is set before the player enters, so that the visit to the town begins at six in
    /// the evening. Grow comes last, as it needs the player's id.
    /// </summary>
    public TeamTests()
    {
        town.Clock.Now = new DateTimeOffset(2026, 3, 1, 18, 0, 0, TimeSpan.Zero);
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
        Grow(30000);
    }

    public void Dispose() => town.Dispose();

    /// <summary>
    /// The neighbours do their part by themselves, the player's part comes from the loop. A won
    /// visit pays ten diamonds and uses up the day's entry.
    /// </summary>
    [Fact]
    public void Neighbours_drop_in_get_ready_and_put_the_guest_to_bed_with_the_player()
    {
        Assert.Equal(0, Ask(Create));
        Pass(150, () => Members().Count > 2);
        Assert.True(Members().Count > 2);
        Pass(30, IsEverybodyReady);
        Assert.Equal(0, Ask(Start));
        var visit = Heard(Begins);
        Assert.Equal(Members().Count, visit["data"]!.AsArray().Count);
        peer.Ask(Info);
        Send(Hero, $$"""{"heroid":{{Rowan}}}""");
        var all = (double)visit["bossmaxhp"]!;
        for (var second = 0; second < 180 && !heard.Exists(static message => message.Id == Ends); second++)
        {
            // One hundredth of the player's share each second: with 300,000 health and three
            // members that is 1,000, done after 100 seconds. Hero 1 isn't in the fight, and its
            // damage must not count, which the sum of damage_list below would show.
            Send(Damage, $$"""{"damagelist":[{"heroid":{{Rowan}},"damage":{{(long)(all / Members().Count / 100)}}},{"heroid":1,"damage":99999999}]}""");
            Pass(1);
        }

        var end = Heard(Ends);
        Assert.True((bool)end["win"]!);
        Assert.Equal(all, end["damage_list"]!.AsArray().Sum(static member => (double)member!["damage"]!), all * 0.001);
        Assert.Equal(10, Diamonds());
        Assert.Equal(1, (int)peer.Ask(Entries)["activity"]![0]!["join_time"]!);

        // At home everybody goes their way, and the day's visit is over.
        Go(City);
        Assert.Null(peer.Ask(Info)["teamdata"]);
        // Creating a team stays possible after the day's visit; starting is what is refused until
        // the next day.
        Assert.Equal(0, Ask(Create));
        Assert.NotEqual(0, Ask(Start));
        Pass(24 * 3600);
        Assert.Equal(0, (int)peer.Ask(Entries)["activity"]![0]!["join_time"]!);
    }

    /// <summary>
    /// The player joins as a mate, so starting and sending somebody away are refused. Once ready,
    /// the line-up is fixed, and the captain begins without being asked.
    /// </summary>
    [Fact]
    public void A_neighbour_who_leads_begins_when_the_player_is_ready()
    {
        var team = Rooms().Where(static team => !IsClosed(team)).MaxBy(static team => team["memberlist"]!.AsArray().Count)!;
        var captain = (long)team["teambase"]!["captainid"]!;
        Assert.Equal(0, Ask(Join, $$"""{"teamid":{{captain}}}"""));
        Assert.NotEqual(0, Ask(Start));
        Assert.NotEqual(0, Ask(SendAway, $$"""{"destid":{{captain}}}"""));
        // A 0 leaves the first place empty. Three dollar signs are needed, as the JSON itself ends
        // in two braces.
        Assert.Equal(0, Ask(LineUp, $$$"""{"hero":{"1":0,"2":{{{Skerry}}}}}"""));
        Assert.Equal(0, Ask(Ready, """{"prepare":1}"""));
        Assert.NotEqual(0, Ask(LineUp, $$$"""{"hero":{"1":{{{Rowan}}}}}"""));
        Pass(40, () => heard.Exists(static message => message.Id == Begins));
        Assert.Equal([$"{Skerry}"], Heard(Begins)["data"]![0]!["hero"]!.AsObject().Select(static hero => hero.Key));

        // Whoever stays in bed, too, lets the others do their part, and it isn't enough: the same team tries again.
        Send(Hero, $$"""{"heroid":{{Skerry}}}""");
        Pass(200, () => heard.Exists(static message => message.Id == Ends));
        Assert.False((bool)Heard(Ends)["win"]!);
        Go(City);
        // A lost visit doesn't use up the day's entry.
        Assert.Equal(0, (int)peer.Ask(Entries)["activity"]![0]!["join_time"]!);
        Assert.Equal(captain, (long)peer.Ask(Info)["teamdata"]!["teambase"]!["captainid"]!);
    }

    /// <summary>
    /// A wrong password is refused, but it makes the captain write. The four digits are taken from
    /// the newest unread letter, which has to have arrived before they are looked up.
    /// </summary>
    [Fact]
    public void Who_knocks_at_a_closed_team_gets_its_password_in_a_letter()
    {
        var captain = (long)Assert.Single(Rooms(), IsClosed)["teambase"]!["captainid"]!;
        Assert.NotEqual(0, Ask(Join, $$"""{"teamid":{{captain}},"passwd":"cake"}"""));
        Pass(30, () => heard.Exists(static message => message.Id == Letter));
        var password = Regex.Match(town.Stored<Bonds>(player).Unread.Last().Text, @"\d{4}").Value;
        Assert.Equal(0, Ask(Join, $$"""{"teamid":{{captain}},"passwd":"{{password}}"}"""));
        Assert.Contains(captain, Members());
    }

    [Fact]
    public void Who_is_asked_comes_or_says_no_and_nobody_waits_for_them()
    {
        // The password keeps out those who weren't asked, so a new member is one who followed the
        // invitation.
        Assert.Equal(0, Ask(Create, """{"ispasswd":true,"passwd":"cake"}"""));
        var asked = peer.Ask(Candidates, """{"start":1}""")["online_list"]!.AsArray().Select(static who => (long)who!["playerid"]!).ToArray();
        var (came, declined) = (0, 0);
        foreach (var who in asked)
        {
            if (Members().Count == 5)
                break;
            Assert.Equal(0, Ask(Invite, $$"""{"destid":{{who}}}"""));
            // While an answer is awaited, the same neighbour can't be asked again. Twelve seconds
            // are enough for either answer.
            Assert.NotEqual(0, Ask(Invite, $$"""{"destid":{{who}}}"""));
            Pass(12);
            if (Members().Contains(who))
                came++;
            else
                declined++;
        }

        // Both outcomes have to occur among those asked. The start afterwards shows that the ones
        // who declined hold nobody up.
        Assert.True(came > 0 && declined > 0);
        Pass(30, IsEverybodyReady);
        Assert.Equal(0, Ask(Start));
    }

    [Fact]
    public void Company_also_comes_after_the_connection_was_lost()
    {
        Assert.Equal(0, Ask(Create));
        var key = peer.Ask(1003)["login_key"];
        town.Kill();
        town.Connect().Ask(529, $$"""{"login_key":{{key}}}""");
        // Pass would listen on the old peer, whose connection is gone, so the seconds are counted
        // here. One member is the player alone.
        for (var second = 0; second < 150 && Members().Count == 1; second++)
        {
            town.Clock.Now = town.Clock.Now.AddSeconds(1);
            town.Server.Pass();
        }

        Assert.True(Members().Count > 1);
    }

    /// <summary>
    /// With the lead handed over, the player can't send the new captain away. When that captain
    /// leaves, the lead comes back, and leaving a second time is refused, as there is no team any
    /// more.
    /// </summary>
    [Fact]
    public void Whoever_loses_the_captain_leads()
    {
        Assert.Equal(0, Ask(Create));
        Pass(150, () => Members().Count > 1);
        var mate = Members().Last();
        Assert.Equal(0, Ask(Appoint, $$"""{"destid":{{mate}}}"""));
        Assert.NotEqual(0, Ask(SendAway, $$"""{"destid":{{mate}}}"""));
        town.Server.Do(player, turn => Mates.Leave(turn, turn.Of<Team>(), mate));
        Assert.Equal(player, (long)peer.Ask(Info)["teamdata"]!["teambase"]!["captainid"]!);
        Assert.Equal(0, Ask(Leave));
        Assert.NotEqual(0, Ask(Leave));
    }

    /// <summary>
    /// As long as a hero is in the fight, it goes on without any damage. A heroid of 0 takes the
    /// last one out, and the visit is lost within two seconds.
    /// </summary>
    [Fact]
    public void One_alone_who_has_nobody_left_has_lost()
    {
        Assert.Equal(0, Ask(Create, """{"ispasswd":true,"passwd":"alone"}"""));
        Assert.Equal(0, Ask(Start));
        Send(Hero, $$"""{"heroid":{{Rowan}}}""");
        Pass(5);
        Assert.DoesNotContain(heard, static message => message.Id == Ends);
        Send(Hero, """{"heroid":0}""");
        Pass(2);
        Assert.False((bool)Heard(Ends)["win"]!);
    }

    [Fact]
    public void Nobody_has_to_make_up_for_somebody_who_is_called_away()
    {
        Assert.Equal(0, Ask(Create));
        Pass(150, () => Members().Count > 2);
        Pass(30, IsEverybodyReady);
        Assert.Equal(0, Ask(Start));
        Send(Hero, $$"""{"heroid":{{Rowan}}}""");
        Pass(40);
        var (members, before) = (Members(), (double)Heard(Health)["curhp"]!);
        town.Server.Do(player, turn => TeamVisits.CallAway(turn, turn.Of<Team>(), members.Last()));
        Pass(1);
        Assert.Equal(members.Last(), (long)Heard(37173)["playerid"]!);
        var visit = town.Stored<Team>(player).Visit!;
        // The health still to be taken falls by about one member's part. The others go on fighting
        // during that second, hence the margin: with a part of 1,000 the difference may lie
        // between 600 and 1,400.
        Assert.Equal(visit.Part, before - visit.Left, visit.Part * 0.4);
        Pass(200, () => heard.Exists(static message => message.Id == Ends));
        // The player did no damage, so the visit is lost all the same: what is forgiven is the
        // part of the one who left, not the player's own.
        Assert.False((bool)Heard(Ends)["win"]!);
    }

    /// <summary>
    /// An id that invited nobody is refused. The true invitation leads into the team once and is
    /// spent after that, also when the player has left again.
    /// </summary>
    [Fact]
    public void An_evening_invitation_can_be_followed_once()
    {
        peer.Ask(LineUp, "{}");
        Send(8448, "{}");
        Pass(300, () => heard.Exists(static message => message.Id == 37147));
        var team = (long)Heard(37147)["teambase"]!["teamid"]!;
        Assert.NotEqual(0, Ask(Accept, """{"agree":1,"teamid":901901}"""));
        Assert.Equal(0, Ask(Accept, $$"""{"agree":1,"teamid":{{team}}}"""));
        Assert.Contains(team, Members());
        Assert.Equal(0, Ask(Leave));
        Assert.NotEqual(0, Ask(Accept, $$"""{"agree":1,"teamid":{{team}}}"""));
    }

    /// <summary>
    /// The experience has to be above zero, or the loop wouldn't end. TryAdd leaves a hero that the
    /// player already has as it is.
    /// </summary>
    private void Grow(int experience) => town.Server.Do(player, turn =>
    {
        while (turn.Ledger.Level < 40)
            turn.Ledger.Give(Thing.AccountExperience, experience);
        foreach (var hero in (int[])[Rowan, Skerry])
            turn.Of<Roster>().Heroes.TryAdd(hero, new Hero());
    });

    private int Ask(int request, string body = "{}")
    {
        var reply = peer.Ask(request, body);
        heard.AddRange(peer.Heard);
        return (int)reply["ret"]!;
    }

    private void Send(int report, string body)
    {
        peer.Connection.Send(Peer.Frame(report, body));
        peer.Listen();
        heard.AddRange(peer.Heard);
    }

    private JsonNode Heard(int message) => heard.Last(one => one.Id == message).Body;

    /// <summary>Seconds go by, until something has happened.</summary>
    private void Pass(int seconds, Func<bool>? isDone = null)
    {
        // Long times are skipped in one leap, without Pass and without listening, so the next
        // request is what finds the new day.
        if (seconds > 600)
        {
            town.Clock.Now = town.Clock.Now.AddSeconds(seconds);
            return;
        }

        // The condition is looked at before each second, so nothing passes when it already holds.
        // Without a condition all seconds go by.
        for (; seconds > 0 && isDone?.Invoke() != true; seconds--)
        {
            town.Clock.Now = town.Clock.Now.AddSeconds(1);
            town.Server.Pass();
            peer.Listen();
            heard.AddRange(peer.Heard);
        }
    }

    /// <summary>
    /// The player isn't among the stored mates and is put in front. So the count includes the
    /// player, and the last one is a mate as soon as there are two.
    /// </summary>
    private List<long> Members() => [.. town.Stored<Team>(player).Mates.Keys.Prepend(player)];

    private IEnumerable<JsonNode> Rooms() => peer.Ask(List)["teamlist"]!.AsArray().Select(static team => team!);

    private static bool IsClosed(JsonNode team) => (bool)team["teambase"]!["teamset"]!["is_need_passwd"]!;

    /// <summary>
    /// The value kept for each mate says whether they are ready; with no mates at all this is true.
    /// </summary>
    private bool IsEverybodyReady() => !town.Stored<Team>(player).Mates.ContainsValue(false);

    private void Go(int map) => Send(8226, $$"""{"to":{{map}}}""");

    private long Diamonds() => town.Stored<Belongings>(player).Things.GetValueOrDefault(Thing.Diamonds);
}
