/*
 * Answers the game's requests about rune pages and keeps the pages, the bag and the strength of
 * the heroes in step. Answer binds each request to its handler, and PageAsked refuses a page that
 * the player doesn't have. Putting in, taking out and changing runes pass through Rearrange, which
 * settles with the bag what the book needs more or less than before; TellStrength then reports the
 * heroes who use that page. Strengthen adds the runes of a hero's page to the hero's attributes,
 * while FitsOne and CanBuyOne look only at the current page. The class holds no state of its own:
 * it all lies in the player's RuneBook and ledger.
 */
namespace Harbour.Server;

/// <summary>Rune pages: what is open, which runes are in them, and which heroes they strengthen.</summary>
internal sealed class Runes : Feature
{
    public const int Function = 44;

    private const int MostPages = 10;
    private const int PagePrice = 500;
    /// <summary>
    /// Counted after the spaces at both ends are trimmed.
    /// </summary>
    private const int LongestName = 14;

    /// <summary>What the game calls pages that have no name of their own: the number of a text.</summary>
    private const int BeforePageNames = 101677;

    // What the game is told of a site without a rune.
    private const int OpensForDiamonds = -1;
    /// <summary>
    /// For sites beyond the next one: they can't be bought before those in front of them are open.
    /// </summary>
    private const int Locked = -3;

    private const int WholePage = 1;

    public override void Answer(Answers on)
    {
        on.Message(Ask.RunePage, static call => call.Reply["item"] = DescribeSites(call, call.Of<RuneBook>().Current));
        on.Message(Ask.OpenRuneSite, OpenSite);
        on.Message(Ask.PutRuneIn, PutIn);
        on.Message(Ask.TakeRuneOut, TakeOut);
        on.Message(Ask.ChangeRune, Change);
        // Tells of all ten numbers, also those not bought yet, which Describe marks with 0.
        on.Message(Ask.RunePages, static call => call.Reply["list"] =
            Enumerable.Range(1, MostPages).Select(number => Describe(call, number, "st")).ToArray());
        on.Message(Ask.BuyRunePage, static call =>
        {
            var (number, pages) = (call.Asked.Int("arg1"), call.Of<RuneBook>().Pages);
            // A page is bought once, but in any order: 7 may come before 3.
            if (number is < 1 or > MostPages || pages.ContainsKey(number))
                throw new Refusal("wrong_choice");
            // Paid first, so that a payment that throws leaves no new page behind.
            call.Ledger.Pay(Thing.Diamonds, PagePrice);
            pages[number] = new RunePage();
            call.Reply.Add(Describe(call, number, "sp"));
        });
        on.Message(Ask.NameRunePage, static call =>
        {
            var (number, page) = PageAsked(call, "arg1");
            var name = call.Asked.Text("arg2").Trim();
            if (name.Length is 0 or > LongestName)
                throw new Refusal(name.Length == 0 ? "name_too_short" : "name_too_long");
            Players.CheckWords(call, name);
            page.Name = name;
            call.Reply.Add(Describe(call, number, "st"));
        });
        // Changes only which page is shown and which one FitsOne and CanBuyOne judge. Heroes keep
        // the pages they have in Readers, so no strength is told.
        on.Message(Ask.TurnRunePage, static call => call.Of<RuneBook>().Current = PageAsked(call, "arg1").Number);
        on.Message(Ask.RunesForPage, static call =>
        {
            var page = PageAsked(call, "arg1").Page;
            call.Reply["list"] = RuneTrade.Owned(call).Select(rune => Copies(call, page, rune)).ToArray();
        });
        on.Message(Ask.UseRunePage, static call =>
        {
            var (hero, _) = Heroes.Of(call, call.Asked.Int("arg1"));
            var number = PageAsked(call, "arg2").Number;
            call.Of<RuneBook>().Readers[hero] = number;
            (call.Reply["hId"], call.Reply["rId"]) = (hero, number);
            // Only this hero has changed pages, so the other users of the page needn't be told.
            TellStrength(call, [hero]);
        });
    }

