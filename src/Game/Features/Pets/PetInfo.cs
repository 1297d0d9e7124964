namespace Harbour.Game;

/// <summary>One of the player's pets.</summary>
public sealed partial class PetInfo
{
    public int hp, attack, magic, armor, magicResist;
}
