using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Not now: a button shakes its head where one has pressed it, and what it has to say about that leaps up.</summary>
public sealed class Refusal : Component
{
    private const float Seconds = 0.35f, Wide = 18, Beat = 42, Leaps = 1;

    private SceneObject? says;
    private float left = Seconds;

    internal static void Begin(Component button, SceneObject? says = null)
    {
        FightSounds.Say("too-early");
        var refusal = button.Object.GetOrAddComponent<Refusal>();
        (refusal.says, refusal.left) = (says, Seconds);
    }

    protected override void OnFrame()
    {
        left = Math.Max(0, left - Time.RealDelta);
        Show(left / Seconds);
        if (left <= 0)
            Destroy();
    }

    protected override void OnDestroyed()
    {
        if (Object != null)
            Show(0);
    }

    private void Show(float share)
    {
        Object.LocalAngles = new Vector3(0, 0, Wide * share * MathF.Sin(left * Beat));
        if (says != null)
            says.LocalScale = new Vector3(1 + Leaps * share);
    }
}
