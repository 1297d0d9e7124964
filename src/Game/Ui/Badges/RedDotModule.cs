using Harbour.Engine;

namespace Harbour.Game;

public enum RedDotNodeType { None = 0, Leaf = 1, NonLeaf = 2 }

/// <summary>How a group makes one number of what is below it: 0 or 1, or the sum.</summary>
public enum NonLeafOperation { Or = 0, Sum = 1 }

/// <summary>Is told the number of a badge whenever it changes, and once at the start.</summary>
public interface IRedDotObserver
{
    /// <summary>Nothing is left that could be shown: the observer is dropped.</summary>
    bool IsGone => false;

    void OnChange(string key, int value);
}

/// <summary>
/// A tree of badges by their keys. Leaves are set; groups follow them, once a frame. First the tree is built, in any order; after
/// <see cref="SetUp"/> only numbers change.
/// </summary>
public sealed class RedDotModule
{
    private readonly OrderedDictionary<string, LeafNode> m_LeafNodes = [];
    private readonly OrderedDictionary<string, Node> m_Nodes = [];
    private readonly OrderedDictionary<string, NonLeafNode> m_NonLeafNodes = [];
    private readonly List<IRedDotObserver> m_ObserverListCopied = [];
    private readonly HashSet<string> m_KeysNeedingRecalc = [];
    private HashSet<string> m_LeafKeysWithModifiedValue = [];

    /// <summary>The leaves whose observers are being told. What is set meanwhile waits for the next pass.</summary>
    private HashSet<string> told = [];
    private bool m_SetUp;

    public event Action? OnSetUp;

    public bool IsSetUp => m_SetUp;

    public int NodeCount => m_Nodes.Count;

    // ---- Building ----

    public void AddLeaf(string? key)
    {
        CheckBuilding();
        if (string.IsNullOrEmpty(key))
            return;
        CheckNew(key);
        var leaf = new LeafNode(key);
        m_Nodes.Add(key, leaf);
        m_LeafNodes.Add(key, leaf);
    }

    /// <summary>An empty key ends the list.</summary>
    public void AddLeaves(IEnumerable<string?> keys)
    {
        CheckBuilding();
        foreach (var key in keys.TakeWhile(static k => !string.IsNullOrEmpty(k)))
            AddLeaf(key);
    }

    /// <summary>Adds a group. What it depends on may be added later.</summary>
    public void AddNonLeaf(string? key, NonLeafOperation operation, IEnumerable<string> dependencies)
    {
        CheckBuilding();
        if (string.IsNullOrEmpty(key))
            return;
        CheckNew(key);
        if (operation is not (NonLeafOperation.Or or NonLeafOperation.Sum))
            throw new ArgumentException($"Unknown non-leaf operation [{(int)operation}].");
        ArgumentNullException.ThrowIfNull(dependencies);
        var keys = new HashSet<string>(dependencies);
        if (keys.All(string.IsNullOrEmpty))
            throw new InvalidOperationException("Non-leaf node must depends on something");
        var group = new NonLeafNode(key, operation, keys);
        m_Nodes.Add(key, group);
        m_NonLeafNodes.Add(key, group);
    }

    /// <summary>Checks the tree and closes it. If it is wrong, it stays open and can be mended.</summary>
    public void SetUp()
    {
        CheckBuilding();
        foreach (var group in m_NonLeafNodes.Values)
        {
            foreach (var key in group.Dependencies.Where(k => !m_Nodes.ContainsKey(k)))
                Log.Error($"Key [{key}] in [{group.Key}]'s dependencies doesn't exist.");
        }

        var loops = Algorithm.Graph.TarjanScc(m_Nodes, string.Equals, static n => (n as NonLeafNode)?.Dependencies, false);
        if (loops.Count > 0)
        {
            throw new InvalidOperationException("Loop dependency detected. One strongly connected components shown as follows:\n"
                + $"[{string.Join(", ", loops[0])}]");
        }

        foreach (var group in m_NonLeafNodes.Values)
        {
            foreach (var key in group.Dependencies)
                m_Nodes[key].ReverseDependencies.Add(group.Key);
        }

        m_SetUp = true;
        OnSetUp?.Invoke();
    }

    // ---- Numbers ----

    /// <summary>
    /// Sets a badge; its observers hear of it in the next pass. Keys without a leaf and numbers below 0 don't count.
    /// </summary>
    public void SetLeafValue(string? key, int value)
    {
        CheckSetUp();
        if (string.IsNullOrEmpty(key) || value < 0 || !m_LeafNodes.TryGetValue(key, out var leaf) || leaf.Value == value)
            return;
        leaf.Value = value;
        m_LeafKeysWithModifiedValue.Add(key);
    }

    /// <summary>Puts all badges out.</summary>
    public void Clear()
    {
        if (!m_SetUp)
            return;
        foreach (var key in m_LeafNodes.Keys)
            SetLeafValue(key, 0);
    }

    public int GetValue(string? key)
    {
        CheckSetUp();
        return string.IsNullOrEmpty(key) ? 0 : m_Nodes.GetValueOrDefault(key)?.Value ?? 0;
    }

    /// <summary>Tells the observer the number at once, and from now on whenever it changes.</summary>
    public void AddObserver(string? key, IRedDotObserver? observer)
    {
        CheckSetUp();
        if (Find(key) is not { } node || observer is null)
            return;
        node.Observers.RemoveAll(static o => o.IsGone);
        node.Observers.Add(observer);
        observer.OnChange(node.Key, node.Value);
    }

