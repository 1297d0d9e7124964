using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The kinds of thing that a stage's data places or declares.</summary>
public enum EDITOR_OBJECT_TYPE
{
    EOT_None,
    EOT_Player,
    EOT_Servant,
    EOT_Monster,
    EOT_SurveyedArea,
    EOT_Timmer,
    EOT_Trigger,
    EOT_Point,
    EOT_Value,
    EOT_Tower,
    EOT_Path,
    EOT_Star,
    EOT_Door,
    EOT_Barracks,
    EOT_City,
    EOT_CLIENT_CHARACTER,
    EOT_PointArray,
    EOT_MonsterGroupArray,
    EOT_MonsterGroup,
    EOT_Obstacle,
    EOT_FloatValue,
    EOT_BoolValue,
}

/// <summary>Whatever triggers can name by the id that the stage's data gave it. 0 is no id.</summary>
public interface IEditorObjectInterface
{
    long EditorID { get; set; }

    EDITOR_OBJECT_TYPE ObjectType { get; set; }

    void Dispose();

    /// <summary>What the object says of itself in the log.</summary>
    string GetInfoString();
}

/// <summary>An editor object without a place in the world: a point, a value, a trigger.</summary>
public abstract class IEditorObject : IEditorObjectInterface
{
    protected IEditorObject(long e_id, EDITOR_OBJECT_TYPE type) => SetData(e_id, type);

    public EDITOR_OBJECT_TYPE ObjectType { get; set; }

    public long EditorID
    {
        get;
        set => EditorObjectManager.Instance.Rename(this, ref field, value);
    }

    public void SetData(long e_id, EDITOR_OBJECT_TYPE type) => (EditorID, ObjectType) = (e_id, type);

    public virtual void Dispose() => EditorObjectManager.Instance.RemoveEditerObject(EditorID, this);

    public virtual string GetInfoString() => "";
}

/// <summary>An editor object that stands in the world.</summary>
public abstract class IMonoEditorObject : Component, IEditorObjectInterface
{
    public EDITOR_OBJECT_TYPE ObjectType { get; set; }

    public long EditorID
    {
        get;
        set => EditorObjectManager.Instance.Rename(this, ref field, value);
    }

    public void SetData(long e_id, EDITOR_OBJECT_TYPE type) => (EditorID, ObjectType) = (e_id, type);

    public virtual void Dispose() => EditorObjectManager.Instance.RemoveEditerObject(EditorID, this);

    public virtual string GetInfoString() => "";

    protected override void OnDestroyed() => EditorObjectManager.Instance.RemoveEditerObject(EditorID, this);
}

/// <summary>Finds the running stage's objects by the ids of its data.</summary>
public sealed class EditorObjectManager : Singleton<EditorObjectManager>
{
    private readonly Dictionary<long, List<IEditorObjectInterface>> m_objects = [];

    /// <summary>Of several objects with one id, the first that was added.</summary>
    public IEditorObjectInterface? GetEditerObject(long id) =>
        m_objects.TryGetValue(id, out var objects) && objects.Count > 0 ? objects[0].Alive() : null;

    public void AddEditerObject(long id, IEditorObjectInterface obj)
    {
        if (!m_objects.TryGetValue(id, out var objects))
            m_objects[id] = objects = [];
        if (!objects.Contains(obj))
            objects.Add(obj);
    }

    public void RemoveEditerObject(long id, IEditorObjectInterface obj)
    {
        if (m_objects.TryGetValue(id, out var objects))
            objects.Remove(obj);
    }

    public void Dispose() => m_objects.Clear();

    /// <summary>Gives an object another id, under which it is found from now on; 0 for none.</summary>
    internal void Rename(IEditorObjectInterface obj, ref long id, long next)
    {
        if (next == id)
            return;
        if (id != 0)
            RemoveEditerObject(id, obj);
        if (next != 0)
            AddEditerObject(next, obj);
        id = next;
    }
}
