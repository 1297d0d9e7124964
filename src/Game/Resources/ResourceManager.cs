using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the game's assets out of the resources.</summary>
public sealed partial class ResourceManager : MonoSingleton<ResourceManager>
{
    /// <summary>A widget atlas by its short name.</summary>
    public Atlas? GetUIAtlas(string name)
    {
        NotYet.Built("ResourceManager.GetUIAtlas");
        return null;
    }

    /// <summary>A texture by its path below "Texture/".</summary>
    public Texture? GetTexture2D(string path)
    {
        NotYet.Built("ResourceManager.GetTexture2D");
        return null;
    }
}

/// <summary>Makes objects and unit models from templates.</summary>
public static partial class Resource
{
    public static SceneObject? CreatPrefabs(string name, SceneObject? parent, Vector3 position, string? path)
    {
        NotYet.Built("Resource.CreatPrefabs");
        return null;
    }
}
