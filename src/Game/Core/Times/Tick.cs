using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Calls what other parts of the game want called: with every frame, or after a while, in real or game time. The scene flow
/// moves it on once a frame, through all scenes.
/// </summary>
public static partial class Tick
{
    /// <summary>Real time is meant where "real" is said; else game time.</summary>
    public static bool useRealtimeSinceStartup = true;

    private static float _reciprocalTimeScale = 1;
    private static float _realtimeSinceStartup;
    private static float _realDeltaTime;
    private static long _tickDoFlag;
    private static TickItemList<TickCallBackItem> _cbdList = new();
    private static TickItemList<TickActionItem> _updateList = new();

    /// <summary>The game's speed. It can't be set to 0: who wants the game to stand still asks for a pause.</summary>
    public static float timeScale
    {
        get => Time.Scale;
        set
        {
            if (value == 0)
            {
                Log.Error("不能设置为0");
                return;
            }

            Time.Factor = value;
            _reciprocalTimeScale = 1 / value;
        }
    }

    public static float reciprocalTimeScale => _reciprocalTimeScale;

    public static float realTime => useRealtimeSinceStartup ? Time.RealSeconds : Time.Seconds;

    public static float realDeltaTime => useRealtimeSinceStartup ? _realDeltaTime : Time.Delta;

    public static float DeltaTimeSinceStartUp => _realDeltaTime;

    public static float fixDeltaTime => Time.FixedDelta;

    /// <summary>Has an action called with every frame; adding it again changes nothing.</summary>
    public static void AddUpdate(Action fun) => _updateList.Add(fun);

    public static void RemoveUpdate(Action fun) => _updateList.Remove(fun);

    /// <summary>
    /// Has an action called every <paramref name="interval"/> seconds, <paramref name="repeat"/> times or, for 0, without end.
    /// </summary>
    public static int AddCallback(Action fun, float interval, uint repeat, bool ignoreTimeScale = true)
    {
        var data = new CallBackData(fun)
        {
            interval = interval,
            repeat = repeat,
            ignoreTimeScale = ignoreTimeScale,
            lastTime = ignoreTimeScale ? Time.RealSeconds : Time.Seconds,
        };
        _cbdList.Take().Data = data;
        return data.id;
    }

    /// <summary>Has an action called once.</summary>
    public static int AddDelayCallback(float interval, Action fun, bool ignoreTimeScale = true) =>
        AddCallback(fun, interval, 1, ignoreTimeScale);

    public static int AddDelayCallback(Action fun, float interval, bool ignoreTimeScale = true) =>
        AddCallback(fun, interval, 1, ignoreTimeScale);

    /// <summary>Ends the latest of the calls to an action.</summary>
    public static void RemoveCallback(Action fun) => _cbdList.RecycleLast(i => i.Data?.fun == fun);

    public static void RemoveCallback(int id) => _cbdList.RecycleLast(i => i.Data?.id == id);

    public static void Update()
    {
        var now = Time.RealSeconds;
        _realDeltaTime = now - _realtimeSinceStartup;
        _realtimeSinceStartup = now;
        _tickDoFlag++;
        _updateList.Run();
        _cbdList.Run();
    }
}
