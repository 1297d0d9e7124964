/*
 * Throws thousands of random requests at a server in the same process and checks after each that
 * the player gained nothing without paying. Each test hands out a stock, then calls Try in a loop;
 * Try compares what Look counts before and after, and takes any line in the server's log as a
 * refusal. Requests that leave the log empty collect in granted, and after its loop each test
 * requires certain ones to be there, so a server that refuses everything cannot pass.
 */
using System.Text;
using System.Text.Json;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>A changed game may ask for anything. It gets nothing for nothing, and what is refused changes nothing.</summary>
public sealed class WildRequestTests : IDisposable
{
    private const int Player = 100001;
    /// <summary>
    /// Highest count a request may leave. It lies below int.MaxValue, 2,147,483,647, so any count
    /// that passes still fits an int.
    /// </summary>
    private const int Most = 2_100_000_000;

    private static readonly int[] Requests =
    [
        Ask.Rename, Ask.Portrait, Ask.SellThings, Ask.UseThing, Ask.SpendDiamonds, Ask.LineUp, Ask.CallHero, Ask.HeroStar, Ask.HeroLevel,
        Ask.BuyOutfit, Ask.WearOutfit, Ask.MainHero, Ask.HeroAttributes, Ask.HeroGrade, Ask.HeroPassive, Ask.HeroPower, Ask.Combine,
        Ask.HeroBaseAttributes,
    ];

    private static readonly string[] Names =
        ["arg1", "arg2", "arg3", "arg4", "heroId", "heroid", "passiveAttrId", "debrisId", "count", "photo", "frame"];

    /// <summary>
    /// Repeated 1s and 2s make sensible values likelier. The last two catch a careless cast: cut to
    /// 32 bits, both (1L &lt;&lt; 32) + 1 and 1 - (1L &lt;&lt; 32) become 1.
    /// </summary>
    private static readonly long[] Numbers =
        [-1, 0, 1, 1, 1, 2, 2, 2, 3, 999, int.MinValue, int.MaxValue, long.MinValue, long.MaxValue, (1L << 32) + 1, 1 - (1L << 32)];

    private readonly string home = Directory.CreateTempSubdirectory("wild").FullName;
    /// <summary>
    /// The seed is fixed, so a failure comes back on the next run. One more or one fewer draw
    /// anywhere shifts all the draws after it.
    /// </summary>
    private readonly Random chance = new(5);
    private readonly List<string> log = [];
    private readonly HashSet<int> granted = [];
    private readonly GameServer server;
    private readonly Session session;
    /// <summary>
    /// Must be filled before Value is called, since Pick on an empty array fails with an index out
    /// of range.
    /// </summary>
    private long[] ids = [];

    public WildRequestTests()
    {
        server = new GameServer(new ServerOptions { Home = home, Pack = TestPack.Folder, Log = log.Add });
        server.Store.Do("INSERT INTO players VALUES ($0, 1, 'WREN', 0)", Player);
        server.Do(Player, turn =>
        {
            turn.Of<Role>().Hero = 201001500;
            server.Begin(turn);
        });
        session = server.Open(static _ => { }, static () => { });
        session.Player = Player;
    }

    [Fact]
    public void Nobody_gets_anything_for_nothing()
    {
        server.Do(Player, turn =>
        {
            turn.Ledger.Give([[Thing.Gold, 1_000_000], [Thing.HeroExperience, 100_000], [Thing.AccountExperience, 2000], [106001500, 50], [103041100, 4600], [103041200, 1200]]);
            var hero = turn.Of<Roster>().Heroes.Keys.Single();
            // The hero's id is repeated twenty times so that random requests name it often enough
            // to be granted. Single also demands that the player starts with exactly one hero.
            ids = [.. turn.Of<Belongings>().Things.Keys, .. Enumerable.Repeat((long)hero, 20), 201001000, 901001520, 1005];
        });
        // Every request carries all the names, each with a value of its own, whichever of them it
        // reads.
        for (var i = 0; i < 10_000; i++)
            Try(Requests[chance.Next(Requests.Length)], Names.ToDictionary(static name => name, _ => Value()));
        // Except leaves the listed requests that were never granted, so an empty result means each
        // got through at least once.
        Assert.Empty(new[] { Ask.SellThings, Ask.UseThing, Ask.HeroLevel, Ask.HeroStar, Ask.HeroGrade, Ask.Combine }.Except(granted));
    }

