/*
 * Dresses the first hero of the roster in a sword, names a set through the server and reads the
 * list back, to see that the set took its gear from the fighter in the line-up.
 */
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>The named sets of gear.</summary>
public sealed class LoadoutTests() : TownTests(new Town(pack: TestPack.Folder))
{
    private const int Sword = 101011100;

    [Fact]
    public void A_set_holds_what_the_fighter_wears_under_the_name_it_was_given()
    {
        var hero = 0;
        Do(turn =>
        {
            var roster = turn.Of<Roster>();
            hero = roster.Heroes.Keys.First();
            roster.LineUps["fightHero"] = [hero];
            roster.Heroes[hero].Places[0].Worn = Sword;
        });
        Ok(Ask.NameLoadout, """{"itemIdx":1,"newName":"Sunday"}""");

        var sets = Ok(Ask.Loadouts)["lst"]!.AsArray();
        Assert.Equal(("Sunday", hero, Sword), ((string)sets[0]!["name"]!, (int)sets[0]!["heroId"]!, (int)sets[0]!["equipsInfo"]![0]!["eId"]!));
        // A set nobody has named is still listed, with zeros. The request counts from 1, the list
        // from 0.
        Assert.Equal((0, 0), ((int)sets[4]!["heroId"]!, (int)sets[4]!["equipsInfo"]![0]!["eId"]!));
    }
}
