namespace Harbour.Game;

/// <summary>
/// What a thing is good for, in a few words where its name would stand among rewards: tokens lead to a hero, and who is new can't know yet what the others do.
/// </summary>
internal static class ThingUse
{
    private const int Sweeps = 23, Stage = 8;
    private const long Gold = 114000100, Diamonds = 114000200, DuelMarks = 114000500, BellTicket = 124002011, GreatBellTicket = 124002012;

    public static string Of(ItemData thing) => TokenGoal.Ahead(thing.Node) is { Length: > 0 } goal ? goal
        : UI_Setting.IsQuiet && UseOf(thing) is { } use ? TI18N.GetLang(use)
        : thing.Node.name ?? "";

    /// <summary>Who is new gets it without a word: what it is for hasn't opened yet.</summary>
    public static bool IsEarly(ItemData thing) => UI_Setting.IsQuiet && (thing.Id is Gold or Diamonds || thing.Id == DuelMarks ? !CityWays.IsOpen(Stage)
        : thing.Node.types == (int)ItemType.SweptVolume && !CityWays.IsOpen(Sweeps));

    private static string? UseOf(ItemData thing) => (ItemType)thing.Node.types switch
    {
        ItemType.ExpProp => "BrothIsFor",
        ItemType.SweptVolume => "SweepIsFor",
        _ => thing.Id == BellTicket ? "TicketIsFor" : thing.Id == GreatBellTicket ? "GreatTicketIsFor" : null,
    };
}
