using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A volley that its caster sends off while walking. It ends with him.</summary>
public sealed class EffectMoveShoot : EffectAOECenter
{
    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (!IsOver)
            Volley.Begin(this, $"{mResourceRoot}skill{skillNode.site}", Hit);
    }

    public override void LogicUpdate()
    {
        base.LogicUpdate();
        if (!IsOver && (!attackerCs.IsStanding()))
            End();
    }

    protected override void Play() { }
}
