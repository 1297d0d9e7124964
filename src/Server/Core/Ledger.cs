namespace Harbour.Server;

/// <summary>Things that the server's code names by their number.</summary>
internal static class Thing
{
    private const int Trays = 111009;
    public const int Gold = 114000100;
    public const int Diamonds = 114000200;
    public const int AccountExperience = 114000300;
    public const int HeroExperience = 114000400;
    public const int DuelMarks = 114000500;
    public const int ArenaMedals = 114000600;
    public const int GuildSeals = 114000700;
    public const int BountyNotes = 114000800;
    public const int FarShells = 114000900;
    public const int Energy = 114001100;
    public const int RuneDust = 114001200;
    public const int RedDiamonds = 114001500;

    public const int SmallBroth = 105010100;
    public const int SweepVoucher = 110000100;
    public const int SmallHorn = 113000100;
    public const int BigHorn = 113000200;

    // What the first three digits say of a thing.
    public const int Gear = 101;
    public const int Materials = 102;
    public const int HeroTokens = 106;
    public const int HeroCards = 107;
    public const int Runes = 108;
    public const int Mounts = 115;
    public const int Pets = 116;
    public const int Outfits = 118;

    /// <summary>Pays for a rune that would cost gold.</summary>
    public const int CarvingChalk = 124002031;

    /// <summary>Lies in the bag, and counts as money too.</summary>
    public const int LampOil = 124002051;

    public static int KindOf(int thing) => thing / 1_000_000;

    /// <summary>Of what lies on it the player takes one thing.</summary>
    public static bool IsTray(int thing) => thing / 1000 == Trays;
}

/// <summary>A kind of money.</summary>
/// <param name="LoginKey">How the login record calls it.</param>
/// <param name="Key">How the message of new totals calls it.</param>
/// <param name="Flag">Its mark in that message.</param>
/// <param name="Missing">What the player is told who has too little.</param>
internal sealed record Money(int Thing, string LoginKey, string Key, int Flag, string Missing)
{
    public static readonly Money[] All =
    [
        new(Server.Thing.Gold, "gold", "gd", 1 << 2, "not_enough_gold"),
        new(Server.Thing.Diamonds, "diamond", "dd", 1 << 3, "not_enough_diamonds"),
        new(Server.Thing.DuelMarks, "pvpCoin", "ppc", 1 << 9, "not_enough_duel_marks"),
        new(Server.Thing.ArenaMedals, "arenaCoin", "ac", 1 << 10, "not_enough_arena_medals"),
        new(Server.Thing.FarShells, "pveCoin", "pec", 1 << 11, "not_enough_far_shells"),
        new(Server.Thing.BountyNotes, "rewardCoin", "rc", 1 << 12, "not_enough_bounty_notes"),
        new(Server.Thing.GuildSeals, "unionCoin", "ucn", 1 << 19, "not_enough_guild_seals"),
        new(Server.Thing.RuneDust, "runemark", "rnmk", 1 << 20, "not_enough_rune_dust"),
        new(Server.Thing.RedDiamonds, "ticket", "tk", 1 << 21, "not_enough_red_diamonds"),
    ];

    public static Money? Of(int thing) => Array.Find(All, money => money.Thing == thing);
}

/// <summary>What a player owns: money and things by their number, energy, and the account's level.</summary>
internal sealed class Belongings : ISaved
{
    public static string Name => "belongings";

    public OrderedDictionary<int, long> Things { get; set; } = [];

    public int Level { get; set; } = 1;

    /// <summary>Gathered since the last level.</summary>
    public int Experience { get; set; }

    /// <summary>Energy when it last changed, and when that was. It has grown since.</summary>
    public int Energy { get; set; }

    public long EnergyTime { get; set; }
}

/// <summary>
/// Takes every cost and gives every reward, and tells the game the new counts and totals before the reply. What more features
/// make of that, they say in `Features/Bag/Ledger.Bag.cs`.
/// </summary>
internal sealed partial class Ledger(Turn turn)
{
    private const int SecondsPerEnergy = 360;
    private const int MostMoney = 2_100_000_000;

    /// <summary>
    /// Gold that a point of energy brings, by the account's level; and what it brings at level 10, when finds begin.
    /// </summary>
    private const int GoldOfAll = 40, GoldOfLevel = 6, EarnedAtFirst = 100;
    private const int ExperienceFlag = 1 << 4;
    private const int EnergyFlag = 1 << 8;
    private const int LampOilFlag = 1 << 23;
    private const int VipFlag = 1 << 24;

    private readonly HashSet<int> changed = [];

    /// <summary>Things of which the player had none before this turn.</summary>
    private readonly HashSet<int> fresh = [];

    /// <summary>The account's level before this turn changed it.</summary>
    private int levelAtFirst = int.MaxValue;

    private Belongings Own => turn.Of<Belongings>();

    /// <summary>When energy last changed. A clock that was set back begins to count anew.</summary>
    private long EnergyTime => Own.EnergyTime = Math.Min(Own.EnergyTime, turn.Now);

