/*
 * Takes a new player through two weeks of daily, level, festival, time and achievement gifts, and
 * keeps its own account of what they should bring. Whatever is taken is added to a tally from the
 * table rows, and at the end this is compared with how the stored belongings have grown. Each gift
 * is also asked for a second time, which must be refused and change nothing. The shorter tests
 * look at single rules: midnight, gifts of several days, missed stamps, achievements and
 * purchases. The clock moves by hand, and a ping lets the server notice it.
 */
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>A newcomer's first two weeks of gifts, with the game's own tables.</summary>
public sealed class FortnightTests : IDisposable
{
    private const int Days = 14, FestivalDays = 10;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly Peer peer;
    private readonly long player;
    /// <summary>
    /// What the tables promise so far, by thing; costs are entered as negative amounts.
    /// </summary>
    private readonly Dictionary<long, long> promised = [];

    public FortnightTests()
    {
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
    }

    public void Dispose() => town.Dispose();

    [Fact]
    public void Fourteen_days_pass_and_everything_there_is_comes_once()
    {
        town.Server.Do(player, static turn =>
        {
            turn.Ledger.Give(Thing.AccountExperience, 30000);
            turn.Ledger.Give(Thing.Diamonds, 5000);

            // Whatever can be done was done.
            for (var deed = 1; deed < 60; deed++)
                turn.Of<Deeds>()[deed] = 70;
        });
        // The count is taken after the experience and diamonds above were given, so those don't
        // appear as gifts.
        var (before, level) = (Things(), town.Stored<Belongings>(player).Level);
        // The month's rows hold its 31 days first and the boxes after them, so day n is at n - 1
        // and the boxes begin at 31.
        var month = Rows<Stamp>("signIn").Where(static row => row.Month == "3").ToArray();
        var bargains = 0;
        for (var day = 1; day <= Days; day++)
        {
            Take(Ask.Stamp, "{}", month[day - 1].Things);
            // Days 3, 5, 8 and 14 open a box, and other days give -1 and skip this. Day 5 is at
            // position 1, so it asks for box 2 and reads row 32.
            if (Array.IndexOf([3, 5, 8, 14], day) is >= 0 and var box)
                Take(Ask.StampBox, $$"""{"arg1":{{box + 1}}}""", month[31 + box].Things);
            TakeAll(Ask.LoginGifts, "rewards", "st", Ask.TakeLoginGift, id => Row<Items>("newbieReward", id).Item);
            TakeAll(Ask.LevelGifts, "rewards", "st", Ask.TakeLevelGift, id => Row<Level>("upgradeReward", id).Things);
            TakeAll(Ask.SettlingGifts, "data", "state", Ask.TakeSettlingGift, id => Row<Loot>("LootData", Row<Settling>("Noob66Data", id).AwardId).Show);
            if (day <= FestivalDays)
            {
                // In this list 1 marks what can be taken, where the lists above use 0.
                TakeAll(Ask.Festival, "list", "status", Ask.TakeFestivalReward, id => Row<Loot>("LootData", Row<Goal>("CarnivalTargetDetail", id).Reward).Show, waits: 1);
                // The pattern always matches and merely names the row. The test for the day stands
                // first, so no row is looked up after the seventh.
                if (day <= 7 && Row<Bargain>("CarnivalTarget", day) is var bargain)
                {
                    // The bargain is bought as often as its limit allows, and once more to be
                    // refused. The tally gets the first thing of the gift times the limit, and the
                    // cost is kept aside until the end.
                    for (var i = 0; i < bargain.Limit; i++)
                        Assert.Equal(0, Send(Ask.BuyBargain, $$"""{"day":{{day}}}"""));
                    Assert.NotEqual(0, Send(Ask.BuyBargain, $$"""{"day":{{day}}}"""));
                    Promise([.. Row<Loot>("LootData", bargain.Gift).Show[..1].Select(thing => new[] { thing[0], thing[1] * bargain.Limit })]);
                    bargains += bargain.Costnow * bargain.Limit;
                }

                // Goals taken above may have earned prizes, so they are drawn until the server
                // says that none is left.
                while ((int)peer.Ask(Ask.FestivalPrizes)["rewardNum"]! > 0)
                {
                    Assert.Equal(0, Send(Ask.TakeFestivalPrize));
                    Promise(Row<Prize>("server_carnival", 1).Reward);
                }
            }

            Eat();
            foreach (var gift in Rows<Minutes>("onlineReward"))
            {
                // Asked too early, the gift is refused; it comes after its minutes were played,
                // and the next one has to be waited for anew.
                Assert.NotEqual(0, Send(Ask.TakeTimeGift));
                Play(gift.OnlineTime);
                Take(Ask.TakeTimeGift, "{}", [[Thing.Gold, gift.Gold], [Thing.Diamonds, gift.Diamond], .. gift.Item]);
            }

            // The next day starts at noon, and the ping makes the server see it before the first
            // gift is asked for.
            town.Clock.Now = town.Clock.Now.Date.AddDays(1).AddHours(12);
            peer.Ask(Ask.Ping);
        }

        // Achievements are collected last, when the two weeks have completed whatever they could.
        var about = peer.Ask(Ask.Achievements, """{"typeId":0}""")["achvInfo"]!;
        foreach (var id in about["achvIdComplete"]!.AsArray().Select(static id => (string)id!))
            Take(Ask.AchievementReward, $$"""{"arg1":{{id}}}""", Row<Rewards>("achieve", long.Parse(id)).Reward);
        for (var reached = 1; reached <= (int)about["achievementLevel"]!; reached++)
            Take(Ask.AchievementLevelReward, $$"""{"arg1":{{reached}}}""", Row<Items>("achieve_reward", reached).Item);

        Assert.Equal(level, town.Stored<Belongings>(player).Level);
        // The bargains were paid for in diamonds, so their cost is taken off the tally.
        Promise([[Thing.Diamonds, -bargains]]);
        var after = Things();
        // Cards of heroes, pets, mounts and energy are left out, as their counts aren't compared.
        // The thing stands on both sides of the pair so that a failure names it.
        foreach (var (thing, count) in promised.Where(static thing => Thing.KindOf((int)thing.Key) is not (Thing.HeroCards or Thing.Pets or Thing.Mounts) && thing.Key != Thing.Energy))
            Assert.Equal((thing, count), (thing, after.GetValueOrDefault((int)thing) - before.GetValueOrDefault((int)thing)));
        // After a kill the belongings must be the same, so nothing may have lived in memory alone.
        town.Kill();
        Assert.Equal(after, Things());
        // The count of signed days was set to 70 at the start, so 14 stamps must have brought it
        // to 84.
        Assert.Equal(Days, town.Stored<Deeds>(player)[Deeds.DaysSigned] - 70);
    }

