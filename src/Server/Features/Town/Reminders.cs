namespace Harbour.Server;

/// <summary>
/// Red points on doors of the town and on the pages behind them: there lies ready what would make the heroes stronger, or
/// something can be done that every day allows anew.
/// </summary>
internal sealed class Reminders : Feature
{
    private const int SupplyRoads = 5;

    /// <summary>Each door, and what may wait on the pages behind it.</summary>
    private static readonly (int Door, (int Page, Func<Turn, bool> IsWaiting)[] Pages)[] Doors =
    [
        (15000000, [(15010000, Pets.CanGrow), (15020000, Pets.HasRoomInTeam), (15030000, Pets.HasFreeEgg)]),
        (16000000, [(16010000, Runes.FitsOne), (16020000, Runes.CanBuyOne), (16030000, RuneTrade.HasFreeCarving)]),
        (17000000, [(17010000, Arena.CanFight)]),
        (19000000,
        [
            (19010000, static turn => Enumerable.Range(1, SupplyRoads).Any(road => Supplies.CanFetch(turn, road))),
            (19010100, static turn => Supplies.CanFetch(turn, 1)), (19010200, static turn => Supplies.CanFetch(turn, 2)),
            (19010300, static turn => Supplies.CanFetch(turn, 3)), (19010400, static turn => Supplies.CanFetch(turn, 4)),
            (19010500, static turn => Supplies.CanFetch(turn, 5)),
            (19020000, static turn => LargeGuests.CanVisit(turn) || Breakwater.HasPresent(turn) || Lighthouse.HasRent(turn)
                || Lighthouse.HasGift(turn)),
            (19020100, LargeGuests.CanVisit), (19020200, Breakwater.HasPresent),
            (19020300, static turn => Lighthouse.HasRent(turn) || Lighthouse.HasGift(turn)), (19020400, Lighthouse.HasRent),
            (19020500, Lighthouse.HasGift),
        ]),
    ];

    public override void Wait(Turn turn, Body waiting)
    {
        foreach (var (door, pages) in Doors)
        {
            var isAny = false;
            foreach (var (page, isWaiting) in pages)
            {
                var isLit = isWaiting(turn);
                isAny |= isLit;
                waiting[$"{page}"] = isLit ? 1 : 0;
            }

            waiting[$"{door}"] = isAny ? 1 : 0;
        }
    }
}
