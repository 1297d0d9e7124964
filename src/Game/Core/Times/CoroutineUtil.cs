using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Runs what waits across frames on the game's own object, so that hidden panels and changes of scene don't end it.
/// </summary>
public sealed class CoroutineUtil : Component
{
    private static CoroutineUtil? instance;

    public static CoroutineUtil Instance
    {
        get
        {
            if (instance == null)
                instance = Host().GetOrAddComponent<CoroutineUtil>();
            return instance;
        }
    }

    /// <summary>Calls back after a while: 0 is the next frame, less than 0 now.</summary>
    public Routine? WaitTime(float time, bool ignoreTimeScale, Action? callBack) =>
        StartRoutine(Later(time, ignoreTimeScale, callBack));

    public Routine? WaitTime(float time, bool ignoreTimeScale, Action<object[]?>? callBack, object[]? objects) =>
        WaitTime(time, ignoreTimeScale, () => callBack?.Invoke(objects));

    /// <summary>
    /// Goes from one value to the other, up or down, in steps of <paramref name="perTime"/> that take as many seconds; each is
    /// told, but not the first value.
    /// </summary>
    public Routine? WaitPerSecond(float startTime, float endTime, float perTime, bool ignoreTimeScale, Action<float>? callBack) =>
        StartRoutine(Steps(startTime, endTime, perTime, ignoreTimeScale, callBack));

    /// <summary>Calls back after whole fixed steps.</summary>
    public Routine? WaitFixedUpdate(float time, Action<object[]?>? callBack, object[]? objects) =>
        StartRoutine(LaterInFixedSteps(time, callBack, objects));

    public void Stop(Routine? routine) => StopRoutine(routine);

    /// <summary>Moves something beside the notch of the screen.</summary>
    public void StartBeginSetScreen(SceneObject transform, LeftOrRight side) => WaitTime(0.025f, false, () =>
    {
        if (transform != null)
            transform.LocalPosition += new Vector3(side == LeftOrRight.Left ? Global.liuHaiWith : -Global.liuHaiWith, 0, 0);
    });

    protected override void OnCreated() => instance = this;

    /// <summary>The game's object; without a game an object that lasts as long.</summary>
    private static SceneObject Host()
    {
        if (Game.Instance is { } game)
            return game.Object;
        var host = new SceneObject(nameof(CoroutineUtil));
        host.KeepAcrossScenes();
        return host;
    }

    private static Wait Pause(float seconds, bool inRealTime) => inRealTime ? Wait.RealSeconds(seconds) : Wait.Seconds(seconds);

    private static IEnumerator Later(float time, bool inRealTime, Action? callBack)
    {
        if (time >= 0)
            yield return Pause(time, inRealTime);
        callBack?.Invoke();
    }

    private static IEnumerator Steps(float value, float end, float step, bool inRealTime, Action<float>? callBack)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(step);
        var direction = Math.Sign(end - value);
        while (direction != 0 && Math.Sign(end - value) == direction)
        {
            yield return Pause(step, inRealTime);
            value += direction * step;
            callBack?.Invoke(value);
        }
    }

    private static IEnumerator LaterInFixedSteps(float time, Action<object[]?>? callBack, object[]? objects)
    {
        var passed = 0f;
        while (time >= 0 && (passed == 0 || passed < time))
        {
            yield return Wait.FixedStep;
            passed += Time.FixedDelta;
        }

        callBack?.Invoke(objects);
    }
}
