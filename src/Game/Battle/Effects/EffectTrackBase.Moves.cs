using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What carries units along: holds them while it lasts, and sets them down on the ground.
public partial class EffectTrackBase
{
    private MonsterAnimator? held;

    /// <summary>The caster can do nothing else until <see cref="ReleaseCaster"/>.</summary>
    protected void HoldCaster()
    {
        if (held == null && attackerCs.Alive()?.pm is { } motion)
            Count(held = motion, 1);
    }

    protected void ReleaseCaster()
    {
        if (held != null)
            Count(held, -1);
        held = null;
    }

    /// <summary>The caster has fallen, or is stunned.</summary>
    protected bool IsCasterStopped => !attackerCs.IsStanding() || !GameLibrary.CanControlSwitch(attackerCs.pm);

    /// <summary>A unit that was carried stands on the ground again, never within a wall.</summary>
    protected void SetDown(CharacterState? unit)
    {
        const float near = 5;
        if (!unit.IsStanding() || unit.pm is not { } motion)
            return;
        if (Navigation.Nearest(unit.Object.Position, out var ground, near, motion.moveAreaMask))
            unit.Object.Position = ground;
        SetNavMesh(unit, true);
    }

    private static void Count(MonsterAnimator motion, int by)
    {
        motion.canMoveSwitch += by;
        motion.canAttackSwitch += by;
        motion.canSkillSwitch += by;
    }
}
