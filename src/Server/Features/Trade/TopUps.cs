/*
 * Works out what a purchase brings beside its diamonds, and hands it out when the game asks.
 * Purchases calls Check before an order is accepted and Keep once it is delivered; Keep writes the
 * purchase into the player's TopUpBook, and Spend adds diamonds that were spent. States are not
 * stored but worked out from the book, the tables and today's date, so a handler that hands out a
 * reward tests the state, marks the reward as taken, then gives it. Sums of the week and month
 * have to be reached through Book, which first empties those of a past period; cards, presents and
 * the days in a row are read straight from the saved book.
 */
using System.Globalization;

namespace Harbour.Server;

/// <summary>
/// What comes along with purchases: the gift for the first one, cards that give something each day, presents that wait beside a
/// pack, and rewards for the sums of a day, a week and a month.
/// </summary>
internal sealed partial class TopUps : Feature
{
    // Rows of "rechargeBonus": one for the first purchase, one for purchases on days in a row; the others by their type.
    private const int FirstGift = 1, RowGift = 1001;
    /// <summary>
    /// These types also choose the sum: SumOf reads what was bought for the first and what was
    /// spent for the second, and FirstWeek.Count is told the same numbers.
    /// </summary>
    internal const int ForBuying = 2, ForSpending = 3;
    /// <summary>
    /// A ForDay row says how much makes a day full and what such a day gives. ForDays rows are the
    /// boxes, whose condition is a number of full days.
    /// </summary>
    private const int ForDay = 4, ForDays = 5;

    private const int CardDays = 30, SecondsPerDay = 86400, DaysOfWeek = 7;

    /// <summary>First bonuses come back twice a month, in its first days.</summary>
    private const int Resets = 2, ResetDays = 7;

    /// <summary>
    /// The numbers go to the game as they are, so neither values nor order can change alone.
    /// RowState is the exception: it counts the same three steps from 0.
    /// </summary>
    private enum State
    {
        NotYet = -1,
        Waits,
        Taken,
    }

    public override void Answer(Answers on)
    {
        on.Message(Ask.FirstTopUpGift, static call =>
        {
            var book = call.Of<TopUpBook>();
            // Times is filled on delivery, so an order that is paid but still waiting does not
            // open the gift yet.
            if (call.Of<Bought>().Times.Count == 0)
                throw new Refusal("not_finished");
            if (book.HasFirstGift)
                throw new Refusal("already_taken");
            book.HasFirstGift = true;
            call.Ledger.Give(call.Tables.Row<Bonus>("rechargeBonus", FirstGift).Reward);
            // The same 2 that Purchases writes into the login record once HasFirstGift is set.
            call.Reply["fRecharge"] = 2;
        });
        on.Message(Ask.TopUpPages, static call => call.Reply["data"] =
            ((string[])["single_supper", "card", "growth", "everyday", "total_charge", "total_cost"])
                .Select(static page => new Body { ["id"] = page, ["state"] = 1 }).ToArray());

        on.Message(Ask.TwicePacks, static call => call.Reply["state"] = Packs(call));
        on.Message(Ask.TakeTwice, static call => call.Reply["rewardLists"] = Pairs(TakePresent(call, Product.Twice)));
        on.Message(Ask.FirstBonuses, DescribeReset);
        on.Message(Ask.ResetFirstBonuses, Reset);

        on.Message(Ask.MonthCard, static call => call.Reply["rewardState"] =
            (int)CardState(call, call.Of<TopUpBook>().MonthCardUntil > call.Now, call.Of<TopUpBook>().MonthCardDay));
        on.Message(Ask.ForeverCard, static call => call.Reply["rewardState"] = ForeverState(call));
        on.Message(Ask.TakeMonthCard, static call =>
        {
            var book = call.Of<TopUpBook>();
            // Has to come before the day is written: with today in MonthCardDay the card counts as
            // taken until the date changes.
            Expect(CardState(call, book.MonthCardUntil > call.Now, book.MonthCardDay));
            book.MonthCardDay = Today(call);
            call.Reply["rewardLists"] = Pairs(GiveOfCard(call, Product.MonthCard));
        });
        on.Message(Ask.TakeForeverCard, static call =>
        {
            Expect((State)ForeverState(call));
            call.Of<TopUpBook>().ForeverCardDay = Today(call);
            call.Reply["rewardLists"] = Pairs(GiveOfCard(call, Product.ForeverCard));
        });

        on.Message(Ask.LevelParcels, static call =>
        {
            var states = new Body();
            foreach (var id in ProductsOf(call, Product.LevelParcel))
                states[$"{id}"] = (int)StateOf(call, id);
            call.Reply["state"] = states;
        });
        on.Message(Ask.TakeLevelParcel, static call => call.Reply["rewardLists"] = Maps(TakePresent(call, Product.LevelParcel)));

        on.Message(Ask.EverydayTopUps, DescribeDays);
        on.Message(Ask.TakeEverydayTopUp, TakeOfDays);
        on.Message(Ask.SumOfTopUps, static call => DescribeSum(call, ForBuying));
        on.Message(Ask.TakeForTopUps, static call => TakeForSum(call, ForBuying));
        on.Message(Ask.SumOfSpending, static call => DescribeSum(call, ForSpending));
        on.Message(Ask.TakeForSpending, static call => TakeForSum(call, ForSpending));

        on.Message(Ask.ParcelTimes, static call =>
        {
            call.Reply["srvTime"] = Clock(call);
            // Each end is the midnight that starts the first day of the next period. On Wednesday
            // 4 March 2026 the month parcel ends on 2026-04-01, the week parcel on 2026-03-09 and
            // the day parcel on 2026-03-05.
            call.Reply["timeLeft"] = ((int[])[Product.MonthParcel, Product.WeekParcel, Product.DayParcel]).Select(kind => new Body
            {
                [$"type{kind}"] = new Body { ["endTime"] = EndOf(call, kind).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)
                    + " 00:00:00" },
            }).ToArray();
        });
        on.Message(Ask.Parcels, static call =>
        {
            var (kind, states) = (call.Asked.Int("type"), new Body());
            // A kind without products gets an empty map, not a refusal.
            foreach (var id in ProductsOf(call, kind))
                states[$"{id}"] = (int)StateOf(call, id);
            call.Reply["state"] = new Body { [$"type{kind}"] = states };
        });
        on.Message(Ask.TakeMonthParcel, static call => TakeParcel(call, Product.MonthParcel));
        on.Message(Ask.TakeWeekParcel, static call => TakeParcel(call, Product.WeekParcel));
        on.Message(Ask.TakeDayParcel, static call => TakeParcel(call, Product.DayParcel));