    public override void Strengthen(Turn turn, int hero, double[] attributes)
    {
        var (book, runes) = (turn.Of<RuneBook>(), turn.Tables.Numbers("rune", HeroStrength.Names));
        // Values has an entry for each filled site, so a rune in three sites counts three times.
        // The page that PageOf names must exist, or the lookup throws.
        foreach (var rune in book.Pages[book.PageOf(hero)].Sites.Values)
        {
            // The numbers of a rune come in the order of HeroStrength.Names, and attributes must
            // have that same order, because they are matched by place alone.
            foreach (var (place, given) in runes[rune].Index())
                attributes[place] += given;
        }
    }

    /// <summary>Changes pages. What they now need more leaves the bag, and what they no longer need comes back.</summary>
    public static void Rearrange(Call call, int[] runes, Action change)
    {
        var book = call.Of<RuneBook>();
        // Must be read before the change, as it is what the later use is compared with. Distinct
        // is needed because Put names the same rune twice for an empty site, and a dictionary
        // refuses a double key.
        var before = runes.Distinct().ToDictionary(static rune => rune, book.Used);
        change();
        foreach (var (rune, used) in before)
        {
            // When use rises from 2 to 3, one copy is paid. When it falls, the difference is
            // negative and Max makes it 0, leaving the rest to the loop below.
            call.Ledger.Pay(rune, Math.Max(0, book.Used(rune) - used));
            // When use falls from 3 to 1, two copies go back one at a time, and room is asked for
            // anew before each, since the one before may have filled the bag.
            for (var left = used - book.Used(rune); left > 0; left--)
            {
                if (!call.Ledger.HasRoom(rune, 1))
                    throw new Refusal("stack_full");
                call.Ledger.PutBack(rune);
            }
        }
    }

    /// <summary>Heroes whose page has changed are as strong as it makes them.</summary>
    public static void TellStrength(Call call, params IEnumerable<int> heroes)
    {
        call.TellAfterwards(Say.HeroAttributes, Heroes.Attributes(call, heroes));
        call.TellAfterwards(Say.HeroPower, Heroes.Power(call, call.Of<Role>().Hero));
    }

    /// <summary>A rune in the bag would do better than what one of the open sites has.</summary>
    public static bool FitsOne(Turn turn)
    {
        if (!Functions.IsOpen(turn, Function))
            return false;
        // The highest level in the bag for each colour, as a site takes only runes of its own
        // colour.
        var best = turn.Of<Belongings>().Things.Keys.Where(static thing => Thing.KindOf(thing) == Thing.Runes)
            .Select(rune => Rune.Of(turn.Tables, rune))
            .GroupBy(static rune => rune.Colour)
            .ToDictionary(static runes => runes.Key, static runes => runes.Max(static rune => rune.PropsLv));
        // A colour missing from the bag gives 0, which is above no level. An empty site counts as
        // level 0, so any rune of its colour with a level above 0 will do.
        return Levels(turn).Any(site => best.GetValueOrDefault(site.Colour) > site.Level);
    }

    /// <summary>There is dust for a rune in an empty site, or for one of the best.</summary>
    public static bool CanBuyOne(Turn turn)
    {
        // Without an open site there is no lowest level: Min would throw on an empty sequence.
        if (!Functions.IsOpen(turn, Function) || !Levels(turn).Any())
            return false;
        var (prices, worst) = (RuneTrade.Prices(turn), Levels(turn).Min(static site => site.Level));
        // An empty site makes the lowest level 0, and then the first price decides. Otherwise dust
        // must reach the last price, and some site must hold a rune below that entry's level.
        // Colours play no part here.
        return turn.Ledger.Count(Thing.RuneDust) is var dust
            && (worst == 0 ? dust >= prices[0].Price : worst < prices[^1].Level && dust >= prices[^1].Price);
    }

