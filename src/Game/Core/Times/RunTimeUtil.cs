using Harbour.Engine;

namespace Harbour.Game;

/// <summary>When a repeated action is called for the first time: after its interval, or at once.</summary>
public enum RunState { LOOP, IMMEDIATELY }

/// <summary>Repeats actions every so many milliseconds of game time, through all scenes.</summary>
public sealed class RunTimeUtil : Component
{
    private static RunTimeUtil? instance;

    private readonly List<TimeVo> list_Vo = [];
    private bool _repeat;

    public static RunTimeUtil Instance
    {
        get
        {
            if (instance == null)
            {
                instance = new SceneObject("Timers").AddComponent<RunTimeUtil>();
                instance.Object.KeepAcrossScenes();
            }

            return instance;
        }
    }

    private static float Milliseconds => Time.Seconds * 1000;

    /// <summary>A count below 0 repeats until <see cref="OutAction"/>.</summary>
    public void InAction(Action callBack, int millisecond, int count, RunState state)
    {
        _repeat = true;
        var entry = new TimeVo { callBack = callBack, millisecond = millisecond, count = count, recordTimer = Milliseconds };
        list_Vo.Add(entry);
        if (state != RunState.IMMEDIATELY)
            return;
        entry.count--;
        callBack();
    }

    public void OutAction(Action callBack)
    {
        var index = list_Vo.FindIndex(v => v.callBack == callBack);
        if (index >= 0)
            list_Vo.RemoveAt(index);
    }

    protected override void OnCreated() => instance = this;

    protected override void OnFrame()
    {
        if (!_repeat)
            return;
        for (var i = 0; i < list_Vo.Count; i++)
        {
            var entry = list_Vo[i];
            if (Milliseconds - entry.recordTimer < entry.millisecond || entry.count == 0)
                continue;
            entry.count--;
            entry.recordTimer = Milliseconds;
            entry.callBack();
        }

        list_Vo.RemoveAll(static v => v.count == 0);
        _repeat = list_Vo.Count > 0;
    }

    private sealed class TimeVo
    {
        public required Action callBack;
        public int millisecond;

        /// <summary>Calls that are left; below 0 there is no end.</summary>
        public int count;
        public float recordTimer;
    }
}
