namespace Harbour.Engine;

/// <summary>One sprite of an atlas: where it lies on the texture, and its edges that never stretch.</summary>
public sealed record AtlasSprite(string Name, int X, int Y, int Width, int Height, int Left, int Top, int Right, int Bottom);

/// <summary>Many sprites on one texture, by name and in order.</summary>
public sealed class Atlas : Asset
{
    private readonly OrderedDictionary<string, AtlasSprite> sprites = [];

    public Atlas(Texture texture, IEnumerable<AtlasSprite> content)
    {
        Texture = texture;
        foreach (var sprite in content)
            sprites[sprite.Name] = sprite;
    }

    public Texture Texture { get; }

    public IReadOnlyList<AtlasSprite> Sprites => sprites.Values;

    public AtlasSprite? Find(string? name) => name is null ? null : sprites.GetValueOrDefault(name);

    public bool Has(string? name) => Find(name) is not null;
}