        on.Message(Ask.DaysInRow, static call => call.Reply["state"] = RowState(call));
        on.Message(Ask.TakeDaysInRow, static call =>
        {
            // RowState counts 0, 1, 2 where State counts -1, 0, 1, so one less turns the first
            // into the second.
            Expect((State)(RowState(call) - 1));
            call.Of<TopUpBook>().HasRowGift = true;
            call.Ledger.Give(call.Tables.Row<Bonus>("rechargeBonus", RowGift).Reward);
        });
    }

    /// <summary>Refuses what can't be bought now.</summary>
    public static void Check(Turn turn, int id, Product product)
    {
        // The order of the cases matters: those that refuse a second forever card or a level that
        // is too low stand before the general ones for the same types. A bag that is not on offer
        // falls through to the default. Fund and packs pass here because Purchases asks
        // FundAndPacks.Check first.
        switch (product.Type)
        {
            case Product.Diamonds or Product.MonthCard or FundAndPacks.Fund or FundAndPacks.Pack:
                return;
            case Product.ForeverCard when turn.Of<TopUpBook>().HasForeverCard:
                throw new Refusal("already_taken");
            case Product.ForeverCard:
                return;
            case Product.LevelParcel when turn.Ledger.Level < product.BuyLv:
                throw new Refusal("level_too_low");
            case Product.Twice or Product.LevelParcel or Product.MonthParcel or Product.WeekParcel or Product.DayParcel:
                // NotYet means never bought, or taken with its day in Again reached. While a
                // present still waits, another purchase would only set the same false in Presents
                // once more, and one of two paid presents would be lost.
                if (StateOf(turn, id) != State.NotYet)
                    throw new Refusal("already_taken");
                return;
            case Product.Bag when Bags.IsOffered(turn, id):
                return;
            default:
                throw new Refusal("offer_over");
        }
    }

    /// <summary>A purchase has arrived.</summary>
    public static void Keep(Turn turn, int id, Product product)
    {
        // Book comes first so that the sums of a past week or month are emptied before this
        // purchase is added, not after.
        var (book, today) = (Book(turn), turn.Date);
        switch (product.Type)
        {
            case Product.MonthCard:
                // A card that still runs is lengthened: with 10 days left, a new one makes it end
                // in 40. One that has run out, or was never bought, starts from now.
                book.MonthCardUntil = Math.Max(book.MonthCardUntil, turn.Now) + CardDays * SecondsPerDay;
                break;
            case Product.ForeverCard:
                book.HasForeverCard = true;
                break;
            case Product.Twice or Product.LevelParcel or Product.MonthParcel or Product.WeekParcel or Product.DayParcel:
                // False means bought and not taken. It replaces the true of an earlier round; an
                // old day in Again does no harm, as StateOf looks at it only once the present is
                // taken.
                book.Presents[id] = false;
                break;
        }

        book.Bought += product.Worth;
        FirstWeek.Count(turn, ForBuying, product.Worth);
        book.LastTime = turn.Now;
        book.Days[Today(turn)] = book.Days.GetValueOrDefault(Today(turn)) + product.Worth;
        // A second purchase on the same day leaves the row alone, one on the day after adds 1, and
        // a longer gap starts again at 1. This needs DayNumber: 28 February and 1 March 2026 are 1
        // apart there, but 20260228 and 20260301 are 73 apart.
        if (book.LastDay != today.DayNumber)
            book.InRow = book.LastDay == today.DayNumber - 1 ? book.InRow + 1 : 1;
        book.LastDay = today.DayNumber;
        // The best row is kept apart, so a gift that was earned still waits after the row breaks.
        book.LongestRow = Math.Max(book.LongestRow, book.InRow);
    }

    /// <summary>Diamonds were spent.</summary>
    public static void Spend(Turn turn, long diamonds)
    {
        // Going through Book makes the first spending of a new month start from 0.
        Book(turn).Spent += diamonds;
        FirstWeek.Count(turn, ForSpending, diamonds);
    }

    /// <summary>
    /// The two states are numbered differently here: foreverCard runs from -1 to 1,
    /// continueRecharge from 0 to 2.
    /// </summary>
    public static void Write(Turn turn, Body record)
    {
        record["month_expire_time"] = (int)turn.Of<TopUpBook>().MonthCardUntil;
        record["foreverCard"] = ForeverState(turn);
        record["continueRecharge"] = RowState(turn);
    }

    /// <summary>The player's book; sums begin anew with their week and month.</summary>
    private static TopUpBook Book(Turn turn)
    {
        var (book, today) = (turn.Of<TopUpBook>(), turn.Date);
        // No timer empties the sums; the first look in a new month does, when 20260401 / 100 =
        // 202604 no longer matches 202603. Rewards for sums that were not taken by then lapse. The
        // week has its own key, its Monday, so a week that spans two months keeps its days.
        if (book.Month != Today(turn) / 100)
            (book.Month, book.Bought, book.Spent, book.Taken, book.Resets) = (Today(turn) / 100, 0, 0, [], 0);
        if (book.Week != Visits.Number(Monday(today)))
            (book.Week, book.Days, book.DaysTaken, book.Boxes) = (Visits.Number(Monday(today)), [], 0, []);
        return book;
    }

    /// <summary>
    /// Year, month and day in one number, as 20260301. Later days give larger numbers, so they can
    /// be compared, but the distance between two of them is not a count of days.
    /// </summary>
    private static int Today(Turn turn) => Visits.Number(turn.Date);

    /// <summary>
    /// DayOfWeek starts with Sunday as 0. Sunday gives (0 + 6) % 7 = 6 days back, Monday 0 and
    /// Wednesday 2, so Sunday closes the week.
    /// </summary>
    private static DateOnly Monday(DateOnly day) => day.AddDays(-(((int)day.DayOfWeek + DaysOfWeek - 1) % DaysOfWeek));

    /// <summary>How the game writes and reads the server's clock.</summary>
    private static string Clock(Turn turn) =>
        turn.Server.Time.GetLocalNow().ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

    private static void Expect(State state)
    {
        if (state != State.Waits)
            throw new Refusal(state == State.Taken ? "already_taken" : "not_finished");
    }

    // Lists of rewards: the game reads them as pairs in some replies, as maps in others.
    private static int[][] Pairs(IEnumerable<long[]> things) =>
        [.. things.Select(static thing => new[] { (int)thing[0], (int)thing[1] })];

    /// <summary>
    /// The pair [5, 10] becomes the map {"5": 10} here, where Pairs keeps it as [5, 10].
    /// </summary>
    private static Body[] Maps(IEnumerable<long[]> things) =>
        [.. things.Select(static thing => new Body { [$"{thing[0]}"] = thing[1] })];

    private static IEnumerable<int> ProductsOf(Turn turn, int kind) =>
        turn.Tables.Rows<Product>("recharge").Where(row => row.Value.Type == kind).Select(static row => (int)row.Key);

    /// <summary>
    /// The table's order is kept, and DescribeDays relies on it: a row's place there decides which
    /// day it stands for.
    /// </summary>
    private static IEnumerable<KeyValuePair<long, Bonus>> BonusesOf(Turn turn, int type) =>
        turn.Tables.Rows<Bonus>("rechargeBonus").Where(row => row.Value.Type == type);

    /// <summary>How it stands with the present that waits beside a pack.</summary>
    private static State StateOf(Turn turn, int product) =>
        !turn.Of<TopUpBook>().Presents.TryGetValue(product, out var isTaken) ? State.NotYet
        : !isTaken ? State.Waits
        : turn.Of<TopUpBook>().Again.TryGetValue(product, out var day) && Today(turn) >= day ? State.NotYet
        : State.Taken;

    /// <summary>The day on which a parcel can be bought anew.</summary>
    private static DateOnly EndOf(Turn turn, int kind) => turn.Date is var today && kind == Product.DayParcel ? today.AddDays(1)
        : kind == Product.WeekParcel ? Monday(today).AddDays(DaysOfWeek)
        : new DateOnly(today.Year, today.Month, 1).AddMonths(1);

    /// <summary>Gives the parcel of a pack. What was bought waits for as long as it takes.</summary>
    private static void TakeParcel(Call call, int kind)
    {
        var sale = call.Tables.Row<Sale>("activityStartReward", kind);
        // The game names the pack's product, and its place in MatterList is also the place of its
        // reward in Award.
        if (Array.IndexOf(sale.MatterList, call.Asked.Int("wannaId")) is var at && at < 0)
            throw new Refusal("not_found");
        var id = sale.MatterList[at];
        Expect(StateOf(call, id));
        call.Of<TopUpBook>().Presents[id] = true;
        // The day is counted from the taking, not from the purchase. A month parcel bought in
        // March and taken on 2 April can be bought again from 1 May.
        call.Of<TopUpBook>().Again[id] = Visits.Number(EndOf(call, kind));
        call.Ledger.Give([sale.Award[at]]);
        call.Reply["rewardLists"] = Maps([sale.Award[at]]);
    }

    private static long[][] TakePresent(Call call, int kind)
    {
        var id = call.Asked.Int("wannaId");
        var product = Product.Of(call.Tables, id);
        // Without this test, one request could take presents of another kind, such as a parcel,
        // and no day would be set in Again. Presents taken here have no such day: level parcels
        // stay taken, and the packs of Twice do until Reset forgets them.
        if (product.Type != kind)
            throw new Refusal("not_found");
        Expect(StateOf(call, id));
        call.Of<TopUpBook>().Presents[id] = true;
        call.Ledger.Give(product.Prop ?? []);
        return product.Prop ?? [];
    }

    /// <summary>
    /// A pack can be bought once per round, so one time remains only while nothing was bought or
    /// after a reset.
    /// </summary>
    private static Body[] Packs(Turn turn) => [.. ProductsOf(turn, Product.Twice).Select(id => new Body
    {
        ["id"] = id, ["remainTimes"] = StateOf(turn, id) == State.NotYet ? 1 : 0, ["rewardState"] = (int)StateOf(turn, id),
    })];

    private static void DescribeReset(Call call)
    {
        // The pattern with today always matches and only gives the date a name, so the default is
        // not reached. The window runs from the 1st to the 7th, both included.
        var (book, first) = (Book(call), call.Date is var today ? new DateOnly(today.Year, today.Month, 1) : default);
        call.Reply["isOpen"] = call.Date.Day <= ResetDays ? 1 : 0;
        call.Reply["reset"] = Resets - book.Resets;
        (call.Reply["startTime"], call.Reply["endTime"]) = (Text(first), Text(first.AddDays(ResetDays - 1)));
        call.Reply["state"] = Packs(call);

        static string Text(DateOnly day) => day.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
    }

    private static void Reset(Call call)
    {
        var (book, packs) = (Book(call), ProductsOf(call, Product.Twice).ToArray());
        if (call.Date.Day > ResetDays)
            throw new Refusal("not_open");
        if (book.Resets >= Resets)
            throw new Refusal("limit_reached");
        // Resetting forgets the entry in Presents, and a present that was paid but not taken would
        // go with it.
        if (packs.Any(id => StateOf(call, id) == State.Waits))
            throw new Refusal("not_finished");
        // Keeps a player from using up one of the month's resets when no pack would come back.
        if (!packs.Any(id => StateOf(call, id) == State.Taken))
            throw new Refusal("nothing_to_do");
        book.Resets++;
        // Without an entry StateOf says NotYet, which is what Check wants before it lets the pack
        // be bought again.
        foreach (var id in packs)
            book.Presents.Remove(id);
    }

    /// <summary>
    /// Only the last day of taking is known, so days that were missed are not made up for. Validity
    /// is tested first: a card that has run out shows NotYet even if its gift was taken today.
    /// </summary>
    private static State CardState(Turn turn, bool isValid, int lastDay) =>
        !isValid ? State.NotYet : lastDay == Today(turn) ? State.Taken : State.Waits;

    private static int ForeverState(Turn turn) =>
        (int)CardState(turn, turn.Of<TopUpBook>().HasForeverCard, turn.Of<TopUpBook>().ForeverCardDay);

    private static long[][] GiveOfCard(Call call, int kind)
    {
        // The daily gift is the Prop of the first product of this kind, so the table has to hold
        // at least one.
        var things = Product.Of(call.Tables, ProductsOf(call, kind).First()).Prop ?? [];
        call.Ledger.Give(things);
        return things;
    }

    /// <summary>The days of this week on which enough was topped up.</summary>
    private static int FullDays(Turn turn) =>
        BonusesOf(turn, ForDay).Select(static row => row.Value.Condition).FirstOrDefault() is var enough
        ? Book(turn).Days.Values.Count(sum => sum >= enough) : 0;

    private static void DescribeDays(Call call)
    {
        var (book, full, boxes) = (Book(call), FullDays(call), BonusesOf(call, ForDays).ToArray());
        (call.Reply["startDate"], call.Reply["serverTime"], call.Reply["duration"]) = (book.Week, Clock(call), DaysOfWeek);
        (call.Reply["daySum"], call.Reply["recharge_time"]) = (book.Days.GetValueOrDefault(Today(call)), book.LastTime);
        // States go by count, not by which days were full. With three full days and one taken, the
        // first place is Taken, the next two wait and the rest are NotYet, whatever dates they
        // carry. The box at a place depends only on its own condition.
        call.Reply["state"] = boxes.Select((box, at) => new Body
        {
            ["date"] = Visits.Number(Monday(call.Date).AddDays(at)),
            ["rewarded"] = (int)(at < book.DaysTaken ? State.Taken : at < full ? State.Waits : State.NotYet),
            ["extraState"] = (int)(book.Boxes.Contains((int)box.Key) ? State.Taken : full >= box.Value.Condition ? State.Waits
                : State.NotYet),
        }).ToArray();
    }

    private static void TakeOfDays(Call call)
    {
        var (book, full, id) = (Book(call), FullDays(call), call.Asked.Int("wannaId"));
        var row = call.Tables.Row<Bonus>("rechargeBonus", id);
        if (row.Type != ForDays)
            throw new Refusal("not_found");
        // Type 0 takes the gift for one full day, anything else the box named by the id. The id
        // has to name a box in both cases, though the day's gift comes from the ForDay row.
        if (call.Asked.Int("type") == 0)
        {
            // With full days on record, all of them have been taken; with none, there was nothing
            // to take yet.
            if (book.DaysTaken >= full)
                throw new Refusal(full > 0 ? "already_taken" : "not_finished");
            book.DaysTaken++;
            row = BonusesOf(call, ForDay).First().Value;
        }
        else
        {
            if (full < row.Condition)
                throw new Refusal("not_finished");
            // Add both tests and marks. It comes after the condition, or a box asked for too early
            // would count as taken.
            if (!book.Boxes.Add(id))
                throw new Refusal("already_taken");
        }

        call.Ledger.Give(row.Reward);
        call.Reply["rewardLists"] = Pairs(row.Reward);
    }

    private static long SumOf(Turn turn, int type) => type == ForBuying ? Book(turn).Bought : Book(turn).Spent;

    /// <summary>
    /// For rewards of the month's sums, unlike the StateOf for presents. Reaching the condition
    /// exactly is enough: 500 of 500 waits.
    /// </summary>
    private static State StateOf(Turn turn, long id, Bonus row) =>
        Book(turn).Taken.Contains((int)id) ? State.Taken : SumOf(turn, row.Type) >= row.Condition ? State.Waits : State.NotYet;

    private static void DescribeSum(Call call, int type)
    {
        // Dividing by 100 drops the day and the 1 puts the first in its place: 20260317 becomes
        // 20260301.
        var (today, rows) = (call.Date, BonusesOf(call, type));
        (call.Reply["startDate"], call.Reply["serverTime"]) = (Today(call) / 100 * 100 + 1, Clock(call));
        (call.Reply["duration"], call.Reply["accumulateSum"]) =
            (DateTime.DaysInMonth(today.Year, today.Month), SumOf(call, type));
        // The game reads two shapes: a map from id to state for top-ups, and named fields for
        // spending.
        call.Reply["state"] = rows.Select(row => type == ForBuying
            ? new Body { [$"{row.Key}"] = (int)StateOf(call, row.Key, row.Value) }
            : new Body { ["id"] = row.Key, ["st"] = (int)StateOf(call, row.Key, row.Value) }).ToArray();
    }

    private static void TakeForSum(Call call, int type)
    {
        var id = call.Asked.Int("wannaId");
        var row = call.Tables.Row<Bonus>("rechargeBonus", id);
        if (row.Type != type)
            throw new Refusal("not_found");
        // StateOf reads Taken, so it has to be asked before the id is added. One set serves both
        // types, since their ids come from the same table.
        Expect(StateOf(call, id, row));
        Book(call).Taken.Add(id);
        call.Ledger.Give(row.Reward);
        call.Reply["rewardLists"] = Maps(row.Reward);
    }

    /// <summary>0 not yet, 1 waits, 2 taken.</summary>
    private static int RowState(Turn turn)
    {
        var book = turn.Of<TopUpBook>();
        // If the table has no such row, the days needed are out of reach and the gift stays at 0.
        var days = turn.Tables.Rows<Bonus>("rechargeBonus").GetValueOrDefault(RowGift)?.Condition ?? int.MaxValue;
        return book.HasRowGift ? 2 : book.LongestRow >= days ? 1 : 0;
    }

    private sealed record Sale(int[] MatterList, long[][] Award);

    /// <summary>
    /// What Condition counts depends on the row: diamonds for the sums and for a full day, full
    /// days for a box, days in a row for the row gift.
    /// </summary>
    internal sealed record Bonus(int Type, int Condition, long[][] Reward);
}

