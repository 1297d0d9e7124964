namespace Harbour.Game;

// What records of battles keep of the unit.
public sealed partial class CharacterState
{
    public static void SetReplayDamage(CharacterState attacker, int dmg)
    {
        if (attacker.ReplayArenaPlayer is { } row)
            row.damage = dmg;
    }
}
