/*
 * Tests how a player finds, joins, founds and leaves guilds, what each post may do, and how gifts
 * make a guild grow. Tests send requests with Ok or Refused, then look at the reply, at messages
 * the peer heard, or at the stored GuildBook. The constructor gives experience, diamonds and gold
 * but no guild, so most tests first call Join or found one. Guild life goes on while the player is
 * away, and Later and the clock bring on arrivals, gifts and the end of waiting times.
 */
using Harbour.Tests;
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>Guilds with the game's own tables: how one gets in and out, who may do what, and how they grow.</summary>
public sealed class GuildTests : TownTests
{
    private const long Quiet = 10001, Oona = 901, Bertil = 902, Hobart = 904;
    private const int Gold = 1, Diamonds = 2;

    public GuildTests() : base(new Town(pack: TestPack.Folder))
    {
        // The longest row of gifts takes 13 times 1300 gold, 16,900 of the 100,000.
        Do(static turn =>
        {
            turn.Ledger.Give(Thing.AccountExperience, 60_000);
            turn.Ledger.Give(Thing.Diamonds, 5000);
            turn.Ledger.Give(Thing.Gold, 100_000);
        });
    }

    private GuildBook Book => town.Stored<GuildBook>(Player);

    /// <summary>
    /// Book.Mine is the key here, so this works only while the player has a guild.
    /// </summary>
    private House Mine => Book.Houses[Book.Mine];

    [Fact]
    public void All_guilds_are_listed_page_by_page_and_found_by_name_or_number()
    {
        var first = Ok(Ask.Guilds, """{"arg1":10}""")["item"]!.AsArray();
        // arg1 is the page size and arg2 the rank to begin with, so this page holds ranks 11 and
        // 12. Beginning at 21 is past the end and starts over at rank 1.
        var second = Ok(Ask.Guilds, """{"arg1":10,"arg2":11}""")["item"]!.AsArray();
        Assert.Equal(Enumerable.Range(1, 12), first.Concat(second).Select(static guild => (int)guild!["rank"]!));
        Assert.Equal(1, (int)Ok(Ask.Guilds, """{"arg1":10,"arg2":21}""")["item"]![0]!["rank"]!);
        // Part of a name in small letters is enough, and digits are taken as the guild's number.
        // Finding nothing is no refusal: item is just null.
        Assert.Equal(("The Second Breakfast", "Oona", 4, 36), Seen(Ok(Ask.FindGuild, """{"arg1":"second b"}""")["item"]!));
        Assert.Equal(("The Second Breakfast", "Oona", 4, 36), Seen(Ok(Ask.FindGuild, """{"arg1":"10001"}""")["item"]!));
        Assert.Null(Ok(Ask.FindGuild, """{"arg1":"Nobody's"}""")["item"]);

        static (string, string, int, int) Seen(JsonNode guild) => ((string)guild["un"]!, (string)guild["cn"]!, (int)guild["cp"]!, (int)guild["mp"]!);
    }

    [Fact]
    public void A_door_opens_after_a_moment_also_for_who_was_away_and_whoever_leaves_waits_for_the_next()
    {
        Refused("no_guild", Ask.MyGuild);
        Assert.Equal([10001], Ok(Ask.JoinGuild, """{"arg1":10001}""")["auj"]!.AsArray().Select(static id => (int)id!));
        Refused("guild_asked", Ask.JoinGuild, """{"arg1":10001}""");
        Ok(Ask.WithdrawFromGuild, """{"unionid":10001}""");
        Ok(Ask.JoinGuild, """{"arg1":10001}""");
        // Falls between the request and its answer, so the request must outlast it for the news to
        // come.
        Reconnect();
        var news = Later(10).Single(static message => message.Id == Say.GuildChanged).Body;
        Assert.Equal((1, Quiet, "The Second Breakfast", 1), ((int)news["tp"]!, (long)news["ui"]!, (string)news["un"]!, (int)news["up"]!));
        Reconnect();
        Assert.Equal(5, Ok(Ask.MyGuild)["item"]!.AsArray().Count);
        Assert.Contains(town.Stored<Letters>(Player).Held, static letter => letter.Occasion == "guild_joined");
        Refused("has_guild", Ask.JoinGuild, """{"arg1":10002}""");
        Ok(Ask.LeaveGuild);
        Assert.Contains(peer.Heard, static message => message.Id == Say.GuildChanged && (int)message.Body["tp"]! == 2);
        // Leaving starts a wait that bars founding as well as joining. Twelve hours later it is
        // over, and arg1 0 then asks without naming a guild.
        Refused("guild_wait", Ask.JoinGuild, """{"arg1":10002}""");
        Refused("guild_wait", Ask.FoundGuild, """{"arg1":"Rowan's"}""");
        Later(12 * 3600);
        Ok(Ask.JoinGuild, """{"arg1":0}""");
    }