    public bool RemoveObserver(string? key, IRedDotObserver? observer)
    {
        CheckSetUp();
        return Find(key) is { } node && observer is not null && node.Observers.Remove(observer);
    }

    /// <summary>The pass: tells of changed leaves, then works out the groups above them from below, each once.</summary>
    public void Update()
    {
        if (m_LeafKeysWithModifiedValue.Count == 0)
            return;
        (told, m_LeafKeysWithModifiedValue) = (m_LeafKeysWithModifiedValue, told);
        try
        {
            foreach (var key in told)
            {
                var leaf = m_LeafNodes[key];
                MarkAbove(leaf);
                Tell(leaf);
            }

            foreach (var key in m_KeysNeedingRecalc.ToArray())
                Recalculate(key);
        }
        finally
        {
            told.Clear();
            m_KeysNeedingRecalc.Clear();
        }
    }

    // ---- Structure ----

    public bool HasNode(string? key) => !string.IsNullOrEmpty(key) && m_Nodes.ContainsKey(key);

    public bool HasNode(string? key, RedDotNodeType nodeType)
    {
        if (string.IsNullOrEmpty(key))
            return false;
        CheckType(nodeType);
        return m_Nodes.GetValueOrDefault(key)?.Type == nodeType;
    }

    public RedDotNodeType GetNodeType(string? key) => Find(key)?.Type ?? RedDotNodeType.None;

    public IEnumerable<string> GetNodeKeys()
    {
        foreach (var key in m_Nodes.Keys)
            yield return key;
    }

    public IEnumerable<string> GetNodeKeys(RedDotNodeType nodeType)
    {
        CheckType(nodeType);
        foreach (var key in nodeType == RedDotNodeType.Leaf ? (IEnumerable<string>)m_LeafNodes.Keys : m_NonLeafNodes.Keys)
            yield return key;
    }

    public int GetNodeCount(RedDotNodeType nodeType)
    {
        CheckType(nodeType);
        return nodeType == RedDotNodeType.Leaf ? m_LeafNodes.Count : m_NonLeafNodes.Count;
    }

    /// <summary>The keys that a group is made of; none for a leaf.</summary>
    public List<string>? GetDependencies(string? key) =>
        Find(key) is { } node ? [.. (node as NonLeafNode)?.Dependencies ?? []] : null;

    public int GetDependencyCount(string? key) => (Find(key) as NonLeafNode)?.Dependencies.Count ?? 0;

    /// <summary>The groups that the badge counts in.</summary>
    public List<string>? GetReverseDependencies(string? key)
    {
        CheckSetUp();
        return Find(key) is { } node ? [.. node.ReverseDependencies] : null;
    }

    public int GetReverseDependencyCount(string? key)
    {
        CheckSetUp();
        return Find(key)?.ReverseDependencies.Count ?? 0;
    }

    private static void CheckType(RedDotNodeType nodeType)
    {
        if (nodeType is not (RedDotNodeType.Leaf or RedDotNodeType.NonLeaf))
            throw new ArgumentException($"Unknown node type [{nodeType}].");
    }

    private void CheckBuilding()
    {
        if (m_SetUp)
            throw new InvalidOperationException("Cannot be done after setting up.");
    }

    private void CheckSetUp()
    {
        if (!m_SetUp)
            throw new InvalidOperationException("Cannot be done before setting up.");
    }

    private void CheckNew(string key)
    {
        if (m_Nodes.ContainsKey(key))
            throw new ArgumentException($"Key [{key}] already exists.");
    }

    private Node? Find(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return null;
        if (!m_Nodes.TryGetValue(key, out var node))
            Log.Error("There is no node with key === " + key);
        return node;
    }

    private void MarkAbove(Node node)
    {
        foreach (var key in node.ReverseDependencies)
        {
            if (m_KeysNeedingRecalc.Add(key))
                MarkAbove(m_Nodes[key]);
        }
    }

    private void Recalculate(string key)
    {
        if (!m_KeysNeedingRecalc.Remove(key))
            return;
        var group = m_NonLeafNodes[key];
        foreach (var below in group.Dependencies)
            Recalculate(below);
        var value = group.Operation == NonLeafOperation.Sum
            ? group.Dependencies.Sum(k => m_Nodes[k].Value)
            : group.Dependencies.Any(k => m_Nodes[k].Value != 0) ? 1 : 0;
        if (value == group.Value)
            return;
        group.Value = value;
        Tell(group);
    }

    /// <summary>
    /// Goes through a copy: observers may add and remove others. One that fails keeps nobody else from hearing.
    /// </summary>
    private void Tell(Node node)
    {
        m_ObserverListCopied.AddRange(node.Observers);
        foreach (var observer in m_ObserverListCopied)
        {
            try
            {
                observer.OnChange(node.Key, node.Value);
            }
            catch (Exception fault)
            {
                Log.Exception(fault);
            }
        }

        m_ObserverListCopied.Clear();
    }

    private abstract class Node(string key)
    {
        public string Key { get; } = key;

        public int Value { get; set; }

        public HashSet<string> ReverseDependencies { get; } = [];

        public List<IRedDotObserver> Observers { get; } = [];

        public abstract RedDotNodeType Type { get; }
    }

    private sealed class LeafNode(string key) : Node(key)
    {
        public override RedDotNodeType Type => RedDotNodeType.Leaf;
    }

    private sealed class NonLeafNode(string key, NonLeafOperation operation, HashSet<string> dependencies) : Node(key)
    {
        public override RedDotNodeType Type => RedDotNodeType.NonLeaf;

        public NonLeafOperation Operation { get; } = operation;

        public HashSet<string> Dependencies { get; } = dependencies;
    }
}
