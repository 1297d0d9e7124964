namespace Harbour.Game;

/// <summary>Somebody of an arena's line-up, with what they did.</summary>
public sealed partial class ArenaPlayer
{
    public int damage;
}
