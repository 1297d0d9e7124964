using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A volley: several things fly at once, each its own way.</summary>
public sealed class FlyPropUnit : EffectTrackBase
{
    /// <summary>Ends it. One hero's second cast cancels that, and ends it herself.</summary>
    public CDTimer.CD? cd { get; private set; }

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver)
            return;
        cd = WaitFixedUpdate(destoryTime, End);
        Volley.Begin(this, $"{mResourceRoot}skill{skillNode.site}", Hit);
    }

    /// <summary>What its caster has to keep up ends with him.</summary>
    public override void LogicUpdate()
    {
        if (mCurSkillNode!.effect_time != 0 && IsCasterStopped)
            End();
    }
}
