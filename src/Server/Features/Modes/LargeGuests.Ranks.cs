/*
 * Works out who helped with a guest on a given day and what that earns. The visit stores only the
 * player's own fights and one total for the neighbours, so Ranks splits that total among people by
 * numbers drawn from person, guest and day, and rebuilds the list at each call. Places, guild sums
 * and the lucky draws all start from that list. WorthOf turns them into loot when a fight ends or
 * an earlier day is settled, while LiveRanks, Honours and DescribeHelper write them into the
 * reply.
 */
namespace Harbour.Server;

// Who helped to put a guest to bed, how much, and what that is worth.
internal sealed partial class LargeGuests
{
    /// <summary>
    /// Everybody helps a little, and some neighbours, each day others, run a race with the player: the higher, the fewer of them.
    /// </summary>
    private const double Few = 60, ALittle = 0.005;

    /// <summary>Everybody who has helped today, the best first.</summary>
    private static List<Helper> Ranks(Turn turn, int area) => Ranks(turn, area, VisitOf(turn, area));

    /// <summary>
    /// Takes the visit from the caller because VisitOf itself gets here through WorthOf while it
    /// closes an earlier day; asking VisitOf again at that point would never return.
    /// </summary>
    private static List<Helper> Ranks(Turn turn, int area, Visit visit)
    {
        var since = LevelRow.Of(turn.Tables, area + 1).PassLv;
        // The remainder of the day stays below Step, so two guests never share a seed: day 245 at
        // guest 20100 gives 20145. The high power lets only the keenest race: before the level is
        // multiplied in, a trait of 1 weighs 1.005, one of 0.95 about 0.05 and one of 0.5 about
        // 0.0025.
        var people = Person.All(turn.Tables).Where(row => row.Value.LevelBeside(turn.Ledger.Level) >= since)
            .Select(row => (row.Key, row.Value, Eager: Rankings.Trait(row.Key, area + visit.Day % Step)))
            .Select(row => (row.Key, row.Value,
                Weight: (Math.Pow(row.Eager, Few) + ALittle * row.Eager) * row.Value.LevelBeside(turn.Ledger.Level))).ToArray();
        var all = people.Sum(static person => person.Weight);
        var helpers = people.Select(person => new Helper(person.Key, person.Value, (long)(visit.Others * person.Weight / all)));
        // Shares are rounded down, so small ones become 0 and drop out, as does a player without
        // damage. The sort is stable and the player is appended last, so a tie puts the neighbour
        // first.
        return [.. helpers.Append(new Helper(turn.Player, null, visit.Damage)).Where(static helper => helper.Damage > 0)
            .OrderByDescending(static helper => helper.Damage)];
    }

    /// <summary>
    /// The player is the one entry without a Who. If they are not in the list, FindIndex gives -1
    /// and the place is 0, which RowOf takes as no prize.
    /// </summary>
    private static int PlaceOf(Turn turn, int area, Visit visit) =>
        Ranks(turn, area, visit).FindIndex(static helper => helper.Who == null) + 1;

    /// <summary>
    /// What a day brings the player: for their place and their guild's, for the last touch, and by luck. Nothing for who didn't
    /// help.
    /// </summary>
    private static long[][] WorthOf(Turn turn, int area, Visit visit)
    {
        if (visit.Damage == 0)
            return [];
        // Nothing here marks the day as paid: the caller must set IsPaid or keep the result in
        // Owed, or the same day would be paid again.
        var (tables, lucky, guild) = (turn.Tables, turn.Tables.Row<Luck>("WorldBossRewardPreviewData", area),
            Guilds.Of(turn, turn.Player).Id);
        var guilds = GuildRanks(turn, area, visit);
        // A null helper does not match { Who: null }, so an empty draw pays nothing. The test for
        // guild 0 must come before LuckyGuild: a player with damage and a guild guarantees that
        // the array is not empty. The same thing may occur in several entries.
        return
        [
            .. PrizeOf(tables, area, PlaceOf(turn, area, visit)),
            .. RowOf(tables, area, Array.FindIndex(guilds, other => other.Id == guild) + 1) is { } place
                ? LootOf(tables, place.SocietyReward) : [],
            .. visit.IsOwnTouch ? LootOf(tables, lucky.AwardDefeat) : [],
            .. LuckyOne(turn, area, visit) is { Who: null } ? LootOf(tables, lucky.FavoritPeople) : [],
            .. LuckyOne(turn, area, visit, ofHits: true) is { Who: null } ? LootOf(tables, lucky.LuckyStrike) : [],
            .. guild != 0 && LuckyGuild(guilds, area, visit).Id == guild ? LootOf(tables, lucky.FavoritSociety) : [],
        ];
    }

