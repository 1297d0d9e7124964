using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A click runs the command; the object grows a little while it is pressed.</summary>
public sealed class KestroBtnOnClickBinding : ActionBinding
{
    private static readonly Vector3 Pressed = new(1.1f, 1.1f, 1);

    private void OnClick() => Run();

    private void OnPress(bool down)
    {
        if (!down)
            Object.LocalScale = Vector3.One;
        else if (Input.Touches.Count <= 1)
            Object.LocalScale = Pressed;
    }
}

/// <summary>A click runs the command.</summary>
public sealed class KestroSpriteOnClickBinding : ActionBinding
{
    private void OnClick() => Run();
}

/// <summary>The pointer coming over the object runs the command.</summary>
public sealed class KestroOnMouseOverBindingExt : ActionBinding
{
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (GetComponent<HitArea>() is { } area)
            area.Enabled = false;
    }

    private void OnHover(bool over)
    {
        if (over)
            Run();
    }
}

/// <summary>Holding the object runs the command again and again, faster and faster.</summary>
public sealed class KestroOnLongPressBinding : ActionBinding
{
    /// <summary>Held so long, in milliseconds, before the first run.</summary>
    public float durationMSeconds = 1500;

    /// <summary>The first gap; each next one is shorter by the step, down to the least one.</summary>
    public int frequenceMSeconds = 500;
    public int minFrequeceMSeconds = 50;
    public int frequenceStep = 40;

    private bool isStarted;
    private float _tappedTime;
    private int nowFrequenceMSeconds;
    private float nowDurationMSeconds;

    private void OnLongPress(bool held)
    {
        if (!held || !isStarted)
        {
            (isStarted, _tappedTime) = (held, Time.RealSeconds);
            (nowFrequenceMSeconds, nowDurationMSeconds) = (frequenceMSeconds, durationMSeconds);
        }

        if (!held || !HasCommand || (Time.RealSeconds - _tappedTime) * 1000 <= nowDurationMSeconds)
            return;
        Run();
        nowFrequenceMSeconds = nowFrequenceMSeconds > minFrequeceMSeconds ? nowFrequenceMSeconds - frequenceStep
            : minFrequeceMSeconds;
        nowDurationMSeconds += nowFrequenceMSeconds;
    }
}