    [Fact]
    public void A_day_begins_when_the_server_says_so_also_while_playing()
    {
        town.Clock.Now = new DateTimeOffset(2026, 3, 31, 23, 59, 50, TimeSpan.Zero);
        Assert.Equal(0, Send(Ask.Stamp));
        var before = (int)peer.Ask(Ask.LoginGifts)["day"]!;
        peer.Ask(Ask.Badges);
        // Twenty seconds lead from 23:59:50 to ten past midnight, and the ping alone must bring
        // the new badges, without a new login.
        town.Clock.Now += TimeSpan.FromSeconds(20);
        peer.Ask(Ask.Ping);
        Assert.Contains(peer.Heard, static message => message.Id == Say.Badges && message.Body["info"]!["70300"] is not null);
        Assert.Equal(before + 1, (int)peer.Ask(Ask.LoginGifts)["day"]!);

        // A new month has an empty card.
        var card = peer.Ask(Ask.Stamps);
        Assert.Equal((0, "4"), ((int)card["sign_count"]!, (string)card["months"]!));
        Assert.Equal(0, Send(Ask.Stamp));
    }

    [Fact]
    public void Gifts_of_several_days_can_be_taken_together_and_once()
    {
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal(0, Send(Ask.TakeLoginGift, """{"id":1}"""));
        town.Clock.Now += TimeSpan.FromDays(1);
        peer.Ask(Ask.Ping);
        // The gift of day 1 was taken a day earlier, so on the third day two are left to take
        // together. The states then read 1 for taken three times and -1 for the fourth, whose day
        // hasn't come.
        Assert.Equal(2, (int)peer.Ask(Ask.TakeLoginGifts)["newbieReward"]!);
        Assert.Equal([1, 1, 1, -1], peer.Ask(Ask.LoginGifts)["rewards"]!.AsArray().Take(4).Select(static gift => (int)gift!["st"]!));
        Assert.NotEqual(0, Send(Ask.TakeLoginGifts));
    }

