using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>What every stage offers to its script: time, chance, ids and news.</summary>
public abstract class StageBase : Component
{
    /// <summary>True in <paramref name="rate"/> of a hundred cases.</summary>
    public static bool RateHitTest(int rate) => RandomInt() < rate;

    /// <summary>0 to 99.</summary>
    public static int RandomInt() => SMath.Random.Range(0, 100);

    /// <summary>From a up to but without b.</summary>
    public static int RandomInt(int a, int b) => SMath.Random.Range(a, b);

    public static float RandomFloat() => SMath.Random.Range(0f, 100f);

    public static float RandomFloat(float a, float b) => SMath.Random.Range(a, b);

    public static long GenGID() => UUIDGenerator.GenId();

    public static float GetEntityDistance(Entity a, Entity b) => (a.Object.Position - b.Object.Position).Length();

    /// <summary>
    /// Hears what the battle tells about one thing, or with <see cref="InnerEventManager.All"/> about everything.
    /// </summary>
    public static void AddLocalListener(EventTypeID eventId, EventCallbackDelegate callback, long key) =>
        InnerEventManager.Instance.AddListener(eventId, callback, key);

    public static void RemoveLocalListener(EventTypeID eventId, EventCallbackDelegate callback, long key) =>
        InnerEventManager.Instance.RemoveListener(eventId, callback, key);

    public static void TriggerLocal(EventTypeID eventId, EventBase e, long key) =>
        InnerEventManager.Instance.Trigger(eventId, e, key);

    public static IEditorObjectInterface? GetEditorObject(long editorId) =>
        EditorObjectManager.Instance.GetEditerObject(editorId);

    public static int AddTimer(int delta, int nReapeatTimes, bool immortal, TimerCallback cb) =>
        TimmerMgr.Instance.AddTimer(delta, nReapeatTimes, immortal, cb);

    public static void DelTimer(int timmerID) => TimmerMgr.Instance.DelTimer(timmerID);

    public static void PauseTimer(int timmerID, bool pause) => TimmerMgr.Instance.PauseTimer(timmerID, pause);

    /// <summary>Tells the observer of the stage, if there is one.</summary>
    public static void AddMsg(NotifyClientMessage msg) => MessageDispatcher.Instance.AddMessage(msg.Type(), msg);

    public static void SetMsgSenderCallBack(MessageCallbackFunc? cb) => MessageDispatcher.Instance.SetMsgCallBack(cb);

    /// <summary>Begins anew: whatever an earlier run left is gone afterwards.</summary>
    public virtual void Init(long stageId, MapEditConfigData mapData, int stageSeed)
    {
        Dispose();
        SMath.Random.InitState(stageSeed);
    }

    public virtual void Dispose()
    {
        EntityManager.Instance.Dispose();
        InnerEventManager.Instance.Dispose();
        EditorObjectManager.Instance.Dispose();
        TimmerMgr.Instance.Dispose();
        CoolDownObjectMgr.Instance.Dispose();
    }

    /// <summary>One tick of the battle.</summary>
    public virtual void Tick()
    {
        TimmerMgr.Instance.Tick();
        CoolDownObjectMgr.Instance.Tick();
    }

    protected override void OnFixedStep() => Tick();
}
