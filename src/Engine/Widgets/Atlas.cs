using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// One sprite of an atlas: where it lies on the texture, and its edges that never stretch. All in units of the design,
/// counted from the upper left corner.
/// </summary>
public sealed record AtlasSprite(string Name, int X, int Y, int Width, int Height, int Left = 0, int Top = 0, int Right = 0, int Bottom = 0)
{
    public bool HasEdges => (Left | Top | Right | Bottom) != 0;
}

/// <summary>A texture of cut-out art, shared by all atlases that name it.</summary>
public sealed class AtlasPage : Texture
{
    private AtlasPage(byte[] file) : base(file, premultiplied: true) { }

    public static new AtlasPage Read(byte[] file, string path) => new(file);
}

/// <summary>Many sprites on one texture, by name and in order.</summary>
public sealed class Atlas : Asset
{
    private readonly OrderedDictionary<string, AtlasSprite> sprites = [];

    public Atlas(Texture texture, IEnumerable<AtlasSprite> content, float density = 1)
    {
        Texture = texture;
        Density = density;
        foreach (var sprite in content)
            sprites[sprite.Name] = sprite;
    }

    public Texture Texture { get; }

    /// <summary>Pixels of the texture to one unit of the design: above 1, art stays sharp in large windows.</summary>
    public float Density { get; }

    public IReadOnlyList<AtlasSprite> Sprites => sprites.Values;

    public AtlasSprite? Find(string? name) => name is null ? null : sprites.GetValueOrDefault(name);

    public bool Has(string? name) => Find(name) is not null;

    /// <summary>A unit of the design as a share of the texture.</summary>
    internal Vector2 UnitShare => new(Density / Math.Max(1, Texture.Width), Density / Math.Max(1, Texture.Height));
}