    [Fact]
    public void A_new_guild_has_its_own_name_and_the_neighbours_come_one_by_one()
    {
        Refused("guild_name_taken", Ask.FoundGuild, """{"arg1":"odd gloves"}""");
        Refused("name_not_allowed", Ask.FoundGuild, """{"arg1":"A [b]"}""");
        Refused("wrong_choice", Ask.FoundGuild, """{"arg1":"Lanterns","arg3":"../x"}""");
        Assert.Equal(5000, Count(Thing.Diamonds));
        Ok(Ask.FoundGuild, """{"arg1":" Lanterns ","arg2":"Bring one","arg3":"biaosan","minlv":16,"autojoin":1}""");
        // The change has to be heard before the reply. An is pattern needs a constant, so the
        // reply's number is written out; if it differed from Replies.To(Ask.FoundGuild), the reply
        // would be filtered away and the check would fail.
        Assert.Equal([Say.GuildChanged, Replies.To(Ask.FoundGuild)], peer.Heard.Select(static message => message.Id).Where(static id => id is Say.GuildChanged or 1586));
        Assert.Equal((4600, "Lanterns", Posts.Master), (Count(Thing.Diamonds), Mine.Title, Mine.Members[Player].Post));
        Later(60);
        Assert.Equal(2, Mine.Members.Count);

        // Behind a closed door they wait, and come in when it opens.
        Ok(Ask.ChangeGuild, """{"arg2":"Knock","arg3":"biaosan","minlv":16,"autojoin":0}""");
        town.Clock.Now += TimeSpan.FromDays(2);
        Reconnect();
        Assert.Equal(2, Ok(Ask.GuildApplicants)["item"]!.AsArray().Count);
        // Both are picked before any answer, because an answer takes the applicant off the list.
        // That is also why the second answer to the same one gives not_found.
        var (yes, no) = (Mine.Applicants.Keys.First(), Mine.Applicants.Keys.Last());
        Ok(Ask.AnswerApplicant, $$"""{"arg1":{{yes}},"arg2":1}""");
        Ok(Ask.AnswerApplicant, $$"""{"arg1":{{no}},"arg2":2}""");
        Refused("not_found", Ask.AnswerApplicant, $$"""{"arg1":{{no}},"arg2":1}""");
        Assert.Equal((3, 0), (Mine.Members.Count, Mine.Applicants.Count));
        // Even with three members the guildmaster cannot go. Giving post 5 away makes the player
        // an ordinary member, who may leave, and the guild lives on without its founder.
        Refused("guild_last", Ask.DissolveGuild);
        Refused("guild_last", Ask.LeaveGuild);
        Ok(Ask.GivePost, $$"""{"arg1":{{yes}},"pos":5}""");
        Assert.Equal((yes, Posts.Member), (Mine.Master, Mine.Members[Player].Post));
        Ok(Ask.LeaveGuild);
        Assert.Equal("Lanterns", (string)Ok(Ask.FindGuild, """{"arg1":"Lanterns"}""")["item"]!["un"]!);
    }

