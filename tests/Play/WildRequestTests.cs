using System.Text;
using System.Text.Json;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>A changed game may ask for anything. It gets nothing for nothing, and what is refused changes nothing.</summary>
public sealed class WildRequestTests : IDisposable
{
    private const int Player = 100001;
    private const int Most = 2_100_000_000;

    private static readonly int[] Requests =
    [
        Ask.Rename, Ask.Portrait, Ask.SellThings, Ask.UseThing, Ask.SpendDiamonds, Ask.LineUp, Ask.CallHero, Ask.HeroStar, Ask.HeroLevel,
        Ask.BuyOutfit, Ask.WearOutfit, Ask.MainHero, Ask.HeroAttributes, Ask.HeroGrade, Ask.HeroPassive, Ask.HeroPower, Ask.Combine,
        Ask.HeroBaseAttributes,
    ];

    private static readonly string[] Names =
        ["arg1", "arg2", "arg3", "arg4", "heroId", "heroid", "passiveAttrId", "debrisId", "count", "photo", "frame"];

    private static readonly long[] Numbers =
        [-1, 0, 1, 1, 1, 2, 2, 2, 3, 999, int.MinValue, int.MaxValue, long.MinValue, long.MaxValue, (1L << 32) + 1, 1 - (1L << 32)];

    private readonly string home = Directory.CreateTempSubdirectory("wild").FullName;
    private readonly Random chance = new(5);
    private long[] ids = [];

    [Fact]
    public void Nobody_gets_anything_for_nothing()
    {
        var log = new List<string>();
        using var server = new GameServer(new ServerOptions { Home = home, Pack = TestPack.Folder, Log = log.Add });
        server.Store.Do("INSERT INTO players VALUES ($0, 1, 'WREN', 0)", Player);
        server.Do(Player, turn =>
        {
            turn.Of<Role>().Hero = 201001500;
            server.Begin(turn);
            turn.Ledger.Give([[Thing.Gold, 1_000_000], [Thing.HeroExperience, 100_000], [Thing.AccountExperience, 2000], [106001500, 50]]);
            var hero = turn.Of<Roster>().Heroes.Keys.Single();
            ids = [.. turn.Of<Belongings>().Things.Keys, .. Enumerable.Repeat((long)hero, 20), 201001000, 901001520, 1005];
        });
        var session = server.Open(static _ => { }, static () => { });
        session.Player = Player;
        var granted = new HashSet<int>();
        for (var i = 0; i < 10_000; i++)
        {
            var request = Requests[chance.Next(Requests.Length)];
            var asked = JsonSerializer.Serialize(Names.ToDictionary(static name => name, _ => Value()));
            var (things, growth) = Look(server);
            log.Clear();
            server.Answer(session, request, new Asked(Encoding.UTF8.GetBytes(asked)));

            var (thingsNow, growthNow) = Look(server);
            var hasPaid = things.Any(thing => thingsNow.GetValueOrDefault(thing.Key) < thing.Value);
            var hasMore = growthNow > growth || thingsNow.Any(thing => thing.Value > things.GetValueOrDefault(thing.Key));
            Assert.True(hasPaid || !hasMore, $"{request} gave something for nothing: {asked}");
            Assert.True(log.Count == 0 || !hasPaid, $"{request} was refused and took something: {asked}");
            Assert.True(thingsNow.Values.All(static count => count is > 0 and <= Most), $"{request} broke a count: {asked}");
            Assert.DoesNotContain(log, static line => line.Contains("Exception", StringComparison.Ordinal));
            if (log.Count == 0)
                granted.Add(request);
        }

        Assert.Empty(new[] { Ask.SellThings, Ask.UseThing, Ask.HeroLevel, Ask.HeroStar, Ask.HeroGrade, Ask.Combine }.Except(granted));
    }

    public void Dispose() => Directory.Delete(home, true);

    /// <summary>What the player has, and how far all heroes have come.</summary>
    private static (Dictionary<int, long> Things, int Growth) Look(GameServer server)
    {
        var (things, growth) = (new Dictionary<int, long>(), 0);
        server.Do(Player, turn =>
        {
            things = new(turn.Of<Belongings>().Things);
            growth = turn.Of<Roster>().Heroes.Values
                .Sum(static hero => hero.Level + hero.Star + hero.Grade + hero.Outfits.Count + hero.Passives.Values.Sum());
        });
        return (things, growth);
    }

    private object Value() => chance.Next(8) switch
    {
        < 4 => Pick(ids),
        < 6 => Pick(Numbers),
        6 => new[] { new[] { Pick(ids), Pick(Numbers) } },
        _ => new Dictionary<string, long> { [$"{Pick(Numbers)}"] = Pick(ids), ["1"] = Pick(ids) },
    };

    private long Pick(long[] from) => from[chance.Next(from.Length)];
}
