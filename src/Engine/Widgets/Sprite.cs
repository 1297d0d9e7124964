using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// How a sprite covers its widget; Rim is all but an ellipse in its middle, for art that is clear there. The numbers are stored
/// in templates.
/// </summary>
public enum SpriteKind { Plain, Sliced, Tiled, Filled, Round = 5, Rim = 6 }

/// <summary>From where a filled sprite grows. Radial: like a clock's hand, from the top.</summary>
public enum FillFrom { Left, Right, Bottom, Top, Radial }

/// <summary>A picture out of an atlas. Atlas and name may be set in either order; an unknown name draws nothing.</summary>
public partial class Sprite : Widget
{
    private const string PlainArea = "white";

    private static readonly Colour Locked = new(0.55f, 0.55f, 0.55f);

    private Atlas? atlas;
    private string spriteName = "";
    private SpriteKind kind;
    private float fill = 1;
    private FillFrom from;
    private bool invert;
    private bool flipX;
    private bool flipY;
    private bool grey;

    [Content]
    public Atlas? Atlas
    {
        get => atlas;
        set => Set(ref atlas, value);
    }

    [Content]
    public string SpriteName
    {
        get => spriteName;
        set => Set(ref spriteName, value ?? "");
    }

    [Content]
    public SpriteKind Kind
    {
        get => kind;
        set => Set(ref kind, value);
    }

    /// <summary>Shown share of a filled sprite, or of the way from the edge of a rim to its middle, 0 to 1.</summary>
    [Content]
    public float Fill
    {
        get => fill;
        set => Set(ref fill, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1));
    }

    [Content]
    public FillFrom From
    {
        get => from;
        set => Set(ref from, value);
    }

    /// <summary>Fills from the other side, or against the clock.</summary>
    [Content]
    public bool Invert
    {
        get => invert;
        set => Set(ref invert, value);
    }

    [Content]
    public bool FlipX
    {
        get => flipX;
        set => Set(ref flipX, value);
    }

    [Content]
    public bool FlipY
    {
        get => flipY;
        set => Set(ref flipY, value);
    }

    /// <summary>Drawn in greys: locked or used up.</summary>
    [Content]
    public bool Grey
    {
        get => grey;
        set => Set(ref grey, value);
    }

    public override bool KeepsSides => atlas.Alive()?.KeepsSides ?? false;

    /// <summary>Takes the size at which the sprite was drawn. An unknown one changes nothing.</summary>
    public void UseNaturalSize()
    {
        if (Find() is var (_, sprite))
            Resize(sprite.Width, sprite.Height);
    }

    /// <summary>What the own atlas lacks is looked for among all names.</summary>
    private (Atlas, AtlasSprite)? Find()
    {
        if (spriteName.Length == 0)
            return null;
        if (atlas.Alive()?.Find(spriteName) is { } own)
            return (atlas!, atlas!.HasSets && Object.GetComponentAbove<SpriteSet>() is { Set.Length: > 0 } above
                ? atlas.Find($"{spriteName}+{above.Set}") ?? own : own);
        return Atlas.Everything is { } all && all.Find(spriteName) is { } other ? (all, other) : null;
    }

    protected override void Draw(QuadList to, Lettering lettering)
    {
        if (Find() is not var (from, sprite))
            return;
        var sheet = from.Sheets[sprite.Sheet];
        var share = sheet.UnitShare;
        var size = new Vector2(sprite.Width, sprite.Height + sprite.Over);

        // Tinted pure black, a picture is locked or used up: it shows in dark greys. A plain area is simply black.
        var isLocked = Colour is { R: 0, G: 0, B: 0 } && spriteName != PlainArea;
        new SpriteShape
        {
            Texture = sheet.Texture,
            Start = LocalStart,
            Size = new Vector2(Width, Height * size.Y / Math.Max(1, sprite.Height)),
            UvStart = new Vector2(sprite.X, sprite.Y - sprite.Over) * share,
            UvSize = size * share,
            Natural = size,
            Edges = new Vector4(sprite.Left, sprite.Bottom, sprite.Right, sprite.Top),
            Light = sprite.Light / 100f,
            Kind = kind,
            From = this.from,
            Fill = fill,
            Invert = invert,
            FlipX = flipX,
            FlipY = flipY,
            Colour = isLocked ? Locked.WithAlpha(Colour.A) : Colour,
            Look = new QuadLook { Grey = grey || isLocked ? (byte)1 : (byte)0,
                Straight = sheet.Texture.IsPremultiplied ? (byte)0 : (byte)1 },
        }.Draw(to);
    }
}

/// <summary>Any texture on the screen: a portrait, a camera's picture, the last frame.</summary>
public partial class Picture : Widget
{
    private Texture? texture;
    private bool grey;
    private bool round;
    private bool showsScene;
    private bool turns;
    private Vector2 textureOffset;
    private Vector2 textureScale = Vector2.One;

    public override bool KeepsSides => !turns;

    /// <summary>
    /// Turns round with its page where the language reads from right to left, so that what it leaves free stays free.
    /// </summary>
    [Content]
    public bool Turns
    {
        get => turns;
        set => Set(ref turns, value);
    }

    [Content]
    public Texture? Texture
    {
        get => texture;
        set => Set(ref texture, value);
    }

    [Content]
    public bool Grey
    {
        get => grey;
        set => Set(ref grey, value);
    }

    /// <summary>Shows the scene behind the screen, out of focus, instead of a texture.</summary>
    [Content]
    public bool ShowsScene
    {
        get => showsScene;
        set => Set(ref showsScene, value);
    }

    /// <summary>Cut to an ellipse: portraits.</summary>
    [Content]
    public bool Round
    {
        get => round;
        set => Set(ref round, value);
    }

    /// <summary>Which part of the texture is shown: its lower left corner, as a share.</summary>
    [Content]
    public Vector2 TextureOffset
    {
        get => textureOffset;
        set => Set(ref textureOffset, value);
    }

    /// <summary>How much of the texture is shown, as a share.</summary>
    [Content]
    public Vector2 TextureScale
    {
        get => textureScale;
        set => Set(ref textureScale, value);
    }

    /// <summary>Takes the size of the texture.</summary>
    public void UseNaturalSize()
    {
        if (texture != null)
            Resize(texture.Width, texture.Height);
    }

    protected override void Draw(QuadList to, Lettering lettering)
    {
        var shown = showsScene ? SceneBackdrop.Current : texture;
        if (shown == null)
            return;
        new SpriteShape
        {
            Texture = shown,
            Start = LocalStart,
            Size = new Vector2(Width, Height),
            UvStart = new Vector2(textureOffset.X, 1 - textureOffset.Y - textureScale.Y),
            UvSize = textureScale,
            Kind = round ? SpriteKind.Round : SpriteKind.Plain,
            Colour = Colour,
            Look = new QuadLook { Grey = grey ? (byte)1 : (byte)0, Straight = shown.IsPremultiplied ? (byte)0 : (byte)1 },
        }.Draw(to);
    }
}
