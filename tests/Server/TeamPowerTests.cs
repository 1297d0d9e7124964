/*
 * Changes a player's strength behind the game's back and compares the last power the game was told
 * with the one the server works out anew. The changes go through Do, and a later request or a new
 * connection brings the message.
 */
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>The game knows how strong its player is, whatever has changed it.</summary>
public sealed class TeamPowerTests() : TownTests(new Town(pack: TestPack.Folder))
{
    [Fact]
    public void A_pet_that_grows_with_the_account_makes_the_team_stronger_in_the_game_too()
    {
        // The pet has its experience before the account grows, so that growth is the one change
        // between the two requests.
        Do(static turn =>
        {
            PetYard.Welcome(turn, 116000100, 1);
            var pet = turn.Of<PetYard>().Kept.Values.First();
            (pet.IsPerched, pet.Experience) = (true, 1_000_000);
        });
        Ok(Ask.Friends);
        Do(static turn => turn.Ledger.Give(Thing.AccountExperience, 20_000));
        Ok(Ask.Pets);
        Assert.Equal(Power, Heard());
    }

    [Fact]
    public void What_wore_off_while_the_connection_was_lost_is_told_after_it()
    {
        var key = peer.LoginKey;
        // Takes the first title that gives any strength, whichever the tables hold.
        Do(static turn => turn.Of<Honours>().Worn = (int)turn.Tables.Numbers("title", HeroStrength.Names).First(static title => title.Value.Any(static given => given > 0)).Key);
        peer = town.Connect();
        peer.Ask(Ask.EnterGame, $$"""{"login_key":{{key}}}""");
        Assert.Equal(Power, Heard());
    }

    private double Power => Heroes.TopPower(new Turn(town.Server, Player));

    /// <summary>
    /// The last message counts, as several may come. Without one this is null, and the comparison
    /// fails.
    /// </summary>
    private double? Heard() => (double?)peer.Heard.FindLast(static message => message.Id == Say.HeroPower).Body?["topFC"];
}
