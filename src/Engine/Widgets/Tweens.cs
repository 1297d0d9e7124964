using System.Numerics;

namespace Harbour.Engine;

public enum TweenRepeat { Once, Loop, PingPong }

/// <summary>
/// Moves a value from one end to the other in real time. Enabling plays it; going back and forth starts from the present
/// value.
/// </summary>
public abstract class Tween : Component
{
    private float passed;
    private float waited;
    private bool isBackwards;

    [Content] public float Seconds { get; set; } = 0.2f;

    [Content] public float Delay { get; set; }

    [Content] public Curve Curve { get; set; } = new();

    [Content] public TweenRepeat Repeat { get; set; }

    /// <summary>Follows the game's speed and pauses; else real time.</summary>
    [Content] public bool FollowsGameTime { get; set; }

    /// <summary>Raised once an end is reached, in both directions. A handler may start the way back or remove itself.</summary>
    [NotContent] public Action? Finished;

    /// <summary>0 at the start, 1 at the end.</summary>
    public float Share => Seconds <= 0 ? (isBackwards ? 0 : 1) : Math.Clamp(passed / Seconds, 0, 1);

    public void PlayForward() => Play(backwards: false);

    public void PlayReverse() => Play(backwards: true);

    public void Play(bool backwards)
    {
        isBackwards = backwards;
        if (Seconds <= 0)
            passed = 0;
        Enabled = true;
    }

    /// <summary>Back to the start, ready to play; the value shows it at once.</summary>
    public void ResetToStart()
    {
        (passed, waited) = (isBackwards ? Seconds : 0, 0);
        Show(Curve.At(isBackwards ? 1 : 0));
    }

    /// <summary>Plays from the start, wherever it stood.</summary>
    public void Replay()
    {
        ResetToStart();
        PlayForward();
    }

    /// <summary>Shows the value at a share of the way, without playing.</summary>
    public void Sample(float share) => Show(Curve.At(share));

    protected internal override void OnEnabled() => waited = 0;

    protected internal override void OnStarted() => Step(0);

    protected internal override void OnFrame() => Step(FollowsGameTime ? Time.Delta : Time.RealDelta);

    /// <summary>Shows the value at a point of the way; the curve may lead beyond 0 and 1.</summary>
    protected abstract void Show(float share);

    private void Step(float delta)
    {
        if (waited < Delay)
        {
            waited += delta;
            if (waited < Delay)
                return;
        }

        passed += isBackwards ? -delta : delta;
        var isOver = isBackwards ? passed <= 0 : passed >= Seconds;
        if (isOver && Repeat != TweenRepeat.Once && Seconds > 0)
        {
            isOver = false;
            if (Repeat == TweenRepeat.Loop)
                passed = isBackwards ? passed + Seconds : passed - Seconds;
            else
                (isBackwards, passed) = (!isBackwards, Math.Clamp(passed, 0, Seconds));
        }

        Show(Curve.At(Share));
        if (!isOver)
            return;
        passed = isBackwards ? 0 : Math.Max(0, Seconds);
        Enabled = false;
        Finished?.Invoke();
    }
}

/// <summary>Fades the panel or the widgets of its object.</summary>
public sealed class FadeTween : Tween
{
    [Content] public float From { get; set; }

    [Content] public float To { get; set; } = 1;

    protected override void Show(float share)
    {
        var alpha = From + (To - From) * share;
        if (Object.GetComponent<Panel>() is { } panel)
            panel.Alpha = alpha;
        else if (Object.GetComponent<Widget>() is { } widget)
            widget.Alpha = alpha;
    }
}

/// <summary>Moves its object between two local positions, or two places in the world.</summary>
public sealed class MoveTween : Tween
{
    [Content] public Vector3 From { get; set; }

    [Content] public Vector3 To { get; set; }

    [Content] public bool InWorld { get; set; }

    protected override void Show(float share)
    {
        var place = Vector3.Lerp(From, To, share);
        if (InWorld)
            Object.Position = place;
        else
            Object.LocalPosition = place;
    }
}

/// <summary>Turns its object between two local angles.</summary>
public sealed class TurnTween : Tween
{
    [Content] public Vector3 From { get; set; }

    [Content] public Vector3 To { get; set; }

    protected override void Show(float share) => Object.LocalAngles = Vector3.Lerp(From, To, share);
}

/// <summary>Scales its object.</summary>
public sealed class GrowTween : Tween
{
    [Content] public Vector3 From { get; set; } = Vector3.One;

    [Content] public Vector3 To { get; set; } = Vector3.One;

    /// <summary>A thing of a fight grows, in the time of the game. Nobody sees it before that.</summary>
    public static void Begin(SceneObject thing, Vector3 from, Vector3 to, float seconds)
    {
        var tween = thing.AddComponent<GrowTween>();
        (tween.From, tween.To, tween.Seconds, tween.FollowsGameTime) = (from, to, seconds, true);
        tween.Sample(0);
    }

    protected override void Show(float share) => Object.LocalScale = Vector3.Lerp(From, To, share);
}

/// <summary>Changes the height of the widget on its object.</summary>
public sealed class HeightTween : Tween
{
    [Content] public float From { get; set; }

    [Content] public float To { get; set; }

    protected override void Show(float share)
    {
        if (Object.GetComponent<Widget>() is { } widget)
            widget.Height = From + (To - From) * share;
    }
}