    /// <summary>The row of a place; none for who didn't help.</summary>
    private static Prize? RowOf(Tables tables, int area, int place) =>
        place == 0 ? null : tables.Rows<Prize>("WorldBossRewardData").Values.FirstOrDefault(row =>
            row.Level == area && row.Number >= place);

    /// <summary>
    /// RowOf takes the first row that reaches the place, so a guest's rows must stand in rising
    /// order: with rows up to 1, 3 and 10, place 2 gets the row of 3. Past the last row the loot id
    /// is 0.
    /// </summary>
    private static long[][] PrizeOf(Tables tables, int area, int place) =>
        LootOf(tables, RowOf(tables, area, place)?.Reward ?? 0);

    private static long[][] LootOf(Tables tables, int loot) => tables.Rows<Loot>("LootData").GetValueOrDefault(loot)?.Show ?? [];

    /// <summary>One of those who have helped, whoever it is: the same all day.</summary>
    private static Helper? LuckyOne(Turn turn, int area, Visit visit, bool ofHits = false)
    {
        // Sorted by id, so that one helper overtaking another does not change who is drawn.
        var helpers = Ranks(turn, area, visit).OrderBy(static helper => helper.Id).ToArray();
        // The trait must stay below 1 to keep the index in range: 0.37 of 8 helpers is 2.96, hence
        // index 2. The hit draw shifts the seed by one to get a number of its own.
        return helpers.Length == 0 ? null : helpers[(int)(Rankings.Trait(area + (ofHits ? 1 : 0), visit.Day) * helpers.Length)];
    }

    /// <summary>
    /// Needs at least one guild; both callers make sure of that first.
    /// </summary>
    private static (long Id, string Name, string Icon,
        long Damage) LuckyGuild((long Id, string Name, string Icon, long Damage)[] guilds, int area, Visit visit) =>
        guilds[(int)(Rankings.Trait(area, visit.Day + 1) * guilds.Length)];

    private static string NameOf(Turn turn, Helper helper) =>
        helper.Who is null ? turn.Of<Role>().PlayerName : turn.Tables.Text(helper.Who.Name, turn.Server.Language);

    private static (long Id, string Name, string Icon, long Damage)[] GuildRanks(Turn turn, int area, Visit visit) =>
    [
        .. Ranks(turn, area, visit).GroupBy(helper => Guilds.Of(turn, helper.Id)).Where(static guild => guild.Key.Id != 0)
            .Select(static guild =>
                (guild.Key.Id, guild.Key.Title, guild.Key.Icon, Damage: guild.Sum(static helper => helper.Damage)))
            .OrderByDescending(static guild => guild.Damage),
    ];

    private static void LiveRanks(Call call, int area, int kind)
    {
        call.Reply["label"] = kind;
        if (kind == OfGuilds)
        {
            var (guilds, own) = (GuildRanks(call, area, VisitOf(call, area)), Guilds.Of(call, call.Player).Id);
            // Without a guild, or with one that has not helped, this is -1, and the reply shows
            // damage 0 and rank 0.
            var place = Array.FindIndex(guilds, guild => guild.Id == own);
            call.Reply["mine"] = new Body { ["damage"] = place < 0 ? 0 : guilds[place].Damage, ["rank"] = place + 1 };
            call.Reply["data"] = guilds
                .Select(static (guild, at) =>
                    new Body { ["guild_id"] = guild.Id, ["name"] = guild.Name, ["icon"] = guild.Icon, ["damage"] = guild.Damage,
                        ["rank"] = at + 1 }).ToArray();
            return;
        }

        var ranks = Ranks(call, area);
        var visit = VisitOf(call, area);
        // Counted in the whole list, so the player's rank can be beyond the MostRanks rows that
        // are sent.
        call.Reply["mine"] = new Body { ["damage"] = visit.Damage, ["rank"] = PlaceOf(call, area, visit) };
        call.Reply["data"] = ranks.Take(MostRanks).Select((who, at) => new Body
        {
            ["name"] = NameOf(call, who), ["hero_id"] = who.Who?.Hero ?? call.Of<Role>().Hero, ["skin_id"] = 0,
            ["damage"] = who.Damage, ["rank"] = at + 1,
        }).ToArray();
    }

