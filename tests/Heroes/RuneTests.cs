/*
 * Checks runes from both ends: what they add to a hero in the client, and what the server lets a
 * request do. Do works on the player's state on the server directly, while Ask sends a request
 * through the client and lets the game run on for its answer. The last test goes past the client
 * and throws thousands of random requests at a session of its own, with Worth as the measure that
 * must not rise.
 */
using System.Text;
using System.Text.Json;
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;

namespace Harbour.Heroes.Tests;

/// <summary>Runes strengthen their heroes by what they say, and no wish of a changed game makes more of them.</summary>
public sealed class RuneTests : Journey
{
    private const int Hook = 108010100;
    private const int Root = 108010900;

    private static playerData Player => playerData.GetInstance();

    [Fact]
    public void Heroes_are_stronger_by_the_runes_of_their_page_also_after_a_restart()
    {
        Begin();
        Play(Newcomer);
        Do(turn => turn.Ledger.Give([[Thing.AccountExperience, 500], [Hook, 1], [Root, 1]]));
        // The hero list is asked for so that the attributes read next are the server's current
        // ones; the same happens after the restart.
        Ask(MessageID.common_player_hero_list_req, []);
        var plain = Attributes();
        Ask(MessageID.runes_mount_req, new JsonMap { ["arg1"] = 1L, ["arg2"] = 0, ["arg3"] = (long)Hook });
        Ask(MessageID.runes_mount_req, new JsonMap { ["arg1"] = 1L, ["arg2"] = 3, ["arg3"] = (long)Root });
        var strong = Attributes();

        // A hero's own shares count for runes too: a little more than the runes say.
        Assert.InRange(strong.Attack - plain.Attack, 4, 4.1f);
        Assert.InRange(strong.Health - plain.Health, 40, 41);

        End();
        Begin();
        Play(Return);
        Ask(MessageID.common_player_hero_list_req, []);
        Assert.Equal(strong, Attributes());
        // One request clears the page: both runes are gone, since the attributes are back at
        // exactly their plain values.
        Ask(MessageID.runes_unmount_req, new JsonMap { ["arg1"] = 1, ["arg2"] = 1L });
        Assert.Equal(plain, Attributes());
    }

    [Fact]
    public void Red_points_shine_while_there_is_something_to_do_for_runes_and_pets()
    {
        Begin();
        Play(Newcomer);
        Do(static turn => turn.Ledger.Give([[Thing.AccountExperience, 5000], [Hook, 1], [116000200, 1]]));
        Ask(MessageID.runes_backpack_list_req, []);
        Ask(MessageID.pets_query_list_req, []);
        Assert.Equal((true, true), (Shines(16000000), Shines(16010000)));
        Assert.Equal((true, true), (Shines(15000000), Shines(15020000)));

        // The count is read once, before the loop, because each mounted rune leaves the ledger.
        // The loop runs until no loose Hook is left, however many the player had besides the one
        // given.
        for (var hooks = Owned(Hook); hooks > 0; hooks--)
            Ask(MessageID.runes_mount_req, new JsonMap { ["arg1"] = 1L, ["arg2"] = 0, ["arg3"] = (long)Hook });
        // The pet's serverId is known only because the pet list was asked for above.
        Ask(MessageID.pets_perch_on_req, new JsonMap { ["petInstanceId"] = PetModel.Instance.petInfos[0].serverId });
        Assert.Equal((false, false), (Shines(16010000), Shines(15020000)));

        // Returns what the action wrote into the captured variable, so it relies on Do having run
        // the action before it returns.
        long Owned(int thing)
        {
            var count = 0L;
            Do(turn => count = turn.Ledger.Count(thing));
            return count;
        }

        static bool Shines(int point) => RedPointManager.Instance.IsShowRedPoint(point);
    }

    [Fact]
    public void No_request_makes_runes_or_money_out_of_nothing()
    {
        Begin();
        Play(Newcomer);
        var all = new long[] { Hook, Hook + 100, Hook + 400, Root, Root + 400, 108020100 };
        Do(turn => turn.Ledger.Give([
            [Thing.AccountExperience, 2000], [Thing.Diamonds, 3000], [Thing.RuneDust, 100], [Thing.Gold, 20_000],
            .. all.Select(static rune => new[] { rune, 3L })]));
        // The fixed seed gives the same requests in each run, so a failure can be repeated.
        var (chance, server) = (new Random(3), Server);
        var session = server.Open(static _ => { }, static () => { });
        session.Player = Player.selfData.playerId;
        // Rune ids are listed twice and make up 12 of the 26 entries, so that many requests name a
        // real rune. The rest are small numbers from -1 to 6, 27 as the first beyond the highest
        // site, and two extremes.
        long[] numbers = [.. all, .. all, .. Enumerable.Range(-1, 8).Select(static n => (long)n), 1, 1, 2, 27, int.MaxValue, long.MinValue];
        var worth = Worth();
        for (var i = 0; i < 5000; i++)
        {
            // The upper bound of Next is exclusive, so Carvings itself isn't drawn.
            var request = chance.Next(Harbour.Server.Ask.RunePage, Harbour.Server.Ask.Carvings);
            var asked = new Dictionary<string, object>();
            // About one value in six is a pair instead of a number, which tries arguments of the
            // wrong shape too.
            foreach (var name in new[] { "arg1", "arg2", "arg3", "arg4" })
                asked[name] = chance.Next(6) == 0 ? new[] { Pick(), Pick() } : Pick();
            var text = JsonSerializer.Serialize(asked);
            server.Answer(session, request, new Asked(Encoding.UTF8.GetBytes(text)));
            var now = Worth();
            Assert.True(now <= worth, $"{request} gave something for nothing: {text}");
            // The bar sinks with each loss. If a request brings 3000 down to 2990, the next one
            // may not climb back above 2990.
            worth = now;
        }

        long Pick() => numbers[chance.Next(numbers.Length)];
    }

    /// <summary>All that runes, dust and diamonds are worth. A rune costs more dust than it leaves.</summary>
    private long Worth()
    {
        var worth = 0L;
        Do(turn =>
        {
            var book = turn.Of<RuneBook>();
            // Loose and mounted runes both count, so mounting or unmounting leaves the sum as it
            // is. Two loose and one mounted rune at a Sprice of 10 would be worth 30.
            worth = turn.Ledger.Count(Thing.RuneDust) + turn.Ledger.Count(Thing.Diamonds)
                + RuneTrade.Owned(turn).Sum(rune => (turn.Ledger.Count(rune) + book.Used(rune)) * Harbour.Server.Rune.Of(turn.Tables, rune).Sprice);
            // Checked at each measurement, so a rune on a site outside 1 to 26 fails right after
            // the request that put it there.
            Assert.All(book.Pages.Values.SelectMany(static page => page.Sites.Keys), static site => Assert.InRange(site, 1, 26));
        });
        return worth;
    }

    private static (float Attack, float Health) Attributes()
    {
        // Single throws unless the player has exactly one hero, so tests that use this must not
        // add another.
        var hero = Player.herodataList.Single();
        return (hero.finalAttrs[(int)AttrType.attack], hero.finalAttrs[(int)AttrType.hp]);
    }

    private void Do(Action<Turn> action) => Server.Do(Player.selfData.playerId, action);

    private void Ask(uint request, JsonMap values)
    {
        MessageController.Instance.Send(request, values, C2SMessageType.Active);
        Host.Run(1);
    }
}