    [Fact]
    public void The_workshop_takes_what_it_needs_and_gives_what_it_took_it_for()
    {
        long[] things =
        [
            101011100, 101012100, 101021200, 101041100, 102050100, 102050200, 122051100, 121021100, 119010100, 119020300, 119020400, 120011100,
        ];
        server.Do(Player, turn => turn.Ledger.Give(
            [[Thing.Gold, 1_000_000], [Thing.AccountExperience, 20_000], .. things.Select(static thing => new[] { thing, 150 })]));
        long[] targets = [101051100, 120021100, 120011100, 102020100];
        int[] requests =
        [
            Ask.CombineGear, Ask.CombinePowder, Ask.KeepGearChoices, Ask.CombineAllGear, Ask.ForgeGear, Ask.ForgeStone, Ask.MakeMaterial, Ask.BreakDown,
        ];
        for (var i = 0; i < 8_000; i++)
        {
            var thing = Pick(things);
            // The list holds four to six things, as Next leaves out its upper bound. About one
            // slot in nine is drawn anew, so the server sees both matching sets and mixed ones.
            Try(requests[chance.Next(requests.Length)], new()
            {
                ["props"] = Enumerable.Range(0, chance.Next(4, 7)).Select(_ => chance.Next(9) == 0 ? Pick(things) : thing).ToArray(),
                ["param1"] = Pick(Numbers), ["param2"] = new[] { Pick(Numbers), 0 }, ["dwgId"] = chance.Next(2) == 0 ? 122051100 : 121021100,
                ["equipId"] = Pick(targets), ["targetId"] = Pick(targets), ["whereId"] = chance.Next(4) == 0 ? 201001500 : 0,
                ["materialsId"] = Pick(targets), ["maxCount"] = Pick(Numbers), ["posId"] = 1,
                ["list"] = new Dictionary<string, long> { [$"{thing}"] = Pick(Numbers) },
            });
        }

        // KeepGearChoices is sent like the others but need not be granted.
        Assert.Empty(requests.Except([Ask.KeepGearChoices]).Except(granted));
    }

    [Fact]
    public void Pets_grow_only_by_what_they_are_given()
    {
        long[] things = [127000100, 127000200, 127000300, 124003100, 124003200, 124002021, 126000100, 126000200];
        long[][] pets = [[116000100, 2], [116000200, 1], [116000300, 1]];
        server.Do(Player, turn => turn.Ledger.Give(
            [[Thing.Gold, 100_000_000], [Thing.Diamonds, 1_000_000], [Thing.AccountExperience, 20_000], .. pets, .. things.Select(static thing => new[] { thing, 5000 })]));
        int[] requests =
        [
            Ask.FeedPet, Ask.PerchPet, Ask.UnperchPet, Ask.LeadingPet, Ask.TrainPet, Ask.KeepPetTraining, Ask.PetTrainingAnew, Ask.PetStar,
            Ask.PetSkill, Ask.AwakenPet, Ask.FreePet, Ask.HatchPets, Ask.UseMount, Ask.Ride, Ask.LockPet, Ask.RenamePet,
        ];
        for (var i = 0; i < 10_000; i++)
        {
            // Ids run from -1 to 11 while four pets are handed out at the start, so some requests
            // name a pet that isn't there.
            Try(requests[chance.Next(requests.Length)], new()
            {
                ["petInstanceId"] = $"{chance.Next(-1, 12)}", ["itemId"] = Pick(things), ["num"] = chance.Next(3) == 0 ? Pick(Numbers) : 1,
                ["star"] = chance.Next(4) == 0 ? Pick(Numbers) : 1, ["petName"] = chance.Next(9) == 0 ? new string('x', 40) : "Bob",
                ["oldSkillId"] = Pick(things), ["newSkillId"] = Pick(things), ["petSkillId"] = chance.Next(2) == 0 ? 0 : Pick(things), ["coinType"] = chance.Next(4),
                ["free"] = 0, ["arg1"] = Pick(Numbers), ["arg2"] = Pick(Numbers), ["arg3"] = Pick(Numbers),
            });
        }

        Assert.Empty(new[] { Ask.FeedPet, Ask.PerchPet, Ask.TrainPet, Ask.KeepPetTraining, Ask.AwakenPet, Ask.FreePet, Ask.HatchPets }.Except(granted));
        // After all the feeding and training, no pet may stand below level 1 or above the
        // account's level.
        server.Do(Player, static turn => Assert.All(turn.Of<PetYard>().Kept.Values, pet => Assert.InRange(pet.Level, 1, turn.Ledger.Level)));
    }

