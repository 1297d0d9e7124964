/*
 * Starts a zone on its caster and, each logic tick, brings it nearer to its hit target.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A zone that slides onto its target.</summary>
public sealed class EffectAOEMoveCenter : EffectAOECenter
{
    private const float Arrives = 0.4f;

    private float speed;

    public override void SetPosition() => Object.Position = attackerCs!.Object.Position;

    public override void LogicUpdate()
    {
        // Fixed once from the first gap, so 8 units give 8 / 0.4 = 20 per second.
        if (speed == 0 && mHitTargetCs != null)
            speed = System.Numerics.Vector3.Distance(Object.Position, mHitTargetCs.Object.Position) / Arrives;
        base.LogicUpdate();
        if (!IsOver && mHitTargetCs != null)
            Object.Position = Maths.MoveTowards(Object.Position, mHitTargetCs.Object.Position, speed * logicDeltaTime);
    }
}
