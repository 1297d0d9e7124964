using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Drawn towards a spell, turning. The spell begins it anew for as long as it reaches the unit; the unit stays free.</summary>
public sealed class HitTractionAction : BaseAction
{
    private const float Turn = 10;

    private float mMoveDuration = -1;
    private SceneObject? mEffect;

    /// <summary>Who draws.</summary>
    public CharacterState? attackerCs { get; private set; }

    /// <param name="mCurDeltaTime">Seconds for which the spell has been under way.</param>
    public void Init(CharacterState cs, SkillNode mCurSkillNode, float mCurDeltaTime, CharacterState? attacker, SceneObject effect)
    {
        (target, attackerCs, mEffect, mDeltaTime, speed) = (cs, attacker, effect, 0, mCurSkillNode.flight_speed);
        mMoveDuration = speed > 0 ? mCurSkillNode.max_fly / speed - mCurDeltaTime : 0;
    }

    public override void LogicUpdate()
    {
        base.LogicUpdate();
        if (mDeltaTime > mMoveDuration || target == null || mEffect == null)
            return;
        Object.Rotate(new Vector3(0, Turn, 0));
        Object.Position += (mEffect.Position - Object.Position) * Math.Min(1, logicDeltaTime * speed);
    }
}

/// <summary>Keeps an effect upright in the world while its unit turns.</summary>
public sealed class HitBuffGoWorldRotAction : BaseAction
{
    public override void LogicUpdate()
    {
        base.LogicUpdate();
        Object.Rotation = Quaternion.Identity;
    }
}
