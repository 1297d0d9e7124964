using Harbour.Engine;

namespace Harbour.Game;

// What happens when a strike or spell reaches the unit.
public sealed partial class CharacterState
{
    private float mMagicShields;

    /// <summary>Damage that its shield still takes.</summary>
    public float MagicShields
    {
        get => mMagicShields;
        set => mMagicShields = value;
    }

    /// <summary>Applies one hit.</summary>
    /// <param name="attackerData">The attacker as of the cast: see <see cref="GameLibrary.SetSkillDamageCharaData"/>.</param>
    /// <param name="isNeedSetFix">Nothing lessens the damage, whatever its kind.</param>
    /// <param name="isBindEffect">The hit shows its effect on the unit.</param>
    public void HitBy(SkillNode skillNode, CharacterState attackerCS, CharacterData attackerData, bool isNeedSetFix, bool isBindEffect) =>
        NotYet.Built("CharacterState.HitBy");
}
