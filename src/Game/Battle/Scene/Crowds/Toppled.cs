using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody falls flat as a board, rocks once, lies there for a while and gathers themselves up again, nobody at the same moment as the next (<see cref="Knack"/>). One sees it; what it does to them is said by whoever has pushed.</summary>
internal sealed class Toppled : Component
{
    private const float FallSeconds = 0.3f, LiesFlat = 0.25f;

    /// <summary>As they come down they spring up once more by so much of a turn, for so long; and so long before they get up they try to.</summary>
    private const float Springs = 0.035f, SpringSeconds = 0.22f, Tries = 0.016f, TrySeconds = 0.5f;

    private CharacterState unit = null!;
    private Vector3 way;
    private float since, lies, high;
    private Action? lands;

    /// <param name="lies">Until then they are up again.</param>
    /// <param name="high">What they lie on: the others below them.</param>
    public static void Begin(CharacterState unit, Vector3 way, float lies, Action? lands = null, float high = 0)
    {
        var made = unit.Object.GetOrAddComponent<Toppled>();
        (made.unit, made.way, made.lies, made.lands, made.high, made.since, made.Enabled) = (unit, way, lies * Knack.Of(unit).Rests, lands, high, Time.Seconds, true);
    }

    /// <summary>They have lain there for long enough.</summary>
    public void GetUp() => lies = Math.Min(lies, Time.Seconds - since);

    protected override void OnFrame()
    {
        var gone = Time.Seconds - since;
        var fallen = Math.Clamp(gone / FallSeconds, 0, 1);
        var isUp = unit.isDie || gone > lies;
        unit.Lean(way, isUp ? 0 : LiesFlat * fallen * fallen - Rocks(gone), isUp ? 0 : high * fallen);
        if (fallen == 1 && lands is { } land)
        {
            lands = null;
            Rolling.Dust(Object.Position + way * (ThirdCamera.HeightOf(Object) / 2));
            FightSounds.Tell("bowled", unit);
            land();
        }

        Enabled = !isUp;
    }

    protected override void OnReturnedToPool()
    {
        unit.Lean(way, 0);
        Destroy();
    }

    private float Rocks(float gone) =>
        Springs * MathF.Sin(MathF.PI * Math.Clamp((gone - FallSeconds) / SpringSeconds, 0, 1)) + Tries * MathF.Abs(MathF.Sin(MathF.Tau * Math.Clamp(1 - (lies - gone) / TrySeconds, 0, 1)));
}
