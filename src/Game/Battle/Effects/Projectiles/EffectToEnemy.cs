using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows itself at the target, or a little ahead of its caster. It hurts nobody.</summary>
public sealed class EffectToEnemy : EffectTrackBase
{
    public float castDistance = 1.2f;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (attackerCs == null)
            return;
        WaitFixedUpdate(destoryTime, End);
        var caster = attackerCs.Object.Position;
        if (hit == null)
            Object.Position = caster + Object.Forward * castDistance;
        else
            (Object.Position, Object.Rotation) = (hit.Position with { Y = caster.Y }, hit.Rotation);
    }
}
