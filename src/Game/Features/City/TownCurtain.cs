using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// While the story goes on by itself nobody needs the town's buttons, nor the task out on the maps: they don't flash up between two of its steps. They come when the hero stands about for a while, or the player steers or touches something.
/// </summary>
public sealed class TownCurtain : Component
{
    /// <summary>The next step follows sooner.</summary>
    private const float Longest = 4, FadeSeconds = 0.3f;

    private Panel screen;
    private float coveredAt;

    protected override void OnStarted() => screen = GetComponent<Panel>()!;

    protected override void OnFrame()
    {
        if (!CheckSubline.IsClear || TaskAutoTraceManager._instance.Alive() is { IsTaskOperation: true })
            coveredAt = Time.RealSeconds;
        var isAway = StoryWay.IsOn && Input.Touches.Count == 0 && !SublineTaskManager.Instance.isSublineGuide && Time.RealSeconds - coveredAt < Longest;
        screen.Alpha = isAway ? 0 : Math.Min(1, screen.Alpha + Time.RealDelta / FadeSeconds);
    }
}
