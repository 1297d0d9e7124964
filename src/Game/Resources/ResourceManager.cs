using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the game's assets out of the resources.</summary>
public sealed partial class ResourceManager : MonoSingleton<ResourceManager>
{
    /// <summary>An object template by its path; null when there is none.</summary>
    public SceneObject? LoadPrefab(string path) => Resources.Load<SceneObject>(path);

    /// <summary>A widget atlas by its short name.</summary>
    public Atlas? GetUIAtlas(string name) => Resources.Load<Atlas>("Atlas/" + name[(name.LastIndexOf('/') + 1)..]);

    /// <summary>A texture by its path; the language may have one of its own.</summary>
    public Texture? GetTexture2D(string path) => Resources.Load<Texture>(path);
}