    /// <summary>The open sites of the page on the screen, and of what level their runes are.</summary>
    private static IEnumerable<(int Colour, int Level)> Levels(Turn turn)
    {
        var book = turn.Of<RuneBook>();
        return Enumerable.Range(1, OpenSites(turn)).Select(site =>
            (ColourOf(turn, site), book.Pages[book.Current].Sites.TryGetValue(site, out var rune)
                ? Rune.Of(turn.Tables, rune).PropsLv : 0));
    }

    private static IEnumerable<int> ReadersOf(Turn turn, int page) =>
        turn.Of<Roster>().Heroes.Keys.Where(hero => turn.Of<RuneBook>().PageOf(hero) == page);

    private static (int Number, RunePage Page) PageAsked(Call call, string key)
    {
        var number = call.Asked.Int(key);
        return (number, call.Of<RuneBook>().Pages.GetValueOrDefault(number) ?? throw new Refusal("locked"));
    }

    // ---- Sites ----

    /// <summary>Sites open one after the other: by the account's level, or before that for diamonds.</summary>
    private static int OpenSites(Turn turn) => Math.Max(turn.Of<RuneBook>().SitesBought,
        turn.Tables.Rows<Site>("runeOpen").Values.Count(site => site.OpeningLevel <= turn.Ledger.Level));

    private static Body DescribeSites(Turn turn, int number)
    {
        var (page, open, sites) = (turn.Of<RuneBook>().Pages[number], OpenSites(turn), new Body());
        foreach (var site in turn.Tables.Rows<Site>("runeOpen").Keys)
        {
            // With three sites open, 1 to 3 show their rune or 0 when empty, 4 shows -1 and those
            // after it -3.
            sites[$"{site}"] = site <= open ? page.Sites.GetValueOrDefault((int)site)
                : site == open + 1 ? OpensForDiamonds
                : Locked;
        }

        return new Body { ["id"] = number, ["nm"] = NameOf(number, page), ["pg"] = sites };
    }

    private static void OpenSite(Call call)
    {
        var (site, next) = (call.Asked.Int("arg2"), OpenSites(call) + 1);
        if (!Functions.IsOpen(call, Function))
            throw new Refusal("not_open");
        // Only the very next site can be bought, which leaves no gaps: OpenSites is a single
        // number and everything up to it counts as open.
        if (site != next)
            throw new Refusal("rune_slot_locked");
        call.Ledger.Pay(Thing.Diamonds, call.Tables.Row<Site>("runeOpen", site).ConsumeDiamonds);
        // This is the number of the site, not how many were bought. If the level has opened 4 and
        // the player buys 5, it becomes 5, and the level adds nothing more until it opens a sixth.
        call.Of<RuneBook>().SitesBought = site;
        call.Reply["bsite"] = site;
        if (call.Tables.Rows<Site>("runeOpen").ContainsKey(site + 1))
            call.Reply["lsite"] = site + 1;
    }

    /// <summary>Without a site the first free one takes the rune.</summary>
    private static void PutIn(Call call)
    {
        var ((number, page), site, rune) = (PageAsked(call, "arg1"), call.Asked.Int("arg2"), call.Asked.Int("arg3"));
        var colour = Rune.Of(call.Tables, rune).Colour;
        // Sites count from 1, so 0 is free to mean both "choose one" and "none found"; the latter
        // is refused just below.
        if (site == 0)
            site = Enumerable.Range(1, OpenSites(call))
                .FirstOrDefault(free => !page.Sites.ContainsKey(free) && ColourOf(call, free) == colour);
        // A filled site is refused too: replacing a rune is what Change does.
        if (site == 0 || page.Sites.ContainsKey(site))
            throw new Refusal("rune_slot_wrong");
        Put(call, page, site, rune);
        call.Reply["site"] = site;
        call.Reply.Add(Copies(call, page, rune));
        TellStrength(call, ReadersOf(call, number));
    }

