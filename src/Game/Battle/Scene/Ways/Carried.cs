/*
 * Moves a unit by a given offset, a slice per frame, until the time is up or the unit no longer
 * stands; Begin reuses the unit's component, so a new throw replaces a running one.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody is carried over the ground for a moment, in a low arc.</summary>
internal sealed class Carried : Component
{
    private CharacterState unit = null!;
    private Vector3 way;
    private float seconds, left;

    public static void Begin(CharacterState unit, Vector3 way, float seconds, float high)
    {
        var made = unit.Object.GetOrAddComponent<Carried>();
        (made.unit, made.way, made.seconds, made.left, made.Enabled) = (unit, way, seconds, seconds, true);
        foreach (var skin in unit.GetSkins())
            skin.Alive()?.Shake(way * 0.02f, 0.001f, high); // only the picture leaves the ground
    }

    protected override void OnFrame()
    {
        if (!unit.IsStanding() || left <= 0)
        {
            Enabled = false;
            return;
        }

        // Capped so that the slices add up to the whole way: 0.3 seconds at 0.2 per frame gives
        // 2/3, then 1/3.
        var step = Math.Min(left, Time.Delta);
        left -= step;
        unit.pm?.FastMove(way * (step / seconds), false);
    }

    protected override void OnReturnedToPool() => Destroy();
}
