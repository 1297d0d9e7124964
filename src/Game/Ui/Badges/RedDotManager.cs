using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One group of the tree of badges, to be filled in.</summary>
public sealed class RedDotNonLeafConfig
{
    public string Key = "";
    public NonLeafOperation Operation = NonLeafOperation.Sum;
    public List<string>? DependsOn;

    public void AddDepend(string depended) => (DependsOn ??= []).Add(depended);
}

/// <summary>Keeps the tree of badges up to date: each frame what was set, each second what hangs on the time.</summary>
public sealed class RedDotManager : Component
{
    /// <summary>Badges that hang on the time set their leaves here, once a second.</summary>
    public OrderedDictionary<byte, Action> Ticks { get; } = [];

    public RedDotModule? Module { get; private set; }

    /// <summary>Counts since the tree stands: the clock of the ticks.</summary>
    public long Seconds { get; private set; }

    public bool IsSetUp => Module!.IsSetUp;

    public event Action? OnSetUp
    {
        add => Module!.OnSetUp += value;
        remove => Module!.OnSetUp -= value;
    }

    public void AddLeaf(string key) => Module!.AddLeaf(key);

    public void AddLeaves(IEnumerable<string> keys) => Module!.AddLeaves(keys);

    public void AddNonLeaf(string key, NonLeafOperation operation, IEnumerable<string> dependencies) =>
        Module!.AddNonLeaf(key, operation, dependencies);

    public void AddNonLeaf(RedDotNonLeafConfig nonLeaf) => AddNonLeaf(nonLeaf.Key, nonLeaf.Operation, nonLeaf.DependsOn!);

    public void SetUp()
    {
        Module!.SetUp();
        CallEvery(InvokeRepeatPerSecond, 0, 1);
    }

    public void SetLeafValue(string key, int value) => Module!.SetLeafValue(key, value);

    public int GetValue(string key) => Module!.GetValue(key);

    public void AddObserver(string key, IRedDotObserver observer) => Module!.AddObserver(key, observer);

    public bool RemoveObserver(string key, IRedDotObserver observer) => Module!.RemoveObserver(key, observer);

    /// <summary>Forgets what hangs on the time. Ticks that come later run again.</summary>
    public void StopTicks() => Ticks.Clear();

    /// <summary>The next account must not see what waited for this one.</summary>
    public void ForgetAccount()
    {
        StopTicks();
        Module!.Clear();
    }

    protected override void OnCreated() => Module = new RedDotModule();

    protected override void OnFrame() => Module!.Update();

    protected override void OnDestroyed() => Module = null;

    private void InvokeRepeatPerSecond()
    {
        Seconds++;
        foreach (var tick in Ticks.Values)
            tick();
    }
}

/// <summary>Shows a badge on a thing: its child "RedDot", with the number on "RedDot/Count" if it has that.</summary>
public sealed class CommonRedDotObserver : IRedDotObserver
{
    private readonly SceneObject? m_RedDot;
    private readonly Label? m_Count;

    public CommonRedDotObserver(SceneObject parent)
    {
        m_RedDot = parent.Find("RedDot");
        m_Count = parent.Find("RedDot/Count")?.GetComponent<Label>();
    }

    public bool IsGone => m_RedDot == null;

    public void OnChange(string key, int value)
    {
        if (m_RedDot != null)
            m_RedDot.Active = value > 0;
        if (m_Count == null)
            return;
        m_Count.Object.Active = value > 0;
        m_Count.Text = value.ToString(CultureInfo.InvariantCulture);
    }
}
