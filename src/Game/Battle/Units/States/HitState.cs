/*
 * Blocks attack, skill and movement while a flinch plays, by raising three counters on enter and
 * lowering them on exit.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Accompanies a unit's flinch: it can do nothing else meanwhile.</summary>
public sealed class HitState : StateBehaviour
{
    public override void OnEnter(Animator animator, StateInfo state, int layer) => Hold(animator, 1);

    public override void OnExit(Animator animator, StateInfo state, int layer) => Hold(animator, -1);

    private static void Hold(Animator animator, int by)
    {
        if (animator.GetComponent<PlayerMotion>() is not { } motion)
            return;
        // Added to, not set, because other states such as PlayerAttackState raise the same
        // counters and their holds may overlap.
        motion.canAttackSwitch += by;
        motion.canSkillSwitch += by;
        motion.canMoveSwitch += by;
        if (by > 0)
            motion.AddHitCount();
        else
            motion.SubHitCount();
    }
}
