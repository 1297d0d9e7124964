using Harbour.Game;

namespace BattleCore;

/// <summary>Knows the class of every action that stage files can name, and hands out actions ready to run.</summary>
public sealed partial class TriggerActionFactory
{
    public const int MAX_CACHE_ACTION_NUM = 2;

    private static TriggerActionFactory? m_pInstance;

    private readonly Dictionary<TRIGGER_ACTION_SERIAL, IRecyclableObjectPool<ITriggerAction>> m_tcPool = [];

    private TriggerActionFactory() => Init();

    public static TriggerActionFactory Get() => m_pInstance ??= new TriggerActionFactory();

    /// <summary>Null for numbers without an action: their nodes pass straight on.</summary>
    public ITriggerAction? GetAction(int id) =>
        m_tcPool.TryGetValue((TRIGGER_ACTION_SERIAL)id, out var pool) ? pool.GetObject() : null;

    private void Init()
    {
        AddFlow();
        AddStageControl();
        AddValues();
        AddAreas();
        AddMonsters();
        AddUnitControl();
        AddPresentation();
    }

    // Each family of actions names its own beside their classes.
    partial void AddAreas();

    partial void AddMonsters();

    partial void AddUnitControl();

    partial void AddPresentation();

    private void Add<T>(TRIGGER_ACTION_SERIAL serial) where T : ITriggerAction, new() =>
        m_tcPool.Add(serial, new IRecyclableObjectPool<ITriggerAction>(MAX_CACHE_ACTION_NUM, () =>
        {
            var made = new T();
            made.InitSerial(serial);
            return made;
        }));
}
