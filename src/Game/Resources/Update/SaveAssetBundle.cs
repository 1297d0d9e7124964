using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Holds the bundles of scenes for the whole run.</summary>
public sealed class SaveAssetBundle : Component
{
    private static SaveAssetBundle? _instance;

    public Dictionary<string, ResourceBundle> SceneBundleDictionary = [];

    public static SaveAssetBundle instance
    {
        get
        {
            if (_instance == null)
                _instance = new SceneObject(nameof(SaveAssetBundle)).AddComponent<SaveAssetBundle>();
            return _instance;
        }
    }

    /// <summary>Loads the bundle of a scene unless it is held. Most scenes have none: those are built in.</summary>
    public IEnumerator Load(string scene)
    {
        var name = FerrowUtil.SerializedABEctension("level/" + scene.ToLowerInvariant());
        if (CheckBundle(name))
            yield break;
        yield return AssetBundleLoad.Instance.GetAsyncAssetBundle(name);
        AddScene(name, AssetBundleLoad.Instance.GetAssetBundleToName(name));
    }

    /// <summary>Holds a bundle; of two with one name the first.</summary>
    public void AddScene(string name, ResourceBundle? bundle)
    {
        if (bundle is not null)
            SceneBundleDictionary.TryAdd(name, bundle);
    }

    public bool CheckBundle(string name) => SceneBundleDictionary.ContainsKey(name);

    public void RemoveScene(string name)
    {
        AssetBundleLoad.Instance.UnLoadSceneABToname(name);
        SceneBundleDictionary.Remove(name);
    }

    protected override void OnCreated()
    {
        _instance = this;
        Object.KeepAcrossScenes();
    }
}