    private static void TakeOut(Call call)
    {
        var (number, page) = PageAsked(call, "arg2");
        // Copied into an array, because the list is still needed for the reply after the page has
        // been cleared.
        var runes = page.Sites.Values.Distinct().ToArray();
        call.Reply["tp"] = call.Asked.Int("arg1");
        if (call.Asked.Int("arg1") == WholePage)
        {
            Rearrange(call, runes, page.Sites.Clear);
            call.Reply["list"] = runes.Select(rune => Copies(call, page, rune)).ToArray();
        }
        else
        {
            var (site, rune) = (call.Asked.Int("arg3"), call.Asked.Int("arg4"));
            CheckMounted(page, site, rune);
            Rearrange(call, [rune], () => page.Sites.Remove(site));
            call.Reply["site"] = site;
            call.Reply.Add(Copies(call, page, rune));
        }

        TellStrength(call, ReadersOf(call, number));
    }

    private static void Change(Call call)
    {
        var ((number, page), site) = (PageAsked(call, "arg4"), call.Asked.Int("arg3"));
        var (old, rune) = (call.Asked.Int("arg1"), call.Asked.Int("arg2"));
        CheckMounted(page, site, old);
        Put(call, page, site, rune);
        // Counted after Put, so that the reply has the new numbers of both runes.
        var (before, now) = (Copies(call, page, old), Copies(call, page, rune));
        (before["crid"], now["nwid"]) = (old, rune);
        (call.Reply["site"], call.Reply["curt"], call.Reply["newt"]) = (site, before, now);
        TellStrength(call, ReadersOf(call, number));
    }

    private static void CheckMounted(RunePage page, int site, int rune)
    {
        // An empty site reads as 0, so without the first test a request for rune 0 would match it.
        if (rune == 0 || page.Sites.GetValueOrDefault(site) != rune)
            throw new Refusal("rune_slot_wrong");
    }

    private static void Put(Call call, RunePage page, int site, int rune)
    {
        // Comes before the colour is looked up, so that only open sites are searched for in the
        // table.
        if (site < 1 || site > OpenSites(call))
            throw new Refusal("rune_slot_locked");
        if (ColourOf(call, site) != Rune.Of(call.Tables, rune).Colour)
            throw new Refusal("rune_slot_wrong");
        if (FreeFor(call, page, rune) < 1)
            throw new Refusal("rune_missing");
        // The rune that is replaced is named as well, or its copy wouldn't come back to the bag.
        // An empty site names the new rune again in its place.
        Rearrange(call, [rune, page.Sites.GetValueOrDefault(site, rune)], () => page.Sites[site] = rune);
    }

    private static int ColourOf(Turn turn, int site) => turn.Tables.Row<Site>("runeOpen", site).Colour;

    /// <summary>Copies that a page could still take: those on other pages too.</summary>
    private static long FreeFor(Turn turn, RunePage page, int rune) =>
        turn.Ledger.Count(rune) + turn.Of<RuneBook>().Used(rune) - page.Count(rune);

    /// <summary>
    /// Here "at" is how many more the page could take and "mat" how many it has. With 2 in the bag,
    /// 3 used by the book and 1 on this page, they are 4 and 1.
    /// </summary>
    private static Body Copies(Turn turn, RunePage page, int rune) =>
        new() { ["id"] = rune, ["at"] = FreeFor(turn, page, rune), ["mat"] = page.Count(rune) };

    // ---- Pages ----

    private static Body Describe(Turn turn, int number, string state)
    {
        // A page not bought is null here and gets level 0 and state 0. The caller chooses the key
        // under which the state is told.
        var page = turn.Of<RuneBook>().Pages.GetValueOrDefault(number);
        return new Body
        {
            ["id"] = number,
            ["nm"] = NameOf(number, page),
            ["lv"] = page?.Sites.Values.Sum(rune => Rune.Of(turn.Tables, rune).PropsLv) ?? 0,
            [state] = page == null ? 0 : 1,
        };
    }

    /// <summary>
    /// A page that is missing or has no name gets a text number instead: page 2 gives "101679".
    /// </summary>
    private static string NameOf(int number, RunePage? page) =>
        page is { Name.Length: > 0 } ? page.Name : $"{number + BeforePageNames}";

    private sealed record Site(int OpeningLevel, int ConsumeDiamonds, int Colour);
}
