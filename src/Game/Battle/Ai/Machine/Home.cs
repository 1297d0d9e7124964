using System.Numerics;

namespace Harbour.Game;

/// <summary>Where a unit stood as it came, and the way back.</summary>
internal readonly record struct Home(Vector3 Place, Quaternion Turn)
{
    public static Home Of(CharacterState unit) => new(unit.Object.Position, unit.Object.Rotation);

    /// <summary>A step home; true once the unit stands there as it did.</summary>
    public bool StepBack(CharacterState unit)
    {
        var motion = unit.pm!;
        if (!BattleUtil.ReachPos(unit.Object.Position, Place, motion.nav.StoppingDistance))
        {
            motion.Move(Place, false);
            return false;
        }

        (unit.Object.Position, unit.Object.Rotation) = (Place, Turn);
        unit.moveSpeed = unit.moveInitSpeed;
        unit.Invincible = false;
        motion.Stop(true);
        return true;
    }
}
