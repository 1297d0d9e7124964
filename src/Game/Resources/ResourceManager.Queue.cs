using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

// Loads beside the game, a few at a time.
public sealed partial class ResourceManager
{
    /// <summary>At most so many loads begin in a frame.</summary>
    private const int MostAtOnce = 11;

    private readonly Queue<LoadTask> m_RequestTasks = [];

    /// <summary>Loads that have just begun, with all who wait for them.</summary>
    private readonly Dictionary<string, VoidObjectDelegate?> m_LoadingResourcesRequests = [];

    /// <summary>Loads an asset and hands it over later, on the main thread; at once when it is at hand.</summary>
    public void LoadAsync<T>(string? path, VoidObjectDelegate? callback) where T : EngineObject
    {
        path ??= "";
        if (m_CachedResourceAssets.TryGetValue(path, out var known) && IsThere(known))
        {
            callback?.Invoke(known);
            return;
        }

        MakeRoom();
        m_RequestTasks.Enqueue(new LoadTask(path, callback, Resources.LoadLater<T>));
    }

    protected override void OnFrame()
    {
        for (var free = MostAtOnce - m_LoadingResourcesRequests.Count; free > 0
            && m_RequestTasks.TryDequeue(out var task); free--)
            StartRoutine(ProcessLoadTask(task));
    }

    private IEnumerator ProcessLoadTask(LoadTask task)
    {
        var (path, callback, load) = task;
        if (path.Length == 0)
        {
            callback?.Invoke(null);
            yield break;
        }

        if (m_CachedResourceAssets.TryGetValue(path, out var known) && IsThere(known))
        {
            Loom.QueueOnMainThread(_ => callback?.Invoke(known));
            yield break;
        }

        if (m_LoadingResourcesRequests.TryGetValue(path, out var others))
        {
            m_LoadingResourcesRequests[path] = others + callback;
            yield break;
        }

        m_LoadingResourcesRequests.Add(path, callback);
        var asset = (EngineObject?)null;
        if (load(path, loaded => asset = loaded) is { IsDone: false } underWay)
            yield return underWay;
        m_LoadingResourcesRequests.Remove(path, out var all);
        m_CachedResourceAssets[path] = asset;
        Loom.QueueOnMainThread(_ => all?.Invoke(asset));
    }

    /// <summary>A load that nobody has begun yet.</summary>
    private sealed record LoadTask(string LoadTargetName, VoidObjectDelegate? CallBack,
        Func<string, Action<EngineObject?>, Progress> Load);
}
