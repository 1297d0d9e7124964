namespace Harbour.Server;

/// <summary>
/// Red points on the doors of pets and runes, and on the pages behind them: there lies ready what would make the heroes stronger.
/// </summary>
internal sealed class Reminders : Feature
{
    /// <summary>Each door, and what may wait on the pages behind it.</summary>
    private static readonly (int Door, (int Page, Func<Turn, bool> IsWaiting)[] Pages)[] Doors =
    [
        (15000000, [(15010000, Pets.CanGrow), (15020000, Pets.HasRoomInTeam), (15030000, Pets.HasFreeEgg)]),
        (16000000, [(16010000, Runes.FitsOne), (16020000, Runes.CanBuyOne), (16030000, RuneTrade.HasFreeCarving)]),
    ];

    public override void Enter(Turn turn)
    {
        turn.Of<News>().Reminders = [];
        Tell(turn, isAll: true);
    }

    public override void After(Call call, int request)
    {
        if (call.Touched<Belongings>() || call.Touched<PetYard>() || call.Touched<RuneBook>())
            Tell(call, isAll: false);
    }

    private static void Tell(Turn turn, bool isAll)
    {
        var told = turn.Of<News>().Reminders;
        foreach (var (door, pages) in Doors)
        {
            var waiting = Array.FindAll(pages, page => page.IsWaiting(turn));
            foreach (var page in pages)
                Light(page.Page, waiting.Contains(page));
            Light(door, waiting.Length > 0);
        }

        void Light(int flag, bool isLit)
        {
            if ((isLit ? told.Add(flag) : told.Remove(flag)) || isAll)
                turn.Tell(Say.RedFlag, new Body { ["label_id"] = flag, ["label_change"] = isLit ? 1 : 0 });
        }
    }
}
