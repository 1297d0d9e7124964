using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The look of a strike, gone at once when its caster falls or loses control. It hits nobody: that is
/// <see cref="EffectEmission.HitAction"/>.
/// </summary>
public sealed class EffectMelee : EffectTrackBase
{
    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        WaitFixedUpdate(destoryTime, End);
    }

    public override void LogicUpdate()
    {
        if (attackerCs != null && (attackerCs.isDie || !GameLibrary.CanControlSwitch(attackerCs.pm)))
            End();
    }
}
