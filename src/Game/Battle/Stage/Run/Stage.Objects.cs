/*
 * Makes, finds and clears away the objects of a battle map for Stage. Stage._SwitchStateToInit
 * calls MakePlaces, then _PlaceElements, then MakeScript; both Make methods read m_mapConfigData,
 * so that must be set before. What TriggerFactory makes goes into the collections below, which the
 * lookups search by id. Stage.Dispose calls ForgetObjects after base.Dispose has disposed the
 * shared managers, and because StageBase.Init begins with Dispose, the same clearing happens
 * before a new map is built.
 */
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

public abstract partial class Stage
{
    private const string DoorFolder = "Effect/Prefabs/scene/";

    private readonly OrderedDictionary<long, StagePoint> m_points = [];
    private readonly OrderedDictionary<long, StagePath> m_paths = [];
    private readonly OrderedDictionary<long, StagePointArray> m_pointArrays = [];
    private readonly OrderedDictionary<long, StageMonsterGroupArray> m_monsterGroupArrays = [];
    private readonly OrderedDictionary<long, MonsterGroup> m_monsterGroups = [];
    private readonly List<StageEventTrigger> m_mapAllCreatedEventTriggers = [];
    private readonly List<StageValue> m_values = [];
    private readonly List<IEditorObject> placed = [];

    /// <summary>
    /// Null for an id that the stage doesn't hold, as in the other dictionary lookups here.
    /// </summary>
    public StagePoint? GetPoint(long id) => m_points.GetValueOrDefault(id);

    public StagePath? GetPath(long id) => m_paths.GetValueOrDefault(id);

    public StagePointArray? GetPointArray(long id) => m_pointArrays.GetValueOrDefault(id);

    public StageMonsterGroupArray? GetMonsterGroupArray(long id) => m_monsterGroupArrays.GetValueOrDefault(id);

    /// <summary>
    /// CreateDoor puts its door in none of the collections above, so it is looked for among the
    /// editor objects. An id that belongs to something other than a door gives null.
    /// </summary>
    public EntityDoor? GetDoor(long id) => EditorObjectManager.Instance.GetEditerObject(id) as EntityDoor;

    /// <summary>Keeps the monsters together; a later group with the same id takes the place of the earlier.</summary>
    public MonsterGroup CreateMonsterGroup(MonsterGroupInfo info, List<CharacterState> members) =>
        m_monsterGroups[info.id] = TriggerFactory.CreateMonsterGroup(info, members);

    /// <summary>Takes what an action made: it ends with the stage.</summary>
    public void Keep(IEditorObject made) => placed.Add(made);

    /// <summary>A door without a model still opens and closes.</summary>
    public EntityDoor CreateDoor(DoorInfo d)
    {
        // A copy is placed, not the loaded template, so that moving or scaling this door doesn't
        // carry over to the next one with the same model.
        var made = Resources.Load<SceneObject>(DoorFolder + d.modelName) is { } template ? template.Copy()
            : new SceneObject(d.modelName);
        made.Position = ToVector3(d.position);
        made.LocalAngles = ToVector3(d.rotation);
        // Without a scale in the data the object keeps its own. ToVector3 turns null into 0, 0, 0,
        // which would shrink the door to nothing.
        if (d.scale is not null)
            made.LocalScale = ToVector3(d.scale);
        var door = made.AddComponent<EntityDoor>();
        door.Init(d, (int)GUIDGenerater.GenerateGUID());
        return door;
    }

    /// <summary>Keeps every trigger from reacting.</summary>
    public virtual void _StopAllTrigger()
    {
        // Disabled triggers stay in the list, so ForgetObjects still disposes them.
        foreach (var trigger in m_mapAllCreatedEventTriggers)
            trigger.SetDisable();
    }

    /// <summary>Points first: the others look theirs up.</summary>
    private void MakePlaces()
    {
        // Written by index, so a repeated id doesn't throw as Add would: the later entry replaces
        // the earlier.
        foreach (var info in m_mapConfigData.pointDatas)
            m_points[info.id] = TriggerFactory.CreatePoint(info);
        foreach (var info in m_mapConfigData.pathDatas)
            m_paths[info.id] = TriggerFactory.CreatePath(info);
        foreach (var info in m_mapConfigData.pointArray)
            m_pointArrays[info.id] = TriggerFactory.CreatePointArray(info);
        foreach (var info in m_mapConfigData.monsterGroupArray)
            m_monsterGroupArrays[info.id] = TriggerFactory.CreateMonsterGroupArray(info);
    }

    /// <summary>Triggers before values: a value that begins with something else than 0 is news to them.</summary>
    private void MakeScript()
    {
        foreach (var info in m_mapConfigData.triggerDatas)
        {
            // A null from the factory costs this one trigger: its id is logged and the loop goes
            // on.
            if (TriggerFactory.CreatTrigger(info) is { } trigger)
                m_mapAllCreatedEventTriggers.Add(trigger);
            else
                Debug.LogError($"场景触发器创建失败,编号为:{info.id}");
        }

        foreach (var info in m_mapConfigData.valueDatas)
            m_values.Add(TriggerFactory.CreatValue(info));
        foreach (var info in m_mapConfigData.floatValues)
            m_values.Add(TriggerFactory.CreatFloatValue(info));
        foreach (var info in m_mapConfigData.boolValues)
            m_values.Add(TriggerFactory.CreatBoolValue(info));
        foreach (var info in m_mapConfigData.doors)
            CreateDoor(info);
    }

    private void ForgetObjects()
    {
        // Groups withdraw first, while the triggers, values and places are not yet disposed.
        foreach (var group in m_monsterGroups.Values)
            group.Withdraw();
        // ToList takes a snapshot, so a Dispose that changes one of these collections can't break
        // the loop below.
        var all = m_mapAllCreatedEventTriggers.Cast<IEditorObject>().Concat(m_values).Concat(m_points.Values)
            .Concat(m_paths.Values)
            .Concat(m_pointArrays.Values).Concat(m_monsterGroupArrays.Values).Concat(m_monsterGroups.Values)
            .Concat(placed).ToList();
        foreach (var made in all)
            made.Dispose();
        // Once these are empty, a further call finds nothing to dispose and the lookups give null
        // until the next map is built.
        m_mapAllCreatedEventTriggers.Clear();
        m_values.Clear();
        m_points.Clear();
        m_paths.Clear();
        m_pointArrays.Clear();
        m_monsterGroupArrays.Clear();
        m_monsterGroups.Clear();
        placed.Clear();
    }
}
