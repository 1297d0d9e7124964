using System.Reflection;

namespace Harbour.Game;

/// <summary>
/// Makes the handler of each feature: every <see cref="CHandleBase"/> whose public constructor takes the manager. What others ask
/// a handler for, its own file adds here.
/// </summary>
public sealed partial class CHandleMgr : CHandleMgrBase
{
    private static readonly ConstructorInfo[] Makers =
    [
        .. typeof(CHandleMgr).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(CHandleBase)))
            .Select(static type => type.GetConstructor([typeof(CHandleMgr)])).OfType<ConstructorInfo>(),
    ];

    private static CHandleMgr? m_Singleton;

    private readonly Dictionary<Type, CHandleBase> made = [];

    private CHandleMgr()
    {
        // Handlers may ask for the manager while they are made.
        m_Singleton = this;
        foreach (var maker in Makers)
            made[maker.DeclaringType!] = (CHandleBase)maker.Invoke([this]);
    }

    public static CHandleMgr GetSingle() => m_Singleton ?? new CHandleMgr();

    private T Of<T>() where T : CHandleBase => (T)made[typeof(T)];
}
