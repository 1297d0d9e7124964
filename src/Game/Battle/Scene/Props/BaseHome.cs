/*
 * Treats heroes for as long as they stay within its trigger: each physics step adds to a timer per
 * hero, and a full beat heals those of its own group or hurts the others. Leaving drops both timer
 * and glow.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A side's home: heals its own heroes, and hurts those of the other side.</summary>
public sealed class BaseHome : Component, ITriggerListener
{
    /// <summary>A fifth of its health, once a second.</summary>
    private const float Share = 0.2f, Beat = 1;
    private const string Effects = "Effect/Prefabs/Buff/", Shown = "cureEffect";
    private const float Fades = 0.5f;

    public int groupIndex;

    /// <summary>Seconds since each hero inside was last treated.</summary>
    private readonly Dictionary<CharacterState, float> inside = [];

    void ITriggerListener.OnTriggerStay(Collider other)
    {
        if (other.GetComponent<CharacterState>() is not { isDie: false } unit || !BattleUtil.IsHeroTarget(unit))
            return;
        var isOwn = unit.groupIndex == groupIndex;
        if (isOwn && unit.currentHp >= unit.maxHp)
        {
            // Full health ends the glow at once and leaves the timer as it stands.
            EndEffect(unit);
            return;
        }

        // Who isn't listed yet starts with a full beat, so the first step inside already treats
        // them; after that the count restarts from 0.
        var time = inside.GetValueOrDefault(unit, Beat) + Time.FixedDelta;
        inside[unit] = time >= Beat ? 0 : time;
        if (time < Beat)
            return;
        if (isOwn && unit.Object.Find(Shown) == null && Resource.CreatPrefabs("cure", unit.Object, default, Effects) is { } effect)
            effect.Name = Shown;
        // Rounded up, so 101 health gives 21; Hp takes a negative amount as healing.
        var amount = (int)MathF.Ceiling(Share * unit.maxHp);
        unit.Hp(isOwn ? -amount : amount, isOwn ? HUDType.Cure : HUDType.DamageEnemy, unit.state == Modestatus.Player, null, false);
    }

    void ITriggerListener.OnTriggerExit(Collider other)
    {
        if (other.GetComponent<CharacterState>() is not { } unit)
            return;
        inside.Remove(unit);
        EndEffect(unit);
    }

    protected override void OnStarted()
    {
        if (GetComponent<Collider>() is { } body)
            body.IsTrigger = true;
    }

    private static void EndEffect(CharacterState unit) => unit.Object.Find(Shown)?.Destroy(Fades);
}
