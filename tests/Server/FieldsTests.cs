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
                var (key, place) = turn.Tables.Rows<Place>("LGhuangyuanTable").First(static row => row.Value.Weekday == 3);
                var stray = new Foe(key, place with { Level = 20 }, turn.Tables.Row<FoeRow>("MonsterAttrData", place.TypeId));
                Fields.Pay(turn, stray);
                Fields.Pay(turn, stray);
            });
            Assert.Equal(10 * day, Count(Thing.Diamonds));
            town.Clock.Now += TimeSpan.FromDays(1);
        }
    }
}
