using BattleCore;

namespace Harbour.Game;

/// <summary>Knows every living object of the battle by its run-time id.</summary>
public sealed class EntityManager : Singleton<EntityManager>
{
    private readonly List<Entity> m_vEntities = [];
    private readonly List<Character> m_vCharacters = [];

    /// <summary>The list itself, not a copy: whoever walks it must not add or remove entities.</summary>
    public List<Entity> GetEntities() => m_vEntities;

    public List<Character> GetCharacters() => m_vCharacters;

    public void AddEntity(Entity c)
    {
        if (!m_vEntities.Contains(c))
            m_vEntities.Add(c);
        if (c is Character unit && !m_vCharacters.Contains(unit))
            m_vCharacters.Add(unit);
    }

    public void RemoveEntity(Entity c)
    {
        m_vEntities.Remove(c);
        if (c is Character unit)
            m_vCharacters.Remove(unit);
    }

    public void RemoveEntity(long entityId)
    {
        if (!DestroyEntity(entityId))
            return;
        var index = m_vCharacters.FindIndex(c => c.GetID() == entityId);
        if (index >= 0)
            m_vCharacters.RemoveAt(index);
    }

    /// <summary>Takes the entity out of look-ups by id; it stays among the characters and in the world.</summary>
    public bool DestroyEntity(long entityID)
    {
        var index = IndexOf(entityID);
        if (index >= 0)
            m_vEntities.RemoveAt(index);
        return index >= 0;
    }

    public Entity? GetEntity(long entityID) => IndexOf(entityID) is >= 0 and var index ? m_vEntities[index] : null;

    public Character? GetCharacter(long entityID) => GetEntity(entityID) as Character;

    /// <summary>Ends what the last stage left: entities may take their objects out of the world.</summary>
    public void Dispose()
    {
        var all = m_vEntities.ToArray();
        m_vEntities.Clear();
        m_vCharacters.Clear();
        foreach (var entity in all)
            entity.Dispose();
    }

    private int IndexOf(long entityId)
    {
        for (var i = 0; i < m_vEntities.Count; i++)
        {
            if (m_vEntities[i].GetID() == entityId)
                return i;
        }

        return -1;
    }
}
