/*
 * Runs the parts of an entity through their life. Entity adds a part through its ComponentTable,
 * which wakes it at once, then starts it at the next fixed step and updates it from that step on.
 * RemoveComponent drops a part silently, whereas DestroyComponent and the end of the entity call
 * its OnDestroy.
 */
namespace Harbour.Game;

/// <summary>A part of an entity that can be added and removed while the entity lives.</summary>
public abstract class IComponent
{
    private ComponentTable? m_table;

    public long ComponentGUID { get; } = UUIDGenerator.GenId();

    protected BattleCore.Entity? Owner { get; private set; }

    public void SetOwner(BattleCore.Entity entity) => Owner = entity;

    /// <summary>Leaves the entity without a notice.</summary>
    public void Destroy() => m_table?.RemoveComponent(this);

    /// <summary>
    /// Runs inside AddComponent, before Entity.AddComponentEx sets the owner, so Owner is still
    /// null here.
    /// </summary>
    protected internal virtual void OnAwake() { }

    protected internal virtual void OnStart() { }

    protected internal virtual void OnUpdate() { }

    /// <summary>
    /// An override that skips this base call also skips ApplySatte.
    /// </summary>
    protected internal virtual void OnLateUpdate() => ApplySatte();

    protected internal virtual void OnDestroy() { }

    /// <summary>Takes over what the updates of this frame came to.</summary>
    protected virtual void ApplySatte() { }

    internal void SetContainer(ComponentTable table) => m_table = table;
}

/// <summary>The parts of one entity, in the order in which they were added.</summary>
public sealed class ComponentTable
{
    private readonly List<IComponent> m_Components = [];
    private readonly List<IComponent> m_thisFrameAddedComponents = [];

    public T AddComponent<T>() where T : IComponent, new()
    {
        var made = new T();
        made.SetContainer(this);
        m_Components.Add(made);
        made.OnAwake();
        m_thisFrameAddedComponents.Add(made);
        return made;
    }

    /// <summary>
    /// A derived type matches too; of several matches, the one added first wins.
    /// </summary>
    public T? GetComponent<T>() where T : IComponent
    {
        foreach (var component in m_Components)
        {
            if (component is T wanted)
                return wanted;
        }

        return null;
    }

    public void RemoveComponent(IComponent com) => m_Components.Remove(com);

    public void DestroyComponent(IComponent com)
    {
        if (m_Components.Remove(com))
            com.OnDestroy();
        else
            BattleCore.Debug.LogError($"{com}is not in this container");
    }

    /// <summary>
    /// A new part gets OnStart and its first OnUpdate in the same call. Adding a part from either
    /// hook, or removing one from OnUpdate, changes a list being walked and makes foreach throw.
    /// </summary>
    public void UpdateComponents()
    {
        foreach (var component in m_thisFrameAddedComponents)
            component.OnStart();
        m_thisFrameAddedComponents.Clear();
        foreach (var component in m_Components)
            component.OnUpdate();
    }

    public void LateUpdateComponents()
    {
        foreach (var component in m_Components)
            component.OnLateUpdate();
    }

    public void OnDestroy()
    {
        if (m_Components.Count == 0)
            return;
        // The copy lets a part leave the table during its own OnDestroy without breaking the loop.
        foreach (var component in m_Components.ToArray())
            component.OnDestroy();
        m_Components.Clear();
    }
}
