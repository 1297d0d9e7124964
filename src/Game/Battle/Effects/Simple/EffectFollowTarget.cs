/*
 * Puts itself on its unit's hit point at each step, or on the unit itself without one, until the
 * time given to init is over or the unit is gone.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Sticks to a unit's chest for a while.</summary>
public sealed class EffectFollowTarget : EffectBase
{
    private CharacterState? mFollowTarget;

    public void init(CharacterState target, float destoryTime)
    {
        mFollowTarget = target;
        WaitFixedUpdate(destoryTime, End);
    }

    public override void LogicUpdate()
    {
        if (mFollowTarget == null)
            End();
        else
            Object.Position = (mFollowTarget.mHitPoint.Alive() ?? mFollowTarget.Object).Position;
    }
}
