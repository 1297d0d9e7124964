using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// How missiles find their target.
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
}
