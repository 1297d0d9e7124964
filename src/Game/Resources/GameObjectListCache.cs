using System.Globalization;
using Harbour.Engine;
using ZLib;

namespace Harbour.Game;

/// <summary>Hands out copies of one template and takes them back for reuse, the oldest first when too many are out.</summary>
public sealed class GameObjectListCache(SceneObject prefab)
{
    private readonly string key = prefab.Name + GameObjectCacheAutoID.AutoID.ToString(CultureInfo.InvariantCulture);

    /// <summary>At most so many copies are out at once.</summary>
    public int MaxCacheValue { get; set; } = 20;

    /// <summary>The copies that are out, oldest first; none before the first.</summary>
    public List<SceneObject>? ContainerSpawn { get; private set; }

    public void SetPrefab(SceneObject next) => prefab = next;

    public SceneObject GetPrefab() => prefab;

    public SceneObject Spawn()
    {
        if (ContainerSpawn is { Count: > 0 } spawned && spawned.Count >= MaxCacheValue && spawned[0] != null)
            Recycle(spawned[0]);
        return Add(SpawnGameObject());
    }

    /// <summary>A copy with its component; here the number that is out has no limit.</summary>
    public SceneObject Spawn<T>(out T? component) where T : class
    {
        var spawned = Add(SpawnGameObject());
        component = spawned.GetComponent<T>();
        return spawned;
    }

    public void Recycle(SceneObject instance)
    {
        if (ContainerSpawn is not { Count: > 0 } spawned)
            return;
        spawned.Remove(instance);
        RecycleGameObject(instance);
    }

    public void RecycleList()
    {
        if (ContainerSpawn is not { } spawned)
            return;
        foreach (var instance in spawned)
            RecycleGameObject(instance);
        spawned.Clear();
    }

    /// <summary>A waiting copy, else a new one. Copies that went with their scene are passed over.</summary>
    public SceneObject SpawnGameObject()
    {
        while (ObjectCache<GameObjectCacheInfo>.Get(key) is { } waiting)
        {
            if (waiting.gameObject != null)
                return waiting.gameObject;
        }

        return prefab.Copy();
    }

    public void RecycleGameObject(SceneObject instance)
    {
        if (instance == null)
            return;
        instance.SetParent(GameInstance.HideRoot, Keep.Local);
        ObjectCache<GameObjectCacheInfo>.Recycle(new GameObjectCacheInfo(key, instance));
    }

    private SceneObject Add(SceneObject instance)
    {
        (ContainerSpawn ??= []).Add(instance);
        return instance;
    }
}
