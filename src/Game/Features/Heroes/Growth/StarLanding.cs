/*
 * Animates a star's size and opacity from the time passed. Play resets that time, enables the
 * component and draws the first state at once; OnFrame then advances it and disables the component
 * after Seconds.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A star that was won falls into its place, and bounces once.</summary>
public sealed class StarLanding : Component
{
    public const float Seconds = 0.8f;

    private const float FirstSize = 4;
    private const float FallSeconds = 0.35f;

    private float passed;

    public static void Play(SceneObject star)
    {
        var landing = star.GetOrAddComponent<StarLanding>();
        (landing.passed, landing.Enabled) = (0, true);
        landing.Show();
    }

    protected override void OnFrame()
    {
        passed += Time.RealDelta;
        Show();
        Enabled = passed < Seconds;
    }

    private void Show()
    {
        var fallen = Math.Min(1, passed / FallSeconds);
        var bounce = Math.Clamp((passed - FallSeconds) / (Seconds - FallSeconds), 0, 1);
        // Starts at 4, is 3.25 halfway through the fall and 1 on landing. The bounce then adds
        // 0.15 at its middle and fades out to 1.
        var size = FirstSize + (1 - FirstSize) * fallen * fallen + 0.3f * MathF.Sin(bounce * MathF.PI) * (1 - bounce);
        Object.LocalScale = new Vector3(size, size, 1);
        if (GetComponent<Widget>() is { } widget)
            widget.Alpha = fallen;
    }
}
