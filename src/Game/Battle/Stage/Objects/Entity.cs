using System.Numerics;
using Harbour.Game;

namespace BattleCore;

/// <summary>
/// What lives on a stage: a unit, a door, a watched zone. It has a run-time id from the moment it stands there.
/// </summary>
public abstract class Entity : IMonoEditorObject
{
    private ComponentTable m_componentTable = new();
    private long m_id;
    private bool m_bDestroyed, m_bMoving, m_active;
    private EntityType m_type;
    private SIMULATOR_MODULE m_eTickComponmentType;
    private int m_nCatchDistanceMapIndex;

    public long GetID() => m_id;

    public void SetID(long nID) => m_id = nID;

    public EntityType Type() => m_type;

    /// <summary>True from the moment that it tells the others of its end.</summary>
    public bool Destroyed() => m_bDestroyed;

    public bool Active() => m_active;

    public void Active(bool val)
    {
        if (val == m_active)
            return;
        m_active = val;
        OnActive(val);
    }

    public bool IsMoving() => m_bMoving;

    public virtual void SetIsMoving(bool value) => m_bMoving = value;

    public int GetCatchDistanceMapIndex() => m_nCatchDistanceMapIndex;

    public void SetCatchDistanceMapIndex(int value) => m_nCatchDistanceMapIndex = value;

    public SIMULATOR_MODULE GetTickComponentType() => m_eTickComponmentType;

    public void SetTickComponmentType(SIMULATOR_MODULE type) => m_eTickComponmentType = type;

    public bool TickModule(SIMULATOR_MODULE module) => (m_eTickComponmentType & module) == module;

    /// <summary>Gives the entity its ids and starts it anew; components that it had are dropped.</summary>
    public virtual void SetData(long id, long editer_id, EntityType type, EDITOR_OBJECT_TYPE edtType)
    {
        SetData(editer_id, edtType);
        m_id = id;
        m_type = type;
        m_bDestroyed = m_bMoving = false;
        m_active = true;
        m_nCatchDistanceMapIndex = -1;
        m_componentTable = new ComponentTable();
    }

    public T AddComponentEx<T>() where T : IComponent, new()
    {
        var made = m_componentTable.AddComponent<T>();
        made.SetOwner(this);
        return made;
    }

    public T? GetComponentEx<T>() where T : IComponent => m_componentTable.GetComponent<T>();

    public void RemoveComponentEx(IComponent com) => m_componentTable.RemoveComponent(com);

    public void DestroyComponent(IComponent com) => m_componentTable.DestroyComponent(com);

    /// <summary>Puts the entity somewhere else, if it lets itself be moved so.</summary>
    public void Teleport(Vector3 position, Vector3 eulerAngle) =>
        StageManager.Instance.CurStage!.Teleport(position, eulerAngle, this);

    public virtual void Tick() { }

    public virtual void TickMotion() { }

    public virtual bool IsFront(Vector3 point) => false;

    public virtual void OnTeleport(Vector3 position, Vector3 eulerAngle) { }

    public virtual void OnInit() { }

    public virtual void OnCreate() { }

    public virtual void OnActive(bool isActive) { }

    public virtual float BodyRadius() => 0;

    public virtual float BodyHeight() => 0;

    public virtual ACTOR_TYPE GetCfgActorType() => ACTOR_TYPE.Actor_None;

    public override void Dispose() { }

    protected override void OnCreated()
    {
        m_id = GUIDGenerater.GenerateGUID();
        EntityManager.Instance.AddEntity(this);
    }

    protected override void OnFixedStep()
    {
        m_componentTable.UpdateComponents();
        Tick();
    }

    protected override void OnLateFrame() => m_componentTable.LateUpdateComponents();

    /// <summary>
    /// Whoever listens for the end can still find the entity by its run-time id, but no longer by its editor id.
    /// </summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_componentTable.OnDestroy();
        m_bDestroyed = true;
        EntityDestroyEvent.GetPtr().Set(m_id).Raise(m_id);
        EntityManager.Instance.RemoveEntity(m_id);
    }
}

/// <summary>A fighting unit, as stages see it.</summary>
public class Character : BaseActorController
{
    public virtual void DropHp(int value) { }

    public virtual void StopMove() { }

    /// <summary>The row of the unit's attributes.</summary>
    public virtual long Serial() => 0;
}

/// <summary>Kinds of entity; the first six can be joined.</summary>
public enum EntityType
{
    ET_Base = 0,
    ET_Player = 1,
    ET_Servant = 2,
    ET_Monster = 4,
    ET_Tower = 8,
    ET_Soldier = 16,
    ET_FriendHero = 32,
    ET_Character = 63,
    ET_Creature = 100,
    ET_VirtualCreature = 101,
    ET_SurveyedArea = 102,
    ET_VirtualPatrolObject = 103,
    ET_Door = 104,
    ET_CLIENT_CHARACTER = 105,
    ET_ARMY_GROUP = 201,
}

/// <summary>The parts of a fight that can work on an entity.</summary>
[Flags]
public enum SIMULATOR_MODULE
{
    E_SM_NONE = 0,
    E_SM_TRAP = 1,
    E_SM_BUFF = 2,
    E_SM_SKILL = 4,
    E_SM_AI = 8,
    E_SM_FORMATION = 16,
    E_SM_MOTION = 32,
    E_SM_ALL_MODULE = 63,
}

/// <summary>Questions about where entities stand.</summary>
public static class EntityEx
{
    /// <summary>True for a point less than a quarter turn away from where the entity looks.</summary>
    public static bool IsFront(Entity entity, Vector3 point)
    {
        var way = point - entity.Object.Position;
        var cosine = way == Vector3.Zero ? 0 : Vector3.Dot(Vector3.Normalize(way), entity.Object.Forward);
        return MathUtil.BiggerThan(cosine, 0) && MathUtil.LessOrEqual(cosine, 1);
    }
}

/// <summary>Comparisons of places on a stage.</summary>
public static class Vector3Ex
{
    public static bool Equal(Vector3 a, Vector3 b)
    {
        var apart = Vector3.Abs(a - b);
        return apart.X <= 0.001f && apart.Y <= 0.001f && apart.Z <= 0.001f;
    }
}
