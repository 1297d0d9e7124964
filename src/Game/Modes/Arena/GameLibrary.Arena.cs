namespace Harbour.Game;

// What the arena's panel leaves for the next look.
public partial class GameLibrary
{
    /// <summary>The day's fights in the arena: date, end of the pause, purchases, fights left.</summary>
    public static object[]? ArenaNumber;
}