    /// <summary>Who did most, and who was lucky.</summary>
    private static void Honours(Call call, int area)
    {
        var (lucky, visit) = (call.Tables.Row<Luck>("WorldBossRewardPreviewData", area), VisitOf(call, area));
        if (Ranks(call, area).FirstOrDefault() is { } first)
            call.Reply["first_person"] = Honour(NameOf(call, first), first.Damage, PrizeOf(call.Tables, area, 1));
        if (LuckyOne(call, area, visit) is { } favourite)
            call.Reply["favorit_person"] = Honour(NameOf(call, favourite), favourite.Damage,
                LootOf(call.Tables, lucky.FavoritPeople));
        if (GuildRanks(call, area, visit) is not { Length: > 0 } guilds)
            return;
        // Relies on a prize row for the first place at each guest.
        call.Reply["first_guild"] = Honour(guilds[0].Name, guilds[0].Damage,
            LootOf(call.Tables, RowOf(call.Tables, area, 1)!.SocietyReward));
        var chosen = LuckyGuild(guilds, area, visit);
        call.Reply["favorit_guild"] = Honour(chosen.Name, chosen.Damage, LootOf(call.Tables, lucky.FavoritSociety));
    }

    private static Body Honour(string name, long damage, long[][] things) => new()
    {
        ["name"] = name, ["damage"] = damage,
        ["item_list"] = things.Select(static thing => new Body { ["id"] = thing[0], ["at"] = thing[1] }).ToArray(),
    };

    private static void DescribeHelper(Call call, int area, long id)
    {
        var ranks = Ranks(call, area);
        var place = ranks.FindIndex(helper => helper.Id == id);
        if (place < 0)
            throw new Refusal("not_found");
        var helper = ranks[place];
        (call.Reply["id"], call.Reply["nm"], call.Reply["rk"], call.Reply["dm"]) =
            (id, NameOf(call, helper), place + 1, helper.Damage);
        (call.Reply["un"], call.Reply["ond"], call.Reply["twd"]) = (Guilds.Of(call, id).Title, 0, 0);
        if (helper.Who is null)
        {
            // Zip stops at the shorter side: after one fight only the first pair is filled and the
            // second damage stays 0. Levels are the heroes' present ones, not those of the fight.
            foreach (var (fight, (damage, heroes)) in VisitOf(call, area).Fights.Zip([("ond", "one"), ("twd", "two")]))
                (call.Reply[damage], call.Reply[heroes]) =
                    (fight.Damage, Team(fight.Team,
                        hero => call.Of<Roster>().Heroes[hero] is var own ? (own.Level, own.Star, own.Grade) : default));
            return;
        }

        var raised = Fighters.RaisedBy(call, helper.Who);
        var heroesOf = helper.Who.Heroes ?? [];
        // Neighbours have no stored fights, so their damage is split by a fixed draw, 50 to 70
        // percent to the first: with a trait of 0.5, 1000 becomes 600 and 400. Subtracting keeps
        // the sum equal to the ranked damage.
        var first = (long)(helper.Damage * (0.5 + 0.2 * Rankings.Trait(id, area)));
        (call.Reply["ond"], call.Reply["twd"]) = (first, helper.Damage - first);
        call.Reply["one"] = Team(heroesOf.Take(Front), _ => (raised.HeroLv, raised.HeroStar, raised.HeroGrade));
        call.Reply["two"] = Team(heroesOf.Skip(Front), _ => (raised.HeroLv, raised.HeroStar, raised.HeroGrade));
    }

    private static Body Team(IEnumerable<int> heroes, Func<int, (int Level, int Star, int Grade)> raised)
    {
        var team = new Body();
        foreach (var (place, hero) in heroes.Index())
        {
            var (level, star, grade) = raised(hero);
            team[$"{place + 1}"] = new Body { ["id"] = hero, ["lv"] = level, ["st"] = star, ["gd"] = grade };
        }

        return team;
    }

    /// <param name="Who">Nobody for the player.</param>
    private sealed record Helper(long Id, Person? Who, long Damage);

    /// <param name="Level">The guest.</param>
    /// <param name="Number">The last place that earns it.</param>
    private sealed record Prize(int Level, int Number, int Reward, int SocietyReward);

    private sealed record Luck(int FavoritPeople, int FavoritSociety, int AwardDefeat, int LuckyStrike);

    /// <summary>
    /// Each entry of Show is read as an id followed by an amount; a missing list counts as no loot.
    /// </summary>
    private sealed record Loot(long[][]? Show);
}