/// <summary>What a player has topped up, and what they took for it.</summary>
internal sealed class TopUpBook : ISaved
{
    public static string Name => "topups";

    public bool HasFirstGift { get; set; }

    /// <summary>When the month card ends, in seconds since 1970.</summary>
    public long MonthCardUntil { get; set; }

    public bool HasForeverCard { get; set; }

    // The days of the last gifts of the cards, as 20260301.
    public int MonthCardDay { get; set; }

    /// <summary>
    /// Starts at 0, which is no date, so a new card's first gift waits at once.
    /// </summary>
    public int ForeverCardDay { get; set; }

    /// <summary>Presents beside packs that were bought, by the pack, and whether they are taken.</summary>
    public Dictionary<int, bool> Presents { get; set; } = [];

    /// <summary>Parcels that can be bought again, from which day on.</summary>
    public Dictionary<int, int> Again { get; set; } = [];

    /// <summary>When something was last bought: the second, and the day's number.</summary>
    public long LastTime { get; set; }

    /// <summary>
    /// DateOnly's DayNumber, not the written form that the cards' days have.
    /// </summary>
    public int LastDay { get; set; }

    /// <summary>On how many days in a row something was bought, now and at best.</summary>
    public int InRow { get; set; }

    public int LongestRow { get; set; }

    public bool HasRowGift { get; set; }

    /// <summary>The week's Monday; what was topped up on its days, and what was taken for them.</summary>
    public int Week { get; set; }

    /// <summary>
    /// Keyed by the day as 20260301; purchases on one day add up.
    /// </summary>
    public SortedDictionary<int, int> Days { get; set; } = [];

    /// <summary>
    /// A count only: which of the full days were taken is not kept.
    /// </summary>
    public int DaysTaken { get; set; }

    public SortedSet<int> Boxes { get; set; } = [];

    /// <summary>The month, 202603; what was topped up and spent in it, in diamonds, and the rewards that were taken.</summary>
    public int Month { get; set; }

    public long Bought { get; set; }

    public long Spent { get; set; }

    public SortedSet<int> Taken { get; set; } = [];

    /// <summary>How often first bonuses came back this month.</summary>
    public int Resets { get; set; }
}
