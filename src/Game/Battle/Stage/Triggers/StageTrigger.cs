using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>What actions can switch on and off by its editor id.</summary>
public interface ITrigger
{
    /// <summary>The run-time id.</summary>
    long UUID();

    void SetEnable();

    void SetDisable();

    bool GetEnabled();

    void Dispose();
}

/// <summary>What triggers and values of a stage have in common.</summary>
public abstract class StageTrigger(bool enabled, EDITOR_OBJECT_TYPE type, long editorId, long gid)
    : IEditorObject(editorId, type), ITrigger
{
    private bool m_bEnabled = enabled;

    public long UUID() => gid;

    public bool GetEnabled() => m_bEnabled;

    public virtual void SetEnable() => m_bEnabled = true;

    public virtual void SetDisable() => m_bEnabled = false;

    public virtual string Name() => "";
}

/// <summary>Waits for one kind of event and then, while enabled, runs its graph for the unit that the event names.</summary>
public sealed class StageEventTrigger : StageTrigger
{
    private readonly ITriggerNode m_pRootNode;
    private readonly EventTypeID eventId;
    private readonly long[] keys;

    /// <summary>Without targets it listens to the stage as a whole.</summary>
    public StageEventTrigger(TriggerInfo info, long gid, ITriggerNode root)
        : base(info.defaultEnabled, EDITOR_OBJECT_TYPE.EOT_Trigger, info.id, gid)
    {
        m_pRootNode = root;
        eventId = (EventTypeID)(info.nodes!.root!.eventInfo?.eventID ?? 0);
        var targets = info.nodes.root.targets;
        keys = targets.Count > 0 ? [.. targets.Select(static t => (long)t.id)] : [StageManager.Instance.CurStage!.GetStageID()];
        foreach (var key in keys)
            InnerEventManager.Instance.AddListener(eventId, _OnEventTriggered, key);
    }

    /// <summary>Runs the graph for nobody, enabled or not.</summary>
    public void ForceCall() => m_pRootNode.DoNode(0, null);

    public override void Dispose()
    {
        base.Dispose();
        foreach (var key in keys)
            InnerEventManager.Instance.RemoveListener(eventId, _OnEventTriggered, key);
    }

    private void _OnEventTriggered(EventBase e)
    {
        if (GetEnabled() && e is EditorEventBase news)
            m_pRootNode.DoNode(news.UUID, null);
    }
}

/// <summary>
/// Tells, again and again or some times, that its time is up. Each <see cref="SetEnable"/> starts one more timer; only
/// <see cref="Close"/> ends them.
/// </summary>
public sealed class StageTimerTrigger(TimmerInfo info, long gid) : StageTrigger(true, EDITOR_OBJECT_TYPE.EOT_Timmer, info.id, gid)
{
    private readonly List<int> m_timer_ids = [];

    public override string Name() => info.name ?? "";

    public override void SetEnable()
    {
        base.SetEnable();
        var isForEver = info.repeatType == (int)TIMMER_REPEAT_TYPE.TRT_Forever;
        m_timer_ids.Add(StageBase.AddTimer(GameTime.RealTimeToTick(info.time), info.repeatTimes, isForEver, OnTimerTriggered));
    }

    public void PauseTrigger(bool pause)
    {
        foreach (var timer in m_timer_ids)
            StageBase.PauseTimer(timer, pause);
    }

    public void Close()
    {
        m_timer_ids.ForEach(StageBase.DelTimer);
        m_timer_ids.Clear();
    }

    public override void Dispose()
    {
        base.Dispose();
        Close();
    }

    private void OnTimerTriggered(int timerId, int count) => EditorEvent_TimmerTriggered.GetPtr().Set(EditorID).Raise(EditorID);
}