    /// <summary>What each post may do: to the guild, and to a member, a deputy and the guildmaster.</summary>
    [Theory]
    [InlineData(Ask.MyGuild, "{}", "member deputy master")]
    [InlineData(Ask.GuildMembers, "{}", "member deputy master")]
    [InlineData(Ask.GuildLog, "{}", "member deputy master")]
    [InlineData(Ask.GuildGifts, "{}", "member deputy master")]
    [InlineData(Ask.GiveToGuild, """{"arg2":1}""", "member deputy master")]
    [InlineData(Ask.GuildApplicants, "{}", "deputy master")]
    [InlineData(Ask.AnswerApplicant, """{"arg1":949,"arg2":1}""", "deputy master")]
    [InlineData(Ask.AnswerApplicant, """{"arg1":949,"arg2":2}""", "deputy master")]
    [InlineData(Ask.ChangeGuild, """{"arg2":"Soup"}""", "deputy master")]
    [InlineData(Ask.RemoveMember, """{"arg1":902}""", "deputy master")]
    [InlineData(Ask.RemoveMember, """{"arg1":904}""", "master")]
    [InlineData(Ask.RemoveMember, """{"arg1":901}""", "")]
    [InlineData(Ask.GivePost, """{"arg1":902,"pos":3}""", "deputy master")]
    [InlineData(Ask.GivePost, """{"arg1":904,"pos":3}""", "")]
    [InlineData(Ask.GivePost, """{"arg1":902,"pos":5}""", "master")]
    [InlineData(Ask.GivePost, """{"arg1":904,"pos":5}""", "master")]
    [InlineData(Ask.GivePost, """{"arg1":902,"pos":1}""", "")]
    [InlineData(Ask.LeaveGuild, "{}", "member deputy")]
    [InlineData(Ask.DissolveGuild, "{}", "")]
    public void Each_post_has_its_rights(int request, string values, string may)
    {
        // The names in may are the posts for which the request must succeed; an empty string means
        // none of them. The three rounds share one town, so what one round changed is put back
        // before the next.
        Join();
        foreach (var (name, post) in new[] { ("member", Posts.Member), ("deputy", Posts.Deputy), ("master", Posts.Master) })
        {
            // Each time it is the same guild, with the player in another post.
            Do(turn =>
            {
                // Needed after a round in which LeaveGuild succeeded: the player is back in the
                // guild with no wait.
                var (house, book) = (turn.Of<GuildBook>().Houses[Quiet], turn.Of<GuildBook>());
                (book.Mine, book.MayJoinAt) = (Quiet, 0);
                // Whoever was removed in an earlier round is entered again. While the player is
                // guildmaster Oona is a member, so there is one guildmaster at a time.
                foreach (var (who, was) in new[] { (Player, post), (Oona, post == Posts.Master ? Posts.Member : Posts.Master), (Bertil, Posts.Member), (Hobart, Posts.Deputy) })
                    (house.Members.TryGetValue(who, out var member) ? member : house.Members[who] = new Member()).Post = was;
                house.Applicants[949] = 1;
            });
            if (name == "master" && values.Contains("901"))
                continue; // then she is only a member
            // Taken as text before the request, since a refusal must leave the guild exactly as it
            // was.
            var before = JsonNode.Parse(System.Text.Json.JsonSerializer.Serialize(Mine))!.ToJsonString();
            var code = (int)peer.Ask(request, values)["ret"]!;
            Assert.True(may.Contains(name) == (code == 0), $"{name}: {code}");
            // Mine is read again only after a refusal; after a successful LeaveGuild there would
            // be no guild to look up.
            if (code != 0)
                Assert.Equal(before, JsonNode.Parse(System.Text.Json.JsonSerializer.Serialize(Mine))!.ToJsonString());
        }
    }

