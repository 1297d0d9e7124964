using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody stood where something went off: they are black from head to foot, and smoke, until it has worn off.</summary>
internal sealed class Soot : Component
{
    private const float Thick = 0.72f, Fades = 1, SmokeEvery = 0.9f, SmokeSeconds = 2;
    private const string Smoke = "Effect/Prefabs/Item/smoulder";

    private static readonly Vector3 Black = new(0.02f, 0.02f, 0.03f);

    private CharacterState unit = null!;
    private float until, nextSmoke;

    public static void On(CharacterState unit, float seconds)
    {
        var made = unit.Object.GetOrAddComponent<Soot>();
        (made.unit, made.until, made.Enabled) = (unit, Time.Seconds + seconds, true);
    }

    protected override void OnFrame()
    {
        unit.Dye(Black, Thick * Math.Clamp((until - Time.Seconds) / Fades, 0, 1));
        if (Time.Seconds > nextSmoke)
        {
            nextSmoke = Time.Seconds + SmokeEvery;
            EffectPool.Instance.Show(Smoke, Object.Position, SmokeSeconds);
        }

        Enabled = Time.Seconds < until;
    }

    protected override void OnReturnedToPool() => Destroy();
}