    [Fact]
    public void Missed_days_can_be_made_up_for_after_todays_stamp_as_often_as_allowed()
    {
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.Diamonds, 25));
        town.Clock.Now += TimeSpan.FromDays(9);
        // Making up is refused until today's stamp is there. With that stamp and two made up, the
        // card counts 3.
        Assert.NotEqual(0, Send(Ask.MakeUpStamp));
        Assert.Equal(0, Send(Ask.Stamp));
        Assert.Equal([0, 0], [Send(Ask.MakeUpStamp), Send(Ask.MakeUpStamp)]);
        Assert.NotEqual(0, Send(Ask.MakeUpStamp));
        Assert.Equal(3, (int)peer.Ask(Ask.Stamps)["sign_count"]!);
    }

    [Fact]
    public void An_achievement_is_told_with_the_deed_and_stays()
    {
        town.Server.Do(player, static turn =>
        {
            turn.Ledger.Give(Thing.AccountExperience, 3000);
            turn.Ledger.Give(Thing.Diamonds, 100);
        });
        peer.Ask(Ask.Ping);
        for (var i = 0; i < 3; i++)
            peer.Ask(Ask.Ping);
        // Experience and diamonds given through the ledger must not be announced, not even after
        // several pings.
        Assert.DoesNotContain(peer.Heard, static message => message.Id == Say.Achievement);
        // Four meals are entered as done, so the one eaten next is the fifth and completes the
        // achievement.
        town.Server.Do(player, static turn => turn.Of<Deeds>()[Deeds.Meals] = 4);
        Send(Ask.Eat);
        Assert.Contains(peer.Heard, static message => message.Id == Say.Achievement);
        Assert.NotEqual(0, Send(Ask.Eat));
    }

    [Fact]
    public void One_pack_of_a_kind_comes_a_day_and_the_fund_pays_each_level_once()
    {
        const int pack = 9, fund = 12, forPack = 120, atOnce = 1000, atLevel10 = 145;
        var session = (string)town.Page("/api/login", "account=Rowan00000&passwd=openthegate")["session"]!;
        Assert.NotEqual(0, Send(Ask.TakeFund, """{"level":10}"""));
        Assert.Equal([0, 0], [Buy(pack), Buy(fund)]);
        Assert.Equal([true, true], [Buy(pack) != 0, Buy(fund) != 0]);
        Assert.Equal((1, "1"), ((int)peer.Ask(Ask.Welfare)["gift_pack"]!, (string)peer.Ask(Ask.Welfare)["grow_fund"]!));
        // The fund is bought, but the player's level is still too low for this payment; the
        // experience given next raises it.
        Assert.NotEqual(0, Send(Ask.TakeFund, """{"level":10}"""));
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.AccountExperience, 3000));
        // Nothing is promised here, since the sum of diamonds is checked on the next line: 120 +
        // 1000 + 145 = 1265.
        Take(Ask.TakeFund, """{"level":10}""", []);
        Assert.Equal(forPack + atOnce + atLevel10, Things()[Thing.Diamonds]);
        town.Clock.Now += TimeSpan.FromHours(13);
        Assert.Equal(0, Buy(pack));

        // A purchase has two steps: the page accepts the order, and the game then fetches it by
        // its name. A refusal by the page ends it before the second step. The random part keeps
        // orders for the same product apart.
        int Buy(int product)
        {
            var order = $"{product} {Guid.NewGuid()}";
            var refused = (int)town.Page("/platsdk/order", $$"""order={{order}}&info={"productId":{{product}},"playerId":{{player}}}&session={{session}}""")["ret"]!;
            return refused != 0 ? refused : Send(Ask.TakePurchase, $$"""{"arg2":"{{order}}"}""");
        }
    }

    /// <summary>Takes what waits; nothing can be taken twice.</summary>
    private void Take(int request, string body, long[][] things)
    {
        // Request and body are part of the comparison so that a failure tells which gift it was.
        Assert.Equal((request, body, 0), (request, body, Send(request, body)));
        Promise(things);
        // Counted after the gift has come, so the refused second request must leave exactly this.
        var before = Things();
        Assert.NotEqual(0, Send(request, body));
        Assert.Equal(before, Things());
    }

    /// <summary>
    /// Takes what the list shows in the awaited state; the function given turns a gift's id into
    /// what its table row promises. A festival goal whose day hasn't come must be refused although
    /// the list shows it as ready, and it is tried again on later days.
    /// </summary>
    private void TakeAll(int list, string name, string state, int request, Func<long, long[][]> things, int waits = 0)
    {
        foreach (var gift in peer.Ask(list, """{"day":1}""")[name]!.AsArray().Where(gift => (int)gift![state]! == waits))
        {
            // Goals of the festival wait for their day, too.
            var (id, body) = ((long)gift!["id"]!, $$"""{"id":{{gift["id"]}}}""");
            if (request != Ask.TakeFestivalReward || IsOpen(id))
                Take(request, body, things(id));
            else
                Assert.NotEqual(0, Send(request, body));
        }
    }

    /// <summary>
    /// A goal is open once a day that lists its type has come. That day is compared with the day of
    /// the month, so the two weeks have to begin on the first of a month.
    /// </summary>
    private bool IsOpen(long goal) =>
        Rows<Bargain>("CarnivalTarget").Any(day => day.Type.Contains(Row<Goal>("CarnivalTargetDetail", goal).Type) && day.Day <= town.Clock.Now.Day);

    /// <summary>
    /// Goes through the three mealtimes and then turns the clock back to noon of the same day, so
    /// that the minutes played afterwards don't run past midnight. The meals promise nothing, so
    /// they may not bring anything that the final comparison covers.
    /// </summary>
    private void Eat()
    {
        foreach (var hour in new[] { 13, 19, 22 })
        {
            town.Clock.Now = town.Clock.Now.Date.AddHours(hour);
            Take(Ask.Eat, "{}", []);
        }

        town.Clock.Now = town.Clock.Now.Date.AddHours(12);
        peer.Ask(Ask.Ping);
    }

    /// <summary>
    /// Two pings for each minute, so the time passes in small steps while the player is heard from:
    /// 10 minutes are 20 pings.
    /// </summary>
    private void Play(int minutes)
    {
        for (var i = 0; i < minutes * 2; i++)
        {
            town.Clock.Now += TimeSpan.FromSeconds(30);
            peer.Ask(Ask.Ping);
        }
    }

    /// <summary>
    /// The same thing may come more than once in a list, as with a doubled stamp, and its amounts
    /// are added up.
    /// </summary>
    private void Promise(long[][] things)
    {
        foreach (var thing in things)
            promised[thing[0]] = promised.GetValueOrDefault(thing[0]) + thing[1];
    }

    private int Send(int request, string body = "{}") => (int)peer.Ask(request, body)["ret"]!;

    /// <summary>
    /// A copy, so that an earlier count stays as it was while the belongings go on changing.
    /// </summary>
    private Dictionary<int, long> Things() => new(town.Stored<Belongings>(player).Things);

    /// <summary>
    /// The turn is made just to reach the tables as this player sees them; it isn't run through the
    /// server.
    /// </summary>
    private IEnumerable<T> Rows<T>(string table) where T : class => new Turn(town.Server, player).Tables.Rows<T>(table).Values;

    private T Row<T>(string table, long id) where T : class => new Turn(town.Server, player).Tables.Row<T>(table, id);

    /// <summary>Who has so many diamonds is a VIP, and gets some of them twice.</summary>
    private sealed record Stamp(string Month, long[]? RewardProp, int RewardMoney, int VipLimit)
    {
        /// <summary>
        /// A stamp gives either diamonds or another thing, and the diamonds win if their number is
        /// above 0. With 50 diamonds and a VIP limit this is two entries of 50, which the tally
        /// adds up to 100.
        /// </summary>
        public long[][] Things => [.. Enumerable.Repeat(RewardMoney > 0 ? [Thing.Diamonds, RewardMoney] : RewardProp!, VipLimit > 0 ? 2 : 1)];
    }

    private sealed record Items(long[][] Item);

    private sealed record Rewards(long[][] Reward);

    private sealed record Settling(int AwardId);

    private sealed record Goal(int Type, int Reward);

    private sealed record Prize(long[][] Reward);

    private sealed record Bargain(int Day, int[] Type, int Gift, int Costnow, int Limit);

    private sealed record Minutes(int OnlineTime, int Gold, int Diamond, long[][] Item);

    private sealed record Level(int Gold, int Diamond, int Power, long[][] Item)
    {
        /// <summary>
        /// Puts the three amounts that have columns of their own into the same form as the other
        /// things, so one tally can take them all.
        /// </summary>
        public long[][] Things => [[Thing.Gold, Gold], [Thing.Diamonds, Diamond], [Thing.Energy, Power], .. Item];
    }
}