    /// <summary>The account's level. Where the tables end earlier than they did, it is their last.</summary>
    public int Level => Math.Min(Own.Level, Math.Max(1, turn.Tables.Rows<AccountLevel>("playerLevelUp").Count));

    /// <summary>Energy now. What was given above the limit stays, but grows no further.</summary>
    public int Energy =>
        Math.Max(Own.Energy, (int)Math.Min(MostEnergy, Own.Energy + (turn.Now - EnergyTime) / SecondsPerEnergy));

    /// <summary>When energy reaches its limit, in seconds since 1970.</summary>
    public long EnergyFullTime => EnergyTime + Math.Max(0, MostEnergy - Own.Energy) * SecondsPerEnergy;

    /// <summary>How long it takes at least until there is more.</summary>
    public long SecondsToEnergy => SecondsPerEnergy - (Energy < MostEnergy ? (turn.Now - EnergyTime) % SecondsPerEnergy : 0);

    private int MostEnergy => LevelRow(Level)?.MaxPower ?? 0;

    public long Count(int thing) => thing switch
    {
        Thing.Energy => Energy,
        Thing.AccountExperience => Own.Experience,
        _ => Own.Things.GetValueOrDefault(thing),
    };

    /// <summary>The most that a player can have. The bag holds one stack of each thing.</summary>
    public long MostOf(int thing) =>
        Money.Of(thing) == null && thing != Thing.HeroExperience && Goods.Find(turn.Tables, thing)?.Piles is > 0 and var most
            ? most
            : MostMoney;

    /// <summary>Whether the player can have so many more. What doesn't fit comes by mail.</summary>
    public bool HasRoom(int thing, long count) => Count(thing) + count <= MostOf(thing);

    /// <summary>
    /// A find of gold as it is worth finding: rows say what the first levels earn, and it grows as all income does.
    /// </summary>
    public long AsEarned(long gold) => gold * Math.Max(EarnedAtFirst, GoldOfAll + GoldOfLevel * Level) / EarnedAtFirst;

    /// <summary>Takes things away, or refuses when the player has too few.</summary>
    public void Pay(int thing, long count)
    {
        if (count < 0)
            throw new Refusal("wrong_amount");
        if (count == 0)
            return;
        if (Count(thing) < count)
            throw new Refusal(Missing(thing));
        Change(thing, -count);
    }

    /// <summary>Takes several things, each a number and a count, or refuses when one is missing.</summary>
    public void Pay(IEnumerable<long[]> things)
    {
        foreach (var thing in things)
            Pay((int)thing[0], thing[1]);
    }

    /// <summary>Pays diamonds for something that costs more each time. The last price is that of all further times.</summary>
    public void PayAgain(int[] prices, int timesBefore) => Pay(Thing.Diamonds, prices[Math.Min(timesBefore, prices.Length - 1)]);

    public void Give(int thing, long count)
    {
        if (count <= 0)
            return;
        if (thing == Thing.AccountExperience)
            Learn(count);
        else if (!Welcome(thing, count))
            Change(thing, count);
    }

    /// <summary>Who joins the player never lies in the bag. False for mere things.</summary>
    private partial bool Welcome(int thing, long count);

    /// <summary>Gives several things, each a number and a count.</summary>
    public void Give(IEnumerable<long[]> things)
    {
        foreach (var thing in things)
            Give((int)thing[0], thing[1]);
    }

    /// <summary>Gives back a thing that was in use. Nothing in the bag is new through it.</summary>
    public void PutBack(int thing)
    {
        var wasFresh = fresh.Contains(thing);
        Change(thing, 1);
        if (!wasFresh)
            fresh.Remove(thing);
    }

    /// <summary>Raises energy to its limit.</summary>
    public void FillEnergy() => Give(Thing.Energy, MostEnergy - Energy);

    /// <summary>Tells the game how much energy there is now.</summary>
    public void TellEnergy() => changed.Add(Thing.Energy);

    /// <summary>Tells the game all totals, also those that it should know.</summary>
    public void TellAll() =>
        changed.UnionWith([.. Money.All.Select(static money => money.Thing), Thing.LampOil, Thing.Energy,
            Thing.AccountExperience]);

    /// <summary>Adds what the game learns of it at each login.</summary>
    public void Write(Body record)
    {
        foreach (var money in Money.All)
            record[money.LoginKey] = Count(money.Thing);
        record["throneCoin"] = Count(Thing.LampOil);
        record["expsPool"] = Count(Thing.HeroExperience);
        record["level"] = Level;
        record["maxLevel"] = turn.Tables.Rows<AccountLevel>("playerLevelUp").Count;
        record["exps"] = Own.Experience;
        record["maxExps"] = LevelRow(Level)?.Exp ?? 0;
        record["thew"] = Energy;
        record["maxThewTime"] = EnergyFullTime;
    }

