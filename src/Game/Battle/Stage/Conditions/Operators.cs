using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Compares one thing of the stage with the parameter of a condition. Whatever it can't read or find is false.</summary>
public abstract class IOperator : IRecyclableObject
{
    protected OperatorType m_operator { get; private set; }

    private OperatorTargetType m_eType;

    public OperatorTargetType Type() => m_eType;

    public void Init(OperatorTargetType type, OperatorType opt) => (m_eType, m_operator) = (type, opt);

    public abstract bool Calculate(long targetId, TriggerTargetType targetType, object param);

    /// <summary>The unit: by its run-time id when it is the one that caused the run, else by its editor id.</summary>
    protected static Character? _getTargetCharacter(long targetId, TriggerTargetType targetType) =>
        targetType == TriggerTargetType.TTT_RuntimeEntity
            ? EntityManager.Instance.GetCharacter(targetId).Alive()
            : EditorObjectManager.Instance.GetEditerObject(targetId) as Character;

    /// <summary>For conditions that only know "is" and "is not".</summary>
    protected bool IsOrNot(bool value) => m_operator switch
    {
        OperatorType.Is => value,
        OperatorType.Not => !value,
        _ => false,
    };
}

/// <summary>Hands out the operators of conditions; each is given back after one comparison.</summary>
public sealed partial class BoolOperatorFactory
{
    public const int MAX_CACHE_OPERATOR_NUM = 2;

    private static BoolOperatorFactory? m_pInstance;

    private readonly Dictionary<OperatorTargetType, IRecyclableObjectPool<IOperator>> m_operator_pool = [];

    private BoolOperatorFactory()
    {
        Add<CharacterTypeOpt>(OperatorTargetType.OTT_MonsterTypeOpt);
        Add<CharacterTypeOpt>(OperatorTargetType.OTT_CharacterTypeOpt);
        Add<AliveStateOpt>(OperatorTargetType.OTT_AliveStateOpt);
        Add<ExistStateOpt>(OperatorTargetType.OTT_ExistStateOpt);
        Add<TimmerStateOpt>(OperatorTargetType.OTT_TimmerStateOpt);
        Add<TriggerStateOpt>(OperatorTargetType.OTT_TriggerStateOpt);
        Add<TriggerManOpt>(OperatorTargetType.OTT_TriggerManOpt);
        Add<HPOpt>(OperatorTargetType.OTT_HPOpt);
        Add<StageBoolValueOpt>(OperatorTargetType.OTT_StageBoolValueOpt);
        Add<StageIntValueOpt>(OperatorTargetType.OTT_StageIntValueOpt);
        AddAreas();
    }

    public static BoolOperatorFactory GetInstance() => m_pInstance ??= new BoolOperatorFactory();

    public IOperator? GetOperator(OperatorTargetType targetType, OperatorType optType)
    {
        if (!m_operator_pool.TryGetValue(targetType, out var pool))
            return null;
        var taken = pool.GetObject();
        taken.Init(targetType, optType);
        return taken;
    }

    public void RecyleOperator(IOperator opt) => m_operator_pool[opt.Type()].RecyleObject(opt);

    partial void AddAreas();

    private void Add<T>(OperatorTargetType type) where T : IOperator, new() =>
        m_operator_pool.Add(type, new IRecyclableObjectPool<IOperator>(MAX_CACHE_OPERATOR_NUM, static () => new T()));
}
