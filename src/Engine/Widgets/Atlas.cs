using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// One sprite of an atlas: where it lies on its sheet, and its edges that never stretch. All in units of the design, counted
/// from the upper left corner.
/// </summary>
/// <param name="Sheet">Number of the sheet in the atlas.</param>
/// <param name="Over">So much of the drawing stands above the widget's upper edge; it lies above Y on the sheet.</param>
/// <param name="Light">Of a material, such as boards or cloth: what lies between the edges repeats instead of stretching, and so
/// many percent of the
/// light reach its lower edge. 0 for all else.</param>
public sealed record AtlasSprite(string Name, int X, int Y, int Width, int Height,
    int Left = 0, int Top = 0, int Right = 0, int Bottom = 0, int Sheet = 0, int Over = 0, int Light = 0);

/// <summary>A texture with sprites on it.</summary>
/// <param name="Density">Pixels to one unit of the design: above 1, art stays sharp in large windows.</param>
public sealed record AtlasSheet(Texture Texture, float Density)
{
    /// <summary>A unit of the design as a share of the texture.</summary>
    internal Vector2 UnitShare => new(Density / Math.Max(1, Texture.Width), Density / Math.Max(1, Texture.Height));
}

/// <summary>The texture of a sheet, shared by all atlases that name it. Its file holds colours multiplied by alpha.</summary>
public sealed class SheetTexture : Texture
{
    private SheetTexture(byte[] file) : base(file, premultiplied: true) { }

    public static new SheetTexture Read(byte[] file, string path) => new(file);
}

/// <summary>Sprites by name and in order. They may lie on several sheets, and other atlases may show the same ones.</summary>
public sealed class Atlas : Asset
{
    private readonly OrderedDictionary<string, AtlasSprite> sprites = [];

    public Atlas(IReadOnlyList<AtlasSheet> sheets, IEnumerable<AtlasSprite> content)
    {
        Sheets = sheets;
        foreach (var sprite in content)
            sprites[sprite.Name] = sprite;
        // digits are steps of a grade
        HasSets = sprites.Keys.Any(static name => name.Contains('+') && !char.IsAsciiDigit(name[^1]));
    }

    /// <summary>Every sprite by its name alone, when the pack has such an atlas.</summary>
    public static Atlas? Everything => Resources.Exists("Atlas/Everything") ? Resources.Load<Atlas>("Atlas/Everything") : null;

    public IReadOnlyList<AtlasSheet> Sheets { get; }

    /// <summary>Its sprites are never shown turned round: faces and things that have a right and a left hand.</summary>
    public bool KeepsSides { get; set; }

    /// <summary>Some of its sprites look different below a <see cref="SpriteSet"/>.</summary>
    public bool HasSets { get; }

    public IReadOnlyList<AtlasSprite> Sprites => sprites.Values;

    public AtlasSprite? Find(string? name) => name is null ? null : sprites.GetValueOrDefault(name);

    public bool Has(string? name) => Find(name) is not null;
}
