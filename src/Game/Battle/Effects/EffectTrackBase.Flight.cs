using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// How missiles find their target, and what runs from one unit to another.
public partial class EffectTrackBase
{
    protected float FlyTo(SceneObject goal) => FlyTo(goal.Position);

    /// <summary>Turns to a place and flies towards it at the row's speed, never past it. Returns how far it still is.</summary>
    protected float FlyTo(Vector3 goal)
    {
        var way = goal - Object.Position;
        var length = way.Length();
        if (length < 1e-4f)
            return 0;
        Object.LookAt(goal);
        var step = MathF.Min(length, mCurSkillNode!.flight_speed * logicDeltaTime);
        Object.Position += way * (step / length);
        return length - step;
    }

    /// <summary>Shows one of the skill's effects, which runs from one unit to another.</summary>
    /// <param name="part">What its name has behind the skill's.</param>
    protected void ShowBeam(CharacterState? from, CharacterState to, float seconds, string part = "")
    {
        var row = mCurSkillNode!;
        var start = from.Alive()?.Object ?? Object;
        if (BattleUtil.AddEffectTo($"{mResourceRoot}skill{row.site}{part}", start, "", row, attackerCs) is not { } beam)
            return;
        beam.SetParent(EffectManager.EffectNip);
        SetLooks(beam, from.Alive(), to.Object);
        beam.Active = true;
        EffectPool.Instance.Despawn(beam, seconds, true);
    }
}
