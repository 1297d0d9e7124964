using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Aims a skill while its button is held.</summary>
public abstract partial class SkillJoystick : Component
{
    /// <summary>The player has aimed: turn and scale by what follows.</summary>
    public bool CanUse => false;

    /// <summary>The point aimed at.</summary>
    public Vector3 LookAtTarget { get; protected set; }

    /// <summary>How much of a distance the player has chosen.</summary>
    public float GetDistance(float totalDistance) => totalDistance;
}
