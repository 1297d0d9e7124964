using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Hands over the model that was asked for; null never comes.</summary>
public delegate void LoadSingleFinish(string path, SceneObject loaded, List<object>? parameters);

/// <summary>Loads models of heroes that come in bundles. Its owner calls <see cref="OnTick"/> once a frame.</summary>
public static class BundleManager
{
    private static Queue<string> m_LoadBundleQueue = [];
    private static Dictionary<string, List<BundleLoadTask>> m_LoadingTask = [];
    private static Dictionary<string, SceneObject> m_LoadedResourcesCache = [];

    /// <summary>The bundle of a model. Only heroes, type 0, come in bundles.</summary>
    public static string GetBundlePath(string name, int type) =>
        type == 0 ? "Prefab/Character/Heros/" + name.ToLowerInvariant() : "";

    /// <summary>Asks for a model. All who ask for the same one share its load.</summary>
    public static void LoadPrefabInQueue(string name, int type, LoadSingleFinish? finishCallback, List<object>? cbParams)
    {
        var task = new BundleLoadTask(GetBundlePath(name, type), finishCallback, cbParams);
        if (m_LoadingTask.TryGetValue(task.BundlePath, out var waiting))
        {
            waiting.Add(task);
            return;
        }

        m_LoadingTask[task.BundlePath] = [task];
        if (m_LoadedResourcesCache.TryGetValue(task.BundlePath, out var known) && known != null)
            ProccessCallback(task.BundlePath, known);
        else
            m_LoadBundleQueue.Enqueue(task.BundlePath);
    }

    /// <summary>Begins the loads that wait, on a component that runs them.</summary>
    public static void OnTick(Component? host)
    {
        if (host == null)
            return;
        AssetBundleLoad.Instance.OnBundleLoaded = ProccessCallback;
        while (m_LoadBundleQueue.TryDequeue(out var path))
            host.StartRoutine(AssetBundleLoad.Instance.GetAsyncAssetBundle(path));
    }

    public static void ProccessCallback(string path, ResourceBundle? bundle)
    {
        if (bundle is null)
            GameDebug.Log("ab is null:  " + path, DebugLevel.None);
        ProccessCallback(path, bundle is null ? null : Resources.Load<SceneObject>(WithoutExtension(path)));
    }

    /// <summary>
    /// Gives a model to all who wait for it. When there is none they stop waiting, so that it can be asked for again.
    /// </summary>
    public static void ProccessCallback(string path, SceneObject? loaded)
    {
        path = WithoutExtension(path);
        m_LoadingTask.Remove(path, out var waiting);
        if (loaded == null)
        {
            GameDebug.Log("resobj is null:  " + path, DebugLevel.None);
            return;
        }

        m_LoadedResourcesCache[path] = loaded;
        foreach (var task in waiting ?? [])
            task.OnFinishCallback(loaded);
    }

    private static string WithoutExtension(string path) =>
        path.EndsWith(".vorrel", StringComparison.Ordinal) ? path[..^".vorrel".Length] : path;
}

/// <summary>Somebody who waits for a model.</summary>
public sealed record BundleLoadTask(string BundlePath, LoadSingleFinish? FinishCallback, List<object>? Parameters)
{
    public void OnFinishCallback(SceneObject loaded) => FinishCallback?.Invoke(BundlePath, loaded, Parameters);
}
