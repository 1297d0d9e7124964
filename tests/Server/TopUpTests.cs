/*
 * Plays purchases against an in-memory server that uses the game's own tables, and checks what
 * each one brings, what may be claimed and when it starts afresh. Every test gets its own town,
 * with one player entered on a fixed date, and then moves the clock by hand. A purchase takes two
 * steps: the order is posted to a web page, then the game asks for it over its connection, and Buy
 * does both under a new order number. Claims go through Ask, whose zero usually means granted,
 * while balances are read straight from the server's state. After the town is killed, Return must
 * run before the old player can ask again.
 */
using System.Text.Json.Nodes;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>Purchases, what comes along with them, and VIP levels, with the game's own tables.</summary>
public sealed class TopUpTests : IDisposable
{
    /// <summary>
    /// Product ids from the game's tables, sent as productId with an order. Some of them also serve
    /// as wannaId when the present or parcel of that product is claimed.
    /// </summary>
    private const int Small = 1, Thousand = 4, MonthCard = 7, ForeverCard = 8, Fund = 12, SmallTwice = 21, LevelTen = 31;

    private readonly Town town = new(pack: TestPack.Folder);
    private readonly long player;
    private Peer peer;
    /// <summary>
    /// Counts up so that each Buy has a number of its own; a repeated number would be booked only
    /// once.
    /// </summary>
    private int orders;

    public TopUpTests()
    {
        // A Tuesday, the third of the month.
        town.Clock.Now = new(2026, 3, 3, 12, 0, 0, TimeSpan.Zero);
        // The clock is set before the player is created, because the ends of day, week and month
        // and the player's first week are all checked against this date.
        peer = town.Enter("Rowan");
        player = (long)peer.Ask(1003)["playerId"]!;
    }

    private long Diamonds => Count(Thing.Diamonds);

    [Fact]
    public void An_order_is_booked_once_however_often_it_is_sent()
    {
        var before = Diamonds;
        // Nothing has been ordered yet, so asking for the purchase is refused.
        Assert.NotEqual(0, Ask(Server.Ask.TakePurchase, """{"arg2":"Or1"}"""));
        // The repeat is answered with 0 like the first, yet the balance at the end has grown by
        // 1000, not 2000.
        Assert.Equal([0, 0], [Order("Or1", Thousand), Order("Or1", Thousand)]);
        // Only one player was entered, so the next id has no buyer behind it. The order below is
        // refused too, because its info is broken JSON.
        Assert.NotEqual(0, Order("Or2", Thousand, player + 1));
        Assert.NotEqual(0, (int)town.Page("/platsdk/order", "order=Or2&info=[")["ret"]!);
        // Asking again for a booked order is granted each time and repeats the same message, with
        // the product still counted once.
        for (var i = 0; i < 3; i++)
        {
            Assert.Equal(0, Ask(Server.Ask.TakePurchase, """{"arg2":"Or1"}"""));
            Assert.Equal((1, 1), (Told("fRecharge"), (int)peer.Heard.Find(static message => message.Id == Say.Purchase).Body["rechargeList"]![$"{Thousand}"]!));
        }

        // The order number has to outlive the restart, or sending it again would pay a second
        // time.
        town.Kill();
        Return();
        Assert.Equal(0, Order("Or1", Thousand));
        Assert.Equal(0, Ask(Server.Ask.TakePurchase, """{"arg2":"Or1"}"""));
        Assert.Equal(before + 1000, Diamonds);
    }

    [Fact]
    public void What_was_paid_when_the_connection_was_lost_is_there_afterwards()
    {
        var before = Diamonds;
        // The order is never asked for before the restart. The 100 diamonds are there all the
        // same, so booking pays them and the later request adds nothing.
        Assert.Equal(0, Order("Or1", Small));
        town.Kill();
        Return();
        Assert.Equal(before + 100, Diamonds);
        Assert.Equal(0, Ask(Server.Ask.TakePurchase, """{"arg2":"Or1"}"""));
        Assert.Equal(before + 100, Diamonds);
    }

