/*
 * Flattens a unit and springs it back by scaling its object: Begin stores the normal scale and two
 * times, and OnFrame works out each frame's scale from those alone until the pop ends or the unit
 * dies.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something heavy has come down on somebody: they are flat for a while, and pop up again, each of several at their own moment (<see cref="Knack"/>).</summary>
internal sealed class Squashed : Component
{
    private const float Flat = 0.22f, Wide = 1.35f, PressSeconds = 0.08f, PopSeconds = 0.25f, Springs = 0.3f;

    private CharacterState unit = null!;
    private Vector3 size;
    private float since, until;

    public static void Begin(CharacterState unit, float seconds)
    {
        // One who is already flat isn't squashed anew, or the flattened scale would be stored as
        // the size to return to.
        if (unit.GetComponent<Squashed>() != null)
            return;
        var made = unit.Object.AddComponent<Squashed>();
        (made.unit, made.size, made.since, made.until) = (unit, unit.Object.LocalScale, Time.Seconds, Time.Seconds + seconds * Knack.Of(unit).Rests);
    }

    protected override void OnFrame()
    {
        var up = Math.Clamp((Time.Seconds - until) / PopSeconds, 0, 1);
        if (unit.isDie || up == 1)
        {
            OnReturnedToPool();
            return;
        }

        var down = Math.Min(1, (Time.Seconds - since) / PressSeconds) * (1 - up);
        // The sine carries the pop slightly past full height: at up = 0.75 it is 0.805 + 0.212,
        // about 1.02.
        var high = Maths.Lerp(1, Flat, down) + Springs * MathF.Sin(up * MathF.PI);
        var wide = Maths.Lerp(1, Wide, down);
        Object.LocalScale = size * new Vector3(wide, high, wide);
    }

    protected override void OnReturnedToPool()
    {
        // Back to the stored scale, also when death cuts it short.
        Object.LocalScale = size;
        Destroy();
    }
}
