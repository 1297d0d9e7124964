namespace Harbour.Game;

// Between two fights nobody dawdles.
public partial class SceneBaseManager
{
    /// <summary>With no foe within so many paces heroes run, so many times as fast as they fight.</summary>
    private const float Clear = 6.5f, Haste = 1.7f, HastySteps = 1.35f;

    /// <summary>Whoever carries them, or makes them tiptoe, has them go that fast.</summary>
    private protected virtual float? HeroesPace => GuestsTurn?.HeroesPace;

    /// <summary>They run as long as nobody is near the one whom they follow.</summary>
    protected void KeepPace(IEnumerable<CharacterState> heroes, CharacterState leader)
    {
        var isClear = !isDungeonsEnd && !enemy.Exists(foe => BattleUtil.IsTargeted(leader, foe, Clear));
        var asked = CharacterManager.IsSteered ? HeroesPace : null;
        foreach (var hero in heroes)
            (hero.Haste, hero.animSpeed) = asked is { } pace ? (pace, pace) : isClear ? (Haste, HastySteps) : (1, 1);
    }

    /// <summary>On a court each goes their own way.</summary>
    protected void KeepPace(IEnumerable<CharacterState> heroes)
    {
        foreach (var hero in heroes)
        {
            if (!hero.isDie)
                KeepPace([hero], hero);
        }
    }
}
