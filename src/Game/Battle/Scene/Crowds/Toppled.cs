using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody falls flat as a board, lies there for a while and gets up again. One sees it; what it does to them is said by whoever has pushed.</summary>
internal sealed class Toppled : Component
{
    private const float FallSeconds = 0.3f;

    private CharacterState unit = null!;
    private Vector3 way;
    private float since, lies, high;
    private Action? lands;

    /// <param name="high">What they lie on: the others below them.</param>
    public static void Begin(CharacterState unit, Vector3 way, float lies, Action? lands = null, float high = 0)
    {
        var made = unit.Object.GetOrAddComponent<Toppled>();
        (made.unit, made.way, made.lies, made.lands, made.high, made.since, made.Enabled) = (unit, way, lies, lands, high, Time.Seconds, true);
    }

    protected override void OnFrame()
    {
        var gone = Time.Seconds - since;
        var fallen = Math.Clamp(gone / FallSeconds, 0, 1);
        var up = Math.Clamp((gone - lies) / FallSeconds, 0, 1);
        var isOver = unit.isDie || up == 1;
        unit.Lean(way, isOver ? 0 : fallen * fallen * (1 - up) / 4, high * fallen * (1 - up));
        if (fallen == 1 && lands is { } land)
        {
            lands = null;
            Rolling.Dust(Object.Position + way * (ThirdCamera.HeightOf(Object) / 2));
            FightSounds.Tell("bowled", unit);
            land();
        }

        Enabled = !isOver;
    }

    protected override void OnReturnedToPool()
    {
        unit.Lean(way, 0);
        Destroy();
    }
}