    [Fact]
    public void Gear_stays_one_piece_wherever_it_is_worn()
    {
        long[] gear = [101011200, 101021200, 101012200, 101031200, 101041100, 120011100, 120021100, 120012100];
        long[] heroes = [201001500, 201002700, 201001000, 0];
        server.Do(Player, turn =>
        {
            turn.Ledger.Give([[Thing.Gold, 100_000], [Thing.AccountExperience, 20_000], [107002700, 1], .. gear.Select(static thing => new[] { thing, 2 })]);
            // Levels are set directly on the heroes; the check at the end holds each place's level
            // to the same 12.
            foreach (var hero in turn.Of<Roster>().Heroes.Values)
                hero.Level = 12;
        });
        for (var i = 0; i < 10_000; i++)
        {
            // WearGear stands twice and so gets two draws in five. Only about one request in a
            // hundred carries a list to sell, which keeps the two pieces of each kind from running
            // out early.
            Try(new[] { Ask.WearGear, Ask.WearGear, Ask.StrengthenGear, Ask.Enchant, Ask.SellThings }[chance.Next(5)], new()
            {
                ["heroId"] = Pick(heroes), ["unloadHeroId"] = Pick(heroes), ["equipId"] = Pick(gear), ["stoneId"] = Pick(gear),
                ["posId"] = chance.Next(20) == 0 ? Pick(Numbers) : chance.Next(8), ["types"] = chance.Next(-1, 5),
                ["arg1"] = chance.Next(100) == 0 ? new[] { new[] { Pick(gear), 1 } } : 0,
            });
        }

        Assert.Empty(new[] { Ask.WearGear, Ask.StrengthenGear, Ask.Enchant, Ask.SellThings }.Except(granted));
        server.Do(Player, static turn => Assert.All(turn.Of<Roster>().Heroes.Values.SelectMany(static hero => hero.Places.Index()), static place =>
        {
            Assert.InRange(place.Item.Level, 0, 12);
            // The thousands digit of a piece gives its place, counted from one: 101012200 / 1000 %
            // 10 is 2, so it may only be worn at index 1, while 101011200 and 101021200 give 1 and
            // belong at index 0.
            Assert.True(place.Item.Worn is 0 or 101011200 or 101021200 or 101012200 && (place.Item.Worn == 0 || place.Item.Worn / 1000 % 10 == place.Index + 1));
        }));
    }

    public void Dispose()
    {
        // The server goes first, as the folder deleted next is its home.
        server.Dispose();
        Directory.Delete(home, true);
    }

    /// <summary>
    /// Sends one request and checks the exchange. Taken together, the first two assertions also
    /// mean that a refusal gives nothing: it must not take, and what doesn't take must not give.
    /// </summary>
    private void Try(int request, Dictionary<string, object> values)
    {
        var asked = JsonSerializer.Serialize(values);
        var (things, growth) = Look();
        // Lines left by the setup or by an earlier request would otherwise count as a refusal of
        // this one.
        log.Clear();
        server.Answer(session, request, new Asked(Encoding.UTF8.GetBytes(asked)));

        var (thingsNow, growthNow) = Look();
        // A thing that is gone altogether has no entry any more and reads as 0, so using up the
        // last one counts as paying.
        var hasPaid = things.Any(thing => thingsNow.GetValueOrDefault(thing.Key) < thing.Value);
        // A thing the player never had reads as 0 before, so a new entry counts as a gain, as does
        // any rise in growth.
        var hasMore = growthNow > growth || thingsNow.Any(thing => thing.Value > things.GetValueOrDefault(thing.Key));
        Assert.True(hasPaid || !hasMore, $"{request} gave something for nothing: {asked}");
        Assert.True(log.Count == 0 || !hasPaid, $"{request} was refused and took something: {asked}");
        // Zero fails too: a thing that is used up must lose its entry rather than stay at 0.
        Assert.True(thingsNow.Values.All(static count => count is > 0 and <= Most), $"{request} broke a count: {asked}");
        Assert.DoesNotContain(log, static line => line.Contains("Exception", StringComparison.Ordinal));
        if (log.Count == 0)
            granted.Add(request);
    }

    /// <summary>What the player has, worn or not, and how far all heroes have come.</summary>
    private (Dictionary<int, long> Things, int Growth) Look()
    {
        // Worn gear and set stones count as things, so moving them is neither cost nor gain: two
        // in the bag, or one in the bag and one worn, both make 2.
        var (things, growth) = (new Dictionary<int, long>(), 0);
        server.Do(Player, turn =>
        {
            // A copy, because pets and worn gear are added to it below and the player's own record
            // must not change.
            things = new(turn.Of<Belongings>().Things);
            var heroes = turn.Of<Roster>().Heroes.Values;
            growth = heroes.Sum(static hero => hero.Level + hero.Star + hero.Grade + hero.Outfits.Count + hero.Passives.Values.Sum()
                + hero.Places.Sum(static place => place.Level));
            foreach (var pet in turn.Of<PetYard>().Kept.Values)
            {
                // A pet counts once as a thing of its kind, and only levels past the first count
                // as growth.
                growth += pet.Level - 1;
                things[pet.Kind] = things.GetValueOrDefault(pet.Kind) + 1;
            }

            foreach (var thing in heroes.SelectMany(static hero => hero.Places).SelectMany(static place => new[] { place.Worn, place.Stone }))
            {
                if (thing != 0)
                    things[thing] = things.GetValueOrDefault(thing) + 1;
            }
        });
        return (things, growth);
    }

    /// <summary>
    /// Of eight draws, four give a known id, two a number, one a nested list and one a dictionary.
    /// If the random key is also 1, the second entry replaces the first.
    /// </summary>
    private object Value() => chance.Next(8) switch
    {
        < 4 => Pick(ids),
        < 6 => Pick(Numbers),
        6 => new[] { new[] { Pick(ids), Pick(Numbers) } },
        _ => new Dictionary<string, long> { [$"{Pick(Numbers)}"] = Pick(ids), ["1"] = Pick(ids) },
    };

    private long Pick(long[] from) => from[chance.Next(from.Length)];
}
