using BattleCore;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Hears that an entity trigger fired. The kind is always 0; the entity and the number are what its event is about.
/// </summary>
public delegate void EntityTriggerCallBack(EventTypeID t, long enId, int b);

/// <summary>
/// Waits for one kind of event about one unit, and tells when it fits a row of the trigger table. Taken from
/// <see cref="EntityTriggerPool"/> and given back to it.
/// </summary>
public abstract class IEntityTrigger(EventTypeID eventType) : IRecyclableObject, ITrigger
{
    private EntityTriggerCallBack? m_cb;
    private bool m_bEnabled = true;

    protected long m_nOwner { get; private set; }

    /// <summary>None while the trigger is idle.</summary>
    protected TriggerData? m_pData { get; private set; }

    public EventTypeID Type() => eventType;

    public long UUID() => 0;

    public void SetEnable() => m_bEnabled = true;

    public void SetDisable() => m_bEnabled = false;

    public bool GetEnabled() => m_bEnabled;

    /// <summary>Begins to listen for a unit. Without such a row it stays idle.</summary>
    public void Reset(Entity en, int serial, EntityTriggerCallBack cb)
    {
        Dispose();
        (m_nOwner, m_cb, m_bEnabled) = (en.GetID(), cb, true);
        m_pData = DatasManager.Instance.GetData<TriggerData>(serial);
        if (m_pData is not null)
            InnerEventManager.Instance.AddListener((EventTypeID)m_pData.EventType, _OnEventTriggered, m_nOwner);
    }

    public void Dispose()
    {
        if (m_pData is not null)
            InnerEventManager.Instance.RemoveListener((EventTypeID)m_pData.EventType, _OnEventTriggered, m_nOwner);
        m_pData = null;
    }

    public override void OnDeSpawn()
    {
        base.OnDeSpawn();
        Dispose();
    }

    /// <summary>What to report of a fitting event, or null.</summary>
    protected abstract (long Entity, int Value)? Match(EventBase e, TriggerData row);

    protected static bool Fits(List<int> wanted, int value) => wanted.Count == 0 || wanted.Contains(value);

    protected static bool _CheckEntityCondition(long en, int conditionId) =>
        conditionId == 0 || ConditionsTester.ConditionTest(EntityManager.Instance.GetCharacter(en), conditionId);

    private void _OnEventTriggered(EventBase e)
    {
        if (m_bEnabled && m_pData is { } row && Match(e, row) is var (entity, value))
            m_cb?.Invoke(0, entity, value);
    }
}

/// <summary>The idle entity triggers of each kind.</summary>
public sealed class EntityTriggerPool
{
    private const int Idle = 5;

    private static EntityTriggerPool? ins;

    private readonly Dictionary<EventTypeID, IRecyclableObjectPool<IEntityTrigger>> m_trigger_pool = [];

    private EntityTriggerPool()
    {
        Add<ET_CastSkill>();
        Add<ET_CastEffect>();
        Add<ET_SkillEffectRetroaction>();
        Add<ET_GetEffect>();
        Add<ET_Die>();
        Add<ET_PreDie>();
        Add<ET_GetHurt>();
        Add<ET_BattleStart>();
        Add<ET_EnterBattleState>();
        Add<ET_ExitBattleState>();
        Add<ET_Born>();
    }

    public static EntityTriggerPool GetInstance() => ins ??= new EntityTriggerPool();

    /// <summary>Null for events that no entity trigger knows.</summary>
    public IEntityTrigger? GetObject(EventTypeID type) => m_trigger_pool.GetValueOrDefault(type)?.GetObject();

    public void RecyceObject(IEntityTrigger obj) => m_trigger_pool.GetValueOrDefault(obj.Type())?.RecyleObject(obj);

    private void Add<T>() where T : IEntityTrigger, new() =>
        m_trigger_pool.Add(new T().Type(), new IRecyclableObjectPool<IEntityTrigger>(Idle, static () => new T()));
}
