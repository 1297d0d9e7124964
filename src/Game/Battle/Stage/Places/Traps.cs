using System.Numerics;
using Harbour.Game;

namespace BattleCore;

/// <summary>Hears who stands in a trap, each time that the trap looks.</summary>
public delegate void TrapCallback(long trapId, List<Character> entitiesInTrap);

/// <summary>Circles around an entity. Each look tells every one of them which living units stand in it.</summary>
public sealed class TrapComponent(Entity owner)
{
    /// <summary>The largest first: whoever isn't in it needn't be looked for in the smaller ones.</summary>
    private readonly List<TrapObject> m_vTrapQueue = [];
    private readonly List<Character> candidates = [];
    private long m_nTrapGUID;

    /// <summary>Gives the id of the new trap.</summary>
    public long AddTrap(float radius, TrapCallback cb)
    {
        Insert(new TrapObject(++m_nTrapGUID, radius, cb, owner));
        return m_nTrapGUID;
    }

    public bool DelTrap(long trapID)
    {
        if (GetTrap(trapID) is not { } trap)
            return false;
        m_vTrapQueue.Remove(trap);
        trap.Dispose();
        return true;
    }

    public TrapObject? GetTrap(long id) => m_vTrapQueue.Find(t => t.ID == id);

    public bool ChangeTrapRadius(long trapId, float radius)
    {
        if (GetTrap(trapId) is not { } trap)
            return false;
        m_vTrapQueue.Remove(trap);
        trap.SetRadius(radius);
        Insert(trap);
        return true;
    }

    public void ClearTrap()
    {
        foreach (var trap in m_vTrapQueue)
            trap.Dispose();
        m_vTrapQueue.Clear();
    }

    public void Dispose() => ClearTrap();

    /// <summary>Looks once. Units are found from the last that came to the first.</summary>
    public void TickTrap()
    {
        if (m_vTrapQueue.Count == 0)
            return;
        candidates.Clear();
        candidates.AddRange(EntityManager.Instance.GetCharacters());
        var centre = owner.Object.Position;
        for (var i = 0; i < m_vTrapQueue.Count; i++)
        {
            var trap = m_vTrapQueue[i];
            trap.Find(candidates, centre);
            trap.TrapCall();
        }
    }

    private void Insert(TrapObject trap)
    {
        var before = m_vTrapQueue.FindIndex(t => t.Radius() <= trap.Radius());
        m_vTrapQueue.Insert(before < 0 ? m_vTrapQueue.Count : before, trap);
    }
}

/// <summary>One circle, with the living units that stood in it at the last look.</summary>
public sealed class TrapObject(long trapID, float radius, TrapCallback trapFunc, Entity source)
{
    private readonly List<Character> m_vTrapedEns = [];
    private TrapCallback? m_cbTrapFunc = trapFunc;
    private float m_fRadius = radius;

    public long ID => trapID;

    public float Radius() => m_fRadius;

    public void SetRadius(float r) => m_fRadius = r;

    public List<Character> GetTrapedEntities() => m_vTrapedEns;

    public void TrapCall() => m_cbTrapFunc?.Invoke(trapID, m_vTrapedEns);

    /// <summary>The nearest living enemy of the trap's owner, the first of equals.</summary>
    public Character? NearestEnemy()
    {
        var (nearest, best) = ((Character?)null, float.MaxValue);
        foreach (var unit in m_vTrapedEns)
        {
            if (unit == null || unit.IsDead() || CampReferenceTester.IsAlly(source as CharacterState, unit as CharacterState))
                continue;
            var distance = StageBase.GetEntityDistance(source, unit);
            if (distance < best)
                (nearest, best) = (unit, distance);
        }

        return nearest;
    }

    public void Dispose()
    {
        m_vTrapedEns.Clear();
        m_cbTrapFunc = null;
    }

    /// <summary>Keeps the living ones that stand in the circle, and strikes the others off the candidates.</summary>
    internal void Find(List<Character> candidates, Vector3 centre)
    {
        m_vTrapedEns.Clear();
        for (var i = candidates.Count - 1; i >= 0; i--)
        {
            var unit = candidates[i];
            if (Vector3.DistanceSquared(unit.Object.Position, centre) < m_fRadius * m_fRadius && !unit.IsDead())
                m_vTrapedEns.Add(unit);
            else
                candidates.RemoveAt(i);
        }
    }
}