    [Fact]
    public void Gifts_cost_what_they_say_come_back_in_seals_and_make_the_guild_grow()
    {
        Ok(Ask.FoundGuild, """{"arg1":"Lanterns"}""");
        var (gold, seals) = (Count(Thing.Gold), Count(Thing.GuildSeals));
        for (var time = 1; time <= 3; time++)
            Assert.Equal((time, 0), Given(Ok(Ask.GiveToGuild, $$"""{"arg2":{{Gold}}}""")));
        Refused("limit_reached", Ask.GiveToGuild, $$"""{"arg2":{{Gold}}}""");
        Refused("wrong_choice", Ask.GiveToGuild, """{"arg2":0}""");
        // Each gift in gold costs 1300, returns 10 seals and fills the guild by 10, so three make
        // 3900, 30 and 30.
        Assert.Equal((gold - 3 * 1300, seals + 30, 30), (Count(Thing.Gold), Count(Thing.GuildSeals), Mine.Filled));
        Assert.Equal(30, (int)Ok(Ask.MyGuild)["dep"]!);
        Later(60);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal((0, 0), Given(Ok(Ask.GuildGifts)));
        Ok(Ask.GiveToGuild, $$"""{"arg2":{{Diamonds}}}""");
        // The bound is 200, against 30 the day before, and a minimum because neighbours give as
        // well.
        Assert.True(Mine.Filled >= 50 + 5 * 30, $"{Mine.Filled}");

        // Played members keep on giving while the player is away.
        town.Clock.Now += TimeSpan.FromDays(40);
        Reconnect();
        Assert.True((int)Ok(Ask.MyGuild)["lv"]! > 1);
        Assert.Contains(town.Stored<Letters>(Player).Held, static letter => letter is { Occasion: "guild_level", Words: ["Lanterns"], HoldsThings: true });

        static (int, int) Given(JsonNode reply) => ((int)reply["bgt"]!, (int)reply["bat"]!);
    }

    [Fact]
    public void Who_gives_much_to_a_guild_of_neighbours_becomes_deputy_once()
    {
        Join();
        // Four days of three gifts in gold and two in diamonds. The last pass also moves the
        // clock, so the gift after the loop falls on a fifth day and stays within the limit.
        for (var day = 0; day < 4; day++)
        {
            for (var time = 0; time < 3; time++)
                Ok(Ask.GiveToGuild, $$"""{"arg2":{{Gold}}}""");
            for (var time = 0; time < 2; time++)
                Ok(Ask.GiveToGuild, $$"""{"arg2":{{Diamonds}}}""");
            town.Clock.Now += TimeSpan.FromDays(1);
        }

        Assert.Equal(Posts.Deputy, Mine.Members[Player].Post);
        // Naming Bertil deputy takes that post from the player, and the next gift does not win it
        // back.
        Ok(Ask.GivePost, $$"""{"arg1":{{Bertil}},"pos":3}""");
        Ok(Ask.GiveToGuild, $$"""{"arg2":{{Gold}}}""");
        Assert.Equal((Posts.Member, Posts.Deputy), (Mine.Members[Player].Post, Mine.Members[Bertil].Post));
    }

    [Fact]
    public void Members_speak_among_themselves_and_answer()
    {
        Refused("no_guild", Ask.ChatLine, """{"arg1":2,"arg2":"Hello"}""");
        Join();
        Ok(Ask.ChatLine, """{"arg1":2,"arg2":"Hello"}""");
        // The 2 in tp matches the arg1 the line was sent with. The player is a member too, so the
        // player's own line would also pass.
        var heard = Later(10).Where(static message => message.Id == Say.ChatLine && (int)message.Body["tp"]! == 2).Select(static message => (long)message.Body["pid"]!).ToArray();
        Assert.NotEmpty(heard);
        Assert.All(heard, who => Assert.Contains(who, Mine.Members.Keys));
        Assert.Contains(Ok(Ask.RecentLines)["content"]!.AsArray(), static line => (int)line!["tp"]! == 2 && (string)line["c"]! == "Hello");
    }

    /// <summary>
    /// Enters the guild and waits, since the door opens after a moment. The closing check makes a
    /// failed start show here and not further on in a test.
    /// </summary>
    private void Join()
    {
        Ok(Ask.JoinGuild, """{"arg1":10001}""");
        Later(10);
        Assert.Equal(Quiet, Book.Mine);
    }
}
