using PB_StageDatas;

namespace Harbour.Game;

/// <summary>Hears that an action is done. An action that it is given goes back among the idle ones.</summary>
public delegate void TriggerActionCallBack(ITriggerAction? action);

/// <summary>
/// One thing that a trigger can do. It calls <see cref="Finish"/> once when it is done, at once or later; until then the
/// trigger's graph waits.
/// </summary>
public abstract class ITriggerAction : IRecyclableObject
{
    private TriggerActionCallBack? m_cb;
    private TRIGGER_ACTION_SERIAL m_eActionSerial;

    public TRIGGER_ACTION_SERIAL GetActionSerial() => m_eActionSerial;

    public void InitSerial(TRIGGER_ACTION_SERIAL serial) => m_eActionSerial = serial;

    /// <param name="triggerManID">The entity that caused the run, 0 for none.</param>
    public void DoAction(TriggerHandlerCellInfo info, TriggerActionCallBack cb, long triggerManID)
    {
        m_cb = cb;
        _implAction(info, triggerManID);
    }

    public override void OnSpawn()
    {
        base.OnSpawn();
        m_cb = null;
    }

    public override void OnDeSpawn()
    {
        base.OnDeSpawn();
        m_cb = null;
    }

    protected abstract void _implAction(TriggerHandlerCellInfo info, long triggerManID);

    protected void Finish() => m_cb?.Invoke(null);

    /// <summary>The editor id that a parameter names; 0 when it names none.</summary>
    protected static long TargetOf(TriggerHandlerCellInfo info, int param) => ParamOf(info, param)?.handlerTarget?.id ?? 0;

    protected static int IntOf(TriggerHandlerCellInfo info, int param) => ParamOf(info, param)?.handlerIntParam ?? 0;

    protected static float FloatOf(TriggerHandlerCellInfo info, int param) => ParamOf(info, param)?.handlerFloatParam ?? 0;

    protected static string TextOf(TriggerHandlerCellInfo info, int param) => ParamOf(info, param)?.stringParam ?? "";

    private static TriggerHandlerParamInfo? ParamOf(TriggerHandlerCellInfo info, int param) =>
        info.handlerParams.ElementAtOrDefault(param);
}

/// <summary>An action that is done as soon as it has begun.</summary>
public abstract class InstantAction : ITriggerAction
{
    protected sealed override void _implAction(TriggerHandlerCellInfo info, long triggerManID)
    {
        Do(info, triggerManID);
        Finish();
    }

    protected abstract void Do(TriggerHandlerCellInfo info, long triggerManID);
}