    [Fact]
    public void Each_diamond_that_comes_in_is_a_point_and_levels_bring_what_they_promise()
    {
        var points = (int)peer.Ask(1003)["vExps"]!;
        // Fills the points up to exactly 1000 whatever the player began with: at 300 points this
        // gives 700.
        town.Server.Do(player, turn => turn.Ledger.Give(Thing.Diamonds, 1000 - points));
        // Spending lowers the balance but not the points, which stay at 1000 and level 3.
        town.Server.Do(player, static turn => turn.Ledger.Pay(Thing.Diamonds, 200));
        var record = peer.Ask(1003);
        Assert.Equal((3, 1000), ((int)record["vip"]!, (int)record["vExps"]!));
        Assert.Equal(8, Purchases.VipOf<Rank>(new Turn(town.Server, player)).GoldPointing);

        // Level 4 is not reached and level 0 has no gift to take. Level 2 lies below the player's
        // level 3 and is granted once.
        Assert.NotEqual(0, Ask(Server.Ask.VipGift, """{"arg1":4}"""));
        Assert.NotEqual(0, Ask(Server.Ask.VipGift, """{"arg1":0}"""));
        var vouchers = Count(Thing.SweepVoucher);
        Assert.Equal(0, Ask(Server.Ask.VipGift, """{"arg1":2}"""));
        Assert.NotEqual(0, Ask(Server.Ask.VipGift, """{"arg1":2}"""));
        Assert.Equal(vouchers + 20, Count(Thing.SweepVoucher));
        town.Kill();
        Return();
        Assert.Equal(1, (int)peer.Ask(1003)["vipGiftBox"]!["2"]!);

        // Points stop at 60000, where level 15 is reached, however many diamonds come in.
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.Diamonds, 1_000_000));
        Assert.Equal((15, 60000), ((int)peer.Ask(1003)["vip"]!, (int)peer.Ask(1003)["vExps"]!));
    }

    [Fact]
    public void The_first_top_up_brings_a_gift_once()
    {
        Assert.NotEqual(0, Ask(Server.Ask.FirstTopUpGift));
        Buy(Small);
        Assert.Equal(0, Ask(Server.Ask.FirstTopUpGift));
        Assert.NotEqual(0, Ask(Server.Ask.FirstTopUpGift));
        // The value is 1 after a purchase and 2 once the gift has been taken.
        Assert.Equal(2, (int)peer.Ask(1003)["fRecharge"]!);
    }

    [Fact]
    public void Cards_give_their_gift_once_a_day_and_the_month_card_ends()
    {
        // For both cards -1 means that none is running, and 0 that today's gift is waiting.
        Assert.Equal((-1, -1), (State(Server.Ask.MonthCard), State(Server.Ask.ForeverCard)));
        Assert.NotEqual(0, Ask(Server.Ask.TakeMonthCard));
        Buy(MonthCard);
        Buy(ForeverCard);
        // A second forever card is refused at the order itself, whereas the month card can be
        // bought again while it runs.
        Assert.NotEqual(0, Order("again", ForeverCard));
        var before = Diamonds;
        Assert.Equal([0, 0], [Ask(Server.Ask.TakeMonthCard), Ask(Server.Ask.TakeForeverCard)]);
        Assert.NotEqual(0, Ask(Server.Ask.TakeMonthCard));
        Assert.Equal(before + 50, Diamonds);
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal((0, 0), (State(Server.Ask.MonthCard), State(Server.Ask.ForeverCard)));
        // The second card adds to the first: 60 days from 3 March. Day 59 still has a gift, and on
        // day 60 the month card is over while the forever card goes on.
        Buy(MonthCard);
        town.Clock.Now += TimeSpan.FromDays(58);
        Assert.Equal(0, State(Server.Ask.MonthCard));
        town.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal((-1, 0), (State(Server.Ask.MonthCard), State(Server.Ask.ForeverCard)));
    }

    [Fact]
    public void Presents_wait_beside_their_packs_and_first_bonuses_come_back_twice_a_month()
    {
        Assert.NotEqual(0, Order("early", LevelTen));
        // Each round buys the pack, takes its present and resets the bonus. The reset works after
        // rounds 0 and 1 and is refused after round 2, the third in the same month.
        for (var i = 0; i < 3; i++)
        {
            var before = Diamonds;
            Buy(SmallTwice);
            // While the present is still waiting the bonus can't be reset, and until it is reset
            // the pack can't be bought again.
            Assert.NotEqual(0, Ask(Server.Ask.ResetFirstBonuses));
            Assert.NotEqual(0, Order("again", SmallTwice));
            Assert.Equal(0, Ask(Server.Ask.TakeTwice, $$"""{"wannaId":{{SmallTwice}}}"""));
            Assert.NotEqual(0, Ask(Server.Ask.TakeTwice, $$"""{"wannaId":{{SmallTwice}}}"""));
            Assert.Equal(before + 200, Diamonds);
            Assert.Equal(i < 2, Ask(Server.Ask.ResetFirstBonuses) == 0);
        }

        // It is 8 March now, and the page is closed.
        town.Clock.Now += TimeSpan.FromDays(5);
        Assert.Equal(0, (int)peer.Ask(Server.Ask.FirstBonuses)["isOpen"]!);
    }

    [Fact]
    public void A_parcel_can_be_had_once_a_day_and_waits_until_it_is_taken()
    {
        const int SmallDay = 41, Parcel = 111006100;
        Buy(SmallDay);
        // The ends of the month, the week and the day, seen from Tuesday 3 March; the week ends as
        // Monday the 9th begins.
        Assert.Equal(["2026-04-01 00:00:00", "2026-03-09 00:00:00", "2026-03-04 00:00:00"],
            peer.Ask(Server.Ask.ParcelTimes)["timeLeft"]!.AsArray().Select(static entry => (string)entry!.AsObject().First().Value!["endTime"]!));
        Assert.NotEqual(0, Order("again", SmallDay));
        town.Clock.Now += TimeSpan.FromDays(1);
        // The parcel bought yesterday is still waiting, but only the request for day parcels gives
        // it out.
        Assert.NotEqual(0, Ask(Server.Ask.TakeMonthParcel, $$"""{"wannaId":{{SmallDay}}}"""));
        Assert.Equal(0, Ask(Server.Ask.TakeDayParcel, $$"""{"wannaId":{{SmallDay}}}"""));
        Assert.NotEqual(0, Ask(Server.Ask.TakeDayParcel, $$"""{"wannaId":{{SmallDay}}}"""));
        Assert.Equal((1, 1), (Count(Parcel), (int)peer.Ask(Server.Ask.Parcels, """{"type":11}""")["state"]!["type11"]![$"{SmallDay}"]!));
        town.Clock.Now += TimeSpan.FromDays(1);
        Buy(SmallDay);
    }

    [Fact]
    public void A_bag_is_offered_once_for_a_week_and_can_be_bought_once()
    {
        const int Breakfast = 201;
        Assert.NotEqual(0, Order("early", Breakfast));
        // The level is set directly on the server, so the request below is what lets the game hear
        // of any new bag. In the first week the bag is listed without being announced.
        town.Server.Do(player, static turn => turn.Of<Belongings>().Level = 30);
        peer.Ask(1003);
        Assert.DoesNotContain(peer.Heard, static message => message.Id == Say.NewBag);
        Assert.Equal([Breakfast], peer.Ask(Server.Ask.Bags)["data"]!.AsArray().Select(static bag => (int)bag!["activity_id"]!));
        Buy(Breakfast);
        Assert.NotEqual(0, Order("again", Breakfast));
        Assert.Empty(peer.Ask(Server.Ask.Bags)["data"]!.AsArray());

        // From the second week on a new one presents itself.
        town.Clock.Now += TimeSpan.FromDays(7);
        town.Server.Do(player, static turn => turn.Of<Belongings>().Level = 31);
        peer.Ask(1003);
        Assert.Contains(peer.Heard, static message => message.Id == Say.NewBag);
    }

    [Fact]
    public void The_fund_pays_the_same_on_both_pages()
    {
        Buy(Fund);
        town.Server.Do(player, static turn => turn.Of<Belongings>().Level = 15);
        var before = Diamonds;
        // Both requests draw on the same rows: fundId 2 is level 10, so taking it here makes the
        // next request fail. Level 15 is the third row, and the fourth is not to be had yet. The
        // two grants pay 145 and 157.
        Assert.Equal(0, Ask(Server.Ask.TakeFromFund, """{"fundId":2}"""));
        Assert.NotEqual(0, Ask(Server.Ask.TakeFund, """{"level":10}"""));
        Assert.Equal(0, Ask(Server.Ask.TakeFund, """{"level":15}"""));
        Assert.NotEqual(0, Ask(Server.Ask.TakeFromFund, """{"fundId":1}"""));
        Assert.NotEqual(0, Ask(Server.Ask.TakeFromFund, """{"fundId":4}"""));
        Assert.Equal(before + 145 + 157, Diamonds);
        Assert.Equal([1, 1, 1, 0], peer.Ask(Server.Ask.FundStates)["state"]!.AsArray().Take(4).Select(static state => (int)state!["st"]!));
    }

    [Fact]
    public void Sums_of_days_weeks_and_months_are_rewarded_once_and_begin_anew()
    {
        const string FirstBox = """{"wannaId":401,"type":1}""", Today = """{"wannaId":401,"type":0}""", Hundred = """{"wannaId":101}""";
        Assert.NotEqual(0, Ask(Server.Ask.TakeEverydayTopUp, Today));
        Buy(Small);
        // Given first so that the balance covers the payment below, which is what makes the
        // spending reward 201 available.
        town.Server.Do(player, static turn => turn.Ledger.Give(Thing.Diamonds, 500));
        town.Server.Do(player, static turn => turn.Ledger.Pay(Thing.Diamonds, 500));
        Assert.Equal([0, 0, 0], [Ask(Server.Ask.TakeEverydayTopUp, Today), Ask(Server.Ask.TakeEverydayTopUp, FirstBox), Ask(Server.Ask.TakeForTopUps, Hundred)]);
        Assert.Equal(0, Ask(Server.Ask.TakeForSpending, """{"wannaId":201}"""));
        // Each reward is refused the second time, and 201 is refused among the top-ups because it
        // belongs to spending.
        Assert.DoesNotContain(0, (int[])[Ask(Server.Ask.TakeEverydayTopUp, Today), Ask(Server.Ask.TakeEverydayTopUp, FirstBox), Ask(Server.Ask.TakeForTopUps, Hundred), Ask(Server.Ask.TakeForTopUps, """{"wannaId":201}""")]);
        Assert.NotEqual(0, Ask(Server.Ask.TakeDaysInRow));
        // With the purchase of 3 March these make three days running, 3 to 5 March, which the
        // reward needs.
        for (var day = 0; day < 2; day++)
        {
            town.Clock.Now += TimeSpan.FromDays(1);
            Buy(Small);
        }

        Assert.Equal(0, Ask(Server.Ask.TakeDaysInRow));
        Assert.NotEqual(0, Ask(Server.Ask.TakeDaysInRow));
        town.Clock.Now += TimeSpan.FromDays(30);
        Assert.Equal((0, 0), ((int)peer.Ask(Server.Ask.SumOfTopUps)["accumulateSum"]!, (int)peer.Ask(Server.Ask.SumOfSpending)["accumulateSum"]!));
        Assert.All(peer.Ask(Server.Ask.EverydayTopUps)["state"]!.AsArray(), static state => Assert.Equal((-1, -1), ((int)state!["rewarded"]!, (int)state["extraState"]!)));
    }

    [Fact]
    public void Whatever_can_be_taken_lights_its_badge_until_it_is_taken()
    {
        const string Card = "100200", Sums = "100600", Levels = "120000";
        var info = peer.Ask(Server.Ask.Badges)["info"]!;
        // A badge is -1 when there is nothing to take, 0 when something waits and 1 once it is
        // taken.
        Assert.Equal((-1, -1), ((int)info[Card]![$"{MonthCard}"]!, (int)info[Sums]!["101"]!));
        Buy(MonthCard);
        Assert.Equal(0, Lit(Card, $"{MonthCard}"));
        Ask(Server.Ask.TakeMonthCard);
        Assert.Equal(1, Lit(Card, $"{MonthCard}"));
        Buy(Thousand);
        // One purchase lights two pages: the sum of top-ups and the VIP level its points have
        // reached.
        Assert.Equal((0, 0), (Lit(Sums, "101"), Lit(Levels, "2")));
        Ask(Server.Ask.VipGift, """{"arg1":2}""");
        Assert.Equal(1, Lit(Levels, "2"));

        // Looks only at what came with the last reply, so it must be called before another request
        // replaces it. The latest message that mentions the page counts.
        int Lit(string page, string row) => (int)peer.Heard.Last(message => message.Id == Say.Badges && message.Body["info"]![page] != null).Body["info"]![page]![row]!;
    }

    [Fact]
    public void The_first_week_counts_once_more_and_what_was_reached_waits()
    {
        const string First = """{"id":2}""";
        // This request answers 1 when it grants, not 0. That is why 1 is added to the other reply
        // below, so that both can be compared with 1.
        Assert.NotEqual(1, Ask(Server.Ask.TakeFirstWeekTopUps, First));
        Buy(Thousand);
        Assert.Equal("[5,6,7] [2,3,4] 1000", Week());
        Assert.Equal([1, 1], [Ask(Server.Ask.TakeForTopUps, """{"wannaId":101}""") + 1, Ask(Server.Ask.TakeFirstWeekTopUps, First)]);
        // Refused in turn: a row already taken, one not reached, one that is in neither list, and
        // a request without an id.
        Assert.All((string[])[First, """{"id":5}""", """{"id":8}""", "{}"], row => Assert.NotEqual(1, Ask(Server.Ask.TakeFirstWeekTopUps, row)));

        // After the week a further 1000 is no longer counted, but rows 3 and 4, reached in time,
        // can still be taken. That keeps the page of top-ups open, while the one for spending is
        // closed.
        town.Clock.Now += TimeSpan.FromDays(7);
        Buy(Thousand);
        Assert.Equal("[5,6,7] [3,4] 1000", Week());
        Assert.Equal((1, 0), ((int)peer.Ask(Server.Ask.FirstWeekTopUps)["isOpen"]!, (int)peer.Ask(Server.Ask.FirstWeekSpending)["isOpen"]!));

        // Shows the rows not reached, the rows waiting and the sum, all from a single reply.
        string Week() => peer.Ask(Server.Ask.FirstWeekTopUps) is var reply ? $"{reply["list1"]?.ToJsonString()} {reply["list2"]?.ToJsonString()} {reply["count"]}" : "";
    }

    public void Dispose() => town.Dispose();

    /// <summary>
    /// Reads the server's state without a request, so what the peer last heard stays as it was.
    /// </summary>
    private long Count(int thing) => new Turn(town.Server, player).Ledger.Count(thing);

    private int Ask(int request, string body = "{}") => (int)peer.Ask(request, body)["ret"]!;

    private int State(int request) => (int)peer.Ask(request)["rewardState"]!;

    private int Told(string key) => (int)peer.Heard.Find(static message => message.Id == Say.Purchase).Body[key]!;

    /// <summary>
    /// Posts what the payment platform would send; without a buyer the order is for the test's own
    /// player.
    /// </summary>
    private int Order(string number, int product, long? buyer = null) =>
        (int)town.Page("/platsdk/order", $$"""order={{number}}&info={"productId":{{product}},"rmb":5.5,"playerId":{{buyer ?? player}}}&session={{peer.Session}}""")["ret"]!;

    /// <summary>
    /// Signs in on the web before each order, so the session is as new as the clock even after a
    /// test has skipped weeks. The game's connection is left as it is.
    /// </summary>
    private void Buy(int product)
    {
        var number = $"No{++orders}";
        peer.Session = (string)town.Page("/api/login", "account=Rowan00000&passwd=openthegate")["session"]!;
        Assert.Equal(0, Order(number, product));
        Assert.Equal(0, Ask(Server.Ask.TakePurchase, $$"""{"arg2":"{{number}}"}"""));
    }

    /// <summary>The player signs in again.</summary>
    private void Return()
    {
        // The old connection ended with the old server. On the new one the session goes first,
        // then the player's record yields the login key, and that key enters the game.
        peer = town.Connect();
        peer.Session = (string)town.Page("/api/login", "account=Rowan00000&passwd=openthegate")["session"]!;
        peer.Ask(8704, $$"""{"session":"{{peer.Session}}"}""");
        peer.LoginKey = (long)peer.Ask(1003)["login_key"]!;
        peer.Ask(529, $$"""{"login_key":{{peer.LoginKey}}}""");
    }

    private sealed record Rank(int GoldPointing);
}
