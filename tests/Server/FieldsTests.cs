/*
 * Checks what fights on the open maps pay and whom a foe's strike hits. One test pays for the same
 * foe directly, without a fight; the other builds a field of its own and moves the clock and the
 * field on together in small steps.
 */
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>What comes of fights on the open maps.</summary>
public sealed class FieldsTests() : TownTests(new Town(pack: TestPack.Folder))
{
    [Fact]
    public void Who_has_strayed_there_is_shown_home_once_a_day()
    {
        for (var day = 1; day <= 2; day++)
        {
            Do(static turn =>
            {
                // Any place with weekday 3 will do; the foe's level is set to 20, so the table's
                // own level has no say.
                var (key, place) = turn.Tables.Rows<Place>("LGhuangyuanTable").First(static row => row.Value.Weekday == 3);
                var stray = new Foe(key, place with { Level = 20 }, turn.Tables.Row<FoeRow>("MonsterAttrData", place.TypeId));
                Fields.Pay(turn, stray);
                Fields.Pay(turn, stray);
            });
            // Paid twice on each day, the foe brings 10 diamonds once: 10 after the first day, 20
            // after the second.
            Assert.Equal(10 * day, Count(Thing.Diamonds));
            town.Clock.Now += TimeSpan.FromDays(1);
        }
    }
    [Theory]
    [InlineData(0, true)]
    [InlineData(-2, false)]
    public void A_lantern_flashes_along_a_line_and_misses_who_steps_off_it(double aside, bool isMet)
    {
        const int heath = 20100;
        var place = new Spot(14.2, 41.6); // three paces before the first lantern
        var field = new Field(town.Server, heath, "LGhuangyuanTable");
        Do(turn => field.Come(turn, place, 5000));
        Pass(0.25);
        // The player steps aside after a quarter of a second, before the strike lands. The lantern
        // strikes in both cases, and just the loss of health differs.
        field.Walk(Player, place with { X = place.X + aside });
        Pass(2);
        peer.Listen();
        Assert.Contains(peer.Heard, static said => said.Id == Say.FoeStrikes && (int)said.Body["sd"]! > 0);
        Assert.Equal(isMet, peer.Heard.Exists(static said => said.Id == Say.Moved && said.Body["hp"] is not null));

        void Pass(double seconds)
        {
            // A quarter is exact in binary, so 2 seconds are exactly 8 steps.
            for (var left = seconds; left > 0; left -= 0.25)
            {
                town.Clock.Now += TimeSpan.FromSeconds(0.25);
                field.Pass(town.Clock.GetUtcNow());
            }
        }
    }
}