    /// <summary>Tells the game what has changed.</summary>
    internal void Close()
    {
        if (changed.Count == 0)
            return;
        var totals = new Body { ["ky"] = turn.Player };
        var flags = AddTotals(totals);
        var items = changed.Where(static thing =>
            Money.Of(thing) == null && thing is not (Thing.Energy or Thing.AccountExperience or Thing.HeroExperience))
            .Select(thing => new Body { ["id"] = thing, ["at"] = Count(thing), ["uid"] = "" }).ToArray();
        changed.Clear();
        TellOfLevel();
        if (flags != 0)
            turn.Tell(Say.PlayerInfo, totals);
        if (items.Length > 0)
            turn.Tell(Say.ItemCounts, new Body { ["ret"] = 0, ["item"] = items });
        TellOfFresh();
    }

    /// <summary>Writes how much there is now of what has changed, and returns the flags that name it.</summary>
    private int AddTotals(Body totals)
    {
        var flags = 0;
        foreach (var money in Money.All.Where(money => changed.Contains(money.Thing)))
        {
            flags |= money.Flag;
            totals[money.Key] = Count(money.Thing);
        }

        if (changed.Contains(Thing.Energy))
        {
            flags |= EnergyFlag;
            totals["vt"] = Energy;
            totals["mtwt"] = EnergyFullTime;
        }

        if (changed.Contains(Thing.AccountExperience))
        {
            flags |= ExperienceFlag;
            totals["ep"] = Own.Experience;
            totals["plv"] = Level;
        }

        if (changed.Contains(Thing.LampOil))
        {
            flags |= LampOilFlag;
            totals["throneCoin"] = Count(Thing.LampOil);
        }

        if (changed.Contains(Thing.Diamonds))
        {
            flags |= VipFlag;
            AddVip(totals);
        }

        totals["fg"] = flags;
        return flags;
    }

    private void TellOfLevel()
    {
        if (Own.Level <= levelAtFirst)
            return;
        turn.Tell(Say.AccountLevel, new Body { ["thew"] = Energy, ["values"] = Level, ["exps"] = Own.Experience });
        TellOfOpened(levelAtFirst);
    }

    private partial void AddVip(Body totals);

    /// <summary>Tells the game what the account may do that it couldn't at that level.</summary>
    private partial void TellOfOpened(int level);

    private void TellOfFresh()
    {
        fresh.IntersectWith(Own.Things.Keys);
        if (fresh.Count == 0)
            return;
        LightBadges(fresh);
        fresh.Clear();
    }

    private partial void LightBadges(IReadOnlySet<int> things);

    private AccountLevel? LevelRow(int level) => turn.Tables.Rows<AccountLevel>("playerLevelUp").GetValueOrDefault(level);

    private void Change(int thing, long by)
    {
        changed.Add(thing);
        if (thing == Thing.Energy)
        {
            // What has grown of the next point goes on growing.
            var now = Energy;
            var grown = turn.Now - EnergyTime;
            Own.EnergyTime = now >= MostEnergy ? turn.Now : turn.Now - grown % SecondsPerEnergy;
            Own.Energy = now + (int)by;
            return;
        }

        if (thing == Thing.Diamonds)
            NoteDiamonds(by);
        if (Count(thing) == 0 && Money.Of(thing) == null && thing != Thing.HeroExperience)
            fresh.Add(thing);
        // Who has more than a row allows now keeps it.
        var count = Math.Min(Count(thing) + by, Math.Max(Count(thing), MostOf(thing)));
        if (by > 0 && Count(thing) + by - count is > 0 and var tooMany && Money.Of(thing) == null
            && thing != Thing.HeroExperience)
            SendOn(thing, Math.Min(by, tooMany));
        if (count > 0)
            Own.Things[thing] = count;
        else
            Own.Things.Remove(thing);
    }

    /// <summary>They came in, or were spent.</summary>
    private partial void NoteDiamonds(long by);

    /// <summary>The bag has no room for these.</summary>
    private partial void SendOn(int thing, long count);

    private static string Missing(int thing) => thing switch
    {
        Thing.Energy => "not_enough_energy",
        Thing.HeroExperience => "not_enough_hero_experience",
        _ when Money.Of(thing) is { } money => money.Missing,
        _ => Thing.KindOf(thing) switch
        {
            Thing.Materials => "not_enough_materials",
            Thing.HeroTokens => "not_enough_tokens",
            _ => "not_enough_things",
        },
    };

    /// <summary>Each level gained brings some energy.</summary>
    private void Learn(long experience)
    {
        if (!changed.Contains(Thing.AccountExperience))
            levelAtFirst = Own.Level;
        changed.Add(Thing.AccountExperience);
        var total = Own.Experience + experience;
        while (LevelRow(Own.Level) is { } row && LevelRow(Own.Level + 1) != null && total >= row.Exp)
        {
            total -= row.Exp;
            Own.Level++;
            Change(Thing.Energy, row.PowerReward);
        }

        Own.Experience = (int)Math.Min(total, LevelRow(Level)?.Exp ?? 0);
    }

    private sealed record AccountLevel(int Exp, int PowerReward, int MaxPower);
}
