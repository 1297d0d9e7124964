using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something heavy has come down on somebody: they are flat for a while, and pop up again.</summary>
internal sealed class Squashed : Component
{
    private const float Flat = 0.22f, Wide = 1.35f, PopSeconds = 0.25f, Springs = 0.3f;

    private CharacterState unit = null!;
    private Vector3 size;
    private float until;

    public static void Begin(CharacterState unit, float seconds)
    {
        if (unit.GetComponent<Squashed>() != null)
            return;
        var made = unit.Object.AddComponent<Squashed>();
        (made.unit, made.size, made.until) = (unit, unit.Object.LocalScale, Time.Seconds + seconds);
    }

    protected override void OnFrame()
    {
        var up = Math.Clamp((Time.Seconds - until) / PopSeconds, 0, 1);
        if (unit.isDie || up == 1)
        {
            OnReturnedToPool();
            return;
        }

        var high = Maths.Lerp(Flat, 1, up) + Springs * MathF.Sin(up * MathF.PI);
        var wide = Maths.Lerp(Wide, 1, up);
        Object.LocalScale = size * new Vector3(wide, high, wide);
    }

    protected override void OnReturnedToPool()
    {
        Object.LocalScale = size;
        Destroy();
    }
}
