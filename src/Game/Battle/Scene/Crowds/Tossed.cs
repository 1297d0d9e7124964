using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A thing flies in an arc, turns over on its way, and lands.</summary>
internal sealed class Tossed : Component
{
    private Func<Vector3> to = null!;
    private Action? lands;
    private Vector3 from, turned;
    private float since, seconds, high, turns;

    /// <summary>What is in the air already turns round there.</summary>
    /// <param name="to">Who catches it may walk on.</param>
    /// <param name="turns">How often it turns over.</param>
    public static void Begin(SceneObject thing, Func<Vector3> to, float high, float seconds, float turns = 0, Action? lands = null)
    {
        var made = thing.GetOrAddComponent<Tossed>();
        (made.to, made.high, made.seconds, made.turns, made.lands, made.from, made.turned, made.since) = (to, high, seconds, turns, lands, thing.Position, thing.LocalAngles, Time.Seconds);
    }

    protected override void OnFrame()
    {
        var share = Math.Min(1, (Time.Seconds - since) / seconds);
        Object.Position = Maths.Arc(from, to(), high, share);
        Object.LocalAngles = turned + new Vector3(360 * turns * share, 0, 0);
        if (share < 1)
            return;
        Destroy();
        lands?.Invoke();
    }
}
