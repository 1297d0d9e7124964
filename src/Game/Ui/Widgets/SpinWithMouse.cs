using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Turns something about its upright axis while the player drags over this object.</summary>
public sealed class SpinWithMouse : Component
{
    private const float DegreesPerUnit = -0.5f;

    /// <summary>What turns; without it this object itself.</summary>
    public SceneObject? target;

    /// <summary>Turns along.</summary>
    public SceneObject? sencondTarget;

    public float speed = 1;

    private void OnDrag(Vector2 delta)
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, DegreesPerUnit * delta.X * speed * Maths.Radians);
        var first = target.Alive() ?? Object;
        first.LocalRotation = turn * first.LocalRotation;
        if (sencondTarget != null)
            sencondTarget.LocalRotation = turn * sencondTarget.LocalRotation;
    }
}
